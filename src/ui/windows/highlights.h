#pragma once
// After a match the user may watch its best moments again: a list of them, and the one that he has chosen, over and over.
#include "ui/windows/banners.h"

struct MatchMoment;

struct Fight_Playback final : MatchWindow {
    static constexpr const char* path = "UI/Fight/Fight_Playback";
    enum Part { list, cell, skip, playback, show, controls, close };

  private:
    enum CellPart { type, name, location, clock, badge };
    void onAddListeners() override;
    void onOpened() override;
    void onClose() override { stopDelayCor(); }
    void addCell(MatchMoment& moment);
    void showList(bool isList);
    void onBtnCell();                                  ///< the chosen moment begins
    void onBtnClose();
    void onBtnSkip();
    void fadeControls(bool in, float seconds);
    void stopDelayCor();

    bool areControlsSeen = false, isCutting = false;
    uint64_t delayCor = 0;                             // the call that hides the controls
};

void registerHighlights();
