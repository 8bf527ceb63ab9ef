// Who has the ball. Goals ask for it and give it up while they run; once a frame the match decides.
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/player/questions.h"
#include "match/player/statistics.h"
#include "match/report.h"
#include "match/rules/possession.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "math/zones.h"

namespace {

/// Who gets it of those who ask; of each side the last one counts.
void RequestAuthorityMultiPlayer(GameMatch& match, const std::vector<Player*>& requestList) {
    Player *a = nullptr, *b = nullptr;
    for (Player* player : requestList) (player->camp == TeamCamp::A ? a : b) = player;
    Player*& holder = match.authorityController;
    // A user's man has just played the ball off an opponent: as if both asked for it. Else it stays theirs, and he tackles his own ball.
    const Player* const kicker = match.ball->pLastKickPlayer();
    if (holder && kicker && kicker->IsManualControll() && kicker->team != holder->team && (kicker == a || kicker == b))
        (kicker == a ? b : a) = holder;
    if (a && b) holder = CompeteAuthority(match.ball->position2D(), a, b, true);
    if ((a && b) || holder) return;
    holder = a ? a : b;
    // Whoever of the other side is better placed may stand in his way, and so may their goalkeeper. But when a thumb rests, who
    // doesn't play the ball himself must not keep it from him for ever.
    Player* const other = holder->oppTeam->betterSuitGetBallPlayer;
    if (!other || isTackled(*other)) return;
    Player* const asking = holder;
    const bool isLeft = (asking->IsManualControll() || other->IsManualControll()) &&
                        other->WhetherGetBall == WhetherGetBall::NotGetBall && match.realTimePassed - match.ball->lastBeKickedTime > 1;
    if (!isLeft) holder = CompeteAuthority(match.ball->position2D(), asking, other, false);
    Player* const keeper = asking->oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
    if (holder && keeper && XVector2::Distance(keeper->position2D(), match.ball->position2D()) <=
                                GetBallConfig::Singleton().requestAuthority.disGK)
        holder = CompeteAuthority(match.ball->position2D(), asking, keeper, false);
}

// ---- a defender takes it off him ----

/// One of the defenders has come so close to the ball, or the owner has lost it so far, that it is free again.
class Challenge {
  public:
    explicit Challenge(GameMatch& match)
        : match(match), ball(*match.ball), owner(*match.authorityController), defenders(*match.GetDefenceTeam()),
          cfg(GetBallConfig::Singleton().superGetBallConfig), place(owner.position2D()), at(ball.position2D()),
          toBall(at - place), distance(toBall.magnitude()), ownPoint(getGetballPoint(owner)),
          turnedAway(XVector2::Angle(toBall, owner.Forward2D)), zone(guardedZone()) {
        using enum XGoalHeadTypeEnum;
        const XGoalHeadTypeEnum goal = owner.Goal();
        isAvoiding = goal == Top_Avoid || goal == Top_AvoidPush || goal == Top_Collision;
    }

    bool succeeds() const {
        const XVector2 ballSoon = ball.positionAfter200ms.xz(), ownerSoon = owner.positionAfter200ms.xz();
        const XNumber away = XVector2::Angle(ballSoon - ownerSoon, owner.Forward2D);
        if (isAvoiding && away >= cfg.disAuthorCollision.a_min && distance > cfg.disAuthorCollision.getValue(away)) return true;
        for (Player* defender : defenders.playerList)
            if ((facesBall(*defender) && wins(*defender)) || (isAvoiding && isSooner(*defender))) return true;
        // A team-mate is at it.
        if (XVector2::Distance(ownerSoon, ballSoon) < cfg.disAuthor) return false;
        return std::ranges::any_of(owner.team->playerList, [&](const Player* mate) {
            const XVector2 way = ballSoon - mate->positionAfter200ms.xz();
            return mate != &owner && way.magnitude() <= cfg.disAttacker && XVector2::Angle(way, mate->Forward2D) <= cfg.angleAttacker;
        });
    }

  private:
    GameMatch& match;
    Football& ball;
    Player& owner;
    MatchTeam& defenders;
    const GetBallConfig::SuperGetBallConfig& cfg;
    const XVector2 place, at, toBall;
    const XNumber distance;
    const XVector2 ownPoint;
    const XNumber turnedAway;                          ///< degrees from his facing to the ball
    const Math2DStruct::Lampshade zone;
    bool isAvoiding = false;

    /// Around the owner and the ball: who stands in it has the ball.
    Math2DStruct::Lampshade guardedZone() const {
        const XVector2 way = toBall.normalized();
        const XNumber reach = distance + ball.radius, turn = XVector2::Angle(owner.motionEntity.recordVelocity, way);
        return {place, XIntMath::Min(cfg.r1Max, reach / cfg.r1Rate), at - way * ball.radius,
                XIntMath::Min(cfg.r2Max, reach / cfg.r2Rate.getValue(turn))};
    }

    bool facesBall(const Player& man) const {
        const XNumber speed = man.motionEntity.playerRealVelocity.magnitude();
        return XVector2::Angle(at - man.position2D(), man.Forward2D) < cfg.angleSuperGetBall.getValue(speed);
    }
    bool wins(Player& man) const {
        if (zone.CheckIn(man.position2D())) return true;
        const XVector2 his = man.position2D();
        const XNumber far = XIntMath::Min(XVector2::Distance(place, ownPoint), distance), hisWay = XVector2::Distance(his, at);
        if (far > cfg.attackGetBallPointDisLimit &&
            hisWay < XIntMath::Max(cfg.defenceGetBallPointDisLimitMin, far * cfg.defenceGetBallPointDisLimitRate) &&
            XVector2::Angle(toBall, his - place) <= cfg.angleLimitBallAndDef) {
            const XNumber own = getFreemoveArriveTimeTableAndSpeed(owner, ownPoint, true);
            if (own - getFreemoveArriveTimeTableAndSpeed(man, getGetballPoint(man), true) > cfg.timeDiff) return true;
        }
        if (turnedAway <= cfg.angleUnfavourable || distance <= cfg.disUnfavourable) return false;
        const auto [least, most] = cfg.disRangeDefencer;
        return hisWay <= XIntMath::Clamp(distance * cfg.disRateDefencer, least, most) &&
               XVector2::Angle(toBall, at - his) >= cfg.angleTwoToBall;
    }
    /// The owner is busy with somebody else.
    bool isSooner(Player& man) const {
        const XNumber own = getFreemoveArriveTimeTable(owner, ownPoint, false) + owner.MotionRestTime();
        return own - getFreemoveArriveTimeTable(man, getGetballPoint(man), false) > cfg.timeDiff;
    }
};

/// In open play, and never off a goalkeeper who has it in his hands or comes out for it.
bool mayBeChallenged(const GameMatch& match) {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = match.authorityController->Goal();
    const bool keeps = goal == Top_GK_ComeOut || goal == Top_KeeperControll || goal == Top_Keeper_CatchingBall;
    return match.GameStateType() == MatchStateEnum::eRunning && !(match.authorityController->IsGk() && keeps);
}

// ---- a frame ----

void UpdateGetBallAuthority(GameMatch& match) {
    std::vector<Player*>&atOnce = match.requestGetAuthorityImmediatelyList, &normal = match.requestAuthorityControllList;
    if (const Player* const kicker = match.ball->pLastKickPlayer(); kicker && match.ball->isKickedThisTime())
        for (auto* asking : {&atOnce, &normal}) dropTeamMates(*asking, *kicker);
    if (atOnce.empty() && match.authorityController) {
        if (!mayBeChallenged(match) || !Challenge(match).succeeds()) return;
        match.authorityController = nullptr;
        match.GetDefenceTeam()->superGetBall = true;
        return;
    }
    if (atOnce.empty() && normal.empty()) return;
    RequestAuthorityMultiPlayer(match, atOnce.empty() ? normal : atOnce);
    match.narrator->Focus(NarratorEvent::AuthorityGot, match.authorityController);
}

}  // namespace

void GameMatch::UpdateBallControllAuthority() {
    UpdateGetBallAuthority(*this);
    // Whose touch to win it and whose pass fall into the same frame has it no longer.
    if (contains(requestGetAuthorityImmediatelyList, ball->mLastKickPlayer) && !ball->lastKickIsPass()) return;
    if (requestDropAuthorityControll) authorityController = nullptr;
}

void GameMatch::updateAuthority() {
    lastAuthorty = authorityController;
    // A side that has just won the ball keeps that in mind until somebody plays it.
    if (authorityController || ball->isKickedThisTime() || ball->isKickedLastTime())
        TeamA->superGetBall = TeamB->superGetBall = false;
    if (CheckUpdateFlag(UpdateFlag::Authority)) {
        UpdateBallControllAuthority();
        if (authorityController != lastAuthorty) {
            ball->timeInNoDefenceArea = 0;
            if (lastAuthorty) authortyControllerPreviousNotNull = lastAuthorty;
            if (authorityController) {
                if (!authorityController->IsGk()) report->SaveBRShootDetail(false, false);
                AddDataCount(*authorityController, PlayerEventType::ControllerBall);
            }
        }
    }
    requestAuthorityControllList.clear();
    requestGetAuthorityImmediatelyList.clear();
    requestDropAuthorityControll = false;
}

void GameMatch::ForceDefenceManualSwitch() {
    MatchTeam& defenders = *GetDefenceTeam();
    defenders.isNeedManualSwitch = true;
    defenders.switchCoolTimer = -SyncSetting::ms3333;
}
