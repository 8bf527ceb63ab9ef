#pragma once
// All assets that somebody holds, for those who look where the memory has gone.
#include "engine/assets.h"

namespace engine {

struct HeldAsset {
    std::string path;
    size_t fileSize = 0;                               ///< bytes
    std::shared_ptr<void> asset;
    const void* kind = nullptr;
    template <class T> const T* as() const {
        return kind == AssetKind<T>::extensions ? static_cast<const T*>(asset.get()) : nullptr;
    }
};
std::vector<HeldAsset> allHeldAssets();

}  // namespace engine
