/*
 * Shows the layouts of a formation as markers in the scene and takes moved markers back into the
 * data every frame. The chosen type decides where places come from: a plain list found by listOf,
 * or, where there is none, a grid of snapshots behind currentDeploy, with the opposing side in
 * otherDeploy. The marker groups "attack" and "defense" are shared by all views, so a change of
 * data must also move the markers, or the next frame reads the old places back. The rest draws
 * guide lines and changes all formations at once.
 */
#include "tools/pitch_layout.h"

#include "core/log.h"
#include "engine/debug_gui.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "match/pitch/grounds.h"
#include "match/rules/defence_areas.h"
#include "serialization/data_files.h"
#include "serialization/json.h"
#include "tools/spectator.h"

using engine::Handle;
using engine::Node;
using namespace GroundDataConfig;

/// Engine places are floats; those of layouts are cut to what a match can count.
static XNumber exact(float value) { return XNumber::create_row(int64_t(value * 1024)); }
static XVector2 onPitch(const Handle<Node>& marker) {
    return {exact(marker->position().x), exact(marker->position().z)};
}
static void place(const Handle<Node>& marker, XVector2 at) { marker->setPosition({toFloat(at.x), 0, toFloat(at.y)}); }

// ---- grids ----

/// What the grids of open play and of throw-ins have in common.
template <class Grid, auto places> class GridDeploy : public IShowDeploy {
  public:
    GridDeploy(Grid& grid, const char* nothing) : grid(grid), nothing(nothing) {}
    void DrawBasePositionSnapShoot(int index) override {
        // An index outside the list clears the choice. The pointer leads into the grid's own list,
        // so edits reach the formation directly, and the list must not grow or shrink while
        // something is chosen.
        chosen = index >= 0 && size_t(index) < grid.dataList.size() ? &grid.dataList[size_t(index)] : nullptr;
    }
    void HideBasePositionSnapShoot() override { chosen = nullptr; }
    // Does nothing without a choice. readMarkers relies on this, as it calls here every frame,
    // even before a node of the grid is picked.
    void SyncPosition(int index, XVector2 pos) override { if (has(index)) (chosen->*places)[size_t(index)] = pos; }
    XVector2 GetPosition(int index) const override {
        if (has(index)) return (chosen->*places)[size_t(index)];
        XLogger::LogError(nothing);
        return {};
    }
    // With an empty grid the caller's list stays as it was.
    void UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width, XNumber height) override {
        if (!grid.dataList.empty()) grid.UpdateAllPlayerPosition(list, pos, width, height);
    }
    int widthNum() const override { return grid.widthNum; }
    int heightNum() const override { return grid.heightNum; }

  protected:
    // A negative index turns into a huge size_t, so the one comparison refuses it too.
    bool has(int index) const { return chosen && size_t(index) < (chosen->*places).size(); }
    Grid& grid;
    const char* const nothing;
    // The type comes from the grid's list, so one template serves both kinds of snapshot, which
    // differ in the member that holds the places.
    std::remove_reference_t<decltype(std::declval<Grid&>().dataList[0])>* chosen = nullptr;
};

using ShowThrowInSnapSet = GridDeploy<ThrowInSnapSet, &ThrowInShootData::positions>;

struct ShowDatumSnapSet final : GridDeploy<RuntimeSnapShootBlender, &FormationSnapShoot::positionList> {
    using GridDeploy::GridDeploy;
    /// The team's four lines, from the front to the back; with the ball's marker also those between the snapshots.
    void drawLines(XNumber groundHeight, bool isUpdateBasePoint) const {
        // Each value is an x, and its line runs across the pitch from one touchline to the other:
        // with a height of 68, from z 34 to z -34.
        const auto draw = [half = toFloat(groundHeight) / 2](std::array<XNumber, 4> lines) {
            constexpr colour colours[] = {{1, 0, 0, 1}, {1, 0, 1, 1}, {1, 0.92f, 0.016f, 1}, {0, 0, 1, 1}};
            for (size_t i = 0; i < lines.size(); ++i)
                engine::debugLine({toFloat(lines[i]), 0, half}, {toFloat(lines[i]), 0, -half}, colours[i]);
        };
        if (chosen) draw({chosen->front, chosen->middle, chosen->middleBack, chosen->back});
        if (isUpdateBasePoint) draw({grid.frontRuntime, grid.middleRuntime, grid.middleBackRuntime, grid.backRuntime});
    }
};

static std::unique_ptr<IShowDeploy> showDatum(RuntimeSnapShootBlender& grid) {
    return std::make_unique<ShowDatumSnapSet>(grid, "currentBasePositionData null");
}
static std::unique_ptr<IShowDeploy> showThrowIn(ThrowInSnapSet& grid) {
    return std::make_unique<ShowThrowInSnapSet>(grid, "currentThrowInPositionData null");
}

// ---- its life ----

void ShowGroundDeploy::created() {
    if (ModuleManager::progress > 0) setOn(false);     // the game runs
}

void ShowGroundDeploy::switchedOn() {
    // Without the marker tree there is nothing to show, so no data is loaded either.
    if (!node->child("formation")) return;
    XLogger::Log("ground config init");
    GroundDataModule files;
    files.OnGameStart();
    groundData = files.groundData;
    for (const std::string& file : XDirectory::GetFiles(std::string(ResPath::ResEditor) + "otherdata/formation/",
                                                        "*.json", SearchOption::AllDirectories))
        if (const auto text = XRawFile::loadString(file))
            groundData.formationList.push_back(XJsonUtility::FromJson<Formation>(*text, file));
    // The size that the loaded places belong to. resizeAllPointByGroundWidthAndHeight divides by
    // it and then replaces it.
    initGroundWidth = groundData.width;
    initGroundHeight = groundData.height;
    // Labels get the name of the node above them, on hidden markers too, as most views start with
    // their markers off.
    for (const Handle<engine::ShownText>& number : node->all<engine::ShownText>(engine::Inactive::see))
        if (number->node->name == "number") number->text = number->node->parent()->name;
    HideFormationPreview();
    // Has to follow HideFormationPreview, which sets the type to 0, and that is the index of a
    // real list.
    type = -1;
    updateMatchBasePoint = false;
}

// ---- what is on show ----

template <class Positions> void ShowGroundDeploy::ShowFormation(const char* group, const Positions& list) const {
    for (size_t i = 0; i < list.size(); ++i) if (const auto man = marker(group, int(i))) place(man, list[i]);
}

// Points count from 0 and nodes from 1: point 0 of "attack" is formation/attack/1.
Handle<Node> ShowGroundDeploy::marker(const char* group, int point) const {
    return node->child(formatText("formation/{0}/{1}", group, point + 1));
}

// The index must be valid. Formations are compared by address, so asking again for the one on show
// keeps its type and its grid. The tree is switched on last because HideFormationPreview switches
// it off.
void ShowGroundDeploy::ShowFormationPreview(int index) {
    Formation& wanted = groundData.formationList[size_t(index)];
    if (formation == &wanted) return;
    HideFormationPreview();
    formation = &wanted;
    type = undecided;
    node->child("formation")->setActive(true);
}

// Also ends a view of free kicks. The formation itself keeps its edits, since they were written
// into groundData as they were made.
void ShowGroundDeploy::HideFormationPreview() {
    freeKicks = nullptr;
    formation = nullptr;
    type = 0;
    currentDeploy = nullptr, otherDeploy = nullptr;
    HideBallMatchBasePoint();
    ClearBasePosition();
    node->child("formation")->setActive(false);
    for (const char* group : {"attack", "defense"}) show(group, false);
}

// The index is the number of a FormationPreviewType, so the order here must match that
// enumeration. Numbers 2 to 5 have no list because their places lie in grids; 7 gives the
// defenders' places at a goal kick. It reads the member `formation`, which the resizing below
// makes use of.
std::vector<XVector2>* ShowGroundDeploy::listOf(int kind) const {
    constexpr std::vector<XVector2> Formation::*lists[] = {&Formation::kickoffAttackPositionList,
                                                           &Formation::kickoffDefensePositionList,
                                                           nullptr,
                                                           nullptr,
                                                           nullptr,
                                                           nullptr,
                                                           &Formation::goalKickoffAttackPositionList,
                                                           &Formation::goalKickoffDefensePositionList,
                                                           &Formation::cornerKickoffAttackPositionList,
                                                           &Formation::cornerKickoffDefensePositionList,
                                                           &Formation::penaltyKickAttackPositionList,
                                                           &Formation::penaltyKickDefensePositionList};
    const bool isList = formation && kind >= 0 && size_t(kind) < std::size(lists) && lists[kind];
    return isList ? &(formation->*lists[kind]) : nullptr;
}

// Types come in pairs, the even one attacking and the odd one defending. A type of -1 does not
// count as defending, since -1 % 2 is -1.
static bool isDefending(int type) { return type % 2 == 1; }
static const char* groupOf(int type) { return isDefending(type) ? "defense" : "attack"; }

// Whatever the former type has put up is cleared before the new number is set. A type with a list
// shows its markers at once; one with a grid hides both groups until a node is picked.
void ShowGroundDeploy::SetShowFormationPreviewType(FormationPreviewType wanted) {
    if (!formation || int(wanted) == type) return;
    HideBallMatchBasePoint();
    ClearBasePosition();
    type = int(wanted);
    currentDeploy = nullptr, otherDeploy = nullptr;
    needShowDefenseArea = isDefending(type);
    const std::vector<XVector2>* const list = listOf(type);
    for (const char* group : {"attack", "defense"}) show(group, list && std::string_view(group) == groupOf(type));
    if (list) ShowFormation(groupOf(type), *list);
    else showGrid();
}

void ShowGroundDeploy::showGrid() {
    // Comparing with the first throw-in type is enough: the types behind the throw-ins have lists
    // and do not come here.
    const bool isThrowIn = type >= int(FormationPreviewType::ThrowinAttackBasePoint);
    auto attack = isThrowIn ? showThrowIn(formation->throwInAttackSnapSet) : showDatum(formation->attackDatumSnapSet);
    auto defence =
        isThrowIn ? showThrowIn(formation->throwInDefenseSnapSet) : showDatum(formation->defenseDatumSnapSet);
    // Both grids are made first, then the type decides which is edited and which is only shown.
    // The two conditions mirror each other, so each pointer is moved once.
    currentDeploy = std::move(isDefending(type) ? defence : attack);
    otherDeploy = std::move(isDefending(type) ? attack : defence);
    DrawPosition();
}

void ShowGroundDeploy::ShowOtherPositions(bool visible) {
    // Flipping the lowest bit gives the other half of the pair: 8 becomes 9, and 9 becomes 8. Grid
    // types have no list and end here, as does the view that follows the ball, which needs the
    // "defense" markers itself.
    const std::vector<XVector2>* const list = updateMatchBasePoint ? nullptr : listOf(type ^ 1);
    if (!list) return;
    show(groupOf(type ^ 1), visible);
    ShowFormation(groupOf(type ^ 1), *list);
}

// ---- the nodes of a grid, numbered row by row ----

void ShowGroundDeploy::ClearBasePosition() {
    // The list is emptied before the nodes go, and handles whose node is already gone are passed
    // over.
    for (const Handle<Node>& point : std::exchange(snapPointList, {})) if (point) engine::destroyNow(point);
}

// Places `count` nodes from the left edge, `offset` below the top edge. With `reuses`, a node is
// found by its number, so rows must come in rising order without gaps; otherwise a new node is
// added each time, whatever its number.
void ShowGroundDeploy::placeRow(float offset, int first, int count, bool reuses) {
    // The outer nodes stand on the edges, so there is one gap fewer than nodes: a width of 105 and
    // 7 nodes give steps of 17.5, from -52.5 to 52.5. The case of a single node avoids a division
    // by zero.
    const float width = toFloat(groundData.width), height = toFloat(groundData.height),
                step = count > 1 ? width / float(count - 1) : width;
    const Handle<Node> pattern = node->child("formation/snap/point");
    for (int k = 0; k < count; ++k) {
        const size_t index = size_t(first + k);
        // A new node goes to the end of the list, so when reusing, `index` must be exactly the
        // list's size here for the lookup below to find it.
        if (!reuses || index >= snapPointList.size())
            snapPointList.push_back(engine::clone(pattern, pattern->parent(), engine::Keep::local));
        const Handle<Node> point = reuses ? snapPointList[index] : snapPointList.back();
        point->name = toText(first + k + 1);
        if (const auto text = point->get<engine::ShownText>()) text->text = point->name;
        point->setPosition({-width / 2 + float(k) * step, 0.05f, height / 2 - offset});
        point->setActive(true);
    }
}

// Needs a current grid. Row 2 of a grid with 7 columns begins at index 14, and its first node is
// called 15. The name is one more than the index into the snapshots.
void ShowGroundDeploy::DrawPosition() {
    ClearBasePosition();
    const int columns = currentDeploy->widthNum(), rows = currentDeploy->heightNum();
    const float height = toFloat(groundData.height), step = rows > 1 ? height / float(rows - 1) : height;
    for (int row = 0; row < rows; ++row) placeRow(float(row) * step, row * columns, columns, true);
}

// Without a chosen snapshot each of these calls logs an error and gives a place at zero.
static std::vector<XVector2> elevenOf(const IShowDeploy& grid) {
    std::vector<XVector2> places;
    for (int i = 0; i < eleven; ++i) places.push_back(grid.GetPosition(i));
    return places;
}

// The edited grid uses the "attack" markers even if it belongs to the defence, and readMarkers
// takes them from there.
void ShowGroundDeploy::DrawBasePositionSnapShoot(int index) {
    if (!currentDeploy) return;
    currentDeploy->DrawBasePositionSnapShoot(index);
    show("attack", true);
    ShowFormation("attack", elevenOf(*currentDeploy));
}
// The other side stands in the "defense" group for comparison only: for grids these markers are
// not read back, so moving them changes no data.
void ShowGroundDeploy::DrawOtherBasePositionSnapShoot(bool visible, int index) {
    if (!otherDeploy) return;
    otherDeploy->DrawBasePositionSnapShoot(index);
    show("defense", visible);
    ShowFormation("defense", elevenOf(*otherDeploy));
}
// Dropping the choice also stops the writing back, so the hidden markers can no longer alter a
// snapshot.
void ShowGroundDeploy::HideBasePositionSnapShoot() {
    if (currentDeploy) currentDeploy->HideBasePositionSnapShoot();
    show("attack", false);
}

void ShowGroundDeploy::ShowBallMatchBasePoint() {
    if (!currentDeploy) return;
    ball()->setActive(true);
    show("defense", true);
    // The list gets its full size before the first frame hands it to the grid.
    runtimeBasePositionList.assign(eleven, XVector2());
    updateMatchBasePoint = true;
}
void ShowGroundDeploy::HideBallMatchBasePoint() {
    // Hides the group only if the ball's view had switched it on, so that a list shown in
    // "defense" is not hidden by this.
    if (updateMatchBasePoint) show("defense", false);
    ball()->setActive(false);
    updateMatchBasePoint = false;
}

// ---- every frame ----

void ShowGroundDeploy::everyFrame() {
    // Markers are read before anything below moves them. The places worked out from the ball go to
    // "defense", which is not read back for grids, so they do not end up in the snapshots.
    if (formation) readMarkers();
    // The ball is held on the pitch before its place is used: with a width of 105, x stays between
    // -52.5 and 52.5.
    if (const Handle<Node> marker = ball(); marker && marker->activeInTree()) {
        const float x = toFloat(groundData.width) / 2, z = toFloat(groundData.height) / 2;
        const vec3 at = marker->position();
        marker->setPosition({std::clamp(at.x, -x, x), at.y, std::clamp(at.z, -z, z)});
    }
    if (updateMatchBasePoint && currentDeploy) {
        const XVector2 at = onPitch(ball());
        currentDeploy->UpdateAllPlayerPosition(runtimeBasePositionList, at.x0z(), groundData.width, groundData.height);
        ShowFormation("defense", runtimeBasePositionList);
    }
    drawLines();
}

/// Whoever has moved a marker has changed the layout.
void ShowGroundDeploy::readMarkers() {
    // A list is read from the group of its own side, a grid from "attack". A list entry without a
    // marker keeps its value. Places are cut to what a match can count on the way back.
    if (std::vector<XVector2>* const list = listOf(type)) {
        for (size_t i = 0; i < list->size(); ++i)
            if (const auto man = marker(groupOf(type), int(i))) (*list)[i] = onPitch(man);
    } else if (currentDeploy) {
        for (int i = 0; i < eleven; ++i) currentDeploy->SyncPosition(i, onPitch(marker("attack", i)));
    }
}

// ---- lines ----

void ShowGroundDeploy::drawLines() const {
    // Throw-in grids have no team lines, and the cast gives null for them as well as for no grid
    // at all.
    if (const auto* const datum = dynamic_cast<const ShowDatumSnapSet*>(currentDeploy.get()))
        datum->drawLines(groundData.height, updateMatchBasePoint);
    drawFreeKickLines();
    DrawDefenseArea();
}

// The top edge gets a node for each entry along the pitch, the left edge one for each entry across
// it. Null ends the view of the lines but leaves nodes and ball as they are.
void ShowGroundDeploy::DrawFreeKickPlayerLineData(const FreeKicks* blender, int horizontalIdx, int verticalIdx) {
    freeKicks = blender;
    alongPitch.reset(), acrossPitch.reset();
    if (!blender) return;
    node->child("formation")->setActive(true);
    ball()->setActive(true);
    ClearBasePosition();
    const int columns = int(blender->horizontalDataList.size()), rows = int(blender->verticalDataList.size());
    placeRow(0, 0, columns, true);
    // Begins at 1 because the corner already has its node from the top edge. With 3 rows and a
    // height of 68 the offsets are 34 and 68. The numbers repeat those of the top edge, so reusing
    // would move its nodes away. With one row the loop does not run, and nothing is divided by
    // zero.
    for (int i = 1; i < rows; ++i) placeRow(float(i) * toFloat(groundData.height) / float(rows - 1), i, 1, false);
    // An index out of range leaves the choice empty. If both stay empty, drawFreeKickLines follows
    // the ball.
    const auto choose = [](const auto& list, int index, auto& into) {
        if (index >= 0 && size_t(index) < list.size()) into = list[size_t(index)];
    };
    choose(blender->horizontalDataList, horizontalIdx, alongPitch);
    choose(blender->verticalDataList, verticalIdx, acrossPitch);
}

void ShowGroundDeploy::drawFreeKickLines() const {
    if (!freeKicks) return;
    auto along = alongPitch;
    auto across = acrossPitch;
    // The ball decides only if neither direction is chosen. With one chosen, that one alone is
    // drawn. The choice is kept in copies, so the next frame asks again for the ball's new place.
    if (!along && !across) {
        const XVector2 at = onPitch(ball());
        across = freeKicks->getKickLineVerticalData(at.y, groundData.height, TeamPosition::Left);
        along = freeKicks->getKickLineHorizontalData(at.x, groundData.width, TeamPosition::Left);
    }
    const float x = toFloat(groundData.width) / 2, z = toFloat(groundData.height) / 2, y = 0.1f;
    constexpr colour red{1, 0, 0, 1}, magenta{1, 0, 1, 1}, blue{0, 0, 1, 1};
    // Six colours for the six lines along the pitch; the five across it use the first five.
    const colour colours[] = {blue, magenta, red, red * 1.2f, magenta * 1.2f, blue * 1.2f};
    if (across) {
        const XNumber rows[] = {across->rRow, across->rmRow, across->mRow, across->lmRow, across->lRow};
        for (size_t i = 0; i < std::size(rows); ++i)
            engine::debugLine({x, y, toFloat(rows[i])}, {-x, y, toFloat(rows[i])}, colours[i]);
    }
    if (along) {
        const XNumber lines[] = {along->gkLine, along->bLine, along->bmLine, along->mline, along->fmLine, along->fline};
        for (size_t i = 0; i < std::size(lines); ++i)
            engine::debugLine({toFloat(lines[i]), y, z}, {toFloat(lines[i]), y, -z}, colours[i]);
    }
}

/// The goal areas and the penalty areas.
void ShowGroundDeploy::DrawDoorArea() const {
    const DoorData& door = groundData.door;
    // The same drawing serves both areas, each given as its size across the pitch and its depth.
    for (const auto& [across, length] :
         {std::pair(door.width, door.length), {door.penaltyArea.width, door.penaltyArea.length}})
        for (const int side : {-1, 1}) {
            // The depth is measured from the goal line inwards. On the left with a width of 105
            // and a depth of 16.5 the line is at -52.5 and the front at -36; on the right both
            // signs are turned.
            const float line = float(side) * toFloat(groundData.width) / 2,
                        front = line - float(side) * toFloat(length), z = toFloat(across) / 2;
            for (const float edge : {z, -z}) engine::debugLine({line, 0, edge}, {front, 0, edge});
            engine::debugLine({front, 0, z}, {front, 0, -z});
        }
}

// The index counts from 0, so the first entry belongs to marker 1. Anything outside the eleven
// counts as AllPosition.
FormationSide ShowGroundDeploy::formationPointIndexToSide(int index) {
    using enum FormationSide;
    constexpr FormationSide sides[] = {AllPosition,   RightPosition,  RightPosition,  LeftPosition,
                                       LeftPosition,  RightPosition,  MiddlePosition, LeftPosition,
                                       RightPosition, MiddlePosition, LeftPosition};
    return index >= 0 && size_t(index) < std::size(sides) ? sides[index] : AllPosition;
}

static void draw(const std::optional<RectangleSimple>& area, colour tint) {
    if (!area) return;
    const vec3 corners[] = {{toFloat(area->xmin), 0.1f, toFloat(area->ymin)},
                            {toFloat(area->xmax), 0.1f, toFloat(area->ymin)},
                            {toFloat(area->xmax), 0.1f, toFloat(area->ymax)},
                            {toFloat(area->xmin), 0.1f, toFloat(area->ymax)}};
    // The remainder leads from corner 3 back to corner 0 and closes the outline.
    for (size_t i = 0; i < 4; ++i) engine::debugLine(corners[i], corners[(i + 1) % 4], tint);
}

/// What each defender guards. The half is that of the goalkeeper.
void ShowGroundDeploy::DrawDefenseArea() const {
    if (!needShowDefenseArea || !formation) return;
    // The defenders stand in "defense" if they come from a list or follow the ball. While a grid
    // is edited, they are in "attack", as that group shows the current grid.
    const char* const group = updateMatchBasePoint || listOf(type) ? "defense" : "attack";
    // An x of exactly 0 counts as the left half.
    const TeamPosition half = marker(group, 0)->position().x > 0 ? TeamPosition::Right : TeamPosition::Left;
    const XNumber goalX = half == TeamPosition::Right ? groundData.width / 2 : -groundData.width / 2;
    const XVector2 at = onPitch(ball());
    for (int i = 0; i < eleven; ++i) {
        // None stands for every player; any other value lets only the marker of the same index
        // through.
        if (showDefenseAreaPlayerFormationPosition != FormationPoint::None &&
            int(showDefenseAreaPlayerFormationPosition) != i)
            continue;
        const Handle<Node> man = marker(group, i);
        // Hidden markers keep their old places, so drawing for them would show areas that belong
        // to another view.
        if (!man->activeInTree()) continue;
        const GuardedPlace guarded{.place = onPitch(man), .position = half, .side = formationPointIndexToSide(i)};
        const colour tint = man == selected ? colour{0, 0, 1, 1} : colour::white();
        const auto isWanted = [this](EDefenseAreaType area) {
            return showDefenseAreaType == area || showDefenseAreaType == EDefenseAreaType::All;
        };
        if (isWanted(EDefenseAreaType::ActiveArea)) draw(guarded.active().area, tint);
        if (isWanted(EDefenseAreaType::TriggeringArea)) draw(guarded.triggering(at, goalX).area, tint);
        if (isWanted(EDefenseAreaType::DispenseArea)) draw(guarded.dispense(at, goalX).area, tint);
    }
}

// ---- for all formations ----

void ShowGroundDeploy::ClearData() {
    // The assignment goes through the base type, so only the members of Part_Region are reset;
    // what groundData adds to them stays.
    static_cast<Part_Region&>(groundData) = {};
    XLogger::LogError("清理成功!");
}

void ShowGroundDeploy::resizeAllPointByGroundWidthAndHeight() {
    if (!needShowResizeAllPointButton()) return;
    // From 100 to 110 metres the factor is 1.1, and a place at x 50 moves to 55. The new size then
    // becomes the base, so a second call without another change would multiply by 1.
    const XNumber x = groundData.width / initGroundWidth, y = groundData.height / initGroundHeight;
    initGroundWidth = groundData.width;
    initGroundHeight = groundData.height;
    const auto resize = [&](auto& places) { for (XVector2& one : places) one = {one.x * x, one.y * y}; };
    // listOf looks at the member `formation`, so the loop puts each one there in turn. The one on
    // show must be put back before anything is drawn again.
    Formation* const shown = formation;
    for (Formation& each : groundData.formationList) {
        formation = &each;
        // Runs over all types; those kept in grids give no list here and are treated below.
        for (int kind = 0; kind <= int(FormationPreviewType::PenaltyKickDefence); ++kind)
            if (std::vector<XVector2>* const list = listOf(kind)) resize(*list);
        for (auto* const grid : {&each.attackDatumSnapSet, &each.defenseDatumSnapSet})
            for (auto& snap : grid->dataList) resize(snap.positionList);
        for (auto* const grid : {&each.throwInAttackSnapSet, &each.throwInDefenseSnapSet})
            for (auto& snap : grid->dataList) resize(snap.positions);
    }
    formation = shown;
    for (FreeKicks* const kicks :
         {&groundData.freekickPlayerLineDataBlenderAtt, &groundData.freekickPlayerLineDataBlenderDef}) {
        // Lines along the pitch are x values and take the factor of the width; the rows further
        // down take that of the height.
        for (auto& row : kicks->horizontalDataList)
            for (XNumber* const line : {&row.gkLine, &row.bLine, &row.bmLine, &row.mline, &row.fmLine, &row.fline})
                *line *= x;
        for (auto& row : kicks->verticalDataList)
            for (XNumber* const line : {&row.rRow, &row.rmRow, &row.mRow, &row.lmRow, &row.lRow}) *line *= y;
    }
    // The nodes of the grid stand at fractions of the pitch size, so they are placed anew.
    if (formation && currentDeploy) DrawPosition();
    showAgain();
}

// Must follow a change to the data behind the markers. For a list it moves them to the new places,
// as readMarkers would otherwise write the old ones back in the next frame; for a grid it drops
// the chosen snapshot, which ends the writing back.
void ShowGroundDeploy::showAgain() {
    if (const auto* const list = listOf(type)) ShowFormation(groupOf(type), *list);
    else if (currentDeploy) HideBasePositionSnapShoot();
}

void ShowGroundDeploy::ChangeAllFormation2Point(int index, int p1, int p2) {
    // An index outside the list throws std::out_of_range, a negative one too, since it turns into
    // a huge number.
    groundData.formationList.at(size_t(index)).ChangePoint(p1, p2);
    showAgain();
}

static constexpr std::pair<const char*, XNumber FormationSnapShoot::*> teamLines[] = {
    {"front", &FormationSnapShoot::front},
    {"middle", &FormationSnapShoot::middle},
    {"middleBack", &FormationSnapShoot::middleBack},
    {"back", &FormationSnapShoot::back}};
// The division comes first: 5 / 2 is 2, times 7 is 14, so the middle row has the indices 14 to 20.
static constexpr int columns = 7, rows = 5, middleRow = rows / 2 * columns;

/// Calls `visit` with each grid of open play that has the usual size, and how it is called.
template <class Formations, class Visit> static void eachGrid(Formations& formations, const char* title, Visit visit) {
    // Both template parameters matter: a const list of formations gives `visit` const snapshots, a
    // changeable one lets it edit them.
    for (auto& formation : formations) {
        XLogger::LogFormat(title, formation.id);
        for (const bool isAttack : {true, false}) {
            auto& grid = isAttack ? formation.attackDatumSnapSet : formation.defenseDatumSnapSet;
            const char* const name = isAttack ? "进攻基准点" : "防守基准点";
            if (grid.widthNum == columns && grid.heightNum == rows) visit(formation.id, isAttack, name, grid.dataList);
            else
                XLogger::LogFormat(
                    " ---> 不支持阵型【<color=red>{0}</color>】的<color=red>{1}</color>, widthNum: "
                    "<color=red>{2}</color>, heightNum: <color=red>{3}</color>",
                    formation.id, name, grid.widthNum, grid.heightNum);
        }
    }
}

// Copies the four team lines of the middle row to the other rows, column by column, so that they
// depend only on how far along the pitch a node is.
void ShowGroundDeploy::unifyADRLines() {
    eachGrid(groundData.formationList, "================ 统一攻防参考线X值【<color=red>{0}</color>】================",
             [](int id, bool, const char* name, std::vector<FormationSnapShoot>& snaps) {
        for (int j = 0; j < int(snaps.size()); ++j) {
            // Snapshot 9 is in column 2, so its model is 14 + 2 = 16; the log calls them 10 and
            // 17.
            const int source = middleRow + j % columns;
            if (j / columns == rows / 2 || source >= int(snaps.size())) continue;
            bool differs = false;
            // The comparison has to come before the copy in the same step, as afterwards both are
            // equal. All four lines are gone through, even if the first already differs.
            for (const auto& [line, x] : teamLines)
                differs |= snaps[size_t(j)].*x != snaps[size_t(source)].*x,
                    snaps[size_t(j)].*x = snaps[size_t(source)].*x;
            if (differs)
                XLogger::LogFormat(
                    " ---> 修改阵型【<color=red>{0}</color>】的<color=red>{1}</color>, 被修改索引: "
                    "<color=red>{2}</color>, 参考索引: <color=red>{3}</color>",
                    id, name, j + 1, source + 1);
        }
    });
}

// Changes nothing. It reports where a team line falls back from one node to the next along the
// middle row; equal values pass.
void ShowGroundDeploy::printADNoneMonotoneRPoints() const {
    eachGrid(groundData.formationList, "================ 打印攻防不单调参考点【<color=red>{0}</color>】================",
             [](int id, bool isAttack, const char* name, const std::vector<FormationSnapShoot>& snaps) {
        // Stops one before the end of the row, since each node is compared with the next: 14 with
        // 15, and last 19 with 20. The second condition guards lists that are shorter than their
        // grid says.
        for (int k = middleRow; k < middleRow + columns - 1 && k + 1 < int(snaps.size()); ++k)
            for (const auto& [line, x] : teamLines)
                if (snaps[size_t(k)].*x > snaps[size_t(k) + 1].*x)
                    XLogger::LogFormat(
                        " ---> {0}【<color=red>{1}</color>】的<color=red>{2}</color>, 不单调点索引: "
                        "<color=red>{3}</color>, 参考索引: <color=red>{4}</color>, 值：<color=red>{5}</color>",
                        isAttack ? "修改阵型" : "阵型", id, name, k + 1, k + 2, line);
    });
}
