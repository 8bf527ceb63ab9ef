#pragma once
// A match is played and seen.
//
// It loads over several frames. Then each picture runs the logic frames whose time has come, and shows everybody on his
// way from the last one to the present one.
#include "core/routine.h"
#include "football/record_info.h"
#include "game/frames/frame_source.h"
#include "game/match/game_match.h"
#include "game/play/understudies.h"
#include "game/states/game_state.h"
#include "modules/ground_data.h"
#include "presentation/input_manager.h"
#include "presentation/match_on_screen.h"
#include "presentation/match_render.h"

class GameBattleState final : public GameStateActionBase {
  public:
    float InitProgress() const override;
    /// `param`: the `MatchInfo` of the match.
    void onEnter(const std::any& param) override;
    void onLeave() override;
    void onUpdate() override;
    const MatchInfo* match() const override { return record ? &record->matchInfo : nullptr; }

    const GameMatch* playedMatch() const { return mMatch.get(); }      ///< null until it stands
    const RecordInfo& recorded() const { return *record; }

  private:
    /// A match on this device alone. What it reports interests nobody.
    struct Room final : BattleRoom {
        explicit Room(GameBattleState& state) : state(state) {}
        void leaveBattle() override;                   ///< the match is over: back to the lobby
        GameBattleState& state;
    };

    Routine OnPreLoading();
    void setQuality();
    void nextUpdate(float deltaTime);
    FrameInput nextInput();
    void runFrame();
    void show(float deltaTime);

    std::unique_ptr<RecordInfo> record;                // with the set-up
    PlaygroundConfigData groundConfigData;
    Room room{*this};
    MatchOnScreen screen;
    std::unique_ptr<GameMatch> mMatch;
    std::unique_ptr<Understudies> understudies;        // until footballers can play by themselves
    std::unique_ptr<MatchRender> render;
    std::unique_ptr<InputManager> input;               // the user's thumbs
    std::deque<std::shared_ptr<ICommand>> commands;    // wait for a frame, one in each
    std::unique_ptr<FrameSyncManager> frameSync;
    RoutineId loading;
    float otherInit = 0;                               // how far all but the renderer is
    float deltaTimeRender = 0;                         // seconds since the last logic frame
    float maxDeltaTime = 0;                            // that one picture may last, for the match
    bool isFastForwarding = false;
};
