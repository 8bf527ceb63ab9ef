#include "modules/defending.h"

#include "config/config_reader.h"
#include "math/int_math.h"

void DefendModule::OnGameStart() {
    mList_DefenceFlashVague = ConfigReader::ReadCSV<DefenceFlashVagueConfigItem>("match/DefenceFlashVague");
}

XNumber DefendModule::GetDefenceFlashVagueDistance(bool isPenalty, XNumber distanceToBall, XNumber direction) const {
    const DefenceFlashVagueConfigItem* nearer = nullptr;
    XNumber size;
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
    return size * XIntMath::Interpolation(direction, 0, 180, 1, 1.5_x);
}
