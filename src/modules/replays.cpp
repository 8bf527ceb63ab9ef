#include "modules/replays.h"

#include "config/config_reader.h"
#include "core/format.h"
#include "math/random.h"

void ReplayDataModule::OnGameStart() {
    for (const auto& row : ConfigReader::ReadCSV<ReplayLensConfigItem>("match/ReplayLens"))
        mDictReplay.insert(GetKey_Replay(row.replayType, row.area), {}).first->push_back(row);
    const CameraConfig& settings = CameraConfig::Singleton();
    for (const auto* cameras : {&settings.type_A_01, &settings.type_A_02, &settings.type_A_03, &settings.type_A_04,
                                &settings.type_B_01, &settings.type_B_02, &settings.type_B_03, &settings.type_B_04})
        for (const CameraReplay& camera : *cameras)
            if (!mDictCamera.insert(int{camera.id}, camera).second)
                throw TableError(formatText("CameraConfig: camera {0} stands there twice", camera.id));
}

ReplayDataModule::Lenses ReplayDataModule::GetConfigList(ReplayType replayType, int area) const {
    Lenses lenses;
    for (const auto& [key, rows] : mDictReplay) {
        const int count = int(rows.size());
        const ReplayLensConfigItem& picked = rows[size_t(count == 1 ? 0 : XRandom::Range(0, count))];
        if (key != GetKey_Replay(int(replayType), area)) continue;
        for (const ReplayLensConfigItem& row : rows) if (row.group == picked.group) lenses.push_back(&row);
        break;
    }
    return lenses;
}

const CameraReplay* ReplayDataModule::GetRandomCameraByList(const IntList& camerasId) const {
    return GetRandomCameraByList(camerasId, XRandom::Range(0, int(camerasId.size())));
}

const CameraReplay* ReplayDataModule::GetRandomCameraByList(const IntList& camerasId, int index) const {
    std::vector<const CameraReplay*> found;
    for (const int id : camerasId) if (const CameraReplay* camera = mDictCamera.find(id)) found.push_back(camera);
    return found.empty() ? nullptr : found[size_t(index) % found.size()];
}
