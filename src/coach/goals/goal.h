#pragma once
// Goals of the coach mode: what a footballer does. Each head goal is a tree, drawn in "coachgoals.json":
//
//     {"headGoals": [
//         {"headGoalType": "Top_Pass", "node": {"goalType": "Common_Sequence", "pChilds": [
//             {"goalType": "KickBall"}, {"goalType": "Run2KickPoint"}, {"goalType": "FreeMove"}]}},
//         {"headGoalType": "Top_Shoot", "node": {"headReference": true, "goalHeadType": "Top_Pass"}}
//     ]}
//
// Once a frame the way down leads to one leaf: the first child that has something left to do, or one of two by a
// condition. Goals remember nothing, so all footballers share the trees. What lasts belongs to the footballer.
#include <vector>

#include "coach/player/player.h"

/// A row in the table of goals. The tables stand in the files of this folder:
///
///     const CoachGoalKind keeperGoals[] = {
///         {CXGoalTypeEnum::GK_Stand, {.isDone = [](CPlayer& host) { ...; return false; }}},
///         {CXGoalTypeEnum::GKInCatchingArea, {.chooses = [](CPlayer& host) { return ...; }}},
///     };
struct CoachGoalKind {
    CXGoalTypeEnum type;
    struct Does {
        bool (*isDone)(CPlayer& host) = nullptr;       ///< nothing is left to do. Many set his target here
        void (*run)(CPlayer& host) = nullptr;          ///< else this is done, in the same frame
        bool (*chooses)(CPlayer& host) = nullptr;      ///< a condition: the first child, or else the second
    } does;
};
using CoachGoalTable = std::span<const CoachGoalKind>;
extern const CoachGoalTable kickGoals, setPieceKickGoals, movementGoals, manualDefenceGoals, keeperGoals, defenceGoals,
    supplyGoals, ballWinningGoals;

struct CoachGoalNode {
    CXGoalTypeEnum goalType = CXGoalTypeEnum::Idle;
    const CoachGoalKind* kind = nullptr;               ///< null for a sequence
    std::vector<CoachGoalNode> pChilds;

    /// The leaf to carry out; null when there is nothing left to do.
    const CoachGoalNode* choose(CPlayer& host) const;
};

/// The trees in the data, read at the first request. What is wrong or missing there is logged, and means to stand idle.
const CoachGoalNode& coachGoal(CXGoalHeadTypeEnum head);
/// Throws std::runtime_error for a file in which something is.
void checkCoachGoals(std::string_view json);

// ---- what goals share ----

XVector2 GetCoachFP(const CPlayer& host);              ///< where the ball will be played next
XVector2 GetCatchingPoint(CPlayer& host);              ///< where a goalkeeper who comes out meets the ball
/// He runs on as in the last frame, a little slower.
void keepVelocity(CPlayer& host);
struct KickResult;
void kickBall(CPlayer& host, XVector3 velocity, KickResult* result = nullptr, bool addKickCount = true,
              bool refreshKickType = true);
bool canKickBallOnGround(const CPlayer& host);         ///< it is within reach, by his head goal
/// Keeps his target away from his side's steered defender. WRITES whether it did.
XVector2 GetAvoidDefenceControllerCorrect(CPlayer& host, XVector2 target);
/// Not nearer to where his marker runs than the settings want.
XVector2 awayFromMarker(const CPlayer& host, XVector2 place);
