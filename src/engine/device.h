#pragma once
// The program, its screen and the machine under it, as the game asks about them.
#include <string>
#include <vector>

#include "core/event.h"
#include "engine/backend.h"

namespace engine {

enum class Mode : uint8_t { headless, offscreen, window };

struct App {
    Mode mode = Mode::headless;
    std::vector<std::string> arguments;
    std::string dataFolder, saveFolder;                ///< what comes with the game; what it may write
    bool paused = false;                               ///< minimised; the mere loss of focus is no pause
    Event<bool> pauseChanged;
    Event<> quitting;

    void quit() { wantsToQuit = true; }                ///< at the end of this frame
    bool isQuitting() const { return wantsToQuit; }
    /// In the person's browser. Only https, and never by way of a shell. False when it could not be opened.
    bool openUrl(const std::string& address);
    void copyText(const std::string& text);            ///< so that the person can paste it elsewhere

  private:
    bool wantsToQuit = false;
};

struct Screen {
    int width = 1334, height = 750;                    ///< pixels
    float dpi = 96;                                    ///< 96 when unknown
    bool fullScreen = false;
    bool turned = false;                               ///< a phone held with its upper end to the right
    int frameRate = 30;                                ///< as the game asks; the option `fps` overrules it
    int samples = 1;                                   ///< for smooth edges
    Event<> resized;
};

/// Facts about the machine. Unknown texts are empty, unknown numbers -1.
namespace device {

enum class Network { unknown, none, wireless, cable };
int64_t memory();                                      ///< bytes
std::string model();                                   ///< what its maker calls it
std::string processor();
int frequency();                                       ///< of the processor, MHz
int cores();
int64_t graphicsMemory();                              ///< bytes of its own
/// What draws, as the painter knows it. Nothing is known before the first picture, and headless.
struct Graphics {
    std::string name, maker, version;
    int targets = -1;                                  ///< pictures that one pass can draw at once
    int textureSize = -1, cubeSize = -1;               ///< the largest, in pixels
    int shaderLevel = -1;                              ///< 310 for 3.1
};
Graphics& graphics();
std::string system();
std::string language();                                ///< as the system says it: "en", "de_AT.UTF-8"
int64_t freeDisk(const std::string& folder);           ///< bytes; the folder may not be there yet
Network network();
float battery();                                       ///< 0..1
bool charging();
inline void vibrate() {}                               ///< nothing here can
inline constexpr bool instancing = true, compute = false;

}  // namespace device

App& app();
Screen& screen();
Quality& quality();

}  // namespace engine
