#include "engine/scene_helpers.h"

#include <thread>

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
    EXPECT_EQ(pool.pop(3, pattern), first);
    EXPECT_FALSE(first->active());
}

TEST(SceneHelpers, TheWorkerRunsWithTheFrameLoopAndARoutineEndsWithItsOwner) {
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
        destroyNow(helper->node);
        for (int i = 0; i < 1000 && result->getProperty() != 42; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            engine.frame();
        }
        EXPECT_EQ(result->getProperty(), 42);
        EXPECT_EQ(calls, 1);
    }
}

TEST(SceneHelpers, OneSkinIsMadeOfMany) {
    Engine engine({.step = 0.05});
    const Handle<Node> figure = newNode("figure"), bone = newNode("Hips", figure);
    const auto dress = [&](const char* name, Colour colour, bool on) {
        const Handle<ShownSkin> skin = newNode(name, figure)->add<ShownSkin>();
        skin->mesh = makeAsset<Mesh>(*Mesh::quad());
        skin->mesh->weights.resize(4);
        skin->mesh->bindPoses.resize(1);
        skin->bones = {bone};
        const Asset<Texture> cloth = makeAsset<Texture>(8, 8);
        cloth->setBlock(0, 0, 8, 8, std::vector<Colour>(64, colour));
        skin->materials = {makeAsset<Material>(Shader::plain())};
        skin->materials.front()->set("_MainTex", cloth);
        skin->setOn(on);
    };
    dress("shirt", Colour::white(), true);
    dress("cap", Colour::black(), false);
    dress("shorts", Colour::black(), true);
    EXPECT_EQ(FindChildRecursive(figure, "hips"), bone);

    const std::vector<Handle<ShownSkin>> skins = CombineSkin(figure)->all<ShownSkin>(Inactive::see);
    ASSERT_EQ(skins.size(), 1u);
    const Mesh& mesh = *skins.front()->mesh;
    EXPECT_EQ(mesh.fault(), "");
    ASSERT_EQ(mesh.vertices.size(), 8u);
    EXPECT_EQ(skins.front()->bones, std::vector(2, bone));
    const Asset<Texture> cloth = skins.front()->materials.front()->get<Asset<Texture>>("_MainTex");
    const auto middle = [&](size_t first) {            // of a part, in the common texture
        vec2 sum;
        for (size_t i = first; i < first + 4; ++i) sum = sum + mesh.uv[0][i] * 0.25f;
        return cloth->sample(sum.x, sum.y);
    };
    EXPECT_GT(middle(0).r, 0.9f);
    EXPECT_LT(middle(4).r, 0.1f);
}
