#pragma once
// What lies over a match on the training ground: who takes the kick and from where, how the others play, and help. What
// the user chooses goes to the match as commands.
#include "football/match_state.h"
#include "math/vectors.h"
#include "ui/windows/banners.h"

struct MatchPractice_11v11;

/// Over the match for all its length. Each kind of training has its own part of it.
struct PracticePanel final : MatchWindow {
    static constexpr const char* path = "UI/Fight/PracticePanel";
    void onOpened() override;

  private:
    enum Part {
        selector, playerName, playerScore, playerForamtion, changeKickPoint, practiceHelp, defence, defendBehavior,
        level, practiceAILevel, countdown
    };
    void onPracticeTypeChange(PracticeType type);
    void onKickIdChanged(int kickId);
    void openHelp();
    MatchPractice_11v11& match() const;
};

/// A pitch on which a spot is marked. Its penalty areas are drawn larger, so that a finger finds their edge.
struct SpotDrawing {
    struct Strip { XNumber from, to; };                ///< along the pitch: drawn, or in metres
    Strip drawn[3], real[3];                           ///< the left penalty area, what lies between, the right one
    XNumber low, high;                                 ///< drawn, across the pitch
    XNumber areaLow, areaHigh;                         ///< of the penalty areas
    XNumber width;                                     ///< real, across

    XVector2 toDrawing(XVector2 spot) const;
    XVector2 toPitch(XVector2 marker) const;
    /// Free kicks are taken outside the penalty areas: a marker slides along their edges. `last`: where it was before.
    XVector2 allowed(XVector2 marker, XVector2 last) const;
};

/// Where free kicks are trained. The match waits.
struct Fight_practice_freekick_select_point final : MatchWindow {
    static constexpr const char* path = "UI/Fight/Fight_practice_freekick_select_point";

  private:
    enum Part { confirm, cancel, pitch, leftBox, rightBox, marker, markerText, attackArrow };
    void onAddListeners() override;
    void onOpened() override;
    void onLateUpdate() override;
    void onClose() override;
    void onClickBtnConfirm();
    void measure();
    XVector2 markerPlace() const;
    void place(XVector2 at);

    MatchPractice_11v11* match = nullptr;
    SpotDrawing drawing;
    XVector2 lastPos;
};

void registerPracticeWindows();
