// Bytes and texts that come from outside: archives, file names, patterns.
#include <filesystem>
#include <fstream>

#include "core/colour_text.h"
#include "core/date_text.h"
#include "core/regex.h"
#include "core/safe_join.h"
#include "core/utf8.h"
#include "core/zip.h"

namespace fs = std::filesystem;

namespace {
// The trailing zero of a literal is not copied, so "bytes" gives five bytes.
std::vector<uint8_t> bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

// The process id in the name keeps test programs that run side by side apart. The folder goes away
// with the fixture, even after a failed expectation, so the next test finds nothing old in it; the
// counts of entries below rely on that.
struct FilesTest : testing::Test {
    const fs::path folder = fs::temp_directory_path() / ("core_files_" + std::to_string(::getpid()));
    FilesTest() { fs::create_directories(folder); }
    ~FilesTest() override { fs::remove_all(folder); }

    std::string path(std::string_view name) const { return (folder / name).string(); }
    // An ofstream makes no folders, so the parents come first. The stream is a temporary and
    // closes at the end of its statement, so the next line already finds the whole text on disk.
    void write(std::string_view name, std::string_view text) const {
        fs::create_directories(fs::path(path(name)).parent_path());
        std::ofstream(path(name), std::ios::binary) << text;
    }
    // A missing file reads as empty text, so comparing with a text that is not empty also proves
    // that the file is there.
    std::string read(std::string_view name) const {
        std::ifstream in(path(name), std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }
};
}  // namespace

TEST_F(FilesTest, NamesFromOutsideStayBelowTheirFolder) {
    fs::create_directories(path("root/inside"));
    // This link leads above the root: "out/x" holds no ".." and would still end up outside, so
    // looking at the text of a name is not enough. The link "in" stays below the root and must
    // keep working.
    fs::create_symlink(folder, path("root/out"));
    fs::create_symlink(path("root/inside"), path("root/in"));
    // The names are std::string because the last one carries a zero byte, at which a C string
    // would end as a harmless "a".
    const struct { std::string name; bool isSafe; } cases[] = {
        {"a/b..c/new.txt", true}, {"inside/./x", true}, {"in/x", true}, {"", false}, {"/etc/passwd", false}, {"..", false},
        {"a/../../x", false}, {"a\\..\\x", false}, {"\\x", false}, {"out/x", false}, {"out", false}, {std::string("a\0b", 3), false},
    };
    // The same root in three spellings. A trailing slash or a ".." in the root itself must not
    // change an answer, as it would if the beginnings of the texts were compared.
    for (const std::string& root : {path("root"), path("root/"), path("root/inside/..")})
        for (const auto& [name, isSafe] : cases) EXPECT_EQ(safeJoin(root, name).has_value(), isSafe) << root << " " << name;
    // The result keeps the link's own name; it is not replaced by root/inside/x, where the link
    // leads.
    EXPECT_EQ(safeJoin(path("root"), "in/x"), path("root/in/x"));
}

TEST_F(FilesTest, AnArchiveGivesBackWhatWasPutIn) {
    // Three times the limit of 100'000 that is given to unzip further down.
    const std::string large(300'000, 'x');
    write("in/a/b.txt", "goal");
    write("in/large", large);
    // An entry with a path packs what lies there under the given name; one with an empty path
    // packs the bytes it carries. The folder "made" does not exist yet, so zip has to make it.
    ZipUtility::zip(path("made/here.zip"), {{path("in"), {}, "logs"}, {"", bytesOf("bytes"), "球.txt"}});
    fs::create_directories(path("out"));
    ZipUtility::unzip(path("made/here.zip"), path("out/"));
    EXPECT_EQ(read("out/logs/a/b.txt"), "goal");
    EXPECT_EQ(read("out/logs/large"), large);
    EXPECT_EQ(read("out/球.txt"), "bytes");

    ZipUtility::zip(path("out/logs/own.zip"), {{path("out/logs"), {}, "logs"}});       // inside the folder that it holds
    ZipUtility::unzip(path("out/logs/own.zip"), path("out/own"));
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(path("out/own")), {}), 4);       // logs, a, b.txt, large

    // The empty folder "out" was accepted above, but one that already holds a file is refused, and
    // that file stays as it was.
    write("kept/mine.txt", "mine");
    EXPECT_THROW(ZipUtility::unzip(path("made/here.zip"), path("kept")), std::runtime_error);
    EXPECT_EQ(read("kept/mine.txt"), "mine");
    // The third argument limits what may be unpacked: "large" alone has 300,000 bytes. As the
    // count at the end shows, neither failed call leaves a folder "bomb".
    EXPECT_THROW(ZipUtility::unzip(path("made/here.zip"), path("bomb"), 100'000), std::runtime_error);
    EXPECT_THROW(ZipUtility::unzip(path("in/large"), path("bomb")), std::runtime_error);
    EXPECT_THROW(ZipUtility::zip(path("made/here.zip"), {{path("missing"), {}, "x"}}), std::runtime_error);
    ZipUtility::unzip(path("made/here.zip"), path("again"));           // the older archive has survived the failure
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 5);   // in, made, out, kept, again: no remains
}

TEST_F(FilesTest, AnArchiveCannotReachOutOfItsFolder) {
    // Three ways out: climbing at once, an absolute path, and going down one folder before
    // climbing two. Such entries are passed over without an exception, and "a/fine" is still
    // unpacked.
    ZipUtility::zip(path("evil.zip"), {{"", bytesOf("x"), "../stolen"}, {"", bytesOf("x"), path("stolen")},
                                       {"", bytesOf("x"), "a/../../stolen"}, {"", bytesOf("fine"), "a/fine"}});
    ZipUtility::unzip(path("evil.zip"), path("out"));
    EXPECT_FALSE(fs::exists(path("stolen")));
    EXPECT_EQ(read("out/a/fine"), "fine");
    // The folder "a" and the file in it. A refused entry would be counted here if it had been
    // written under a changed name.
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(path("out")), {}), 2);

    // The same archive says of "a/fine" that it is a link, in the attributes that its directory keeps for it.
    ZipUtility::zip(path("link.zip"), {{"", bytesOf("/etc"), "link"}, {"", bytesOf("fine"), "fine"}});
    std::string archive = read("link.zip");
    // These four bytes begin an entry of the zip's central directory. The first one found belongs
    // to "link", which was packed first.
    const size_t entry = archive.find("PK\x01\x02");
    // The outer attributes are four bytes from offset 38, lowest first, and their upper half holds
    // the Unix mode. 0120777 is 0xA1FF, a symbolic link open to all, so 0xA1 goes to offset 41 and
    // 0xFF to 40.
    archive[entry + 41] = char(0120777 >> 8);
    archive[entry + 40] = char(0120777 & 0xFF);
    write("link.zip", archive);
    ZipUtility::unzip(path("link.zip"), path("links"));
    // Two entries went in and one comes out: the link is not made.
    EXPECT_EQ(std::distance(fs::directory_iterator(path("links")), {}), 1);
}

TEST(Regex, ReplacesTheFirstGroupAndBearsLongTexts) {
    // The group's text is replaced, not the whole match, and an empty group is filled as well. The
    // dot stops at the line's end, so the two lines are two matches.
    EXPECT_EQ(RegexExtension::replace("\"version\": \"1.2\"\n\"version\": \"\"", "\"version\": \"(.*)\"", "3"),
              "\"version\": \"3\"\n\"version\": \"3\"");
    // Empty matches count too: before "a", before "球", then the "x" itself, before "b" and at the
    // end. The search moves on by whole characters, so the three bytes of "球" stay together.
    EXPECT_EQ(Regex("x*").replace("a球xb", [](const Regex::Match&) { return "-"; }), "-a-球--b-");
    EXPECT_EQ(Regex("\\w").matches("é 球!").size(), 2u);
    EXPECT_THROW(Regex("(a"), std::invalid_argument);
    // A byte that is no valid UTF-8 does not stop the search. The literal is in two pieces because
    // "\xffa" would be read as one longer escape.
    EXPECT_EQ(Regex("a").matches("\xff" "a").size(), 1u);

    const std::string text = "#LOOP#" + std::string(200'000, 'x') + "#LOOP#";
    Regex::Match match;
    // The group repeats 200,000 times, so a matcher that called itself for each character could
    // run out of stack.
    ASSERT_TRUE(Regex("#LOOP#(\\s*(\\S|\\s)*)\\s*#LOOP#").find(text, match));
    EXPECT_EQ(match.groups[1].size(), 200'000u);
    // A run of 100 letters can be split among the two pluses in about 2 to the power of 99 ways,
    // and the "b" makes all of them fail. The search must give up with an exception instead of
    // trying them.
    EXPECT_THROW(Regex("(a+)+$").find(std::string(100, 'a') + "b", match), std::runtime_error);
}

TEST(Lists, SortNamesByTheirOnlyCharacterAndColourRatings) {
    // A lone "中" (U+4E2D) gives its code point in decimal, and so does "7". A Latin letter, two
    // characters, a character beyond 16 bits and an empty text all get 10000.
    const struct { const char *text, *code; } names[] = {{"中", "20013"}, {"7", "55"}, {"a", "10000"}, {"中中", "10000"}, {"😀", "10000"}, {"", "10000"}};
    for (const auto& [text, code] : names) EXPECT_EQ(getTextCode(text), code) << text;
    // The pairs 49 and 50, 119 and 120 lie on both sides of a limit; a rating below zero takes the
    // lowest colour.
    const struct { int rating; const char* colour; } ratings[] = {{-5, "7C8DAC"}, {49, "7C8DAC"}, {50, "476488"}, {119, "6E29EC"}, {120, "EA1F1F"}};
    for (const auto& [rating, colour] : ratings) EXPECT_EQ(ColorExtension::EncodeColor24(ColorExtension::GetPropertyColor(rating)), colour) << rating;
}

TEST(DateText, LettersStandForPartsAndAllElseForItself) {
    // In TZ the sign is reversed: minus means east of Greenwich, which gives "+05:30" below.
    setenv("TZ", "UTC-05:30", true);                   // ahead of the world's time
    tzset();
    using namespace std::chrono;
    // This is 15:04:05 in UTC and 20:34:05 in the zone set above. The 70 milliseconds show that
    // "fff" fills up with zeros.
    const system_clock::time_point evening = system_clock::time_point(seconds(1'699'369'445)) + milliseconds(70);  // 7 November 2023
    // Quotes of both kinds and the backslash keep letters as they are. A quote left open runs to
    // the end of the pattern, and a backslash at the very end vanishes.
    const struct { const char *pattern, *text; } cases[] = {
        {"MMM d, yyyy h:mm tt", "Nov 7, 2023 8:34 PM"}, {"yyyy_MM_dd_HH_mm_ss:fff", "2023_11_07_20_34_05:070"},
        {"dddd ddd MMMM y yy", "Tuesday Tue November 23 23"}, {"H hh s f t z zz zzz", "20 08 5 0 P +5 +05 +05:30"},
        {"'day' d \\d \"h\" ''", "day 7 d h "}, {"", ""}, {"'d", "d"}, {"d\\", "7"}};
    for (const auto& [pattern, text] : cases) EXPECT_EQ(dateText(pattern, evening), text) << pattern;
    // Four hours later it is 00:34, which the twelve-hour clock calls 12 A.
    EXPECT_EQ(dateText("h t", evening + hours(4)), "12 A");
    unsetenv("TZ");
    tzset();
}
