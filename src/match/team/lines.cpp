/*
 * Works out, from where both teams and the ball are, how far back full-backs must stay, how far an
 * attack has come and which lanes lie before it. The attacking back line changes the places it is
 * handed, while the boost line and the defensive area overwrite their own fields for others to
 * read. The boost line compares itself with its position a frame ago, so a second update in the
 * same frame would spoil its speed.
 */
#include "match/team/lines.h"

#include <algorithm>

#include "config/settings/constants.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "modules/formations.h"

bool RuntimeAutoDefenceBackLine::playerIsInListBackCur(const Player* player) const {
    return std::ranges::count(list_back_cur, player) > 0;
}

std::optional<FormationSide> RuntimeAutoDefenceBackLine::IsUseAutoBackBasePos(const Player& player) const {
    if (player.team->isAttackingPre) return {};
    const auto slot = std::ranges::find(list_matchData, &player, &MatchData::player);
    // A man can hold a slot without going level with it in this frame; he then has no side, just
    // like a man without a slot.
    return slot != list_matchData.end() && slot->used ? std::optional(slot->side) : std::nullopt;
}

void RuntimeAutoAttackBackLine::Reset(const MatchTeam& team) {
    formation = team.formationID;
    oppFormation = team.oppTeam->formationID;
}

void RuntimeAutoAttackBackLine::LogicUpdate(const MatchTeam& team, std::vector<XVector2>& places) const {
    const FormationModule& formations = FormationModule::Instance();
    if (!formations.GetFormationById(formation) || !formations.GetFormationById(oppFormation)) return;
    using enum FormationSide;
    const XNumber goal = team.OwnDoor->getCenter().x;
    XNumber leftWinger = 1000, rightWinger = 1000;     // metres from there; far away when nobody plays there
    const std::vector<XVector2>& opponents = team.oppTeam->GetDefenceSnapShoot().positionList;
    for (size_t point = 0; point < opponents.size(); ++point) {
        const FormationSide side = formations.place(oppFormation, FormationPoint(point)).formationSide;
        const XNumber distance = XIntMath::Abs(opponents[point].x - goal);
        // Whoever plays on that side counts, whatever his line, so the one nearest to the goal
        // decides.
        if (side == LeftPosition) leftWinger = XIntMath::Min(leftWinger, distance);
        if (side == RightPosition) rightWinger = XIntMath::Min(rightWinger, distance);
    }
    // The index is the formation point, so the places must be in that order.
    for (size_t point = 0; point < places.size(); ++point) {
        const Formation own = formations.place(formation, FormationPoint(point));
        const bool isBack =
            own.formationLine == FormationLine::BackLine || own.formationLine == FormationLine::BackMiddleLine;
        if (!isBack || (own.formationSide != LeftPosition && own.formationSide != RightPosition)) continue;
        // Each team names its sides as it faces its own attack, so a right back meets the left
        // winger.
        const XNumber winger = own.formationSide == RightPosition ? leftWinger : rightWinger;
        // With the goal at -52, a winger 30 m from it and a lag of 5, the limit is 25 and a
        // full-back at -20 is drawn back to -27. A winger nearer than the lag gives 0, as a
        // negative limit would turn the range below inside out.
        const XNumber limit = XIntMath::Max(winger - AIParameterConfig::Singleton().disSideBackLag, 0);
        places[point].x = XIntMath::Clamp(places[point].x, goal - limit, goal + limit);
    }
}

void RuntimeBoostLine::LogicUpdate(MatchTeam& team) {
    const XNumber goal = team.oppTeam->OwnDoor->getCenter().x;
    const auto distance = [&](XNumber x) { return XIntMath::Abs(x - goal); };
    XNumber front = 0, nearest = XNumber::MaxValue;
    const auto add = [&](XNumber x) { if (distance(x) < nearest) nearest = distance(front = x); };
    for (const Player* player : team.playerList) add(player->positionAfter200ms.x);
    add(team.match->ball->GetBasePositionPre().x);

    const XNumber offside = team.GetOffsideCursor();
    const XNumber beyond = AIParameterConfig::Singleton().supplyCross.disForward;
    const XNumber limit = offside + (goal > offside ? beyond : goal < offside ? -beyond : 0);
    // With the goal at 52, offside at 30 and 5 m allowed beyond it, the limit is 35; a man at 40
    // counts as being at 35.
    if (nearest <= distance(limit)) front = limit;
    const XNumber now = XIntMath::Abs(front - posX) / SyncSetting::interval;
    // Five parts old speed to one part new: 4 before and 10 now give (20 + 10) / 6 = 5.
    speed = (5 * speed + (front > posX ? now : -now)) / 6;
    posX = front;
}

void RuntimeDefensiveArea::LogicUpdate(const MatchTeam& team, XNumber ballPosX) {
    const MatchGroundComponent& ground = *team.match->comGround;
    const auto* box = team.oppTeam->GetRegion(GroundDataConfig::RegionData::PenaltyArea);
    const XNumber left = ground.getTeamBottomXPosition(TeamPosition::Left);
    const XNumber back = ConstConfig::Singleton().defensiveAreaParamD;
    const XNumber from = team.isLeft() ? XIntMath::Max(ballPosX - back, left) : left;
    const XNumber to = team.isLeft() ? ground.getTeamBottomXPosition(TeamPosition::Right) : ballPosX + back;
    // The team on the left attacks towards greater x, so its left lane is the upper one; for the
    // other team the two change places.
    const Lane upper{from, to, box->ZMax(), ground.getUpLeftZ()}, lower{from, to, ground.getDownRightZ(), box->ZMin()};
    leftRegion = team.isLeft() ? upper : lower;
    middleRegion = {from, to, box->ZMin(), box->ZMax()};
    rightRegion = team.isLeft() ? lower : upper;
}

// The lanes exclude their edges, so a point exactly on the border between two of them is in
// neither.
bool RuntimeDefensiveArea::CheckIn(RuntimeDefensiveAreaType type, XVector2 pos) const {
    switch (type) {
        case RuntimeDefensiveAreaType::Left: return leftRegion.CheckIn(pos);
        case RuntimeDefensiveAreaType::Middle: return middleRegion.CheckIn(pos);
        case RuntimeDefensiveAreaType::Right: return rightRegion.CheckIn(pos);
        default: return false;
    }
}
