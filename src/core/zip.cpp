/*
 * Packs files, folders and bytes into a zip archive and unpacks one into a folder, through a
 * writer and a reader that each hold one minizip handle. Both directions work on a temporary
 * neighbour of the target and rename it as the last step, so a failure on the way leaves the
 * target's content alone. Failures are thrown, and the destructors then close the handle and
 * remove the temporary path.
 */
#include "core/zip.h"

#include <minizip/unzip.h>
#include <minizip/zip.h>
#include <sys/stat.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "core/log.h"
#include "core/safe_join.h"

namespace fs = std::filesystem;

namespace {
[[noreturn]] void fail(const fs::path& file, std::string_view why) {
    throw std::runtime_error(formatText("{0}: {1}", file.string(), why));
}

/// A new name beside a path, removed with all that lies there unless it has been moved to its place.
struct Aside {
    fs::path path;
    explicit Aside(const fs::path& target) {
        // Counts up until a name is free: with out.zip.part0 taken, it becomes out.zip.part1.
        // symlink_status looks at a link itself, so a dangling one counts as taken too.
        for (int i = 0; path.empty() || fs::exists(fs::symlink_status(path)); ++i)
            path = formatText("{0}.part{1}", target.string(), i);
    }
    ~Aside() {
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
};

// "out/" becomes "out". With the slash kept, the temporary name would be out/.part0, inside the
// folder that it must replace.
fs::path withoutSlash(const std::string& path) {
    const fs::path plain = fs::path(path).lexically_normal();
    return plain.has_filename() ? plain : plain.parent_path();
}

class ZipWriter {
  public:
    /// `target` is where the archive will lie when it is complete.
    ZipWriter(const fs::path& path, const fs::path& target)
        : path(path), target(target), file(zipOpen64(path.c_str(), APPEND_STATUS_CREATE)) {
        if (!file) fail(path, "cannot be created");
    }
    ~ZipWriter() { if (file) zipClose(file, nullptr); }
    // The handle is set to null first, so the destructor does not close it a second time when this
    // throws.
    void close() { if (zipClose(std::exchange(file, nullptr), nullptr) != ZIP_OK) fail(path, "cannot be written"); }

    void add(const ZipCell& cell) {
        const auto& bytes = cell.inputBytes;
        if (bytes) writeEntry(cell.zipPath, [&](auto&& put) { put(bytes->data(), bytes->size()); });
        else if (fs::is_directory(cell.inputPath)) writeFolder(cell);
        else writeFile(cell.zipPath, cell.inputPath);
    }

  private:
    void writeFolder(const ZipCell& cell) {
        // Only regular files count, so an empty folder leaves no entry. With the zipPath "data"
        // and the input folder "in", in/a/b.txt becomes data/a/b.txt.
        std::vector<fs::path> files;
        for (const auto& entry : fs::recursive_directory_iterator(cell.inputPath))
            if (entry.is_regular_file() && !isArchive(entry)) files.push_back(entry.path());
        std::sort(files.begin(), files.end());         // the same folder always gives the same archive
        for (const fs::path& file : files)
            writeFile(cell.zipPath + "/" + file.lexically_relative(cell.inputPath).generic_string(), file);
    }
    /// An archive made inside the folder that it holds would take itself in, and never end.
    bool isArchive(const fs::path& found) const {
        // Both names are checked: the unfinished archive under its temporary one, and an older
        // archive at the target. One that does not exist counts as no match.
        std::error_code ignored;
        return fs::equivalent(found, path, ignored) || fs::equivalent(found, target, ignored);
    }
    void writeFile(const std::string& name, const fs::path& from) {
        std::ifstream in(from, std::ios::binary);
        if (!in) fail(from, "cannot be read");
        writeEntry(name, [&](auto&& put) {
            // The last block is usually short and sets the stream's fail bit, so the loop goes by
            // the bytes read, not by the stream's state.
            char buffer[64 * 1024];
            while (in.read(buffer, sizeof buffer), in.gcount() > 0) put(buffer, in.gcount());
            if (in.bad()) fail(from, "cannot be read");
        });
    }
    // `fill` gets a function to which it may hand bytes as often as it likes. After a failed write
    // `good` stays false, further bytes are dropped, and the error is thrown once `fill` returns.
    template <class Fill> void writeEntry(const std::string& name, Fill fill) {
        constexpr int level = 6, namesAreUtf8 = 1 << 11, madeBy = 0, large = 1;
        zip_fileinfo info{};
        info.dosDate = 1 << 21 | 1 << 16;              // the first of January 1980: equal contents give equal archives
        bool good = ZIP_OK == zipOpenNewFileInZip4_64(
            file, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, level, 0, -MAX_WBITS, DEF_MEM_LEVEL,
            Z_DEFAULT_STRATEGY, nullptr, 0, madeBy, namesAreUtf8, large);
        if (good) fill([&](const void* bytes, size_t count) {
            constexpr size_t most = 1 << 30;           // the library counts in 32 bits
            for (auto at = static_cast<const char*>(bytes); good && count > 0;) {
                const size_t part = std::min(count, most);
                good = zipWriteInFileInZip(file, at, static_cast<unsigned>(part)) == ZIP_OK;
                at += part;
                count -= part;
            }
        });
        if (!good || zipCloseFileInZip(file) != ZIP_OK) fail(path, "cannot be written");
    }

    const fs::path path, target;
    zipFile file;
};

class ZipReader {
  public:
    explicit ZipReader(const fs::path& path) : path(path), file(unzOpen64(path.c_str())) {
        if (!file) fail(path, "is not a zip archive, or not there");
    }
    ~ZipReader() { unzClose(file); }

    void extract(const fs::path& folder, uint64_t mostBytes) {
        int next = unzGoToFirstFile(file);
        for (; next == UNZ_OK; next = unzGoToNextFile(file)) {
            unz_file_info64 info{};
            // A zip stores a name's length in 16 bits, so this holds any name; it is cut to its
            // real size below.
            std::string name(65536, '\0');
            if (unzGetCurrentFileInfo64(file, &info, name.data(), name.size(), nullptr, 0, nullptr, 0) != UNZ_OK)
                fail(path, "is damaged");
            name.resize(info.size_filename);
            const bool isLink = S_ISLNK(info.external_fa >> 16);
            const auto target = isLink ? std::nullopt : safeJoin(folder.string(), name);
            if (!target) {
                XLogger::LogWarningFormat("{0}: passed over \"{1}\", a link or a way out", path.string(), name);
                continue;
            }
            if (name.ends_with('/')) fs::create_directories(*target);
            else extractFile(*target, mostBytes);
        }
        if (next != UNZ_END_OF_LIST_OF_FILE) fail(path, "is damaged");
    }

  private:
    // `bytesLeft` refers to one allowance for the whole archive. With 100 allowed and two files of
    // 60, the first leaves 40 and the second fails before its block is written.
    void extractFile(const fs::path& target, uint64_t& bytesLeft) {
        fs::create_directories(target.parent_path());
        std::ofstream out(target, std::ios::binary);
        if (!out) fail(target, "cannot be written");
        if (unzOpenCurrentFile(file) != UNZ_OK) fail(path, "is damaged");
        char buffer[64 * 1024];
        int count = 0;
        while ((count = unzReadCurrentFile(file, buffer, sizeof buffer)) > 0) {
            if (uint64_t(count) > bytesLeft) fail(path, "holds more than it may");
            bytesLeft -= count;
            out.write(buffer, count);
        }
        if (count < 0 || unzCloseCurrentFile(file) != UNZ_OK) fail(path, "is damaged");       // the check sum too
        if (!out.flush()) fail(target, "cannot be written");
    }

    const fs::path path;
    const unzFile file;
};
}  // namespace

void ZipUtility::zip(const std::string& outPath, const std::vector<ZipCell>& inputs) {
    const fs::path target = fs::path(outPath);
    if (target.has_parent_path()) fs::create_directories(target.parent_path());
    // Declared before the writer and so destroyed after it: the file is closed by the time it is
    // removed.
    const Aside aside(target);
    ZipWriter writer(aside.path, target);
    for (const ZipCell& cell : inputs) writer.add(cell);
    // Must come before the rename, because closing writes the archive's central directory.
    writer.close();
    fs::rename(aside.path, target);
}

void ZipUtility::unzip(const std::string& inputPath, const std::string& outputPath, uint64_t mostBytes) {
    ZipReader reader(inputPath);
    const fs::path target = withoutSlash(outputPath);
    if (fs::exists(target) && !(fs::is_directory(target) && fs::is_empty(target)))
        fail(target, "is there already and not an empty folder");
    const Aside aside(target);
    fs::create_directories(aside.path);
    reader.extract(aside.path, mostBytes);
    fs::rename(aside.path, target);                    // takes the place of an empty folder
}
