#pragma once
// Writes and reads zip archives. All failures are exceptions that name the file.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// One input of an archive: a file, a folder with all that is in it, or bytes.
struct ZipCell {
    std::string inputPath;                             ///< not looked at when there are bytes
    std::optional<std::vector<uint8_t>> inputBytes;
    std::string zipPath;                               ///< the name in the archive; for a folder, how its names begin
};

struct ZipUtility {
    /// The archive appears under its name when it is complete, and replaces an older one then.
    static void zip(const std::string& outPath, const std::vector<ZipCell>& inputs);

    /// Fills a folder that is new or empty; one that holds anything is left alone, and the call fails. Entries that
    /// lead out of the folder and links are passed over, with a line in the log. An archive that would grow beyond
    /// `mostBytes` fails. After a failure the folder is as it was.
    static void unzip(const std::string& inputPath, const std::string& outputPath, uint64_t mostBytes = 1 << 30);
};
