#include "net/services/battle_rules.h"

#include "core/log.h"
#include "football/match_info.h"
#include "scripting/script.h"

void BattleRules::setGameType(GameType newType) {
    type = newType;
    rules = callService<MatchPropertyConfig>("BattleService", "GetMatchConfig", static_cast<int>(type));
    if (rules) {
        matchDefaults.wholeTime = rules->matchtime;
        XLogger::LogFormat("set matchTime = {0}", rules->matchtime);
    } else {
        XLogger::LogErrorFormat("no MatchProperty for the game type {0}", static_cast<int>(type));
        rules.emplace();
    }
}

bool BattleRules::needReEnterPVE() const {
    const bool counts = type != GameType::None && type != GameType::Training && type != GameType::StoryStateNewBie;
    return !nologin && counts && isPve();
}

void BattleRules::openChatView() {
    if (nologin || !showChat) return;
    if (++chatViewCount >= 1 && couldShowEmoji()) showChat(true);
}

void BattleRules::closeChatView() {
    --chatViewCount;
    if (showChat) showChat(false);
}
