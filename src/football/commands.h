#pragma once
// The commands that frames carry. Whoever wants something of a running match makes one and puts it into the queue; the
// match carries it out when it comes back in a frame, on every device in the same frame.
#include "football/formation.h"
#include "football/frame.h"
#include "football/goal_types.h"
#include "football/match_state.h"
#include "football/moves.h"
#include "football/officials.h"
#include "football/substitution.h"
#include "math/rotations.h"
#include "serialization/values.h"

// ---- for every match ----

/// Hands the side that sends it over to the computer, or takes it back. The other side is handed over when it has lost
/// its player.
struct CmdAutoControl : ICommand {
    bool isOn = false, isOwnerTeam = false;
    FIELDS_WITH_BASE(CmdAutoControl, ICommand, isOn, isOwnerTeam)
};

/// Gives the opponent the level that the set-up holds for a side that lost its player.
struct CmdChangeAILevel : ICommand {
    FIELDS_WITH_BASE(CmdChangeAILevel, ICommand)
};

struct CmdCards : ICommand {
    ReferManCard card = ReferManCard::None;
    int playerId = 0, playerIdFoul = 0;                ///< who was fouled, and by whom
    FIELDS_WITH_BASE(CmdCards, ICommand, card, playerId, playerIdFoul)
};

struct CmdReqSubstitution : ICommand {
    TeamCamp camp{};
    SubstitutionState state = SubstitutionState::None;
    FIELDS_WITH_BASE(CmdReqSubstitution, ICommand, camp, state)
};

struct CmdSubsAutoMode : ICommand {
    TeamCamp camp{};
    SubsAutoMode mode = SubsAutoMode::None;
    FIELDS_WITH_BASE(CmdSubsAutoMode, ICommand, camp, mode)
};

struct CmdSubsJobs : ICommand {
    TeamCamp camp{};
    std::vector<SubsJob> jobs;
    int formationId = 0;
    FIELDS_WITH_BASE(CmdSubsJobs, ICommand, camp, jobs, formationId)
};

/// The stick points at the footballer to switch to.
struct CmdSwitchStickInput : ICommand {
    int data = 0;                                      ///< side + 10 * button code
    XVector2 direction;
    FIELDS_WITH_BASE(CmdSwitchStickInput, ICommand, data, direction)
};

struct CmdReqChangePlayerId : ICommand {
    int playerId = 0;                                  ///< the new taker of a set piece
    FIELDS_WITH_BASE(CmdReqChangePlayerId, ICommand, playerId)
};

// ---- for practice matches and the tutorial ----

struct CmdReqChangePractice11AILevel : ICommand {
    int aiLevel = 0;
    FIELDS_WITH_BASE(CmdReqChangePractice11AILevel, ICommand, aiLevel)
};

struct CmdReqChangePractice11KickPos : ICommand {
    XVector2 kickPos;
    FIELDS_WITH_BASE(CmdReqChangePractice11KickPos, ICommand, kickPos)
};

struct CmdReqChangePractice11PracticeType : ICommand {
    PracticeType type = PracticeType::None;
    FIELDS_WITH_BASE(CmdReqChangePractice11PracticeType, ICommand, type)
};

struct CmdReqChangePractice11SigleTrainDefenceType : ICommand {
    int defenceType = 0;
    FIELDS_WITH_BASE(CmdReqChangePractice11SigleTrainDefenceType, ICommand, defenceType)
};

/// What a window of the tutorial reports to the match.
struct CmdNewbieUIEventData : ICommand {
    ENUM_INSIDE(EventType,
        None, NeedShowTips, PracticeInfoCallback, OpenTalkCallback, GuideFailedNoticeCallback, SummaryCallback, Restart,
        GuideAgain)
    EventType type = EventType::None;
    FIELDS_WITH_BASE(CmdNewbieUIEventData, ICommand, type)
};

struct CmdFreeKickTest : ICommand {
    ENUM_INSIDE(FreeKickType, InDirect, Direct, Quick, CornerKick, GoalKick, PenaltyKick, FoulSliding, Offside)
    FreeKickType freeKickType = FreeKickType::InDirect;
    XVector3 point;
    int id_kicker = 0, id_receiver = 0;
    TeamCamp kickCamp{};
    FIELDS_WITH_BASE(CmdFreeKickTest, ICommand, freeKickType, point, id_kicker, id_receiver, kickCamp)
};

/// The same for a coach match.
struct CCmdFreeKickTest : ICommand {
    ENUM_INSIDE(FreeKickType, InDirect, Direct, CornerKick, GoalKick, PenaltyKick, FoulSliding, Offside)
    FreeKickType freeKickType = FreeKickType::InDirect;
    XVector3 point;
    int id_kicker = 0, id_receiver = 0;
    TeamCamp kickCamp{};
    FIELDS_WITH_BASE(CCmdFreeKickTest, ICommand, freeKickType, point, id_kicker, id_receiver, kickCamp)
};

struct CmdThrowInTest : ICommand {
    int playerId = 0;
    XNumber xPosition;
    bool isUpSide = false;
    FIELDS_WITH_BASE(CmdThrowInTest, ICommand, playerId, xPosition, isUpSide)
};

/// Puts the trainee of the free-movement training into a pose and a movement.
struct CmdFreeMoveTrainPractice : ICommand {
    int state = 0;                                     ///< a `MoveState`
    XNumber speed, dis, angle;
    FeetStatus feet{};
    FreeMoveTrainType trainType = FreeMoveTrainType::PassThroughReal;
    XVector3 Position3D;
    XNumber Yaw, HipY;
    std::vector<XQuaternion> Rotations = std::vector<XQuaternion>(29);       ///< one for each bone
    FIELDS_WITH_BASE(CmdFreeMoveTrainPractice, ICommand,
        state, speed, dis, angle, feet, trainType, Position3D, Yaw, HipY, Rotations)
};

// ---- for the test benches of single attributes ----

struct CmdPropertyReset : ICommand {
    FIELDS_WITH_BASE(CmdPropertyReset, ICommand)
};

struct CmdPropertyTypeSelect : ICommand {
    PracticePropertyType practiceType = PracticePropertyType::None;
    FIELDS_WITH_BASE(CmdPropertyTypeSelect, ICommand, practiceType)
};

/// Where the shot of the shooting bench is aimed: from the corner flag on the left to the one on the right.
ENUM(PracticeShootInput, LeftFlag, LeftGoalpost, LeftQuarter, Center, RightQuarter, RightGoalpost, RightFlag)

/// The bench shows these names as they are.
ENUM(PracticeShootType,
    脚射门Shoot, 头射门ShootHead, 吊射ShootHighKick, 头球吊射ShootHighHead, 反弹头球ShootLowKick, 地滚推射PushShoot,
    高球推射PushShoot)

struct Practice_ShootConfig {
    PracticeShootType shootType{};
    XGoalHeadTypeEnum goal{};                          ///< what the shooter is told to do
    XNumber height;                                    ///< at which the ball is placed
    FIELDS(Practice_ShootConfig, shootType, goal, height)
};

ENUM(PracticeShootResult, GetGoal, ShootFailure, NoOutOfRange)

/// What came of the shots. It is not sent: every device counts for itself.
struct PracticeShootResults {
    XNumber dis2door, kickSpeed;
    PracticeShootResult resultType = PracticeShootResult::GetGoal;
    int countSuccess = 0, countFailure = 0, countNoOutofRange = 0, countGKCatch = 0;
    int countShootIn = 0, countShootInSuccess = 0;
    int countCorrectDeadCorner = 0, countCorrectGK = 0, countCorrectRoll1 = 0, countCorrectRoll2 = 0;
    XNumber timeKick, timeEnd;
    bool enable = false;                               ///< a shot is under way
};

/// The settings of the shooting bench.
struct PracticeData_Shoot {
    XVector3 ballPos{30, 0, 0};
    XNumber shoot = 100, shootstrong = 100, head = 100, radian = 100, other = 100;   ///< the shooter's attributes
    XNumber energy = 100;                              ///< of the shot, in percent
    PracticeShootInput inputType = PracticeShootInput::Center;
    PracticeShootType shootType{};
    bool isNeedGk = false, isManualShoot = false;
    XNumber gk_saveball = 100, gk_controll = 100, gk_reaction = 100, gk_other = 100;
    std::vector<Practice_ShootConfig> shootConfig;
    PracticeShootResults results;
    FIELDS(PracticeData_Shoot,
        ballPos, shoot, shootstrong, head, radian, other, energy, inputType, shootType, isNeedGk, isManualShoot,
        gk_saveball, gk_controll, gk_reaction, gk_other, shootConfig)
};

struct CmdPropertyShoot : ICommand {
    PracticeData_Shoot data_temp;
    FIELDS_WITH_BASE(CmdPropertyShoot, ICommand, data_temp)
};

/// One footballer's settings on the shoving bench.
struct PracticeData_ShoveEvent {
    int oppId = 0;
    XNumber strong = 100, speed = 100, mark = 100, balance = 100, other = 100;
    bool enable_log1 = false, enable_log2 = false, enable_log3 = false;
    FIELDS(PracticeData_ShoveEvent, oppId, strong, speed, mark, balance, other, enable_log1, enable_log2, enable_log3)
};

struct CmdPropertyShoveEvent : ICommand {
    PracticeData_ShoveEvent dataTempA, dataTempB;      ///< the defender, and the one with the ball
    bool isSpeedUp = false;
    vec2 aPosition, bPosition;
    FIELDS_WITH_BASE(CmdPropertyShoveEvent, ICommand, dataTempA, dataTempB, isSpeedUp, aPosition, bPosition)
};

/// Only the thumbs of a side speak for it. No window tries out set pieces or cards in a match of two sides, or asks
/// something for the other side: who sends that has changed his game. A person may lose his match's line, and is then
/// replaced by the computer; the computer never does.
bool isForged(const ICommand& command, TeamCamp side, bool isAgainstPerson);
