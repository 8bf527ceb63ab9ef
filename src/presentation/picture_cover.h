#pragma once
// Covers the whole picture while the match changes the scene behind it: a curtain, or a photograph of the old scene.
#include "engine/shown.h"

struct TeamInfo;

class PictureCover {
  public:
    PictureCover(const TeamInfo& left, const TeamInfo& right) : teams{&left, &right} {}
    ~PictureCover();
    PictureCover(const PictureCover&) = delete;

    /// A curtain, which opens again by itself. The match counts on it to hide a cut after half a second if it is black,
    /// else after nearly a second.
    void cover(bool black);
    bool hasCurtain() const { return closedUntil > 0; }
    void photograph(engine::Handle<engine::Camera> seen);
    void zoomTo(vec2 point);                           ///< the photograph grows from there, in shares of the picture
    void fadePhotograph(float left);                   ///< 1 to 0
    bool hasPhotograph() const { return photo && photo->active(); }
    void onRenderUpdate(float seconds);

  private:
    /// One side's half of the curtain.
    struct Half {
        engine::Handle<engine::Node> node, emblem;
        engine::Asset<engine::Material> cloth, seam;
    };
    void make();
    Half makeHalf(const TeamInfo& team, float side) const;
    void placePhotograph() const;
    void draw(float closed);

    const std::array<const TeamInfo*, 2> teams;
    engine::Handle<engine::Node> node, photo;          // made when they are first needed
    std::array<Half, 2> halves;
    float age = 0, closedUntil = 0;                    // seconds; 0: there is no curtain
    bool zooms = false;                                // the photograph grows,
    float zoom = 1;                                    // to twice its size,
    vec2 zoomWay;                                      // and goes this way
};
