#pragma once
// What a kind of game allows in a match: pauses, substitutions, words to the opponent, penalties after a draw.
#include <functional>
#include <optional>

#include "football/game_type.h"
#include "football/lobby_records.h"

/// A recorded match that is shown or judged; matches on this device alone; one against the computer, for the server's
/// tables; one against another player.
ENUM(BattleRoomType, Record = 0, local2AI = 1, AI2AI = 2, online_pve = 3, online_pvp = 4)

class BattleRules {
  public:
    BattleRoomType roomType{};
    bool nologin = false;                              ///< the program runs without servers
    bool newbieGuiding = false;                        ///< a step of the tutorial, which nothing interrupts

    GameType gameType() const { return type; }
    /// Asks the lobby's scripts for the rules. Without an answer nothing is allowed, and the log says so.
    void setGameType(GameType type);
    /// Nothing before that.
    const std::optional<MatchPropertyConfig>& config() const { return rules; }

    bool isPve() const { return roomType != BattleRoomType::online_pvp; }
    bool isPurePve() const { return isPve() && roomType != BattleRoomType::online_pve; }
    bool couldPause() const { return !newbieGuiding && (!rules || rules->stop == 1); }
    bool couldExchange() const { return rules && rules->exchange == 1; }
    bool couldShowEmoji() const { return !rules || rules->emoji == 1; }
    bool needPenaltyBattle() const { return rules && rules->penalty == 1; }
    int MatchNegative() const { return rules ? rules->match_negative : 0; }
    /// Should the line be cut, the next login brings the match against the computer back.
    bool needReEnterPVE() const;

    /// The chat is open while more have asked for it than against it. `showChat` opens and closes the window
    /// "Fight/chantview"; a program without windows has none.
    void openChatView();
    void closeChatView();
    static inline std::function<void(bool open)> showChat;

  private:
    GameType type = GameType::None;
    std::optional<MatchPropertyConfig> rules;
    int chatViewCount = 0;
};
