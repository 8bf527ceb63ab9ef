#pragma once
// After a match the user may watch its best moments again: a list of them, and the chosen one over and over.
#include "ui/windows/banners.h"

struct MatchMoment;

struct Fight_Playback final : MatchWindow {
    static constexpr const char* path = "UI/Fight/Fight_Playback";
    enum Part { list, cell, skip, playback, show, controls, close, share, sharePage, ownName, ownLevel, ownBadge };

  private:
    enum CellPart { type, name, location, clock, badge, head };
    void onAddListeners() override;
    void onOpened() override;
    void onClose() override;
    void addCell(MatchMoment& moment);
    void showList(bool isList);
    void play(MatchMoment& moment);
    void onBtnCell();                                  ///< the chosen moment begins
    void onBtnShare();                                 ///< he records it for others, with his name below
    void stopRecording(bool isWhole);
    void stopShareAndBack2Play();                      ///< the phone did not record it
    void onInterrupted();
    void onBtnClose();
    void onBtnSkip();
    void fadeControls(bool in, float seconds);
    void stopDelayCor();

    MatchMoment* moment = nullptr;                     ///< the chosen one
    std::optional<double> shareStartTime;              ///< while it is recorded
    bool areControlsSeen = false, isCutting = false;
    uint64_t delayCor = 0;                             // the call that hides the controls
};

void registerHighlights();
