// The frame loop as the game runs it: timers, then main-thread tasks twice, then routines; values tell their listeners.
#include <cmath>
#include <thread>

#include "core/property_binding.h"
#include "core/tasks.h"
#include "core/timers.h"

namespace {
using Log = std::vector<std::string>;

// The clock stands before the timers and routines that refer to it, and the errors before the sink
// that writes into them. The destructor's body gives the old sink back while the members still
// live, so no later line reaches a dead list.
struct FrameLoopTest : testing::Test {
    Clock clock;
    XTimeManager timers{clock};
    Routines routines{clock};
    Log log, errors;
    LogSink before = setLogSink([this](LogType, std::string_view text) { errors.emplace_back(text); });
    ~FrameLoopTest() override { setLogSink(before); }

    TimerCallback note(std::string text) { return [this, text] { log.push_back(text); }; }
    // The log is emptied first, so the result holds this frame alone. The tasks get two rounds:
    // what a task adds during the first is run in the second, still before the routines.
    Log frame(double length) {
        log.clear();
        clock.advance(length);
        timers.onUpdate();
        ThreadHelper::onUpdate();
        ThreadHelper::onUpdate();
        routines.onFrame();
        return log;
    }
};
}  // namespace

TEST_F(FrameLoopTest, EverythingFiresInTheStatedOrder) {
    XProperty<int> score;
    // The connection has to be kept, for the listener is dropped when its connection goes.
    const Connection first = score.addListener([&](int value) { log.push_back(formatText("score {0}", value)); });
    // Calls of every frame and repeating calls run newest first, while delayed calls run in the
    // order in which they were scheduled, whatever their due times.
    timers.tickUpdate(note("tick 1"));
    timers.tickUpdate(note("tick 2"));
    timers.intervalCall(0.1, note("repeat 1"));
    timers.intervalCall(0.1, note("repeat 2"));
    timers.delayCallUnscale(0.1, note("unscaled"));
    timers.delayCall(0.1, [&] {
        log.push_back("late");
        timers.delayCall(0, note("at once"));                  // in the same walk
    });
    timers.delayCall(0.05, [&] { score.setProperty(1); });     // due earlier, scheduled later
    ThreadHelper::addTask([&] { log.push_back("task"); ThreadHelper::addTask(note("task of a task")); });
    // An empty task is passed over, and the tasks after it still run.
    ThreadHelper::addTask(nullptr);
    // The fixture comes in as a parameter, not as a capture: a coroutine keeps its parameters, but
    // the captures stay in the lambda, a temporary that is gone when the routine goes on.
    routines.start([](FrameLoopTest& test) -> Routine {
        co_await nextFrame();
        test.log.push_back("routine");
    }(*this));
    // Time is at 0.25, so the rounds due at 0.1 and 0.2 are both over, yet one is called. The
    // other follows at 0.26, and at 0.27 nothing is due before 0.3.
    EXPECT_EQ(frame(0.25), (Log{"late", "score 1", "at once", "repeat 2", "repeat 1", "unscaled", "tick 2", "tick 1", "task",
                                "task of a task", "routine"}));
    // The repeating calls are behind by one round and catch up, once a frame.
    EXPECT_EQ(frame(0.01), (Log{"repeat 2", "repeat 1", "tick 2", "tick 1"}));
    EXPECT_EQ(frame(0.01), (Log{"tick 2", "tick 1"}));

    timers.setPause(true);
    timers.delayCallUnscale(0.1, note("unscaled"));
    // While paused, unscaled calls and calls of every frame go on, but the scaled time stays at
    // 0.27. The 0.04 after the pause brings it to 0.31, past the round due at 0.3.
    EXPECT_EQ(frame(0.3), (Log{"unscaled", "tick 2", "tick 1"}));
    timers.setPause(false);
    EXPECT_EQ(frame(0.04), (Log{"repeat 2", "repeat 1", "tick 2", "tick 1"}));
}

TEST_F(FrameLoopTest, TimeRunsAtMostAHundredTimesAsFastAndNeverBackwards) {
    // After 0.1 real seconds a wish for infinity gives 0.1 * 100 = 10. NaN compares false with any
    // number, so it needs care to end at 0 like the negative scale.
    for (const auto& [wanted, seconds] : {std::pair(0.5, 0.05f), {INFINITY, 10}, {-1, 0}, {std::nan(""), 0}}) {
        timers.setWorldTimeScale(wanted);
        clock.advance(0.1);
        EXPECT_FLOAT_EQ(clock.delta, seconds) << wanted;
    }
}

TEST_F(FrameLoopTest, CallbacksMayCancelAndThrowAndNobodyRunsTwiceOrIsLost) {
    // The list has its full size from the start because the callbacks look their handles up in it
    // later. They run in frame(), when all the handles have been filled in.
    std::vector<uint64_t> handles(9);
    auto fails = [](const char* what) { return [what] { throw std::runtime_error(what); }; };
    // Cancels the running call, the delayed call right behind it, and one call each of the
    // repeating and every-frame kinds, whose turns come later in the same frame.
    handles[0] = timers.delayCall(0, [&] {
        log.push_back("delay");
        for (int i : {0, 1, 4, 7}) timers.cancelCall(handles[i]);      // itself, and others before and behind it
    });
    handles[1] = timers.delayCall(0, note("cancelled"));
    handles[2] = timers.delayCall(0, fails("delay"));
    handles[3] = timers.intervalCall(0.1, note("repeat"));
    handles[4] = timers.intervalCall(0.1, note("cancelled"));
    // Cancelling itself while it runs lets this call finish and takes away its next round.
    handles[5] = timers.intervalCall(0.1, [&] { log.push_back("once"); timers.cancelCall(handles[5]); });
    // This one does not cancel itself, and still the second frame adds no error: a repeating call
    // that throws is not called again.
    timers.intervalCall(0.1, fails("repeat"));
    handles[6] = timers.tickUpdate(note("tick"));
    handles[7] = timers.tickUpdate(note("cancelled"));
    // It cancels itself and then throws, so both have to be dealt with after the same call.
    handles[8] = timers.tickUpdate([&] { timers.cancelCall(handles[8]); throw std::runtime_error("tick"); });
    ThreadHelper::addTask(fails("task"));
    ThreadHelper::addTask(note("task"));
    EXPECT_EQ(frame(0.1), (Log{"delay", "once", "repeat", "tick", "task"}));
    // One line for each failure, with the kind of call in front. A failure does not keep the calls
    // after it from running.
    EXPECT_EQ(errors, (Log{"delayed call: delay", "repeating call: repeat", "call of every frame: tick", "task for the main thread: task"}));
    EXPECT_EQ(frame(0.1), (Log{"repeat", "tick"}));
    EXPECT_EQ(errors.size(), 4u);
    // The last digit differs by kind: 0 for this delayed call, the first of all handles, and 2 for
    // a call of every frame.
    EXPECT_EQ(handles[0], 10u);
    EXPECT_EQ(handles[6] % 10, 2u);
}

TEST(Timers, WhatACancelledCallbackHoldsMayUseTheTimersWhenItDies) {
    Clock clock;
    XTimeManager timers{clock};
    struct View {
        XTimeManager& timers;
        uint64_t handle;
        // Calls back into the timers from a destructor. If they let go of a cancelled callback in
        // the middle of changing their own lists, this would change the same lists under their
        // hands.
        ~View() { timers.cancelCall(handle); timers.delayCall(0, [] {}); }
    };
    for (int i = 0; i < 50; ++i) {
        const uint64_t other = timers.delayCall(1000, [] {});
        // The View given to make_shared is a temporary that dies on this line, so the destructor
        // runs for it and later once more for the shared one.
        auto view = std::make_shared<View>(View{timers, other});
        timers.cancelCall(timers.delayCall(1000, [view] {}));
    }
    // Nothing is expected in words: the test passes when both walks, including the calls that the
    // dying Views have scheduled, come to their end.
    clock.advance(0.1);
    timers.onUpdate();
    timers.onUpdate();
}

TEST(Property, ListenersMayComeGoSetAndEndTheHolderWhileTheyAreTold) {
    Log log;
    // Held by pointer so that a listener can end the property in the middle of its own call.
    auto property = std::make_unique<XProperty<int>>();
    Connection a, b, c, d;
    // Setting 2 from within the round of 1 starts a whole round of its own, which ends before the
    // outer one goes on: a1, a2, b2, c2, then b1, c1.
    a = property->addListener([&](int value) {
        log.push_back(formatText("a{0}", value));
        if (value == 1) property->setProperty(2);              // the others hear 2 first, then 1
        if (value == 3) {
            c = {};                                            // its owner is gone: not called any more
            // A listener added during a round is not told in that round: d misses 3 and first
            // hears 4.
            d = property->addListener([&](int now) { log.push_back(formatText("d{0}", now)); });
        }
        // The property dies while its listeners are being told, and b and d still hear 4. The
        // running callback must outlive it too.
        if (value == 4) property = nullptr;
    });
    b = property->addListener([&](int value) { log.push_back(formatText("b{0}", value)); });
    c = property->addListener([&](int value) { log.push_back(formatText("c{0}", value)); });
    property->setProperty(1);
    EXPECT_EQ(property->getProperty(), 2);
    // The value is 2 already, and no second round of 2 follows. The two calls after it bring a
    // single round of 3 between them.
    property->setPropertyOnce(2);
    property->setValue(3);
    property->refresh();
    property->setProperty(4);
    EXPECT_EQ(log, (Log{"a1", "a2", "b2", "c2", "b1", "c1", "a3", "b3", "a4", "b4", "d4"}));
    EXPECT_FALSE(b.connected());
}

namespace {
struct Scoreboard {
    int shown = 0, times = 0;
    void show(int value) { shown = value; ++times; }
};
}  // namespace

TEST(Property, AListenerIsKnownByOwnerAndFunction) {
    XProperty<int> property;
    // Two owners with the same function, so that a search by function alone would be found out.
    Scoreboard home, away;
    // The same owner and function may be added twice and then count as two. The removal below
    // takes away one of them, so home still hears 5 once.
    const Connection kept[] = {property.addListener(&home, &Scoreboard::show), property.addListener(&home, &Scoreboard::show),
                               property.addListener(&away, &Scoreboard::show)};
    property.removeListener(&home, &Scoreboard::show);
    property.setProperty(5);
    EXPECT_EQ(home.times, 1);
    EXPECT_EQ(away.times, 1);

    XRefData<int> banner;
    // A bound banner is a window on the property: what is set on it lands there, and its listeners
    // hear of it.
    banner.bindProperty(property);
    const Connection watched = banner.addListener(&home, &Scoreboard::show);
    banner.setValue(6);
    EXPECT_EQ(property.getProperty(), 6);
    EXPECT_EQ(home.times, 3);                                  // by the property itself, and through the banner
    // After release the banner no longer follows, so 7 reaches home just by the property's own
    // listener, and the banner falls back to an int's default.
    banner.release();
    property.setProperty(7);
    EXPECT_EQ(home.times, 4);
    EXPECT_EQ(banner.getValue(), 0);
}

TEST(Property, AViewThatFailsOrClosesInItsFirstCallLeavesNothingBehind) {
    XProperty<int> property(3);
    Log log;
    auto pool = [] { return XCachePool::Singleton().pop<XPropertyBingderMgr>(); };
    auto view = pool();
    // The last argument asks for a first call at once, with the present value 3.
    view->bindProperty(&property, [&](int value) { log.push_back(formatText("{0}", value)); }, true);
    EXPECT_EQ(view->bindProperty(static_cast<XProperty<int>*>(nullptr), [](int) {}, true), nullptr);
    // The exception comes out of bindProperty. If that binding stayed, the property could call it
    // again when 4 is set.
    EXPECT_THROW(view->bindProperty(&property, [](int) { throw std::runtime_error("no such label"); }, true), std::runtime_error);
    view->unbindProperties();
    property.setProperty(4);
    EXPECT_EQ(log, Log{"3"});

    // Short strings lie within the object itself. This one has its text on the heap, so using it
    // after the callback was destroyed would not pass unnoticed so easily.
    const std::string name = "a text too long to lie within the callback";
    // The view goes back to its pool during the first call, while bindProperty is still running.
    // The callback must live until it returns, and the binding must then be gone, for 5 is not
    // logged.
    IPropertybinder* const binder = view->bindProperty(&property, [&, name](int) {
        XCachePool::Singleton().push(std::move(view));
        log.push_back(name);                                   // what the callback holds is still there
    }, true);
    property.setProperty(5);
    EXPECT_EQ(log, (Log{"3", name}));
    view = pool();
    EXPECT_EQ(view->bindProperty(&property, [](int) {}, false), binder);       // used again
}
