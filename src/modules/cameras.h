#pragma once
// Where cameras stand in a match. The views of play are the user's choice; who is shown from near after a goal, a foul
// or a flag is the match's, which draws it for all devices alike.
#include <span>

#include "config/tables/camera.h"
#include "core/ordered_map.h"
#include "football/camera_state.h"
#include "football/match_state.h"
#include "modules/module.h"

class CameraModule : public ModuleSingleton<CameraModule> {
  public:
    using State = MatchStateEnum;
    using Shots = std::span<const LockCameraDataConfigItem>;               ///< one after the other

    void OnGameStart() override;

    /// When teams walk on ("Entry") and off ("Leave"): cameras and windows, in the order of the tables. Null past the
    /// end.
    int EntryCameraCount() const { return int(entryCameraList.size()); }
    const OpeningCameraConfigItem* GetEntryCamera(int index) const { return at(entryCameraList, index); }
    const OpeningCameraConfigItem* GetLeaveCamera(int index) const { return at(overCameraList, index); }
    const OpeningUIConfigItem* GetUI(int index) const { return at(uiList, index); }
    const OpeningUIConfigItem* GetLeaveUI(int index) const { return at(overUIList, index); }
    /// Empty for other names.
    const std::vector<OpeningCameraConfigItem>& GetCameraList(std::string_view stateName) const;
    const std::vector<OpeningUIConfigItem>& GetUIList(std::string_view stateName) const;   ///< of "Leave" alone

    static LockPlayerType GetLockPlayerType(MatchStateEnum lastState, MatchStateEnum curState);
    /// DRAWS one of the sequences of shots for a change of the match state, so only the match may ask.
    Shots GetLockCameraList(State preState, State curState, State nextState) const;
    /// The one that goes with a celebration.
    Shots GetLockCameraListByGroup(State preState, State curState, State nextState, int cameraTeam) const;
    /// Of the corner of a pitch next to a place; null without one.
    const OpeningCameraConfigItem* GetCheerCameraByPosition(XVector2 pos, XNumber width, XNumber height) const;

  private:
    template <class Row> static const Row* at(const std::vector<Row>& rows, int index) {
        return size_t(index) < rows.size() ? &rows[size_t(index)] : nullptr;
    }
    using Group = std::vector<LockCameraDataConfigItem>;
    const std::vector<Group>* groups(State preState, State curState, State nextState) const;

    std::vector<OpeningCameraConfigItem> entryCameraList, overCameraList;
    OrderedMap<int, OpeningCameraConfigItem> mDict_CheerCamera;
    OrderedMap<int, std::vector<Group>> mDict_LockCamera;  // by what happened, then by `cameraTeam`
    std::vector<OpeningUIConfigItem> uiList, overUIList;
};

/// The views of play, numbered from 1.
class BattleCameraConfigModule : public ModuleSingleton<BattleCameraConfigModule> {
  public:
    void OnGameStart() override;
    const BattleCameraConfigConfigItem* GetConfigById(int id) const;       ///< null for an unknown one
    const BattleCameraConfigConfigItem* GetNextConfigById(int id) const;   ///< after the last comes the first

  private:
    OrderedMap<int, BattleCameraConfigConfigItem> mDic;
};
