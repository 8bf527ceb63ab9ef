#include "match/touches/shots.h"

#include <algorithm>

#include "match/ball/football.h"
#include "match/pitch/goal_door.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "modules/rows_by.h"

template <class Row> static const Row* rowFor(const std::vector<Row>& rows, int direction) {
    const auto row = std::ranges::find(rows, direction, &Row::dir);
    return row == rows.end() ? nullptr : &*row;
}

static bool fits(Player& player, XGoalTypeEnum goal, const IntList& ids, const TouchWish& wish, int direction,
                 ShootActionResult& result) {
    const Area3DResult found = checkArea3D(player, goal, ids, wish);
    if (!found.InArea) return false;
    result.canShoot = true;
    result.animationHash = found.conf->animHash;
    result.res = found;
    result.dir = direction;
    result.isShootQuick |= IsCanAutoKickBall(player, goal);
    return true;
}

// ---- with the foot ----

/// From close to their goal a quick foot is worth more than a hard shot.
static bool isTapIn(const Player& player) {
    constexpr int near = 7;                            // metres
    return kicksAtOnce(player) && XVector2::Distance(player.ball->position2D(), player.oppTeam->OwnDoor->getCenter()) < near;
}

void ShootActionDataModule::OnGameStart() {
    shoot_configs = ConfigReader::ReadCSV<ShootActionDataConfigItem>("match/ShootActionData");
}

void ShootActionDataModule::searchFor(XGoalTypeEnum goal, Player& player, const Wish& wish, ShootActionResult& result,
                                      int cheatAngle) const {
    using enum SpmoveLogicId;
    result.forward = getCheatForward(player, cheatAngle).xz();
    const int direction = AngleToDrection(Math2D::Angle_Dir2Dir(result.forward, wish.kickDir.normalized()));
    const ShootActionDataConfigItem* const row = rowFor(shoot_configs, direction);
    if (!row) return;
    const auto test = [&](const IntList& ids, SpmoveLogicId move = {}) {
        if (!fits(player, goal, ids, {wish.kickSpeed, cheatAngle, wish.needInstepKick}, direction, result))
            return false;
        if (move != SpmoveLogicId{}) result.strunkId = int(move);
        return true;
    };
    const auto has = [&](SpmoveLogicId move) { return player.property->CheckSpmoveNoRatio(move); };
    const Football& ball = *player.ball;
    const auto testAll = [&] {
        switch (goal) {
            using enum XGoalTypeEnum;
            case ShootKick: {
                if ((has(ShootDown) && test(row->anims_shoot_virtuosity, ShootDown)) ||
                    (has(ShootAcrobatics) && test(row->shootAcrobatics, ShootAcrobatics)) ||
                    test(row->hightoleranceanims))
                    return true;
                if (wish.correctEnergy < 50 && player.pInputInfo.isPressing() && !isSteeredInPlay(player)) return false;
                // A first-time shot to the side or backwards takes a special move, or a user who wants it.
                const bool isHard = !kicksAtOnce(player) && ball.pLastKickPlayer() != &player && ball.controlledPlayer() != &player &&
                                    !player.property->CheckSpmove(ShootFirst) && 3 <= direction && direction <= 6;
                return !isHard && test(row->anims);
            }
            case ShootVirtuosity: return test(row->anims_shoot_virtuosity, ShootDown) || test(row->anims);
            case ShootHighKick: return test(row->anims_shoot_flip) || test(row->anims);
            case ShootPush: return test(row->anims_shoot_push) || test(row->anims);
            case PlaceHighKick: {
                const auto* const lofted = PassHighActionDataModule::Instance().getAnims(direction);
                return lofted && test(lofted->anims);
            }
            default: return test(row->anims);
        }
    };
    if ((isRushed(player) || isTapIn(player)) && test(row->emanims)) return;
    if (!testAll() && CheckEmergency(player)) test(row->emanims);
}

ShootActionResult ShootActionDataModule::GetAnimationByInput(XGoalTypeEnum goal, Player& player,
                                                             const Wish& wish) const {
    ShootActionResult result;
    tryCheatAngles([&](int angle) {
        searchFor(goal, player, wish, result, angle);
        return result.canShoot;
    });
    return result;
}

// ---- with the head ----

void ShootHeadModule::OnGameStart() {
    configItems = ConfigReader::ReadCSV<ShootHeadActionDataConfigItem>("match/ShootHeadActionData");
}

ShootActionResult ShootHeadModule::GetAnimationByInput(XGoalTypeEnum goal, Player& player, XVector2 kickDir,
                                                       XNumber kickSpeed) const {
    using enum XGoalTypeEnum;
    constexpr SpmoveLogicId dive = SpmoveLogicId::ShootFish;
    ShootActionResult result;
    if (player.motionEntity.feetStatus == FeetStatus::Neither) return result;      // he jumps already
    tryCheatAngles([&](int angle) {
        result.angleParam = Math2D::Angle_Dir2Dir(getCheatForward(player, angle).xz(), kickDir);
        const int direction = AngleToDrection(result.angleParam);
        const ShootHeadActionDataConfigItem* const row = rowFor(configItems, headedTo(player, direction));
        if (!row) return false;
        const auto test = [&](const IntList& ids) {
            return fits(player, goal, ids, {kickSpeed, angle}, direction, result);
        };
        if (goal == ShootHighHead && test(row->anims_shoot_flip)) return true;
        if (goal == ShootHead &&
            player.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, player.Position2D) &&
            player.property->CheckSpmoveNoRatio(dive) && test(row->anims_shoot_virtuosity)) {
            result.strunkId = int(dive);
            return true;
        }
        return (goal == ShootLowKick && test(row->anims_shoot_push)) || test(row->anims);
    });
    return result;
}

// ---- how fast ----

void ShootSpeedModule::OnGameStart() {
    mDict.clear();
    for (ShootSpeedConfigItem& row : ConfigReader::ReadCSV<ShootSpeedConfigItem>("match/ShootSpeed")) {
        const int key = GetKey(row.id, row.identify);
        if (!mDict.insert(key, std::move(row)).second) throw TableError("match/ShootSpeed: a shot stands there twice");
    }
}

const ShootSpeedConfigItem* ShootSpeedModule::GetConfigByType(XGoalTypeEnum goalType, const Player& owner) const {
    const int identify = goalType == XGoalTypeEnum::ShootPush && owner.ball->position.y > XNumber::half ? 1 : 0;
    if (goalType == XGoalTypeEnum::ShootHead && owner.property->CheckSpmoveNoRatio(SpmoveLogicId::Head))
        goalType = XGoalTypeEnum::ShootLowKick;
    return mDict.find(GetKey(int(goalType), identify));
}

// ---- gestures ----

void ShootingNoGoalModule::OnGameStart() {
    mDict_shootingNoGoal = readRowsBy(&ShootingNoGoalActionDataConfigItem::animType, "match/ShootingNoGoalActionData");
    mList_waitingForGKRemind =
        ConfigReader::ReadCSV<WaitingForFreeKickGKActionDataConfigItem>("match/WaitingForFreeKickGKActionData");
    for (auto& row : mList_waitingForGKRemind) row.Init();
}

// ---- clearances ----

static bool fits(Player& player, XGoalTypeEnum goal, const IntList& ids, const TouchWish& wish,
                 ClearanceActionResult& result) {
    const Area3DResult found = checkArea3D(player, goal, ids, wish);
    if (found.InArea) result = {true, found.conf->animHash, found, found.conf->speedLimitMax, result.isStunk};
    return found.InArea;
}
static int directionOf(const Player& player, XVector3 kickDir, int cheatAngle) {
    return AngleToDrection(Math2D::Angle_Dir2Dir(getCheatForward(player, cheatAngle).xz(), kickDir.xz()));
}

void ClearanceActionDataModule::OnGameStart() {
    configs = ConfigReader::ReadCSV<ClearanceActionDataConfigItem>("match/ClearanceActionData");
}
ClearanceActionResult ClearanceActionDataModule::getResult(XGoalTypeEnum goal, Player& player, XVector3 kickDir,
                                                           XNumber kickSpeed) const {
    ClearanceActionResult result;
    tryCheatAngles([&](int angle) {
        const ClearanceActionDataConfigItem* const row = rowFor(configs, directionOf(player, kickDir, angle));
        if (!row) return false;
        const auto test = [&](const IntList& ids) { return fits(player, goal, ids, {kickSpeed, angle}, result); };
        if (player.property->CheckSpmoveNoRatio(SpmoveLogicId::ClearanceAcrobatics) && test(row->acanims))
            return result.isStunk = true;
        if ((isRushed(player) && test(row->emanims)) || test(row->anims) || (CheckEmergency(player) && test(row->emanims))) return true;
        // Rather than run on towards his own goal, a user's man hooks it away behind him with a touch for passes along the ground.
        const auto* const low = kicksAtOnce(player) ? PassActionDataModule::Instance().getAnims(row->dir) : nullptr;
        return low && test(low->anims);
    });
    return result;
}

void ClearanceHeadActionDataModule::OnGameStart() {
    configs = ConfigReader::ReadCSV<ClearanceHeadActionDataConfigItem>("match/ClearanceHeadActionData");
}
ClearanceActionResult ClearanceHeadActionDataModule::getResult(XGoalTypeEnum goal, Player& player, XVector3 kickDir,
                                                               XNumber kickSpeed) const {
    ClearanceActionResult result;
    tryCheatAngles([&](int angle) {
        const ClearanceHeadActionDataConfigItem* const row = rowFor(configs, headedTo(player, directionOf(player, kickDir, angle)));
        return row && fits(player, goal, row->anims, {kickSpeed, angle}, result);
    });
    return result;
}
