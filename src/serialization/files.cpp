/*
 * Reads, writes, copies and lists files on disk, and packs contents as LZ4 blocks. New contents go
 * into a locked file beside the target, which is then renamed over it, so a reader meets the old
 * file or the new one but no half-written one. Loading tells packaged paths from those on disk and
 * refuses what is larger than the sizes in `buffers`, which also bound packing and unpacking. File
 * system errors come back as error codes, are mostly logged with their path through `failed`, and
 * reach the caller as false or an empty optional.
 */
#include "serialization/files.h"

#include <fcntl.h>
#include <lz4.h>
#include <lz4hc.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <utility>

#include "core/log.h"
#include "core/utf8.h"
#include "serialization/lasting_files.h"

namespace fs = std::filesystem;

namespace {

// The sizes are more than the lengths of the two shared buffers: `pack`, `unpack` and the
// `loadBytes` functions take them as upper limits too, even while `enabled` is false.
struct Buffers {
    size_t lz4Size = 3 << 20, rawSize = 8 << 20;
    bool enabled = false;
    std::shared_ptr<Bytes> lz4, raw;

    // A kept buffer is returned without a look at `size`, so whoever changes a size must drop the
    // kept buffer, as `setCapacity` does. While caching is off, a call gets a buffer of its own,
    // which lives as long as the caller holds it.
    std::shared_ptr<Bytes> get(std::shared_ptr<Bytes>& kept, size_t size) const {
        if (kept) return kept;
        auto buffer = std::make_shared<Bytes>(size);
        if (enabled) kept = buffer;
        return buffer;
    }
} buffers;

// The result is false in every case, so that a caller can log and return in one expression; those
// that return an optional put `std::nullopt` behind a comma.
bool failed(std::string_view path, std::string_view why) {
    XLogger::LogErrorFormat("{0}: {1}", path, why);
    return false;
}

std::span<const uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }
// Copies the bytes as they are, without decoding. Absent bytes stay absent, while an empty file
// gives an empty string.
std::optional<std::string> textOf(const std::optional<Bytes>& bytes) {
    return bytes ? std::optional(std::string(bytes->begin(), bytes->end())) : std::nullopt;
}

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

/// A name beside a folder that is free.
std::string besides(const std::string& path) {
    std::string aside;
    std::error_code ignored;
    // The empty `aside` makes the loop run at least once. `symlink_status` does not follow links,
    // so a link that leads nowhere also counts as taken. `path` must not end in a slash, or the
    // new name would lie inside the folder.
    for (int i = 0; aside.empty() || fs::exists(fs::symlink_status(aside, ignored)); ++i) aside = formatText("{0}.part{1}", path, i);
    return aside;
}

/// A file beside another one, which it is to replace. Who is killed leaves it there, and the next one takes it over: a
/// lock tells whether somebody still writes it.
struct Aside {
    const std::string name;
    File file{nullptr, std::fclose};                   // null, with errno set, when there can be none

    explicit Aside(const std::string& path) : name(path + ".part0") {
        for (struct stat opened{}, there{}; !file;) {
            // No O_TRUNC here: another writer may still be filling the file, and it may be emptied
            // only once the lock is held. O_CLOEXEC keeps a started program from inheriting the
            // descriptor and with it the lock.
            const int fd = open(name.c_str(), O_WRONLY | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0666);
            if (fd < 0) return;
            while (flock(fd, LOCK_EX) != 0 && errno == EINTR) {}
            // Whoever had it may have put it into its place meanwhile.
            const bool isMine = fstat(fd, &opened) == 0 && lstat(name.c_str(), &there) == 0 && opened.st_ino == there.st_ino;
            // Only a file that still bears the name is emptied. If the former holder renamed it,
            // this descriptor points at the finished target, and cutting it would destroy that.
            // The descriptor is then closed and the loop opens the name afresh.
            if (isMine && ftruncate(fd, 0) == 0) file.reset(fdopen(fd, "wb"));
            if (!file) close(fd);
            // The file was ours but could not be emptied or wrapped. Another round would most
            // likely fail the same way, so the caller gets a null `file`.
            if (isMine && !file) return;
        }
    }
};

// A rename is an entry in the folder, so it outlasts a power cut for certain only after the folder
// itself is synced. This is a best effort: failures are not reported.
void syncFolder(const fs::path& folder) {
    const int fd = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (fd < 0) return;
    fsync(fd);
    close(fd);
}

/// Empty when the file is written; else what went wrong, and the old file is as it was.
std::string writeWhole(const std::string& path, std::span<const uint8_t> bytes, bool isLasting = false) {
    std::error_code error;
    const fs::path folder = fs::path(path).parent_path();
    if (!folder.empty()) fs::create_directories(folder, error);
    if (error) return error.message();
    // The lock is held until this goes out of scope, after the rename or the removal. A writer
    // waiting for it then finds another file or none under the name, and starts over.
    const Aside aside(path);
    std::FILE* const file = aside.file.get();
    if (!file) return std::strerror(errno);
    // Flushing here brings out write errors, such as a full disk, before the rename; at `fclose`
    // they would come too late. For a lasting file the contents must also reach the disk first, or
    // a crash could leave the new name on missing data.
    const bool isWritten = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size() && std::fflush(file) == 0 &&
                           (!isLasting || fsync(fileno(file)) == 0);
    std::string why = isWritten ? "" : std::strerror(errno);
    if (why.empty()) {
        fs::rename(aside.name, path, error);
        if (error) why = error.message();
    }
    // `why` is already filled, so `error` may be overwritten here. The removal happens while the
    // lock is still held, so it cannot hit the file of a later writer.
    if (!why.empty()) fs::remove(aside.name, error);
    else if (isLasting) syncFolder(folder);
    return why;
}

bool write(const std::string& path, std::span<const uint8_t> bytes, bool isLasting) {
    const std::string why = writeWhole(path, bytes, isLasting);
    if (!why.empty()) XLogger::LogErrorFormat("XFile.WriteAllBytes [{0}] got an exception: {1}", path, why);
    return why.empty();
}

/// Whether a name matches a pattern with * and ?.
bool matches(std::string_view name, std::string_view pattern) {
    // `star` is the place of the last * met and `resumed` the place in the name up to which it has
    // swallowed. On a mismatch the star takes one more byte and matching resumes behind it. With
    // "*bd" and "abcbd", the b at 1 matches but c is not d, so the search goes on from 2 and
    // succeeds with the b at 3.
    size_t n = 0, p = 0, star = pattern.npos, resumed = 0;
    while (n < name.size()) {
        if (p < pattern.size() && (pattern[p] == '?' || pattern[p] == name[n]) && pattern[p] != '*') ++n, ++p;
        else if (p < pattern.size() && pattern[p] == '*') star = p++, resumed = n;
        else if (star != pattern.npos) p = star + 1, n = ++resumed;
        else return false;
    }
    // The name is used up, so what is left of the pattern may consist of stars only. Comparison is
    // by bytes and minds case; a ? stands for one byte, not for one character of several bytes.
    return pattern.find_first_not_of('*', p) == pattern.npos;
}

template <class Iterator> std::error_code findFiles(const XFileSearch& search, std::vector<std::string>& found) {
    std::error_code error, ignored;
    // `increment` reports errors in place of throwing, and an error ends the walk with what was
    // found so far. An entry whose kind cannot be told is skipped.
    for (Iterator file(search.dir, error), end; !error && file != end; file.increment(error))
        if (file->is_regular_file(ignored) && matches(file->path().filename().string(), search.pattern)) found.push_back(file->path().generic_string());
    return error;
}

/// Sorted. A missing folder has none; one that cannot be read to its end is logged. `whole` tells of both.
std::vector<std::string> filesOf(const XFileSearch& search, bool* whole = nullptr) {
    std::vector<std::string> found;
    const std::error_code error = search.option == SearchOption::AllDirectories
        ? findFiles<fs::recursive_directory_iterator>(search, found) : findFiles<fs::directory_iterator>(search, found);
    if (error && error != std::errc::no_such_file_or_directory) failed(search.dir, error.message());
    if (whole) *whole = !error;
    std::ranges::sort(found);
    return found;
}

/// Runs an operation on the file system and logs its failure.
template <class Action> bool attempt(std::string_view path, Action&& action) {
    // The action must put its outcome into the `error` it is given; what it returns is ignored.
    std::error_code error;
    action(error);
    return !error || failed(path, error.message());
}

}  // namespace

// ---- buffers ----

void XCacheBuffer::setEnable(bool enable) {
    // Switching off drops only the references held here. Whoever still has a buffer keeps it until
    // letting go of it.
    buffers.enabled = enable;
    if (!enable) buffers.lz4 = buffers.raw = nullptr;
}
std::shared_ptr<Bytes> XCacheBuffer::getBuffer1() { return buffers.get(buffers.lz4, buffers.lz4Size); }
std::shared_ptr<Bytes> XCacheBuffer::getBuffer2() { return buffers.get(buffers.raw, buffers.rawSize); }
void XCacheBuffer::setCapacity(int lz4SizeMB, int rawSizeMB) {
    const auto set = [](size_t& size, std::shared_ptr<Bytes>& kept, int megabytes) {
        const size_t wanted = size_t(megabytes) << 20;
        // A buffer of the old length must go, since `get` would go on handing it out. With an
        // unchanged size it stays. A value of 3 means 3 << 20 = 3145728 bytes.
        if (std::exchange(size, wanted) != wanted) kept = nullptr;
    };
    set(buffers.lz4Size, buffers.lz4, lz4SizeMB);
    set(buffers.rawSize, buffers.raw, rawSizeMB);
}
size_t XCacheBuffer::lz4Size() { return buffers.lz4Size; }
size_t XCacheBuffer::rawSize() { return buffers.rawSize; }

// ---- reading and writing ----

std::optional<Bytes> loadFromDisk(const std::string& path, size_t most) {
    const File file(std::fopen(path.c_str(), "rb"), std::fclose);
    if (!file) return failed(path, std::strerror(errno)), std::nullopt;
    std::error_code error;
    const uintmax_t expected = fs::file_size(path, error);         // a hint: the file may be growing
    // The extra byte leaves room to notice the end. A file of 10 bytes gets 11: the first read
    // brings 10, the next brings none, and nothing has to grow. It also lets a file above `most`
    // reach `most` + 1 bytes and be refused.
    Bytes bytes(error ? 4096 : std::min<uintmax_t>(expected, most) + 1);
    size_t size = 0;
    while (const size_t count = std::fread(bytes.data() + size, 1, bytes.size() - size, file.get())) {
        size += count;
        if (size > most) return failed(path, formatText("larger than {0} bytes", most)), std::nullopt;
        // A full buffer has to grow before the next round, because a read of zero bytes would look
        // like the end of the file.
        if (size == bytes.size()) bytes.resize(size * 2);
    }
    if (std::ferror(file.get())) return failed(path, std::strerror(errno)), std::nullopt;
    bytes.resize(size);
    return bytes;
}

std::optional<Bytes> XFile::ReadAllBytes(const std::string& path) {
    std::error_code error;
    // A missing file is an ordinary answer here and is not logged, unlike in `ReadAllText`, where
    // opening it fails with a message.
    if (!fs::exists(path, error)) return {};
    // SIZE_MAX / 4 means practically no limit, yet leaves room for the extra byte and the doubling
    // in `loadFromDisk` without overflow.
    std::optional<Bytes> bytes = loadFromDisk(path, SIZE_MAX / 4);
    constexpr uint8_t mark[] = {0xEF, 0xBB, 0xBF};
    // A file that consists of the mark alone gives empty bytes, not an absent value. `loadBytes`
    // leaves the mark in.
    if (bytes && bytes->size() >= 3 && std::equal(mark, mark + 3, bytes->begin())) bytes->erase(bytes->begin(), bytes->begin() + 3);
    return bytes;
}

std::optional<std::string> XFile::ReadAllText(const std::string& path) {
    const std::optional<Bytes> bytes = loadFromDisk(path, SIZE_MAX / 4);
    return bytes ? std::optional(decodedText(*bytes)) : std::nullopt;
}

std::optional<Bytes> XFile::loadBytes(const std::string& path) {
    return isPackaged(path) ? loadPackaged(path, buffers.rawSize) : loadFromDisk(path, buffers.rawSize);
}

bool XFile::Exists(const std::string& path) {
    std::error_code error;
    return isPackaged(path) ? existsPackaged(path) : fs::is_regular_file(path, error);
}

bool XFile::WriteAllText(const std::string& path, std::string_view contents) { return WriteAllBytes(path, bytesOf(contents)); }
bool XFile::WriteAllBytes(const std::string& path, std::span<const uint8_t> bytes) { return write(path, bytes, false); }

// Unlike `WriteAllBytes`, returns true only after the contents were synced to disk. That costs
// time, so many files are better written plainly and followed by one `makeLasting`.
bool writeLasting(const std::string& path, std::string_view text) { return write(path, bytesOf(text), true); }

void makeLasting(const std::string& folder) {
    const int fd = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (fd < 0) return;
    // Writes out the whole file system that holds the folder, not just the folder's own files.
    syncfs(fd);
    close(fd);
}

bool XFile::autoCreateDirectory(const std::string& filePath) {
    const fs::path folder = fs::path(filePath).parent_path();
    // A bare file name needs no folder and counts as success, as does a folder that is there
    // already.
    return folder.empty() || attempt(filePath, [&](auto& error) { fs::create_directories(folder, error); });
}

static bool nothingToCopy(const std::string& path) {
    XLogger::LogError("file you want to copy is not exist: " + path);
    return false;
}

bool XFile::Copy(const std::string& sourceFileName, const std::string& destFileName) {
    std::error_code error;
    if (!fs::exists(sourceFileName, error)) return nothingToCopy(sourceFileName);
    if (!autoCreateDirectory(destFileName)) return false;
    // Nothing is written through `aside.file`: it reserves the name and holds the lock, while
    // `copy_file` fills the file by its name.
    const Aside aside(destFileName);
    if (!aside.file) return failed(destFileName, std::strerror(errno));
    const bool copied = attempt(destFileName, [&](auto& why) {
        // `copy_file` returns false on an error, so a broken copy is not renamed and the old
        // target stays.
        if (fs::copy_file(sourceFileName, aside.name, fs::copy_options::overwrite_existing, why)) fs::rename(aside.name, destFileName, why);
    });
    if (!copied) fs::remove(aside.name, error);
    return copied;
}

bool XFile::Copy2(const std::string& sourceFileName, const std::string& destFileName) {
    if (!isPackaged(sourceFileName)) return Copy(sourceFileName, destFileName);
    if (!existsPackaged(sourceFileName)) return nothingToCopy(sourceFileName);
    // The way through memory puts the limit of `rawSize` on packaged files, which `Copy` does not
    // have for those on disk.
    const std::optional<Bytes> bytes = loadBytes(sourceFileName);
    return bytes && WriteAllBytes(destFileName, *bytes);
}

bool XFile::Move(const std::string& fromPath, const std::string& toPath) {
    std::error_code ignored;
    // The target folder is made first, so it may exist afterwards even if there was nothing to
    // move. A missing source gives false without a message.
    if (!autoCreateDirectory(toPath) || !fs::exists(fromPath, ignored)) return false;
    return attempt(toPath, [&](auto& error) { fs::rename(fromPath, toPath, error); });
}
bool XFile::Delete(const std::string& path) {
    // A folder is left alone and a missing file is no failure; both give true. `remove` clears the
    // error that `is_directory` sets for a missing path.
    return attempt(path, [&](auto& error) { if (!fs::is_directory(path, error)) fs::remove(path, error); });
}

// ---- packed files ----

namespace {

std::optional<Bytes> pack(std::span<const uint8_t> content, bool fast) {
    if (content.size() > buffers.rawSize) return failed("LZ4", formatText("content of more than {0} bytes", buffers.rawSize)), std::nullopt;
    // `LZ4_compressBound` is the worst case for this size. Capping it at `lz4Size` makes the
    // compressor give up on a block that `unpack` would refuse: with 3 MB allowed, 6 MB of content
    // must shrink to half.
    const int size = int(content.size()), room = int(std::min<size_t>(LZ4_compressBound(size), buffers.lz4Size));
    Bytes block(static_cast<size_t>(room));
    char* const to = reinterpret_cast<char*>(block.data());
    const char* const from = reinterpret_cast<const char*>(content.data());
    // Both compressors make the same block format, so `unpack` need not know which one was used.
    // The second packs tighter but takes longer.
    const int packed = fast ? LZ4_compress_default(from, to, size, room) : LZ4_compress_HC(from, to, size, room, LZ4HC_CLEVEL_DEFAULT);
    if (packed <= 0) return failed("LZ4", formatText("packs to more than {0} bytes", buffers.lz4Size)), std::nullopt;
    block.resize(size_t(packed));
    return block;
}

bool writePacked(const std::string& path, std::span<const uint8_t> content, bool fast) {
    const std::optional<Bytes> block = pack(content, fast);
    return block ? XFile::WriteAllBytes(path, *block) : failed(path, "not written");
}

}  // namespace

std::optional<Bytes> XLz4File::getLz4Bytes(std::span<const uint8_t> content) { return pack(content, false); }
std::optional<Bytes> XLz4File::getFastLz4Bytes(std::span<const uint8_t> content) { return pack(content, true); }
bool XLz4File::writeBytes(const std::string& path, std::span<const uint8_t> content) { return writePacked(path, content, false); }
bool XLz4File::writeBytesFast(const std::string& path, std::span<const uint8_t> content) { return writePacked(path, content, true); }
bool XLz4File::writeString(const std::string& path, std::string_view content) { return writeBytes(path, bytesOf(content)); }

std::optional<Bytes> XLz4File::unpack(std::span<const uint8_t> block) {
    constexpr size_t mostRatio = 255;                  // a byte of a block stands for 255 at most
    // Small blocks thus do not claim the full `rawSize`: one of 100 bytes gets 100 * 255 + 64 =
    // 25564 bytes. A block whose content exceeds the room makes the decoder return a negative
    // number, just as a malformed one does.
    const size_t room = std::min(buffers.rawSize, block.size() * mostRatio + 64);
    const auto raw = std::make_unique_for_overwrite<char[]>(room);
    const int size = block.size() > buffers.lz4Size ? -1
        : LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()), raw.get(), int(block.size()), int(room));
    // No message here, as the path is not known; `loadBytes` adds it.
    if (size < 0) return {};
    return Bytes(raw.get(), raw.get() + size);
}

std::optional<Bytes> XLz4File::loadBytes(const std::string& path) {
    const auto block = isPackaged(path) ? loadPackaged(path, buffers.lz4Size) : loadFromDisk(path, buffers.lz4Size);
    if (!block) return {};
    std::optional<Bytes> content = unpack(*block);
    if (!content) failed(path, formatText("no LZ4 block, or one of more than {0} bytes", buffers.rawSize));
    return content;
}
std::optional<std::string> XLz4File::loadString(const std::string& path) { return textOf(loadBytes(path)); }
std::optional<std::string> XRawFile::loadString(const std::string& path) { return textOf(loadBytes(path)); }

// ---- listings ----

XFileInfo::XFileInfo(const std::string& fullPath) {
    const fs::path full = fs::absolute(fullPath).lexically_normal(), project = fs::current_path();
    const fs::path inside = full.lexically_relative(project);
    // A path inside the working folder is stored relative to it, another one in full. With /game
    // as working folder, /game/Assets/a/b.txt becomes Assets/a/b.txt.
    path = inside.empty() || *inside.begin() == ".." ? full.generic_string() : inside.generic_string();
    name = full.filename().string();
    const size_t dot = name.rfind('.');
    // Length of the extension with its dot, 0 without one. For "b.txt" it is 4, so `extName` is
    // "txt" and `noExtName` is "b"; for "a.tar.gz" only ".gz" counts.
    const size_t extension = dot == name.npos ? 0 : name.size() - dot;
    extName = name.substr(name.size() - extension + (extension > 0));
    noExtName = name.substr(0, name.size() - extension);
    noExtPath = path.substr(0, path.size() - extension);
    direcoty = fs::path(path).parent_path().generic_string();
}

std::vector<std::string> XFile::getFiles(std::span<const XFileSearch> searches) {
    std::vector<std::string> all;
    for (const XFileSearch& search : searches) {
        const std::vector<std::string> found = filesOf(search);
        // Results are sorted within a search, not across them, and a file that two searches find
        // is listed twice.
        all.insert(all.end(), found.begin(), found.end());
    }
    return all;
}

std::vector<XFileInfo> XFile::getXFiles(std::span<const XFileSearch> searches) {
    const std::vector<std::string> files = getFiles(searches);
    return {files.begin(), files.end()};
}

// Unlike `getXFiles`, lists a file once even if several patterns match it, at the place of the
// first pattern that did.
std::vector<XFileInfo> XFile::getXFiles_Multi(const std::string& path, std::span<const std::string> searchPatterns, SearchOption option) {
    std::vector<std::string> files;
    for (const std::string& pattern : searchPatterns)
        for (const std::string& file : filesOf({path, pattern, option}))
            if (std::ranges::find(files, file) == files.end()) files.push_back(file);
    return {files.begin(), files.end()};
}

bool XFile::checkCase(const std::string& path) {
    std::string left = path;
    std::ranges::replace(left, '\\', '/');
    // Takes the detour out of the text, 10 characters: "Assets/../Res/a.txt" becomes "Res/a.txt".
    if (const size_t at = left.find("Assets/../"); at != left.npos) left.erase(at, 10);
    const fs::path wanted(left);
    const auto isSame = [](char a, char b) { return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b)); };
    for (const std::string& right : filesOf({wanted.has_parent_path() ? wanted.parent_path().string() : "."})) {
        const std::string name = fs::path(right).filename().string(), wantedName = wanted.filename().string();
        // Only the last part of the path is compared without regard to case; the folder has to be
        // spelled so that it can be opened.
        if (!std::ranges::equal(name, wantedName, isSame)) continue;
        if (name == wantedName) return true;
        XLogger::LogErrorFormat("路径大小写错误 left:{0}, right:{1}", left, right);
        return false;
    }
    XLogger::LogErrorFormat("路径大小写错误 left:{0}", left);
    return false;
}

// ---- folders ----

bool XDirectory::Copy(const std::string& sourceDirName, const std::string& destDirName) {
    bool good = true;
    // The list is complete before the first copy, so a target inside the source is not copied into
    // itself again. Only files are listed, so empty folders do not come along.
    const std::vector<std::string> files = filesOf({sourceDirName, "*", SearchOption::AllDirectories}, &good);
    if (!good) failed(sourceDirName, "not copied whole");
    for (const std::string& file : files)
        good &= XFile::Copy(file, (destDirName / fs::path(file).lexically_relative(sourceDirName)).string());
    return good;
}

bool XDirectory::Move(const std::string& sourceDirName, const std::string& destDirName) {
    std::error_code ignored;
    if (!fs::exists(sourceDirName, ignored)) return false;
    const fs::path target = fs::path(destDirName).lexically_normal();
    // A slash at the end has to go: for "a/b/" the parent is "a/b" itself, so
    // `autoCreateDirectory` would make the target, and `besides` would pick a name inside it.
    const std::string place = (target.has_filename() ? target : target.parent_path()).string();
    if (!XFile::autoCreateDirectory(place)) return false;
    // A folder cannot be renamed onto one that has contents, so an existing target steps aside
    // first. It is deleted only when the new one stands in its place, and is put back otherwise.
    const std::string old = fs::exists(place, ignored) ? besides(place) : "";
    if (!old.empty() && !attempt(place, [&](auto& error) { fs::rename(place, old, error); })) return false;
    const bool moved = attempt(place, [&](auto& error) { fs::rename(sourceDirName, place, error); });
    if (!old.empty() && moved) fs::remove_all(old, ignored);
    else if (!old.empty()) fs::rename(old, place, ignored);
    return moved;
}

bool XDirectory::Delete(const std::string& path) { return attempt(path, [&](auto& error) { fs::remove_all(path, error); }); }

void XDirectory::Clear(const std::string& path, const std::string& keep) {
    std::error_code missing;
    // The names are gathered first, since deleting during the walk would leave open which entries
    // the iterator still shows. `keep` is compared with direct entries only, not with what lies
    // deeper.
    std::vector<std::string> all;
    for (const fs::directory_entry& entry : fs::directory_iterator(path, missing))
        if (entry.path().filename() != keep) all.push_back(entry.path());
    for (const std::string& each : all) Delete(each);
}

std::vector<std::string> XDirectory::GetFiles(const std::string& path, const std::string& searchPattern, SearchOption option) {
    if (!isPackaged(path)) return filesOf({path, searchPattern, option});
    const std::string folder = path.ends_with('/') ? path : path + "/";
    std::vector<std::string> files = listPackaged(folder);
    std::erase_if(files, [&](const std::string& file) {
        const size_t slash = file.rfind('/');
        // A last slash beyond the folder's own means a subfolder: with "x/" of length 2, "x/a" has
        // it at 1 and stays, while "x/b/a" has it at 3 and goes.
        return (option == SearchOption::TopDirectoryOnly && slash >= folder.size()) || !matches(std::string_view(file).substr(slash + 1), searchPattern);
    });
    return files;
}

std::string XDirectory::getQmotorFullName(const std::string& folder) {
    const fs::path assets = fs::current_path() / "Assets", full = fs::absolute(folder).lexically_normal();
    const fs::path inside = full.lexically_relative(assets);
    // Gives a path that starts with Assets for that folder and what lies in it, else the full
    // path. With /game as working folder, "Assets/../Res" is first resolved to /game/Res, lies
    // outside and comes back in full.
    return inside.empty() || *inside.begin() == ".." ? full.generic_string() : (inside == "." ? fs::path("Assets") : "Assets" / inside).generic_string();
}
