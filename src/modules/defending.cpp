/*
 * Blends table entries into the time a defender needs to react to a touch and into a distance that
 * grows with the turn of his man. Both queries find no rows until OnGameStart has run, and then
 * give 0.
 */
#include "modules/defending.h"

#include "config/config_reader.h"
#include "math/int_math.h"
#include "modules/rows_by.h"

void DefendModule::OnGameStart() {
    mList_DefenceFlashVague = ConfigReader::ReadCSV<DefenceFlashVagueConfigItem>("match/DefenceFlashVague");
    mDict_reactionTime = readRowsBy(&DribbleReactionFrameConfigItem::id, "match/DribbleReactionFrame");
}

XNumber DefendModule::GetInterpolation(int id, XNumber direction, XNumber dribble_x, XNumber dribble_y) const {
    const DribbleReactionFrameConfigItem* const row = GetConfigById(id);
    if (!row) return 0;
    const auto& time = row->reactionTime_aMin;         // the corners of a cube: 4 for the direction, 2 for x, 1 for y
    const auto between = [&](size_t corner) {
        // Blends the four corners of one direction, first along x and then along y. From corner 4
        // it mixes 4 with 6 and 5 with 7, so a row needs eight times.
        return XIntMath::Lerp(XIntMath::Lerp(time[corner], time[corner + 2], dribble_x),
                              XIntMath::Lerp(time[corner + 1], time[corner + 3], dribble_x), dribble_y);
    };
    return XIntMath::Lerp(between(0), between(4),
                          XIntMath::Interpolation(direction, row->direction_min, row->direction_max, 0, 1));
}

XNumber DefendModule::GetDefenceFlashVagueDistance(bool isPenalty, XNumber distanceToBall, XNumber direction) const {
    const DefenceFlashVagueConfigItem* nearer = nullptr;
    XNumber size;
    // Rows of one kind must rise by distance, because the first that reaches the ball ends the
    // search. With size 1 at 2 m and size 2 at 4 m, a ball at 3 m gives 1.5; nearer than 2 m keeps
    // 1, and beyond 4 m keeps 2.
    for (const DefenceFlashVagueConfigItem& row : mList_DefenceFlashVague) {
        if (row.IsPenalty != isPenalty) continue;
        size = row.FlashSize;
        if (distanceToBall <= row.DistanceToBall) {
            if (nearer)
                size = XIntMath::Interpolation(distanceToBall, nearer->DistanceToBall, row.DistanceToBall,
                                               nearer->FlashSize, row.FlashSize);
            break;
        }
        nearer = &row;
    }
    // The factor runs from 1 at 0 degrees to 1.5 at 180, so 90 degrees gives 1.25.
    return size * XIntMath::Interpolation(direction, 0, 180, 1, 1.5_x);
}
