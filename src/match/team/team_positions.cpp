// Where the men of a team belong: in open play by the blended formation, at each restart by a table of its own.
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/rules/corner_places.h"
#include "match/rules/restart_places.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/formations.h"

XVector2 MatchTeam::placeOf(FormationPoint location, FormationType type) const {
    return placeInState(*this, match->baseMatchState, location, type, snap(type == FormationType::Attack).positionList);
}

XVector2 MatchTeam::GetAttackPosition(const Player& player) const {
    return GetAttackPosition(player.formationCurrent.formationPoint);
}
XVector2 MatchTeam::GetDefencePosition(const Player& player) const {
    return GetDefencePosition(player.formationCurrent.formationPoint);
}
XVector2 MatchTeam::GetBasePosition(const Player& player) const {
    return GetBasePosition(player.formationCurrent.formationPoint, player.isAttacking());
}
XVector2 MatchTeam::GetRunningOriginalBasePosition(const Player& player) const {
    return GetBasePosition(player.formationOrigionRuning.formationPoint, player.isAttacking());
}
XVector2 MatchTeam::GetNoDelayedBasePosition(const Player& player) const {
    return GetNoDelayedBasePosition(player.formationCurrent.formationPoint);
}
XVector2 MatchTeam::GetNoDelayedAttackBasePosition(FormationPoint location) const {
    return match->GameStateType() == MatchStateEnum::eRunning
               ? noDelayedAttackPositionData.snapRuntime.positionList[size_t(location)] : GetAttackPosition(location);
}
XVector2 MatchTeam::GetNoDelayedDefenceBasePosition(FormationPoint location) const {
    return match->GameStateType() == MatchStateEnum::eRunning
               ? noDelayedDefencePositionData.snapRuntime.positionList[size_t(location)] : GetDefencePosition(location);
}

FormationPoint MatchTeam::GetMirrorFormationPoint(FormationPoint location) const {
    return FormationPoint(formationLayout->MirrorIndex(int(location)));
}

int MatchTeam::GetSwapRecommendIndex(int index) const {
    const bool isMirrored = (throwInAttackPositionData.staticPosition != position) != (match->ball->position.z < 0);
    const FormationPoint point{index};
    return isMirrored && GetPlayer(point) ? int(GetMirrorFormationPoint(point)) : index;
}

// ---- restarts ----

XVector2 MatchTeam::GetKickoffPosition(int index, FormationType type) const {
    return kickoffPlace(type == FormationType::Defense ? kickoffDefensePositionList : kickoffAttackPositionList, index,
                        position);
}

XVector2 MatchTeam::GetGoalKickFormationPosition(FormationPoint location, FormationType type) const {
    const bool attack = type == FormationType::Attack;
    return goalKickPlace(*formationLayout, attack ? goalKickoffAttackPositionList : goalKickoffDefensePositionList,
                         location, attack, position, match->ball->LastOutPosition.z);
}

XVector2 MatchTeam::GetCornerKickFormationPosition(FormationPoint location, FormationType type) const {
    if (location == FormationPoint::None) return {};
    if (type == FormationType::Attack || !match->kind.usesLayouts)
        return runtimeCornerKickOffAttackPositions[size_t(location)];
    return cornerDefencePlace(*this, match->ball->LastOutPosition.z, location, cornerKickoffDefensePositionList);
}

XVector2 MatchTeam::GetThrowInFormationPosition(FormationPoint location, FormationType type) const {
    const auto& places = type == FormationType::Defense ? throwInDefensePositionData : throwInAttackPositionData;
    return throwInPlace(*formationLayout, places, location, position, match->ballOutPosition.z);
}

FormationPoint MatchTeam::UpdateThrowInRuntimePositions(XVector2 ballOut) {
    throwInDefensePositionData.UpdateRuntimeSnapData(ballOut.x, ballOut.y);
    throwInAttackPositionData.UpdateRuntimeSnapData(ballOut.x, ballOut.y);
    FormationPoint best = FormationPoint::Six;
    XNumber nearest = XNumber::MaxValue;
    for (const Player* player : playerList) {
        const FormationPoint point = player->formationOrigionRuning.formationPoint;
        const XNumber distance =
            XVector2::Distance(GetThrowInFormationPosition(point, FormationType::Attack), ballOut);
        if (distance >= nearest) continue;
        nearest = distance;
        best = point;
    }
    return best;
}

XVector2 MatchTeam::GetPenaltyKickPosition(int index, FormationType type) const {
    const XVector2 place =
        (type == FormationType::Defense ? penaltyKickDefensePositionList : runtimePenaltyKickAttackPosition)[index];
    return match->ball->position.x > 0 ? -place : place;
}

void MatchTeam::InitCornerKickAttackFormationPosition(FormationPoint kickerFp) {
    const auto pointOf = [](const Player& player) { return player.formationOrigionRuning.formationPoint; };
    const auto keep = [&](Player& player, const std::vector<XVector2>& places) {
        auto& kept = player.motionEntity.cornerKickAttackPositions = places;
        if (!isLeft()) for (XVector2& place : kept) place = -place;
    };
    placeCornerAttackers(*this, match->ball->LastOutPosition.z, kickerFp, pointOf, keep);
}

void MatchTeam::InitRuntimePeneltyKickAttackPositionList(const Player& kickPlayer) {
    for (const Player* player : playerList) {
        if (player == &kickPlayer) continue;
        const FormationPoint point = player->formationCurrent.formationPoint;
        const std::optional<size_t> place = penaltyPlace(kickPlayer.formationCurrent.formationPoint, point);
        runtimePenaltyKickAttackPosition[size_t(point)] = place ? penaltyKickAttackPositionList[*place] : XVector2();
    }
}

void MatchTeam::CallForCornerKickSupplyNear() {
    if (cornerKickSupplyNearPlayerId != 0) return;
    const XVector2 ball = match->ball->GetBasePositionWithoutDelayTime();
    XNumber nearest = XNumber::MaxValue;
    for (const Player* player : playerList) {
        const FormationPoint point = player->formationCurrent.formationPoint;
        if (player == controllPlayer || point == FormationPoint::Nine) continue;
        const XNumber distance = XVector2::DistanceSquare(GetAttackPosition(point), ball);
        if (distance >= nearest) continue;
        nearest = distance;
        cornerKickSupplyNearPlayerId = player->ID;
    }
}

// ---- who takes part in a set piece ----

Player* MatchTeam::GetMiddleFieldKickOffPlayer(const Player& taker) const {
    const auto* const points = FormationModule::Instance().GetFormationKickerById(formationID);
    if (!points) return nullptr;
    const XVector2 stick = taker.inputWorldDirection().xz();
    Player* best = nullptr;
    XNumber least = XNumber::MaxValue;
    for (size_t i = 0; i < points->positionKickOffReceiver.size(); ++i) {
        Player* const receiver = GetFormationPlayerCurrent(FormationPoint(points->positionKickOffReceiver[i]));
        if (!receiver || (best && i == 3)) continue;               // the fourth one only steps in
        if (!taker.HasInputDirection()) return receiver;
        const XNumber turn = XIntMath::Abs(Math2D::Angle_Dir2Dir(stick, receiver->position2D() - taker.position2D()));
        if (best && turn > least) continue;
        least = turn;
        best = receiver;
    }
    // A user may also mean a forward beside him.
    constexpr XNumber near = 20;
    if (taker.IsManualControll()) {
        for (Player* const mate : playerList) {
            const XVector2 way = mate->position2D() - taker.position2D();
            if (mate == &taker || mate->IsGk() || way.magnitude() > near || XVector2::Angle(stick, way) >= least) continue;
            least = XVector2::Angle(stick, way);
            best = mate;
        }
    }
    return best;
}

void MatchTeam::UpdatePenaltyPlayers(int count) {
    penaltyList.clear();
    Player* keeper = nullptr;
    for (Player* player : playerList) {
        if (player->IsGk()) keeper = player;
        else penaltyList.push_back(player);
    }
    const auto skill = [](const Player* player) { return player->property->GetPropertyValue(PropertyType::penalty); };
    std::ranges::stable_sort(penaltyList, std::ranges::greater(), skill);
    penaltyList.resize(std::min(penaltyList.size(), size_t(std::max(count - 1, 0))));
    if (keeper) penaltyList.push_back(keeper);
}
