#pragma once
// A defender guards areas around the place where he belongs. Both match modes ask these questions.
#include <optional>

#include "football/formation.h"
#include "football/sides.h"
#include "math/zones.h"

/// One of his areas. A man on a flank in front of the back lines also has a lane from there towards his team's second
/// last man, whose line bears the pressure.
struct DefenceAreaResult {
    std::optional<RectangleSimple> area, areaPlus;

    bool HasValue() const { return area || areaPlus; }
    bool CheckIn(XVector2 point) const { return CheckInExtend(point, 0); }
    bool CheckInExtend(XVector2 point, XNumber extra) const;   ///< each is larger by that much on every side
    XNumber getYmin() const;                           ///< the smaller one of both; 0 without any
    XNumber getYmax() const;                           ///< the SMALLER one, too
};

struct GuardedPlace {
    XVector2 place;
    TeamPosition position;                             ///< of his team
    FormationSide side;                                ///< on which he defends now; `AllPosition` has no areas
    std::optional<FormationSide> laneSide;             ///< his flank, when he has a lane
    XNumber bearPressureLine;                          ///< of his team

    /// In it he acts on his own.
    DefenceAreaResult active() const;
    /// Who enters it makes him react. It reaches farther back the nearer the ball is to `goalX`, the defended goal.
    DefenceAreaResult triggering(XVector2 ball, XNumber goalX) const;
    /// Who leaves it is let go.
    DefenceAreaResult dispense(XVector2 ball, XNumber goalX) const;

  private:
    struct Reach { XNumber ahead, behind, outwards, inwards; };
    std::optional<RectangleSimple> around(const Reach& reach, XNumber eitherWay) const;
    std::optional<RectangleSimple> reactionArea(XVector2 ball, XNumber goalX, XNumber scale) const;
    RectangleSimple lane(const RectangleSimple& area, XNumber beyondLine) const;
};
