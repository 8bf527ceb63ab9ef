#include "core/safe_join.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

/// Or something that cannot be looked at. A start opens hundreds of files, and following a path to its end takes some
/// thirty calls of the system.
static bool hasLink(fs::path folder, const fs::path& name) {
    for (const fs::path& part : name) {
        std::error_code error;
        const fs::file_type type = fs::symlink_status(folder /= part, error).type();
        if (type == fs::file_type::not_found) return false;
        if (type == fs::file_type::symlink || type == fs::file_type::none) return true;
    }
    return false;
}

std::optional<std::string> safeJoin(std::string_view root, std::string_view name) {
    constexpr std::string_view separators = "/\\";     // lists written on another system separate with the second
    if (name.empty() || separators.find(name[0]) != separators.npos || name.find('\0') != name.npos) return {};
    for (size_t at = 0; at <= name.size();) {
        const size_t end = std::min(name.find_first_of(separators, at), name.size());
        if (name.substr(at, end - at) == "..") return {};
        at = end + 1;
    }
    const fs::path base = root.empty() ? fs::path(".") : fs::path(root), joined = base / fs::path(name);
    if (!hasLink(base, name)) return joined.string();
    std::error_code error;
    const fs::path realBase = fs::weakly_canonical(base, error);
    if (error) return {};
    const fs::path realJoined = fs::weakly_canonical(joined, error);       // follows links as far as the path exists
    if (error) return {};
    const auto [left, inside] = std::mismatch(realBase.begin(), realBase.end(), realJoined.begin(), realJoined.end());
    if (left != realBase.end() && !left->empty()) return {};               // "folder/" ends in an empty part
    return joined.string();
}
