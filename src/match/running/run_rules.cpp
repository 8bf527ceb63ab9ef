/*
 * Turns the rows of a table into lists of conditions once, at the start of a game, and later
 * answers with the kind of run of the first row whose conditions all hold. The conditions are
 * closures over measures of the player, the ball and his target, so asking needs no more parsing.
 * OnGameStart has to run before GetMoveType; until then no goal has rules and the default comes
 * back.
 */
#include "match/running/run_rules.h"

#include "config/cells.h"
#include "config/config_reader.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using Rule = std::function<bool(const Player&)>;
using Measure = XNumber (*)(const Player&);

// ---- what is measured ----

static XVector2 target(const Player& player) { return player.motionEntity.pMoveTargetPoint.xz(); }
static XNumber toTarget(const Player& player) { return XVector2::Distance(player.position2D(), target(player)); }
static XNumber ballToTarget(const Player& player) {
    return XVector2::Distance(player.ball->position2D(), target(player));
}
static XNumber placeToTarget(const Player& player) {
    return XVector2::Distance(player.team->GetBasePosition(player), target(player));
}
// Below zero while the ball rolls against his team's attack.
static XNumber ballAhead(const Player& player) {
    return XVector2::Dot(player.ball->curVelocity.xz(), player.team->GetAttackDir());
}
static XNumber ballSpeed(const Player& player) { return player.ball->curVelocity.magnitude(); }
static XNumber ballToGoal(const Player& player) {
    return XVector2(player.team->OwnDoor->getCenter().x, player.ball->position.x).magnitude();
}

/// An opponent stands between him and the ball, close by.
static bool isSightBlocked(const Player& player) {
    // `ahead` and `aside` span a box that starts at him and points to the ball: 3 metres long and
    // 2 to either side. An opponent 2 ahead and 1.5 aside blocks the sight; one 3.5 ahead or
    // behind his back does not.
    const XVector2 ahead = (player.ball->position2D() - player.position2D()).normalized(), aside = ahead.rotate(90);
    return std::ranges::any_of(player.oppTeam->playerList, [&](const Player* other) {
        const XVector2 way = other->position2D() - player.position2D();
        const XNumber along = XVector2::Dot(way, ahead);
        return along > 0 && along <= 3 && XIntMath::Abs(XVector2::Dot(way, aside)) <= 2;
    });
}
static bool isBeyondBall(const Player& player) {
    // The angle is taken at the ball as it will be in ms333, between his own goal and him. With
    // the goal at (0, -50) and the ball at (0, 0), a man at (0, 5) gives 180 and is beyond it; one
    // at (5, -5) gives 45 and is not.
    const XVector2 ball = player.ball->GetPredictPos(SyncSetting::ms333).xz();
    return XIntMath::Abs(Math2D::Angle_Dir2Dir(player.team->OwnDoor->getCenter() - ball, player.position2D() - ball)) >
           90;
}

// ---- rules ----

/// "2|5.5": at most 5.5.
static Rule compares(Measure measure, const std::string& text) {
    const auto parts = splitAt(text, '|');
    if (parts.size() != 2) throw std::invalid_argument(quoted(text) + " compares nothing");
    const int type = listedNumber(parts[0]);
    const XNumber limit = XNumber::Parse(parts[1]);
    // Captures by copy, because the rule outlives the row and its texts.
    return [=](const Player& player) {
        const XNumber value = measure(player);
        switch (type) {
            case 1: return value < limit;
            case 2: return value <= limit;
            case 3: return value == limit;
            case 4: return value >= limit;
            case 5: return value > limit;
            case 6: return value != limit;
            // A number outside 1 to 6 makes a condition that holds for everybody.
            default: return true;
        }
    };
}

static Rule is(bool (*asked)(const Player&), const std::string& text) {
    // Other spellings count as false, and the rule then asks for the opposite.
    const bool wanted = text == "true" || text == "True" || text == "TRUE";
    return [=](const Player& player) { return asked(player) == wanted; };
}

bool PlayerMoveTypeDataModule::PlayerMoveTypeData::CheckCondition(const Player& player) const {
    // A row without conditions holds for everybody. It serves as a last resort for its goal, and
    // rows of that goal below it are not reached.
    return std::ranges::all_of(conditions, [&](const Rule& holds) { return holds(player); });
}

void PlayerMoveTypeDataModule::OnGameStart() {
    // Without this a second game would add the same rules again.
    moveTypeDict.clear();
    for (const auto& row : ConfigReader::ReadCSV<PlayerMoveTypeDataConfigItem>("match/PlayerMoveTypeData")) {
        const auto goal = valueOf<XGoalHeadTypeEnum>(row.topGoal);
        const auto type = valueOf<MoveType>(row.moveType);
        // The message names the head goal when that is unknown, otherwise the kind of run.
        if (!goal || !type)
            throw TableError("match/PlayerMoveTypeData: nothing is called " + (goal ? row.moveType : row.topGoal));
        PlayerMoveTypeData rule{*type, {}};
        // Every text in a column becomes a condition of its own, so two of them make a range:
        // "5|3" with "2|10" means more than 3 and at most 10. An empty column asks nothing.
        const auto add = [&](Measure measure, const TextList& texts) {
            for (const std::string& text : texts) rule.conditions.push_back(compares(measure, text));
        };
        add(toTarget, row.dis_self2moveTargetPoint);
        add(ballToTarget, row.dis_ball2moveTargetPoint);
        add(placeToTarget, row.dis_moveTargetPoint2basePoint);
        if (!row.ballInGroundArea.empty())
            rule.conditions.push_back([area = CRCHelper::CRC32(row.ballInGroundArea)](const Player& player) {
                return player.team->IsInRegion(area, player.ball->position2D());
            });
        if (!row.checkSight.empty()) rule.conditions.push_back(is(isSightBlocked, row.checkSight));
        if (!row.checkFuelBall.empty()) rule.conditions.push_back(is(isBeyondBall, row.checkFuelBall));
        add(ballAhead, row.ball_v_attackDir);
        add(ballSpeed, row.ballSpeed);
        add(ballToGoal, row.dis_h_ball2SelfDoorCenter);
        // Appending keeps the order of the table, which decides between rules that hold at the
        // same time.
        moveTypeDict[*goal].push_back(std::move(rule));
    }
}

MoveType PlayerMoveTypeDataModule::GetMoveType(const Player& player, MoveType defaultType) const {
    if (const auto* const rules = moveTypeDict.find(player.Goal()))
        for (const PlayerMoveTypeData& rule : *rules) if (rule.CheckCondition(player)) return rule.moveType;
    return defaultType;
}
MoveType PlayerMoveTypeDataModule::GetMoveType(const Player& player) const {
    // Where no rule holds he goes on running as he does now.
    return GetMoveType(player, player.motionEntity.moveType);
}
