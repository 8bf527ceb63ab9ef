#include "match/touches/sidesteps.h"

#include "core/lists.h"
#include "match/player/player.h"
#include "match/touches/action_fit.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "math/random.h"
#include "modules/rows_by.h"

// ---- the ball ----

void AvoidBallDataModule::OnGameStart() {
    mDatas.clear();
    for (const auto& row : ConfigReader::ReadCSV<AvoidBallDataConfigItem>("match/AvoidBallData")) {
        Touches& touches = mDatas[row.foot + 10 * row.moveType];
        for (const int id : row.idlist)
            if (const auto* const touch = Area3DDataModule::Instance().getConfig(id)) touches.push_back(touch);
    }
    mDictAvoidJump.clear();
    for (auto& row : ConfigReader::ReadCSV<AvoidJumpActionDataConfigItem>("match/AvoidJumpActionData")) {
        row.Init();
        mDictAvoidJump.insert(100 * row.foot + 10 * row.avoidjump_Speed + row.avoidjump_Cross_Angle,
                              row);  // the first counts
    }
}

const AvoidBallDataModule::Touches* AvoidBallDataModule::getConfig(XVector2 forward, XVector2 speedForward,
                                                                   FeetStatus feetStatus) const {
    const XNumber angle = Math2D::Angle_Dir2Dir(forward, speedForward);
    const int run = speedForward.sqrMagnitude() <= XNumber::half ? 10
                    : -45 <= angle && angle <= 45                ? 20
                    : angle <= -135 || angle >= 135              ? 30 : angle < 0 ? 40 : 50;
    return mDatas.find(run + (feetStatus == FeetStatus::Left ? 1 : 2));
}

const AvoidJumpActionDataConfigItem* AvoidBallDataModule::GetConfig_AvoidJump(FeetStatus feet, int speed,
                                                                              int angle) const {
    return mDictAvoidJump.find(angle + 10 * speed + 100 * (feet == FeetStatus::Left ? 1 : 2));
}

// ---- each other ----

void AvoidDataModule::OnGameStart() {
    avoidActions.clear();
    for (auto& row : ConfigReader::ReadCSV<AvoidActionDataConfigItem>("match/AvoidActionData"))
        avoidActions.insert(1000 * row.whyAvoidType + 100 * row.oppEnergy + 10 * row.foot + row.oppAngle,
                            std::move(row.name));
    list_avoudPush = ConfigReader::ReadCSV<BufferAndPushActionDataConfigItem>("match/BufferAndPushActionData");
    for (auto& row : list_avoudPush) row.Init();
}

/// A step that leads away from where he wants to go is no use, unless he has the ball.
static bool leadsOn(const Player& player, const Player& opp, int id) {
    using enum XGoalTypeEnum;
    static constexpr XGoalTypeEnum dribbles[] = {DribbleKick,    DribbleCloseDefencer, DribbleGesture, DribbleCloseLine,
                                                 DribbleProtect, DribblePlanMove,      DribbleStop,    DribbleNoCtrl};
    if (contains(dribbles, player.executionCom.mCurrentActionGoalType) ||
        player.Goal() == XGoalHeadTypeEnum::Top_FreeMoves)
        return true;
    const auto* const step = Area2DDataModule::Instance().GetConfigById(id);
    if (!step) return false;
    const XVector2 way = player.motionEntity.pMoveTargetPoint.xz() - player.position2D();
    const XVector2 leads = step->direction.rotate(Math2D::Angle_Dir2Dir(XVector2::up, player.Forward2D));
    return XVector2::Angle(way, leads) < (opp.Goal() == XGoalHeadTypeEnum::Top_AutoSteal ? 180 : 70);
}

Area2DResult AvoidDataModule::SetAvoidAnim(Player& player, const Player& opp, AvoidReason reason) const {
    const auto fitted = [&](int foot) {
        const int key = 1000 * reason.isSteal + 100 * (reason.isFast ? 1 : 2) + 10 * foot + (reason.fromRight ? 1 : 2);
        IntList& steps = player.getActionFitRes().fittingIds;      // scratch
        steps.clear();
        if (const IntList* const ids = avoidActions.find(key))
            std::ranges::copy_if(*ids, std::back_inserter(steps), [&](int id) { return leadsOn(player, opp, id); });
        return cheatArea2D(player, steps, opp);
    };
    if (reason.foot == FeetStatus::Both)
        if (const Area2DResult found = fitted(int(FeetStatus::Left)); found.InArea) return found;
    return fitted(int(reason.foot == FeetStatus::Both ? FeetStatus::Right : reason.foot));
}

int AvoidDataModule::GetAvoidPushHash(AvoidPushType type) const {
    const auto row = std::ranges::find(list_avoudPush, int(type), &BufferAndPushActionDataConfigItem::id);
    if (row == list_avoudPush.end() || row->list_hashs.empty()) return 0;
    return row->list_hashs[size_t(XRandom::Range(0, int(row->list_hashs.size())))];
}
