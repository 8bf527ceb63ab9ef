#pragma once
// The tutorial: a chain of steps, of which each asks the user for one thing, such as three passes.
//
//     step      a row of "match/StoryList": what counts as success, how often it is needed, how many attempts he has
//     set-up    a row of "match/StoryLogic": who takes part and from where, the ball, the obstacles, the buttons
//     attempt   one placement of a set-up. Play rests between two of them
//
// A step may begin with a guided run: animations tell the user what to do, or he watches how it is done. Windows answer
// through commands in the frames, so a recorded tutorial goes the same way again.
//
//     tutorial_match.cpp     steps, set-ups, and what others ask      tutorial_judging.cpp   what an attempt has come to
//     tutorial_placing.cpp   everybody to his place                   tutorial_pauses.cpp    pauses, guides, demonstrations
//     tutorial_steps.cpp     from one attempt and step to the next
#include "config/tables/story.h"
#include "football/commands.h"
#include "football/lobby_records.h"
#include "match/game_match.h"
#include "match/kinds/tutorial/lesson_page.h"
#include "match/kinds/tutorial/obstacles.h"
#include "match/pitch/lesson_ground.h"

/// On the grass: to whom he shall pass.
struct TutorialArrow {
    XVector2 place;
    XNumber angle, scale;                              ///< from the direction of x; 1: four metres long
    bool isShown = false;
    FIELDS(TutorialArrow, place, angle, scale, isShown)
};

/// How far he is. Written by the step's flow.
struct TutorialStepKept {
    ENUM_INSIDE(SubState,
        Init, WaitShowUI_Title, WaitShowUI_End, WaitShowUI_Fail, WaitShowUI_Summary, ShowUI, Continue, Reset, Success,
        Fail, Delay, Offside)

    SubState curSubState = SubState::Init;             ///< see `isShowingUI`; from `Continue` on he plays
    int newbieMatchStepId = 0;                         ///< of the step that is played next
    TeamCamp kickCamp{};                               ///< who has the ball when an attempt begins
    int num = 0, tryNum = 0;                           ///< successes, and attempts begun
    XNumber waitTime, subStateDelayTime;               ///< seconds until the next window; until a success counts
    bool isJustEnter = false;                          ///< the first attempt begins in the next frame, without a pause
    bool practiceInfoCallback = false;                 ///< he has read what to do,
    bool failNoticeCallback = false;                   ///< why he has failed,
    bool summaryBack = false;                          ///< or the summary: no pause before what follows
    bool needShowSummary = false;                      ///< after the step
    int activeTextFailedIndex = 0;                     ///< why he has failed: a text of the step
    bool needMatchGuide = false;                       ///< the run is guided,
    bool manualMatchGuide = false;                     ///< since he has asked for that
    bool isReplay = false;                             ///< he watches a demonstration
    FIELDS(TutorialStepKept,
        curSubState, newbieMatchStepId, kickCamp, num, tryNum, waitTime, subStateDelayTime, isJustEnter,
        practiceInfoCallback, failNoticeCallback, summaryBack, needShowSummary, activeTextFailedIndex, needMatchGuide,
        manualMatchGuide, isReplay)
};

/// Of the present attempt. Times are match times.
struct TutorialAttemptKept {
    int teamASwitchModeUpdateDelayTime = 0, teamBSwitchModeUpdateDelayTime = 0;   ///< frames for which the steered man stays
    std::optional<int> cached_teamA_controllerAIID, cached_teamB_controllerAIID;  ///< while a guided run replaces them
    XNumber lastGoalTime, lastKickOutTime, lastShootKickBallTypeTime;
    Player* lastAuthority = nullptr;                   ///< who had the ball a frame ago,
    bool lastAuthorityInGoalDribbleGesture = false;    ///< and was playing a trick
    bool needJudgeOffside = false;
    bool isInNet = false;                              ///< a goal was scored since the last frame that was judged
    XNumber delayTimeToPause, pausedTimeCount;         ///< seconds until the next pause; of this one
    XNumber delayTimeToUpdateControlMode;              ///< seconds until the buttons are those of the set-up again
    TutorialArrow dynamicArrow;
    FIELDS(TutorialAttemptKept,
        teamASwitchModeUpdateDelayTime, teamBSwitchModeUpdateDelayTime, cached_teamA_controllerAIID,
        cached_teamB_controllerAIID, lastGoalTime, lastKickOutTime, lastShootKickBallTypeTime, lastAuthority,
        lastAuthorityInGoalDribbleGesture, needJudgeOffside, isInNet, delayTimeToPause, pausedTimeCount,
        delayTimeToUpdateControlMode, dynamicArrow)
};

/// One way to end a pause. All of it must hold.
struct PauseEnd {
    std::optional<int> dir;                            ///< the eighth of the circle to which the stick points
    std::optional<XNumber> quitTime;                   ///< not before so many seconds: until then input is dropped
    bool anyDir = false;                               ///< the stick points anywhere
    std::vector<std::string> inputCmds;                ///< names of buttons that he holds
};

/// The match stops some seconds after an obstacle was passed, until he does what an animation shows.
struct PauseLogic {
    int obstacleId = 0;
    XNumber delayTime;
    int animId = 0;
    int controlMode = 0;                               ///< buttons meanwhile; 0: as they are
    XNumber resetControlModeDelayTime;                 ///< seconds for which they stay afterwards
    int endAnimId = 0;
    std::vector<PauseEnd> endConditions;
    bool excuted = false;
};

struct MatchPractice_Newbie final : GameMatch, LessonGround, TutorialStepKept, TutorialAttemptKept {
    MatchPractice_Newbie() { kind = lessonKind; }
    void Back2Init() override;
    ~MatchPractice_Newbie() override;

    // ---- what others ask ----

    bool enableNarrator() const override { return false; }
    bool IsMatchNewbie() const override { return true; }
    bool IsTransitionUseBlack() const override { return true; }
    bool IsPracticeSuccess() const override { return curSubState == SubState::Success; }
    bool GetMapActiveState() const override { return false; }
    std::optional<bool> setting_enablePassArrow() const override;
    std::optional<bool> setting_alwaysShowHeadName() const override;
    bool needTakeSnap() const override { return playMode == PlayMode::Normal && !isReplay; }
    bool isShowingHelp() const override { return isShowingUI(); }
    bool needGetBall() const override;
    bool amIChoosed4Newbie(const Player& player) const override;
    bool CheckLogicId(int id) const override { return runningConfigEx && runningConfigEx->id == id; }
    bool checkCurrentStoryId(int id) const override { return runningConfig && runningConfig->id == id; }
    bool hasPassedObstacle(int id) const override;
    // Where obstacles stand, by the numbers of their rows; a marked area has corners.
    std::optional<XVector2> getObstaclePositionById(int id) const override;
    std::optional<Quadrangle> getObstacleQuadrangleMinMaxPositionByAreaId(int areaId) const override;
    void initTeamCornerKickPosition(MatchTeam& team);  ///< where its men wait for a corner

    /// A window is open, or about to.
    bool isShowingUI() const { return curSubState >= SubState::WaitShowUI_Title && curSubState <= SubState::ShowUI; }
    bool isGuiding() const { return needMatchGuide; }
    int getNeedCompleteNum() const;                    ///< successes that the step asks for
    int getComCondition() const;                       ///< the number of the step's condition
    const ObstacleBase* getObstacleById(int id) const; ///< the first with this row; null for none
    Player* findPlayer(int id) const;                  ///< also who takes no part yet; null for none

    // ---- the frame calls these ----

    void updateObstacles(XNumber deltaTime);           ///< when bodies and ball have moved, and both teams have looked
    void onReplayUpdate(XNumber deltaTime);            ///< a frame of a demonstration,
    void OnApplySnapShootData(const MatchSnapData& shown);     ///< which has just shown this

    // ---- for those who show it ----

    LessonAudience* lessonAudience = &LessonAudience::nobody;      ///< never null
    using Group = std::vector<std::unique_ptr<ObstacleBase>>;
    std::vector<Group> storyBarrierObstacleGroup;      ///< what stands on the pitch
    Event<> onObstaclesChanged;                        ///< others do now
    const StoryListConfigItem* runningConfig = nullptr;     ///< the step,
    const StoryLogicConfigItem* runningConfigEx = nullptr;  ///< and its set-up. Null for one that nobody has written

  protected:
    void Loading() override;
    void InitCompleted() override;
    void InitCompletedLate() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override { stepLogicUpdate(deltaTime, &frame); }
    void onLogicUpdate_pause(const FrameInfo& frame, XNumber deltaTime) override;

  private:
    /// A text that tells why he has failed, by an obstacle or by a rule of the set-up.
    struct FailedType { bool idIsCondition = false; int id = 0, text_failed_index = 0; };
    /// An animation that begins when an obstacle is passed for the first time.
    struct ObstacleGuideData { int obstacleId = 0, guideStep = 0; bool isGuided = false; };

    // ---- steps and set-ups: tutorial_match.cpp ----

    const StoryListConfigItem* getStoryListConfigById(int id) const;
    const StoryLogicConfigItem* getStoryLogicConfigById(int id) const;
    const StoryBarrierConfigItem* getStoryBarrierConfigById(int id) const;
    void setMatchByConfig(const StoryListConfigItem* config);  ///< a step begins. DRAWS
    void initMatchWithRunningConfig();                 ///< its guided run does, or the one that counts. DRAWS
    /// DRAWS the set-up of the next attempt, unless they come in turn.
    void randStoryLogicConfig(bool forceRandom, bool isSuccess);
    int chooseStoryLogic(bool forceRandom) const;
    void openTalkBefore(int storyLogicId);
    void prepareStoryLogic();
    void initConditions();                             ///< an attempt begins
    void parseConfigCameraValue();
    void setStoryBarrierObstacleGroup();
    void beginGuidedRun();
    void beginRealRun();
    void setNum(int count);
    void setTryNum(int count);
    void reportProgress() const;

    // ---- tutorial_placing.cpp ----

    void setAll();
    void setBall();
    void setTeam(MatchTeam& team);
    void setOthers();
    Player* getControlBallPlayer() const;

    // ---- tutorial_steps.cpp ----

    /// Without a frame: a demonstration runs, which no input can disturb.
    void stepLogicUpdate(XNumber deltaTime, const FrameInfo* frame);
    bool handleWindow(CmdNewbieUIEventData::EventType answer);     ///< true: the frame is over
    void startPlay();
    void setRunningSubState();
    void updateCurSubState(XNumber deltaTime);
    void updateConrolMode(XNumber deltaTime);
    void updateTeamSwitchMode(MatchTeam& team, int& frames);
    void updateGetBallVirtuosity();
    MatchStateEnum getNextMatchState() const;
    void switchMatch(MatchStateEnum matchState);       ///< an attempt is over, and play dead
    bool endFailedStep();                              ///< true: he has no attempt left
    bool endPassedStep(MatchStateEnum matchState);     ///< true: a window comes first
    void deadCallback(MatchStateEnum matchState);      ///< play goes on. DRAWS
    void nextAttempt(bool isSuccess);
    void restart();
    void guideAgain();                                 ///< he wants to be shown what to do
    void openPage(const LessonPage& page) const;
    void showFailure();
    void reportStep(const std::string& result) const;
    void playPassSound();

    // ---- tutorial_judging.cpp ----

    void judgeAttempt(const FrameInfo* frame);
    void judgeSmallGoals();
    MatchNewbie::ConditionResult judgeObstacles();
    std::optional<MatchNewbie::ConditionResult> judgeAreas(const Group& group);
    void passObstacle(const MatchNewbie::ConditionBase& passed);   ///< what its success sets off
    void handOverToAI();
    void judgeStep();
    void checkConditionResult(MatchNewbie::ConditionResult result);
    bool specialConditionsResult();
    void checkFailedType(bool isCondition, int id);
    bool confirmSuccess();                             ///< true: not yet
    void onGoal(TeamCamp teamCamp);
    void onKickOut(XVector2 outPoint);
    void showSuccessFlag();
    void showDefendTips(bool shown);

    // ---- tutorial_pauses.cpp ----

    void setPauseLogics();
    PauseLogic* getValidPauseLogic();                  ///< the next one, or null
    void updateDelayTimeToPause(XNumber deltaTime);
    bool endsPause(const PauseLogic& pause, Player& player);
    void continuePlay();
    void showTips();
    void showGuide(int guideStep) const;
    void showGuideWithObstacleIdIfNeeded(int obstacleId);
    void loadSnapVideo(const std::string& fileName);
    void playDemonstration();

    std::vector<StoryBarrierConfigItem> storyBarrierConfigs;
    std::vector<StoryListConfigItem> storyListConfigs;
    std::vector<StoryLogicConfigItem> storyLogicConfigs;
    StoryGuideConfigData runningStoryGuideConfigData;  ///< texts, windows and sounds of the step
    int passSoundId = 0;
    std::unique_ptr<MatchNewbie::ConditionBase> condition;     ///< of the step; null: only obstacles count
    std::vector<Player*> cachedTeamAPlayers, cachedTeambPlayers;   ///< everybody, also those who don't take part
    std::vector<PauseLogic> runningConfigEx_PauseLogics;
    std::vector<ObstacleGuideData> obstacleGuideDataList;
    std::vector<FailedType> failedTypeList;
    XNumber replaySnapVideoStartTime, replaySnapVideoEndTime;  ///< of the demonstration; 0: there is none
    std::array<Connection, 2> heardFromPitch;

    friend void everyTutorialPart(const MatchPractice_Newbie&, const std::function<void(const Record&, const void*)>&);
};

/// Of a match that `IsMatchNewbie`.
inline MatchPractice_Newbie& tutorial(GameMatch& match) { return static_cast<MatchPractice_Newbie&>(match); }

/// What makes two tutorials differ beside their own fields: conditions and obstacles.
void everyTutorialPart(const MatchPractice_Newbie& match, const std::function<void(const Record&, const void*)>& visit);
