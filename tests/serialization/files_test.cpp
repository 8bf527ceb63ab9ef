/*
 * Checks files on disk, in packages and behind DataFiles: failed or simultaneous writes must not
 * spoil an existing file, loads are whole or fail, and damaged LZ4 blocks are survived. Each test
 * works in the temporary folder of the Files fixture, which also collects logged errors for
 * comparison. The log sink, the open package and the buffer capacity outlive a test, so the
 * fixture's destructor sets them back.
 */
#include "serialization/files.h"

#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "core/log.h"
#include "core/zip.h"
#include "serialization/asset_files.h"
#include "serialization/data_files.h"

namespace fs = std::filesystem;

namespace {

/// An empty folder for one test, and the errors that were logged meanwhile.
struct Files : testing::Test {
    // The process id keeps test programs that run at the same time out of each other's folder.
    const std::string folder = fs::temp_directory_path() / ("football_files_" + std::to_string(getpid()));
    std::string errors;
    // Must be declared after `errors`: members are built in this order, and the sink writes into
    // that string.
    const LogSink before = setLogSink([this](LogType, std::string_view text) { errors += std::string(text) + "\n"; });

    Files() { fs::create_directories(folder); }
    ~Files() override {
        // Comes first, as the sink holds `this` and must not be called once the object is gone.
        setLogSink(before);
        openPackage("");
        XCacheBuffer::setCapacity(3, 8);
        fs::remove_all(folder);
    }
    // Counts folders as well as files, at any depth.
    size_t filesIn(const std::string& name) const {
        return size_t(std::distance(fs::recursive_directory_iterator(folder + name), fs::recursive_directory_iterator()));
    }
};

// Random bytes hardly shrink when packed, so the packed size stays near the given one. The fixed
// seed repeats them in each run.
Bytes noise(size_t size) {
    std::mt19937 random(7);
    Bytes bytes(size);
    for (uint8_t& byte : bytes) byte = uint8_t(random());
    return bytes;
}

}  // namespace

TEST_F(Files, AFailedWriteLeavesTheOldFile) {
    const std::string path = folder + "/new/replay.rep";
    ASSERT_TRUE(XLz4File::writeString(path, "the old one"));
    // Two limits in MiB are tried: the noise breaks the first when packed, while the 3 MiB of
    // zeros pack small but exceed the second once unpacked.
    XCacheBuffer::setCapacity(1, 2);
    EXPECT_FALSE(XLz4File::writeBytes(path, noise(1'500'000)));      // packs to more than 1 MiB
    EXPECT_FALSE(XLz4File::writeBytes(path, Bytes(3 << 20)));        // could never be loaded
    EXPECT_EQ(XLz4File::loadString(path), "the old one");
    // A folder with something in it stands where the file should go, so the write has to fail.
    fs::create_directories(folder + "/taken/inside");
    EXPECT_FALSE(XFile::WriteAllText(folder + "/taken", "text"));
    // The four are new, new/replay.rep, taken and taken/inside.
    EXPECT_EQ(filesIn(""), 4u);                                      // nothing is left of the attempts
    // The leftover is longer than the new text, so a write that reused it without emptying it
    // would leave a tail behind.
    std::ofstream(path + ".part0") << "somebody was killed while he wrote more than that";
    EXPECT_TRUE(XFile::WriteAllText(path, "the new one"));
    EXPECT_EQ(XFile::ReadAllText(path), "the new one");
    EXPECT_EQ(filesIn(""), 4u);
    EXPECT_NE(errors.find("/taken] got an exception"), errors.npos);
}

TEST_F(Files, ManyMayWriteTheSameFileAtOnce) {
    std::vector<std::thread> writers;
    std::atomic<int> written = 0;
    for (char letter = 'a'; letter < 'i'; ++letter)
        writers.emplace_back([&, letter] { for (int i = 0; i < 100; ++i) written += XFile::WriteAllText(folder + "/shared", std::string(20000, letter)); });
    for (std::thread& writer : writers) writer.join();
    EXPECT_EQ(written, 800) << errors;
    const std::string text = XFile::ReadAllText(folder + "/shared").value_or("");
    // Whichever writer came last, the text must be of one letter throughout; a mixture would mean
    // that two writes ran into each other. On an empty text substr still yields a character, so
    // the check fails without a crash.
    EXPECT_EQ(text, std::string(20000, text.substr(0, 1)[0]));
    EXPECT_EQ(filesIn(""), 1u);
}

TEST_F(Files, LoadsReadToTheEndOrFail) {
    const Bytes large = noise(2 << 20);
    ASSERT_TRUE(XRawFile::writeBytes(folder + "/large", large));
    EXPECT_EQ(XRawFile::loadBytes(folder + "/large"), large);
    XCacheBuffer::setCapacity(1, 1);
    EXPECT_FALSE(XRawFile::loadBytes(folder + "/large"));
    EXPECT_FALSE(XRawFile::loadBytes(folder + "/missing"));
    EXPECT_NE(errors.find("/large: larger than 1048576 bytes"), errors.npos);
    EXPECT_TRUE(AssetFiles::loadFrom(folder + "/large")) << "films and songs are";
    EXPECT_NE(errors.find("/missing: No such file"), errors.npos);

    // The literal is split because the hex escape would otherwise swallow the A as another digit.
    XFile::WriteAllText(folder + "/marked", "\xEF\xBB\xBF" "A");
    EXPECT_EQ(XFile::ReadAllBytes(folder + "/marked"), Bytes{'A'});
    // UTF-16 with its byte order mark, low byte first; D83D DE00 is the pair for U+1F600. The
    // length 10 is given because the zeros inside would end the string early.
    XFile::WriteAllText(folder + "/wide", std::string("\xFF\xFE" "A\0\xE9\0\x3D\xD8\x00\xDE", 10));
    EXPECT_EQ(XFile::ReadAllText(folder + "/wide"), "Aé\U0001F600");
}

TEST_F(Files, AFolderIsPackedAndServesAsPackageLikeItsArchive) {
    XFile::WriteAllText(folder + "/data/Config/Rows.txt", std::string(5000, 'r'));
    XFile::WriteAllText(folder + "/data/trees/main", "tree");
    const XFileSearch all{folder + "/data", "*", SearchOption::AllDirectories};
    for (const std::string& file : XFile::getFiles({&all, 1})) {
        // The rest of the path keeps its leading slash, so the folders below data reappear below
        // package/assets.
        const std::string target = folder + "/package/assets" + file.substr(all.dir.size());
        ASSERT_TRUE(XLz4File::writeBytes(target, *XFile::ReadAllBytes(file)));
    }
    ZipUtility::zip(folder + "/package.zip", {{folder + "/package/assets", {}, "assets"}});

    // The folder and the archive go through the same checks, which keeps the two interchangeable.
    for (const std::string package : {"/package", "/package.zip"}) {
        ASSERT_TRUE(openPackage(folder + package));
        const std::string root = packagedFolder();
        EXPECT_TRUE(XFile::Exists(root + "config/rows.TXT"));
        EXPECT_FALSE(XFile::Exists(root + "config/other"));
        EXPECT_EQ(XLz4File::loadString(root + "Config/Rows.txt"), std::string(5000, 'r'));
        // Emptied so that the message is looked for in this turn only.
        errors.clear();
        // Exists ignores letter case, but loading does not: the same file is missed under a
        // lower-case name.
        EXPECT_FALSE(XLz4File::loadBytes(root + "config/rows.txt"));
        EXPECT_NE(errors.find("找不到对应的文件, path:" + root + "config/rows.txt, fileName:assets/config/rows.txt"), errors.npos);
        EXPECT_FALSE(XLz4File::loadBytes(root + "../../data/trees/main"));
        EXPECT_EQ(XDirectory::GetFiles(root, "*", SearchOption::AllDirectories),
                  (std::vector<std::string>{root + "Config/Rows.txt", root + "trees/main"}));
        // Both files lie in subfolders, so the top level has none.
        EXPECT_TRUE(XDirectory::GetFiles(root, "*", SearchOption::TopDirectoryOnly).empty());
        EXPECT_TRUE(XFile::Copy2(root + "trees/main", folder + "/copied"));
    }
    EXPECT_FALSE(openPackage(folder + "/data/trees/main"));
}

TEST_F(Files, UpdatedFilesHideThePackagedOnes) {
    XFile::WriteAllText(folder + "/package/assets/settings/a.json", "packaged");
    XFile::WriteAllText(folder + "/package/assets/settings/b.json", "packaged");
    XFile::WriteAllText(folder + "/mine/ResRoot/settings/a.json", "updated");
    // Files are looked for in mine/ResRoot first and then in package/assets.
    DataFiles::init(true, folder + "/mine", folder + "/package");
    EXPECT_EQ(DataFiles::loadRawString("settings/a.json"), "updated");
    EXPECT_EQ(DataFiles::loadRawString("settings/b.json"), "packaged");
    EXPECT_FALSE(DataFiles::loadRawString("settings/c.json"));
    EXPECT_TRUE(DataFiles::existFile("Settings/B.json"));
    EXPECT_FALSE(DataFiles::existFile("settings/c.json"));
    XFile::WriteAllText(folder + "/mine/ResRoot/config/rows.csv", "\xEF\xBB\xBF" "id");      // as some editors save it
    EXPECT_EQ(DataFiles::loadCsv("config/rows"), "id");
    XFile::WriteAllText(folder + "/mine/secret", "secret");
    XFile::WriteAllText(folder + "/mine/http/cheer", "cheer");
    // The file does exist one level up; a path that leaves its root is refused, and the same holds
    // for the http folder below.
    EXPECT_FALSE(DataFiles::loadRawString("../secret"));
    EXPECT_FALSE(DataFiles::loadRawString(std::string(ResPath::http) + "../secret"));
    EXPECT_EQ(DataFiles::loadRawString(std::string(ResPath::http) + "cheer"), "cheer");
    XFile::WriteAllText(folder + "/mine/ResRoot/config/index.idx", "rows.csv\n../../secret\n");
    // There is one text for each line of the index, so positions stay aligned: the refused path
    // and the empty rest after the last newline both give "".
    EXPECT_EQ(ResABHelper::loadAllText("config"), (std::vector<std::string>{"id", "", ""}));
    // The fixture does not reset this flag, so the test does it for those that follow.
    DataFiles::useAB = false;

    // Numbers are grouped by thousands, cut towards zero: -2500 goes to -2. Other names are
    // grouped by their first letter, in lower case.
    const std::pair<const char*, const char*> models[] = {
        {"23017", "23/23017"}, {"999", "0/999"}, {"-2500", "-2/-2500"}, {"Keeper_A", "k/keeper_a"}, {"", ""}};
    for (const auto& [name, path] : models) EXPECT_EQ(ResPath::modelResName2FilePath(name), path);
}

TEST_F(Files, AFolderIsReplacedOnlyByAWholeOne) {
    XFile::WriteAllText(folder + "/old/file", "old");
    XFile::WriteAllText(folder + "/new/file", "new");
    EXPECT_FALSE(XDirectory::Move(folder + "/missing", folder + "/old"));
    EXPECT_FALSE(XDirectory::Copy(folder + "/missing", folder + "/old"));
    EXPECT_FALSE(XDirectory::Move(folder + "/old", folder + "/old/inside"));      // a folder cannot lie in itself
    EXPECT_EQ(XFile::ReadAllText(folder + "/old/file"), "old");
    EXPECT_TRUE(XDirectory::Move(folder + "/new", folder + "/old/"));
    EXPECT_EQ(XFile::ReadAllText(folder + "/old/file"), "new");
    // Only old and old/file remain, so neither the source nor a set-aside copy is left.
    EXPECT_EQ(filesIn(""), 2u);
}

TEST_F(Files, SurviveTenThousandBrokenBlocks) {
    std::string text;
    for (int i = 0; i < 400; ++i) text += "row " + std::to_string(i * i % 97) + "\n";
    const Bytes block = *XLz4File::getFastLz4Bytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    std::mt19937 random(1);
    int refused = 0;
    for (int round = 0; round < 10'000; ++round) {
        Bytes broken = block;
        for (int change = 0; change < 1 + round % 3; ++change) broken[random() % broken.size()] = uint8_t(random() % 4 ? random() : 255);
        if (round % 5 == 0) broken.resize(random() % broken.size());
        const auto unpacked = XLz4File::unpack(broken);
        refused += !unpacked;
        // A byte of an LZ4 block can stand for at most 255 bytes of output, so a larger result
        // could not come from the block. An empty block may give nothing.
        ASSERT_LE(unpacked ? unpacked->size() : 0, broken.size() * 255);
    }
    EXPECT_GT(refused, 1000);
}
