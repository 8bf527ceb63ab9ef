#pragma once
// Coach matches as states of the game: one that is watched, and many in a row that try how well scripts run.
#include "app/frames/coach_frames.h"
#include "app/frames/frame_pacing.h"
#include "app/game_state.h"
#include "coach/match/game_match.h"
#include "core/routine.h"
#include "engine/node.h"
#include "match/pitch/grounds.h"
#include "presentation/coach/match_render.h"
#include "presentation/coach/on_screen.h"

class CoachGameBattleState final : public GameStateActionBase {
  public:
    float InitProgress() const override;
    /// `param`: the `CMatchInfo` of a match to play, or the `CRecordInfo` of one to watch again.
    void onEnter(const std::any& param) override;
    void onLeave() override;
    void onUpdate() override;
    void onApplicationQuit() override { onLeave(); }

    static inline CoachGameBattleState* Instance = nullptr;        ///< while a match is loaded
    static inline XProperty<bool> pause{false};        ///< while it is set, nothing goes on
    void nextUpdate(float deltaTime);                  ///< what a picture brings, so many seconds after the last
    CGameMatch* playedMatch() const { return match.get(); }        ///< null until it stands
    void sendCommand(std::shared_ptr<ICommand> command) { commands.push_back(std::move(command)); }

  private:
    /// Its scripts show the match: they hear of each phase, and look at the score ten times a second.
    struct Screen final : CoachOnScreen {
        void openWindow(std::string_view name) override;
        void closeWindow(std::string_view name) override;
        void showTransition(int state) override;
        void endBattle() override;
        bool skipsEntry() override { return std::exchange(hearsSkip, false); }
        bool hearsSkip = false;                        ///< a frame brings the user's wish: so its record has it, too
        PlayerPropertyConfigData cardOf(int templateId) override;
        FormationPosition shownPosition(int formationId, FormationPoint place) override;
    };

    Routine load();
    Routine OnPreLoading();
    void begin();
    void show(float deltaTime);
    void updateLuaData();
    void updateScriptEventData();

    CMatchInfo matchInfo;                              // which the match may change,
    std::unique_ptr<CRecordInfo> record;               // and how it was, with all that has happened since
    Screen screen;
    std::unique_ptr<CGameMatch> match;
    std::unique_ptr<CFrameManager> frameSync;
    engine::Handle<engine::Node> plan;                 ///< shows the script to developers
    std::unique_ptr<CMatchRender> render;
    std::deque<std::shared_ptr<ICommand>> commands;    // wait for a frame, one in each
    FramePacing pacing;
    RoutineId loading;
    PlaygroundConfigData groundConfigData;
    float otherInit = 0;
    float lastUpdateLuaDataTime = 0;                   // seconds since the scripts last looked
};

/// Without a picture, as fast as possible. Writes down how many entries of the script took too long, or hung.
class CoachGameBattleStateTest final : public GameStateActionBase {
  public:
    static inline int testCount = 10, testSpeed = 10;
    static inline XProperty<bool> pause{false};

    void onEnter(const std::any& param) override;
    void onLeave() override;                           ///< also ends each match
    void onUpdate() override;
    void onApplicationQuit() override { onLeave(); }

    int curTestNum = 0;                                ///< the match that is on, from 1
    int kasiScriptCount = 0, overtimeScriptCount = 0;  ///< matches in which an entry hung, or at worst took too long

  private:
    struct Late {                                      // entries, by the frames in which they began
        std::vector<int> kasi, overtime;
        int kasiChapter = 0, overtimeChapter = 0;      // the last one that was counted
    };

    bool checkGameMatch();
    Routine load();
    Routine OnPreLoading();
    void countLate();
    std::vector<std::string> progress() const;

    std::unique_ptr<CRecordInfo> record;
    CMatchInfo matchInfo;
    std::unique_ptr<CGameMatch> match;
    std::unique_ptr<CFrameManager> frameSync;
    engine::Handle<engine::Node> plan;
    FramePacing pacing;
    RoutineId loading;
    PlaygroundConfigData groundConfigData;
    float otherInit = 0;
    Late late;
};
