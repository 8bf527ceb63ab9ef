/*
 * Turns relative paths into files and loads them, in the packed game or in development. `init`
 * sets the roots and the mode on which all later path resolution depends. In the packed game a
 * path is tried in the update folder before the package; in development it lies below the folder
 * of edited files. Paths that lead out of the root become empty on the way, and the loaders pass
 * on what is missing as an empty result.
 */
#include "serialization/data_files.h"

#include <unistd.h>

#include <charconv>
#include <filesystem>

#include "core/clock.h"
#include "core/log.h"
#include "core/safe_join.h"
#include "core/utf8.h"
#include "serialization/asset_files.h"

std::string ResPath::modelResName2FilePath(const std::string& name) {
    int id = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
    if (name.empty()) return name;
    // The number must fill the whole name: "23017" gives 23017 / 1000 = 23 and so "23/23017", and
    // "999" gives "0/999". "23a", or a number too large for an int, goes by its first character
    // instead, as in "2/23a".
    if (error == std::errc() && end == name.data() + name.size()) return std::to_string(id / 1000) + "/" + name;
    const std::string lower = lowerCase(name);
    return lower.substr(0, 1) + "/" + lower;
}

void DataFiles::init(bool packed, const std::string& persistentFolder, const std::string& package) {
    useAB = packed;
    ResPath::ResRoot01 = persistentFolder + "/ResRoot/";
    ResPath::MatchMoment = persistentFolder + "/MatchMoment/";
    ResPath::Config = persistentFolder + "/Config/";
    ResPath::Records = persistentFolder + "/Records/";
    ResPath::Logs = persistentFolder + "/Logs/";
    if (!package.empty()) openPackage(package);
    // Paths are appended to these directly, so packagedFolder() has to end with its separator.
    ResPath::Path_StreamingAssets = ResPath::ResRoot02 = packagedFolder();
    ResPath::streamingAssetsPath = packagedFolder() + ResPath::ResFolderName + "/";
}

/// Paths are put together from names in tables, scripts and messages. They may lead to the two folders that lie beside
/// the others, and nowhere else out of the root: such a path is empty.
static std::string inside(std::string root, std::string_view path) {
    // The permitted prefix moves from the path to the root before safeJoin checks the rest:
    // "../Share/a.png" is checked as "a.png" below "ResRoot/../Share/". Left in the path, its ".."
    // would lead out of the root.
    for (const std::string_view beside : {ResPath::Share, ResPath::http})
        if (path.starts_with(beside)) {
            root += beside;
            path.remove_prefix(beside.size());
        }
    return safeJoin(root, path).value_or("");
}

/// Of the packed game: the updated file, or else the one in the package.
static std::string packedFile(const std::string& path) {
    const std::string updated = inside(ResPath::ResRoot01, path);
    // An empty result means that the path was refused, and it is returned as it is, so that a
    // refused path is not tried in the package either.
    return updated.empty() || XFile::Exists(updated) ? updated : ResPath::ResRoot02 + path;
}

std::string DataFiles::resolve(const std::string& path) { return useAB ? packedFile(path) : inside(ResPath::ResEditor, path); }

bool DataFiles::existFile(std::string path) { return !useAB || XFile::Exists(resolve(lowerCase(path))); }

std::optional<Bytes> DataFiles::loadRawBytes(const std::string& path) {
    const std::string file = resolve(path);
    return XFile::Exists(file) ? XRawFile::loadBytes(file) : std::nullopt;
}
std::optional<Bytes> AssetFiles::load(const std::string& path) {
    const std::string file = DataFiles::resolve(path);
    return XFile::Exists(file) ? loadFrom(file) : std::nullopt;
}
std::optional<Bytes> AssetFiles::loadFrom(const std::string& file) {
    // 512 << 20 is 536870912 bytes, the limit passed on for both sources.
    constexpr size_t most = 512 << 20;
    return isPackaged(file) ? loadPackaged(file, most) : loadFromDisk(file, most);
}
std::optional<std::string> DataFiles::loadRawString(const std::string& path) {
    const std::string file = resolve(path);
    return XFile::Exists(file) ? XRawFile::loadString(file) : std::nullopt;
}
std::optional<Bytes> DataFiles::loadLz4Bytes(std::string path) {
    const std::string file = resolve(lowerCase(path));
    return XFile::Exists(file) ? XLz4File::loadBytes(file) : std::nullopt;
}
std::optional<std::string> DataFiles::loadLz4String(const std::string& path) { return XLz4File::loadString(resolve(path)); }

bool DataFiles::loadLz4ByteNative(const std::string& path, std::span<uint8_t> block, size_t& offset) {
    const std::optional<Bytes> bytes = loadLz4Bytes(path);
    // The offset is tested first, so the subtraction cannot wrap below zero. With a block of 100
    // bytes and an offset of 90, a file of 20 bytes is refused because only 10 are left.
    if (!bytes || offset > block.size() || bytes->size() > block.size() - offset) return false;
    std::ranges::copy(*bytes, block.begin() + std::ptrdiff_t(offset));
    offset += bytes->size();
    return true;
}

std::string DataFiles::loadCsv(const std::string& path) {
    return useAB ? ResABHelper::loadText(path + ".csv") : XFile::ReadAllText(ResPath::ResEditor + path + ".csv").value_or("");
}

bool DataFiles::needYield(float interval) {
    // One time for all callers, whatever interval each passes: a true given to one loading routine
    // makes the others wait as well.
    static double lastYieldTime = 0;
    const double now = Clock::real();
    if (now - lastYieldTime <= interval) return false;
    lastYieldTime = now;
    return true;
}

bool DataFiles::LowMemoryDevice() {
    // Multiplied in 64 bits, because 524288 pages of 4096 bytes are already 2^31, too much for a
    // signed 32-bit long. The shift by 20 then gives 2048 MB.
    return uint64_t(sysconf(_SC_PHYS_PAGES)) * uint64_t(sysconf(_SC_PAGE_SIZE)) >> 20 < 1680;
}

std::optional<Bytes> ResABHelper::loadBytes(const std::string& path) {
    const std::string file = packedFile(path);
    if (XFile::Exists(file)) return XFile::loadBytes(file);
    XLogger::LogWarning("找不到资源：" + path);
    return {};
}

std::string ResABHelper::loadText(const std::string& path) {
    const std::optional<Bytes> bytes = loadBytes(path);
    return bytes ? decodedText(*bytes) : "";
}

std::vector<std::string> ResABHelper::loadAllText(const std::string& path) {
    const std::string index = loadText(path + "/index.idx");
    std::vector<std::string> texts;
    // Runs while start <= size, so "a\nb\n" gives three entries, the last one empty, and a missing
    // index still gives one. Each text keeps the position of its line, since entries that cannot
    // be loaded add an empty text instead of being left out.
    for (size_t start = 0; start <= index.size();) {
        const size_t end = std::min(index.find('\n', start), index.size());
        // What follows the last line feed is an entry too; it has no name, and no text. Nor has one that leads elsewhere:
        // the index may come from a download.
        const std::optional<std::string> file = safeJoin(path, index.substr(start, end - start));
        texts.push_back(file ? loadText(*file) : "");
        start = end + 1;
    }
    return texts;
}
