/*
 * A pool of nodes, the background worker and routines bound to a helper node are run here with a
 * real engine, since results and routines move on as its frames are drawn.
 */
#include "engine/scene_helpers.h"

#include "core/patience.h"
#include "core/worker.h"
#include "engine/shown.h"

using namespace engine;

TEST(SceneHelpers, PooledObjectsComeBackSwitchedOffAndDeadOnesDoNot) {
    Engine engine({.step = 0.05});
    XObjectPool pool;
    const Handle<Node> pattern = newNode("cell");
    const Handle<Node> first = pool.pop(3, pattern), second = pool.pop(3, pattern);
    EXPECT_NE(first, second);
    EXPECT_TRUE(first->active());
    pool.push(3, first);
    pool.push(3, second);
    destroyNow(second);
    // The dead node was pushed last and must be passed over. A node from the pool comes back
    // switched off, unlike a new one, so whoever pops it has to switch it on.
    EXPECT_EQ(pool.pop(3, pattern), first);
    EXPECT_FALSE(first->active());
}

TEST(SceneHelpers, TheWorkerRunsWithTheFrameLoopAndARoutineEndsWithItsOwner) {
    // The helper is destroyed in each round, so the next one also proves that Instance() gives a
    // living one again.
    for (int round = 0; round < 2; ++round) {          // a second engine starts it anew
        Engine engine({.step = 0.05});
        const auto result = XAsyncUtils::runSync<int>([] { return 42; }, [] { return std::make_shared<XProperty<int>>(); });
        int calls = 0;
        const Handle<CoroutineHelper> helper = CoroutineHelper::Instance();
        helper->Begin([&] { ++calls; });
        EXPECT_EQ(calls, 0);
        engine.frame();
        EXPECT_EQ(calls, 1);
        helper->Begin([&] { ++calls; });
        // The second routine has not run yet, so it must end with its owner and leave the count at
        // 1. The worker's result does not hang on that node and still arrives while frames go by.
        destroyNow(helper->node);
        EXPECT_TRUE(happens([&] { return result->getProperty() == 42; }, [&] { engine.frame(); }));
        EXPECT_EQ(calls, 1);
    }
}
