#pragma once
// Files on disk and in the application package.
//
// Names that come from a list, a script, an archive or a server go through `safeJoin` before they come here. A file is
// written aside and renamed, so that whatever goes wrong, the old file or the new one is there, whole. What fails is
// logged, and returned as nothing or false.
#include <memory>
#include <span>

#include "serialization/package.h"

/// The whole file as it is; nothing, with a line in the log, when it cannot be read or has more than `most` bytes.
std::optional<Bytes> loadFromDisk(const std::string& path, size_t most);

/// How large files may be, and two buffers of that size for whoever encodes without a `Writer`.
struct XCacheBuffer {
    /// Whether the buffers are kept from one use to the next.
    static void setEnable(bool enable);
    static std::shared_ptr<Bytes> getBuffer1();        ///< for compressed data, 3 MiB
    static std::shared_ptr<Bytes> getBuffer2();        ///< for raw data, 8 MiB
    /// Loads and packed files beyond these sizes fail.
    static void setCapacity(int lz4SizeMB, int rawSizeMB);
    static size_t lz4Size();
    static size_t rawSize();
};

enum class SearchOption { TopDirectoryOnly, AllDirectories };

/// Paths are split here, with "/" on every system.
struct XFileInfo {
    std::string name;                                  ///< "a.b.png"
    std::string path;                                  ///< from the project's folder on
    std::string extName, noExtName, noExtPath;         ///< "png"; without ".png"
    std::string direcoty;
    explicit XFileInfo(const std::string& fullPath);
};

/// Files of a folder whose names match a pattern with * and ?.
struct XFileSearch {
    std::string dir, pattern = "*";
    SearchOption option = SearchOption::TopDirectoryOnly;
};

struct XFile {
    static std::optional<std::string> ReadAllText(const std::string& path);
    /// Without the mark that some editors put before UTF-8 texts. Nothing, and no word about it, when there is no file.
    static std::optional<Bytes> ReadAllBytes(const std::string& path);
    /// The file as it is, from the package or from disk.
    static std::optional<Bytes> loadBytes(const std::string& path);
    static bool Exists(const std::string& path);

    static bool WriteAllText(const std::string& path, std::string_view contents);
    static bool WriteAllBytes(const std::string& path, std::span<const uint8_t> bytes);
    /// Creates the folder that contains the file.
    static bool autoCreateDirectory(const std::string& filePath);

    static bool Copy(const std::string& sourceFileName, const std::string& destFileName);      ///< replaces the target
    static bool Copy2(const std::string& sourceFileName, const std::string& destFileName);     ///< also out of the package
    static bool Move(const std::string& fromPath, const std::string& toPath);
    static bool Delete(const std::string& path);       ///< true as well when there was nothing to delete

    // Sorted by name, so that every machine sees the same order.
    static std::vector<std::string> getFiles(std::span<const XFileSearch> searches);
    static std::vector<XFileInfo> getXFiles(std::span<const XFileSearch> searches);
    /// Each file once, in order of the first pattern that it matches.
    static std::vector<XFileInfo> getXFiles_Multi(const std::string& path, std::span<const std::string> searchPatterns, SearchOption option);
    /// For developers on systems that ignore letter case: logs a path that is not written like its file.
    static bool checkCase(const std::string& path);
};

struct XRawFile {
    static std::optional<Bytes> loadBytes(const std::string& path) { return XFile::loadBytes(path); }
    static std::optional<std::string> loadString(const std::string& path);
    static bool writeBytes(const std::string& path, std::span<const uint8_t> content) { return XFile::WriteAllBytes(path, content); }
    static bool writeString(const std::string& path, std::string_view content) { return XFile::WriteAllText(path, content); }
};

/// Packed files: one LZ4 block and nothing else.
struct XLz4File {
    static std::optional<Bytes> loadBytes(const std::string& path);
    static std::optional<std::string> loadString(const std::string& path);
    static bool writeBytes(const std::string& path, std::span<const uint8_t> content);
    static bool writeString(const std::string& path, std::string_view content);
    static bool writeBytesFast(const std::string& path, std::span<const uint8_t> content);     ///< larger, and during play

    static std::optional<Bytes> getLz4Bytes(std::span<const uint8_t> content);
    static std::optional<Bytes> getFastLz4Bytes(std::span<const uint8_t> content);
    static std::optional<Bytes> unpack(std::span<const uint8_t> block);
};

struct XDirectory {
    static bool Copy(const std::string& sourceDirName, const std::string& destDirName);
    /// The old target gives way only when the new one is in its place.
    static bool Move(const std::string& sourceDirName, const std::string& destDirName);
    static bool Delete(const std::string& path);
    /// All that lies in the folder, but for one name.
    static void Clear(const std::string& path, const std::string& keep);
    static std::vector<std::string> GetFiles(const std::string& path, const std::string& searchPattern, SearchOption option);
    /// "Assets/..." for a folder of the project's assets, as the asset tools name it.
    static std::string getQmotorFullName(const std::string& folder);
};
