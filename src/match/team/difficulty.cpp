/*
 * Loads the difficulty tables and turns a level's id into the numbers by which a side plays, then
 * shifts some of them against the score while a match runs. OnGameStart has to come first, because
 * the lookups search the loaded rows and find nothing before that. A level is written into an
 * AutoDifficultData by setLevel, which leaves the attack to setAttackLevel; the adjustment in play
 * uses that one too. AutoDifficulty is the way in during a match: it waits for the interval to
 * pass and hands each team to AutoDifficultyCalc, which compares the score with the expected one
 * and moves the values by a step within a range.
 */
#include "match/team/difficulty.h"

#include <algorithm>

#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "core/log.h"
#include "football/match_info.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

void AutoDifficultyModule::OnGameStart() {
    list_DifficultyLimit = ConfigReader::ReadCSV<PropertyDifficultyLimitConfigItem>("match/Difficulty/PropertyDifficultyLimit");
    list_AiTeamLevel = ConfigReader::ReadCSV<AiTeamLevelConfigItem>("match/Difficulty/AiTeamLevel");
    list_LevelAtt = ConfigReader::ReadCSV<LevelAttConfigItem>("match/Difficulty/LevelAtt");
    list_DynamicDifficulty = ConfigReader::ReadCSV<DynamicDifficultyConfigItem>("match/Difficulty/DynamicDifficulty");
    maxLevel = 0;
    for (const AiTeamLevelConfigItem& row : list_AiTeamLevel) maxLevel = std::max(maxLevel, int(row.id));
    // Clears the defaults and then fills them from level 0, so the tables must be loaded by now.
    // Without a row 0 they stay cleared, and nothing is logged.
    setLevel(DefaultData = {}, 0);
}

// The pointer leads into the table itself, so it must not be kept beyond the next loading of that
// table.
template <class Row> static const Row* firstWith(const std::vector<Row>& rows, int Row::*key, int value) {
    const auto row = std::ranges::find(rows, value, key);
    return row == rows.end() ? nullptr : &*row;
}

const PropertyDifficultyLimitConfigItem* AutoDifficultyModule::GetPropertyDifficultyById(int id) const {
    return firstWith(list_DifficultyLimit, &PropertyDifficultyLimitConfigItem::id, id);
}
const AiTeamLevelConfigItem* AutoDifficultyModule::GetAITeamLevelById(int id) const {
    return firstWith(list_AiTeamLevel, &AiTeamLevelConfigItem::id, id);
}
const LevelAttConfigItem* AutoDifficultyModule::GetLevelAttByLevelAtt(int levelAtt) const {
    return firstWith(list_LevelAtt, &LevelAttConfigItem::levelAtt, levelAtt);
}
// The key must match exactly. A difference beyond the table finds nothing, which is why
// AutoDifficultyCalc cuts it to the last row first.
const DynamicDifficultyConfigItem* AutoDifficultyModule::GetDynamicConfigByDiff(int scoreDiffAbs) const {
    return firstWith(list_DynamicDifficulty, &DynamicDifficultyConfigItem::scoreDiffAbs, scoreDiffAbs);
}

void AutoDifficultyModule::setLevel(AutoDifficultData& difficulty, int id) const {
    const AiTeamLevelConfigItem* const level = GetAITeamLevelById(id);
    if (!level) {
        if (id > 0) XLogger::LogErrorFormat("match/Difficulty/AiTeamLevel has no level {0}", id);    // below: a user leads
        return;
    }
    difficulty.freq = level->feq;
    difficulty.advanceDefenceTime = level->advanceDefenceTime;
    difficulty.defenderHelperDis = level->defenderHelperDis;
    setAttackLevel(difficulty, level->levelAtt);
    difficulty.dynamicDefControl = level->levelDefControl;
    difficulty.dynamicDefNoControl = level->levelDefNoControl;
}

// The level is stored even if it has no row; the values that belong to it then stay those of the
// level before.
void AutoDifficultyModule::setAttackLevel(AutoDifficultData& difficulty, int levelAtt) const {
    difficulty.dynamicAtt = levelAtt;
    const LevelAttConfigItem* const attack = GetLevelAttByLevelAtt(levelAtt);
    if (!attack) return;
    difficulty.level0 = attack->levelValue0;
    difficulty.level1 = attack->levelValue1;
    difficulty.levelDribble = attack->levelDribble;
}

// ---- in a match ----

void AutoDifficultyModule::AutoDifficulty(GameMatch& match) const {
    // Comes before the returns, so the last value is kept even when nothing is adjusted.
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()})
        team->dynamicDefControlLast = team->autoDiff().dynamicDefControl;
    const MatchInfo& info = *match.matchInfo;
    if ((info.expectedScore.x == -1 && info.expectedScore.y == -1) || !info.dynamic_ai_enable) return;
    // The setting is in minutes, the match time in seconds. The match's member of the same name
    // holds the time of the last adjustment: with a setting of 5 and a last one at 600, the next
    // comes once 900 is passed.
    const XNumber pause = AIParameterConfig::Singleton().DynamicDifficultyInterval * 60;
    if (match.matchTimePassed <= match.DynamicDifficultyInterval + pause) return;
    match.DynamicDifficultyInterval = match.matchTimePassed;
    AutoDifficultyCalc(*match.TeamA, info.aiLevelLimit);
    AutoDifficultyCalc(*match.TeamB, info.aiLevelLimit);
}

namespace {

/// By how many goals the team is ahead of what is expected of it by now. The whole expectation counts some minutes before
/// the end.
int aheadOfExpectation(const MatchTeam& team) {
    const GameMatch& match = *team.match;
    const XVector3 expected = match.matchInfo->expectedScore;
    const int own = team.score, other = team.oppTeam->score;
    // Where two computers play eleven against eleven, side A takes the user's part.
    const bool isUsers = team.info->controllType == ControllerType::Manual ||
                         (team.camp == TeamCamp::A && match.IsMatch(MatchTypeEnum::AI_11v11));
    int behind = int(expected.x) - int(expected.y);    // the user's lead, as the computer sees it
    if (isUsers) {
        const int hold = int(expected.z);
        // With the switch on, this comes to other - own - hold for either sign of `hold`: 2:1 with
        // a hold of 1 gives -2. With it off, it is the computer's figure with the sign turned.
        behind = FuncSwitchConfig::Singleton().trusteeshipHoldScore
                   ? (other - std::min(hold, 0)) - (own + std::max(hold, 0)) : -behind;
    }
    const XNumber end = 90 - AIParameterConfig::Singleton().DynamicDifficultyBuffer;
    // With a buffer of 10 the end is minute 80, so minute 40 gives 0.5, and after the end it stays
    // at 1. If 3:0 is expected and it is still 0:0, the computer gets ceil(1.5) = 2 and the user,
    // with the switch off, ceil(-1.5) = -1.
    const XNumber progress = XIntMath::Min(int(match.matchTimePassed / 60), end) / end;
    return XIntMath::CeilToInt(progress * behind) + own - other;
}

struct Range {
    int low, high;
    // In a range from 2 to 5, level 4 raised by 3 gives 5. Should `low` exceed `high`, `low` wins,
    // and so crossed limits still give a defined result.
    int step(int level, int by) const { return std::max(low, std::min(level + by, high)); }
};

}  // namespace

void AutoDifficultyModule::AutoDifficultyCalc(MatchTeam& team, bool difficultyLimit) const {
    const XVector3 expected = team.match->matchInfo->expectedScore;
    if (expected.x == -1 || expected.y == -1) return;
    const int ahead = aheadOfExpectation(team);
    const AiTeamLevelConfigItem* const level = GetAITeamLevelById(team.info->controllerAIID);
    if (ahead == 0 || !level || list_DynamicDifficulty.empty() || list_LevelAtt.empty()) return;
    // If the table ends at 3, a team that is 5 off is treated like one that is 3 off.
    const int size = std::min(std::abs(ahead), int(list_DynamicDifficulty.back().scoreDiffAbs));
    const DynamicDifficultyConfigItem* const change = GetDynamicConfigByDiff(size);
    if (!change) return;
    const bool isComputer = team.info->controllType == ControllerType::AI;
    // The buff takes `ahead` with its sign. It is given before the limits are looked at, so a
    // level with incomplete limits still gets it.
    if (isComputer)
        for (Player* player : team.playerList) player->property->AutoDifficultyBuff(ahead, change->amendBuffId);

    const auto &attLimit = level->limitAtt, &controlLimit = level->limitDefControl, &othersLimit = level->limitDefNoControl;
    if (attLimit.size() < 2 || controlLimit.size() < 2 || othersLimit.size() < 2) return;
    // The ends come from the first and last rows, so the tables must be sorted by these levels.
    // `list_AiTeamLevel` cannot be empty here, as `level` was found in it.
    Range attack{list_LevelAtt.front().levelAtt, list_LevelAtt.back().levelAtt};
    Range control{list_AiTeamLevel.front().levelDefControl, list_AiTeamLevel.back().levelDefControl};
    Range others{list_AiTeamLevel.front().levelDefNoControl, list_AiTeamLevel.back().levelDefNoControl};
    if (difficultyLimit) {
        // The narrower of both: limits of 3 and 6 in a table from 1 to 10 leave 3 to 6. For
        // `others` the lower end is the smaller one, so the same figures leave 1 to 6.
        attack = {std::max(attLimit[0], attack.low), std::min(attLimit[1], attack.high)};
        control = {std::max(controlLimit[0], control.low), std::min(controlLimit[1], control.high)};
        others = {std::min(othersLimit[0], others.low), std::min(othersLimit[1], others.high)};    // may always sink
    }
    const int sign = ahead > 0 ? 1 : -1;               // who is ahead attacks less and defends more
    AutoDifficultData& difficulty = team._autoDiff;
    difficulty.dynamicDefControl = control.step(difficulty.dynamicDefControl, sign * change->amendDefControl);
    if (isComputer) difficulty.dynamicDefNoControl = others.step(difficulty.dynamicDefNoControl, sign * change->amendDefNoControl);
    // Goes through setAttackLevel so that the values of the new level come with it. The loop below
    // reads `level1` and must therefore follow.
    setAttackLevel(difficulty, attack.step(difficulty.dynamicAtt, -sign * change->amendAtt));
    if (isComputer) for (Player* player : team.playerList) player->property->aiGetBall->SetValue(team.autoDiff().level1);
}

bool AutoDifficultyModule::AIAutoPenltyKick(const GameMatch& match) const {
    const MatchTeam &a = *match.TeamA, &b = *match.TeamB;
    // Beyond this the two sides are controlled differently, so if A is not the computer's, B is
    // taken for it.
    if (a.controllerType == b.controllerType) return false;
    const MatchTeam& computers = a.controllerType == ControllerType::AI ? a : b;
    const XVector3 expected = match.matchInfo->expectedScore;
    // The computer must not be behind, and the user must be expected to win; an expected draw
    // gives false.
    return computers.score >= computers.oppTeam->score && expected.x > expected.y;
}
