#include "serialization/package.h"

#include <minizip/unzip.h>

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <unordered_set>

#include "core/log.h"
#include "core/utf8.h"
#include "serialization/files.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view root = "assets/";

struct Package {
    std::string prefix = "jar:file:///!/assets/";                   // of a package without files
    std::unordered_map<std::string, unz64_file_pos> entries;       // names from "assets/" on; places only in an archive
    std::unordered_set<std::string> lowerEntries;
    std::unique_ptr<void, int (*)(unzFile)> archive{nullptr, unzClose};
    std::mutex reading;                                             // an archive has one place at which it is read

    void add(const std::string& entry, unz64_file_pos place = {}) {
        if (!entry.starts_with(root) || entry.ends_with('/')) return;
        entries.try_emplace(entry, place);                          // of two alike names the first one holds
        lowerEntries.insert(lowerCase(entry));
    }

    void openFolder(const fs::path& folder) {
        prefix = (folder / root).string();
        for (const auto& file : fs::recursive_directory_iterator(folder))
            if (file.is_regular_file()) add(file.path().lexically_relative(folder).generic_string());
    }

    void openArchive(const fs::path& file) {
        archive.reset(unzOpen64(file.c_str()));
        if (!archive) throw std::runtime_error("neither a folder nor a zip archive");
        prefix = "jar:file:///" + fs::absolute(file).string() + "!/" + std::string(root);
        int next = unzGoToFirstFile(archive.get());
        for (; next == UNZ_OK; next = unzGoToNextFile(archive.get())) {
            unz_file_info64 info{};
            unz64_file_pos place{};
            std::string name(65536, '\0');
            unzGetCurrentFileInfo64(archive.get(), &info, name.data(), name.size(), nullptr, 0, nullptr, 0);
            unzGetFilePos64(archive.get(), &place);
            name.resize(info.size_filename);
            add(name, place);
        }
        if (next != UNZ_END_OF_LIST_OF_FILE) throw std::runtime_error("a damaged archive");
    }

    Bytes readEntry(const unz64_file_pos& place, size_t most) {
        const std::lock_guard lock(reading);
        unz_file_info64 info{};
        if (unzGoToFilePos64(archive.get(), &place) != UNZ_OK ||
            unzGetCurrentFileInfo64(archive.get(), &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) throw std::runtime_error("damaged");
        if (info.uncompressed_size > most) throw std::runtime_error(formatText("larger than {0} bytes", most));
        if (unzOpenCurrentFile(archive.get()) != UNZ_OK) throw std::runtime_error("damaged");
        Bytes bytes(info.uncompressed_size);
        size_t read = 0;
        for (int count = 1; count > 0 && read < bytes.size(); read += size_t(std::max(count, 0)))
            count = unzReadCurrentFile(archive.get(), bytes.data() + read, unsigned(bytes.size() - read));
        if (unzCloseCurrentFile(archive.get()) != UNZ_OK || read < bytes.size()) throw std::runtime_error("damaged");
        return bytes;
    }
};

std::unique_ptr<Package> package = std::make_unique<Package>();

std::string entryOf(std::string_view path) { return std::string(root).append(path.substr(package->prefix.size())); }

}  // namespace

bool openPackage(const std::string& path) {
    package = std::make_unique<Package>();
    if (path.empty()) return false;
    auto opened = std::make_unique<Package>();
    const bool good = runGuarded(path, [&] {
        if (fs::is_directory(path)) opened->openFolder(path);
        else opened->openArchive(path);
    });
    if (good) package = std::move(opened);
    return good;
}

const std::string& packagedFolder() { return package->prefix; }
bool isPackaged(std::string_view path) { return path.starts_with(package->prefix); }
bool existsPackaged(std::string_view path) { return isPackaged(path) && package->lowerEntries.contains(lowerCase(entryOf(path))); }

std::optional<Bytes> loadPackaged(std::string_view path, size_t most) {
    if (!isPackaged(path)) return {};
    const std::string entry = entryOf(path);
    const auto found = package->entries.find(entry);
    if (found == package->entries.end()) {
        XLogger::LogErrorFormat("找不到对应的文件, path:{0}, fileName:{1}", path, entry);
        return {};
    }
    if (!package->archive) return loadFromDisk(std::string(path), most);
    std::optional<Bytes> bytes;
    runGuarded(path, [&] { bytes = package->readEntry(found->second, most); });
    return bytes;
}

std::vector<std::string> listPackaged(std::string_view folder) {
    std::vector<std::string> paths;
    if (!isPackaged(folder)) return paths;
    for (const auto& [entry, place] : package->entries) {
        std::string path = package->prefix + entry.substr(root.size());
        if (path.starts_with(folder)) paths.push_back(std::move(path));
    }
    std::ranges::sort(paths);
    return paths;
}
