/*
 * Hands out assets by path from one cache per kind, and reads some data files past those caches. A
 * sound or sprite is given back as soon as it is fetched and waits among the last unused ones.
 * Textures, meshes and custom materials load uncounted, and stay in use until they are released or
 * a sweep finds them held by the lists alone. Loading a texture sweeps pictures and materials;
 * unloadAllUnused also sweeps meshes and custom materials.
 */
#include "resources/manager.h"

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "core/utf8.h"
#include "engine/device.h"
#include "engine/ui_graphic.h"
#include "resources/in_use.h"

namespace {

template <class T> using Cache = ResStrategy_CacheQueue<T>;

/// Phones with little memory keep fewer pictures that nobody looks at.
int keptPictures() { return DataFiles::LowMemoryDevice() ? 2 : 10; }

// Loads are uncounted, so the first unload takes a mesh from 0 to -1 and retires it; with capacity
// 0 it leaves the cache at once.
Cache<engine::Mesh> meshs(0, false);
Cache<engine::Sound> sounds(10, true);
// Built on the first call, not at program start, because its capacity depends on the device.
Cache<engine::Sprite>& sprites() {
    static Cache<engine::Sprite> once(keptPictures(), true);
    return once;
}
// Loading makes a copy listed among all materials with count 0. When it leaves here,
// unloadMaterial takes that entry out as well and gives back its pictures.
Cache<engine::Material> customMaterials(0, false, ResManger::loadMaterial, ResManger::unloadMaterial);

}  // namespace

Cache<engine::Texture>& textureCache() {
    static Cache<engine::Texture> textures(keptPictures(), false);
    return textures;
}

std::function<std::string(const std::string&)> ResManger::hookTex;

bool ResManger::memoryEnough() {
    // The shift comes before the comparison and divides by 1048576: 3221225472 becomes 3072.
    return !FuncSwitchConfig::Singleton().forceLowBXanim && engine::device::memory() >> 20 >= ConstConfig::Singleton().androidLowMemoryUpValue;
}

void ResManger::unloadAllUnused() {
    sounds.unloadAllUnused();
    sprites().unloadAllUnused();
    meshs.releaseUnheld();
    meshs.unloadAllUnused();
    customMaterials.releaseUnheld(2);                  // the list of all materials has them, too
    customMaterials.unloadAllUnused();
    // Comes last, so that pictures given up by the materials above are found in the same call.
    releaseUnheld();
}

void ResManger::log() {
    meshs.log();
    customMaterials.log();
    textureCache().log();
    logMaterials();
    logSceneObjects();
}

// ---- assets by path ----

ResManger::Texture ResManger::loadTexture(const std::string& name) {
    const std::string mapped = hookTex ? hookTex(name) : name;
    Texture texture = textureCache().load(mapped);
    if (!texture) XLogger::LogErrorFormat("读取图片失败： name:{0}", mapped);
    // The local `texture` is a second holder, so this sweep cannot retire the picture just loaded.
    releaseUnheld();
    return texture;
}
ResManger::Texture ResManger::loadTexture2D(const std::string& name) {
    const Texture texture = loadTexture(name);
    return std::dynamic_pointer_cast<engine::Target>(texture) ? nullptr : texture;
}

// Each request moves the sound to the young end of the unused list; an eleventh path pushes out
// the one asked for longest ago.
engine::Asset<engine::Sound> ResManger::loadSound(const std::string& path) { return sounds.recent(path); }
engine::Asset<engine::Sprite> ResManger::loadSprite(const std::string& path) { return sprites().recent(path); }
ResManger::Mesh ResManger::loadMesh(const std::string& path) { return meshs.load(path); }
void ResManger::unloadMesh(const Mesh& mesh) { meshs.unload(mesh); }
ResManger::Material ResManger::loadCustomMaterial(const std::string& path) { return customMaterials.load(path); }
void ResManger::unloadCustomMaterial(const Material& material) { customMaterials.unload(material); }

// ---- data files of their own kind ----

std::string ResManger::videoName2Url(const std::string& videoName) {
    return videoName.empty() ? "" : DataFiles::resolve("video/" + videoName + ResSuffix::Video);
}
/// Names of these files keep their capital letters, but for pieces of faces.
static std::optional<Bytes> packed(const std::string& path) {
    const std::string file = DataFiles::resolve(path);
    return XFile::Exists(file) ? XLz4File::loadBytes(file) : std::nullopt;
}
std::optional<Bytes> ResManger::loadXClothNum(const std::string& fileName) {
    return packed(ResPath::XClothNum + fileName + ResSuffix::XClothNum);
}
std::optional<Bytes> ResManger::loadPinchFace(const std::string& fileName) {
    return packed(lowerCase(ResPath::PinchFace + fileName + ResSuffix::PinchFace));
}
std::optional<Bytes> ResManger::loadSnapVideo(const std::string& fileName) {
    return packed(ResPath::SnapVideo + fileName + ResSuffix::SnapVideo);
}
engine::Asset<engine::Sound> ResManger::loadNar(const std::string& path) {
    const std::string file = "narrator/" + path;
    if (std::optional<Bytes> words = DataFiles::loadRawBytes(ResPath::http + file + ResSuffix::Narrator))
        return engine::makeAsset<engine::Sound>(file, std::move(*words));
    return engine::load<engine::Sound>(file);
}
std::optional<Bytes> ResManger::loadTeamEmblem(const std::string& path) {
    return DataFiles::loadLz4Bytes(path + ResSuffix::TeamEmblem);
}
