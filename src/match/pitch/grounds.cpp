#include "match/pitch/grounds.h"

#include "core/log.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

using namespace GroundDataConfig;

void GroundDataModule::OnGameStart() {
    groundData = {};
    formations = {};
    faults.clear();
    const auto read = [this]<class Part>(Part& part, const std::string& path) {
        try {
            const auto text = DataFiles::loadRawString(path);
            if (!text) throw JsonError(path + ": there is no such file");
            part = XJsonUtility::FromJson<Part>(*text, path);
        } catch (const JsonError& wrong) {
            XLogger::LogError(faults.emplace_back(wrong.what()));
        }
    };
    read.operator()<Part_Door>(groundData, "otherdata/part_door.json");
    read.operator()<Part_FreeKick>(groundData, "otherdata/part_freekick.json");
    groundData.setSides();
    read.operator()<Part_Open>(groundData, "otherdata/part_open.json");
    read.operator()<Part_Region>(groundData, "otherdata/part_region.json");
}

std::string GroundDataModule::formationFile(int id) { return formatText("otherdata/formation/formation{0}.json", id); }

const FormationData* GroundDataModule::GetFormationConfig(int id) {
    if (const auto* known = formations.find(id)) return known->get();
    // Kept also when there is no such file: matches ask in every frame.
    const std::string path = formationFile(id);
    std::unique_ptr<FormationData> read;
    if (const auto text = DataFiles::loadRawString(path))
        read = std::make_unique<FormationData>(XJsonUtility::FromJson<FormationData>(*text, path));
    return formations.insert(id, std::move(read)).first->get();
}

GroundDataModule::BallX GroundDataModule::getFootballPosXByLine(bool isAttack, XNumber linePosX, LineType type,
                                                               int formationId) {
    const FormationData* const formation = GetFormationConfig(formationId);
    if (!formation) {
        XLogger::LogErrorFormat("there is no layout of formation {0}", formationId);
        return {};
    }
    const RuntimeSnapShootBlender& grid = isAttack ? formation->attackDatumSnapSet : formation->defenseDatumSnapSet;
    if (grid.widthNum != 7 || grid.heightNum != 5 || grid.CheckNeedUpdateSize()) return {};

    // The ball on the long axis of the pitch.
    const auto line = [&](int column) { return grid.Get(2, column).line(type); };
    const auto ballX = [&](int column) { return Width() / 6 * column - Width() * XNumber::half; };
    const auto between = [&](int column) {
        const XNumber share = XIntMath::InverseLerp(line(column), line(column + 1), linePosX);
        return BallX{XIntMath::Lerp(ballX(column), ballX(column + 1), share)};
    };
    if (isAttack) {
        for (int column = 5; column >= 0; --column) {
            if (linePosX >= line(column + 1)) return {ballX(column + 1)};
            if (linePosX > line(column)) return between(column);
        }
        return {ballX(1), true};
    }
    for (int column = 0; column <= 5; ++column) {
        if (linePosX <= line(column)) return {ballX(column)};
        if (linePosX < line(column + 1)) return between(column);
    }
    return {ballX(5), true};
}
