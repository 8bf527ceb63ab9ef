#pragma once
// The net of a goal, as it is seen: it bulges around the ball and swings back. The match knows nothing of it; what the
// net does to the ball is decided in match/pitch/goal_door.h.
//
// The net is a cloth of points between springs. Its four panels are flat; while the ball pushes one, the panel's points
// lie around the ball, and all others follow their springs.
//
// Everything here is seen from the goal: x runs across it, y up, z out of the mouth towards the pitch.
#include "engine/engine.h"
#include "engine/shown.h"

struct XSpring {
    int leftIdx = 0, rightIdx = 0;
    float srcLen = 0;                                  ///< where it pulls no more
};

enum class PanelType { X, Y, Z };                      ///< the axis square to the panel
enum class ColliderState { None, Min2Max, Max2Min };   ///< whether the ball pushes it, and from which side

/// Inside a panel's own frame x and y span it, and z is the depth across it.
struct XPanel {
    static constexpr float maxValue = 999, limit = 1;

    XPanel() = default;
    XPanel(PanelType type, int verCount) : type(type), verIdxs(size_t(verCount)) {}

    PanelType type = PanelType::X;
    ColliderState state = ColliderState::None;
    vec3 min = vecOne * maxValue, max = vecOne * -maxValue;
    std::vector<bool> verIdxs;                         ///< which of the net's points belong to it
    /// Where the panel goes on into another one, on the near and on the far side: there the ball may be past the edge.
    struct Edges { bool left = false, right = false, down = false, up = false; };
    Edges jointMin, jointMax;

    void importPoint(int idx, vec3 pos);
    void importSpring(const std::vector<XSpring>& springs, const std::vector<vec3>& vertices,
                      const std::vector<bool>& fixeds);

    bool needCal() const { return state != ColliderState::None; }
    /// `min2max`: the ball would come from the near side. Over these edges it may come now, on either side.
    void updateState(vec3 lastPos, vec3 curPos, bool min2max, Edges allowedMin, Edges allowedMax);
    /// Puts a point around the ball. False when the ball does not push it.
    bool checkCollision(int idx, vec3 lastBallPos, vec3 ballPos, vec3 srcPos, float radius, vec3& r) const;

  private:
    vec3 turned(vec3 point) const;                     // into the panel's frame, and back
    static float calLerp(float min, float max, float radius, float src, float ball);
};

class GoalNet {
  public:
    float radius = 0.13f;                              ///< of the ball, a little larger than it is
    float k1 = 14, k2 = 0, k3 = 14;                    ///< springs along the mesh, across it, back to its rest
    float mass = 0.1f, damp = 0.8f;
    vec3 gravity{};

    /// From a mesh at rest: points that lie together are one. Those at the mouth and on the ground are tied down.
    void prepare(const std::vector<vec3>& meshVertices, const std::vector<uint32_t>& triangles);
    void setBall(vec3 ball);                           ///< it is there now, however it came
    /// Moves the net. False when it lies still and the ball is elsewhere.
    bool step(vec3 ball, float seconds);
    vec3 vertex(size_t meshVertex) const { return vertices[size_t(mapIndex[meshVertex])]; }
    bool isInside() const { return inSide; }

  private:
    std::vector<vec3> lastVers, vertices, srcShape, forces;
    std::vector<bool> fixeds;
    std::vector<int> mapIndex;                         // of a mesh vertex: its point
    std::vector<XSpring> structSprings, shearSprings;
    XPanel back, up, left, right;
    vec3 lastBallPos{};
    float totalForce = 0;
    bool inSide = false;                               // the ball came through the mouth

    void updateInside(vec3 ball);
    void updatePanels(vec3 ball);
    bool isPushed() const;
    void gatherForces();
    void calForce(const XSpring& spring, float k);
};

/// On a node that shows a goal: its second section is the net.
struct XClothDoor : engine::Component {
    engine::Handle<engine::Node> ball;                 ///< as it is drawn

    void created() override { setBall(ball); }
    void setBall(engine::Handle<engine::Node> newBall);
    void lateFrame() override;
    FIELDS(XClothDoor, ball)

  private:
    GoalNet net;
    engine::Handle<engine::ShownMesh> shown;           // with a mesh of its own: other goals show the same model
    std::vector<uint32_t> moved;                       // the mesh vertices of the net
};
