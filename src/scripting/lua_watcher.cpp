#include "scripting/lua_watcher.h"

#include <poll.h>
#include <sys/inotify.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>
#include <thread>

#include "core/log.h"
#include "scripting/script.h"

namespace {

/// Newer changes take the place of those that nobody has taken yet.
struct { std::mutex lock; std::optional<LuaWatcher::Change> last; } waiting;

class Watch {
  public:
    explicit Watch(std::string top)
        : files(inotify_init1(IN_CLOEXEC | IN_NONBLOCK)), top(std::move(top)), thread([this] { run(); }) {}
    ~Watch() {
        isEnding = true;
        thread.join();
        if (files >= 0) close(files);
    }
    Watch(const Watch&) = delete;

  private:
    void add(const std::string& folder) {
        const int number = inotify_add_watch(files, folder.c_str(), IN_CLOSE_WRITE | IN_CREATE | IN_MOVED_TO);
        if (number < 0) return XLogger::LogWarningFormat("错误 {0}: {1}", folder, std::strerror(errno));
        folders[number] = folder;
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(folder, none))
            if (entry.is_directory(none)) add(entry.path().string());
    }

    void run() {
        add(top);
        constexpr int patience = 100;                  // milliseconds, after which it looks whether it shall end
        while (!isEnding) {
            pollfd wait{files, POLLIN, 0};
            alignas(inotify_event) char buffer[32768];
            if (poll(&wait, 1, patience) <= 0) continue;
            const ssize_t size = read(files, buffer, sizeof(buffer));
            for (ssize_t at = 0; at < size;) {
                const auto* const event = reinterpret_cast<const inotify_event*>(buffer + at);
                take(*event);
                at += ssize_t(sizeof(inotify_event) + event->len);
            }
        }
    }

    /// A file counts when it has been written; a new folder is watched too.
    void take(const inotify_event& event) {
        const auto folder = folders.find(event.wd);
        if (event.len == 0 || folder == folders.end()) return;
        const std::string path = (std::filesystem::path(folder->second) / event.name).string();
        if (event.mask & IN_ISDIR) return add(path);
        if (!(event.mask & IN_CLOSE_WRITE) || !path.ends_with(".lua")) return;
        XLogger::LogWarningFormat("文件修改事件处理逻辑{0}\u00A0{1}\u00A0{2}", "Changed", path, event.name);
        LuaWatcher::Change change = LuaWatcher::changeOf(path);
        if (change.module.empty()) {                   // in none of those folders: its whole way below the watched one
            change.module = std::filesystem::path(path).lexically_relative(top).replace_extension().string();
            std::ranges::replace(change.module, '/', '.');
        }
        LuaWatcher::put(std::move(change));
    }

    const int files;
    const std::string top;
    std::map<int, std::string> folders;                // by the numbers of their watches; only the thread knows them
    std::atomic<bool> isEnding = false;
    std::thread thread;                                // last: it uses the others
};

std::unique_ptr<Watch> watch;

}  // namespace

void LuaWatcher::WatcherStrat(const std::string& scripts) {
    watch = nullptr;
    watch = std::make_unique<Watch>(scripts);
}
void LuaWatcher::WatcherStop() { watch = nullptr; }

LuaWatcher::Change LuaWatcher::changeOf(std::string path) {
    static constexpr std::string_view Paths[] = {"ui", "service", "common", "proto", "cfg_sheet", "scriptcode"};
    std::ranges::replace(path, '\\', '/');
    Change change{path, "", ""};
    bool isFirst = true;
    // All parts but the extension.
    for (size_t from = 0, end; (end = path.find_first_of("/.", from)) != path.npos; from = end + 1) {
        const std::string part = path.substr(from, end - from);
        if (!change.folder.empty()) change.module += (change.module.empty() ? "" : ".") + part;
        else if (!isFirst && std::ranges::count(Paths, part)) change.folder = part;
        isFirst = false;
    }
    if (change.folder.empty()) change.folder = "LuaScripts";
    return change;
}

void LuaWatcher::put(Change change) {
    std::lock_guard hold(waiting.lock);
    waiting.last = std::move(change);
}

std::optional<LuaWatcher::Change> LuaWatcher::take() {
    std::lock_guard hold(waiting.lock);
    return std::exchange(waiting.last, {});
}

void LuaWatcher::deliver() {
    if (const auto change = take(); change && !change->module.empty())
        callService("LuaWatcher", "OnFileChanged", change->path, change->module, change->folder);
}
