#include "platform/services/quillet.h"

#include <deque>
#include <functional>
#include <thread>

#include "core/date_text.h"
#include "core/log.h"
#include "core/tasks.h"
#include "net/transport/digests.h"
#include "net/transport/talk.h"
#include "platform/phone_services.h"
#include "platform/sdk.h"

namespace {

constexpr size_t kept = 15;
struct Spoken { std::string time, name; std::function<std::string()> text; };

struct {
    bool enabled = false;
    std::thread::id mainThread;
    std::string lastError, hotfix;
    std::deque<Spoken> messages, ofScripts;
} state;

void keep(std::deque<Spoken>& list, std::string_view name, std::function<std::string()> text) {
    if (list.size() == kept) list.pop_front();
    list.push_back({dateText("yyyy-MM-dd HH:mm:ss"), std::string(name), std::move(text)});
}

/// An error without a trace is known by its words: numbers in them may change each time.
void report(LogType type, const std::string& text) {
    if (!state.enabled) return;
    std::string key = text.substr(std::min(text.find('\n'), text.size()));
    std::erase_if(key, [](char c) { return c == '\n' || c == '\r' || c == ' '; });
    if (key.empty()) std::ranges::copy_if(text, std::back_inserter(key), [](char c) { return c < '0' || c > '9'; });
    key += nameOf(type);
    const std::string identity = getMd5({reinterpret_cast<const uint8_t*>(key.data()), key.size()});
    if (std::exchange(state.lastError, identity) != identity)
        FaultTrap::postScriptDump(identity, formatText("{0}\n{1}", text, Quillet::getExtraContent()));
}

}  // namespace

void Quillet::Init(const std::string& projectId, const std::string& appKey, const std::string& engineVersion, const std::string& resVersion, bool enable) {
    if (!state.enabled) {
        if (!enable) return;
        state.enabled = true;
        state.mainThread = std::this_thread::get_id();
        FaultTrap::setProjectInfo(projectId, appKey);
        if (!SdkManager::AppIsInland()) FaultTrap::setUrl(SdkManager::data.dump_url);
        FaultTrap::setVersion(engineVersion, resVersion);
        FaultTrap::startFaultTrap4CS();
        Start();
    } else {
        FaultTrap::setVersion(engineVersion, resVersion);
    }
}

void Quillet::setHotfixVer(const std::string& version) { state.hotfix = version; }

void Quillet::Start() {
    setErrorListener([](LogType type, std::string_view text) {
        if (std::this_thread::get_id() == state.mainThread) report(type, std::string(text));
        else ThreadHelper::addTask([type, text = std::string(text)] { report(type, text); });
    });
    talk::remember = [](std::string_view name, std::function<std::string()> text) { keep(state.messages, name, std::move(text)); };
}

void Quillet::Stop() {
    setErrorListener(nullptr);
    talk::remember = nullptr;
    state = {};
}

void Quillet::RecordMsgString(const std::string& text) {
    if (!text.empty()) keep(state.ofScripts, "", [text] { return text; });
}

std::string Quillet::getExtraContent() {
    std::string content = "\nhotfix:" + state.hotfix + "\n\n----Gamecode Message----\n";
    for (const Spoken& one : state.messages) content += formatText("[{0}][{1}]{2}\n\n", one.time, one.name, one.text());
    content += "\n----Lua Message----\n";
    for (const Spoken& one : state.ofScripts) {
        std::string line = one.text();
        std::erase(line, '\r');
        std::ranges::replace(line, '\n', ' ');
        content += formatText("[{0}]{1}\n\n", one.time, line);
    }
    return content;
}
