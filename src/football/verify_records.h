#pragma once
// A finished match on its way to the server that computes it again: what each side says about it, how it was set up,
// and all its frames. The same record comes back with the verdict. Nothing in it says where a field begins: a change
// here needs a new server.
#include "football/match_info.h"

/// What one side's phone reports.
struct VerifyKeyData {
    int Id = 0;
    std::string Name, Version;                         ///< of the team, of the game
    int ScoreTeamA = 0, ScoreTeamB = 0;
    std::vector<int> SnapHashs;                        ///< check values in their order; 0 where none was reported
    bool IsAi = false;                                 ///< the computer leads this side
    std::string ToJson() const;                        ///< for logs

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyKeyData, Id, Name, Version, ScoreTeamA, ScoreTeamB, SnapHashs, IsAi)
};

/// The verdict.
struct VerifyResult {
    std::string Version;                               ///< of the server's game
    bool IsTeamACheat = false, IsTeamBCheat = false;   ///< the side reported something else
    int ScoreTeamA = 0, ScoreTeamB = 0;
    std::string ToJson() const;                        ///< for logs

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyResult, Version, IsTeamACheat, IsTeamBCheat, ScoreTeamA, ScoreTeamB)
};

struct VerifyFrameData {
    uint32_t TeamAOp = 0;                              ///< see input_word.h
    std::vector<uint8_t> TeamACmd;                     ///< a command in its binary form, or nothing
    uint32_t TeamBOp = 0;
    std::vector<uint8_t> TeamBCmd;

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyFrameData, TeamAOp, TeamACmd, TeamBOp, TeamBCmd)
};

/// Footballers by their `UID`.
struct VerifyFormationData {
    int FormationID = 0;
    std::vector<int> Mains, Subs;                      ///< in the order of the line-up and of the bench
    std::vector<int> Kicks;                            ///< slots of the takers of set pieces

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyFormationData, FormationID, Mains, Subs, Kicks)
};

struct VerifyPlayerData {
    int UID = 0, ID = 0, Grade = 0, Level = 0;         ///< `ID` is his card
    std::vector<int> Skills;                           ///< special moves

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyPlayerData, UID, ID, Grade, Level, Skills)
};

struct VerifyTeamData {
    int ExpectedScore = 0;
    /// The nine of `TeamInfo`, from `SwitchMode` on; then `NewPlayerStrongCount`, the match's `unSyncAILevel`, the number of
    /// its stage, and of the coach, if there is one, his card, level, experience and break level, with type and level of
    /// each badge. What is missing counts as 0.
    std::vector<int> Settings;
    VerifyFormationData Formation;
    std::vector<VerifyPlayerData> Players;             ///< with the bench
    int AILevel = 0;                                   ///< how well the computer would lead it, see `IsAi`
    int PropertyEffect = 0;                            ///< of the computer's team: raw

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyTeamData, ExpectedScore, Settings, Formation, Players, AILevel, PropertyEffect)
};

/// How far an interrupted match had come: behind its length, which is 0 when there is none.
struct VerifyRebattle {
    std::optional<RebattleInfo> info;

    static constexpr bool storedAsValue = true;
    void writeBinary(Writer& out) const;
    void readBinary(Reader& in);
    FIELDS(VerifyRebattle, info)
};

struct VerifyMatchData {
    int GameType = 0, SceneId = 0, BallId = 0, RandomSeed = 0;
    bool EnableDynamicDiffcult = false;
    int FluctuateScore = 0;
    VerifyRebattle RebattleInfo;
    std::vector<VerifyFrameData> Frames;               ///< from frame 0 on
    VerifyTeamData TeamA, TeamB;

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyMatchData,
        GameType, SceneId, BallId, RandomSeed, EnableDynamicDiffcult, FluctuateScore, RebattleInfo, Frames, TeamA,
        TeamB)
};

struct VerifyResultData {
    std::string MatchUID;                              ///< the number of the room
    int MatchEndTime = 0;                              ///< the low 32 bits of the server's milliseconds
    int GameType = 0;
    std::string VerifyReason;
    VerifyKeyData KeyDataTeamA, KeyDataTeamB;
    VerifyResult KeyDataResult;
    VerifyMatchData Record_;                           ///< field lists have a `Record` of their own

    static constexpr bool storedAsValue = true;
    FIELDS(VerifyResultData,
        MatchUID, MatchEndTime, GameType, VerifyReason, KeyDataTeamA, KeyDataTeamB, KeyDataResult,
        (Record_, .json = "Record"))
};
