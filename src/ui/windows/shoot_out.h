#pragma once
// Penalties after a draw: who takes them in which order, and a bar above the picture with a mark for each.
#include "ui/windows/banners.h"

/// In place of the usual bar, from the first kick on.
struct PenaltyBar final : MatchWindow {
    static constexpr const char* path = "UI/Fight/PenaltyBar";
    enum Part { nameA, nameB, scoreA, scoreB, takerA, takerB, firstKicksA, firstKicksB = firstKicksA + 5,
                lastKickA = firstKicksB + 5, lastKickB, firstGroup, suddenGroup };

    void onOpened() override;
    void onLateUpdate() override;
    /// Side A begins its kick with this number; side B answers.
    void PenaltyPlayerChange(int number);
    void HidePenaltyGoal1();                           ///< five each have decided nothing: now only the last ones count

  private:
    void mark(int part, bool isGoal);
};

void registerShootOutWindows();
