#pragma once
// The root object: it starts the program, lives until its end, and passes frames, pauses and the end on to the game
// state, the timers and the scripts.
//
//     newGameManager().pBootState = GameStateEnum::Login;       // starts in the next frame
//
// docs/start_up.md tells the order of the start. Main thread only.
#include <exception>

#include "app/game_state_machine.h"
#include "core/event.h"
#include "engine/node.h"
#include "football/lobby_teams.h"
#include "football/match_state.h"

class GameManager : public engine::Component {
  public:
    // ---- how to start. The file "root" of the game's data sets these, then whoever makes the object ----

    bool OpenLogConsole = false, OpenLogFile = false, OpenLogWeb = false;
    std::string logViewerAddress = "127.0.0.1";        ///< from where browsers may read the log
    GameStateEnum pBootState = GameStateEnum::Login;
    bool fullScreen = false;
    int matchTime = 360;                               ///< seconds
    bool recordSnapData = false, writeCoachRecord = false, exportCoachScript = false;
    bool ShowLogThrowInObstructorData = false;         ///< the log tells who marks whom at throw-ins
    bool coachBattleUseConfig = false;                 ///< coach matches take their scripts from a table, not from the server
    // For a match that starts without the lobby:
    MatchTypeEnum pMatchType = MatchTypeEnum::Local_11v11;
    int NewbieStageId = 0;                             ///< of the tutorial
    AITeamConstructCfg teamACfg, teamBCfg;
    std::string localMatch;                            ///< its set-up, one of data/matches/; empty: two teams are drawn
    bool pPlayRecord = false;                          ///< a recorded one instead
    std::string recordName = "record";
    FIELDS(GameManager,
        OpenLogConsole, OpenLogFile, OpenLogWeb, logViewerAddress, pBootState, fullScreen, matchTime, recordSnapData, writeCoachRecord,
        exportCoachScript, ShowLogThrowInObstructorData, coachBattleUseConfig, pMatchType, NewbieStageId, teamACfg, teamBCfg, localMatch, pPlayRecord,
        recordName)

    // ---- what others may know and set ----

    static GameManager& Singleton() { return *singleton; }
    bool inited = false;                               ///< the first game state has been entered
    static inline bool noGraphic = false;              ///< for servers: only the game state runs, no timers, no scripts
    static inline bool isGameOver = false;             ///< a patch forces the game to end
    static inline std::exception_ptr failure;          ///< why the first state or a match could not begin
    static inline std::function<void()> Hook_AfterUpdate;
    int auditFlag = 0;                                 ///< the edition that content reviewers see
    bool isReviewed() const { return auditFlag == 1 || auditFlag == 2; }
    float screenBrightness = -1;                       ///< -1: as the device has it
    Event<bool> EventOnApplicationPause;

    // ---- game states ----

    void changeState(GameStateEnum id, std::any param = {}) { changeState(id, "UI_LOADING_WINDOW_DEFAULT", std::move(param)); }
    void changeState(GameStateEnum id, const std::string& loadingTipsKey, std::any param) { states->ChangeState(id, loadingTipsKey, std::move(param)); }
    void changeStateNoLoading(GameStateEnum id, std::any param = {}) { states->ChangeStateNoLoading(id, std::move(param)); }
    void changeStateAutoLoading(GameStateEnum id, std::any param = {});
    void enterLocalBattle();                           ///< the match that the settings name, with the user on his side
    void enterLocalCoachBattle();                      ///< the same as a coach match
    MatchInfo localSetUp() const;                      ///< of both
    void watchRecord();                                ///< the one that they name
    GameStateActionBase* changeStateNoCloseUI(GameStateEnum id, std::any param = {}) { return states->ChangeStateNoCloseUI(id, std::move(param)); }
    GameStateActionBase* getGameState(GameStateEnum id) const { return states->getGameState(id); }
    bool CheckCurrentGameState(GameStateEnum id) const { return states && states->CheckCurrentGameState(id); }
    float GetCurrentGameStateLoadingProgress(GameStateEnum id) const { return states->GetCurrentGameStateLoadingProgress(id); }
    GameStateMachine& stateMachine() { return *states; }

    // The match that is being played:
    bool isInPve() const;
    bool isInPvm() const;                              ///< against the computer, with the frames on a server
    bool isInPractice11() const;
    bool isInLocalMatch() const;

    bool onlineBoot() const { return pBootState == GameStateEnum::Update || pBootState == GameStateEnum::Login; }
    static bool useParvEX() { return true; }
    static bool MemoryEnough();                        ///< for shadows, and for two scenes at a time

    // ---- what happens to the program ----

    /// Starts scripts and modules, and enters the first state. The start-up update calls it when it is done.
    void init(GameStateEnum first);
    void logout();
    void onGameLogout();
    void OnResRelease(int instanceId);
    /// An answer of the phone's services. Those that come before the services have started wait for them.
    void OnSdkMsgCallback(const std::string& json);

    /// Says that the game server does not answer. A document on the web may hold the words for it.
    void DisplayConnectOvertimeMsg(int errorCode, int accountId, bool serverDown);
    /// The words in such a document, with the numbers in place of its {0}; empty when it has none.
    static std::string overtimeText(std::string_view document, bool serverDown, std::string_view language, std::string_view numbers);

    void created() override;
    void started() override;
    void fixedStep() override;
    void everyFrame() override;
    void lateFrame() override;
    void paused(bool isPaused) override;
    void ending() override;

  private:
    void startServices();
    Routine tellOvertime(int code, int accountId, bool serverDown);
    void afterOpenVideo(GameStateEnum first);
    void enterFirstState(GameStateEnum first);
    void dimScreen();
    void quit();
    const MatchInfo* match() const { return states && states->current() ? states->current()->match() : nullptr; }

    static inline GameManager* singleton = nullptr;
    std::unique_ptr<GameStateMachine> states;
    std::vector<std::string> cacheSdkMsgList;
    double lastInteractiveTime = 0;
    Connection quitting, sceneLoading, settingsChanged;
};

/// Makes the root object, as the game's data describe it.
GameManager& newGameManager();
