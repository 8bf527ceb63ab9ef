#include <filesystem>
#include <thread>

#include "core/routine.h"
#include "net/transport/digests.h"
#include "resources/patch_host.h"
#include "resources/update/downloader.h"
#include "resources/update/login_servers.h"
#include "serialization/files.h"

TEST(UpdateLists, ThePatchIsTheNewestForThisProgramAlsoWhenItIsOlderThanWhatIsInstalled) {
    struct { std::vector<std::string> android; const char *local, *patch; } const cases[] = {
        {{"1.2.5.100", "1.2.7.3", "1.2.7.9", "1.3.9.9"}, "1.2.4.1", "1.2.7.9"},
        {{"1.2.6.3"}, "1.2.7.0", "1.2.6.3"},
        {{"1.2.0.0"}, "1.2.0.5", ""},
        {{"2.2.7.9"}, "1.2.0.5", ""},
    };
    for (const auto& each : cases) {
        const auto patch = PatchList{.android = each.android}.getVersion(XVersion(each.local));
        EXPECT_EQ(patch ? patch->toString() : "", each.patch) << each.local;
    }
    EXPECT_EQ(XVersion("1.2.3.4.5").toString(), "1.2.3.4");
    for (const char* text : {"", "1.2.3", "1.2.3.", "1.2.x.4"}) EXPECT_THROW(XVersion{text}, std::invalid_argument) << text;
}

TEST(UpdateLists, ADiffChangesOnlyWhatStandsInQuotes) {
    const PatchConfig::PatchVersion diff{"1.2.8.0", {{"(no pattern", "x"}, {"\"dcUrl\": \"(.*)\"", "https://new"}}};
    EXPECT_EQ(diff.replace("{\n  \"version\": \"1.2.7.0\",\n  \"dcUrl\": \"old\",\n  \"x\": \"y\"\n}"),
              "{\n  \"version\": \"1.2.8.0\",\n  \"dcUrl\": \"https://new\",\n  \"x\": \"y\"\n}");
}

TEST(LoginServers, TheNearestByTheClockIsOffered) {
    LoginServers all;
    for (const char* zones : {"+0", "+7,+9", "+9", "+12"}) {
        all.serverList.push_back(std::make_shared<LoginServers::ServerInfo>());
        all.serverList.back()->id = all.serverList.back()->timezone = zones;
    }
    struct { const char *id, *zone, *offered; } const cases[] = {
        {"+9", "+0", "+9"}, {"", "+9", "+7,+9"}, {"", "+8", "+9"}, {"", "-11", "+12"}, {"", "nowhere", "+0"}, {"gone", "+12", "+12"}};
    for (const auto& each : cases) EXPECT_EQ(all.getServerInfo(each.id, each.zone)->id, each.offered) << each.id << each.zone;
}

TEST(AnswerCutter, AnswersAreCutWhereverThePiecesEnd) {
    const std::string stream = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nfirstHTTP/1.1 200 OK\r\ncontent-length:0\r\n\r\n"
                               "HTTP/1.1 200 OK\r\nX: y\r\nContent-Length: 6\r\n\r\nsecond";
    for (size_t step = 1; step < stream.size(); ++step) {
        AnswerCutter cutter;
        std::string bodies;
        for (size_t at = 0; at < stream.size(); at += step) {
            const std::string piece = stream.substr(at, step);
            cutter.add({reinterpret_cast<const uint8_t*>(piece.data()), piece.size()});
            while (const auto body = cutter.next()) bodies += std::string(body->begin(), body->end()) + "|";
        }
        ASSERT_EQ(bodies, "first||second|") << step;
    }
    for (const std::string bad : {"HTTP/1.1 404 No\r\nContent-Length: 5\r\n\r\n", "HTTP/1.1 200 OK\r\n\r\n", "nonsense\r\n\r\n"}) {
        AnswerCutter cutter;
        cutter.add({reinterpret_cast<const uint8_t*>(bad.data()), bad.size()});
        EXPECT_THROW(cutter.next(), std::runtime_error) << bad;
    }
}

// ---- a whole download ----

struct Download : testing::Test {
    std::string folder = testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name() + "/";
    Routines routines{frameClock};
    DownloadList list;
    std::map<std::string, std::string> files;
    Download() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        for (int i = 0; i < 130; ++i) {
            const std::string name = "config/" + std::to_string(i), text(size_t(1 + i * 997 % 90000), char('a' + i % 26));
            files["/patch/" + name] = text;
            list.files.push_back({name, int(text.size()), getMd5({reinterpret_cast<const uint8_t*>(text.data()), text.size()})});
        }
    }
    void run(BatchDownloader& downloader) {
        const RoutineId id = routines.start(downloader.downloadAll());
        while (routines.running(id)) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            frameClock.advance(0.002);
            routines.onFrame();
        }
    }
};

TEST_F(Download, EveryFileArrivesAlsoWhenAConnectionBreaks) {
    PatchHost host(files, folder);
    BatchDownloader downloader("localhost:" + std::to_string(host.port), folder, "/patch/", list);
    run(downloader);
    EXPECT_EQ(downloader.failure, "");
    EXPECT_TRUE(list.files.empty());
    for (const auto& [path, text] : files) EXPECT_EQ(XFile::ReadAllText(folder + path.substr(7)), text) << path;
}

TEST_F(Download, WhoLeavesDoesNotWaitForTheRest) {
    PatchHost host(files, folder);
    BatchDownloader downloader("localhost:" + std::to_string(host.port), folder, "/patch/", list);
    routines.stop(routines.start(downloader.downloadAll()));
    EXPECT_GT(list.files.size(), files.size() / 2);
    run(downloader);
    EXPECT_TRUE(list.files.empty()) << "the next start loads it";
}

TEST_F(Download, WhatIsBrokenOrLeadsElsewhereNeverArrives) {
    files["/patch/config/3"][0] = '!';
    files["/patch/../outside"] = "x";
    list.files = {list.files[3], {"../outside", 1, ""}};
    PatchHost host(files, folder);
    BatchDownloader downloader("localhost:" + std::to_string(host.port), folder, "/patch/", list);
    run(downloader);
    EXPECT_NE(downloader.failure, "");
    EXPECT_EQ(list.files.size(), 2u);
    EXPECT_FALSE(XFile::Exists(folder + "config/3"));
    EXPECT_FALSE(XFile::Exists(folder + "../outside"));
}

TEST_F(Download, AHostThatNobodyVouchesForGetsNoRequest) {
    PatchHost host(files, folder);
    setenv("SSL_CERT_FILE", "/dev/null", 1);
    BatchDownloader downloader("localhost:" + std::to_string(host.port), folder, "/patch/", list);
    run(downloader);
    EXPECT_NE(downloader.failure, "");
    EXPECT_EQ(list.files.size(), 130u);
}
