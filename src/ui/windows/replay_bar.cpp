/*
 * Drives the bar shown during a match replay: a fill that follows the current frame, a mark for
 * each recorded moment and a button text for the playing speed. Opening builds the marks once from
 * the record and then makes them transparent. After that, each late update resizes the fill and
 * advances a four-state fade, which shares its state and age between frames.
 */
#include "ui/windows/replay_bar.h"

#include "config/settings/match.h"
#include "core/clock.h"
#include "core/colour_text.h"
#include "engine/input.h"
#include "match/game_match.h"
#include "resources/manager.h"
#include "resources/settings.h"

using engine::Handle;

// Places are proportional to the frame, but a mark keeps at least one mark width from the one
// before. With width 1000, last frame 500 and mark width 40, frames 100 and 110 give 200 and 220,
// and the second moves to 240. Crowded marks near the end can therefore pass the width.
std::vector<float> ReplayBar::placesOf(const std::vector<RecordMomentInfo>& moments, int lastFrame, float width, float markWidth) {
    std::vector<float> places;
    for (const RecordMomentInfo& moment : moments) {
        const float x = width * float(moment.frame) / float(lastFrame);
        places.push_back(places.empty() ? x : std::max(x, places.back() + markWidth));
    }
    return places;
}

// The marks must exist before their opacity is set to 0. The last call also steps the speed index,
// so opening applies the speed after the stored one.
void ReplayBar::onOpened() {
    node(mark)->setActive(false);
    addMarks();
    showMoments(0);
    setRecordReplaySpeed();
}

void ReplayBar::addMarks() {
    const Handle<engine::Node> pattern = node(mark);
    const auto& all = game.record->momentList;
    const std::vector<float> places = placesOf(all, lastFrame(), component<engine::Box>(track)->size().x, pattern->get<engine::Box>()->size().x);
    for (size_t i = 0; i < all.size(); ++i) {
        const Handle<engine::Node> made = ResManger::instantiate(pattern, "moment", pattern->parent());
        const Handle<engine::Box> box = made->get<engine::Box>();
        box->offset = vec2{places[i], box->offset().y};
        const Handle<UIContext> parts = made->get<UIContext>();
        const Handle<engine::SpritePicture> icon = parts->getComponent<engine::SpritePicture>(0);
        const colour team = ColorExtension::ParseColor(param(all[i].team == TeamCamp::A ? colourA : colourB));
        icon->colour = Colour{float(team.r), float(team.g), float(team.b), float(team.a)};
        const auto& icons = MatchCommonConfig::Singleton().matchReplaySpeed.momentIcons;
        const auto own = std::ranges::find(icons, all[i].type, &MatchCommonConfig::MatchReplaySpeed::MomentIconData::momentType);
        if (own != icons.end()) icon->sprite = GetSprite(own->icon);
        // Fractions of a second are cut off: 125.9 becomes 02′05″.
        const int seconds = int(all[i].time);
        parts->getComponent<engine::Label>(1)->text = formatText("{0:D2}′{1:D2}″", seconds / 60, seconds % 60);
        made->setActive(true);
    }
}

/// The highest speed is for phones that draw fast.
void ReplayBar::setRecordReplaySpeed() {
    const auto& speeds = MatchCommonConfig::Singleton().matchReplaySpeed;
    const XNumber all[] = {speeds.slow, speeds.normal, speeds.fast, speeds.veryFast};
    curRecordReplaySpeedIndex = (curRecordReplaySpeedIndex + 1) % (GameSettingModule::Instance().fps() == 1 ? 4 : 3);
    const XNumber speed = all[curRecordReplaySpeedIndex];
    // Tenths are rounded up, so 0.25 reads X0.3, while a whole 2 reads X2 without a decimal.
    const int tenths = (speed * 10).ceiling();
    component<engine::Label>(speedText)->text = "X" + std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "");
    game.setSpeed(float(speed));
}

void ReplayBar::onLateUpdate() {
    const Handle<engine::Box> bar = component<engine::Box>(fill);
    const float share = std::min(1.f, float(game.match->FrameIndex) / float(lastFrame()));
    bar->setSize({share * component<engine::Box>(track)->size().x, bar->size().y});
    fadeMoments();
}

/// A touch shows the moments, and the next one, or some time, hides them.
void ReplayBar::fadeMoments() {
    const bool tap = engine::input::anyDown();
    // Taps during a fade are ignored, since only the two resting states react.
    if ((state == hidden && tap) || (state == shown && (tap || age > std::stof(param(stay))))) {
        state = state == hidden ? fadingIn : fadingOut;
        age = 0;
    }
    age += frameClock.delta;
    if (state == hidden || state == shown) return;
    const float passed = std::min(1.f, age / std::stof(param(state == fadingIn ? fadeIn : fadeOut)));
    showMoments(state == fadingIn ? passed : 1 - passed);
    if (passed < 1) return;
    state = state == fadingIn ? shown : hidden;
    // Starting again from zero makes the stay count from the end of the fade.
    age = 0;
}

void ReplayBar::showMoments(float alpha) {
    for (const Handle<engine::Graphic>& part : node(moments)->all<engine::Graphic>(engine::Inactive::see)) part->setDrawAlpha(alpha);
}
