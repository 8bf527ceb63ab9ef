#include "net/services/matchmaking.h"

#include "core/timers.h"
#include "football/lobby_records.h"
#include "modules/lobby/player.h"
#include "net/protocol/matchmaking_messages.h"
#include "net/services/game_server.h"
#include "resources/settings.h"

using namespace msg_struct;

void MatchService::listen(std::function<void(bool)> answered) {
    talk::listen<s2c_match>(*GameOnlineManager::MainConnection,
                            [answered = std::move(answered)](const s2c_match& answer) {
                                answered(!gameServer::showErrorCode(answer.ret));
                            });
}

bool MatchService::reqStartMatch(GameType gameType) {
    if (!gameServer::connection()) return false;
    const GameSettingModule& settings = GameSettingModule::Instance();
    gameServer::say(c2s_match{.gameType = gameType,
                              .clientSettings = {settings.EnableManualSwitch(), settings.EnableManualCallDefendHelp(),
                                                 settings.DefenceMode(), int(settings.subsAutoMode())}});
    return true;
}

void MatchService::reqCancelMatch(std::function<void()> cancelled) {
    if (!gameServer::connection()) return cancelled();
    gameServer::ask<s2c_cancel_match>(c2s_cancel_match(),
                                      [cancelled = std::move(cancelled)](const s2c_cancel_match&) { cancelled(); });
}

/// The login says until when. No ban is longer than the game's designers want it, if they say so.
int MatchService::getShowMatchingWaitTimeoutViewLeftTime() {
    constexpr int longest = 31;
    const int64_t left = (GamePlayerModule::Instance().lastBattleTs - XTimeManager::Singleton().getServerTime()) / 1000;
    if (left < 1) return 0;
    const DefaultValueData minutes = getDefaultValueConfigbyId(longest);
    const double most = 60 * (minutes.type == 1 ? minutes.intvalue : minutes.type == 2 ? double(minutes.floatvalue) : 0);
    return int(most > 0 ? std::min(double(left), most) : double(left));
}
