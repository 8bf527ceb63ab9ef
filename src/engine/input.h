#pragma once
// Keys, fingers and gamepads, as the frame sees them. Devices and tests feed the same path: `inject` collects events,
// and the frame's input step makes them true for everybody at once.
//
// Screen points are pixels from the bottom left. The mouse is a finger that exists only while its left button is down,
// so nothing hovers.
#include <optional>
#include <string_view>
#include <vector>

#include "math/floats.h"
#include "serialization/fields.h"

namespace engine {

ENUM(Key, None, Escape, Return, Space, Tab, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
     UpArrow, DownArrow, LeftArrow, RightArrow, LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
     A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
     Alpha0, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9,
     Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
     F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
     Minus, Equals, Comma, Period, Slash, Backslash, Semicolon, Quote, LeftBracket, RightBracket, BackQuote, count)

enum class FingerPhase : uint8_t { began, moved, still, ended };
struct Finger { int id = 0; vec2 at, start; FingerPhase phase = FingerPhase::began; };

/// What the devices report. Tests inject the same.
struct InputEvent {
    enum Kind { keyDown, keyUp, typed, fingerDown, fingerMove, fingerUp, wheel, padDown, padUp, padAxis, padCount, tilted,
                resized, minimised, restored, quit } kind;
    int id = 0;                                        ///< of finger (0: the mouse), pad button or axis; or how many pads
    vec2 at{};                                         ///< pixels; x alone for an axis (-1..1) or the wheel
    std::string text{};                                ///< what was typed, or a key's name: "space", "a", "f1"
    float z = 0;                                       ///< with `at`, the direction of gravity
};

namespace input {

void inject(const InputEvent&);                       ///< those of the window itself have no effect here
/// The frame's input step.
void beginFrame();
void reset();

bool held(Key);
bool wentDown(Key);
/// "Space", "space", "left shift", "up", "7": letter case and blanks do not matter.
std::optional<Key> keyNamed(std::string_view);
bool anyDown();                                        ///< a key, finger or pad button went down in this frame
const std::string& typed();                            ///< what was typed since the last frame
/// Those that have just been lifted are still there for one frame.
const std::vector<Finger>& fingers();
void multiTouch(bool allowed);                         ///< off: only the first finger counts
vec2 mouse();                                          ///< where it last touched
float wheel();
float axis(std::string_view name);                     ///< -1..1: "Horizontal", "Vertical" (1: up), "3rd_axis" to "5th_axis"
bool padHeld(int button);                              ///< from 0: A, B, X, Y, L1, R1, Select, Start, sticks, L2, R2
int pads();
void rumble(float strength, float seconds);            ///< of the gamepads; 0..1
vec3 tilt();                                           ///< gravity as the device feels it; at rest (0, -1, 0)

}  // namespace input
}  // namespace engine
