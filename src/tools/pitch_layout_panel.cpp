/*
 * Moves the markers of a `ShowGroundDeploy` on the same node by finger and draws the buttons that
 * steer it. A touch that begins picks the nearest marker within reach, later frames drag it, and
 * the end of the touch lets it go. Touching a man also selects him, and the buttons for his areas
 * and for swapping work on that selection. A swap spans both paths: a button in `chooseHow`
 * remembers the first man, and the next man touched completes it in `select`.
 */
#include "engine/debug_gui.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "tools/pitch_layout.h"
#include "tools/sdk_test.h"
#include "tools/spectator.h"
#include "tools/test_behaviours.h"

using engine::Handle;
using engine::Node;
namespace gui = engine::gui;
using Type = ShowGroundDeploy::FormationPreviewType;

/// Here a finger moves men, not the camera.
void PitchLayoutPanel::started() {
    // Without a main camera, or without a `Spectator` on its node, the handle is empty and nothing
    // is destroyed.
    const auto camera = engine::mainCamera();
    if (const auto walker = camera ? camera->node->get<Spectator>() : Handle<Spectator>()) engine::destroy(walker);
}

// The ray takes shares of the screen, not pixels: on a screen of 1920 by 1080, a touch at (960,
// 540) becomes (0.5, 0.5). The result is empty without a camera.
std::optional<vec3> PitchLayoutPanel::touched(vec2 screen) const {
    const auto camera = engine::mainCamera();
    if (!camera) return {};
    return groundPoint(
        camera->ray({screen.x / float(engine::screen().width), screen.y / float(engine::screen().height)}));
}

void PitchLayoutPanel::everyFrame() {
    const Handle<ShowGroundDeploy> shown = node->get<ShowGroundDeploy>();
    // Stands before the check for fingers, as the goal areas have to be drawn in frames without a
    // touch too.
    if (shown && showsDoors) shown->DrawDoorArea();
    const auto& fingers = engine::input::fingers();
    if (!shown || fingers.empty()) return;
    const std::optional<vec3> at = touched(fingers.front().at);
    if (!at) return;
    if (fingers.front().phase == engine::FingerPhase::began) {
        constexpr float reach = 2;                     // metres
        held = {};
        // Starting at the reach makes the limit part of the comparison: a marker 2 metres away or
        // more is not picked. At equal distances the first one considered wins, so the ball goes
        // before the men and "attack" before "defense".
        float nearest = reach;
        const auto consider = [&](const Handle<Node>& marker) {
            if (!marker || !marker->activeInTree()) return;
            const float distance = length(marker->position().flat() - at->flat());
            if (distance < nearest) nearest = distance, held = marker;
        };
        consider(shown->ball());
        for (const char* group : {"attack", "defense"})
            for (int i = 0; i < GroundDataConfig::eleven; ++i) consider(shown->marker(group, i));
        // The ball can be dragged but does not become the selected man. `select` may empty `held`,
        // which is why it is asked again before the move below.
        if (held && held != shown->ball()) select(*shown);
    }
    // Only x and z follow the finger; the marker keeps its own height.
    if (held) held->setPosition({at->x, held->position().y, at->z});
    if (fingers.front().phase == engine::FingerPhase::ended) held = {};
}

/// Markers have the numbers of their points as names.
static int pointOf(const Handle<Node>& marker) { return std::atoi(marker->name.c_str()) - 1; }

// Taking the remembered man out of `swaps` at once makes a swap work for one touch only. Without
// one, or without a formation, the touch just selects and the drag goes on. After a swap `held` is
// emptied, so that the same touch does not also drag the marker away.
void PitchLayoutPanel::select(ShowGroundDeploy& shown) {
    const auto first = std::exchange(swaps, {});
    shown.selected = held;
    if (!first || !shown.previewed()) return;
    held = {};
    // The index comes from the distance between two pointers, so `previewed()` has to point into
    // this very `formationList`. Points count from 0: the marker named "5" is point 4.
    shown.ChangeAllFormation2Point(int(shown.previewed() - shown.groundData.formationList.data()), *first, pointOf(shown.selected));
}

void PitchLayoutPanel::debugGui() {
    const Handle<ShowGroundDeploy> shown = node->get<ShowGroundDeploy>();
    if (!shown || !shown->on()) return;
    gui::Column column;
    {
        gui::Row row;
        for (size_t i = 0; i < shown->groundData.formationList.size(); ++i)
            if (gui::button(toText(shown->groundData.formationList[i].id))) shown->ShowFormationPreview(int(i));
        if (gui::button("none")) shown->HideFormationPreview();
        for (const auto& [name, kicks] : {std::pair("free kick +", &shown->groundData.freekickPlayerLineDataBlenderAtt),
                                          {"free kick -", &shown->groundData.freekickPlayerLineDataBlenderDef}})
            if (gui::button(name)) shown->DrawFreeKickPlayerLineData(kicks, -1, -1);
    }
    // Asked after the buttons above, since pressing one of them can change which formation is
    // previewed.
    if (shown->previewed()) chooseWhat(*shown), chooseHow(*shown);
}

void PitchLayoutPanel::chooseWhat(ShowGroundDeploy& shown) {
    const auto& types = enumNames(Type{}).all();
    // Rows of six. The inner loop has no bound of its own, so the number of kinds must stay a
    // multiple of six: twelve give 0 to 5 and 6 to 11. A new kind starts again at the first
    // snapshot and no longer counts as following the ball.
    for (size_t first = 0; first < types.size(); first += 6) {
        gui::Row row;
        for (size_t i = first; i < first + 6; ++i)
            if (gui::button(types[i].name))
                shown.SetShowFormationPreviewType(Type(types[i].value)), snapshot = 0, followsBall = false;
    }
}

void PitchLayoutPanel::chooseHow(ShowGroundDeploy& shown) {
    gui::Row row;
    // Stops at 0 going down but has no limit going up; a snapshot that is not there shows none.
    // The label counts from 1, so snapshot 0 reads "1".
    for (const auto& [name, step] : {std::pair("<", -1), {">", 1}})
        if (gui::button(name)) shown.DrawBasePositionSnapShoot(snapshot = std::max(snapshot + step, 0));
    gui::label(toText(snapshot + 1));
    if (gui::button("ball"))
        (followsBall = !followsBall) ? shown.ShowBallMatchBasePoint() : shown.HideBallMatchBasePoint();
    if (gui::button("others")) {
        showsOthers = !showsOthers;
        shown.ShowOtherPositions(showsOthers);
        shown.DrawOtherBasePositionSnapShoot(showsOthers, snapshot);
    }
    // Steps through the kinds of area and back to the first: 0, 1, 2, 3, 0. The 4 has to match the
    // number of values in `EDefenseAreaType`.
    if (gui::button(toText(shown.showDefenseAreaType)))
        shown.showDefenseAreaType = ShowGroundDeploy::EDefenseAreaType((int(shown.showDefenseAreaType) + 1) % 4);
    const bool isForAll = shown.showDefenseAreaPlayerFormationPosition == FormationPoint::None;
    if (shown.selected && gui::button(isForAll ? "areas of all" : "areas of one"))
        shown.showDefenseAreaPlayerFormationPosition = isForAll ? FormationPoint(pointOf(shown.selected)) : FormationPoint::None;
    // The first press remembers the selected man, a second press before another man is touched
    // calls the swap off.
    if (shown.selected && gui::button(swaps ? "swap with ..." : "swap")) {
        if (swaps) swaps.reset();
        else swaps = pointOf(shown.selected);
    }
    if (gui::button("goals")) showsDoors = !showsDoors;
    if (gui::button("unify lines")) shown.unifyADRLines();
    if (gui::button("check lines")) shown.printADNoneMonotoneRPoints();
    if (gui::button("clear regions")) shown.ClearData();
    if (shown.needShowResizeAllPointButton() && gui::button("resize")) shown.resizeAllPointByGroundWidthAndHeight();
}

void registerToolTypes() {
    engine::registerType<ShowGroundDeploy>("ShowGroundDeploy");
    engine::registerType<PitchLayoutPanel>("PitchLayoutPanel");
    engine::registerType<ParvexsdkTest>("ParvexsdkTest");
    registerTestBehaviours();
}
