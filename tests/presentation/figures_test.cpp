// Figures are put together from parts.
#include <gtest/gtest.h>

#include <set>

#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "config/tables/lobby.h"
#include "engine/engine.h"
#include "engine/scene_helpers.h"
#include "modules/show/player_models.h"
#include "presentation/looks/assembly.h"
#include "presentation/looks/faces.h"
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
    /// Where the corners are seen, in millimetres.
    static std::multiset<std::tuple<int, int, int>> places(const std::vector<Handle<ShownSkin>>& all) {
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
    EXPECT_TRUE(man->child("glove")) << "he keeps goal today";
    EXPECT_FALSE(own->child("glove"));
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
    EXPECT_EQ(places(skins), places(parts)) << "each corner follows the bones that it followed before";

    switches.lod = XNumber(1) / 2;
    const Handle<Node> plainer = made({.modelName = "101", .isLowModel = true, .isGK = true});
    const Mesh& fewer = *plainer->all<ShownSkin>(Inactive::see).at(0)->mesh;
    EXPECT_EQ(fewer.fault(), "");
    EXPECT_NEAR(fewer.triangles(), whole.triangles() / 2, whole.triangles() / 10);
    for (const auto& section : fewer.sections) EXPECT_FALSE(section.empty());
}

TEST_F(Figures, PartsMayShareOneMaterial) {
    const Handle<Node> man = made({.modelName = "101", .isLowModel = true});
    std::map<std::string, size_t> corners;
    for (const auto& [part, colour] : {std::pair("head", Colour{1, 0, 0, 1}), {"cloth", {0, 0, 1, 1}}}) {
        const Asset<Texture> picture = makeAsset<Texture>(8, 8);
        picture->setBlock(0, 0, 8, 8, std::vector<Colour>(64, colour));
        const Handle<ShownSkin> skin = man->child(part)->get<ShownSkin>();
        skin->materials = {makeAsset<Material>(*skin->materials.front())};
        skin->materials.front()->set("_Albedo", picture);
        corners[part] = skin->mesh->vertices.size();
    }
    const auto before = places(man->all<ShownSkin>(Inactive::see));
    EXPECT_FALSE(SkinCombine::combine(man, "body", {"head", "nothing"}));
    ASSERT_TRUE(man->child("head")) << "one part stays as it is";
    const Handle<Node> body = SkinCombine::combine(man, "body", {"head", "cloth"});
    ASSERT_TRUE(body);
    EXPECT_FALSE(man->child("head") || man->child("cloth"));
    EXPECT_EQ(places(man->all<ShownSkin>(Inactive::see)), before);

    const Handle<ShownSkin> skin = body->get<ShownSkin>();
    const auto picture = skin->materials.at(0)->get<Asset<Texture>>("_Albedo");
    size_t wrong = 0;
    for (size_t i = 0; i < skin->mesh->vertices.size(); ++i) {
        const vec2 at = skin->mesh->uv[0][i];
        const bool isHead = i < corners["head"];
        const float x = at.x * float(picture->width());                // the pictures meet at 8
        wrong += (picture->pixel(isHead ? std::max(toInt(std::ceil(x)) - 1, 0) : std::min(toInt(x), 15), toInt(at.y * 7)).r > 0.5f) != isHead;
    }
    EXPECT_EQ(wrong, 0u) << "corners that show the other part's picture";
}

TEST_F(Figures, TheSameFaceOnAnotherHeadIsAnotherMaterial) {
    const auto headOf = [&](const std::string& material, Colour skin) {
        const Handle<Node> head = newNode("head", newNode("man"));
        const Handle<ShownSkin> shown = head->add<ShownSkin>();
        shown->materials = {makeAsset<Material>("lit")};
        shown->materials.front()->set("_AlbedoColor", skin);
        const Handle<PinchFaceTextureHelper> face = head->add<PinchFaceTextureHelper>();
        face->data = *PlayerModelModule::Instance().getPlayerModelData("101")->low.faceData;
        face->material = material;
        face->Init();
        return shown;
    };
    const auto one = headOf("head/skin", Colour::white()), twin = headOf("head/skin", Colour::white()), other = headOf("head/wet", Colour::black());
    EXPECT_EQ(one->materials, twin->materials);
    EXPECT_EQ(other->materials.front()->get<Colour>("_AlbedoColor"), Colour::black());
}

TEST_F(Figures, OneSkinIsMadeOfMany) {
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
    EXPECT_EQ(skins.front()->node, figure);
    EXPECT_EQ(skins.front()->bones, std::vector{bone});
    const Asset<Texture> cloth = skins.front()->materials.front()->get<Asset<Texture>>("_MainTex");
    const auto middle = [&](size_t first) {            // of a part, in the common texture
        vec2 sum;
        for (size_t i = first; i < first + 4; ++i) sum = sum + mesh.uv[0][i] * 0.25f;
        return cloth->sample(sum.x, sum.y);
    };
    EXPECT_GT(middle(0).r, 0.9f);
    EXPECT_LT(middle(4).r, 0.1f);
}

TEST_F(Figures, AModelMayComeInOnePiece) {
    enum { children, animator, skin, end, unknown = 7 };
    Writer out;
    const auto node = [&](const char* name, vec3 at) { out.text(name), write(out, at), write(out, quat()), write(out, vecOne); };
    Mesh triangle;
    triangle.vertices = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}};
    triangle.weights.resize(3);
    triangle.bindPoses.resize(1);
    triangle.sections = {{0, 1, 2}};
    node("man", {});
    out.number<int32_t>(animator), out.text("human"), out.number<uint8_t>(0), out.number<int32_t>(0), out.number<int32_t>(0);
    out.number<int32_t>(unknown);
    out.number<int32_t>(children), out.count(2);
    node("Hips", {0, 1, 0}), out.number<int32_t>(end);
    node("body", {}), out.number<int32_t>(skin);
    writeMesh(out, triangle), out.text("Hips"), write(out, std::vector<std::string>{"Hips"});
    out.text("lit"), out.number<int32_t>(2000), out.count(0), out.number<int32_t>(0), out.count(0);
    out.number<int32_t>(end);
    out.number<int32_t>(end);

    Reader in(out.bytes()), cutOff(out.bytes().first(out.size() - 4));
    const Handle<Node> man = readPackedModel(in);
    ASSERT_TRUE(man) << in.error();
    const Handle<ShownSkin> body = man->child("body")->get<ShownSkin>();
    EXPECT_EQ(body->bones, std::vector{man->child("Hips")});
    EXPECT_EQ(body->rootBone, man->child("Hips"));
    EXPECT_EQ(body->materials.at(0)->shader()->name, "lit");
    EXPECT_FALSE(readPackedModel(cutOff));
}

TEST_F(Figures, APartFitsAnotherManWhenItIsStored) {
    const Handle<Node> man = made({.modelName = "101"}), other = made({.modelName = "105"});
    Writer out;
    writeSkin(out, skinMeshOf(man->child("hair")));
    Reader in(out.bytes());
    const Handle<Node> hair = newSkin(readSkin(in));
    ASSERT_TRUE(in.ok()) << in.error();
    EXPECT_EQ(skinMeshOf(hair).bones, skinMeshOf(man->child("hair")).bones);
    setParent(other, hair);
    EXPECT_EQ(hair->get<ShownSkin>()->mesh->triangles(), man->child("hair")->get<ShownSkin>()->mesh->triangles());
    for (const Handle<Node>& bone : hair->get<ShownSkin>()->bones) EXPECT_TRUE(bone && bone->parent());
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
