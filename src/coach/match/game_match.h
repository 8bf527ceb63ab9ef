#pragma once
// A coach match: eleven against eleven on a script. The server decides what happens, such as a goal after a cross in the
// first ten minutes, and the match is played so that it does. Nobody steers; the same script and seed give the same
// match. See docs/coach_mode.md.
//
// "Match time" means `realTimePassed`, the seconds of play. `matchTimePassed` is the clock that the spectators see.
#include <deque>
#include <functional>

#include "coach/fields.h"
#include "coach/match/audience.h"
#include "coach/match/highlight.h"
#include "coach/states/match_state.h"
#include "core/event.h"
#include "core/lent_list.h"
#include "core/owned.h"
#include "football/coach_records.h"
#include "football/officials.h"
#include "match/replay/transitions.h"
#include "match/rules/match_phase.h"
#include "math/random.h"

struct CFootball;
struct CMatchGround;
struct CMatchTeam;
struct CSyncChecker;
struct GroundData;
struct PlaygroundConfigData;
struct XBehaviorTree;

struct CMatchClock {
    int FrameIndex = 0;
    XNumber realTimePassed, matchTimePassed;
    XNumber matchTimePassedExpected;                   ///< what the clock would show without the script
    XNumber firstHalfOverTime, secondHalfOverTime;
    XNumber timeZeroSpeed;                             ///< match time when the ball last lay still
    HalfType halfState = HalfType::FirstHalf;
    CMatchTeam* team2JudgeMatchEnd = nullptr;          ///< who defended when the half's time ran out
    FIELDS(CMatchClock,
        FrameIndex, realTimePassed, matchTimePassed, matchTimePassedExpected, firstHalfOverTime, secondHalfOverTime,
        timeZeroSpeed, halfState, team2JudgeMatchEnd)
};

struct CMatchPhase {
    coach::PlayMode playMode{};                        ///< written by `setPlayMode`
    uint32_t updateFlag = 119;
    TeamCamp kickCamp{};                               ///< who restarts next
    MatchStateEnum baseMatchState{};                   ///< by which tactics go
    bool needDelayChangeState = false;
    BaseMatchStateData baseMatchStateData;
    MatchStateEnum lastMatchState{};
    XNumber lastMatchStateChangedTime;
    bool IsAttackStateChange = false, kickOffed = false, over = false, halfBreaking = false,
         midfieldKickOffFromHalfBreak = false;
    XVector3 ballOutPosition;
    int LuaTransState = 0;                             ///< a window between two phases: 0 none
    XNumber LuaTransPauseTime;
    FIELDS(CMatchPhase,
        playMode, updateFlag, kickCamp, baseMatchState, needDelayChangeState, baseMatchStateData, lastMatchState,
        lastMatchStateChangedTime, IsAttackStateChange, kickOffed, over, halfBreaking, midfieldKickOffFromHalfBreak,
        ballOutPosition, LuaTransState, LuaTransPauseTime)
};

/// Who has the ball. Goals ask for it, and the next frame decides.
struct CMatchAuthority {
    CPlayer* authorityController = nullptr;
    CPlayer* lastAuthorty = nullptr;                   ///< a frame ago
    CPlayer* authortyControllerPreviousNotNull = nullptr;
    std::vector<CPlayer*> requestAuthorityControllList, requestGetAuthorityImmediatelyList;
    bool requestDropAuthorityControll = false;
    CPlayer* lastPassPlayer = nullptr;
    FIELDS(CMatchAuthority,
        authorityController, lastAuthorty, authortyControllerPreviousNotNull, requestAuthorityControllList,
        requestGetAuthorityImmediatelyList, requestDropAuthorityControll, lastPassPlayer)
};

struct CMatchFouls {
    struct OffsideData {
        CPlayer* player = nullptr;
        XNumber OffsideTime;
        XVector3 OffsidePos;
        FIELDS(OffsideData, player, OffsideTime, OffsidePos)
    };
    std::vector<OffsideData> mOffsideDatas;            ///< the kicker's team-mates who stood there
    CPlayer* mOffsideKicker = nullptr;
    int mOffsideKickCount = 0;
    bool triggerFoul = false, foulCard = false;        ///< the script wants a foul, and a card for it
    int actionCollisionSuccessPlayerId = 0;            ///< who may not be pushed away in this frame; 0: nobody
    FIELDS(CMatchFouls,
        mOffsideDatas, mOffsideKicker, mOffsideKickCount, triggerFoul, foulCard, actionCollisionSuccessPlayerId)
};

/// Something that happened on the pitch.
struct CoachActionEvent2 {
    CoachActionEventType type{};
    int playerId = 0;
    XVector2 playerPos;
    int frameIndex = 0;
    FIELDS(CoachActionEvent2, type, playerId, playerPos, frameIndex)
};
/// An entry of the script that is done, for the windows. Footballers by their place in their side, -1 for none.
struct CoachScriptData4UI {
    int chapter = 0, team = 0, event1 = 0;
    bool event1_result = false;
    int event1_player_idx = -1, event1_zone = 0, event2 = 0;
    bool event2_result = false;
    int event2_player_idx = -1, event2_fail = 0, event2_zone = 0, highlight = 0, finishMatchTime = 0;
    FIELDS(CoachScriptData4UI,
        chapter, team, event1, event1_result, event1_player_idx, event1_zone, event2, event2_result, event2_player_idx,
        event2_fail, event2_zone, highlight, finishMatchTime)
};

/// The script, and how far it has come.
struct CMatchPlan {
    std::deque<CoachScriptData> restPlans;
    std::optional<CoachScriptData> curPlan;            ///< the entry that is being played; nothing after the last
    bool isEmptyPlan = false;                          ///< it is a pause that the clock asked for: it does not count
    bool forceNextIsEmptyPlan = false, curPlanOverTime = false, needUpdatePlan = false;
    XNumber planChangedTime;
    int aiPlanParam = 0;                               ///< trees and goals tell each other something with it
    XNumber secondEventTime;                           ///< since when the entry's second event is due; 0: the first one is
    std::vector<CoachActionEvent2> planEvents;         ///< the last twenty, the newest last
    XNumber planCount, completedPlanCount;
    int completedNotNullPlanCount = 0;
    FIELDS(CMatchPlan,
        restPlans, curPlan, isEmptyPlan, forceNextIsEmptyPlan, curPlanOverTime, needUpdatePlan, planChangedTime,
        aiPlanParam, secondEventTime, planEvents, planCount, completedPlanCount, completedNotNullPlanCount)
};

struct CGameMatch : Grouped<CMatchClock, CMatchPhase, CMatchAuthority, CMatchFouls, CMatchPlan, CMatchHighlight>,
                    CMatchHighlightSource {
    static constexpr int standerWholeTime = 5400, half = standerWholeTime / 2;   ///< seconds of the clock
    using UpdateFlag = MatchUpdateFlag;

    /// The set-up has to live as long as the match, and so has the pitch. DRAWS.
    CGameMatch(CMatchInfo& setUp, CoachAudience& audience = CoachAudience::nobody,
               const PlaygroundConfigData* pitch = nullptr);
    CGameMatch(const CGameMatch&) = delete;
    ~CGameMatch();
    void Back2Init();                                  ///< everything has loaded: the footballers come
    void FixedUpdate(const ICommand* frame = nullptr); ///< a logic frame, which may carry a command

    // ---- what it is made of ----

    CMatchInfo& matchInfo;
    CoachAudience& audience;
    RandomSequence random;
    const PlaygroundConfigData* groundConfigData;      ///< the stadium, null for any
    const GroundData* groundData;
    Owned<CFootball> ball;
    Owned<CMatchTeam> TeamA, TeamB;
    std::vector<CPlayer*> playerList;                  ///< side A, then side B
    Owned<CPlayer> refereeMan, leftLinesman, rightLinesman;
    Owned<CMatchGround> comGround;
    Owned<CMatchStateMachine> mStateMachine;
    Owned<MatchTransitionAnim> mTransitionAnim;
    Owned<MatchTransitionCrossFade> mTransitionCrossFade;
    Owned<CSyncChecker> syncChecker;                   ///< null, unless a developer compares two devices
    std::vector<std::vector<CPlayer*>> lists;          ///< for a moment: see `LentList`

    CPlayer* GetPlayer(int id) const;                  ///< null when there is none; not the officials
    CMatchTeam& GetTeam(TeamCamp camp) const { return camp == TeamCamp::A ? *TeamA : *TeamB; }
    CMatchTeam& GetTeam(TeamPosition side) const;
    CMatchTeam& GetAttackTeam() const;
    CMatchTeam& GetDefenceTeam() const;
    CMatchTeam& GetPlayTeam() const { return GetTeam(matchInfo.mySide); }
    MatchStateEnum GameStateType() const;
    XNumber wholeTime() const { return matchInfo.wholeTime; }
    bool IsInTransition() const { return mTransitionAnim->isRunning() || mTransitionCrossFade->isRunning(); }
    bool CheckUpdateFlag(UpdateFlag flag) const { return updateFlag & uint32_t(flag); }
    void SetUpdateFlag(UpdateFlag flag, bool active);

    // ---- its phases ----

    /// After a pause of a tenth of a second, or a longer one.
    void changeState(const CStateChange& change, XNumber deadTime = 0);
    void changeStateNow(const CStateChange& change);
    void changeRunning() { changeStateNow({MatchStateEnum::eRunning}); }
    void changeMidFielderKickoff(TeamCamp camp, int mode) {
        changeStateNow({MatchStateEnum::eMidfielderKickoff, camp, {}, mode});
    }
    void EnterState(MatchStateEnum state);             ///< as the states tell it
    void LeaveState(MatchStateEnum state);
    void updateBaseMatchState();
    void Reset();                                      ///< ball and men as before a restart
    void TickMatchTime(XNumber deltaTime);             ///< the clock in set pieces
    void TickRunningMatchTime(bool hd);                ///< and in play: 90 minutes in `wholeTime`
    void setPlayMode(coach::PlayMode mode);
    float normalTimeScale = 1, runningTimeScale = 1;   ///< for whoever runs the frames: the match does not read them
    void SetTimeScale();
    void TerminateAndLeave();
    void GameOver();

    // ---- the rules ----

    void onGoal(TeamCamp camp);
    void onKickOut(XVector2 place);
    void onCatchingBall(TeamCamp camp);
    bool amIAssignedWallPlayer(const CPlayer& player) const;
    void UpdateTeamPassData();                         ///< the statistics of both sides
    void ExcuteAttackStateChange(TeamCamp camp) { onAttackStateChange(camp); }
    void ExcutePlayerAttackPreChange(int id) { onPlayerAttackPreChange(id); }

    // ---- who has the ball ----

    void RequestGetBallControllAuthorityImmediately(CPlayer& player);
    void RequestGetBallControllAuthority(CPlayer& player);
    void RequestDropBallControllAuthority() { requestDropAuthorityControll = true; }

    // ---- the script ----

    void NextPlan();                                   ///< DRAWS what the script leaves open
    void TriggerPlanEvent(CoachActionEventType type, CPlayer* player);
    void TrigglePlanKick(CXGoalHeadTypeEnum goal, CPlayer& player);
    void updatePlan();
    XNumber planProgress() const;
    XNumber planExecuteTime() const;
    int planChangeFrameIndex() const;
    std::vector<CoachScriptData4UI> finishedPlan4UI;   ///< whoever shows them takes them out

    // ---- highlight clips, see "highlight.h" ----

    void CheckHDRecords();                             ///< plays the script's, if it is due. DRAWS
    /// False when there is none to play, nobody who looks, or a man too few. `isEntry`: it begins without a cross-fade. DRAWS.
    bool PlayHD(const CoachRecorderConfigItem& conf, bool isEntry);
    bool PlayHDByEditor(const std::string& name, coach::HDMirrorType mirror);  ///< one that has just been recorded
    void PlayHDCelebrate();                            ///< a goal. DRAWS
    CPlayer* getHDTargetPlayer(int key) const;         ///< 1 to 4: whom the script means, or nobody
    static bool eventIdIsAttackEvent(int event);       ///< the side of the script's entry has the ball

    Event<> onMatchStateChange;
    Event<TeamCamp> onAttackStateChange;
    Event<int> onPlayerAttackPreChange;
    Event<CoachActionEventType, CPlayer*> onCoachActionEvent;

    std::shared_ptr<const XBehaviorTree> othersTree, moveTypeTree, planTree, musicTree;

  private:
    void Loading();
    void initPlan();
    void fillIn(CoachScriptData& plan) const;
    void closePlan();
    void execute(const ICommand& command);
    void waitForWindow();
    void LogicUpdate(XNumber deltaTime);
    bool IsInLeaveState();
    void tickMatchTimePassed(XNumber deltaTick, bool hd);
    void judgeHalfEnd();
    void UpdateBallControllAuthority();
    void UpdateTeamAttackState();
    void restartFromGoalLine(CPlayer& kicker, bool isLeftLine);
    void forgetOffside();
    bool updateOffSide();
    bool updateFoulSliding();
    void updatePhysicShove();
    void applyHDPlayers(const CoachScriptData& plan);
    void startHD(CoachRecordInfo& clip, XNumber crossTime);
    void crossFadeHD();
    void UpdateHD(XNumber deltaTime);
    void applySnap(XNumber lastTime, XNumber time);
    void stopHD();                                     ///< and nothing follows from it
    void endHD();
    void AfterHDPlayed(const CoachRecorderConfigItem& conf);
    void noteEventAxis();
    void writeEventAxis() const;

    static constexpr size_t planEventsKept = 20;
    std::string sbPlanEventsAxis;                      // a line for each entry, if a developer wants to know
};

/// While it lives, draws of chance come from this match.
class RunningCoachMatch {
  public:
    explicit RunningCoachMatch(CGameMatch& match) : drawsBefore(std::exchange(XRandom::running, &match.random)) {}
    RunningCoachMatch(const RunningCoachMatch&) = delete;
    ~RunningCoachMatch() { XRandom::running = drawsBefore; }

  private:
    RandomSequence* drawsBefore;
};
