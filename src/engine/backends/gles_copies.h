#pragma once
// The painter's copies of meshes, textures and targets on the graphics card.
#include <GLES3/gl3.h>

#include "engine/mesh.h"
#include "engine/texture.h"

namespace engine::gles {

/// Grows with each context. What an earlier one made is lost, and must not be deleted in a later one.
inline int context = 0;

struct Copy : CardCopy {
    const int madeIn = context;
    bool lost() const override { return madeIn != context; }
};

/// Where each list of a mesh is bound, for all programs.
enum Attribute { atPosition, atNormal, atTangent, atColour, atUv, atWeights = atUv + 4, atBones, atInstance };

struct MeshCopy : Copy {
    explicit MeshCopy(const Mesh&);
    ~MeshCopy() override;
    struct Section {
        GLsizei count;
        const void* start;                                       // offset in the index buffer
    };
    GLuint array = 0, vertices = 0, indices = 0;
    std::vector<Section> sections;
    GLenum indexType = GL_UNSIGNED_SHORT;
    int skinWeights = 1;                                         // bones that pull at one vertex, at most
};
/// A mesh that cannot be drawn is named in the log and replaced by a sphere.
MeshCopy& copyOf(const Mesh&);

struct TextureCopy : Copy {
    explicit TextureCopy(const Texture&);
    ~TextureCopy() override;
    void sampleAs(const Texture&);                               // while it is bound
    GLuint texture = 0;

  private:
    Wrap wrap{};
    Filter filter{};
    int sharpness = 0;
};

struct TargetCopy : TextureCopy {
    explicit TargetCopy(const Target&);
    ~TargetCopy() override;
    /// With several samples a pixel, the picture is complete only after this.
    void resolve() const;
    const int width, height;
    GLuint drawn = 0, depth = 0;                                 // what is drawn into
    GLuint smooth = 0, samples = 0;                              // only with several samples a pixel
};
TextureCopy& copyOf(const Texture&);
TargetCopy& copyOf(const Target&);

}  // namespace engine::gles
