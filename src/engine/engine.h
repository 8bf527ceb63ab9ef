#pragma once
// The frame loop. Whoever wants the game to run makes one engine, fills the scene and calls `run`; servers and tests
// call `frame` themselves.
//
// A frame, in order: the clock, and notices of scenes loaded in the last frame; input; start pass and fixed steps;
// routines whose wait is over; start pass and `everyFrame`; tweens and animations; `lateFrame`; layout; drawing;
// routines waiting for the end of the frame; destruction. Within a phase, components run in order of creation, so the
// game's root, made first, runs first.
#include <functional>

#include "core/event.h"
#include "core/routine.h"
#include "engine/device.h"
#include "engine/node.h"
#include "engine/template.h"

namespace engine {

struct Options {
    Mode mode = Mode::headless;
    double step = 0;                                   ///< seconds each frame pretends to last; 0: real time
    int width = 1334, height = 750;
    int fps = 60;                                      ///< 0: as the game asks
};

class Engine {
  public:
    /// `backends` come from `engine/backends/backends.h`; a headless engine needs none.
    explicit Engine(Options, Backends = {});
    ~Engine();
    Engine(const Engine&) = delete;

    /// Frames until the game quits.
    void run();
    /// One frame. False once the game has quit.
    bool frame();
    /// The last picture drawn; empty when headless.
    Picture picture();
    /// Triangles and draw calls of the last picture.
    DrawCounts counts() const { return lastCounts; }
    Painter* painter() const { return backends.painter.get(); }
    WindowPort* window() const { return backends.window.get(); }     ///< null without a screen
    SoundPort* sound() const { return backends.sound.get(); }        ///< null when headless
    FilmPort* films() const { return backends.films.get(); }         ///< null when headless
    GlyphSource* glyphs() const { return backends.glyphs.get(); }    ///< null when headless
    static Engine* current();                          ///< null between two engines

  private:
    void takeWindowEvents();
    void draw();
    Options options;
    Backends backends;
    double lastReal = 0, fixedRest = 0;
    bool fillsScreen = false;
    DrawCounts lastCounts;
    std::vector<InputEvent> events;                    // of this frame
};

/// Builds the scene at once. The old scene's nodes leave all look-ups immediately and end with this frame; kept nodes
/// stay. `sceneLoaded` is raised at the start of the next frame. False, with a log line, when there is no such scene.
bool loadScene(std::string_view name);
/// The same as a routine, in its next frame.
Routine loadSceneLater(std::string name);
extern Event<const std::string&> sceneLoaded;
const std::string& sceneName();

/// Starts a routine that ends with its owner, though not while he is only switched off. One that uses `this` names it here.
inline RoutineId start(Routine routine, Handle<Component> owner) {
    return frameRoutines().start(std::move(routine), static_cast<RoutineOwner>(owner.id()));
}

/// For debugging: pixels, metres and seconds. Headless, it does nothing.
void debugLine(vec3 from, vec3 to, colour = colour::white(), double seconds = 0);

/// All component types of this library.
void registerEngineTypes();

}  // namespace engine
