/*
 * Keeps one program-wide shelf of assets, keyed by kind and lower-cased path, and fills it from
 * the installed source. loadAny() looks for a living entry first, then asks the source for one
 * extension after the other and gives the first bytes to the kind's reader. The shelf holds weak
 * pointers, so dead entries stay until a new load replaces them or heldAssets() sweeps them out.
 */
#include "engine/assets.h"

#include "core/log.h"
#include "core/safe_join.h"
#include "engine/held_assets.h"
#include "serialization/files.h"

namespace engine {
namespace {

struct Held { std::weak_ptr<void> asset; const void *address, *extensions; size_t fileSize; };

struct Shelf {
    AssetSource source;
    std::map<std::pair<const void*, std::string>, Held> held;
};
Shelf& shelf() { static Shelf only; return only; }

}  // namespace

void setAssetSource(AssetSource source) { shelf().source = std::move(source); }
void readAssetsFrom(const std::string& folder) {
    setAssetSource([folder](const std::string& name) -> std::optional<std::vector<uint8_t>> {
        const std::optional<std::string> path = safeJoin(folder, name);
        return path ? XFile::ReadAllBytes(*path) : std::nullopt;
    });
}

std::shared_ptr<void> loadAny(const void* kind, std::string_view path, std::span<const char* const> extensions,
                              const AssetReader& read, const std::function<std::shared_ptr<void>()>& standIn) {
    std::string lower(path);
    for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    auto& held = shelf().held;
    if (const auto found = held.find({kind, lower}); found != held.end())
        if (std::shared_ptr<void> asset = found->second.asset.lock()) return asset;
    if (!shelf().source) return {};
    for (const char* extension : extensions) {
        const auto bytes = shelf().source(lower + extension);
        if (!bytes) continue;
        std::shared_ptr<void> asset;
        if (!runGuarded(lower + extension, [&] { asset = read(*bytes, lower + extension); })) asset = standIn();
        if (asset) held[{kind, lower}] = {asset, asset.get(), extensions.data(), bytes->size()};
        return asset;
    }
    return {};
}

std::string pathOf(const void* asset) {
    // A freed asset's address may be used again by another object, so an expired entry must not
    // answer for it.
    for (const auto& [key, held] : shelf().held)
        if (held.address == asset && !held.asset.expired()) return key.second;
    return {};
}

size_t heldAssets() {
    std::erase_if(shelf().held, [](const auto& entry) { return entry.second.asset.expired(); });
    return shelf().held.size();
}

std::vector<HeldAsset> allHeldAssets() {
    std::vector<HeldAsset> all;
    for (const auto& [key, held] : shelf().held)
        if (auto asset = held.asset.lock()) all.push_back({key.second, held.fileSize, std::move(asset), held.extensions});
    return all;
}

}  // namespace engine
