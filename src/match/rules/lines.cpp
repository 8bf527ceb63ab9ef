#include "match/rules/lines.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "config/settings/match.h"

XVector2 attackDirection(XVector2 from, XVector2 goalCentre) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    const XVector2 direct = goalCentre - from;
    const XVector2 alongPitch = goalCentre.x > 0 ? XVector2::right : XVector2::left;
    const XNumber turn = XVector2::Angle180(direct, alongPitch);
    if (turn == 0) return direct.normalized();
    const XNumber share = XIntMath::Interpolation(XIntMath::Abs(from.x - goalCentre.x), settings.disAttDirApproachDoor,
                                                  settings.disAttDirApproachBottom, 0, 1);
    return direct.Rotate(XIntMath::Abs(turn) * share * (turn > 0 ? 1 : -1)).normalized();
}

bool isDefender(const Formation& slot, int formationId) {
    return slot.formationLine == FormationLine::BackLine ||
           std::ranges::any_of(DefenceConfig::Singleton().dfPlayerDatas, [&](const auto& counted) {
               return counted.formationId == formationId && counted.line == slot.formationLine &&
                      (counted.side == slot.formationSide || counted.side == FormationSide::AllPosition);
           });
}
