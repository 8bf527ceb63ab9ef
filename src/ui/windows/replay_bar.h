#pragma once
// Over a recorded match: how far it is, when its best moments come, and a button for its speed.
#include "football/record_info.h"
#include "ui/windows/fight_window.h"

struct ReplayBar final : UIView {
    explicit ReplayBar(const FightControls& game) : game(game) {}
    /// How far right the mark of each moment stands. None covers the one before it.
    static std::vector<float> placesOf(const std::vector<RecordMomentInfo>& moments, int lastFrame, float width, float markWidth);

  private:
    enum Part { fill, track, moments, mark, speedButton, speedText };
    enum Param { colourA, colourB, fadeIn, fadeOut, stay };
    enum State { hidden, fadingIn, shown, fadingOut };
    void onAddListeners() override { onClick(speedButton, [this] { setRecordReplaySpeed(); }); }
    void onOpened() override;
    void onLateUpdate() override;
    void addMarks();
    void setRecordReplaySpeed();                       ///< the next one
    void fadeMoments();
    void showMoments(float alpha);
    std::string param(Param which) const { return node()->get<UIParam>()->GetContent(which); }
    int lastFrame() const { return game.record->frameList.empty() ? 1 : game.record->frameList.back().FrameNum; }

    const FightControls& game;
    int curRecordReplaySpeedIndex = 0;
    State state = hidden;
    float age = 0;                                     // seconds in it
};
