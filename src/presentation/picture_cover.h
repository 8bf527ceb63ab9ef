#pragma once
// Covers the whole picture while the match changes the scene behind it: a curtain, or a photograph of the old scene.
#include "engine/shown.h"

class PictureCover {
  public:
    PictureCover() = default;
    ~PictureCover();
    PictureCover(const PictureCover&) = delete;

    /// A curtain, which opens again by itself. The match counts on it to hide a cut after half a second if it is black,
    /// else after nearly a second.
    void cover(bool black);
    void photograph(engine::Handle<engine::Camera> seen);
    void zoomTo(vec2 point);                           ///< the photograph grows from there, in shares of the picture
    void fadePhotograph(float left);                   ///< 1 to 0
    void onRenderUpdate(float seconds);

  private:
    void show(engine::Asset<engine::Texture> picture, ::Colour colour);
    void place() const;

    engine::Handle<engine::Node> node;                 // made when it is first needed
    ::Colour curtain;
    float age = 0, closedUntil = 0;                    // seconds; 0: there is no curtain
    bool zooms = false;                                // the photograph grows,
    float zoom = 1;                                    // to twice its size,
    vec2 zoomWay;                                      // and goes this way
};
