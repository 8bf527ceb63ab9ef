#include "ui/framework/figures.h"

#include "engine/engine.h"
#include "engine/extensions.h"
#include "modules/show/cloth.h"
#include "modules/show/player_models.h"
#include "presentation/flat_shadow.h"
#include "presentation/looks/shirt_numbers.h"
#include "presentation/showroom.h"
#include "resources/manager.h"
#include "ui/effects/motions.h"
#include "ui/framework/windows.h"

using engine::Handle;
using engine::Inactive;
using engine::Shown;

static const ModelStage* stage() {
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    return windows && windows->stage() ? &windows->stage() : nullptr;
}

/// What is drawn of a part; none where the figure lacks it.
static Handle<Shown> partOf(UIFigures::Node model, std::string_view name) {
    const UIFigures::Node part = model ? model->find(name, Inactive::skip) : UIFigures::Node();
    return part ? part->get<Shown>() : Handle<Shown>();
}

/// Figures of scenes are one mesh, whose last material is the kit, and share it.
static UIFigures::Material kitOf(UIFigures::Node model) {
    if (const Handle<Shown> cloth = partOf(model, "cloth")) return cloth->materials.empty() ? UIFigures::Material() : cloth->materials.front();
    const auto all = model->all<engine::ShownSkin>(Inactive::skip);
    if (all.empty() || all.front()->materials.empty()) return {};
    const size_t last = all.front()->materials.size() - 1;
    all.front()->ownMaterial(int(last));
    return all.front()->materials[last];
}

// ---- where they stand ----

UIFigures::Material UIFigures::SetUIModel(UIView& view, Node model, Node modelRoot, float scale) {
    view.addModel(model);
    const Handle<engine::Sheet> sheet = engine::sheetOf(*modelRoot);
    const Handle<engine::Camera> camera = sheet ? sheet->usedCamera() : Handle<engine::Camera>();
    const vec3 place = modelRoot->position(), screen = camera ? camera->toScreen(place) : place;
    const vec3 local = modelRoot->localPosition(), turn = modelRoot->localEuler();
    const ModelStage* const seen = stage();
    model->setParent(seen ? seen->modelObjRoot : modelRoot, engine::Keep::world);
    const vec3 at = seen ? seen->camera->toWorld(screen.xy(), local.z) : screen;
    return SetUIModel(model, {at.x, local.y, at.z}, scale, turn - vec3{0, 180, 0}, modelRoot->layer);
}

UIFigures::Material UIFigures::SetUIModel(Node model, vec3 position, float scale, vec3 localEulerAngles, int layer,
                                          bool isAlive) {
    model->setPosition(position);
    model->setLocalScale(vecOne * scale);
    model->setLocalEuler(localEulerAngles + vec3{0, 180, 0});
    model->setLayer(engine::layerName(layer), engine::Reach::tree);
    if (isAlive) HighModelAnimatorController::GetOrAdd(model);
    AddShadow(model, position.y);
    return kitOf(model);
}

/// Where lamps cast no shadows: on the stage, and in a scene on small phones.
void UIFigures::AddShadow(Node model, float yOffset) {
    if (!stage()) return;
    const bool isOnStage = stage()->camera->lens.sees >> model->layer & 1;
    if (!isOnStage && engine::quality().shadows != engine::Shadow::none) return;
    if (!model->find("shadow_planar_stencil", Inactive::see)) addFlatShadow(model);
    setFlatShadowHeight(model, yOffset);
}

namespace {
/// The figure that a view waits for. With its node, the waiting ends.
struct AwaitedFigure : engine::Component { RoutineId loading; };

Routine loadLater(ModelRequest asked, std::function<void(UIFigures::Node)> callback) {
    co_await nextFrame();
    co_await loadModelCor(std::move(asked), [&](UIFigures::Node model) {
        if (model) callback(model);
        return bool(model);
    });
}

Routine loadHallShoesModelCor(std::string resName, std::function<void(UIFigures::Node)> callback) {
    constexpr float longestSlice = 0.1f;
    const auto rest = [] { return DataFiles::needYield(longestSlice); };
    const PlayerModelShoesDataPack* const known = PlayerModelModule::Instance().getPlayerShoesData(resName);
    const PlayerModelShoesDataPack shoes = known ? *known : PlayerModelShoesDataPack();
    const bool hasModel = !shoes.high.meshFilePath.empty();
    if (hasModel && rest()) co_await nextFrame();
    UIFigures::Node pair = hasModel ? ResManger::loadGameObject(ResPath::ShoesPose + shoes.poseRes) : UIFigures::Node();
    if (pair) pair->name = resName;
    else pair = engine::newNode(hasModel ? "Null_Shoes_Sample_Pose_Res_" + shoes.poseRes
                                : known  ? "Null_Shoes_Sample_high_Data_" + resName
                                         : "Null_Shoes_Sample_Data_" + resName);
    if (const auto shown = pair->get<engine::ShownMesh>())
        engine::MaterialExtension::setSharedMaterial(*shown, engine::load<engine::Material>(ResPath::HighShoes + shoes.high.matFilePath));
    if (!pair->get<UIRotate>()) pair->add<UIRotate>();
    callback(pair);
}

Handle<AwaitedFigure> awaitedBy(UIView& view) {
    const Handle<AwaitedFigure> awaited = view.node()->get<AwaitedFigure>();
    return awaited ? awaited : view.node()->add<AwaitedFigure>();
}
}  // namespace

void UIFigures::LoadHighModel(UIView& view, ModelRequest asked, std::function<void(Node)> callback) {
    const Handle<AwaitedFigure> awaited = awaitedBy(view);
    stop(awaited->loading);
    awaited->loading = engine::start(loadLater(std::move(asked), std::move(callback)), awaited);
}

void UIFigures::LoadHallShoesModel(UIView& view, const std::string& resName, std::function<void(Node)> callback) {
    engine::start(loadHallShoesModelCor(resName, std::move(callback)), awaitedBy(view));
}

UIFigures::Node UIFigures::LoadUIModelLight(UIView& view, vec3 rotation, vec3 position, int layer, const std::string& lightResPath) {
    const Node light = ResManger::loadGameObject(lightResPath.empty() ? "UI/Common/ui_model_light" : lightResPath);
    if (!light) {
        XLogger::LogError("+++ cannot load light prefab. +++");
        return {};
    }
    if (stage()) {
        light->setParent(stage()->modelLightRoot, engine::Keep::world);
        for (const Handle<engine::Light>& lamp : light->all<engine::Light>(Inactive::skip)) lamp->lamp.lights = 1u << layer;
    }
    light->setLocalPosition(position);
    light->setLocalScale(vecOne);
    light->setLocalEuler(rotation);
    view.addViewObjects(light);
    return light;
}

// ---- what they wear ----

static void setPicture(engine::Material& kit, const char* property, const UIFigures::Texture& picture) {
    if (picture && kit.has(property)) engine::MaterialExtension::setTexture(kit, property, picture);
}

/// As large as the patch has room for, in its own shape.
static void fit(engine::Material& patch, const UIFigures::Texture& letters) {
    constexpr float room = 6;                          // the patch is so many times as wide as high
    const float wide = float(letters->width()) / float(std::max(letters->height(), 1)), closerX = std::max(room / wide, 1.0f), closerY = std::max(wide / room, 1.0f);
    patch.place("_Albedo", {closerX, closerY}, {0.5f - closerX / 2, 0.5f - closerY / 2});
}

void UIFigures::SetPlayerModelClothTexture(Material kit, Texture picture, const std::string& normal,
                                           const std::string& specular, const std::string& classic) {
    if (!kit) return;
    setPicture(*kit, "_Albedo", picture);
    if (!classic.empty()) setPicture(*kit, "_Albedo", ClothModule::GetClothClassicTex(classic));
    if (!normal.empty()) setPicture(*kit, "_Normalmap", ClothModule::GetClothNormalTex(normal));
    if (!specular.empty()) setPicture(*kit, "_MixMap", ClothModule::GetClothSpecularTex(specular));
    kit->keyword("USE_CLOTH_COLOR", false);
}

void UIFigures::SetPlayerModelClothTexture(Material kit, const std::string& mask, const std::string& normal,
                                           const std::string& specular, const std::string& classic) {
    const bool isMasked = kit && classic.empty() && !mask.empty() && kit->has("_Albedo");
    const Texture picture = isMasked ? ClothModule::GetClothMaskTex(mask) : Texture();
    SetPlayerModelClothTexture(kit, picture, normal, specular, classic);
    if (isMasked) kit->keyword("USE_CLOTH_COLOR", true);
}

void UIFigures::SetHighModelClothOtherTexture(Material material, const ClothConfigData& cloth) {
    const auto place = [&](const char* texture, vec4 at) { material->place(texture, {at.x, at.y}, {at.z, at.w}); };
    place("_TeamEmblemTex", cloth.mat_teamemblem_up);
    material->set("_TeamEmblemDown", cloth.mat_teamemblem_down);
    place("_TeamSponsor", cloth.mat_teamsponsor);
}

void UIFigures::SetHighModelClothSponsorTex(Node root, const std::string& sponsor) {
    const Handle<Shown> patch = partOf(root, "sponsor");
    if (!patch || patch->materials.empty()) return;
    engine::Material& material = *patch->materials.front();
    const Texture picture = GetTexture2D(sponsor);
    engine::MaterialExtension::setTexture(material, "_Albedo", picture);
    if (picture) fit(material, picture);
    for (const auto& [suffix, property] : {std::pair("m", "_MixMap"), std::pair("n", "_Normalmap")})
        if (const Texture texture = engine::load<engine::Texture>(getSpritePath(sponsor + suffix))) engine::MaterialExtension::setTexture(material, property, texture);
}
void UIFigures::SetHighModelClothSponsorColor(Node root, colour color) {
    if (const Handle<Shown> patch = partOf(root, "sponsor"); patch && !patch->materials.empty()) patch->materials.front()->set("_AlbedoColor", color);
}

static std::vector<Handle<Shown>> numbersOf(UIFigures::Node root) {
    std::vector<Handle<Shown>> found;
    for (const char* const name : {"num_up", "num_down"}) if (const Handle<Shown> part = partOf(root, name)) found.push_back(part);
    return found;
}

void UIFigures::SetHighModelClothNameAndNumTex(Node root, int fontId, int number, const std::string& name, int nameFontId) {
    const std::vector<Handle<Shown>> numbers = numbersOf(root);
    if (!numbers.empty() && !numbers.front()->materials.empty()) {
        const XClothNumber2DNoGC digits = XClothNumber2DNoGC::Get(fontId, number);
        engine::Material& patch = *numbers.front()->materials.front();                 // of both numbers
        patch.set("_Albedo", digits.AlbedoTex), patch.set("_MixMap", digits.MixmapTex), patch.set("_Normalmap", digits.NormalMapTex);
    }
    const Node letters = root->child("name");
    if (!letters) return;
    letters->setActive(!name.empty());
    const Handle<Shown> shown = letters->get<Shown>();
    if (name.empty() || !shown || shown->materials.empty()) return;
    const Texture picture = ClothModule::Instance().GetClothNameTexture2D(nameFontId, name);
    if (!picture) return XLogger::LogError("can not GetClothNameTexture2D by " + name);
    engine::Material& patch = *shown->materials.front();
    patch.set("_Albedo", picture);
    patch.set("_MixMap", engine::load<engine::Texture>("clothes/eng/Cloth_M"));
    fit(patch, picture);
}

void UIFigures::SetHighModelClothNameAndNumColor(Node root, colour name, colour number, colour numberDown) {
    const std::vector<Handle<Shown>> numbers = numbersOf(root);
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i]->overrides.set("_AlbedoColor", i == 0 ? number : numberDown);
    if (const Handle<Shown> letters = partOf(root, "name")) letters->overrides.set("_AlbedoColor", name);
}

void UIFigures::SetPlayerColors(Material material, const std::vector<colour>& colors) {
    constexpr size_t all = 7;
    if (material && colors.size() >= all) material->set("_clothColors", std::vector<colour>(colors.begin(), colors.begin() + all));
}

void UIFigures::SetClothTexture(Node from, Node to) {
    for (const char* const name : {"cloth", "pants", "name", "num_up", "num_down", "shoes"}) {
        const Handle<Shown> one = partOf(from, name), other = partOf(to, name);
        if (one && other && !one->materials.empty() && !other->materials.empty()) std::swap(one->materials.front(), other->materials.front());
    }
}

void UIFigures::SetModelBlack(Node model, bool revert) {
    for (const char* const name : {"hair", "eyes", "eyebow", "eyebrow"}) if (const Node part = model->child(name)) part->setActive(revert);
    for (const char* const name : {"head", "body"})
        if (const Handle<Shown> part = partOf(model, name)) {
            part->overrides.clear();
            if (!revert) for (const char* const property : {"_AlbedoColor", "_FresnelColor"}) part->overrides.set(property, colour::black());
        }
}
