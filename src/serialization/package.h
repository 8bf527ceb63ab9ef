#pragma once
// The files that the game was delivered with: a folder, or the same folder as a zip archive. All of them lie below
// "assets/". A path into the package begins with `packagedFolder()`. Questions whether a packaged file exists ignore
// letter case, and reading does not, for a folder as for an archive.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;

/// False, with a line in the log, when there is no such package. All packaged files are missing then; an empty path
/// asks for just that.
bool openPackage(const std::string& path);

/// What paths into the package begin with, "/" at the end.
const std::string& packagedFolder();
bool isPackaged(std::string_view path);
bool existsPackaged(std::string_view path);
/// Nothing, with a line in the log, when the file is missing, damaged or larger than `most` bytes.
std::optional<Bytes> loadPackaged(std::string_view path, size_t most);
/// Paths of all packaged files below a folder, sorted.
std::vector<std::string> listPackaged(std::string_view folder);
