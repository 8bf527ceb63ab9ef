#pragma once
// How much of a row's curl a kick has.
#include "config/tables/shot.h"
#include "match/ball/kick_result.h"
#include "match/decisions/attribute_contest.h"

/// The vertical share. Spin counts until the first bounce.
inline XNumber GetkVer(bool isFirst, const std::optional<FreeKickData>& data) {
    if (!isFirst) return 0;
    return data ? data->nVer / data->n0 : 1;
}

/// The horizontal share.
inline XNumber GetkHor(bool isFirst, int rotateType, const std::optional<FreeKickData>& data) {
    if (!isFirst || rotateType == 0) return 0;
    if (!data) return rotateType == 1 ? 1 : 0;
    return (rotateType == 1 ? data->n0 + data->nHor : data->n0 - data->nHor) / (2 * data->n0) * 0.9_x + 0.1_x;
}

/// A band's curl for a kicker with this attribute.
inline XNumber GetCurlListHor(const ShootSpeedConfigItem& row, int band, XNumber radian) {
    return row.curlList_hor[band] * PropertyPercentage1::calValue(radian, 1);
}
