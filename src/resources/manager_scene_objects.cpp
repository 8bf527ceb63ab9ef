// Templates, and the scene objects made from them with what they hold.
#include <map>

#include "core/timers.h"
#include "engine/ui_graphic.h"
#include "resources/in_use.h"
#include "resources/scene_localization.h"
#include "resources/scene_resources.h"

using engine::Handle;
using engine::Inactive;
using engine::Node;

namespace {

// A count of 0 is possible for a template loaded without `autoref`; it stays until an unloadPrefab
// call lets it go, for no sweep covers templates.
struct PrefabCell {
    ResManger::Prefab prefab;
    int refCount = 0;
    std::string path;
};
// Each reference stands for something to give back once when the object ends, so the same material
// may be listed several times.
struct GameObjectCell {
    ResManger::GameObject object;
    std::string path;                                  // where it came from, for people
    std::vector<ResManger::Reference> references;
};

// Every path in `prefabPaths` leads to an entry here, and loadPrefab relies on that. Both maps
// must gain and lose a template together.
std::map<const engine::Template*, PrefabCell> prefabs;
std::map<std::string, const engine::Template*> prefabPaths;
std::map<int, GameObjectCell> gameobjects;             // by the id of the node

void autoRef(const ResManger::Reference& reference) {
    if (auto* material = std::get_if<ResManger::Material>(&reference)) ResManger::refMaterial(*material, true);
    else if (auto* texture = std::get_if<ResManger::Texture>(&reference)) ResManger::refTexture(*texture);
    else if (auto* prefab = std::get_if<ResManger::Prefab>(&reference)) ResManger::refPrefab(*prefab);
}
// Gives back one entry of an object's list. After the three tests only a mesh is left, so the last
// std::get finds its type.
void autoUnload(const ResManger::Reference& reference) {
    if (auto* material = std::get_if<ResManger::Material>(&reference)) ResManger::unloadMaterial(*material);
    else if (auto* texture = std::get_if<ResManger::Texture>(&reference)) ResManger::unloadTexture(*texture);
    else if (auto* prefab = std::get_if<ResManger::Prefab>(&reference)) ResManger::unloadPrefab(*prefab);
    else ResManger::unloadMesh(std::get<ResManger::Mesh>(reference));
}

/// From now on the object is known, and gives back what it holds when it ends.
GameObjectCell& track(Handle<Node> object, const std::string& path) {
    // Replaces an entry with the same id without giving back its references, so this is called
    // only for objects that are new or not yet listed.
    GameObjectCell& cell = gameobjects[object.id()] = {object, path, {}};
    if (!object->get<MonoGameObject>()) object->add<MonoGameObject>();
    return cell;
}

/// A new object holds the materials of all that is drawn in it.
Handle<Node> taken(Handle<Node> object, const std::string& path) {
    if (!object) return object;                        // the template describes none
    // Marks that came along with the copied children have nothing to give back.
    for (const Handle<MonoGameObject> mark : object->all<MonoGameObject>(Inactive::see))
        if (mark->node != object && !gameobjects.contains(mark->node.id())) {
            // Set before the mark is destroyed, so that release returns at once and does not
            // report the child as unknown.
            mark->destroyed = true;
            engine::destroyNow(mark);
        }
    GameObjectCell& cell = track(object, path);
    // Counts each place where a material is drawn: one material on three meshes gives three
    // references and three uses, and unloadGameObject later returns all three.
    const auto hold = [&](const ResManger::Material& material) {
        if (!material) return;
        cell.references.push_back(material);
        ResManger::refMaterial(material, true);
    };
    // Switched-off parts count as well, since they may be shown later.
    for (const Handle<engine::Shown> shown : object->all<engine::Shown>(Inactive::see))
        for (const ResManger::Material& material : shown->materials) hold(material);
    for (const Handle<engine::Graphic> graphic : object->all<engine::Graphic>(Inactive::see)) hold(graphic->material);
    return object;
}

void release(Handle<MonoGameObject> mark) {
    // Works once per mark. Destroy calls it early and ending() calls it again when the node goes;
    // exchange returns the former flag, so the second call does nothing.
    if (std::exchange(mark->destroyed, true)) return;
    ResManger::unloadGameObject(mark->node);
}

}  // namespace

void MonoGameObject::ending() { release(this); }
void registerResourceTypes() {
    engine::registerType<MonoGameObject>("MonoGameObject");
    engine::registerType<SceneLocalization>("SceneLocalization");
    engine::registerType<SceneResHolder>("SceneResHolder");
}

// ---- templates ----

ResManger::Prefab ResManger::loadPrefab(const std::string& path, bool autoref) {
    const auto known = prefabPaths.find(path);
    if (known != prefabPaths.end()) {
        PrefabCell& cell = prefabs.at(known->second);
        // Adds 1 or 0, so a caller without `autoref` leaves the count as it was.
        cell.refCount += autoref;
        return cell.prefab;
    }
    const Prefab prefab = engine::load<engine::Template>(path);
    // A failure is not remembered; the next request tries to load again.
    if (!prefab) {
        XLogger::LogError("加载预制失败: " + path);
        return {};
    }
    prefabs[prefab.get()] = {prefab, autoref, path};
    prefabPaths[path] = prefab.get();
    return prefab;
}

void ResManger::refPrefab(const Prefab& prefab) {
    if (!prefab) return XLogger::LogError("要引用的目标prefab是null的");
    const auto found = prefabs.find(prefab.get());
    if (found == prefabs.end()) return XLogger::LogErrorFormat("需要引用的prefab不在管理范围内, name:{0}", prefab->path);
    ++found->second.refCount;
}

void ResManger::unloadPrefab(const Prefab& prefab) {
    if (!prefab) return XLogger::LogError("要卸载的目标prefab是null的");
    const auto found = prefabs.find(prefab.get());
    if (found == prefabs.end()) return XLogger::LogErrorFormat("需要卸载的prefab不在管理范围内, name:{0}", prefab->path);
    // The count falls at once, but the entry is judged only after the delay. If a window closes (1
    // to 0) and opens again after 0.05 seconds (0 to 1), the timer finds 1 and keeps the template.
    --found->second.refCount;
    // The captured copy keeps the template alive, and with it the address that is looked up. The
    // lookup is made afresh because an earlier timer may have erased the entry.
    XTimeManager::Singleton().delayCall(0.1, [prefab] {
        const auto cell = prefabs.find(prefab.get());
        if (cell == prefabs.end() || cell->second.refCount > 0) return;
        // The path is read from the cell, so this must come before the cell is erased.
        prefabPaths.erase(cell->second.path);
        prefabs.erase(cell);
    });
}

// ---- scene objects ----

ResManger::GameObject ResManger::newGameObject(const std::string& name, const std::string& path) {
    const GameObject object = engine::newNode(name);
    // A new node draws nothing yet, so it is listed without references; refGameObject adds them
    // later.
    track(object, path);
    return object;
}

ResManger::GameObject ResManger::instantiate(GameObject from, const std::string& path, GameObject parent, engine::Keep keep) {
    return taken(engine::clone(from, parent, keep), path);
}
ResManger::GameObject ResManger::instantiate(const Prefab& from, const std::string& path, GameObject parent, engine::Keep keep) {
    return taken(engine::instantiate(from, parent, keep), path);
}

ResManger::GameObject ResManger::loadGameObject(const std::string& path) {
    // Takes one use for the object to come. It is either handed to the object below or given back
    // when the template yields none.
    const Prefab prefab = loadPrefab(path, true);
    if (!prefab) return {};
    const GameObject object = instantiate(prefab, path);
    if (!object) return unloadPrefab(prefab), object;
    // Entered directly, because refGameObject would count a second use that nobody returns. `at`
    // finds the entry that `taken` has made.
    gameobjects.at(object.id()).references.push_back(prefab);
    return object;
}

void ResManger::refGameObject(GameObject object, const Reference& reference) {
    // A null asset is dropped before anything is counted or an object is listed for it.
    if (std::visit([](const auto& asset) { return !asset; }, reference)) return;
    autoRef(reference);
    // An object not known so far gets an entry and a mark here, so that this reference too is
    // given back when it ends.
    const auto known = gameobjects.find(object.id());
    (known == gameobjects.end() ? track(object, "refGameObject") : known->second).references.push_back(reference);
}

void ResManger::unloadGameObject(GameObject object) {
    if (!object) return XLogger::LogError("要卸载的目标 GameObject 是null的");
    const auto found = gameobjects.find(object.id());
    if (found == gameobjects.end()) return XLogger::LogErrorFormat("需要卸载的 GameObject 不在管理范围内, name:{0}", object->name);
    // Moved out and erased before anything is given back, so a repeated call finds no entry and
    // cannot return the same uses twice.
    const GameObjectCell gone = std::move(found->second);
    gameobjects.erase(found);
    for (const Reference& reference : gone.references) autoUnload(reference);
}

void ResManger::Destroy(GameObject object, float delay) {
    if (!object) return;
    // Marks on the object and below it give back their references now, even if `delay` keeps the
    // nodes for a while. Their later ending() finds the flag set.
    for (const Handle<MonoGameObject> mark : object->all<MonoGameObject>(Inactive::see)) release(mark);
    engine::destroy(object, delay);
}

void logSceneObjects() {
    for (const auto& [key, cell] : prefabs)
        XLogger::LogWarningFormat("name:{0}, path:{1}, refCount:{2}", cell.prefab->path, cell.path, cell.refCount);
    XLogger::LogErrorFormat("prefabs数量:{0}", prefabs.size());
    // An entry can outlast its node; it is then listed as "null" with its path.
    for (const auto& [id, cell] : gameobjects)
        XLogger::LogWarningFormat("name:{0}, path:{1}", cell.object ? cell.object->name : "null", cell.path);
    XLogger::LogErrorFormat("gameobjects数量:{0}", gameobjects.size());
}
