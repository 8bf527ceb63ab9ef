/*
 * Opens the OpenGL ES window and turns what SDL reports into the engine's input events.
 * `openWindow` creates the window with its context first and hands it to both the painter and the
 * window port. `poll` drains SDL's queue through `take`, which picks a method by the kind of
 * event; what they make of it gathers in `events` until `poll` gives it away. Finger positions
 * leave here in drawable pixels from the lower left, whether they come from mouse or touch.
 */
#include <SDL.h>

#include "engine/backends/backends.h"
#include "engine/backends/freetype_glyphs.h"
#include "engine/backends/gles_painter.h"
#include "engine/backends/imgui_gui.h"
#include "engine/backends/libav_films.h"
#include "engine/backends/sdl_sound.h"
#include "engine/device.h"

namespace engine {
namespace {

/// The window with its OpenGL ES context.
struct GlWindow {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Sensor* accelerometer = nullptr;

    GlWindow(const std::string& title, int width, int height) {
        // Adds SDL's own reason to the message, so it must run right after the call it checks,
        // before another one changes that reason.
        const auto must = [](bool done, const char* what) {
            if (!done) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
        };
        must(SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER | SDL_INIT_HAPTIC) == 0, "there is no display");
        // Without one, SDL falls back to drivers that nobody can look at.
        const std::string_view driver = SDL_GetCurrentVideoDriver();
        if (driver == "offscreen" || driver == "dummy") throw std::runtime_error("there is no display");
        // SDL reads these attributes when it creates the window and the context, so they have to
        // be set before both.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                  SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        must(window, "no window can be opened");
        context = SDL_GL_CreateContext(window);
        must(context, "the window cannot show OpenGL ES 3");
        // Waits for the display's refresh at each swap. It applies to the current context, which
        // creating one has just made current. A refusal is ignored, as drawing works without it.
        SDL_GL_SetSwapInterval(1);
        openAccelerometer();
    }
    /// Phones have one. Without it nothing swings, and that is all.
    void openAccelerometer() {
        if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0) return;
        // The first accelerometer that opens is taken. One that fails to open leaves the pointer
        // null, and the search goes on.
        for (int i = 0; i < SDL_NumSensors() && !accelerometer; ++i)
            if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) accelerometer = SDL_SensorOpen(i);
    }
    // The reverse of opening: the context goes before its window, and SDL itself last, because the
    // other calls still need it.
    ~GlWindow() {
        if (accelerometer) SDL_SensorClose(accelerometer);
        SDL_GL_DeleteContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
};

class SdlWindow final : public WindowPort {
  public:
    SdlWindow(std::shared_ptr<GlWindow> window, gles::GlesPainter& painter) : gl(std::move(window)), painter(painter) {}
    // `gl` is released only after this body, so SDL is still running while the pads are closed.
    ~SdlWindow() override {
        for (SDL_GameController* pad : pads) SDL_GameControllerClose(pad);
    }

    // Starts with an empty list and moves it out at the end, so each event is handed over once, in
    // SDL's order. The screen's turn is refreshed first, even when no event has come.
    std::vector<InputEvent> poll() override {
        events.clear();
        screen().turned = orientation() == SDL_ORIENTATION_LANDSCAPE_FLIPPED;
        for (SDL_Event event; SDL_PollEvent(&event);) take(event);
        return std::move(events);
    }
    // On dense displays this is larger than the window's size in points, which is what mouse
    // events count in.
    vec2 size() const override {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(gl->window, &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }
    float dpi() const override {
        float diagonal = 96;
        // A window whose display is unknown has the index -1, which becomes the first display. A
        // density of zero or less falls back to 96.
        SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(gl->window), 0), &diagonal, nullptr, nullptr);
        return diagonal > 0 ? diagonal : 96;
    }
    void setFullScreen(bool on) override {
        // The desktop variant keeps the display's resolution instead of switching its mode.
        SDL_SetWindowFullscreen(gl->window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    void show() override {
        painter.present(toInt(size().x), toInt(size().y));
        SDL_GL_SwapWindow(gl->window);
    }
    void copyText(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    void rumble(float strength, float seconds) override {
        // Full strength is 0xffff for both motors, and 0.25 seconds become 250 milliseconds.
        // Clamping comes first because a negative number would not fit the unsigned types. A new
        // call replaces a rumble that is still running.
        const auto force = static_cast<Uint16>(clamp01(strength) * 0xffff);
        for (SDL_GameController* pad : pads)
            SDL_GameControllerRumble(pad, force, force, static_cast<Uint32>(std::max(seconds, 0.0f) * 1000));
    }

  private:
    void report(InputEvent::Kind kind, int id = 0, vec2 at = {}, std::string text = {}) {
        events.push_back({.kind = kind, .id = id, .at = at, .text = std::move(text)});
    }
    /// From the mouse's points, which count from the top, to pixels from the bottom.
    vec2 pixels(int x, int y) const {
        // Starting from 1 keeps the divisions below from meeting zero if SDL writes nothing.
        int width = 1, height = 1;
        SDL_GetWindowSize(gl->window, &width, &height);
        const vec2 all = size();
        // The half aims at the middle of a point. With 100 by 50 points shown on 200 by 100
        // pixels, the point (0, 0) in the upper left becomes (1, 99).
        return {(x + 0.5f) / static_cast<float>(width) * all.x, (1 - (y + 0.5f) / static_cast<float>(height)) * all.y};
    }

    SDL_DisplayOrientation orientation() const {
        return SDL_GetDisplayOrientation(std::max(SDL_GetWindowDisplayIndex(gl->window), 0));
    }
    /// The sensor lies in a phone that is held upright, with y towards its upper end, and feels what keeps it from falling.
    /// The window wants the way down, in g.
    void feel(const float* felt) {
        // Upright and at rest, the sensor feels about +1 g on y, which gives {0, -1}. Its z comes
        // out of the screen while the window's runs into it, so z needs no change of sign: flat on
        // its back, the phone gives 1.
        const float x = -felt[0] / SDL_STANDARD_GRAVITY, y = -felt[1] / SDL_STANDARD_GRAVITY;
        InputEvent event{.kind = InputEvent::tilted, .at = {x, y}, .z = felt[2] / SDL_STANDARD_GRAVITY};
        // The sensor's axes stay with the phone when the picture turns. With the right side up,
        // down is x = -1 for the sensor, and {-y, x} makes that {0, -1} again. The flipped case
        // mirrors this.
        if (orientation() == SDL_ORIENTATION_LANDSCAPE) event.at = {-y, x};
        if (orientation() == SDL_ORIENTATION_LANDSCAPE_FLIPPED) event.at = {y, -x};
        events.push_back(event);
    }

    void take(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT: return report(InputEvent::quit);
            // A key that is held repeats, and every repeat is reported as another `keyDown`.
            case SDL_KEYDOWN: return report(InputEvent::keyDown, 0, {}, SDL_GetKeyName(event.key.keysym.sym));
            case SDL_KEYUP: return report(InputEvent::keyUp, 0, {}, SDL_GetKeyName(event.key.keysym.sym));
            case SDL_TEXTINPUT: return report(InputEvent::typed, 0, {}, event.text.text);
            // The turn of the wheel travels in `at.x`; the precise value keeps fractions of a
            // notch.
            case SDL_MOUSEWHEEL: return report(InputEvent::wheel, 0, {event.wheel.preciseY, 0});
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) report(InputEvent::resized);
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) report(InputEvent::minimised);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) report(InputEvent::restored);
                return;
            // The mouse is finger 0 while its left button is down; touches come as fingers of their own.
            case SDL_MOUSEBUTTONDOWN: case SDL_MOUSEBUTTONUP:
                // SDL also makes mouse events out of touches. Without the check for their source,
                // a touch would arrive both as finger 0 and under its own number.
                if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) return;
                return report(event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::fingerDown : InputEvent::fingerUp, 0,
                              pixels(event.button.x, event.button.y));
            case SDL_MOUSEMOTION:
                // Moves are passed on even while no button is down.
                if (event.motion.which != SDL_TOUCH_MOUSEID)
                    report(InputEvent::fingerMove, 0, pixels(event.motion.x, event.motion.y));
                return;
            case SDL_FINGERDOWN: case SDL_FINGERMOTION: case SDL_FINGERUP:
                return touch(event.tfinger);
            case SDL_SENSORUPDATE:
                if (gl->accelerometer && event.sensor.which == SDL_SensorGetInstanceID(gl->accelerometer)) feel(event.sensor.data);
                return;
            // SDL also announces the pads that are connected at the start, so the first ones are
            // found this way too.
            case SDL_CONTROLLERDEVICEADDED: case SDL_CONTROLLERDEVICEREMOVED: return findPads();
            case SDL_CONTROLLERBUTTONDOWN: case SDL_CONTROLLERBUTTONUP: return padButton(event.cbutton);
            // SDL's range of -32768 to 32767 becomes -1 to just below 1.
            case SDL_CONTROLLERAXISMOTION: return padAxis(event.caxis.axis, event.caxis.value / 32768.0f);
            default: return;
        }
    }
    /// The game knows buttons by the numbers that most gamepads give them: see `input::padHeld`.
    void padButton(const SDL_ControllerButtonEvent& event) {
        // The place in this list is the number reported, A being 0 and the right stick 9, so the
        // order must stay. Buttons that are not listed are dropped.
        static constexpr SDL_GameControllerButton numbered[] = {
            SDL_CONTROLLER_BUTTON_A, SDL_CONTROLLER_BUTTON_B, SDL_CONTROLLER_BUTTON_X, SDL_CONTROLLER_BUTTON_Y,
            SDL_CONTROLLER_BUTTON_LEFTSHOULDER, SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, SDL_CONTROLLER_BUTTON_BACK,
            SDL_CONTROLLER_BUTTON_START, SDL_CONTROLLER_BUTTON_LEFTSTICK, SDL_CONTROLLER_BUTTON_RIGHTSTICK};
        const auto found = std::ranges::find(numbered, event.button);
        if (found == std::end(numbered)) return;
        report(event.type == SDL_CONTROLLERBUTTONDOWN ? InputEvent::padDown : InputEvent::padUp,
               static_cast<int>(found - numbered));
    }
    void padAxis(int axis, float value) {
        switch (axis) {
            case SDL_CONTROLLER_AXIS_LEFTX: return report(InputEvent::padAxis, 0, {value, 0});
            // SDL counts a stick's y downwards. The left one is negated so that up is positive;
            // the right one is passed on as it comes.
            case SDL_CONTROLLER_AXIS_LEFTY: return report(InputEvent::padAxis, 1, {-value, 0});
            case SDL_CONTROLLER_AXIS_RIGHTX: return report(InputEvent::padAxis, 3, {value, 0});
            case SDL_CONTROLLER_AXIS_RIGHTY: return report(InputEvent::padAxis, 4, {value, 0});
            case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return trigger(0, value);
            case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return trigger(1, value);
            default: return;
        }
    }
    /// A button that is down from half way on. A finger that trembles there doesn't press it twice.
    void trigger(int which, float pulled) {
        bool& isDown = triggers[static_cast<size_t>(which)];
        // Pressing takes more than 0.5 and releasing less than 0.4. A pull of 0.55 presses, 0.45
        // changes nothing, and 0.39 releases.
        if (isDown ? pulled >= 0.4f : pulled <= 0.5f) return;
        isDown = !isDown;
        // 10 and 11 follow the ten numbers that `padButton` gives out.
        report(isDown ? InputEvent::padDown : InputEvent::padUp, 10 + which);
    }
    /// The system's finger numbers may be anything; ours are the lowest free ones from 1 on.
    void touch(const SDL_TouchFingerEvent& event) {
        auto finger = std::ranges::find(fingers, event.fingerId);
        if (finger == fingers.end()) {
            // A new finger takes the first slot that a lifted one has left, and the list grows
            // only when there is none. If 1 and 2 are down and 1 lifts, the next touch is 1 again
            // while 2 keeps its number.
            finger = std::ranges::find(fingers, noFinger);
            if (finger == fingers.end()) finger = fingers.insert(finger, noFinger);
            *finger = event.fingerId;
        }
        const vec2 all = size();
        const auto kind = event.type == SDL_FINGERDOWN ? InputEvent::fingerDown
                          : event.type == SDL_FINGERUP ? InputEvent::fingerUp : InputEvent::fingerMove;
        // Touches come as shares of the window from the top. The 1 is added because 0 belongs to
        // the mouse.
        report(kind, static_cast<int>(finger - fingers.begin()) + 1, {event.x * all.x, (1 - event.y) * all.y});
        // Freed only after the report. The slot is not erased, as that would renumber the fingers
        // behind it.
        if (event.type == SDL_FINGERUP) *finger = noFinger;
    }
    // Any change closes all pads and opens them afresh, so `pads` holds no device that has gone.
    // The report carries their count as the id and one line of text for each name.
    void findPads() {
        for (SDL_GameController* pad : pads) SDL_GameControllerClose(pad);
        pads.clear();
        std::string names;
        for (int i = 0; i < SDL_NumJoysticks(); ++i)
            if (SDL_GameController* pad = SDL_GameControllerOpen(i)) {
                pads.push_back(pad);
                const char* const name = SDL_GameControllerName(pad);
                names += std::string(name ? name : "gamepad") + "\n";
            }
        report(InputEvent::padCount, static_cast<int>(pads.size()), {}, names);
    }

    static constexpr SDL_FingerID noFinger = -1;
    std::shared_ptr<GlWindow> gl;
    gles::GlesPainter& painter;
    std::vector<InputEvent> events;
    std::vector<SDL_FingerID> fingers;
    std::vector<SDL_GameController*> pads;
    std::array<bool, 2> triggers{};
};

}  // namespace

Backends openWindow(const std::string& title, int width, int height) {
    const auto window = std::make_shared<GlWindow>(title, width, height);
    auto painter = std::make_unique<gles::GlesPainter>(window);
    Backends backends;
    // The window keeps a reference to the painter. Moving the pointer into `backends` below
    // doesn't move the painter itself, so the reference stays good.
    backends.window = std::make_unique<SdlWindow>(window, *painter);
    backends.gui = makeGui(*painter);
    backends.painter = std::move(painter);
    backends.glyphs = makeGlyphs();
    backends.sound = makeSound(true);
    backends.films = makeFilms();
    return backends;
}

}  // namespace engine
