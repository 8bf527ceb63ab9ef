#pragma once
// Pictures, meshes, templates, texts and whatever else lies in the game's data, by path and kind.
//
//     Asset<Texture> ball = load<Texture>("Ball/Leather");        // null, without a message, when there is none
//
// Paths have no extension and are lower-cased, as packed assets are. While anybody holds an asset it is loaded once;
// it is freed with its last holder. A broken file gives one log line and the kind's stand-in. Main thread only.
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "serialization/fields.h"

namespace engine {

/// Shared ownership, compared by identity.
template <class T> struct Asset : std::shared_ptr<T> {
    using std::shared_ptr<T>::shared_ptr;
    Asset() = default;
    Asset(std::shared_ptr<T> shared) : std::shared_ptr<T>(std::move(shared)) {}
};
template <class T, class... Arguments> Asset<T> makeAsset(Arguments&&... arguments) {
    return std::make_shared<T>(std::forward<Arguments>(arguments)...);
}

/// How a kind is read; specialised beside each class that can be loaded:
///     template <> struct AssetKind<Texture> {
///         static constexpr const char* extensions[] = {".png", ".jpg"};
///         /// Throws for a broken file, naming the place in it.
///         static std::shared_ptr<Texture> read(std::span<const uint8_t> bytes, const std::string& path);
///         static std::shared_ptr<Texture> standIn();     // what is shown in place of a broken one
///     };
template <class T> struct AssetKind;

/// Where the bytes come from: the game's file layer installs it. Gets a lower-case path with extension, and gives
/// nothing for a file that does not exist.
using AssetSource = std::function<std::optional<std::vector<uint8_t>>(const std::string& path)>;
void setAssetSource(AssetSource);
/// The plain source: the files below a folder.
void readAssetsFrom(const std::string& folder);

using AssetReader = std::function<std::shared_ptr<void>(std::span<const uint8_t>, const std::string& path)>;
std::shared_ptr<void> loadAny(const void* kind, std::string_view path, std::span<const char* const> extensions,
                              const AssetReader& read, const std::function<std::shared_ptr<void>()>& standIn);
/// The path from which an asset was loaded; empty for one that was made by the program.
std::string pathOf(const void* asset);
/// How many assets somebody holds: back at its start after a scene, or something leaks.
size_t heldAssets();

template <class T> Asset<T> load(std::string_view path) {
    static const char kind = 0;                        // its address tells the kinds apart
    return std::static_pointer_cast<T>(loadAny(&kind, path, AssetKind<T>::extensions, AssetKind<T>::read, AssetKind<T>::standIn));
}

/// Plain texts and bytes are assets too.
struct TextAsset { std::string text; };
struct BytesAsset { std::vector<uint8_t> bytes; };
template <> struct AssetKind<TextAsset> {
    static constexpr const char* extensions[] = {".txt", ".json", ".csv", ".lua", ""};
    static std::shared_ptr<TextAsset> read(std::span<const uint8_t> bytes, const std::string&) {
        return std::make_shared<TextAsset>(std::string(bytes.begin(), bytes.end()));
    }
    static std::shared_ptr<TextAsset> standIn() { return {}; }
};
template <> struct AssetKind<BytesAsset> {
    static constexpr const char* extensions[] = {".bytes", ""};
    static std::shared_ptr<BytesAsset> read(std::span<const uint8_t> bytes, const std::string&) {
        return std::make_shared<BytesAsset>(std::vector<uint8_t>(bytes.begin(), bytes.end()));
    }
    static std::shared_ptr<BytesAsset> standIn() { return {}; }
};

}  // namespace engine
