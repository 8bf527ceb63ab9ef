#include "tools/analysis.h"

#include <cxxabi.h>
#include <dlfcn.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <thread>
#include <unordered_map>

#include "config/cells.h"
#include "config/settings/login.h"
#include "core/clock.h"
#include "core/format.h"
#include "net/http/request.h"
#include "platform/sdk.h"
#include "serialization/data_files.h"

std::string XAnalysis::OutputDir() { return ResPath::ResRoot01 + "../XAnalysis"; }

void XAnalysis::init() {
    Keys.clear();
    const std::string names = DataFiles::loadRawString("otherdata/analysis_keys.csv").value_or("");
    if (!names.empty()) for (const std::string_view name : splitAt(names, '\n')) Keys.emplace_back(name);
    dicCalls.assign(Keys.size(), {});
}

void XAnalysis::callBegin(int key) {
    CallData& call = dicCalls[size_t(key)];
    ++call.TotalCount;
    if (call.callCount++ == 0) call.callTime = Clock::real();
}
void XAnalysis::callEnd(int key) {
    CallData& call = dicCalls[size_t(key)];
    if (--call.callCount == 0) call.costTime += Clock::real() - call.callTime;
}

std::string XAnalysis::table() {
    std::string text = "方法名\t总调用次数\t总耗时\n";
    for (size_t i = 0; i < Keys.size(); ++i)
        text += formatText("{0}\t{1}\t{2}\n", Keys[i], dicCalls[i].TotalCount, dicCalls[i].costTime * 1000);
    return text;
}

int XAnalysis::meanOfLogicFrame() {
    const auto key = std::ranges::find(Keys, "GameMatch.LogicUpdate");
    if (key == Keys.end()) return 0;
    const CallData& frame = dicCalls[size_t(key - Keys.begin())];
    return frame.TotalCount == 0 ? 0 : int(std::nearbyint(frame.costTime * 1000 / frame.TotalCount));
}

void XAnalysis::output() {
    if (dicCalls.empty()) return;
    const std::string text = table(), &version = LoginConfig::Singleton().getVersion();
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
    constexpr int64_t until1970 = 621'355'968'000'000'000;
    const int64_t now =
        until1970 + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
    const std::string name =
        formatText("/{0}_{1}_{2}.csv", now, version.substr(version.rfind('.') + 1), meanOfLogicFrame());
    init();
    if (SdkManager::data.analysis.empty()) XFile::WriteAllText(OutputDir() + name, text);
    else XHttpRequest::Post(SdkManager::data.analysis + name, text);
}

// ---- the compiler's probes ----

#ifdef FOOTBALL_PROBES

/// "GameMatch::LogicUpdate(XNumber, FrameInfo const&)" is "GameMatch.LogicUpdate". -1 for functions that nobody asks
/// about.
static int keyOf(void* function) {
    Dl_info info{};
    if (!dladdr(function, &info) || !info.dli_sname) return -1;
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status),
                                                       std::free);
    std::string name = status == 0 ? plain.get() : info.dli_sname;
    name.resize(std::min(name.find('('), name.size()));
    for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
    const auto key = std::ranges::find(XAnalysis::Keys, name);
    return key == XAnalysis::Keys.end() ? -1 : int(key - XAnalysis::Keys.begin());
}

/// Matches run on the main thread: what others do does not count.
static int knownKeyOf(void* function) {
    static const std::thread::id mainThread = std::this_thread::get_id();
    static std::unordered_map<void*, int> known;
    if (XAnalysis::Keys.empty() || std::this_thread::get_id() != mainThread) return -1;
    const auto found = known.find(function);
    return found != known.end() ? found->second : known[function] = keyOf(function);
}

extern "C" void __cyg_profile_func_enter(void* function, void*) {
    if (const int key = knownKeyOf(function); key >= 0) XAnalysis::callBegin(key);
}
extern "C" void __cyg_profile_func_exit(void* function, void*) {
    if (const int key = knownKeyOf(function); key >= 0 && XAnalysis::dicCalls[size_t(key)].callCount > 0)
        XAnalysis::callEnd(key);
}

#endif
