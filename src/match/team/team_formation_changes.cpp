// Who takes whose place in the formation: when a side is short of men, and while play carries them away from their own.
#include "core/log.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "modules/formations.h"

using Rules = FormationCommonTranspositionConfigItem;

// ---- before a restart ----

void MatchTeam::CheckFormation() {
    for (Player* player : playerList)
        player->formationCurrent = player->formationOrigionRuning = player->formationOrigion;
    const FormationModule& formations = FormationModule::Instance();
    const auto* const points = formations.GetFormationKickerById(formationID);
    const auto* const covers = formations.GetFormationCoverById(formationID);
    if (playerList.size() >= GroundDataConfig::eleven || !points || !covers) return;

    // The most important places are filled first. Nobody leaves a more important one.
    for (size_t i = 0; i < std::min(playerList.size(), points->positionRank.size()); ++i) {
        const FormationPoint point{points->positionRank[i]};
        if (GetPlayer(point)) continue;
        for (const Formation& cell : covers->listlistFormation[size_t(point)]) {
            Player* const cover =
                GetFormationPlayer(FormationState::FormationOrigionRuning, cell.formationLine, cell.formationSide);
            if (!cover) continue;
            cover->formationCurrent = cover->formationOrigionRuning = formations.place(formationID, point);
            break;
        }
    }
}

// ---- pairs that change places wherever the ball is ----

namespace {

XVector2 baseOf(const MatchTeam& team, const Player& player) {
    return team.GetNoDelayedBasePosition(player.formationOrigionRuning.formationPoint);
}

/// He is far from where he runs, or that is far from the ball.
bool isOutOfPlace(const Player& player, XVector2 ball, XNumber toTarget, XNumber toBall) {
    const XVector2 here = player.position2D();
    const XVector2 target = player.IsFreeMoveTypeGoal() ? player.motionEntity.pMoveTargetPoint.xz() : here;
    return XVector2::Distance(here, target) > toTarget || XVector2::Distance(target, ball) > toBall;
}

/// At most one pair of a group. Where a man is missing, the rest of the group doesn't count.
void changePlaces(MatchTeam& team, const std::vector<Rules::FormationData>& group, XVector2 ball) {
    for (const Rules::FormationData& rule : group) {
        Player* const a = team.GetFormationPlayer(FormationState::FormationOrigionRuning, rule.m1, rule.n1);
        Player* const b = team.GetFormationPlayer(FormationState::FormationOrigionRuning, rule.m2, rule.n2);
        if (!a || !b) return;
        const XVector2 baseA = baseOf(team, *a), baseB = baseOf(team, *b);
        const auto gain = [](const Player& player, XVector2 own, XVector2 other) {
            return XVector2::Distance(player.position2D(), own) - XVector2::Distance(player.position2D(), other);
        };
        const XNumber gainA = gain(*a, baseA, baseB), gainB = gain(*b, baseB, baseA);
        const bool pays = gainA + gainB >= rule.dis3 && (gainA >= rule.dis4 || gainB >= rule.dis4);
        const auto isSteereds = [&](const Player& player) {
            return team.controllPlayer && player.formationOrigionRuning.formationPoint ==
                                              team.controllPlayer->formationCurrent.formationPoint;
        };
        if (!pays || isSteereds(*a) || isSteereds(*b) || !isOutOfPlace(*a, ball, rule.dis1, rule.dis2) ||
            !isOutOfPlace(*b, ball, rule.dis1, rule.dis2)) continue;
        std::swap(a->formationOrigionRuning, b->formationOrigionRuning);
        team.ClearFormationCurrent();                  // a third man may stand in for one of them
        return;
    }
}

}  // namespace

void MatchTeam::UpdateFormationCommonChange() {
    if (match->GameStateType() != MatchStateEnum::eRunning) return;
    const auto* const rules = FormationModule::Instance().GetChangeFromatonCommonById(formationID);
    if (!rules) return;
    for (const auto& group : rules->data) changePlaces(*this, group, match->ball->GetBasePositionWithoutDelayTime());
}

// ---- who steps in for the man on the ball ----

namespace {

/// The steered footballer is farther from his base than he may be: the less, the farther he has come forward.
bool hasLostPosition(const MatchTeam& team, const Player& player, XNumber least, XNumber most) {
    const XVector2 base = team.GetNoDelayedBasePosition(player), way = player.position2D() - base;
    const XNumber toBall = XVector2::Distance(base, player.ball->GetBasePositionWithoutDelayTime());
    const XNumber limit = XIntMath::Interpolation(XVector2::Angle(team.GetForwardDir(), way), 45, 135, least, most) *
                          XIntMath::Interpolation(toBall, 8, 25, 0.5_x, 1.5_x);
    return XVector2::Distance(base, player.positionAfter200ms.xz()) > XIntMath::Clamp(limit, least, most);
}

/// He has come so near to the base of `host` that he plays there now.
bool hasTakenOver(const MatchTeam& team, const Player& controller, const Player& host, XNumber share) {
    const XVector2 place = controller.positionAfter200ms.xz();
    const Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const Player* player : team.playerList) {
        const XNumber distance = XVector2::Distance(baseOf(team, *player), place);
        if (distance >= least) continue;
        least = distance;
        nearest = player;
    }
    const Player* const own = team.GetPlayer(controller.formationCurrent.formationPoint);
    if (!own) return false;
    const XNumber toOwn = XVector2::Distance(baseOf(team, *own), place);
    return &host == (toOwn - least >= XIntMath::Max(toOwn * share, 6) ? nearest : own);
}

/// The ball goes past his base within so many seconds.
bool willBePassed(const MatchTeam& team, const Player& host, XNumber seconds) {
    const Football& ball = *host.ball;
    const Player* const controller = ball.controlledPlayer();
    if (seconds < 0 || !controller || controller->team != &team || controller == &host) return false;
    const XVector2 now = ball.position2D(), later = now + ball.GetAverageVector2() * seconds;
    const XVector2 base = team.GetNoDelayedBasePosition(host);
    const XNumber ahead = team.oppTeam->GetBottomLine() >= 0 ? 1 : -1;
    return now.x * ahead <= base.x * ahead && base.x * ahead <= later.x * ahead && XIntMath::Abs(later.y - base.y) < 6;
}

}  // namespace

void MatchTeam::UpdateFormationAttackChange() {
    if (match->IsAttackStateChange) ClearFormationCurrent();
    const Player* const controller = controllPlayer;
    if (match->GameStateType() != MatchStateEnum::eRunning || !isAttacking || !controller ||
        controller != match->authorityController || controller->IsGk()) return;
    const FormationModule& formations = FormationModule::Instance();
    const Formation& cell = controller->formationOrigionRuning;
    const auto* const rule =
        formations.GetChangeFromatonAttackById(formationID, cell.formationLine, cell.formationSide);
    if (!rule) {
        writeLog(LogType::Error, formatText("formation {0}: nobody knows who steps in for line {1}, side {2}",
                                            formationID, int(cell.formationLine), int(cell.formationSide)));
        return;
    }
    for (Player* player : playerList) {
        if (player->IsGk()) continue;
        const Formation& his = player->formationOrigionRuning;
        const size_t index = size_t((int(his.formationLine) - 1) * 5 + int(his.formationSide));
        if (index >= rule->listData.size() || !rule->listData[index]) continue;
        const auto& [title, changes] = *rule->listData[index];
        const bool stepsIn = hasLostPosition(*this, *controller, title.dis_min, title.dis_max) &&
                             hasTakenOver(*this, *controller, *player, title.dis_rate);
        if (!stepsIn && !willBePassed(*this, *player, title.n)) continue;

        ClearFormationCurrent();
        for (const auto& change : changes) {
            if (change.line2 == FormationLine::AllLine || change.side2 == FormationSide::AllPosition) {
                player->isFreeLocation = true;
                continue;
            }
            Player* const other =
                GetFormationPlayer(FormationState::FormationOrigionRuning, change.line1, change.side1);
            const std::optional<Formation> place = formations.placeAt(formationID, change.line2, change.side2);
            if (other && place) other->formationCurrent = *place;
        }
        return;
    }
}
