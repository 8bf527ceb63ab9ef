#include "football/register.h"

#include "football/coach_commands.h"
#include "football/coach_records.h"
#include "football/commands.h"
#include "football/controls.h"
#include "football/formation.h"
#include "football/record_info.h"
#include "football/verify_records.h"
#include "serialization/registry.h"

void registerFootballRecords() {
    registerRecords<KeyValue, ClothInfo, EmblemInfo, SponsorInfo, BadgeInfo, CoachInfo, PlayerPropertyConfigData,
                    MatchPlayerInfo, TeamInfo, SimpleTeamInfo, SubsJob, SubsRebattleInfo, RebattleTeamInfo,
                    RebattleInfo, MatchStageInfo, MatchInfo, Formation, FormationConfig, FormationConfigSuit>();
    registerRecords<PlayerSnapData, MatchSnapData, MatchSnapVideo, PlayerSnapLMData, MatchSnapLMData, FrameInput,
                    FrameInfo, RecordMomentInfo, RecordInfo>();
    registerRecords<CmdAutoControl, CmdChangeAILevel, CmdCards, CmdReqSubstitution, CmdSubsAutoMode, CmdSubsJobs,
                    CmdSwitchStickInput, CmdReqChangePlayerId, CmdReqChangePractice11AILevel,
                    CmdReqChangePractice11KickPos, CmdReqChangePractice11PracticeType,
                    CmdReqChangePractice11SigleTrainDefenceType, CmdNewbieUIEventData, CmdFreeKickTest,
                    CCmdFreeKickTest, CCmdSkipEntry, CmdThrowInTest, CmdFreeMoveTrainPractice, CmdPropertyReset, CmdPropertyTypeSelect,
                    Practice_ShootConfig, PracticeData_Shoot, CmdPropertyShoot, PracticeData_ShoveEvent,
                    CmdPropertyShoveEvent, CmdValue>();
    registerRecords<CoachScriptData, CoachExpectData, CMatchInfo, CRecordInfo, CoachActionEvent, CoachActionEventParam,
                    CoachRecordKickInfo, CoachRecordInfo, CoachRecordLMInfo, CoachRecordKeyPlayerInfo,
                    CoachRecordSumary>();
    registerRecords<VerifyKeyData, VerifyResult, VerifyFrameData, VerifyFormationData, VerifyPlayerData, VerifyTeamData,
                    VerifyMatchData, VerifyResultData>();
    registerAs<std::shared_ptr<ICommand>>("ICommand");           // any command, behind its length
}
