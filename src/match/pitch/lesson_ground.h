#pragma once
// What the tutorial has put on the pitch. A match that has such things derives from this beside `GameMatch`.
#include <optional>

#include "match/pitch/quadrangle.h"

struct LessonGround {
    virtual ~LessonGround() = default;
    // By the numbers of their rows; empty where there is none.
    virtual std::optional<XVector2> getObstaclePositionById(int id) const = 0;
    virtual std::optional<Quadrangle> getObstacleQuadrangleMinMaxPositionByAreaId(int areaId) const = 0;
};
