/*
 * Drives coroutines by hand, frame by frame, and compares the order of their steps with a written
 * list. The routines and the fixture's frame() write into one log, where "-" opens a frame and
 * "end" stands before its late part; what comes before the first "-" happened within start(). A
 * frame has to advance the clock first, because waits of some seconds measure by it. Exceptions
 * that no routine catches arrive in a second list, through the log's sink. syncRun is tried
 * without any frames.
 */
#include "core/routine.h"

#include <stdexcept>

#include "core/log.h"

namespace {
/// Says in a list that it died, as locals of a stopped routine must.
struct Local {
    std::vector<std::string>& log;
    std::string name;
    ~Local() { log.push_back("~" + name); }
};

struct RoutineTest : testing::Test {
    Clock clock;
    Routines routines{clock};
    std::vector<std::string> log, errors;
    LogSink before = setLogSink([this](LogType, std::string_view text) { errors.emplace_back(text); });
    ~RoutineTest() override { setLogSink(before); }

    void frame(double length = 0.1) {
        clock.advance(length);
        log.push_back("-");
        routines.onFrame();
        log.push_back("end");
        routines.onEndOfFrame();
    }
    using Log = std::vector<std::string>;
};

// Fails, if told to, only after its wait, so the exception arises in a resumed step and not within
// start().
Routine inner(std::vector<std::string>& log, bool fails) {
    const Local local{log, "inner"};
    log.push_back("inner");
    co_await nextFrame();
    if (fails) throw std::runtime_error("lost the ball");
    log.push_back("inner again");
}
// Ends without ever waiting, so whoever awaits it can go on at once.
Routine instant(int& count) { ++count; co_return; }
}  // namespace

TEST_F(RoutineTest, StepsComeInTheStatedOrder) {
    bool ready = false;
    // The lambdas capture nothing and take what they need as parameters, which live in the
    // routine's own frame.
    auto waits = [](std::vector<std::string>& log, bool& ready) -> Routine {
        log.push_back("a1");
        co_await until([&] { return ready; });          // true from the start, and yet first tested in the next frame
        log.push_back("a2");
        // The first wait ends late in the same frame, after "end". The second one starts there and
        // so lasts until the end of the next frame.
        co_await endOfFrame();
        log.push_back("a3");
        co_await endOfFrame();
        log.push_back("a4");
    };
    auto nests = [](std::vector<std::string>& log) -> Routine {
        co_await inner(log, false);
        log.push_back("b2");
        // Begins at 0.1 and is due at 0.25. The second frame ends at 0.2, the paused one adds
        // nothing, and the fourth reaches 0.3.
        co_await seconds(0.15);
        log.push_back("b3");
    };
    ready = true;
    const RoutineId first = routines.start(waits(log, ready));
    const RoutineId second = routines.start(nests(log));
    frame(); frame();
    EXPECT_TRUE(routines.running(second));
    EXPECT_FALSE(routines.running(first));
    clock.scale = 0;                                    // paused: `seconds` waits on
    frame();
    clock.scale = 1;
    frame();
    EXPECT_EQ(log, (Log{"a1", "inner", "-", "a2", "inner again", "~inner", "b2", "end", "a3", "-", "end", "a4", "-", "end",
                        "-", "b3", "end"}));
    EXPECT_FALSE(routines.running(second));
    EXPECT_TRUE(errors.empty());
}

TEST_F(RoutineTest, StoppingFreesAllLocalsAndFromInsideActsAtTheNextWait) {
    // Stopping destroys from the inside out: the awaited routine's local goes first, then the one
    // of the routine that waits for it.
    auto outer = [](std::vector<std::string>& log) -> Routine {
        const Local local{log, "outer"};
        co_await inner(log, false);
    };
    const RoutineId id = routines.start(outer(log), 7);
    routines.start(outer(log), 8);
    log.clear();
    routines.stopOwnedBy(7);
    EXPECT_EQ(log, (Log{"~inner", "~outer"}));
    EXPECT_FALSE(routines.running(id));
    // Ends the routine of owner 8, which stopOwnedBy(7) left alone. Its locals write into the log,
    // so it has to be over before the log dies.
    routines.stopAll();

    // Passed by reference, as the number is known only when start() returns. The routine has
    // reached its first wait by then and reads the number in the next frame.
    RoutineId self;
    auto stopsItself = [](Routines& routines, RoutineId& self, std::vector<std::string>& log) -> Routine {
        const Local local{log, "self"};
        co_await nextFrame();
        // A running coroutine cannot be destroyed under its own feet, so it goes on to its next
        // wait, and its locals die there, still in the same frame.
        routines.stop(self);
        log.push_back("still here");
        co_await nextFrame();
        log.push_back("never");
    };
    self = routines.start(stopsItself(routines, self, log));
    log.clear();
    frame(); frame();
    EXPECT_EQ(log, (Log{"-", "still here", "~self", "end", "-", "end"}));
}

TEST_F(RoutineTest, ExceptionsPassOutwardAndAreLoggedOnce) {
    auto catches = [](std::vector<std::string>& log) -> Routine {
        // "~inner" comes before the message: the inner routine's locals are gone by the time the
        // outer one catches.
        try { co_await inner(log, true); } catch (const std::runtime_error& error) { log.push_back(error.what()); }
        co_await inner(log, true);
        log.push_back("never");
    };
    // Supplies the words for the owner's number in the logged line, here "player 9".
    routines.describeOwner = [](RoutineOwner owner) { return formatText("player {0}", owner); };
    const RoutineId id = routines.start(catches(log), 9);
    frame(); frame(); frame();
    EXPECT_EQ(log, (Log{"inner", "-", "~inner", "lost the ball", "inner", "end", "-", "~inner", "end", "-", "end"}));
    EXPECT_EQ(errors, (Log{"routine of player 9: lost the ball"}));
    EXPECT_FALSE(routines.running(id));
}

TEST_F(RoutineTest, SyncRunPassesOverWaitsButNotOverWhatHasNotHappened) {
    // No clock and no frames take part, so the wait of 1000 seconds has to be passed over, not sat
    // out.
    auto loads = [](std::vector<std::string>& log, bool& loaded, int& count) -> Routine {
        co_await seconds(1000);
        for (int i = 0; i < 100'000; ++i) co_await instant(count);      // needs no stack for each
        co_await inner(log, false);
        co_await until([&] { return loaded; });
        log.push_back("loaded");
    };
    bool loaded = true;
    int count = 0;
    syncRun(loads(log, loaded, count));
    EXPECT_EQ(log, (Log{"inner", "inner again", "~inner", "loaded"}));
    EXPECT_EQ(count, 100'000);
    loaded = false;
    // Nothing else runs that could make the condition true, so waiting on would never end; an
    // exception is thrown instead.
    EXPECT_THROW(syncRun(loads(log, loaded, count)), std::runtime_error);
}
