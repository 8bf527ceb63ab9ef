#pragma once
// Who takes a corner, a free kick or a penalty of the user's side: a panel shows him, and a list offers the others.
#include "core/property.h"
#include "football/match_state.h"
#include "math/number.h"
#include "ui/windows/banners.h"

struct Player;
struct PlayerPropertyConfigData;

/// Lies over the match for all its length, and appears at such set pieces.
struct KickerPanel final : MatchWindow {
    static constexpr const char* path = "UI/Fight/KickerPanel";
    void onOpened() override;
    void onLateUpdate() override;

  private:
    enum Part { panel, name, score, position };
    void onGameMatchStateChange();
    void onClickBtnChangePlayer();
    void close();                                      ///< and the list
    XProperty<int> changePlayerProperty;               ///< the taker's `ID`, or 0
    bool isOffered = false;                            ///< another one, until he has opened the list
};

/// The best one for the kick stands first, but the present taker before him.
struct Fight_Practice_Playerchange final : MatchWindow {
    static constexpr const char* path = "UI/Fight/Fight_Practice_Playerchange";
    struct Param {
        MatchShown shown;
        std::vector<Player*> players;
        int kickerId = 0;
        XProperty<XNumber>* countdownTimer = nullptr;  ///< until the kick must be taken
        PracticeType pt{};                             ///< what is trained; in matches it follows from the state of play
    };
    void setParam(const std::any& given) override { if (auto* all = std::any_cast<Param>(&given)) mParam = *all; }
    void onOpened() override;

  private:
    enum Part { close, row, countdown };
    void onSelect(int playerId);
    Param mParam;
};

/// What counts for such a kick; for all else, how good he is.
int PlayerPropertyConfigData::*kickRating(PracticeType type);

void registerKickerWindows();
