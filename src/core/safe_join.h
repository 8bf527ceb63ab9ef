#pragma once
// Every file name that comes from a list, a script, an archive or a server goes through here before it is opened.
#include <optional>
#include <string>
#include <string_view>

/// The path of `name` below `root`; nothing when the name is empty or absolute, has a ".." in it, or leads out of
/// `root` by a link. The file itself need not exist.
std::optional<std::string> safeJoin(std::string_view root, std::string_view name);
