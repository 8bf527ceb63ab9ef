// Materials and the pictures that the program makes itself, such as faces, emblems and shirt numbers.
#include "core/ordered_map.h"
#include "engine/extensions.h"
#include "resources/in_use.h"

using engine::Asset;

namespace {

// Each entry in `textures` stands for one use taken with refTexture, so a picture listed twice is
// also given back twice.
struct MaterialCell {
    ResManger::Material material;
    int refCount = 0;
    std::string name;
    std::vector<ResManger::Texture> textures;          // one may be there twice
    bool isRes = false;
};
struct TextureCell {
    ResManger::Texture texture;
    int refCount = 0;
    std::string name;
};

// Keys are bare addresses. The asset inside each cell keeps its address from being used again
// while the entry stands.
OrderedMap<const engine::Material*, MaterialCell> materials;
OrderedMap<const engine::Texture*, TextureCell> tex2ds;

constexpr const char* unknownMaterial = "不在管理范围的材质出现了, mat.name:{0}";

// Enters the material with count 0 before the sweep. The caller's own hold makes the use count at
// least two, so the sweep passes it over.
ResManger::Material track(const ResManger::Material& material) {
    materials[material.get()] = {material, 0, material->name};
    releaseUnheld();
    return material;
}

bool isPicture(const ResManger::Texture& texture) {
    return texture && !std::dynamic_pointer_cast<engine::Target>(texture);
}

}  // namespace

ResManger::Material ResManger::newMaterial(const Asset<engine::Shader>& shader) {
    return track(engine::makeAsset<engine::Material>(shader));
}

// `source` must not be null. The list of pictures comes from its entry here, one use for each; a
// source without an entry leaves the copy's list empty.
ResManger::Material ResManger::newMaterial(const Material& source) {
    const Material copy = track(engine::makeAsset<engine::Material>(*source));
    if (const MaterialCell* cell = materials.find(source.get()))
        for (const Texture& texture : std::vector(cell->textures)) refMaterialTex(copy, texture);
    return copy;
}

ResManger::Material ResManger::loadMaterial(const std::string& path) {
    const Material loaded = engine::load<engine::Material>(path);
    if (!loaded) {
        XLogger::LogErrorFormat("确认下某个文件读不出来 path:{0}", path);
        return {};
    }
    return newMaterial(loaded);
}

void ResManger::refMaterial(const Material& material, bool isRes) {
    if (!material) return;
    // A material from newMaterial goes from 0 to 1; one that was not listed enters with 1. Either
    // way a single unloadMaterial then ends its entry.
    if (MaterialCell* cell = materials.find(material.get())) ++cell->refCount;
    else materials[material.get()] = {material, 1, material->name, {}, isRes && material->name.find("Instance") == std::string::npos};
}

void ResManger::unloadMaterial(const Material& material) {
    if (!material) return XLogger::LogError("需要卸载的材质为null");
    MaterialCell* const cell = materials.find(material.get());
    if (!cell) return XLogger::LogWarningFormat(unknownMaterial, material->name);
    if (--cell->refCount > 0) return;
    // The erase invalidates `cell`, but its pictures are still to be given back. The local copy
    // also keeps the material alive until that is done.
    const MaterialCell gone = std::move(*cell);
    materials.erase(material.get());
    for (const Texture& texture : gone.textures) unloadTexture(texture);
}

void ResManger::refMaterialTex(const Material& material, const Texture& texture) {
    if (!texture) return;
    MaterialCell* const cell = materials.find(material.get());
    if (!cell) return XLogger::LogWarningFormat(unknownMaterial, material ? material->name : "");
    // What cameras draw into is listed too, but refTexture and unloadTexture both pass over it, so
    // the counts stay even.
    cell->textures.push_back(texture);
    refTexture(texture);
}

void ResManger::unloadMaterialTex(const Material& material, const Texture& texture) {
    if (!texture) return;
    MaterialCell* const cell = materials.find(material.get());
    if (!cell) return XLogger::LogErrorFormat(unknownMaterial, material ? material->name : "");
    // Takes out one entry per call: of a picture listed twice, one use remains. A picture not
    // listed is not released, since that use would belong to somebody else.
    const auto found = std::ranges::find(cell->textures, texture);
    if (found != cell->textures.end()) {
        cell->textures.erase(found);
        unloadTexture(texture);
    } else if (DataFiles::useAB) {
        XLogger::LogErrorFormat("需要卸载的图片材质引用表中找不到, mat.name:{0}, texture.name:{1}", material->name, texture->name);
    }
}

ResManger::Texture ResManger::newT2d(int width, int height, engine::PixelFormat format, bool mipmap) {
    const Texture texture = engine::makeAsset<engine::Texture>(width, height, format, mipmap);
    // Count 0 does not endanger the new picture: the sweep looks at holders, and `texture` is one
    // beside the list.
    tex2ds[texture.get()] = {texture, 0, texture->name};
    releaseUnheld();
    return texture;
}

void ResManger::refTexture(const Texture& texture) {
    if (!isPicture(texture)) return;
    TextureCell* const cell = tex2ds.find(texture.get());
    // Not made by newT2d, so the cache counts it. A picture already among the cache's unused ones
    // is not counted until it is loaded again.
    if (!cell) return textureCache().refLoad(texture);
    ++cell->refCount;
    // Noted anew, as a picture may be named only after newT2d has listed it.
    cell->name = texture->name;
}

void ResManger::unloadTexture(const Texture& texture) {
    if (!isPicture(texture)) return;
    TextureCell* const cell = tex2ds.find(texture.get());
    // Leaving either list does not destroy a picture that somebody still holds.
    if (!cell) textureCache().unload(texture);
    else if (--cell->refCount <= 0) tex2ds.erase(texture.get());
}

// Goes by holders, not by refCount. A picture from newT2d that only an unheld material uses has
// further holders in that material's cell; once the cell is erased, the list is the last one and
// the picture goes in the same pass. Cached pictures merely become unused and may stay up to the
// capacity.
void releaseUnheld() {
    const auto isUnheld = [](const auto& asset) { return asset.use_count() == 1; };
    materials.eraseIf([&](const auto*, const MaterialCell& cell) { return isUnheld(cell.material); });        // before their pictures
    tex2ds.eraseIf([&](const auto*, const TextureCell& cell) { return isUnheld(cell.texture); });
    textureCache().releaseUnheld();
}

Asset<engine::Shader> ResManger::FindShader(const std::string& shaderName) {
    if (engine::Shader::exists(shaderName)) return engine::Shader::find(shaderName);
    XLogger::LogError("cannot find shader by name: " + shaderName);
    return engine::Shader::find("Mobile/Diffuse");
}

void logMaterials() {
    constexpr const char* line = "name:{0}, path:{1}, refCount:{2}";
    // The noted name stands beside the present one, so a later renaming shows.
    for (const auto& [key, cell] : materials) XLogger::LogWarningFormat(line, cell.name, cell.material->name, cell.refCount);
    XLogger::LogError("使用材质数量:" + std::to_string(materials.size()));
    for (const auto& [key, cell] : tex2ds) XLogger::LogWarningFormat(line, cell.name, cell.texture->name, cell.refCount);
    XLogger::LogErrorFormat("new 出来的图片数量:{0}", tex2ds.size());
}
