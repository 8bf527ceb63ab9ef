#include "engine/device.h"

#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/engine.h"

extern char** environ;

namespace engine {

App& app() { static App only; return only; }
Screen& screen() { static Screen only; return only; }
Quality& quality() { static Quality only; return only; }

bool App::openUrl(const std::string& address) {
    if (!address.starts_with("https://")) return false;
    std::string program = "xdg-open", copy = address;
    char* const arguments[] = {program.data(), copy.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

void App::copyText(const std::string& text) {
    if (Engine::current() && Engine::current()->window()) Engine::current()->window()->copyText(text);
}

namespace device {
namespace {


/// The value behind "key : value" in one of the system's own files.
std::string lineOf(const char* file, std::string_view key) {
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        if (!line.starts_with(key)) continue;
        const size_t value = line.find_first_not_of(" \t:", key.size());
        return value == line.npos ? "" : line.substr(value);
    }
    return {};
}

std::string firstLine(const std::filesystem::path& file) {
    std::string line;
    std::ifstream in(file);
    std::getline(in, line);
    return line;
}

}  // namespace

int64_t memory() {
    const std::string text = lineOf("/proc/meminfo", "MemTotal");
    return text.empty() ? -1 : std::strtoll(text.c_str(), nullptr, 10) * 1024;
}
std::string model() { return firstLine("/sys/class/dmi/id/product_name"); }
int frequency() {
    const std::string text = lineOf("/proc/cpuinfo", "cpu MHz");
    return text.empty() ? -1 : static_cast<int>(std::strtod(text.c_str(), nullptr));
}
std::string processor() { return lineOf("/proc/cpuinfo", "model name"); }
int cores() { return std::max(1, static_cast<int>(std::thread::hardware_concurrency())); }
int64_t graphicsMemory() {
    const std::string text = firstLine("/sys/class/drm/card0/device/mem_info_vram_total");
    return text.empty() ? -1 : std::strtoll(text.c_str(), nullptr, 10);
}
Graphics& graphics() {
    static Graphics known;
    return known;
}

std::string system() {
    utsname name{};
    return uname(&name) == 0 ? std::string(name.sysname) + " " + name.release : "";
}

std::string language() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && value[0] && value[0] != 'C') return value;
    return "en";
}

int64_t freeDisk(const std::string& folder) {
    std::error_code error;
    std::filesystem::path place = std::filesystem::absolute(folder, error);
    while (!std::filesystem::exists(place, error) && place.has_relative_path()) place = place.parent_path();
    const auto space = std::filesystem::space(place, error);
    return error ? -1 : static_cast<int64_t>(space.available);
}

Network network() {
    std::error_code error;
    Network found = Network::unknown;
    for (const auto& entry : std::filesystem::directory_iterator("/sys/class/net", error)) {
        if (entry.path().filename() == "lo") continue;
        if (found == Network::unknown) found = Network::none;
        const std::string state = firstLine(entry.path() / "operstate");
        if (state != "up" && state != "unknown") continue;             // many modems and tunnels never tell
        if (!std::filesystem::exists(entry.path() / "wireless", error)) return Network::cable;
        found = Network::wireless;
    }
    return found;
}

bool charging() {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator("/sys/class/power_supply", error))
        if (firstLine(entry.path() / "status") == "Charging") return true;
    return false;
}
float battery() {
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator("/sys/class/power_supply", error))
        if (const std::string level = firstLine(entry.path() / "capacity"); !level.empty())
            return std::strtof(level.c_str(), nullptr) / 100;
    return -1;
}

}  // namespace device
}  // namespace engine
