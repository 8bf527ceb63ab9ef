#pragma once
// Pictures that move without an animation: flip-books, and lines that draw themselves.
#include "engine/shown.h"

/// Marks a thing whose picture is a strip of frames, one above the other. It vanishes when the controller begins.
struct AnimatedTextureUV : engine::Component {
    int colCount = 16;                                 ///< frames in the strip
    int fps = 3;                                       ///< how many sixtieths of a second each one stays
    bool isPingpong = false;                           ///< forwards and backwards
    vec2 matOffset;                                    ///< of the first frame
    FIELDS(AnimatedTextureUV, colCount, fps, isPingpong, matOffset)
};

/// Runs all flip-books at its node and below. Those that go alike share one material, the first one's, so that a whole stand
/// costs no more than one flag.
struct AnimatedTextureUVController : engine::Component {
    void init();
    void everyFrame() override;
    FIELDS(AnimatedTextureUVController)

    struct Data {
        int colCount, fps;
        bool isPingpong;
        vec2 matOffset;
        engine::Asset<engine::Material> mat;
        vec2 scale;                                    ///< of its strip
        double lastTime;                               ///< of the last tick
        int index = 0;                                 ///< ticks into the strip
        bool needMinusIndex = false;                   ///< on its way back

        void tick();
        int frame() const { return index / fps; }
    };

  private:
    std::vector<Data> animDatas;
    bool inited = false;
};

/// Sweeps once from 0 to 360, by which its shader reveals the thing. Switched on again, it begins anew.
struct SpriteStencilUVAnim : engine::Component {
    float rate = 0;                                    ///< 40: within three seconds
    /// Null for a null node.
    static engine::Handle<SpriteStencilUVAnim> getOrAdd(engine::Handle<engine::Node>);
    void created() override;
    void switchedOn() override;
    void everyFrame() override;
    FIELDS(SpriteStencilUVAnim, rate)

  private:
    engine::Handle<engine::ShownMesh> mr;
    float curValue = 0;
};
