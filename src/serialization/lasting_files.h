#pragma once
// Files that must survive a power loss: settings, preferences, the notes of an update. Others may come back empty, which
// nobody minds of a recorded match; but waiting for the disk takes long.
#include <string>
#include <string_view>

/// Like `XFile::WriteAllText`, and true only when the disk has it.
bool writeLasting(const std::string& path, std::string_view text);
/// All that was written below this folder so far, in one go.
void makeLasting(const std::string& folder);
