#include "core/safe_join.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

std::optional<std::string> safeJoin(std::string_view root, std::string_view name) {
    constexpr std::string_view separators = "/\\";     // lists written on another system separate with the second
    if (name.empty() || separators.find(name[0]) != separators.npos || name.find('\0') != name.npos) return {};
    for (size_t at = 0; at <= name.size();) {
        const size_t end = std::min(name.find_first_of(separators, at), name.size());
        if (name.substr(at, end - at) == "..") return {};
        at = end + 1;
    }
    std::error_code error;
    const fs::path base = root.empty() ? fs::path(".") : fs::path(root), joined = base / fs::path(name);
    const fs::path realBase = fs::weakly_canonical(base, error);
    if (error) return {};
    const fs::path realJoined = fs::weakly_canonical(joined, error);       // follows links as far as the path exists
    if (error) return {};
    const auto [left, inside] = std::mismatch(realBase.begin(), realBase.end(), realJoined.begin(), realJoined.end());
    if (left != realBase.end() && !left->empty()) return {};               // "folder/" ends in an empty part
    return joined.string();
}
