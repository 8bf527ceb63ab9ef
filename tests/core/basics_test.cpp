#include "core/containers.h"
#include "core/crc.h"
#include "core/format.h"
#include "core/languages.h"
#include "core/log.h"
#include "core/moving_values.h"
#include "core/patience.h"
#include "core/pools.h"
#include "core/state_machine.h"
#include "core/worker.h"

TEST(Format, FillsPlaceholdersAndNeverReadsAnInsertedTextAsFormat) {
    const std::string name = "{1}";
    const struct { std::string made, expected; } cases[] = {
        {formatText("{0}:{1} {0}", name, 2), "{1}:2 {1}"},
        {formatText("{0:D2}'{1:D2}\"", 7, 5), "07'05\""},
        {formatText("{0:D3}|{1:X}|{2:X8}", -7, 0xFF00AAu, -1), "-007|FF00AA|FFFFFFFF"},
        {formatText("{0:F3}|{1:f1}|{2:0.#}|{3:0.#}", 1.5, -0.04, 2.04f, 2.25f), "1.500|0.0|2|2.2"},
        {formatText("{0}|{1}|{2}", 0.1 + 0.2, 16777216.f, true), "0.3|1.677722e+07|True"},
        {formatText("{{0}} {0", 1), "{0} {0"},
        {formatText("{0} {3} {x} {0:Q}", 1), "1 {3} {x} {0:Q}"},
        {formatText("{\"a\":{0}}", 1), "{\"a\":1}"},
        {formatText("{0}", XNumber(1.5f)), "1.500"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
}

TEST(SystemLanguage, IsKnownByThePhonesWordForItOrByItsNumber) {
    const struct { const char *says, *name, *country; } cases[] = {
        {"de", "German", "DE"}, {"de_AT.UTF-8", "German", "DE"}, {"15", "German", "DE"}, {"nb_NO.UTF-8", "Norwegian", "NO"},
        {"zh", "Chinese", "CN"}, {"zh_TW", "ChineseTraditional", "TW"}, {"zh-HK", "ChineseTraditional", "TW"},
        {"99", "Unknown", "US"}, {"xx", "Unknown", "US"}, {"", "Unknown", "US"}};
    for (const auto& [says, name, country] : cases) {
        EXPECT_EQ(SystemLanguage::of(says).name, name) << says;
        EXPECT_EQ(SystemLanguage::of(says).tag.substr(3), country) << says;
    }
}

TEST(Log, ErrorsAreRedLinesOfThePlainLevelAndASinkThatFailsHurtsNobody) {
    std::vector<std::string> lines;
    const LogSink before = setLogSink([&](LogType type, std::string_view text) {
        lines.push_back(formatText("{0}:{1}", nameOf(type), text));
        throw std::runtime_error("disk full");
    });
    XLogger::LogErrorFormat("{0} {1}", "{1}", 2);
    XLogger::EditorLogErrorFormat("{0}", 'x');
    setLogEnabled(false);
    XLogger::Log("dropped");
    setLogEnabled(true);
    setLogSink(before);
    EXPECT_EQ(lines, (std::vector<std::string>{"Log:<color=red>{1} 2</color>", "Error:x"}));
}

TEST(Crc, KnownAnswers) {
    static_assert(CRCHelper::CRC32("123456789") == static_cast<int32_t>(0xCBF43926));
    static_assert(CRCHelper::CRC32("abc") == 0x352441C2 && CRCHelper::CRC32("") == -1);
    const std::vector<uint8_t> bytes{'a', 'b', 'c', 'd'};
    EXPECT_EQ(CRCHelper::CRC32(bytes.data(), 3), 0x352441C2);
    EXPECT_EQ(CRCHelper::CRC32(std::span(bytes).first(0)), 0);
    EXPECT_EQ(CRCHelper::CRC32(nullptr, 3), -1);
    EXPECT_EQ(CRCHelper::StructCrc32(1, 0.0f), CRCHelper::StructCrc32(1, -0.0f));
    EXPECT_NE(CRCHelper::StructCrc32(1, 2), CRCHelper::StructCrc32(2, 1));
}

namespace {
struct Camera { std::vector<std::string> log; };
struct CameraState : XStateAction<Camera> {
    void onEnter() override { mOwner->log.push_back(formatText("enter {0}", mStateId)); }
    void onLeave() override { mOwner->log.push_back(formatText("leave {0}", mStateId)); }
};
struct CameraReplay : CameraState, ISetParam<float> {
    void setParam(float speed) override { mOwner->log.push_back(formatText("speed {0}", speed)); }
};
struct CameraMachine : XStateMachine<Camera, CameraState, CameraMachine> {
    void onAddStates() override {
        addState<CameraState>(4);
        addState<CameraReplay>(7);
        addState<CameraState>(7);
    }
};
}  // namespace

TEST(StateMachine, EntersAndLeavesAndHandsOverParametersInBetween) {
    Camera camera;
    const auto machine = CameraMachine::create(&camera);
    EXPECT_EQ(machine->getCurrentStateId(), -1);
    EXPECT_NE(machine->currentState, nullptr);                 // the first one, never entered
    EXPECT_FALSE(machine->changeState(5));
    EXPECT_TRUE(machine->changeState(4));
    EXPECT_TRUE(machine->changeState(4));
    EXPECT_TRUE(machine->changeState(7, 0.5f));
    EXPECT_THROW(machine->changeState(4, 0.5f), std::logic_error);
    EXPECT_EQ(camera.log, (std::vector<std::string>{"enter 4", "leave 4", "enter 4", "leave 4", "speed 0.5", "enter 7", "leave 7"}));
}

TEST(OrderedMap, KeepsTheOrderOfInsertionThroughGrowthAndRemoval) {
    OrderedMap<std::string, int> map;
    for (int i = 0; i < 1000; ++i) map[formatText("{0}", i * 7919 % 1000)] = i;
    EXPECT_TRUE(map.erase("7"));
    EXPECT_FALSE(map.erase(std::string_view("7")));
    EXPECT_EQ(map.eraseIf([](const std::string&, int value) { return value % 2 == 0; }), 500u);
    map["7"] = 2000;
    int last = -1;
    for (const auto& [key, value] : map) {
        EXPECT_LT(last, value);
        last = value;
        EXPECT_EQ(map.at(key), value);
    }
    EXPECT_EQ(last, 2000);
    EXPECT_EQ(map.find("0"), nullptr);                         // went with the even ones
    EXPECT_THROW(map.at("0"), std::out_of_range);
}

TEST(Containers, KeepTheBestAndNumberTheirMembers) {
    XSortList<int> best(3, [](int a, int b) { return a >= b; });
    for (int value : {5, 7, 6, 9, 1}) best.Add(value);
    EXPECT_EQ(best.all(), (std::vector<int>{6, 7, 9}));

    XQueue<int> queue;
    for (int i = 0; i < 5; ++i) { queue.Enqueue(2 * i); queue.Enqueue(2 * i + 1); EXPECT_EQ(queue.Dequeue(), i); }
    EXPECT_EQ(queue.Count(), 5);

    HashSetWithIndex<std::string> names;
    int index = -1;
    EXPECT_TRUE(names.Add("a") && names.Add("b", index) && !names.Add("a", index));
    EXPECT_EQ(index, 0);
    OrderedMap<HashList<int>, int> byList{{{1, 2}, 3}};
    EXPECT_TRUE(byList.contains(HashList<int>{1, 2}) && !byList.contains(HashList<int>{2, 1}));
    EXPECT_EQ(XFraction(1, 2) + XFraction(1, 3), XFraction(5, 6));
    EXPECT_EQ(int(XFraction(7, 0)), 0);

    LoadProgress whole;
    const auto part = std::make_shared<LoadProgress>();
    whole.setValue(0.2f);
    whole.setValue(0.6f, part);
    part->setValue(0.5f);
    EXPECT_FLOAT_EQ(whole, 0.4f);
}

TEST(Pools, BatchesOutliveTheirMakerAndValuesAreWorkedOutOnce) {
    struct Frame { int index = 0; };
    const auto first = XGCClass<Frame>::create();
    first->index = 7;
    std::shared_ptr<Frame> last;
    for (int i = 0; i < 3000; ++i) last = XGCClass<Frame>::create();
    EXPECT_EQ(first->index, 7);
    EXPECT_EQ(last->index, 0);

    int count = 0;
    XCacheDataManager<std::string> values;
    values.add<int>("nearest", [&] { return ++count; });
    EXPECT_EQ(values.get<int>("nearest") + values.get<int>("nearest"), 2);
    values.reset();
    EXPECT_EQ(values.get<int>("nearest"), 2);
}

TEST(Target, ReachesTheEndExactlyAndComesBack) {
    int calls = 0;
    XTargetData<float> zoom(1, 1, [&](float, float target, float way) { ++calls; return 1 + (target - 1) * way; });
    zoom.onUpdate(1 / 30.f);
    EXPECT_EQ(calls, 0);
    zoom.setTargetData(3, XNumber(0.1f));
    for (int i = 0; i < 20; ++i) zoom.onUpdate(1 / 30.f);
    EXPECT_EQ(zoom.getCurrentData(), 3);
    EXPECT_LT(calls, 13);
    zoom.setTargetData(3, XNumber(-0.5f));
    for (int i = 0; i < 5; ++i) zoom.onUpdate(1 / 30.f);
    EXPECT_EQ(zoom.getCurrentData(), 1);
}

TEST(Worker, FailuresAreLoggedAndListenersHearOnTheMainThread) {
    XAsyncHelper& worker = XAsyncHelper::Singleton();
    const Task pump = worker.beginLoop();
    EXPECT_FALSE(worker.beginLoop());
    std::atomic<int> failures = 0;
    const LogSink before = setLogSink([&](LogType, std::string_view) { ++failures; });
    XAsyncUtils::runAsync([] { throw std::runtime_error("no network"); });
    std::thread::id toldOn;
    Connection connection;
    const auto result = XAsyncUtils::runAsync<int>([] { return 42; }, [&] {
        auto made = std::make_shared<XProperty<int>>();
        connection = made->addListener([&](int) { toldOn = std::this_thread::get_id(); });
        return made;
    });
    happens([&] { return result->getProperty() == 42; }, pump);
    worker.endLoop();
    setLogSink(before);
    EXPECT_EQ(result->getProperty(), 42);
    EXPECT_EQ(toldOn, std::this_thread::get_id());
    EXPECT_EQ(failures, 1);
}
