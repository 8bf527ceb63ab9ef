#include "match/player/player.h"

int64_t matchNumber(const Player* player) {
    if (!player) return 0;
    return player->type == PlayerType::Player ? player->ID : 9000 + player->ID;      // a linesman's ID is 0
}

bool Player::isInShootTopGoal() const {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = Goal();
    return goal == Top_Shoot || goal == Top_ShootPush || goal == Top_ShootFlip || goal == Top_ShootVirtuosity;
}

XNumber Player::getIntputChangedAngle() const {
    const XVector3 stick = pInputInfo.inputWord, run = motionEntity.pLastUsedDirection;
    return stick == XVector3::zero || run == XVector3::zero ? 45 : XVector3::Angle(stick, run);
}

bool Player::getInputStable(XNumber threshold) const {
    const XVector3 now = pInputInfo.inputWord, before = pInputInfo.lastInputWorld;
    return now != XVector3::zero && before != XVector3::zero && XVector3::Angle(now, before) < threshold;
}

void PlayerInput::setInputWorldDirection(XVector3 direction) {
    inputWord = direction;
    if (direction != XVector3::zero) chargingInputWorld = direction;
}

void PlayerInput::setEnergy(XNumber energy) {
    if (energy == curEnergy) return;
    curEnergy = energy;
    EventOnCharge(isCharging, energy);
}

void PlayerInput::setIsCharging(bool charging) {
    if (charging == isCharging) return;
    isCharging = charging;
    if (charging || (lastIsCharging && curEnergy == 0)) EventOnCharge(isCharging, curEnergy);
    lastIsCharging = isCharging;
    if (!isCharging) chargingInputWorld = XVector3::zero;
}
