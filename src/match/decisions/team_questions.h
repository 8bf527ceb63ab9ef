#pragma once
// Short questions about teams that trees, goals and set pieces share.
#include <optional>
#include <span>

#include "football/formation.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "football/properties.h"
#include "football/team_ai.h"
#include "match/fields.h"

struct Football;

/// x of a line. `...Now`: where its men are on average, the steered one apart. WRITES as `MatchTeam::GetOffsideCursor`
/// does, and so does the next one.
XNumber GetLineByType(MatchTeam& team, LineEnum line);
bool IsOffset(MatchTeam& team, XNumber x);             ///< a man of it would be offside there

/// Null for `None`.
MatchTeam* GetAITeam(const Player& asked, AiConfigTeam team);
/// The last one to kick was of that team. `None` asks whether there was nobody.
bool CheckConditionCheckLastKickTeam(const Player& asked, const Player* kicker, AiConfigTeam team);
/// The best of a team in an attribute; the first of equals. Null if there is nobody.
Player* GetPropertyMaxPlayer(const MatchTeam& team, PropertyType type, bool isClearGk);
/// The first place, of those that count in his team's formation, which somebody holds: as it was in the line-up.
std::optional<FormationConfig> GetConditionCouldPassInit(const Player& host, std::span<const FormationConfigSuit> places);

constexpr bool IsInStopBallAcitonGoal(XGoalTypeEnum goal) {
    using enum XGoalTypeEnum;
    return goal == StopBall || goal == ProtectedStopBall || goal == AfterBallStop || goal == StopBallHighSpeed;
}

/// Who defends against a ball that is played to `receiver` in the direction `dir`.
struct FutureController {
    Player* controller = nullptr;                      ///< who will be steered
    Player* suitsBest = nullptr;                       ///< who could best get the ball, or null
};
/// WRITES the answer down for the rest of the frame.
FutureController GetFutureControllerInReceiver(Player& receiver, Football& ball, XVector2 dir, FuturePosType type);
