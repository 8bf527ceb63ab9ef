#pragma once
// What the engine loads. A film, a song or a picture may be far larger than any table or record.
#include <optional>
#include <string>

#include "serialization/package.h"

struct AssetFiles {
    /// By its path below the game's data. Nothing when it is missing.
    static std::optional<Bytes> load(const std::string& path);
    /// By its place on disk or in the package.
    static std::optional<Bytes> loadFrom(const std::string& file);
};
