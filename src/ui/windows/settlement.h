#pragma once
// The last window of a match: its result, what both sides have done, what there is to win, and the way back to the lobby.
#include "ui/windows/banners.h"

struct MatchStatiticsData;

/// A line for each figure: the key of its name, and both sides' values.
struct MatchFigure { const char* name; std::string home, guest; };
std::vector<MatchFigure> settlementFigures(const MatchStatiticsData& home, const MatchStatiticsData& guest);

struct FightSettlementWindow final : MatchWindow {
    static constexpr const char* path = "UI/Fight/FightSettlement";
    enum Part { nameA, nameB, scoreA, scoreB, colourA, colourB, row, proceed, addFriend, report };

  private:
    enum class StepEnum { Info, Reward, Exit, Back2Hall };
    void onAddListeners() override;
    void onOpened() override;
    void onClose() override;
    void waitForReader();
    void showTeams();
    void showOpponentButtons();
    void onClickBtn();
    bool showReward();                                 ///< false when there is none
    void back2Hall();

    StepEnum step{};
    double time = 0;                                   // of the last click that counted
    bool back2HallExcuted = false;
    uint64_t appears = 0;                              // the call that shows the button
};

void registerSettlement();
