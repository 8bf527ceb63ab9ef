#pragma once
// The renderer, on OpenGL ES 3.0.
//
// A camera's picture: shadow map, solid things from near to far, sky, see-through things from far to near, debug lines.
#include "engine/backends/gles_program.h"

namespace engine::gles {

class GlesPainter final : public Painter {
  public:
    /// The context is current already. The painter holds it to its own end.
    explicit GlesPainter(std::shared_ptr<void> context);
    ~GlesPainter() override;

    void begin(int width, int height) override;
    void draw(const View&, const Stage&) override;
    void blit(const Asset<Texture>& from, Target* into, const Material* through, int pass) override;
    void end() override;
    Picture read(const Target* from, Area part) override;
    DrawCounts counts() const override { return counted; }
    /// Copies the finished picture into the window's own buffer.
    void present(int width, int height);

  private:
    /// An item on its way to the card.
    struct Call {
        const DrawItem* item;
        const MeshCopy* mesh;
        const Material* material;
        int lamp;                                                // -1: only the ambient light reaches it
        float distance;
        GLintptr bones;                                          // in the bones' buffer; -1: none
        GLintptr copies;                                         // in the copies' buffer
    };
    /// Buffers that are filled anew for each camera.
    struct Stream {
        GLuint buffer = 0;
        std::vector<std::byte> bytes;
        GLintptr add(const void* data, size_t size, size_t alignment);
        void send(GLenum target);
    };

    /// Places in the cameras' buffer.
    struct Eyes {
        GLintptr camera, lamp;
    };

    void collect(const View&, const Stage&);
    Eyes sendBlocks(const View&, const Stage&, const mat4& shadow);
    static void startPicture(const View&, const TargetCopy& into);
    GLintptr bonesOf(const DrawItem&, const Stage&);
    GLintptr copiesOf(const DrawItem&, const Stage&);
    mat4 fitShadow(const View&, const Stage&, const Lamp&) const;
    void drawShadows(const Quality&, const mat4& fromWorld);
    void drawCall(const Call&, const Quality&, bool isShadow, int sections = 1);
    void drawSky(const Stage&);
    void drawLines(const Stage&);
    void drawMesh(const Call&, int sections = 1);                ///< this one and those behind it, if more are asked for
    void setPass(const ShaderPass&, Cull, const DrawItem&);
    void fullScreen();
    Target& screenFor(const View&);

    std::shared_ptr<void> holder;                                // of the context; so the last to go
    Asset<Target> screen;
    int width = 0, height = 0;
    DrawCounts counted;
    bool isFirst = true;                                         // no picture has begun yet
    size_t alignment = 256;

    std::vector<Call> calls;
    std::map<std::pair<uint32_t, const Mesh*>, GLintptr> knownBones;
    Stream cameras, lights, bones, copies, lines;
    std::vector<GLintptr> lightOf;                               // by lamp; the last one is darkness
    int shadowLamp = -1;
    Shadow shadowKind = Shadow::none;
    GLuint shadowMap = 0, shadowBuffer = 0;
    int shadowSize = 0;
    Asset<Shader> caster, line;
    Asset<Material> grey, copier;
    GLuint nothing = 0;                                          // a vertex array without vertices
};

}  // namespace engine::gles
