#include "modules/cameras.h"

#include "config/settings/switches.h"
#include "math/random.h"
#include "modules/rows_by.h"

// ---- shots that tell a story ----

void CameraModule::OnGameStart() {
    for (const auto& row : ConfigReader::ReadCSV<OpeningCameraConfigItem>("OpeningCamera")) {
        if (row.match_state == "Entry") entryCameraList.push_back(row);
        if (row.match_state == "Leave") overCameraList.push_back(row);
        if (row.match_state == "Cheer") mDict_CheerCamera.insert(int{row.id}, row);
    }
    for (const auto& row : ConfigReader::ReadCSV<LockCameraDataConfigItem>("LockCameraData")) {
        auto& all = mDict_LockCamera[row.CameraState];
        const auto teamOf = [](const Group& shots) { return shots.front().cameraTeam; };
        auto group = std::ranges::find(all, row.cameraTeam, teamOf);
        if (group == all.end()) group = all.emplace(all.end());
        group->push_back(row);
    }
    uiList = ConfigReader::ReadCSV<OpeningUIConfigItem>("OpeningUI");
    for (const OpeningUIConfigItem& row : uiList) if (row.match_state == "Leave") overUIList.push_back(row);
}

const std::vector<OpeningCameraConfigItem>& CameraModule::GetCameraList(std::string_view stateName) const {
    static const std::vector<OpeningCameraConfigItem> none;
    return stateName == "Leave" ? overCameraList : stateName == "Entry" ? entryCameraList : none;
}

const std::vector<OpeningUIConfigItem>& CameraModule::GetUIList(std::string_view stateName) const {
    static const std::vector<OpeningUIConfigItem> none;
    return stateName == "Leave" ? overUIList : none;
}

LockPlayerType CameraModule::GetLockPlayerType(MatchStateEnum lastState, MatchStateEnum curState) {
    using enum MatchStateEnum;
    if (curState == Cheers) return LockPlayerType::Scorer;
    if (lastState == OffSide) return LockPlayerType::LinesMan;
    const bool wasFoul = curState == FreeKick_InDirect || curState == FreeKick_Direct || curState == PenaltyKick;
    return wasFoul ? LockPlayerType::ReferMan : LockPlayerType::LastKicker;
}

const std::vector<CameraModule::Group>* CameraModule::groups(State preState, State curState, State nextState) const {
    using enum MatchStateEnum;
    if (curState == Cheers) return mDict_LockCamera.find(1);
    if (curState != Dead) return nullptr;
    if (preState == eRunning && nextState == eGoalKick) return mDict_LockCamera.find(2);
    if (preState == OffSide) return mDict_LockCamera.find(3);
    return preState == FoulSliding ? mDict_LockCamera.find(4) : nullptr;
}

CameraModule::Shots CameraModule::GetLockCameraList(State preState, State curState, State nextState) const {
    const auto* const all = groups(preState, curState, nextState);
    return all ? (*all)[size_t(XRandom::Range(0, int(all->size())))] : Shots();
}

CameraModule::Shots CameraModule::GetLockCameraListByGroup(State preState, State curState, State nextState,
                                                           int cameraTeam) const {
    if (const auto* const all = groups(preState, curState, nextState))
        for (const Group& shots : *all)
            if (shots.front().cameraTeam == cameraTeam) return shots;
    return {};
}

const OpeningCameraConfigItem* CameraModule::GetCheerCameraByPosition(XVector2 pos, XNumber width,
                                                                      XNumber height) const {
    const XVector2 corners[] = {{-width, -height}, {-width, height}, {width, -height}, {width, height}};
    constexpr int firstCorner = 10;
    int nearest = 0;
    for (int i = 1; i < 4; ++i)
        if (XVector2::Distance(pos, corners[i]) < XVector2::Distance(pos, corners[nearest])) nearest = i;
    return mDict_CheerCamera.find(firstCorner + nearest);
}

// ---- views of play ----

void BattleCameraConfigModule::OnGameStart() {
    mDic = readRowsBy(&BattleCameraConfigConfigItem::id, "match/BattleCameraConfig");
}

const BattleCameraConfigConfigItem* BattleCameraConfigModule::GetConfigById(int id) const {
    const bool showsPieces = DebugSwichConfig::Singleton().usePieceModelInBattle;
    return mDic.find(id == 3 && showsPieces ? 4 : id);
}

const BattleCameraConfigConfigItem* BattleCameraConfigModule::GetNextConfigById(int id) const {
    constexpr int fromAbove = 4;                       // for developers
    const auto* const next = GetConfigById(id + 1 == fromAbove ? id + 2 : id + 1);
    return next ? next : GetConfigById(1);
}
