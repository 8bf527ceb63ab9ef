/*
 * Computes points, directions and weights for placing a defender from the ball, his man and his
 * place in the formation. A blocking point is found first as a crossing with the attack and then
 * goes through the shared correction, which asks for the defender's area and pulls the point to
 * its border. The other calculations stand alone and keep nothing between calls. Throughout, x
 * runs from goal to goal and the y of an XVector2 runs across the pitch.
 */
#include "match/decisions/defending_places.h"

#include "config/settings/defending.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/lesson_ground.h"
#include "match/rules/defence_areas.h"
#include "match/rules/defending_places.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

DefenceAreaResult GetDefenceActiveArea(const Player& defender) {
    const auto& wish = defender.executionCom.adncAIData;
    // The cast is tried only when there is a wish, so a lesson found here also means that `wish`
    // can be read below.
    const auto* const lesson = wish ? dynamic_cast<const LessonGround*>(defender.match) : nullptr;
    if (!lesson) return defender.team->GetPlayerDefenceActiveArea(defender);
    if (const auto own = lesson->getObstacleQuadrangleMinMaxPositionByAreaId(wish->obstacleId))
        return {RectangleSimple(own->point0, own->point1, own->point2, own->point3), {}};
    // Without a quadrangle for the obstacle he may act on the whole pitch; if that region has no
    // rectangle either, the result holds no area.
    const auto* const all = defender.team->GetRegion(GroundDataConfig::RegionData::Match_All);
    if (!all || all->rectList.empty()) return {};
    const GroundDataConfig::RectData& pitch = all->rectList.front();
    return {RectangleSimple(pitch.XMin(), pitch.XMax(), pitch.ZMin(), pitch.ZMax()), {}};
}

BreakThroughWay getDefenceBreakThroughDir(const Football& ball, XVector2 attacker, TeamPosition side) {
    const DefenceConfig& settings = DefenceConfig::Singleton();
    const XNumber ballZ = ball.GetBasePositionWithoutDelayTime().y, across = XIntMath::Abs(attacker.y - ballZ);
    const XNumber angle = settings.defenceBreakThroughDirParam.GetInterpolation(across);
    const XNumber ahead = settings.defenceBreakThroughDir_dis_x, cos = XIntMath::Cos(angle);
    // The tangent turns the angle into a sideways share: 10 ahead at 45 degrees gives 10 aside. At
    // a cosine of zero the division is impossible, so `ahead` stands in.
    const XNumber aside = cos == 0 ? ahead : ahead * (XIntMath::Sin(angle) / cos);
    const XVector2 way{side == TeamPosition::Right ? ahead : -ahead, ballZ <= attacker.y ? -aside : aside};
    return {way.normalized(), angle, across};
}

XVector2 fixDefenceTargetPos(Player& defender, XVector2 point, XVector2 attacker) {
    MatchTeam& team = *defender.team;
    // This comes before the area check, so the area has the last word on where he stands.
    point = besideAttacker(point, attacker, team.GetOffsideCursor(), *team.match->comGround);
    const DefenceAreaResult guarded = GetDefenceActiveArea(defender);
    std::optional<XVector2> nearest;
    for (const std::optional<RectangleSimple>& area : {guarded.area, guarded.areaPlus}) {
        if (!area || area->CheckIn(point)) continue;
        // Clamping each axis gives the closest spot of the rectangle: for x from -20 to 0 and y
        // from -10 to 10, the point (5, 12) becomes (0, 10). Of two borders the nearer wins, and
        // the first on a tie.
        const XVector2 border{XIntMath::Clamp(point.x, area->xmin, area->xmax),
                              XIntMath::Clamp(point.y, area->ymin, area->ymax)};
        if (!nearest || XVector2::Distance(border, point) < XVector2::Distance(*nearest, point)) nearest = border;
    }
    return nearest.value_or(point);
}

XNumber getNeedKeepPointParamA(const Player& defender, const InterpolationConfig& byMan,
                               const InterpolationConfig& byOwnPlace) {
    const Player* const man = defender.executionCom.target;
    if (!man) return 1;
    const MatchTeam& team = *defender.team;
    // Distance from the own goal line, so that the same comparisons serve both halves.
    const auto depth = [&](XNumber x) { return XIntMath::Abs(x - team.GetBottomLine()); };
    const XNumber manDepth = depth(man->positionAfter200ms.x);
    const XNumber share = byMan.GetInterpolation(manDepth - depth(team.bearPressureLine));
    // The upper end is 1 / share, so the product climbs back to exactly 1 there: a share of 0.5 is
    // multiplied by 2. `byMan` must therefore not yield zero.
    return share * XIntMath::Interpolation(manDepth - depth(defender.motionEntity.pMoveTargetPoint.x), byOwnPlace.min,
                                           byOwnPlace.max, byOwnPlace.from, 1 / share);
}

XNumber getValueByPropertyVSProperty(XNumber attack, XNumber defence, bool defenceAsBase,
                                     const InterpolationConfig& deltaDown, const InterpolationConfig& deltaUp,
                                     XNumber winFrom, XNumber winTo) {
    // The base only selects the two gap limits. With attack 80, defence 70 and the defence as
    // base, both limits are read at 70; if the upper one is 10 there, the gap of 10 yields
    // `winTo`.
    const XNumber base = defenceAsBase ? defence : attack;
    return XIntMath::Interpolation(attack - defence, deltaDown.GetInterpolation(base), deltaUp.GetInterpolation(base),
                                   winFrom, winTo);
}

std::optional<XVector2> GetCrossCorrctPoint(const Player& player, XVector2 oppPos, XVector2 targetPos, XVector2 a,
                                            XVector2 b) {
    const auto crossing = Math2D::Point_Cross_SegmentAndSegment(oppPos, targetPos, a, b);
    if (!crossing) return {};
    // Negative when the crossing is already more than 5 from the opponent, which reverses the
    // shift below.
    const XNumber step = 5 - XVector2::Distance(oppPos, *crossing);
    const auto within = [](XNumber value, XNumber from, XNumber to) {
        return XIntMath::Clamp(value, XIntMath::Min(from, to), XIntMath::Max(from, to));
    };
    // A side along the pitch shifts him towards his own goal: crossing at x = 10, 3 from the
    // opponent, own goal at negative x, gives 8. The clamp keeps him between a and b, whichever is
    // larger.
    if (a.y == b.y)
        return XVector2(within(crossing->x + (player.team->OwnDoor->getCenter().x < 0 ? -step : step), a.x, b.x), crossing->y);
    // Any other side is taken to run straight across, since x stays that of the crossing. The sign
    // of his defensive formation place decides which way he shifts.
    const XNumber side = player.team->GetKickoffPosition(int(player.formationCurrent.formationPoint),
                                                         GroundDataConfig::FormationData::FormationType::Defense).y;
    return XVector2(crossing->x, within(crossing->y + (side < 0 ? -step : step), a.y, b.y));
}

XVector2 GetDefenderBlockPoint(Player& defender, XVector2 from) {
    const XVector2 place = defender.team->GetBasePosition(defender);
    const XVector2 attack = defender.oppTeam->GetAttackDir(from);
    const XNumber turn = XVector2::Angle(XVector2::right, attack);
    XVector2 point{place.x, from.y};
    // The attack line is extended only if his place lies ahead of it; otherwise, and at exactly 90
    // degrees, he keeps level with `from`. From (0, 0) along (2, 1), a place at x = 10 gives y =
    // 5.
    if ((turn < 90 && place.x > from.x) || (turn > 90 && place.x < from.x))
        point = Math2D::Point_Cross_LineAndLine(from, attack, place, XVector2::up).value_or(point);
    return fixDefenceTargetPos(defender, {place.x, point.y}, from);
}

Player* GetNearMidCB(const Player& defender) {
    const Formation& slot = defender.formationCurrent;
    if (slot.formationLine != FormationLine::BackLine) return nullptr;
    // Relies on neighbouring centre-backs having consecutive formation point numbers; a step of 0
    // means that he is not one of them.
    const int step = slot.formationSide == FormationSide::LeftMiddlePositon    ? -1
                     : slot.formationSide == FormationSide::RightMiddlePosition ? 1
                                                                                : 0;
    return step ? defender.team->GetFormationPlayerCurrent(FormationPoint(int(slot.formationPoint) + step)) : nullptr;
}
