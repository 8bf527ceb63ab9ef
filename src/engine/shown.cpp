/*
 * Gathers what one picture shows: setStage fills a Stage with lamps and draw items, and the
 * painter draws it through a camera's View. Active Shown components add themselves in show, where
 * put makes one item for each section of the mesh. Calls of drawInstanced wait in two shared lists
 * until the next setStage takes them. That must come before the skins append their bones, because
 * both use the same list of matrices.
 */
#include "engine/shown.h"

#include "engine/engine.h"
#include "engine/ui_graphic.h"

namespace engine {
namespace {

std::vector<DrawItem> instanced;                       // asked for since the last picture
std::vector<mat4> instancedPlaces;

}  // namespace

SceneLook& sceneLook() { static SceneLook only; return only; }

View Camera::view() const {
    View view;
    static_cast<Lens&>(view) = lens;
    view.camera = id();
    view.position = node->position();
    view.rotation = node->rotation();
    view.size = lens.target ? vec2{float(lens.target->width()), float(lens.target->height())}
                            : vec2{float(screen().width), float(screen().height)};
    return view;
}

void Camera::renderNow(const Asset<Target>& into) {
    if (!Engine::current() || !Engine::current()->painter()) return;
    Stage stage;
    setStage(stage);
    View view = this->view();
    // The size has to change together with the target, or the picture would keep the proportions
    // of the screen or of the camera's own target.
    view.target = into;
    view.size = {float(into->width()), float(into->height())};
    Engine::current()->painter()->draw(view, stage);
}

Handle<Camera> mainCamera() {
    for (Handle<Camera> camera : everywhere<Camera>(Inactive::skip))
        if (camera->active() && camera->node->tag == "main") return camera;
    return {};
}

Material& Shown::ownMaterial(int index) {
    const auto at = static_cast<size_t>(index);
    if (materials.size() <= at) materials.resize(at + 1);
    if (own.size() <= at) own.resize(at + 1);
    // If the two differ, somebody has put another material in this slot since the last copy, so
    // that one is copied anew. Otherwise the earlier copy is handed out again, with all that was
    // set on it.
    if (!own[at] || own[at] != materials[at])
        own[at] = materials[at] = materials[at] ? makeAsset<Material>(*materials[at]) : makeAsset<Material>("lit");
    return *own[at];
}

void Shown::put(Stage& stage, const Asset<Mesh>& mesh, const DrawItem& common) {
    for (size_t section = 0; mesh && section < mesh->sections.size(); ++section) {
        DrawItem item = common;
        item.mesh = mesh;
        item.section = static_cast<int>(section);
        // A mesh with more sections than materials repeats the last: with two materials, four
        // sections get 0, 1, 1, 1.
        if (!materials.empty()) item.material = materials[std::min(section, materials.size() - 1)];
        // The item only points at the overrides, so this component must outlive the stage.
        item.overrides = overrides.empty() ? nullptr : &overrides;
        item.layer = node->layer;
        item.order = order;
        item.castShadow = castShadow;
        item.receiveShadow = receiveShadow;
        stage.items.push_back(std::move(item));
    }
}

void ShownMesh::show(Stage& stage) {
    DrawItem item;
    item.place = node->matrix();
    put(stage, mesh, item);
}

void ShownSkin::show(Stage& stage) {
    DrawItem item;
    item.place = node->matrix();
    item.bones = {static_cast<uint32_t>(stage.matrices.size()), static_cast<uint32_t>(bones.size())};
    // A missing bone still takes its slot, with the node's own place, or all bones after it would
    // move up by one.
    for (const Handle<Node>& bone : bones) stage.matrices.push_back(bone ? bone->matrix() : item.place);
    put(stage, mesh, item);
}

void Outfit::created() {
    for (const Handle<ShownSkin>& figure : node->all<ShownSkin>(Inactive::see)) {
        figure->materials = materials;
        // The number goes on a copy, since the kit's material is shared with other figures. The
        // list must be assigned first, as ownMaterial puts its copy into it.
        if (number && !materials.empty())
            figure->ownMaterial(static_cast<int>(materials.size()) - 1).set("_NumberTex", number);
    }
}

void drawInstanced(const Asset<Mesh>& mesh, int section, const Asset<Material>& material,
                   std::span<const mat4> places) {
    if (app().mode == Mode::headless) return;
    places = places.first(std::min<size_t>(places.size(), 1000));
    DrawItem item;
    item.mesh = mesh;
    item.section = section;
    item.material = material;
    item.castShadow = false;
    item.copies = {static_cast<uint32_t>(instancedPlaces.size()), static_cast<uint32_t>(places.size())};
    instancedPlaces.insert(instancedPlaces.end(), places.begin(), places.end());
    instanced.push_back(std::move(item));
}

void setStage(Stage& stage) {
    stage.clear();
    stage.matrices = std::exchange(instancedPlaces, {});         // their items count from the start
    stage.items = std::exchange(instanced, {});
    stage.ambient = sceneLook().ambient;
    stage.sky = sceneLook().sky;
    stage.quality = quality();
    stage.time = static_cast<float>(frameClock.now);
    for (Handle<Light> light : everywhere<Light>(Inactive::skip)) {
        if (!light->active()) continue;
        stage.lamps.push_back(light->lamp);
        // Only the stage's copy of the lamp is turned; the component keeps its own.
        stage.lamps.back().direction = light->node->forward();
    }
    for (Handle<Shown> shown : everywhere<Shown>(Inactive::skip))
        if (shown->active()) guarded(shown->node.get(), [&] { shown->show(stage); });
    showSheets(stage, SheetMode::camera);
}

}  // namespace engine
