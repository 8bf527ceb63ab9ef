#include "platform/profilers.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fstream>

#include "core/clock.h"
#include "core/date_text.h"
#include "core/log.h"
#include "serialization/data_files.h"

namespace {

struct Mark {
    double time = 0;
    int64_t used = 0, heap = 0, resident = 0, reserved = 0, scripts = 0;       // bytes

    static Mark now() {
        const struct mallinfo2 heap = mallinfo2();
        int64_t pages = 0;
        std::ifstream("/proc/self/statm") >> pages;
        return {Clock::real(), int64_t(heap.uordblks + heap.hblkhd), int64_t(heap.arena + heap.hblkhd), memoryInUse(),
                pages * sysconf(_SC_PAGESIZE), ProfilerTimer::scriptMemory()};
    }
} last;

constexpr int64_t worthALine = 128 << 10;

}  // namespace

int64_t memoryInUse() {
    int64_t reserved = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return resident * sysconf(_SC_PAGESIZE);
}

std::string ProfilerTimer::size2string(int64_t size) {
    constexpr int64_t kilo = 1 << 10, mega = 1 << 20;
    if (std::abs(size) > mega) return formatText("{0:F1}MB", double(size) / mega);
    return std::abs(size) > kilo ? formatText("{0}KB", size / kilo) : formatText("{0}B", size);
}

// ---- steps ----

static struct { double now = 0; std::string all, slow, last; } steps;

void TimeRecorder::log(std::string_view msg) {
    if (!enable) return;
    constexpr float picture = 0.033f;
    const double now = Clock::real();
    const float took = steps.now > 0 ? float(now - steps.now) : 0;
    const std::string line = formatText("[{0}][{1}][{2:F3}][{3:F3}]{4}\n", took > picture ? "Error" : "Log", frameClock.frame, took, now, msg);
    steps.all += line;
    if (took > picture) steps.slow += steps.last + line;
    steps.last = line;
    steps.now = Clock::real();                         // what happened here belongs to no step
}

void TimeRecorder::writeFile() {
    if (!enable) return;
    const std::string file = ResPath::Logs + "timer_" + dateText("yyyyMMddHHmm");
    XFile::WriteAllText(file + ".log", steps.all);
    XFile::WriteAllText(file + "_Error.log", steps.slow);
}

void ProfilerTimer::begin() { if (enable) last = Mark::now(); }

void ProfilerTimer::end(std::string_view tag) {
    if (!enable) return;
    const Mark now = Mark::now(), before = std::exchange(last, now);
    if (now.used - before.used < worthALine && now.scripts - before.scripts < worthALine) return;
    constexpr auto text = size2string;
    XLogger::LogFormat("<color=green>{0}</color> used time <color=red>{1}</color>s, used:<color=red>{2}/{3}</color>, "
                       "heap:<color=red>{4}/{5}</color>, total:<color=red>{6}/{7}</color>, "
                       "reserved:<color=red>{8}/{9}</color>, lua:<color=red>{10}/{11}</color>",
                       tag, float(now.time - before.time), text(now.used - before.used), text(now.used),
                       text(now.heap - before.heap), text(now.heap), text(now.resident - before.resident), text(now.resident),
                       text(now.reserved - before.reserved), text(now.reserved), text(now.scripts - before.scripts), text(now.scripts));
}

void ProfilerTimer::log() {
    if (!enable) return;
    const Mark now = Mark::now();
    XLogger::LogFormat("<color=green>curMemory</color> used:<color=red>{0}</color>, heap:<color=red>{1}</color>, "
                       "total:<color=red>{2}</color>, reserved:<color=red>{3}</color>, lua:<color=red>{4}</color>",
                       size2string(now.used), size2string(now.heap), size2string(now.resident), size2string(now.reserved),
                       size2string(now.scripts));
}

static int64_t milliseconds() {
    using namespace std::chrono;
    return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
}

static std::vector<ProfilerFPS::Data> datas;
static ProfilerFPS::Data data;                         // the frame that runs
static int64_t lastTime = 0;

void ProfilerFPS::counter_begin() {
    if (!enable) return;
    datas.reserve(10'000);
    const int64_t now = milliseconds();
    const int64_t before = std::exchange(lastTime, now);
    data.logicInterval = before ? static_cast<int>(now - before) : 0;  // there is none before the first frame
}

void ProfilerFPS::counter_end() {
    if (!enable || datas.capacity() == 0) return;
    const int64_t now = milliseconds();
    data.logicCost = static_cast<int>(now - std::exchange(lastTime, now));
    datas.push_back(data);
    ++data.frame;
}

void ProfilerFPS::upload(int seed) {
    if (!enable) return;
    std::string text = formatText("seed:{0}\n", seed);
    for (const Data& one : datas) text += formatText("{0}\t{1}\t{2}\n", one.frame, one.logicCost, one.logicInterval);
    runGuarded("frame times", [&] {
        if (post) post(text);
        else XFile::WriteAllText(ResPath::Logs + "fps_" + dateText("yyyyMMdd_HHmmss") + ".txt", text);
    });
}

void XProfilerCellData::add(float costTime) {
    MinCostTime = TotalCount ? std::min(MinCostTime, costTime) : costTime;
    MaxCostTime = TotalCount ? std::max(MaxCostTime, costTime) : costTime;
    TotalCostTime += costTime;
    AvgCostTime = TotalCostTime / static_cast<float>(++TotalCount);
    ++mFrameCount;
    mFrameTime += costTime;
}

void XProfilerCellData::update() {
    FrameMaxCount = std::max(FrameMaxCount, std::exchange(mFrameCount, 0));
    FrameMaxTime = std::max(FrameMaxTime, std::exchange(mFrameTime, 0.0f));
}

static std::string fill(std::string_view format, const XProfilerCellData& d) {
    return formatText(format, d.TotalCount, d.MinCostTime * 1000, d.MaxCostTime * 1000, d.TotalCostTime * 1000, d.AvgCostTime * 1000,
                      d.FrameMaxCount, d.FrameMaxTime * 1000);
}
std::string XProfilerCellData::ToString() const {
    return fill("执行总次数 {0}, 单次最小耗时 {1}, 单次最大耗时 {2}, 总耗时 {3}, 平均每次耗时 {4}, 最大单帧执行次数 {5}, 最大单帧执行耗时 {6}", *this);
}
std::string XProfilerCellData::ToCSVString() const { return fill("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}", *this); }
