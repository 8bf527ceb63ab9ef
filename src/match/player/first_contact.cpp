/*
 * Decides whether the two steered men, one of each team, come into contact over the ball, and who
 * loses by it. `isOn` looks at blocking steps, then at the distance, then at a turn of the ball
 * across the other's way. `findLoser` draws by strength and dribbling and may find nobody. The men
 * are bound when the object is made, and both questions go by the same pair.
 */
#include <algorithm>

#include "animation/avatar.h"
#include "config/settings/match.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/collisions.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "math/random.h"

namespace {

using Config = MatchCommonConfig;

XNumber distance(const Player& a, const Player& b) { return XVector2::Distance(a.position2D(), b.position2D()); }

/// One steps into the other's way while he dribbles.
bool stepsInto(const Player& man, const Player& other) {
    const XNumber apart = distance(man, other);
    if (!man.motionEntity.isInStepBlockInDribble ||
        apart >= Config::Singleton().useDribbleProtectDistanceLimitInFirstContact) return false;
    const XNumber angle = XVector2::Angle(man.Forward2D, other.position2D() - man.position2D());
    // After 300 ms the step counts wherever the other one is. Before that he has to be almost
    // square beside him and within 0.5.
    return man.CurMotionTime() > SyncSetting::ms300 || (angle > 70 && angle < 110 && apart < 0.5_x);
}

/// So near they touch: who has turned his back on the other is broader.
XNumber contactDistance(const Player& a, const Player& b) {
    const XVector2 ball = a.ball->position2D();
    // Only the man nearer to the ball matters for the width; at equal distances that is b.
    const bool isANearer = XVector2::Distance(a.position2D(), ball) < XVector2::Distance(b.position2D(), ball);
    const Player &nearer = isANearer ? a : b, &other = isANearer ? b : a;
    const XNumber angle = XVector2::Angle(nearer.Forward2D, other.position2D() - nearer.position2D());
    const Config& config = Config::Singleton();
    // Facing the other gives the first setting, a turned back the second, and 90 degrees lies
    // between them.
    return XIntMath::Interpolation(angle, 0, 180, config.disLerp1InFirstContact, config.disLerp2InFirstContact);
}

/// He touches the ball with the foot that is nearer to the goal.
bool kicksWithInnerFoot(const Player& man) {
    const XVector2 goal = man.oppTeam->OwnDoor->getCenter();
    const auto toGoal = [&](QAVBoneType foot) {
        return XVector2::Distance(man.rootAniCtrl->getNodeWorldPos(foot).xz(), goal);
    };
    const XNumber left = toGoal(QAVBoneType::LeftFoot), right = toGoal(QAVBoneType::RightFoot);
    switch (man.getShotFoot()) {
        case FeetStatus::Left: return left < right;
        case FeetStatus::Right: return left > right;
        default: return false;
    }
}

/// A table of chances, in ascending order of `param`.
XNumber chanceAt(const std::vector<Config::DribbleProtectParamsConfig>& rows, XNumber param) {
    if (rows.empty()) return 0;
    // Values outside the table take its nearest end. Within it, rows (10, 0.2) and (20, 0.4) give
    // 0.3 for 15.
    if (param <= rows.front().param) return rows.front().value;
    if (param >= rows.back().param) return rows.back().value;
    for (size_t i = 1; i < rows.size(); ++i)
        if (rows[i - 1].param <= param && param <= rows[i].param)
            return XIntMath::Interpolation(param, rows[i - 1].param, rows[i].param, rows[i - 1].value, rows[i].value);
    return 0;
}

/// Most of what he has learned since does not count.
XNumber dribbling(const Player& man) {
    const XNumber base = man.propertyA ? man.propertyA->base_porgress : 0;
    const XNumber gained = XIntMath::Max(0, man.property->GetPropertyValue(PropertyType::porgress) - base);
    // With a base of 60, a value of 80 and a factor of 0.25 he counts as 65. Without `propertyA`
    // the base is 0 and the factor shrinks the whole value.
    return gained * Config::Singleton().DribbleProtectBallPorgress + base;
}

}  // namespace

FirstContact::FirstContact(GameMatch& match)
    : match(match), a(*match.TeamA->GetControllPlayer()), b(*match.TeamB->GetControllPlayer()) {}

bool FirstContact::isOn() const {
    using enum XGoalHeadTypeEnum;
    // A collision that is already running must not start another.
    if (a.Goal() == Top_Collision || b.Goal() == Top_Collision) return false;
    if (stepsInto(a, b) || stepsInto(b, a)) return true;
    const XNumber apart = distance(a, b);
    if (apart < contactDistance(a, b)) return true;

    // Or he turns the ball across the other one's way.
    const Player* const owner = match.ball->controlledPlayer();
    if (owner != &a && owner != &b) return false;
    const Config& config = Config::Singleton();
    const XVector2 ahead = GetControllerFP(match).controllerFPreferDir, way = match.ball->curVelDirectionH;
    if (!kicksWithInnerFoot(*owner)) return false;
    // The last condition needs signs: wish and attack have to lie on opposite sides of the ball's
    // way. 40 and -50 give a negative product, 40 and 50 do not.
    const XNumber across = XVector2::Angle({0, 1}, way);
    return across > config.angleBallDir2EndLineMin && across < config.angleBallDir2EndLineMax &&
           XVector2::Angle(way, ahead) > config.angleDirbbleDirChange &&
           XVector2::Angle180(way, ahead) * XVector2::Angle180(way, owner->team->GetAttackDir(owner->position2D())) < 0 &&
           apart < config.distancePlayerLimit;
}

Player* FirstContact::findLoser() const {
    const Config& config = Config::Singleton();
    const XNumber strongA = a.property->GetPropertyValue(PropertyType::strong);
    const XNumber strongB = b.property->GetPropertyValue(PropertyType::strong), gap = XIntMath::Abs(strongA - strongB);
    // All three draws come before the first return, so the number of calls to XRandom is the same
    // for every outcome. Moving one below it would change that.
    const bool counts = XRandom::Success(chanceAt(config.DribbleProtectStrong, gap) * 100);
    const bool succeedsA = XRandom::Success(chanceAt(config.DribbleProtectPorgress, dribbling(a)) * 100);
    const bool succeedsB = XRandom::Success(chanceAt(config.DribbleProtectPorgress, dribbling(b)) * 100);
    if (!counts || gap <= config.useDribbleProtectBallNoResult) return nullptr;
    // The weaker one loses, and only if the stronger one's dribbling draw succeeds. At 70 against
    // 80, a loses when `succeedsB` holds.
    Player* const loser = succeedsB && strongA < strongB ? &a : succeedsA && strongA > strongB ? &b : nullptr;
    // Written to a's motion even when b loses, so it has to be read there. Without a loser the
    // earlier value stays.
    if (loser) a.motionEntity.loserInFirstContact = loser;
    return loser;
}
