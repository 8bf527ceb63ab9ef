// Figures are put together from parts.
#include <gtest/gtest.h>

#include <set>

#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "config/tables/lobby.h"
#include "engine/engine.h"
#include "modules/show/player_models.h"
#include "presentation/looks/assembly.h"
#include "presentation/register.h"
#include "resources/manager.h"
#include "resources/skins.h"

using namespace engine;

struct Figures : testing::Test {
    Engine engine{{.step = 1.0 / 60}};
    FuncSwitchConfig& switches = FuncSwitchConfig::Singleton();
    const FuncSwitchConfig before = switches;
    Figures() {
        readAssetsFrom("data"), registerResourceTypes(), registerPresentationTypes();
        switches.MeshCombine_SameMaterial = switches.MeshCombine_DifferentMaterial = false;
    }
    ~Figures() override { switches = before; }

    static Handle<Node> made(const ModelRequest& asked) {
        Handle<Node> figure;
        syncRun(loadModelCor(asked, [&](Handle<Node> root) { return bool(figure = root); }));
        return figure;
    }
    static std::string colourOf(Handle<Node> figure, const char* part) {
        const Colour colour = figure->child(part)->get<ShownSkin>()->materials.front()->get<Colour>("_AlbedoColor");
        return formatText("{0} {1} {2}", toByte(colour.r), toByte(colour.g), toByte(colour.b));
    }
};

TEST_F(Figures, NobodyHasADoubleInHisClub) {
    std::map<int, std::set<std::string>> clubs;
    size_t men = 0;
    for (const FootballerConfigItem& man : ConfigReader::ReadCSV<FootballerConfigItem>("lobby/footballers")) {
        const PlayerModelDataPack* const look = PlayerModelModule::Instance().getPlayerModelData(man.card().low_model);
        ASSERT_TRUE(look) << man.ID << ": run make_models";
        std::string seen = look->low.faceData->colorTexPack.headTex + look->low.faceData->colorTexPack.beardTex + std::to_string(look->low.faceData->colorHair.r);
        for (const PlayerModelDataUnit& unit : look->low.units) if (unit.meshFilePath.starts_with("hair/")) seen += unit.meshFilePath;
        EXPECT_TRUE(clubs[man.ID / 100].insert(seen).second) << man.ID << " looks like a team-mate: " << seen;
        ++men;
    }
    EXPECT_GE(men, 216u);
}

TEST_F(Figures, TheKitsPartsComeBeforeHisOwn) {
    const Handle<Node> man = made({.modelName = "105", .isGK = true, .shoesResName = "yellow"}), own = made({.modelName = "105"});
    ASSERT_TRUE(man && own);
    EXPECT_TRUE(man->child("gloves")) << "he keeps goal today";
    EXPECT_FALSE(own->child("gloves"));
    EXPECT_EQ(colourOf(man, "shoes"), "233 193 46");
    EXPECT_NE(colourOf(own, "shoes"), colourOf(man, "shoes"));
    EXPECT_EQ(man->child("pants")->get<ShownSkin>()->materials, man->child("cloth")->get<ShownSkin>()->materials) << "one kit";
    for (const Handle<ShownSkin>& part : man->all<ShownSkin>(Inactive::see))
        for (const Handle<Node>& bone : part->bones) EXPECT_TRUE(bone) << part->node->name;
}

TEST_F(Figures, InAMatchAManIsOneMesh) {
    const Handle<Node> apart = made({.modelName = "101", .isLowModel = true, .isGK = true});
    switches.MeshCombine_DifferentMaterial = true;
    const Handle<Node> man = made({.modelName = "101", .isLowModel = true, .isGK = true});
    ASSERT_TRUE(apart && man);

    const std::vector<Handle<ShownSkin>> skins = man->all<ShownSkin>(Inactive::see), parts = apart->all<ShownSkin>(Inactive::see);
    ASSERT_EQ(skins.size(), 1u);
    const Mesh& whole = *skins[0]->mesh;
    EXPECT_EQ(whole.fault(), "");
    EXPECT_EQ(whole.sections.size(), skins[0]->materials.size());
    EXPECT_EQ(whole.bindPoses.size(), parts[0]->mesh->bindPoses.size()) << "parts share their bones";
    // Each corner still follows the bones that it followed before.
    const auto places = [](const std::vector<Handle<ShownSkin>>& all) {
        std::multiset<std::tuple<int, int, int>> found;
        for (const Handle<ShownSkin>& skin : all)
            for (size_t i = 0; i < skin->mesh->vertices.size(); ++i) {
                const BoneWeight& weight = skin->mesh->weights[i];
                vec3 at;
                for (size_t k = 0; k < 4; ++k)
                    at += (skin->bones[weight.bones[k]]->matrix() * skin->mesh->bindPoses[weight.bones[k]]).point(skin->mesh->vertices[i]) * weight.weights[k];
                found.insert({toInt(at.x * 1000), toInt(at.y * 1000), toInt(at.z * 1000)});
            }
        return found;
    };
    EXPECT_EQ(places(skins), places(parts));
}

TEST_F(Figures, ACloseUpMayShowTheLobbysHeadOnABodyOfTheMatch) {
    const auto headOf = [](bool isDetailed) { return made({.modelName = "105", .isLowModel = true, .headHighModel = isDetailed})->child("head")->get<ShownSkin>(); };
    const Handle<ShownSkin> plain = headOf(false), detailed = headOf(true);
    EXPECT_GT(detailed->mesh->triangles(), plain->mesh->triangles() * 2);
    EXPECT_EQ(detailed->mesh->bindPoses, plain->mesh->bindPoses);
    for (size_t i = 0; i < plain->bones.size(); ++i) EXPECT_EQ(detailed->bones[i]->name, plain->bones[i]->name);
}

TEST_F(Figures, WhoeverHasNoDescriptionIsSeenAllTheSame) {
    const Handle<Node> stranger = made({.modelName = "nobody", .isLowModel = true});
    ASSERT_TRUE(stranger);
    EXPECT_FALSE(stranger->all<ShownSkin>(Inactive::see).empty());
}
