#pragma once
// What is drawn on the grass for the user: where he aims a pass and who will get it, the marks of a free kick, and the
// line of an offside in its replay. Nothing here writes into the match.
#include "engine/shown.h"
#include "football/sides.h"
#include "math/vectors.h"
#include "presentation/aim_arrow_render.h"

struct GameMatch;
struct Player;

/// Flat on the ground; a disc when `inner` is 0.
engine::Asset<engine::Mesh> ringMesh(float inner, float outer);

/// A flat shape, parked until it is shown.
struct GroundMark {
    engine::Handle<engine::Node> node;
    engine::Asset<engine::Material> paint;
    void make(const char* name, engine::Asset<engine::Mesh> mesh);
    void show(vec3 place, vec3 direction, float opacity = 1);
    void hide() { if (node) node->setActive(false); }
    ~GroundMark() { if (node) engine::destroyNow(node); }
};

/// From the passer in the direction in which his user aims, with a ring around the man who would get the ball. When the
/// pass is played it points at him for a moment.
class PassArrow {
  public:
    explicit PassArrow(const GameMatch& match);

    bool enableInput = false;                          ///< the user's input chooses a receiver just now
    void showArrow(const Player* passer, XVector2 forward);
    void showCicle(const Player* receiver, TeamCamp camp);
    void lockArrow(const Player* passer, const Player* receiver);
    void clear(bool atOnce);
    void onRenderUpdate(float lerp);

  private:
    enum class State { None, Input, Lock };
    bool isWanted() const;
    void checkClear();
    XNumber now() const;
    const GameMatch& match;
    State state = State::None;
    const Player *passer = nullptr, *receiver = nullptr;
    XVector2 tarForward;
    bool displayCicle = false;
    XNumber lockEndTime, fadeOutEndTime;
    GroundMark shaft, head, ring;
};

class GroundMarks {
  public:
    explicit GroundMarks(const GameMatch& match);
    PassArrow pass;
    AimArrowRender aim;

    void markFreeKickLine(XVector2 position, XVector3 direction);
    void markFreeKickCircle(XVector2 position, XVector3 direction);
    void hideFreeKickMarks() { fading = 1; }
    void showOffsideLine(XNumber x, XNumber from, XNumber to) { offside = {float(x), from, to}; }      ///< in a replay, or a lesson
    void hideOffsideLine() { offside = {}; }
    void onRenderUpdate(float lerp);

  private:
    struct Offside { float x = 0; XNumber from = 1, to = 0; };      // seen while the match time lies in between
    const GameMatch& match;
    GroundMark line, circle, offsideLine;
    Offside offside;
    float fading = 0;                                  // of the free kick's marks: seconds left
};
