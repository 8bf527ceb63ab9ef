#pragma once
// Shaders as programs on the graphics card: one for each pass and set of keywords, compiled at first use.
#include "engine/backend.h"
#include "engine/backends/gles_copies.h"

namespace engine::gles {

/// Uniform blocks that the programs share. The layout is that of the prelude's source.
struct CameraBlock {
    mat4 clipFromWorld;
    vec4 eye, clock;                                             // clock: seconds, their sine and cosine
    vec4 rayRight, rayUp, rayForward;                            // from the eye through the picture's edges and middle
};
struct LightBlock {
    vec4 towardsLight, colour, ambient;
    vec4 shadowPixel;                                            // its size: shares of the map (x, y), metres (z)
    mat4 shadowFromWorld;
};
enum BlockPlace { cameraPlace, lightPlace, bonesPlace };
constexpr int shadowUnit = 0;                                    // the materials' textures take those after it
constexpr int mostBones = 128;

/// Which of a shader's programs an item needs.
struct Variant {
    int pass = 0;
    int skinWeights = 0;                                         // 0: not skinned
    bool instanced = false;
    Shadow shadow = Shadow::none;
    uint32_t keywords = 0;                                       // a bit for each of the shader's, in their order
    auto operator<=>(const Variant&) const = default;
};

/// Where an item's values are looked for, the strongest first.
using Values = std::array<const Properties*, 4>;

class Program : Copy {
  public:
    /// Empty id when the source has errors; they are in `errors`, the first with its line.
    Program(const Shader&, const Variant&, std::string& errors);
    ~Program() override;
    Program(const Program&) = delete;
    explicit operator bool() const { return id != 0; }

    void use() const { glUseProgram(id); }
    void setValues(const Values&) const;
    void setPlace(const mat4&) const;

  private:
    struct Uniform {
        GLint location;
        GLenum type;
        GLint count;
        int property;
        bool isPlacement;                                        // scale and offset of the texture
        int unit;
    };
    GLuint id = 0;
    GLint place = -1;
    std::vector<Uniform> uniforms;
};

struct ShaderCopy : Copy {
    std::map<Variant, std::unique_ptr<Program>> programs;
    bool complained = false;
};
/// A shader with errors is named in the log, once, and replaced by a plain one.
const Program& programOf(const Shader&, const Variant&);
/// Those that earlier runs have drawn with: else each would be compiled in the picture that first needs it.
void compileUsual();
/// The keywords that are on for a material. One named like a texture property is on while there is a texture.
uint32_t keywordsOf(const Shader&, const Material&, const Values&);

}  // namespace engine::gles
