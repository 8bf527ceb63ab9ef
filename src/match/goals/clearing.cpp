// Clearances: away with the ball, between those who stand around. And headers that are only feigned.
#include <algorithm>

#include "animation/avatar.h"
#include "config/settings/tackling.h"
#include "config/tables/contact.h"
#include "core/keep_room.h"
#include "football/footballer_card.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/goal_manager.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/goals/passing.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/player/body.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "match/touches/shots.h"
#include "math/geometry2d.h"
#include "math/rotations.h"

using enum XGoalStatusEnum;

namespace {

struct Sector { XNumber from, to; };                   // degrees from +x, clockwise

/// He plays it to his goal's far side, the wider the farther from goal he is, as seen with his goal on the left.
Sector allowed(const Player& player, XVector2 ball) {
    const int side = player.team->isLeft() ? 1 : -1;
    const XVector2 own = player.team->OwnDoor->getCenter() * side, other = player.oppTeam->OwnDoor->getCenter() * side;
    const XNumber toGoal = Math2D::Angle_Dir2Dir(XVector2::right, other - ball);
    XNumber aside = std::max(XNumber(0), 90 + 30 * XIntMath::Abs(ball.y) / 23 - 5 * (ball.x - own.x) / 2);
    if (XIntMath::Abs(ball.y) < 3.7_x) aside = std::min(aside, XNumber(90));
    if (ball.y > 0) aside = -aside;
    return {std::min(toGoal, aside), std::max(toGoal, aside)};
}

/// Those who stand around, as sectors in their order. Sectors that overlap are joined, mostly.
void block(std::vector<Sector>& blocked, Sector added) {
    for (auto it = blocked.begin(); it != blocked.end(); ++it) {
        if (it->from <= added.from) {
            if (it->to > added.to) break;
            if (it->to <= added.from) continue;
            it->to = added.to;
            return;
        }
        if (it->from <= added.to) {
            *it = {added.from, std::max(it->to, added.to)};
            return;
        }
        blocked.insert(it, added);
        return;
    }
    blocked.push_back(added);
}

/// DRAWS within what is left of the sector.
XNumber drawAngle(Sector allowed, const std::vector<Sector>& blocked, std::vector<Sector>& free) {
    free.clear();
    XNumber cursor = allowed.from, length;
    const auto add = [&](XNumber to) {
        free.push_back({cursor, to});
        length += to - cursor;
    };
    for (const Sector& sector : blocked) {
        if (sector.from > cursor) add(std::min(sector.from, allowed.to));
        cursor = std::max(cursor, sector.to);
        if (cursor > allowed.to) break;
    }
    if (cursor < allowed.to) add(allowed.to);
    if (length <= 0) return XRandom::Range(allowed.from, allowed.to);
    XNumber drawn = XRandom::Range(XNumber(0), length);
    for (const Sector& sector : free) {
        if (drawn <= sector.to - sector.from) return sector.from + drawn;
        drawn -= sector.to - sector.from;
    }
    return drawn;
}

struct Power { int speedMin, speedMax, angleMin, angleMax; };

/// DRAWS three times: angle, speed, elevation.
XVector3 getShootVelocity(const Player& player, Power power, const std::vector<Sector>& blocked,
                          std::vector<Sector>& free) {
    const int side = player.team->isLeft() ? 1 : -1;
    const Sector sector = allowed(player, player.ball->positionAfter200ms.xz() * side);
    const XNumber angle = blocked.empty() ? XRandom::Range(sector.from, sector.to) : drawAngle(sector, blocked, free);
    const int speed = XRandom::Range(power.speedMin, power.speedMax),
              elevation = XRandom::Range(power.angleMin, power.angleMax);
    const XVector3 lifted = XQuaternion::AngleAxis(elevation, XVector3::forward) * XVector3::right;
    const XVector3 velocity = lifted.rotate(angle) * speed;
    return {velocity.x * side, velocity.y, velocity.z * side};
}
/// The same for a header: nobody is in its way.
XVector3 getHeadedVelocity(const Player& player) {
    const ClearanceConfig& c = ClearanceConfig::Singleton();
    std::vector<Sector> none;                          // never filled
    return getShootVelocity(player, {c.HeadBreakMinSpeed, c.HeadBreakMaxSpeed, c.HeadBreakMinAngle, c.HeadBreakMaxAngle},
                            none, none);
}

struct Clearance : XBaseKickGoal {
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override {
        const bool isKeeperNeeded = expectGoal == XGoalTypeEnum::GoalKeeper_Clearance ||
                                    mOwner->isInExpectGoal(XGoalHeadTypeEnum::Top_Keeper_CatchingBall);
        return (isKeeperNeeded || wantsToStop()) && mOwner->hipsHeight() > hipsOfWhoLies;
    }

    /// With what is at the ball already, whatever that was to do.
    void strike(XNumber kickTime) {
        meetBallNow();
        data().excuteKickDir = choose();
        data().isPKWin = true;
        startCommandAtBall(kickTime);
        OnKick(kickTime);
    }

  protected:
    GoalStateData::Clearance& data() const { return *top->GetData<GoalStateData::Clearance>(); }
    virtual XVector3 choose() = 0;                     ///< DRAWS: where he sends it
    virtual bool wantsToStop() const { return false; }
    bool mayPlay() const { return !CanNotResponse(*mOwner) && !couldNotTouchBall(*mOwner); }
    void clear(XNumber kickTime) {
        mOwner->match->RequestDropBallControllAuthority();
        kickBall(*mOwner, data().excuteKickDir, kickTime);
        mOwner->match->narrator->Focus(NarratorEvent::Clearance, mOwner);
    }
};

struct XGoal_ClearanceKick final : Clearance {
    std::vector<Sector> validAngles, ignoreAngleList;  // scratch

    XGoal_ClearanceKick() { keepRoom(12, validAngles, ignoreAngleList); }      // one for each man in his way
    XGoalStatusEnum onCheckGoalStatus() override {
        if (!mayPlay()) return eAccomplished;
        const XVector3 kick = data().kickDir = choose();
        data().result =
            ClearanceActionDataModule::Instance().getResult(pType, *mOwner, kick.ignoreY(), kick.magnitude());
        return data().result->canKick ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        const ClearanceActionResult& found = *data().result;
        if (found.isStunk) mOwner->ExecuteSpmoveBuff(SpmoveLogicId::ClearanceAcrobatics, true);
        excuteArea3dRes(*mOwner, found.res);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleKick, touchParam(found.res.conf));
        data().excuteA3dRes = found.res;
        data().excuteKickDir = data().kickDir;
    }
    void OnKick(XNumber kickTime) override {
        if (mOwner->IsManualControll()) startCommandAtBall(kickTime);
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
        clear(kickTime);
        mOwner->match->playSound3D(86, ball->position);
    }
    void onLeave_Child() override { mOwner->property->manager_buffer.RemoveBuffer(BuffId::ClearanceAcrobatics); }

  private:
    XVector3 choose() override {
        const ClearanceConfig& c = ClearanceConfig::Singleton();
        findBlocked();
        const Power free{c.NoAngle_FootBreakMinSpeed, c.NoAngle_FootBreakMaxSpeed, c.NoAngle_FootBreakMinAngle,
                         c.NoAngle_FootBreakMaxAngle};
        const Power pressed{c.FootBreakMinSpeed, c.FootBreakMaxSpeed, c.FootBreakMinAngle, c.FootBreakMaxAngle};
        return getShootVelocity(*mOwner, ignoreAngleList.empty() ? free : pressed, ignoreAngleList, validAngles);
    }
    bool wantsToStop() const override {
        return mOwner->isInExpectGoal(XGoalHeadTypeEnum::Top_GetBall) && mOwner->motionEntity.NeedSpike();
    }
    void findBlocked() {
        ignoreAngleList.clear();
        const int side = mOwner->team->isLeft() ? 1 : -1;
        const XVector2 place = ball->positionAfter200ms.xz();
        for (const Player* const man : mOwner->match->playerList) {
            const XVector2 way = man->positionAfter200ms.xz() - place;
            const XNumber distance = way.magnitude();
            if (man == mOwner || distance >= 8) continue;
            const XNumber angle = Math2D::Angle_Dir2Dir(XVector2::right, way * side), width = 20 - 15 * distance / 8;
            block(ignoreAngleList, {angle - width, angle + width});
        }
    }
};

/// Who has lost the duel for it jumps in vain.
struct XGoal_ClearanceHead final : Clearance {
    bool onCouldExcute_AnyOne(int) override { return !mOwner->isInActionGoal(pType); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (!mayPlay()) return eAccomplished;
        const XVector3 kick = data().kickDir = choose();
        data().headResult =
            ClearanceHeadActionDataModule::Instance().getResult(pType, *mOwner, kick.ignoreY(), kick.magnitude());
        return data().headResult->canKick ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        const ClearanceActionResult& found = *data().headResult;
        excuteArea3dRes(*mOwner, found.res);
        data().isPKWin = mOwner->team->isPKWin;
        data().excuteKickDir = data().kickDir;
        if (data().isPKWin) mOwner->stateMachine->enterState(PlayerStateEnum::SimpleKick, touchParam(found.res.conf));
        else mOwner->stateMachine->enterState(PlayerStateEnum::CapsuleKick, CapsuleKickParam{found.animationHash});
        startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber kickTime) override {
        if (data().isPKWin && CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) clear(kickTime);
    }
    void onLeave_Child() override {
        if (auto* const clearance = top->GetData<GoalStateData::Clearance>()) clearance->headResult.reset();
    }

  private:
    XVector3 choose() override { return getHeadedVelocity(*mOwner); }
};

/// Under a high ball, with an opponent at his back: he jumps as if to head it, and lets it pass.
struct XGoal_FakeHeadKick final : XBaseActionGoal {
    PassActionResult data;
    FIELDS(XGoal_FakeHeadKick, data)

    XGoalStatusEnum onCheckGoalStatus() override {
        if (!comesDownOnHim() || !mayLetItPass()) return eAccomplished;
        const int eighth = AngleToDrection(Math2D::Angle_Dir2Dir(mOwner->Forward2D, feignedWay()));
        const PassActionResult found = PassHeadActionDataModule::Instance().getFakeResult(*mOwner, eighth);
        if (!found.canPass) return eAccomplished;
        data = found;
        return eUnaccomplished;
    }
    void onExcute() override {
        excuteArea3dRes(*mOwner, data.res);
        mOwner->stateMachine->enterState(PlayerStateEnum::CapsuleAction,
                                         CapsuleActionParam{data.config->animHash, [this] { onCapsuleKick(); }});
    }
    void onLeave_Child() override { data.config = nullptr; }

  private:
    void onCapsuleKick() {
        mOwner->match->playSound3D(13, ball->position);
        mOwner->match->RequestDropBallControllAuthority();
    }
    /// It falls, and will pass his head within a third of a second.
    bool comesDownOnHim() const {
        const XVector3 soon = ball->GetPredictPos(0.3_x);
        const PredictEquation* const flight = ball->GetPredictEquation(0);
        if (!flight || soon.y >= 2.8_x || soon.y < 0.6_x * mOwner->propertyA->height / 100) return false;
        const XVector3 highest = flight->GetHighestPosition();
        const XVector2 from = ball->position2D(), place = mOwner->position2D(), way = ball->curVelDirectionH,
                       nearest = from + way * XVector2::Dot(place - from, way);
        return highest.y > 1.2_x && XVector2::Dot(from - nearest, soon.xz() - nearest) < 0 &&
               XVector2::Dot(way, highest.xz() - from) < 0 && XVector2::Distance(nearest, place) <= 0.6_x &&
               XVector2::Angle(mOwner->Forward2D, from - place) < 90;
    }
    /// A goalkeeper in his own box only when the ball is his team's. Nobody of whom his user has asked a kick.
    bool mayLetItPass() const {
        const Player& man = *mOwner;
        if (man.IsManualControll()) return false;
        const Player* const holder = ball->controlledPlayer();
        if (man.IsGk() && man.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, man.position2D()) &&
            !(holder && holder->team == man.team)) return false;
        const Player* const opponent = man.oppTeam->GetNearest(man.position());
        return opponent && XVector2::Distance(opponent->position2D(), man.position2D()) <= 2;
    }
    /// Where he pretends to head it. DRAWS when he is to clear.
    XVector2 feignedWay() const {
        using enum XGoalHeadTypeEnum;
        const Player& man = *mOwner;
        const XGoalHeadTypeEnum asked = man.executionCom.expectGoalType;
        if (asked == Top_Clearance) return getHeadedVelocity(man).xz();
        if (asked == Top_Shoot || asked == Top_ShootFlip) return man.oppTeam->OwnDoor->getCenter() - man.position2D();
        const Player* const mate = man.team->GetNearest(man.position(), &man, FormationPoint::Zero);
        return mate ? mate->position2D() - man.position2D() : man.Forward2D;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::FakeHeadKick, goalClass<XGoal_FakeHeadKick>},
    {XGoalTypeEnum::ClearanceKick, goalClass<XGoal_ClearanceKick>},
    {XGoalTypeEnum::ClearanceHead, goalClass<XGoal_ClearanceHead>},
    {XGoalTypeEnum::ClearanceKickRunToPoint, goalClass<RunToKick<RunToPointType::ShootKick>>},
    {XGoalTypeEnum::ClearanceKickAdjustAngle, goalClass<XGoal_PassKickAdjustAngle>},
};

}  // namespace

bool clearsNow(Player& man, XNumber kickTime, bool isHeader) {
    constexpr XGoalHeadTypeEnum asked = XGoalHeadTypeEnum::Top_Clearance;
    if (man.executionCom.inputGoalType != asked || !kicksAtOnce(man) || isTackled(man)) return false;
    const TopGoal* const top = man.pXGoalManager->GetHeadGoal(asked);
    const auto* const tree = top ? dynamic_cast<const XBaseConditionGoal*>(top->goal.get()) : nullptr;
    if (!tree) return false;
    const XGoalTypeEnum wanted = isHeader ? XGoalTypeEnum::ClearanceHead : XGoalTypeEnum::ClearanceKick;
    const auto part = std::ranges::find(tree->mChilds, wanted, [](const auto& one) { return one->pType; });
    if (part == tree->mChilds.end()) return false;
    auto& clearance = static_cast<Clearance&>(**part);
    man.pXGoalManager->goOnAs(clearance);
    clearance.strike(kickTime);
    return true;
}

bool XBaseKickGoal::clearsInstead(XNumber kickTime) {
    return mOwner->executionCom.inputGoalType == XGoalHeadTypeEnum::Top_Clearance && CheckCanKickBall(kickTime) &&
           clearsNow(*mOwner, kickTime, ball->GetPredictPos(kickTime).y > body::hips);
}

extern const std::span<const GoalKind> clearingGoals = kinds;
