// What the referee and his linesmen notice while the ball is in play: offsides and fouls.
#include "animation/avatar.h"
#include "config/settings/switches.h"
#include "football/animation_hashes.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/report.h"
#include "match/rules/offside.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/contacts.h"

// ---- offside ----

namespace {

void forget(GameMatch& match) {
    match.mOffsideKicker = nullptr;
    match.mOffsideDatas.clear();
}

/// Restarts from which nobody is offside.
bool isFree(BallKickType kick) {
    return kick == BallKickType::GoalKick || kick == BallKickType::ThrowIn || kick == BallKickType::CornerKick;
}

/// Who stood offside when the ball was played.
void noteOffsides(GameMatch& match, Player& kicker) {
    match.mOffsideKicker = &kicker;
    match.mOffsideKickCount = match.ball->kickedCount;
    match.mOffsideDatas.clear();
    eachOffside(kicker, match.ball->position, match.groundData->width, [&](Player& mate) {
        match.mOffsideDatas.push_back({&mate, match.realTimePassed, mate.position()});
    });
}

/// Those who defend near the line raise their arms, and the nearest one of all.
void appeal(const MatchTeam& defenders, XVector3 place) {
    const auto raise = [](Player* player) {
        if (player && player->rootAniCtrl) player->rootAniCtrl->PlayBody(AnimationHashs::Offside_Up);
    };
    for (Player* player : defenders.playerList)
        if (!player->IsGk() && XIntMath::Abs(player->position().x - place.x) < 3) raise(player);
    raise(defenders.GetNearest(place, FormationPoint::Zero));
}

}  // namespace

Player* GameMatch::judgeKickerOffSide() const {
    Player* const kicker = ball->pLastKickPlayer();
    const bool isWatched = mOffsideKicker && ball->kickedCount - mOffsideKickCount <= 2;
    const auto isHim = [&](const OffsideData& data) { return data.player == kicker; };
    return isWatched && std::ranges::any_of(mOffsideDatas, isHim) ? kicker : nullptr;
}

void GameMatch::updateOffSide() {
    if (IsMatchNewbie() && !tutorial(*this).needJudgeOffside) return;
    if (GameStateType() != MatchStateEnum::eRunning) return forget(*this);
    // Bodies meet the ball after this step. One that has only come off a mate leaves the next man as offside as he was.
    const bool cameOffBody = ball->isKickedLastTime() && ball->CheckKickType(BallKickType::Capsule);
    if (mOffsideKicker && cameOffBody && ball->pLastKickPlayer()->camp == mOffsideKicker->camp) ++mOffsideKickCount;
    if (!ball->isKickedThisTime()) return;
    if (Player* const offender = judgeKickerOffSide()) {
        offsideDatas = *std::ranges::find(mOffsideDatas, offender, &OffsideData::player);
        changeState(MatchStateEnum::OffSide, offender->camp, offsideDatas);
        if (kind.replaysOffside) {
            audience->showOffsideLine(offsideDatas.OffsidePos.x, offsideDatas.OffsideTime, realTimePassed);
            showBattleInfo({.type = "CODETEXT_BALLTE_CONDITION_OFFSIDE", .team = offender->team}, offender);
        } else {
            audience->showOffsideLine(offsideDatas.OffsidePos.x, realTimePassed, realTimePassed + 1);
        }
        narrator->Focus(NarratorEvent::Offside, offender);
        forget(*this);
        return appeal(*offender->oppTeam, offsideDatas.OffsidePos);
    }
    const BallKickType kick = ball->LastKickType();
    if (isFree(kick) || (authorityController && authorityController != lastAuthorty)) return forget(*this);
    Player* const kicker = ball->pLastKickPlayer();
    if (!kicker || kick == BallKickType::CatchingBallKeepOff) return;
    // A ball that only comes off somebody changes nothing for his own side.
    const bool isTouch = kick == BallKickType::Capsule;
    if (isTouch && (kicker->IsGKAndInPenaltyArea() || (mOffsideKicker && mOffsideKicker->camp == kicker->camp))) return;
    noteOffsides(*this, *kicker);
}

// ---- fouls ----

void GameMatch::setFoulSliding(const CollisionInfo& contact, Player& struck) {
    if (GameStateType() != MatchStateEnum::eRunning) return;
    mFoulSliding = {true, contact.foulPosition, contact.player->camp, contact.player, &struck, ReferManCard::None};
}

void GameMatch::updateFoulSliding() {
    const bool isNew = std::exchange(mFoulSliding.pNeedHandle, false);
    if (isNew) changeState(MatchStateEnum::FoulSliding, mFoulSliding.pTeamCamp, mFoulSliding);
}

namespace {

constexpr FoulVerdict noCard{ReferManCard::None, FoulShowType::NoCardWarning_Referee};

/// A card, unless one of his special moves saves him. The second yellow one is red.
FoulVerdict cardFor(Player& fouler) {
    const auto uses = [&](SpmoveLogicId move) {
        const bool has = fouler.property->CheckSpmoveNoRatio(move);
        if (has) fouler.ShowSpmoveByLogicId(move);
        return has;
    };
    const bool isYesMan = uses(SpmoveLogicId::YesMan), isSuperTackler = uses(SpmoveLogicId::SlideTackleSuper);
    if (isYesMan || isSuperTackler) return noCard;
    if (fouler.yellowCard == 0) return {ReferManCard::YellowCard, FoulShowType::OnceCard_Referee};
    return {ReferManCard::RedCard, FoulShowType::TwiceCard_Referee};
}

/// He came from behind, and with both feet.
bool isFromBehind(const Player& fouler, const Player& struck) {
    const auto angleTo = [&](XVector2 place) { return XVector2::Angle(struck.Forward2D, place - struck.position2D()); };
    return angleTo(fouler.position2D()) >= 120 && angleTo(fouler.local2World(fouler.pose.foot_left).xz()) >= 120 &&
           angleTo(fouler.local2World(fouler.pose.foot_right).xz()) > 120;
}

/// How many others of the fouler's side are nearer to its goal line than the place. One of them is the goalkeeper.
auto countDefenders(const Player& fouler, XVector2 place) {
    const XNumber goalLine = fouler.team->OwnDoor->getCenter().x;
    return std::ranges::count_if(fouler.team->playerList, [&](const Player* player) {
        return player != &fouler && XIntMath::Abs(player->position().x - goalLine) < XIntMath::Abs(place.x - goalLine);
    });
}

/// Far from the goal, or with enough defenders behind it, a hard foul costs no card.
bool isHarmless(const GameMatch& match, const Player& fouler, const Player& struck, XVector2 place) {
    const XNumber ball = match.ball->GetBasePositionWithoutDelayTime().x;
    if (struck.team->attheat < 80 && XIntMath::Abs(ball - fouler.team->OwnDoor->getCenter().x) > 35) return true;
    return countDefenders(fouler, place) > 2;
}

/// He would have been alone before the goalkeeper. In the penalty area he gets a penalty for it, and that is enough.
bool deniesGoal(const Player& fouler, XVector2 place) {
    return XVector2::Distance(place, fouler.team->OwnDoor->getCenter()) < 35 && countDefenders(fouler, place) <= 1 &&
           !fouler.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, place);
}

FoulVerdict judge(GameMatch& match, Player& fouler, Player& struck, XVector2 place) {
    const CollisionInfo& contact = struck.motionEntity.collisionInfo;
    const bool isHard = contact.forceSize == ForceSize::Big;
    if (fouler.Goal() == XGoalHeadTypeEnum::Top_SlideTackle) {
        match.report->SaveBRFlagrantFoul(fouler);
        const bool falls = isHard && CollisionDataModule::Instance().CheckCollisonHash(struck.MotionCurStateHash());
        if (falls && isFromBehind(fouler, struck))
            return deniesGoal(fouler, place) ? FoulVerdict{ReferManCard::RedCard, FoulShowType::OnceCard_Referee}
                                             : cardFor(fouler);
    }
    if (struck.IsGk() && struck.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, place))
        return cardFor(fouler);
    return !isHard || isHarmless(match, fouler, struck, place) ? noCard : cardFor(fouler);
}

}  // namespace

FoulVerdict GameMatch::GetFoulCard(const FoulSliding& foul) {
    if (!foul.player_foul || !foul.player_beFoul) return noCard;
    FoulVerdict verdict = judge(*this, *foul.player_foul, *foul.player_beFoul, foul.pPosition.xz());
    if (verdict.card == ReferManCard::RedCard && FuncSwitchConfig::Singleton().Close_RedCard)
        verdict.card = ReferManCard::YellowCard;
    return verdict;
}

bool GameMatch::SetFoulCard(Player* fouler, ReferManCard card, bool isAttackBenefit) {
    mFoulSliding.card = card;
    if (!fouler) return false;
    if (!isAttackBenefit)
        showBattleInfo({.type = "CODETEXT_BALLTE_CONDITION_FAULT", .team = fouler->team, .card = int(card)}, fouler);
    if (card == ReferManCard::None) return false;

    MatchStatiticsData& counts = *fouler->team->statiticsData;
    fouler->onSubsYellowCard(card);
    if (card == ReferManCard::YellowCard) {
        ++fouler->yellowCard;
        counts.RecordYellowCard(fouler->info->uniqID);
        counts.RecordExBattleInfo(ExBattleInfo::EventType::YellowCard, *fouler);
        return false;
    }
    redCardData.index_id = fouler->ID;
    redCardData.index_math = int(std::ranges::find(playerList, fouler) - playerList.begin());
    counts.RecordRedCard(fouler->info->uniqID);
    counts.RecordExBattleInfo(ExBattleInfo::EventType::RedCard, *fouler);
    // Who has too few men left has lost. Between two players both matches stop here, until the server ends them.
    constexpr size_t fewestMen = 7;
    const bool isOwn = fouler->team == GetPlayTeam();
    if (fouler->team->playerList.size() > fewestMen || (!isOwn && matchInfo->pSyncType != FrameSyncType::PVP)) return false;
    if (isOwn) room->admitDefeatForFouls();
    return true;
}
