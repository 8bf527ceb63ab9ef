#pragma once
// Components with which developers try something out, or watch a value. They work wherever a scene places them; no
// scene of the game does.
#include "core/routine.h"
#include "engine/node.h"

/// Lets an object travel along a chain of points, lines and curves, and draws it. Each piece has markers: whoever moves
/// them changes the way.
struct PathTestBehaviour : engine::Component {
    ENUM_INSIDE(PathType, Point, Line, Bezier)
    struct PathInfo {
        PathType type = PathType::Point;           ///< the first is a point: the others begin where the one before ends
        vec3 p1;                                       ///< the point; the end of a line; what a curve bends towards
        float t1 = 0;                                  ///< seconds
        vec3 p2;                                       ///< the end of a curve
        float t2 = 0;                                  ///< more seconds, for curves
        engine::Handle<engine::Node> trans1, trans2;   ///< its markers: one for both, or two for a curve
        FIELDS(PathInfo, type, p1, t1, p2, t2, trans1, trans2)

        void update(const engine::Handle<engine::Node>& objPoint, int index);
        /// Where one is after the time that is left, which it takes its own from.
        vec3 getTargetPos(const PathInfo* preInfo, float& timeCounter) const;
    };
    engine::Handle<engine::Node> objPoint;             ///< travels; markers are small copies of it
    float curTime = 0;                                 ///< seconds since the start of the way: where it is shown
    std::vector<PathInfo> paths;
    vec3 getTargetPos(float time) const;
    void everyFrame() override;
    FIELDS(PathTestBehaviour, objPoint, curTime, paths)
};

/// Its object stays on the ground.
struct GroundPlayerPosition : engine::Component {
    void everyFrame() override { node->setPosition(node->position().flat()); }
};

/// The names of the bones that the skin beside it follows.
struct BonesWatcher : engine::Component {
    std::string rootBone;
    std::vector<std::string> bonesInfo;
    void switchedOn() override;
    FIELDS(BonesWatcher, rootBone, bonesInfo)
};

/// Makes one skin of the body's parts below its object.
struct SkinCombineTest : engine::Component {
    void started() override;
    FIELDS(SkinCombineTest)
};

/// What memory is in use, in the log, once a second.
struct TstMemory : engine::Component {
    float time = 0;
    void everyFrame() override;
    FIELDS(TstMemory, time)
};

/// The last key, and how the sticks stand.
struct PlayerJoystickTest : engine::Component {
    std::string currentButton, horizontal, vertical;
    void everyFrame() override;
    void debugGui() override;
    FIELDS(PlayerJoystickTest, currentButton, horizontal, vertical)
};

/// Puts a text into a list of a Redis server and takes it out again, over and over: does the line between it and the
/// verification of matches hold?
struct XRedisTester : engine::Component {
    std::string host = "127.0.0.1", list = "List.Test";
    int port = 6380;
    int rounds = 0, lost = 0;                          ///< so far; those in which something else came back
    void started() override;
    void debugGui() override;
    FIELDS(XRedisTester, host, port, list, rounds, lost)

  private:
    Routine run();
};

/// Takes one match out of the list that the verification works through, and forgets it. Until there is one, the program
/// stands still.
struct FastVerify : engine::Component {
    std::string RedisIP = "127.0.0.1";
    int RedisPort = 6380;
    void started() override;
    FIELDS(FastVerify, RedisIP, RedisPort)
};

/// A rotation as a swing and a twist around x, in tangents of half the angles, and back. It shows every step.
struct ZYRollTest : engine::Component {
    quat localRoa, quat_, worldRoa;
    vec3 ZYRoll, atan, src, src2, worldZYRoll;
    vec3 a, b;                                         ///< an input, and its `halfTan`

    static vec3 quat2Qtan(quat q);
    static vec3 quat2ZYRoll(quat q);
    /// The same rotation, perhaps with all signs changed: w is never negative.
    static quat ZYRoll2Quat(vec3 v);
    static vec3 doubleAtan(vec3 v);                    ///< radians
    static vec3 halfTan(vec3 v);                       ///< half of each; the smallest are lost
    void everyFrame() override;
    FIELDS(ZYRollTest, localRoa, ZYRoll, (quat_, .json = "quat"), atan, src, src2, a, b, worldRoa, worldZYRoll)
};

/// Stands in scenes of the stadium, and does nothing.
struct OptimizePlaygroundMaterial : engine::Component { FIELDS(OptimizePlaygroundMaterial) };

void registerTestBehaviours();
