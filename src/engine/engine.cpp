#include "engine/engine.h"

#include <chrono>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/animation.h"
#include "engine/debug_gui.h"
#include "engine/extensions.h"
#include "engine/input.h"
#include "engine/life.h"
#include "engine/particles.h"
#include "engine/scene_helpers.h"
#include "engine/sound.h"
#include "engine/ui_scroll.h"
#include "engine/video.h"

namespace engine {
namespace {

Engine* running = nullptr;
std::string currentScene;
std::vector<std::string> justLoaded;
struct DebugLine { Line line; double until; };
std::vector<DebugLine> debugLines;

}  // namespace

Event<const std::string&> sceneLoaded;
const std::string& sceneName() { return currentScene; }
Engine* Engine::current() { return running; }

Engine::Engine(Options given, Backends opened) : options(given), backends(std::move(opened)), lastReal(Clock::real()) {
    if (running) throw std::logic_error("there is one engine at a time");
    running = this;
    frameClock = {};
    input::reset();
    app() = {};
    app().mode = options.mode;
    screen() = {};
    screen().width = options.width;
    screen().height = options.height;
    if (backends.window) screen().dpi = backends.window->dpi();
    registerEngineTypes();
    startSounds(backends.sound.get());
    if (const Asset<TextAsset> layers = load<TextAsset>("layers"))
        runGuarded("layers.json", [&] { nameLayers(nlohmann::json::parse(layers->text).get<std::vector<std::string>>()); });
    frameRoutines().describeOwner = [](RoutineOwner owner) -> std::string {
        for (Handle<Component> one : everywhere<Component>(Inactive::see))
            if (static_cast<RoutineOwner>(one.id()) == owner) return one->node->path();
        return "an object that has ended";
    };
}

Engine::~Engine() {
    app().quitting();
    Life::endAll();
    tween::clear();
    ui::clear();
    endSounds();
    frameRoutines().stopAll();
    debugLines.clear();
    justLoaded.clear();
    currentScene.clear();
    sceneLook() = {};
    running = nullptr;
}

void Engine::run() {
    while (frame()) {
        const int rate = options.fps ? options.fps : screen().frameRate;
        if (options.mode == Mode::offscreen || options.step > 0 || rate <= 0) continue;
        const double rest = lastReal + 1.0 / rate - Clock::real();
        if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    }
}

bool Engine::frame() {
    // The clock, and what the last frame has loaded.
    const double real = Clock::real();
    const double step = options.step > 0 ? options.step : options.mode == Mode::offscreen ? 1.0 / 60 : real - lastReal;
    lastReal = real;
    frameClock.advance(step);
    for (const std::string& scene : std::exchange(justLoaded, {})) sceneLoaded(scene);

    if (backends.window) takeWindowEvents();
    if (app().paused) {                                // minimised: nobody sees it, and nothing moves
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return !app().isQuitting();
    }
    if (options.mode != Mode::headless) {
        input::beginFrame();
        ui::takeInput();
    }

    Life::startPass();
    for (fixedRest += frameClock.delta; fixedRest >= frameClock.fixedDelta; fixedRest -= frameClock.fixedDelta) Life::run(onFixedStep);
    frameRoutines().onFrame();
    Life::startPass();
    Life::run(onEveryFrame);
    tween::advance(frameClock.delta, frameClock.unscaledDelta);
    ClipPlayer::advanceAll();
    Particles::advanceAll();
    ScrollView::advanceAll(frameClock.unscaledDelta);
    Life::run(onLateFrame);
    advanceSounds(frameClock.unscaledDelta);
    fitSheets();
    if (backends.painter) draw();
    frameRoutines().onEndOfFrame();
    Life::bury(frameClock.now);
    return !app().isQuitting();
}

void Engine::takeWindowEvents() {
    events = backends.window->poll();
    for (const InputEvent& event : events) {
        switch (event.kind) {
            case InputEvent::quit: app().quit(); break;
            case InputEvent::minimised: case InputEvent::restored: {
                const bool paused = event.kind == InputEvent::minimised;
                if (app().paused == paused) break;
                app().paused = paused;
                holdSounds(paused);
                app().pauseChanged(paused);
                Life::paused(paused);
                break;
            }
            case InputEvent::resized: break;           // its size is read below
            case InputEvent::fingerUp: case InputEvent::keyUp: case InputEvent::padUp:         // where it went down does
                input::inject(event);                                                          // not matter any more
                break;
            default: if (!backends.gui || !backends.gui->wantsInput()) input::inject(event);
        }
    }
    if (screen().fullScreen != fillsScreen) backends.window->setFullScreen(fillsScreen = screen().fullScreen);
    const vec2 size = backends.window->size();
    if (toInt(size.x) == screen().width && toInt(size.y) == screen().height) return;
    screen().width = toInt(size.x);
    screen().height = toInt(size.y);
    screen().dpi = backends.window->dpi();
    screen().resized();
}

/// Overlay sheets: seen from straight ahead, a pixel a unit. Where no camera has drawn, they stand before black.
static void drawOverlays(Painter& painter, bool isEmpty) {
    Stage stage;
    showSheets(stage, SheetMode::overlay);
    if (stage.items.empty() && !isEmpty) return;
    constexpr float depth = 1e4f;                      // turning windows come forward
    View view;
    view.size = {float(screen().width), float(screen().height)};
    view.ortho = true;
    view.halfHeight = view.size.y / 2;
    view.position = {view.size.x / 2, view.size.y / 2, -depth};
    view.far = 2 * depth;
    view.clear = isEmpty ? Clear::colour : Clear::depth;
    view.colour = Colour::black();
    painter.draw(view, stage);
}

void Engine::draw() {
    Stage stage;
    setStage(stage);
    for (const DebugLine& one : debugLines) stage.lines.push_back(one.line);
    std::erase_if(debugLines, [](const DebugLine& one) { return one.until <= frameClock.now; });

    struct Eye { Handle<Camera> camera; View view; };
    std::vector<Eye> eyes;
    for (Handle<Camera> camera : everywhere<Camera>(Inactive::skip))
        if (camera->active()) eyes.push_back({camera, camera->view()});
    // Those that draw into a target come first: the others may show their pictures.
    std::ranges::stable_sort(eyes, {}, [](const Eye& eye) { return std::pair(!eye.view.target, eye.view.order); });

    // Whoever clears the whole screen hides what others have drawn there before.
    const auto covers = [](const Eye& eye) {
        const View& view = eye.view;
        return !view.target && view.area == Area{} && (view.clear == Clear::sky || view.clear == Clear::colour);
    };
    const auto last = std::find_if(eyes.rbegin(), eyes.rend(), covers);
    if (last != eyes.rend())
        eyes.erase(std::ranges::find_if(eyes, [](const Eye& eye) { return !eye.view.target; }), last.base() - 1);

    Painter& painter = *backends.painter;
    painter.begin(screen().width, screen().height);
    for (const Eye& eye : eyes) {
        painter.draw(eye.view, stage);
        if (eye.camera) eye.camera->drawn();
    }
    drawOverlays(painter, std::ranges::all_of(eyes, [](const Eye& eye) { return bool(eye.view.target); }));
    if (backends.gui) {
        backends.gui->begin({float(screen().width), float(screen().height)}, frameClock.unscaledDelta, events);
        gui::setPort(backends.gui.get());
        Life::run(onDebugGui);
        gui::setPort(nullptr);
        backends.gui->end();
    }
    painter.end();
    lastCounts = painter.counts();
    if (backends.window) backends.window->show();
}

Picture Engine::picture() { return backends.painter ? backends.painter->read() : Picture(); }

void input::rumble(float strength, float seconds) {
    if (running && running->window()) running->window()->rumble(strength, seconds);
}

bool loadScene(std::string_view name) {
    const Asset<Template> scene = load<Template>("scenes/" + std::string(name));
    if (!scene) return XLogger::LogWarningFormat("there is no scene {0}", name), false;
    Life::endScene();
    sceneLook() = {};
    const auto& content = *scene->content;
    if (const auto ambient = content.find("ambient"); ambient != content.end() && ambient->size() >= 3)
        sceneLook().ambient = {(*ambient)[0].get<float>(), (*ambient)[1].get<float>(), (*ambient)[2].get<float>(), 1};
    if (const auto sky = content.find("sky"); sky != content.end()) {
        const std::string look = sky->get<std::string>();              // a material's, or else a shader's
        sceneLook().sky = load<Material>(look);
        if (!sceneLook().sky) sceneLook().sky = makeAsset<Material>(look);
    }
    currentScene = name;
    instantiate(scene);
    justLoaded.push_back(currentScene);
    return true;
}

Routine loadSceneLater(std::string name) {
    co_await nextFrame();
    loadScene(name);
}

void debugLine(vec3 from, vec3 to, colour tint, double seconds) {
    if (app().mode != Mode::headless) debugLines.push_back({{from, to, tint}, frameClock.now + seconds});
}

void registerEngineTypes() {
    registerSceneHelpers();
    registerType<ExportPng>("ExportPng").call("export", &ExportPng::exportPicture);
    registerType<Camera>("Camera");
    registerType<Light>("Light");
    registerType<ShownMesh>("ShownMesh");
    registerType<ShownSkin>("ShownSkin");
    registerType<Outfit>("Outfit");
    registerType<ShownSprite>("ShownSprite");
    registerType<ShownText>("ShownText");
    registerType<ClipPlayer>("ClipPlayer");
    registerType<SoundSource>("SoundSource");
    registerType<SoundListener>("SoundListener");
    registerType<VideoPlayer>("VideoPlayer");
    registerType<Particles>("Particles");

    registerType<Box>("Box");
    registerType<Sheet>("Sheet");
    registerType<GridLayout>("GridLayout");
    registerType<LineLayout>("LineLayout");
    registerType<FitContent>("FitContent");
    registerType<FitAspect>("FitAspect");
    registerType<SpritePicture>("Picture");
    registerType<TexturePicture>("TexturePicture");
    registerType<Label>("Label");
    registerType<TouchArea>("TouchArea");
    registerType<Mask>("Mask");
    registerType<OutlineEffect>("OutlineEffect");
    registerType<ShadowEffect>("ShadowEffect");
    registerType<PointerHooks>("PointerHooks");
    registerType<PushButton>("PushButton");
    registerType<Switch>("Switch");
    registerType<SwitchGroup>("SwitchGroup");
    registerType<Slider>("Slider");
    registerType<ScrollBar>("ScrollBar");
    registerType<ChoiceBox>("ChoiceBox");
    registerType<TextField>("TextField");
    registerType<ScrollView>("ScrollView");
}

}  // namespace engine
