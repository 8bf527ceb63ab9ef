#pragma once
// A match is played and seen.
//
// It loads over several frames. Then each picture runs the logic frames whose time has come, and shows everybody on his
// way from the last one to the present one.
#include "app/frames/frame_pacing.h"
#include "app/frames/frame_source.h"
#include "app/game_state.h"
#include "app/match_room.h"
#include "core/routine.h"
#include "football/lobby_records.h"
#include "football/record_info.h"
#include "match/game_match.h"
#include "net/protocol/room_messages.h"
#include "presentation/input_manager.h"
#include "presentation/match_render.h"
#include "resources/club_grounds.h"
#include "scripting/script.h"
#include "ui/windows/lesson.h"
#include "ui/windows/match_screen.h"

class GameBattleState final : public GameStateActionBase {
  public:
    ~GameBattleState() override { if (Instance == this) Instance = nullptr; }      // the game may end during a match
    float InitProgress() const override;
    bool mayBeSeen() const override;
    /// `param`: the `MatchInfo` of a match to play, or the `RecordInfo` of one to watch again.
    void onEnter(const std::any& param) override;
    void onLeave() override;
    void onUpdate() override;
    void onApplicationQuit() override { writeRecord(), pacing.end(); }
    const MatchInfo* match() const override { return record ? &setUp : nullptr; }

    // ---- for the windows of the match ----

    static inline GameBattleState* Instance = nullptr; ///< while a match is loaded
    static inline XProperty<bool> pause{false};        ///< while it is set, nothing goes on
    void nextUpdate(float deltaTime);                  ///< what a picture brings, so many seconds after the last
    const MatchRender* renderer() const { return render.get(); }
    /// What the windows of a match are opened with; empty without one.
    static std::any windowParam() { return Instance ? std::any(Instance->screen.shown) : std::any(); }
    const GameMatch* playedMatch() const { return mMatch.get(); }      ///< null until it stands
    const RecordInfo& recorded() const { return *record; }
    void onGUI() const;                                ///< figures for developers, over the picture
    void SetRecordReplaySpeed(float speed) { if (isPlayBack) recordReplaySpeed = speed; }

  private:
    friend struct MatchRoom;

    bool isOnline() const;                             ///< against another player, who sees it at the same time
    void enterRoom();
    std::unique_ptr<FrameSyncManager> joinRoom();
    void endByServer(msg_struct::Rs2CNotice_EndBattle::Reason reason, bool byOther);
    Routine catchUp();
    Routine load();
    Routine OnPreLoading();
    void openWindows();
    void openPractice();
    std::optional<XVector2> clickedPoint();            ///< in the drill of running
    void endAtOnce();                                  ///< for developers: see `fastEndBattle`
    void showNextView();                               ///< of those among which the user chooses
    void endMatch();
    void giveUp();
    void leaveBattle();                                ///< for the lobby, but not before this frame has ended
    void watchAgain();                                 ///< a recorded match, from its beginning
    void followSnapshots();
    void writeRecord();                                ///< for developers
    FrameInput nextInput();
    void runFrame();
    void show(float deltaTime);

    MatchInfo setUp;                                   // which the match changes,
    std::unique_ptr<RecordInfo> record;                // and how it was, with all that has happened since
    bool isPlayBack = false;                           // it is not played but watched again
    float recordReplaySpeed = 1;
    PlaygroundConfigData groundConfigData;             // what is seen at this hour; the match has its own
    MatchRoom room{*this};
    MatchScreen screen;
    std::unique_ptr<LessonScreen> lesson;              // in the tutorial
    std::unique_ptr<GameMatch> mMatch;
    std::unique_ptr<MatchRender> render;
    std::unique_ptr<InputManager> input;               // the user's thumbs
    std::deque<std::shared_ptr<ICommand>> commands;    // wait for a frame, one in each
    std::unique_ptr<FrameSyncManager> frameSync;
    RoutineId loading;
    uint64_t listening = 0;                            // to the room's server, while the match loads
    engine::Handle<engine::Node> runs;                 // shows how one should run, in the drill of that
    float otherInit = 0;                               // how far all but the renderer is
    FramePacing pacing;
    struct { float time = 0, average = 0; int count = 0; } pictures;           // over three seconds
};
