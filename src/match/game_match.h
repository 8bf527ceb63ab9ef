#pragma once
// The running match. It owns both teams, the footballers, the officials and the ball, and steps them once a logic
// frame.
//
// Whatever can change a match lives in it, so that one process can play thousands and the last is like the first. Only
// the match whose frame is running is known to everybody: see `GameMatch::current` and `RunningMatch`.
//
// "Match time" means `realTimePassed`, the seconds of play. `matchTimePassed` is the clock that the spectators see.
#include "core/event.h"
#include "core/lent_list.h"
#include "core/owned.h"
#include "football/camera_state.h"
#include "football/frame.h"
#include "football/match_moment.h"
#include "football/rebattle_info.h"
#include "football/snapshots.h"
#include "match/aim_arrow.h"
#include "match/decisions/targets.h"
#include "match/match_kind.h"
#include "match/observed.h"
#include "match/player/player.h"
#include "match/records.h"
#include "match/rules/match_phase.h"
#include "match/states/match_state.h"
#include "match/trees.h"
#include "math/random.h"

struct BattleInfo;
struct BattleRoom;
class ChargeTable;
class CoachRecorder;
struct GodGetBall;
struct GroundData;
struct IDataCollector;
struct MatchAudience;
struct MatchDanceComponent;
struct MatchGroundComponent;
struct MatchInfo;
struct MatchManualComponent;
struct MatchReport;
struct MatchShoveComponent;
struct MatchStateConfigConfigItem;
struct MatchTransitionAnim;
struct MatchTransitionCrossFade;
struct MatchWall;
struct Narrator;
struct PlaygroundConfigData;
struct SnapManager;
class SyncChecker;

/// How far it is. Written at the start of each frame; the spectators' clock by the match states.
struct MatchClockKept {
    int FrameIndex = 0;                                ///< logic frames of play: replays and breaks don't count
    XNumber realTimePassed;
    XNumber matchTimePassed;                           ///< seconds of 90 minutes, however long they take
    XNumber firstHalfOverTime, secondHalfOverTime;     ///< seconds on that clock after the end of each half
    HalfType halfState = HalfType::FirstHalf;
    XNumber penaltyKickTime;                           ///< match time of the last penalty
    XNumber DynamicDifficultyInterval;                 ///< `matchTimePassed` when levels of the computer last changed
    FIELDS(MatchClockKept,
        FrameIndex, realTimePassed, matchTimePassed, firstHalfOverTime, secondHalfOverTime, halfState, penaltyKickTime,
        DynamicDifficultyInterval)
};

/// What is happening. Written by the match states and by whoever changes them.
struct MatchPhaseKept {
    PlayMode playMode = PlayMode::Normal;
    uint32_t updateFlag = 119;                         ///< all steps; see `CheckUpdateFlag`
    MatchStateEnum baseMatchState{};                   ///< by which tactics go: see `updateBaseMatchState`
    bool needDelayChangeState = false;                 ///< it has to lag behind the next change
    BaseMatchStateData baseMatchStateData;
    MatchStateEnum lastMatchState{};                   ///< before the present one
    XNumber lastMatchStateChangedTime, lastLastMatchStateChangedTime;   ///< match time
    bool IsMatchStateChange = false, IsAttackStateChange = false;   ///< until the end of the frame
    bool kickOffed = false;                            ///< the ball has been played
    bool over = false;
    bool judgeWin_Never = false;                       ///< the user doesn't want to be offered an early end again
    Player* celebratePlayer = nullptr;                 ///< who scored the last goal
    XVector3 ballOutPosition;
    XNumber rebattleSyncTime;                          ///< match time of the last `saveRebattleData`
    FIELDS(MatchPhaseKept,
        playMode, updateFlag, baseMatchState, needDelayChangeState, baseMatchStateData, lastMatchState,
        lastMatchStateChangedTime, lastLastMatchStateChangedTime, IsMatchStateChange, IsAttackStateChange, kickOffed,
        over, judgeWin_Never, celebratePlayer, ballOutPosition, rebattleSyncTime)
};

/// Its footballers. Written when it loads, and when one leaves or comes on.
struct MatchMenKept {
    std::vector<Player*> playerList;                   ///< on the pitch: side A, then side B
    FIELDS(MatchMenKept, playerList)
};

/// Who has the ball. Goals ask for it and give it up while they run; the next frame decides.
struct MatchAuthority {
    std::vector<Player*> requestAuthorityControllList, requestGetAuthorityImmediatelyList;   ///< in the order of asking
    bool requestDropAuthorityControll = false;
    Player* lastPassPlayer = nullptr;                  ///< whose pass nobody has touched yet
    FIELDS(MatchAuthority,
        requestAuthorityControllList, requestGetAuthorityImmediatelyList, requestDropAuthorityControll, lastPassPlayer)
};

struct MatchAuthorityKept {
    Player* authorityController = nullptr;             ///< who has it; nobody while it is on its way
    Player* lastAuthorty = nullptr;                    ///< a frame ago
    Player* authortyControllerPreviousNotNull = nullptr;   ///< before the last change
    FIELDS(MatchAuthorityKept, authorityController, lastAuthorty, authortyControllerPreviousNotNull)
};

/// Offside. Written when the ball is played, after all goals have run.
struct MatchOffside {
    std::vector<OffsideData> mOffsideDatas;            ///< the kicker's team-mates who stood there
    FIELDS(MatchOffside, mOffsideDatas)
};

struct MatchOffsideKept {
    Player* mOffsideKicker = nullptr;
    int mOffsideKickCount = 0;                         ///< the ball's touches then
    OffsideData offsideDatas;                          ///< whom the linesman's flag means
    FIELDS(MatchOffsideKept, mOffsideKicker, mOffsideKickCount, offsideDatas)
};

/// The referee's business. Written after all goals have run, and by the match states.
struct MatchRefereeKept {
    FoulSliding mFoulSliding;
    RedCardPlayer redCardData;
    XProperty<int> pAttackBenefit;                     ///< 1: play goes on after a foul, 2: a yellow card will follow
    RefereeType pShouldRefereeType = RefereeType::None;   ///< what he has to show,
    XVector2 pShouldRefereePoint;                      ///< and where
    ReferManCard handCard_referMan{};                  ///< the card in his hand
    LinesManHandFlag handFlag_leftMan{}, handFlag_rightMan{};
    FIELDS(MatchRefereeKept,
        mFoulSliding, redCardData, pAttackBenefit, pShouldRefereeType, pShouldRefereePoint, handCard_referMan,
        handFlag_leftMan, handFlag_rightMan)
};

/// How long a computer side waits before it goes to win the ball. Written late in the frame, read by its tree.
struct MatchGoToSteal {
    XNumber gotoStealLastActiveTime;                   ///< match time since when
    XNumber gotoStealWatingTime = XNumber::MaxValue;   ///< seconds from then
    XNumber gotoStealLastWatingTime;                   ///< the same, of the last answer; the next may be a part of it
    XNumber gotoStealLogicStopTime;                    ///< seconds for which an answer holds
    int allowUpdate = 0;                               ///< 1: it is worked out anew
    bool isShowState = false;                          ///< a defender has crossed the line from the ball to its owner
    FIELDS(MatchGoToSteal,
        gotoStealLastActiveTime, gotoStealWatingTime, gotoStealLastWatingTime, gotoStealLogicStopTime, allowUpdate,
        isShowState)
};

/// Who may relax, and how. Written when play stops.
struct MatchRelaxKept {
    std::vector<int> relaxList;                        ///< `ID`s
    std::vector<IdleCold> dict_idles_cold;             ///< idle movements that were shown lately
    FIELDS(MatchRelaxKept, relaxList, dict_idles_cold)
};

/// A replay. Its clock runs over the times of the snapshots, while the match stands still.
struct MatchReplayKept {
    bool needTakeReplay = true;                        ///< this kind of match has replays
    XNumber replayTempRealTime;                        ///< match time to which it returns
    XNumber replayStartTime, replayCurrentTime, replayEndTime;
    XNumber replayTimeScale, replaySpeed = 1;          ///< how fast it runs now, and from its first frame on
    ReplaySpeedData replaySpeedData;
    bool replayNeedSkip = false, replayNeedStop = false, replayNeedBack2Normal = false;
    bool teamAWannaSkip = false, teamBWannaSkip = false, isNormalSkipping = false;
    FIELDS(MatchReplayKept,
        needTakeReplay, replayTempRealTime, replayStartTime, replayCurrentTime, replayEndTime, replayTimeScale,
        replaySpeed, replaySpeedData, replayNeedSkip, replayNeedStop, replayNeedBack2Normal, teamAWannaSkip,
        teamBWannaSkip, isNormalSkipping)
};

/// Changing footballers, as far as it concerns both sides.
struct MatchSubstitutionKept {
    bool enableSubs = false;
    bool isPve = false;                                ///< nobody waits elsewhere: time on the board is free
    int subsMaxCount = 0;
    int subsMinCostTime = 0;                           ///< seconds that each visit to the board costs at least
    XNumber subsInfoCrossTime;                         ///< seconds that an announcement stays
    std::string autoPowerStr;                          ///< at which stamina the computer changes, by the clock
    XProperty<MatchSubsState> substitutionState;
    XProperty<XNumber> subsCountdown;                  ///< seconds since both sides are done
    FIELDS(MatchSubstitutionKept,
        enableSubs, isPve, subsMaxCount, subsMinCostTime, subsInfoCrossTime, autoPowerStr, substitutionState,
        subsCountdown)
};

struct GameMatch
    : Grouped<
          MatchClockKept, MatchPhaseKept, MatchMenKept, MatchAuthority, MatchAuthorityKept, MatchOffside,
          MatchOffsideKept, MatchRefereeKept, MatchGoToSteal, MatchRelaxKept, MatchReplayKept, MatchSubstitutionKept> {
    using UpdateFlag = MatchUpdateFlag;
    static constexpr XNumber standerWholeTime = 5400;  ///< a whole match on the spectators' clock

    /// The match whose frame is running, or that is being set up; else null. Only `RunningMatch` writes it.
    static inline GameMatch* current = nullptr;

    GameMatch();
    GameMatch(const GameMatch&) = delete;
    virtual ~GameMatch();

    // ---- what it is made of ----

    MatchKind kind;
    MatchInfo* matchInfo = nullptr;                    ///< the set-up, which lives longer than the match
    Owned<PlaygroundConfigData> groundConfigData;      ///< the pitch, with the boards around it
    const GroundData* groundData = nullptr;
    MatchAudience* audience;                           ///< who watches; never null
    BattleRoom* room;                                  ///< where it is played; never null
    RandomSequence random;                             ///< all draws of this match
    Owned<Football> ball;
    Owned<MatchTeam> TeamA, TeamB;
    std::vector<Owned<Player>> everybody;              ///< footballers and officials, also those who were sent off
    Player* refereeMan = nullptr;
    Player* leftLinesman = nullptr;
    Player* rightLinesman = nullptr;
    Owned<MatchStateMachine> mStateMachine;
    const MatchStateConfigConfigItem* stateConfig = nullptr;   ///< what the present state allows
    Owned<GodGetBall> godGetBall;                      ///< who goes for the ball
    Owned<ChargeTable> charges;                        ///< how fast a kick charges, for both sides
    Owned<MatchManualComponent> comManual;             ///< reads the users' input
    Owned<MatchGroundComponent> comGround;             ///< goals, posts and lines
    Owned<MatchShoveComponent> comShove;
    Owned<MatchDanceComponent> comDance;               ///< waiting for the kick-off
    Owned<MatchWall> mMatchWall;                       ///< boards and other walls around the pitch
    AimArrowOnGround pAimArrowOnGround;                ///< of set pieces
    Owned<MatchTransitionAnim> mTransitionAnim;        ///< cuts between scenes
    Owned<MatchTransitionCrossFade> mTransitionCrossFade;
    Owned<SnapManager> snapManager;                    ///< the last seconds, for replays
    Owned<SyncChecker> syncChecker;                    ///< for developers; null unless it is switched on
    Owned<CoachRecorder> coachRecorder;                ///< for developers; null unless it is switched on
    Owned<Narrator> narrator;                          ///< what has happened, for the commentary
    MatchTrees trees;                                  ///< by which its footballers decide
    std::vector<Owned<IDataCollector>> dataCollectors; ///< of developers

    std::optional<FrameInfo> frameInfo;                ///< the last frame of play, with the users' input
    bool isFastReach = false;                          ///< it catches up with the others: no sound
    std::optional<RebattleInfo> rebattleInfo;          ///< from which it can be taken up again
    std::vector<MatchMoment> moments;
    XNumber momentDelay;                               ///< seconds until the last one is complete
    SubsUpDownList subsUpDownList;
    ControllerForwardPoint forwardPoint;               ///< see `GetControllerFP`
    std::vector<std::vector<Player*>> lists;           ///< for a moment: see `LentList`
    std::function<void()> replayEndCallback, replayRealEndCallBack;   ///< of this replay, and of all that belong to it
    ReplayList replayList;
    MatchSnapData beforeReplay;                        ///< where play left everybody

    // ---- for those who watch it ----

    Owned<MatchReport> report;                         ///< for its server
    int VerifyIntervalFrame = 150;                     ///< every so many frames a check value is taken
    std::function<void(int number, int value)> HookVerifyHash;
    Event<int> LogicHook;                              ///< a frame begins: its index
    Event<XNumber> ReplyTimeHook;                      ///< the clock of a replay
    Event<XNumber> hook_onLogicUpdatePrePlayer;
    Event<> onMatchStateChange, onPlayerListChanged;
    Event<TeamCamp> onAttackStateChange;
    Event<int> onPlayerAttackPreChange, onPlayerCurrentTopGoalChange;   ///< with the footballer's `ID`

    // ---- its life ----

    /// Everything that it is made of, ready for play. DRAWS: footballers do while they are made, so their order is fixed.
    /// The set-up must outlive the match. Throws std::runtime_error for a formation that nobody has drawn.
    void Create(MatchInfo& setUp);
    virtual void Back2Init();                          ///< all is loaded and can be seen: it begins
    /// Runs a frame: the commands in it, and what the play mode makes of it.
    void FixedUpdate(const FrameInfo& frame);
    /// One interval of play, whatever the play mode; see docs/logic_frame.md.
    void LogicUpdate(XNumber deltaTime, const FrameInfo& frame);
    int calVerifyHash() const;                         ///< devices that disagree here play different matches

    // ---- sides and footballers ----

    MatchTeam* GetTeam(TeamCamp camp) const { return camp == TeamCamp::A ? TeamA.get() : TeamB.get(); }
    MatchTeam* GetTeam(TeamPosition side) const;       ///< who defends that half
    MatchTeam* GetAttackTeam() const;                  ///< by `isAttacking`
    MatchTeam* GetDefenceTeam() const;
    MatchTeam* GetAttackPreTeam() const;               ///< by `isAttackingPre`
    MatchTeam* GetDefencePreTeam() const;
    MatchTeam* GetPlayTeam() const;                    ///< the user's
    MatchTeam* GetOpponentTeam() const;
    Player* GetPlayer(int id) const;                   ///< a footballer on the pitch, or null

    // ---- who has the ball. Goals ask while they run, the next frame decides ----

    void RequestGetBallControllAuthority(Player& player);
    void RequestGetBallControllAuthorityImmediately(Player& player);
    void RequestDropBallControllAuthority() { requestDropAuthorityControll = true; }

    // ---- what kind of match it is. Kinds override these ----

    virtual bool enableNarrator() const { return true; }
    virtual bool IsPracticeSuccess() const { return false; }
    virtual bool GetMapActiveState() const { return true; }   ///< the minimap comes back after a scene
    virtual PracticePropertyType GetPracticeType() const { return PracticePropertyType::None; }
    virtual bool IsMatchNewbie() const { return false; }   ///< the tutorial
    virtual bool IsMatchPractice11v11() const { return false; }
    // What is practised in a practice match: who takes set pieces (0: nobody has been chosen), and how one side defends
    // in the training of single footballers.
    virtual int practiceKickerId() const { return 0; }
    virtual void SetPracticeKickerIdOnly(int) {}
    virtual int GetSigleDefenceType() const { return 0; }
    // What trees ask of the tutorial and of practices.
    virtual bool isShowingHelp() const { return false; }   ///< a page covers the pitch: computer sides wait
    virtual bool needGetBall() const { return false; } ///< the tutorial wants the ball back
    virtual bool amIChoosed4Newbie(const Player&) const { return false; }
    virtual bool CheckLogicId(int) const { return false; } ///< the tutorial's present step,
    virtual bool checkCurrentStoryId(int) const { return false; }   ///< and its story
    virtual bool hasPassedObstacle(int) const { return false; }
    virtual bool CheckPracticeType(PracticeType) const { return false; }
    virtual bool IsTransitionUseBlack() const { return false; }
    virtual bool CanGetPassBallTarget() const { return true; }
    virtual bool PlayerHasInfiniteStrength() const { return false; }
    virtual bool PlayerHasAllSpMove() const { return false; }
    // Settings that the tutorial overrules. Empty: as the user has set them.
    virtual std::optional<bool> setting_enablePassArrow() const { return {}; }
    virtual std::optional<bool> setting_alwaysShowHeadName() const { return {}; }
    virtual bool needTakeSnap() const { return needTakeReplay && playMode == PlayMode::Normal; }

    bool IsMatch(MatchTypeEnum type) const;
    bool isSpecialMatchGoldBall() const;
    bool isSpecialMatchLongRangeShot() const;
    /// There he shall be told that he could shoot from here: it counts more than other goals.
    bool needShowLongShootTips(const Player& player) const;
    bool isSpecialMatch() const { return isSpecialMatchGoldBall() || isSpecialMatchLongRangeShot(); }
    /// New players win more easily, but never against each other.
    bool IsNeedCheckNewPlayerStrong() const;
    bool IsNewGamePlayer(const MatchTeam& team) const;
    bool IsNewGamePlayerAI(const MatchTeam& team) const;
    bool IsFreeKickDirect(XNumber kickPosX) const;     ///< from there one can shoot at side B's goal

    // ---- its state ----

    MatchBaseState* CurrentState() const;              ///< null before the first one
    MatchStateEnum GameStateType() const;
    bool InDeployState() const;                        ///< both sides line up for a free kick or penalty
    bool CheckUpdateFlag(UpdateFlag flag) const { return updateFlag & uint32_t(flag); }
    void SetUpdateFlag(UpdateFlag flag, bool active) {
        updateFlag = active ? updateFlag | uint32_t(flag) : updateFlag & ~uint32_t(flag);
    }
    /// The word of a side's user in this frame.
    uint32_t getClientInput(TeamCamp camp) const { return frameInfo ? frameInfo->getOperation(camp) : 0; }

    bool wantsToSkip(TeamCamp camp) const;             ///< in this frame. A side without input always does

    /// Changes the state, for most of them after a pause. `kickCamp` restarts play; `quickExitDead` shortens the pause.
    void changeState(MatchStateEnum state, TeamCamp kickCamp, bool quickExitDead = false);
    /// With a parameter, which the state gets before it is entered.
    template <class T>
    void changeState(MatchStateEnum state, TeamCamp kickCamp, T param, bool quickExitDead = false);
    /// At once.
    template <class T> void changeStateNoDead(MatchStateEnum state, TeamCamp kickCamp, const T& param);
    virtual void changeRunning();                      ///< play goes on
    void changeMidFielderKickoff(TeamCamp camp, int mode);
    void onCatchingBall(TeamCamp camp);                ///< a goalkeeper holds the ball
    /// In a shoot-out this ends the kick.
    virtual void onCaughtBall(TeamCamp camp) { changeState(MatchStateEnum::eCatchingBall, camp); }
    /// Tells the server where play could be taken up again.
    void saveRebattleData(MatchStateEnum state, TeamCamp kickCamp);
    void saveRebattleData(RebattleState state, TeamCamp kickCamp);

    /// The end. What still runs is a replay or a change of footballers: they are broken off.
    void TerminateAndLeave();
    void GameOver();                                   ///< the report is closed, and the room told

    // ---- the set piece that is on. Where there is none nobody has a part in it, and every pass may be played ----

    Player* getAssignedKickPlayer() const;
    Player* getAssignedPassPlayer() const;             ///< plays the ball to the taker
    XVector3 getAssignedKickPoint() const;
    bool couldPass2position(XVector3 position) const;
    bool couldPassHigh2position(XVector3 position) const;
    bool amIAssignedWallPlayer(const Player& player) const;
    bool hadWallPlayer() const;
    /// He comes to the taker of a free kick for a short pass.
    bool amIAssignedFreeKickSupplyPlayer(const Player& player) const;

    // ---- offside and fouls: match_referee.cpp ----

    void updateOffSide();                              ///< once a frame, when all footballers have decided
    Player* judgeKickerOffSide() const;                ///< who has just played the ball and was offside
    /// A contact was a foul. It is dealt with at the end of the frame; of several the last one counts.
    virtual void setFoulSliding(const CollisionInfo& contact, Player& struck);
    void updateFoulSliding();
    FoulVerdict GetFoulCard(const FoulSliding& foul);  ///< WRITES statistics of wild tackles
    /// True when the user's side has too few men left and gives up. `isAttackBenefit`: play went on.
    bool SetFoulCard(Player* fouler, ReferManCard card, bool isAttackBenefit);

    // ---- changing footballers: match_substitutions.cpp ----

    void initSubstitution();
    void changeSubsState();                            ///< a side has changed its mind
    void enterSubstitutionIfNeed();                    ///< play rests: does anybody want to change men?
    void subsLogicUpdate(XNumber deltaTime);           ///< a frame of the break
    void forceLeaveSubs();
    void checkSubsUpDownInfo();                        ///< announces the next change
    XNumber subsAutoPower() const;                     ///< with so little stamina the computer changes a man now

    // ---- cuts between scenes: the callback changes the scene while nothing can be seen ----

    void playTransition(std::function<void()> callback, XNumber delay = 0);
    void crossTransition(std::function<void()> callback);
    void stopTransition();                             ///< the scene stays

    /// Whom the camera shows from near; null: nobody like that is there.
    Player* getLockCameraPlayer(LockPlayerType type) const;

    // ---- replays; `end` changes the scene ----

    /// Shows how it came to an event, through several lenses. DRAWS them.
    void EnterABListPlay(ReplayType type, XNumber delay, XNumber timeEvent, std::function<void()> end);
    /// Shows a stretch of match time, after `begin`.
    void EnterReplay(XNumber startTime, XNumber endTime, XNumber speed, std::function<void()> begin,
                     std::function<void()> end);
    virtual void Replay(XNumber startTime, XNumber endTime);   ///< as far as there are snapshots
    void PlayCoachRecord(const std::string& name);     ///< for developers: a clip that `CoachRecorder` has written
    virtual void OnReplayEnd();                        ///< back to play
    /// Behind a curtain. `other` follows the replay's own end, unless that begins another one.
    virtual void onExitReplay(std::function<void()> other, bool closeBattleInfo);
    void openFightSkip();                              ///< the users may skip what is shown
    void TakeSnapShootData(MatchSnapData& data) const;
    /// Shows the match as it was. `previous` is a frame before `current`.
    void ApplySnapShootData(const MatchSnapData& previous, const MatchSnapData& current);

    // ---- moments to watch again: match_moments.cpp ----

    bool needTakeMoment() const;
    void takeMoment(MomentType type, const Player& player);    ///< DRAWS its lenses
    void updateMoment();                               ///< the last one becomes a clip when its time has come
    /// Shows it again and again, after `callback`. The match must be over. False: its clip cannot be shown.
    bool playMoment(MatchMoment& moment, std::function<void()> callback);
    void stopMoment(std::function<void()> callback);
    /// One that is played: all of it once, and between the two callbacks.
    void shareMoment(MatchMoment& moment, std::function<void()> begin, std::function<void()> end);
    void nextMoment(MatchMoment& moment, size_t index, const std::vector<const ReplayLensConfigItem*>& lenses);

    // ---- when play stops ----

    std::string clockText() const;                     ///< minutes and seconds, as the spectators see them; 45'07"
    /// A line that tells what has happened, and perhaps to whom. Without a time it takes the clock's.
    void showBattleInfo(BattleInfo info, const Player* player = nullptr);

    void RedCardShutPlayer();                          ///< who was sent off leaves the pitch
    int GetRelaxAction(const Player& player) const;    ///< an animation that fits his run and mood, 0 for none. DRAWS
    void UpdateRelex();                                ///< everybody may relax
    void UpdateRelaxData();                            ///< and draws how. DRAWS

    // The state machine calls these.
    void CheckFormation();                             ///< all go back to their places in the line-up
    void EnterState(MatchStateEnum state);
    void LeaveState(MatchStateEnum state);
    virtual void OnEnterState(MatchStateEnum) {}
    virtual void OnLeaveState(MatchStateEnum) {}
    virtual void onMidDeploy() {}                      ///< both sides line up for a kick-off

    // ---- steps of the logic frame; see match_steps.h too ----

    /// Advances the spectators' clock. It stands at the end of each half, and what is more is added time.
    void TickMatchTime(XNumber deltaTime);
    XNumber wholeTime() const;                         ///< seconds of play that the 90 minutes take
    /// One side has the ball, the other one defends. Footballers follow one by one, unless `atOnce`.
    void setAttackers(TeamCamp camp, bool atOnce = false);
    void updateAuthority();                            ///< who has the ball, by what goals asked for in the last frame
    virtual void UpdateBallControllAuthority();        ///< the decision itself
    void ForceDefenceManualSwitch();                   ///< the defenders' user gets another man, as if he had asked
    void updateBaseMatchState();                       ///< what tactics go by, a little late after a set piece

    // ---- resets ----

    void Reset();                                      ///< everybody forgets play, and the ball lies in the middle
    void KickReset();                                  ///< the ball was played: all look anew where to get it
    void clearAllInput();
    void OnControllerChange();                         ///< a side steers another footballer. DRAWS for everybody

    // ---- sounds ----

    virtual void playSound3D(int soundId, XVector3 position);
    void playSound2D(int soundId);

  protected:
    // What kinds of match add.
    virtual void Loading() {}                          ///< teams, footballers, officials
    virtual void InitCompleted() {}
    virtual void InitCompletedLate() {}
    virtual void onLogicUpdate(XNumber /*deltaTime*/, const FrameInfo&) {}   ///< when all footballers have decided
    virtual bool executeOwnCmd(const ICommand&) { return false; }  ///< a command that this kind of match understands
    virtual void onLogicUpdate_pause(const FrameInfo&, XNumber /*deltaTime*/) {}   ///< instead of play

    /// Both sides from the set-up, and who plays against whom.
    void createTeams();

  private:
    void endSubstitution();
    void executeCmd(const FrameInfo& frame, TeamCamp side);   ///< the command that this side's input brings
    void onUpdateTransition(XNumber deltaTime);        ///< cuts between scenes go on
    void skipIfBothWish();                             ///< the scene that is on
    void replayLogicUpdate();
    void onReplayFirst();
    void showSnapshots(XNumber previousTime, XNumber time);
    void showLens(size_t index);

    /// The pause before a state, or the change at once.
    void changeAfterPause(MatchStateEnum state, TeamCamp kickCamp, bool quickExitDead, std::function<void()> change);
};

template <class T> void GameMatch::changeState(MatchStateEnum state, TeamCamp kickCamp, T param, bool quickExitDead) {
    changeAfterPause(state, kickCamp, quickExitDead,
                     [=, this] { mStateMachine->changeState(state, kickCamp, 0, param); });
}

template <class T> void GameMatch::changeStateNoDead(MatchStateEnum state, TeamCamp kickCamp, const T& param) {
    saveRebattleData(state, kickCamp);
    mStateMachine->changeState(state, kickCamp, 0, param);
}

/// While it lives, a match is the current one, and all random draws are its own.
class RunningMatch {
  public:
    explicit RunningMatch(GameMatch& match)
        : matchBefore(std::exchange(GameMatch::current, &match)),
          drawsBefore(std::exchange(XRandom::running, &match.random)) {}
    RunningMatch(const RunningMatch&) = delete;
    ~RunningMatch() {
        GameMatch::current = matchBefore;
        XRandom::running = drawsBefore;
    }

  private:
    GameMatch* matchBefore;
    RandomSequence* drawsBefore;
};
