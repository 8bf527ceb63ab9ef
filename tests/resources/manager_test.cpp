#include "resources/manager.h"

#include "core/timers.h"
#include "engine/engine.h"
#include "platform/sdk.h"
#include "resources/scene_localization.h"
#include "resources/scene_resources.h"

using namespace engine;

/// What was logged as errors and warnings since the last look.
static std::vector<std::string> heard;

struct Resources : testing::Test {
    Engine engine{{.step = 0.05}};
    LogSink before = setLogSink([](LogType, std::string_view line) { heard.emplace_back(line); });
    Resources() {
        registerResourceTypes();
        setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            if (path.starts_with("kits/")) {
                const std::string png = Texture(1, 1).png();
                return std::vector<uint8_t>(png.begin(), png.end());
            }
            if (path != "ui/bench.json" && path != "ui/list.json") return {};
            const std::string text = path == "ui/list.json" ? "[]" : R"({"name": "bench", "nodes": [{"name": "seat"}]})";
            return std::vector<uint8_t>(text.begin(), text.end());
        });
        heard.clear();
    }
    ~Resources() override {
        setLogSink(before);
        setAssetSource({});
    }
    static size_t inUse(const std::string& what) {     // by the list for developers
        heard.clear();
        ResManger::log();
        for (const std::string& line : heard)
            if (const size_t at = line.find(what); at != std::string::npos) return std::stoul(line.substr(at + what.size()));
        return ~size_t(0);
    }
    void pass(int frames) {
        for (int i = 0; i < frames; ++i) {
            engine.frame();
            XTimeManager::Singleton().onUpdate();
        }
    }
};

TEST(ResourceCache, TheLastUnusedAssetsStayAndTheOldestGoes) {
    std::string read, gone;
    ResStrategy_CacheQueue<TextAsset> cache(
        2, true, [&](const std::string& path) { return read += path, makeAsset<TextAsset>(path); },
        [&](const Asset<TextAsset>& asset) { gone += asset->text; });
    std::map<std::string, Asset<TextAsset>> held;
    for (const char* path : {"a", "b", "c", "a"}) held[path] = cache.load(path);
    cache.unload(held["a"]);                           // somebody else still has it
    for (const char* path : {"a", "b", "c"}) cache.unload(held[path]);
    cache.unload(held["b"]);                           // once too often
    EXPECT_EQ(gone, "a");
    EXPECT_EQ(cache.load("b"), held["b"]);
    cache.load("a");
    EXPECT_EQ(read, "abca");
    cache.unloadAllUnused();
    EXPECT_EQ(gone, "ac");
}

TEST_F(Resources, ATemplateStaysForAMomentAndForAsLongAsItsObjectsLive) {
    const auto first = ResManger::loadGameObject("ui/bench"), second = ResManger::loadGameObject("ui/bench");
    ResManger::Destroy(first);
    destroy(second);                                   // without the manager
    pass(1);
    EXPECT_EQ(inUse("gameobjects数量:"), 0u);
    EXPECT_EQ(inUse("prefabs数量:"), 1u);
    const auto again = ResManger::loadGameObject("ui/bench");
    pass(5);
    EXPECT_EQ(inUse("prefabs数量:"), 1u);
    ResManger::Destroy(again);
    pass(5);
    EXPECT_EQ(inUse("prefabs数量:"), 0u);
    EXPECT_FALSE(ResManger::loadGameObject("ui/none"));
    EXPECT_FALSE(ResManger::loadGameObject("ui/list")) << "it describes no node";
    pass(5);
    EXPECT_EQ(inUse("prefabs数量:"), 0u);
}

TEST_F(Resources, WhoLooksThroughManyKitsKeepsOnlyTheOneThatHeWears) {
    size_t afterTwenty = 0;
    const auto worn = ResManger::loadTexture("kits/0");
    const auto made = ResManger::newMaterial(Shader::plain());
    made->set("_MainTex", worn);
    for (int kit = 1; kit <= 200; ++kit) {
        const auto look = ResManger::newMaterial(made);
        look->set("_MainTex", ResManger::loadTexture("kits/" + std::to_string(kit)));
        ResManger::refMaterial(look, false);           // and nobody gives it back
        if (kit == 20) afterTwenty = heldAssets();
    }
    EXPECT_EQ(heldAssets(), afterTwenty);
    EXPECT_EQ(ResManger::loadTexture("kits/0"), worn);
}

TEST_F(Resources, AMaterialGivesItsPicturesBackWithItsLastUser) {
    const auto picture = ResManger::newT2d(2, 2);
    const auto material = ResManger::newMaterial(Shader::plain());
    ResManger::refMaterialTex(material, picture);
    const auto copy = ResManger::newMaterial(material);            // holds the picture too
    const Handle<Node> node = ResManger::newGameObject("wall", "test");
    ResManger::refGameObject(node, copy);
    ResManger::unloadMaterial(material);
    EXPECT_EQ(inUse("图片数量:"), 1u);
    ResManger::Destroy(node);
    EXPECT_EQ(inUse("图片数量:"), 0u);
    heard.clear();
    ResManger::unloadMaterial(material);               // nobody knows it any more
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(Resources, ASceneMayNameWhatItsThingsShow) {
    const Handle<Node> scene = newNode("pitch"), wall = newNode("wall", scene);
    scene->setActive(false);
    const Handle<ShownMesh> shown = wall->add<ShownMesh>();
    shown->mesh = Mesh::quad();
    const Handle<SceneResHolder> holder = scene->add<SceneResHolder>();
    holder->rendererDatas = {{.target = wall, .lightmapIndex = 1, .lightmapScaleOffset = {0.5f, 0.5f, 0, 0}},
                             {.target = wall, .lightmapIndex = 7}};
    holder->lightSkybox.lightmaps = {"kits/1", "kits/2"};
    scene->setActive(true);
    const auto* const light = shown->overrides.find("_LightMap");
    ASSERT_TRUE(light);
    EXPECT_EQ(shown->mesh, Mesh::quad()) << "it keeps what nobody names another for";
}

/// Whichever of the two begins first.
TEST_F(Resources, WhatASceneNamesIsOfItsEditionToo) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        const std::string board = R"({"shader": "sprite", "properties": {"_MainTex": "boards"}})";
        const std::string file = path == "wall.material" ? board : path == "boards.png" ? Texture(1, 1).png() : path == "boards_abroad.png" ? Texture(2, 1).png() : "";
        return file.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(file.begin(), file.end()));
    });
    SdkManager::data.xm_game_id = "kp27xe";
    for (const bool isHolderFirst : {true, false}) {
        const Handle<Node> scene = newNode("pitch"), wall = newNode("wall", scene);
        scene->setActive(false);
        const Handle<ShownMesh> shown = wall->add<ShownMesh>();
        Handle<SceneResHolder> holder;
        if (isHolderFirst) holder = scene->add<SceneResHolder>();
        scene->add<SceneLocalization>()->texs = {{"boards", {{"kp27xe", "boards_abroad"}}}};
        if (!isHolderFirst) holder = scene->add<SceneResHolder>();
        holder->rendererDatas = {{.target = wall, .sharedMaterials = {"wall"}, .lightmapIndex = 0}};
        holder->lightSkybox = {.skybox = "wall", .lightmaps = {"boards"}};
        scene->setActive(true);
        const auto widthOn = [](const Asset<Material>& look) { return look->get<Asset<Texture>>("_MainTex")->width(); };
        EXPECT_EQ(widthOn(shown->materials.at(0)), 2);
        EXPECT_EQ(widthOn(sceneLook().sky), 2);
        EXPECT_EQ(std::get<TextureSlot>(*shown->overrides.find("_LightMap")).texture->width(), 2);
        destroyNow(scene);
        sceneLook().sky = nullptr;
    }
    SdkManager::data = {};
}

TEST_F(Resources, ASceneShowsThePicturesOfItsEdition) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        if (path != "boards.png" && path != "boards_abroad.png") return {};
        const std::string png = Texture(path == "boards.png" ? 1 : 2, 1).png();
        return std::vector<uint8_t>(png.begin(), png.end());
    });
    SdkManager::data.xm_game_id = "kp27xe";
    const auto material = makeAsset<Material>(Shader::plain());
    material->set("_MainTex", load<Texture>("boards"));
    const auto makeScene = [&] {
        const Handle<Node> scene = newNode("pitch");
        scene->setActive(false);
        newNode("wall", scene)->add<ShownMesh>()->materials = {material};
        scene->add<SceneLocalization>()->texs = {{"boards", {{"kp27", "none"}, {"kp27xe", "boards_abroad"}}},
                                                 {"sky", {{"kp27xe", ""}}}};
        scene->setActive(true);
        return scene;
    };
    const auto widthOn = [](const Material& shown) { return shown.get<Asset<Texture>>("_MainTex")->width(); };
    const Handle<Node> scene = makeScene(), next = makeScene();
    EXPECT_EQ(widthOn(*scene->all<ShownMesh>(Inactive::see)[0]->materials[0]), 2);
    EXPECT_EQ(widthOn(*material), 1) << "others show the usual one";
    destroyNow(scene);                                 // its end changes nothing for the next one
    EXPECT_EQ(ResManger::hookTex("boards"), "boards_abroad");
    EXPECT_EQ(ResManger::hookTex("sky"), "sky");
    destroyNow(next);
    EXPECT_FALSE(ResManger::hookTex);
    SdkManager::data = {};
}
