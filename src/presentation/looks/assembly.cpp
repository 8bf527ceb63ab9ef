#include "presentation/looks/assembly.h"

#include "config/cells.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "core/lists.h"
#include "core/utf8.h"
#include "football/lobby_looks.h"
#include "modules/show/cloth.h"
#include "modules/show/player_models.h"
#include "presentation/looks/faces.h"
#include "resources/manager.h"
#include "resources/skins.h"

using namespace engine;

static std::string folderOf(bool isLowModel) { return isLowModel ? ResPath::LowModel : ResPath::HighModel; }
std::string ModelAvatar::folder() const { return folderOf(isLowModel); }
/// "hair/curls" belongs to the part "hair".
static std::string partOf(const std::string& path) { return path.substr(0, path.find('/')); }

static Handle<ShownSkin> skinOf(Handle<Node> model, const char* part) {
    const Handle<Node> found = model->child(part);
    return found ? found->get<ShownSkin>() : Handle<ShownSkin>();
}
static Asset<Material> materialOf(Handle<Node> model, const char* part) {
    const Handle<ShownSkin> skin = skinOf(model, part);
    return skin && !skin->materials.empty() ? skin->materials.front() : Asset<Material>();
}

/// What carries the head alone: modellers' skeletons have a neck for it, but on ours the arms hang there, too.
static Handle<Node> getModelNeck(Handle<Node> model) {
    for (const char* const path : {"Hips/Pelvis/Spine/Spine1/Spine2/Neck", "Bip001/Pelvis/Spine/Spine1/Spine2/Neck",
                                   "Hips/Spine/Spine1/Chest/Neck/Head_Bone"})
        if (const Handle<Node> neck = model->child(path)) return neck;
    return {};
}

/// The shirt's mesh for a collar. Empty for a model that has no choice.
static std::string meshWithNeck(const std::string& avatarName, int neckId) {
    const std::vector<std::string_view> pieces = splitAt(avatarName, '_');
    if (neckId == 0 || pieces.size() < 3 || (pieces[2] != "short" && pieces[2] != "long")) return "";
    const bool isLong = pieces[2] == "long";
    const std::string shirt = ClothModule::Instance().GetClothNeckResName(neckId, isLong);
    if (!shirt.empty()) return "cloth/" + formatText(shirt, pieces[1]);
    XLogger::LogErrorFormat("找不到ID为【{0}】的衣领资源名字, islong = {1}", neckId, isLong);
    return "";
}

/// Null for a name that is empty or unknown.
static Handle<Node> loadShoesModelSync(const std::string& resName, bool isLowModel) {
    const PlayerModelShoesDataPack* const shoes = PlayerModelModule::Instance().getPlayerShoesData(resName);
    if (!shoes) return {};
    const PlayerModelDataUnit& unit = isLowModel ? shoes->low : shoes->high;
    const std::string folder = isLowModel ? ResPath::LowShoes : ResPath::HighShoes;
    const Asset<SkinMesh> skin = unit.meshFilePath.empty() ? Asset<SkinMesh>() : loadSkinMesh(folder + unit.meshFilePath);
    if (!skin) return {};
    const Handle<Node> pair = newSkin(*skin);
    pair->name = "shoes";
    if (const Asset<Material> material = loadModelMaterial(folder + unit.matFilePath)) {
        material->name = pair->name;
        pair->get<ShownSkin>()->materials = {material};
    }
    return pair;
}

// ---- a head of the lobby on a body of the match ----

/// The lobby's skeletons have other names for two bones, and maybe another size and turn.
static SkinMesh fitted(SkinMesh detailed, const SkinMesh* plain) {
    const auto rename = [](std::string& bone, const char* from, const char* to) { if (bone == from) bone = to; };
    rename(detailed.rootBone, "Spine2", "Chest");
    for (std::string& bone : detailed.bones) rename(bone, "Head", "Head_Bone"), rename(bone, "Spine2", "Chest");
    if (!plain) return detailed;
    mat4 change;
    if (detailed.scale != plain->scale || detailed.rotation != plain->rotation)
        change = mat4::place({}, {}, detailed.scale / plain->scale) * mat4::place({}, quat::euler(-plain->rotation)) *
                 mat4::place({}, quat::euler(detailed.rotation));
    detailed.mesh = makeAsset<Mesh>(*detailed.mesh);   // others show the old one
    for (size_t i = 0; i < detailed.bones.size(); ++i) {
        const auto same = std::ranges::find(plain->bones, detailed.bones[i]);
        if (same != plain->bones.end()) detailed.mesh->bindPoses[i] = plain->mesh->bindPoses[size_t(same - plain->bones.begin())] * change;
    }
    return detailed;
}

// ---- the assembly ----

namespace {

class Assembly {
  public:
    explicit Assembly(ModelRequest asked) : asked(std::move(asked)) {
        findReplaced();
        constexpr const char* firstSample = "101";
        if (begin(this->asked.modelName)) return;
        XLogger::LogError("加载球员模型失败：" + this->asked.modelName + " " + this->asked.footballer);
        begin(firstSample);
    }
    ~Assembly() { if (root) ResManger::Destroy(root); }            // nobody waits for it any more
    Assembly(const Assembly&) = delete;

    const std::vector<PlayerModelDataUnit>& units() const { return data.units; }
    void add(const PlayerModelDataUnit& unit);
    Handle<Node> finish();

  private:
    bool begin(const std::string& name);
    void findReplaced();
    void replace(const std::optional<ModelUnitData>& part);
    void cloneMaterial(std::initializer_list<const char*> parts) const;
    Handle<Node> newPart(const std::string& mesh) const;

    const ModelRequest asked;
    std::vector<ModelUnitData> replaced;
    PlayerModelData data;
    std::vector<PlayerModelDataUnit> detailedUnits;    // where the head comes from the lobby's figure
    std::string folder, neckMesh;
    Handle<Node> root;
    bool hasShoes = false;
};

void Assembly::replace(const std::optional<ModelUnitData>& part) {
    if (!part || part->name.empty()) return;
    const auto known = std::ranges::find(replaced, part->name, &ModelUnitData::name);
    if (known == replaced.end()) replaced.push_back(*part);
    else known->resMesh = part->resMesh, known->resMat = part->resMat;
}

/// The kit's own parts come last, so they win.
void Assembly::findReplaced() {
    for (const int id : asked.replaceIds)
        replace(callService<ModelUnitData>("ClothModuleService", "CSGetModelUnitDataById", id, asked.isLowModel));
    replace(callService<ModelUnitData>("ClothModuleService", "CSGetModelUnitDataByClothId", asked.clothTemplateId, asked.isLowModel));
}

/// The skeleton, with what hangs on it from the start.
bool Assembly::begin(const std::string& name) {
    const PlayerModelDataPack* const pack = PlayerModelModule::Instance().getPlayerModelData(name);
    if (!pack) return false;
    data = asked.isLowModel ? pack->low : pack->high;
    detailedUnits = asked.isLowModel && asked.headHighModel ? pack->high.units : std::vector<PlayerModelDataUnit>();
    folder = folderOf(asked.isLowModel);
    root = loadPackedModel(folder + data.rootFilePath);
    if (!root) root = ResManger::loadGameObject(folder + data.rootFilePath);
    if (!root) return false;
    root->setActive(false);
    root->name = asked.modelName;
    const Handle<ModelAvatar> avatar = root->add<ModelAvatar>();
    avatar->avatarName = data.rootFilePath.substr(data.rootFilePath.find('/') + 1);
    avatar->isLowModel = asked.isLowModel;
    neckMesh = meshWithNeck(avatar->avatarName, asked.clothNeckId);
    if (!asked.isLowModel) {
        if (const Handle<Node> neck = getModelNeck(root)) neck->setLocalScale(vecOne * float(data.neckScale));
        cloneMaterial({"name"});
        cloneMaterial({"num_up", "num_down"});
        cloneMaterial({"sponsor"});
    }
    if (const Handle<Node> shoes = loadShoesModelSync(asked.shoesResName, asked.isLowModel)) setParent(root, shoes), hasShoes = true;
    return true;
}

/// These parts share one material, which belongs to this figure alone.
void Assembly::cloneMaterial(std::initializer_list<const char*> parts) const {
    Asset<Material> own;
    for (const char* const part : parts) {
        const Handle<ShownSkin> skin = skinOf(root, part);
        if (!own && materialOf(root, part)) own = makeAsset<Material>(*materialOf(root, part));
        if (skin && own) skin->materials = {own};
    }
}

/// Hair, eyes and the like may come from the figure of the lobby. Null when there is no such mesh.
Handle<Node> Assembly::newPart(const std::string& mesh) const {
    static constexpr std::string_view ofHead[] = {"head", "hair", "eyes", "eyebrow", "beard"};
    const std::string part = partOf(mesh);
    const auto detailed = std::ranges::find(detailedUnits, part, [](const PlayerModelDataUnit& unit) { return partOf(unit.meshFilePath); });
    const Asset<SkinMesh> plain = loadSkinMesh(folder + mesh);
    if (detailed != detailedUnits.end() && contains(ofHead, part))
        if (const Asset<SkinMesh> skin = loadSkinMesh(ResPath::HighModel + detailed->meshFilePath)) return newSkin(fitted(*skin, plain.get()));
    return plain ? newSkin(*plain) : Handle<Node>();
}

void Assembly::add(const PlayerModelDataUnit& unit) {
    std::string mesh = unit.meshFilePath, material = unit.matFilePath;
    const std::string part = partOf(mesh);
    if (part == "shoes" && hasShoes) return;
    const auto other = std::ranges::find(replaced, part, &ModelUnitData::name);
    const bool hasNeck = part == "cloth" && !neckMesh.empty(), isReplaced = !hasNeck && other != replaced.end();
    if (hasNeck) mesh = std::exchange(neckMesh, "");
    else if (isReplaced) mesh = other->resMesh, material = other->resMat;
    const Handle<Node> node = mesh.empty() ? Handle<Node>() : newPart(mesh);
    if (!node) return;
    node->name = partOf(mesh);
    setParent(root, node);
    const Handle<ShownSkin> skin = node->get<ShownSkin>();
    if (const Asset<Material> own = loadModelMaterial(folder + material)) {
        own->name = node->name;
        if (asked.isLowModel && own->name == "hair") own->set("_CullMode", 0);      // both sides of a lock are seen
        skin->materials = {own};
    }
    if (!data.faceData || node->name != "head") return;
    const Handle<PinchFaceTextureHelper> face = node->add<PinchFaceTextureHelper>();
    face->data = *data.faceData;
    face->material = folder + material;
    const auto comesFromKit = [&](const char* name) { return std::ranges::find(replaced, name, &ModelUnitData::name) != replaced.end(); };
    face->dontUseFaceTex = comesFromKit("head"), face->dontUseHairTex = comesFromKit("hair"), face->dontUseEyebrowTex = comesFromKit("eyebrow");
}

Handle<Node> Assembly::finish() {
    if (!root) return {};
    if (const Asset<Material> cloth = materialOf(root, "cloth"))
        if (const Handle<ShownSkin> pants = skinOf(root, "pants")) pants->materials = {cloth};
    if (const Handle<ShownSkin> shoes = skinOf(root, "shoes"); shoes && !asked.isLowModel) shoes->castShadow = false;
    for (const Handle<PinchFaceTextureHelper>& face : root->all<PinchFaceTextureHelper>(Inactive::see)) face->Init();
    PinchFaceBodyHelper::checkIfGK(root, asked.isGK);
    root->setActive(true);                             // parts are looked for among what is seen
    const FuncSwitchConfig& switches = FuncSwitchConfig::Singleton();
    if (asked.isLowModel && !switches.SkinCombine) {
        if (switches.MeshCombine_SameMaterial) combineMesh(root, false);
        if (switches.MeshCombine_DifferentMaterial) combineDifferentMesh(root, false);
    }
    return std::exchange(root, {});
}

}  // namespace

Routine loadModelCor(ModelRequest request, std::function<bool(Handle<Node>)> onLoaded) {
    constexpr float longestSlice = 0.1f;
    Assembly model(std::move(request));
    for (const PlayerModelDataUnit& unit : model.units()) {
        model.add(unit);
        if (DataFiles::needYield(longestSlice)) co_await nextFrame();
    }
    const Handle<Node> root = model.finish();
    if (!onLoaded(root) && root) ResManger::Destroy(root);
}

void ShownFigure::created() {
    syncRun(loadModelCor({.modelName = model, .isLowModel = isLowModel, .isGK = isGK}, [this](Handle<Node> figure) {
        if (figure) figure->setParent(node, Keep::local);
        return bool(figure);
    }));
}

// ---- changes of a figure that stands already ----

/// Takes the old one's place and material.
static void putInPlace(Handle<Node> model, Handle<Node> part, const char* name) {
    if (const Asset<Material> material = materialOf(model, name)) part->get<ShownSkin>()->materials = {material};
    if (const Handle<Node> old = model->child(name)) destroyNow(old);
    part->name = name;
    setParent(model, part);
}

void PinchFaceBodyHelper::checkIfGK(Handle<Node> model, bool isGk) {
    const Handle<ModelAvatar> avatar = model ? model->get<ModelAvatar>() : Handle<ModelAvatar>();
    if (!avatar) return;
    const Handle<Node> own = model->child("glove");
    if (own && !isGk) destroyNow(own);
    const bool isKeepersModel = lowerCase(avatar->avatarName).starts_with("gk");
    const std::string special = PlayerModelConfig::Singleton().avatarNameToLowModelSpecialRoot(avatar->avatarName);
    if (isKeepersModel == isGk || special.empty()) return;
    const ResManger::Prefab parts = ResManger::loadPrefab(avatar->folder() + "special/" + special, false);
    if (!parts) return;
    const Handle<Node> sample = instantiate(parts);
    if (const Handle<Node> body = sample->child("body"); body && model->child("body")) putInPlace(model, body, "body");
    if (const Handle<Node> gloves = sample->child("gloves"); gloves && isGk && !own) putInPlace(model, gloves, "glove");
    destroyNow(sample);
}

void PinchFaceBodyHelper::setClothNeck(Handle<Node> model, int clothNeckId) {
    const Handle<ModelAvatar> avatar = model ? model->get<ModelAvatar>() : Handle<ModelAvatar>();
    const std::string mesh = avatar ? meshWithNeck(avatar->avatarName, clothNeckId) : "";
    const Asset<SkinMesh> skin = mesh.empty() ? Asset<SkinMesh>() : loadSkinMesh(avatar->folder() + mesh);
    if (skin) putInPlace(model, newSkin(*skin), "cloth");
}

void PinchFaceBodyHelper::setShoes(Handle<Node> model, const std::string& resName) {
    const Handle<ModelAvatar> avatar = model ? model->get<ModelAvatar>() : Handle<ModelAvatar>();
    const Handle<Node> shoes = loadShoesModelSync(resName, avatar && avatar->isLowModel);
    if (!shoes) return;
    if (const Handle<Node> old = model->child("shoes")) destroyNow(old);
    setParent(model, shoes);
}
