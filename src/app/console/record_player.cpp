/*
 * Replays a recorded match under a slider and lets a camera be placed by hand while time rests.
 * Opening a record reads its span and sends the game off to watch it; the late update then notices
 * the new match and ties its clock to the slider. In the other direction, moving the slider sets
 * the replay time and runs a single picture, which leaves the game paused. The two key moments,
 * the chosen focus and the pause live in the shared flight data. The match is looked up afresh
 * through the battle state, because it can change or vanish while the window stays open.
 */
#include "app/console/record_player.h"

#include "app/battle_state.h"
#include "app/frames/record_file.h"
#include "app/game_manager.h"
#include "core/date_text.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/ui_pointer.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/replay/snapshots.h"
#include "serialization/data_files.h"
#include "ui/framework/windows.h"
#include "ui/widgets/inspector_cells.h"
#include "ui/windows/notices.h"

using engine::Handle;

// Made at the start, so it is not null before the window first opens. Opening puts a new object in
// its place, and whoever holds the old pointer keeps the old flight.
std::shared_ptr<FreeFlight> RecordPlayerWindow::data = std::make_shared<FreeFlight>();

// ---- times ----

static XNumber part(XNumber from, XNumber to, XNumber share) { return from + (to - from) * share; }
// Two equal ends would divide by zero, so they give the start. Values outside are clamped: from 10
// to 30, 15 gives 0.25 and 50 gives 1.
static XNumber shareOf(XNumber from, XNumber to, XNumber value) {
    return from == to ? XNumber() : std::clamp((value - from) / (to - from), XNumber(), XNumber(1));
}

// Three straight stretches meet at the key moments; both at zero means that none are set. With
// begin 0, a 20, b 60 and end 100, place 0.15 is time 10, 0.5 is 40 and 0.85 is 80.
XNumber RecordTimes::at(XNumber place) const {
    if (a == 0 && b == 0) return end * place;
    if (place <= placeOfA) return part(begin, a, place / placeOfA);
    if (place >= placeOfB) return part(b, end, (place - placeOfB) / (1 - placeOfB));
    return part(a, b, (place - placeOfA) / (placeOfB - placeOfA));
}
// The way back, with the same stretches: in that example time 40 gives 0.5 again. A time beyond
// the record stays at the slider's end.
XNumber RecordTimes::placeOf(XNumber time) const {
    if (a == 0 && b == 0) return shareOf(begin, end, time);
    if (time <= a) return placeOfA * shareOf(begin, a, time);
    if (time >= b) return part(placeOfB, 1, shareOf(b, end, time));
    return part(placeOfA, placeOfB, shareOf(a, b, time));
}

// ---- the window ----

static GameMatch* match() {
    // No check of the game's state here: a match counts as long as the battle state still hands it
    // over.
    const std::any param = GameBattleState::windowParam();
    const auto* const shown = std::any_cast<MatchShown>(&param);
    return shown ? shown->match : nullptr;
}
static Handle<engine::Camera> eye() {
    const std::any param = GameBattleState::windowParam();
    const auto* const shown = std::any_cast<MatchShown>(&param);
    return shown && shown->camera ? shown->camera->camera : Handle<engine::Camera>();
}

// Hiding does not close the window, so matches go on keeping what was seen. That makes a record
// begun before the window is shown again usable in it.
void RecordPlayerWindow::showOrHide() {
    auto* const open = dynamic_cast<RecordPlayerWindow*>(UIManager::Singleton().getOpendWindow(path));
    if (open)
        open->show(!open->isShown);
    else
        UIManager::Singleton().open(path);
}
void RecordPlayerWindow::show(bool wanted) {
    isShown = wanted;
    UIWindow::showOrHide(wanted);
    // Records may have been added while it was hidden.
    if (wanted) listRecords();
}

void RecordPlayerWindow::makeRoomForRecords() {
    constexpr int packedMegabytes = 128, megabytes = 256;
    XCacheBuffer::setCapacity(packedMegabytes, megabytes);
}

void RecordPlayerWindow::onOpened() {
    // Replaced before the listeners below are set up, so a new session starts without the key
    // points of the last.
    data = std::make_shared<FreeFlight>();
    GameManager::Singleton().recordSnapData = true;
    makeRoomForRecords();
    listRecords();
    // Time runs at first, so the pause button is the one to show; stopTime swaps the two from then
    // on.
    node(playButton)->setActive(false);

    onClick(exit, [this] {
        closeSelf();
        GameManager::Singleton().changeState(GameStateEnum::Main);
    });
    onClick(screenshot, [this] { takePicture(); });
    onClick(playRecord, [this] { openRecord(); });
    onClick(playButton, [this] { play(); });
    onClick(pauseButton, [this] { pause(); });
    onClick(saveA, [this] { keep(data->pointA, RecordTimes::placeOfA); });
    onClick(saveB, [this] { keep(data->pointB, RecordTimes::placeOfB); });
    onClick(toA, [this] { goTo(RecordTimes::placeOfA); });
    onClick(toB, [this] { goTo(RecordTimes::placeOfB); });
    onClick(playAB, [this] { loop(); });
    // The switches of a group have consecutive part numbers, so `first + i` finds them: focus
    // takes 4 to 6, players 7 to 28. The one that goes off signals as well and is ignored. The
    // step redraws the picture, which would otherwise stay the same while time rests.
    const auto choose = [this](int first, int count, auto&& chosen) {
        for (int i = 0; i < count; ++i)
            listen(component<engine::Switch>(first + i)->changed, [=, this](bool isOn) {
                if (isOn) chosen(i), step();
            });
    };
    // The switch's index becomes the type, so their order in the window has to match the enum.
    choose(focus, 3, [](int type) { data->type = FreeFlight::Type(type); });
    choose(players, 22, [](int man) { data->playerIdx = man; });
    // The slider can go backwards too, so curIdx returns to 0 along with the new time. Without a
    // match, just the label changes.
    listen(component<engine::Slider>(slider)->changed, [this](float place) {
        const XNumber time = times().at(XNumber(place));
        component<engine::Label>(now)->text = toText(time);
        if (GameMatch* const watched = match()) watched->replayCurrentTime = time, watched->snapManager->curIdx = 0;
        step();
    });
    listen(component<engine::TextField>(rate)->ended, [](const std::string& text) {
        if (const auto typed = parseNumber(text))
            XTimeManager::Singleton().setWorldTimeScale(float(*typed));
        else
            XLogger::LogErrorFormat("{0} is no speed", text);
    });
}

// The pause holds for the whole world and would outlast the window. The clock is let go because
// its callback holds `this`.
void RecordPlayerWindow::onClose() {
    GameManager::Singleton().recordSnapData = false;
    XTimeManager::Singleton().setPause(false);
    clock = {};
}

void RecordPlayerWindow::listRecords() {
    XFile::autoCreateDirectory(ResPath::Records);
    std::vector<engine::ChoiceOption> names;
    const XFileSearch records{.dir = ResPath::Records, .pattern = "*.rep"};
    // Inserting at the front turns the order of the files around, so the last one found is listed
    // first and is the one chosen below.
    for (const std::string& file : XFile::getFiles(std::span(&records, 1)))
        names.insert(names.begin(), {XFileInfo(file).noExtName, {}});
    // A hint takes the row, so that choosing index 0 below has something to point at.
    if (names.empty()) names.push_back({"请先跑正常比赛录制record", {}});
    const auto box = component<engine::ChoiceBox>(list);
    box->options = names;
    box->setQuietly(0);
}

void RecordPlayerWindow::openRecord() {
    const auto box = component<engine::ChoiceBox>(list);
    const std::string name = box->options()[size_t(box->chosen())].text;
    const auto record = readRecordFile(ResPath::Records + name + ".rep");
    if (!record) return;
    // front() and back() below need at least one snapshot.
    if (record->snapDatas.empty()) {
        UIManager::Singleton().open(Notice::one,
                                    NoticeParam{.content = "只有呼出过本窗口的情况下录制的record才有效哦"});
        return;
    }
    begin = record->snapDatas.front().realTime;
    end = record->snapDatas.back().realTime;
    // With the key moments at the same shares as their places, the slider runs evenly at first: a
    // record from 0 to 100 gets 30 and 70.
    data->pointA.time = part(begin, end, RecordTimes::placeOfA);
    data->pointB.time = part(begin, end, RecordTimes::placeOfB);
    component<engine::Label>(total)->text = toText(end);
    GameManager& game = GameManager::Singleton();
    // watchRecord takes no argument, so the name must be set before it is called.
    game.recordName = name;
    game.changeStateNoLoading(GameStateEnum::Empty);
    game.watchRecord();
}

// ---- going through it ----

void RecordPlayerWindow::onLateUpdate() {
    GameMatch* const watched = match();
    // `heard` is compared but not read through, as its match may be gone already. On a change the
    // old clock is dropped before the new match's is taken, and time is set running, so a pause
    // does not carry over.
    if (heard != watched) {
        if (!watched && isRecorded) listRecords();     // with the one that has just ended
        isRecorded = watched && !watched->room->isPlayBack();
        heard = watched;
        clock = {};
        stopTime(false);
        // The slider is moved quietly: a signal would reach the listener from onOpened, which
        // writes the time back and pauses.
        if (watched)
            clock = watched->ReplyTimeHook.add([this](XNumber time) {
                component<engine::Label>(now)->text = toText(time);
                component<engine::Slider>(slider)->setQuietly(float(times().placeOf(time)));
            });
    }
    if (watched) moveCamera();
}

/// For everything that moves, not for the match alone: somebody composes a picture.
void RecordPlayerWindow::stopTime(bool stopped) {
    // The world's pause, the flight's flag and the two buttons are changed together here, so that
    // they cannot disagree.
    XTimeManager::Singleton().setPause(stopped);
    data->pause = stopped;
    node(playButton)->setActive(stopped), node(pauseButton)->setActive(!stopped);
}
// The end is put back to that of the record, because loop() may have left an earlier one.
void RecordPlayerWindow::play() {
    stopTime(false);
    if (GameMatch* const watched = match()) watched->replayNeedSkip = false, watched->replayEndTime = end;
}
void RecordPlayerWindow::pause() {
    stopTime(true);
    if (GameMatch* const watched = match()) watched->replayEndTime = end;
}
// An update needs running time, so the pause is lifted for one picture and set again. Choosing a
// focus or moving the slider therefore ends in a pause, even during play.
void RecordPlayerWindow::step() {
    if (!match()) return;
    constexpr float picture = 0.033f;
    stopTime(false);
    GameBattleState::Instance->nextUpdate(picture);
    pause();
}
void RecordPlayerWindow::loop() {
    // Moving the slider steps and so pauses, which is why play() comes after it. play() in turn
    // resets the end time, so the end at B is set last.
    goTo(RecordTimes::placeOfA);
    play();
    GameMatch* const watched = match();
    if (!watched) return;
    watched->replayNeedStop = true;
    // Runs a little past B, but not past the record's last snapshot.
    watched->replayEndTime = std::min(data->pointB.time + SyncSetting::ms333, end);
    // Captures nothing and looks the window up again, since it may have been closed before the end
    // is reached.
    watched->replayEndCallback = [] {
        if (auto* const open = UIManager::Singleton().getOpendWindow(path))
            static_cast<RecordPlayerWindow*>(open)->loop();
    };
}

/// Where the camera stands now, and when. The second moment never comes before the first.
void RecordPlayerWindow::keep(FreeFlight::Point& point, XNumber place) {
    const GameMatch* const watched = match();
    const Handle<engine::Camera> camera = eye();
    if (!watched || !camera) return;
    const engine::Node& node = *camera->node;
    vec3 middle;
    if (data->type == FreeFlight::Ball) middle = toFloat(watched->ball->position);
    // There are switches for 22 men, but the list may hold fewer.
    if (data->type == FreeFlight::Man && size_t(data->playerIdx) < watched->playerList.size())
        middle = toFloat(watched->playerList[size_t(data->playerIdx)]->position());
    // Read before anything is stored: `point` is one of the key points that times() uses, so the
    // slider's scale changes with it.
    point.time = times().at(XNumber(component<engine::Slider>(slider)->get()));
    point.offset = node.position() - middle;
    // What remains after a look straight at the middle: a camera that already looks there, without
    // roll, keeps no angles.
    const vec3 aside = (quat::look(-point.offset).inverse() * node.rotation()).euler();
    point.rotation = {aside.y, aside.z, aside.x};
    point.worldPos = node.position(), point.worldRoa = node.rotation(), point.field = camera->lens.fov;
    // The moment just kept wins and the other gives way. In a record from 0 to 100, A kept at 80
    // with B at 70 moves B to 90; B kept at 20 with A at 30 moves A to 10.
    if (data->pointB.time < data->pointA.time) {
        if (&point == &data->pointA)
            data->pointB.time = part(point.time, end, XNumber::half);
        else
            data->pointA.time = part(begin, point.time, XNumber::half);
    }
    // The kept time now lies at 0.3 or 0.7, so the slider has to follow it there.
    goTo(place);
}

/// While it rests, a finger turns the camera; with the space bar held it moves it. The wheel brings things closer.
void RecordPlayerWindow::moveCamera() {
    const Handle<engine::Camera> camera = eye();
    if (!camera || !data->pause) return;
    // A smaller field of view shows things larger; the limits keep it from reaching zero or
    // turning over.
    camera->lens.fov = std::clamp(camera->lens.fov - engine::input::wheel(), 1.0f, 120.0f);
    const auto& fingers = engine::input::fingers();
    const bool isOnPitch = fingers.size() == 1 && !engine::ui::isTouched(node());
    // Stores this frame's place and hands back the last one. At the first touch there is no last
    // one, so the camera does not jump; a second finger or a touch on the window starts afresh.
    const std::optional<vec2> last =
        std::exchange(finger, isOnPitch ? std::optional(fingers.front().at) : std::nullopt);
    if (!last || !finger) return;
    const vec2 way = (*finger - *last) / 10;
    engine::Node& node = *camera->node;
    static const auto space = engine::input::keyNamed("space");
    // Moving goes against the finger, so the scene seems to be dragged along. Turning goes
    // sideways about the world's upright and up or down about the camera's own right, which adds
    // no roll.
    if (space && engine::input::held(*space))
        node.setPosition(node.position() - node.right() * way.x - node.up() * way.y);
    else
        node.setRotation(quat::turn(vecUp, way.x) * quat::turn(node.right(), -way.y) * node.rotation());
}

/// Without windows, and as fine as the card can draw it.
void RecordPlayerWindow::takePicture() {
    const Handle<engine::Camera> camera = eye();
    engine::Painter* const painter = engine::Engine::current()->painter();
    if (!camera || !painter) return;
    constexpr int most = 8192;
    const engine::Screen& screen = engine::screen();
    // A whole multiple of the screen, with the longer side kept to 8192 where possible: 1920x1080
    // gives 8192 / 1920 = 4, thus 7680x4320. Small screens stop at ten times, and a screen wider
    // than the limit still gets 1, not 0.
    const int finer = std::clamp(most / std::max(screen.width, screen.height), 1, 10);
    const auto target = engine::takeTarget(screen.width * finer, screen.height * finer);
    camera->renderNow(target);
    const std::string file = ResPath::ResRoot01 + "../ScreenShots/screen_" + dateText("yyyy-MM-dd-HH-mm-ss") + ".png";
    // The folder has to exist before the file is written.
    XFile::autoCreateDirectory(file);
    XFile::WriteAllText(file, engine::encodePng(painter->read(target.get())));
}

void registerRecordPlayer() { registerWindow<RecordPlayerWindow>(RecordPlayerWindow::path); }
