#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "core/bytes.h"
#include "core/routine.h"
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
    const PatchConfig::PatchVersion diff{"1.2.8.0", {{"\"dcUrl\": \"(.*)\"", "https://new"}}};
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

/// A host with a certificate of its own making, which the test trusts.
struct PatchHost {
    std::map<std::string, std::string> files;
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    int listening = socket(AF_INET, SOCK_STREAM, 0), port = 0;
    std::atomic<int> connections = 0;
    std::thread thread;
    std::vector<std::thread> talks;

    PatchHost(std::map<std::string, std::string> files, const std::string& folder) : files(std::move(files)) {
        EVP_PKEY* const key = EVP_EC_gen("P-256");
        X509* const certificate = X509_new();
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
        X509_sign(certificate, key, EVP_sha256());
        FILE* const file = fopen((folder + "/trusted.pem").c_str(), "w");
        PEM_write_X509(file, certificate);
        fclose(file);
        setenv("SSL_CERT_FILE", (folder + "/trusted.pem").c_str(), 1);
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);          // it holds both from now on
        X509_free(certificate);
        EVP_PKEY_free(key);

        sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof here;
        bind(listening, reinterpret_cast<sockaddr*>(&here), length);
        listen(listening, 8);
        getsockname(listening, reinterpret_cast<sockaddr*>(&here), &length);
        port = ntohs(here.sin_port);
        thread = std::thread([this] {
            for (int client; (client = accept(listening, nullptr, nullptr)) >= 0;) talks.emplace_back([this, client] { talk(client); });
        });
    }
    ~PatchHost() {
        shutdown(listening, SHUT_RDWR);
        thread.join();
        for (std::thread& talk : talks) talk.join();
        close(listening);
        SSL_CTX_free(context);
        unsetenv("SSL_CERT_FILE");
    }
    void talk(int client) {
        SSL* const ssl = SSL_new(context);
        SSL_set_fd(ssl, client);
        if (SSL_accept(ssl) == 1) {
            const bool givesUpEarly = connections++ == 0;          // the first connection breaks after one file
            std::string asked;
            char piece[4096];
            for (int length, answered = 0; !(givesUpEarly && answered) && (length = SSL_read(ssl, piece, sizeof piece)) > 0;) {
                asked.append(piece, size_t(length));
                for (size_t end; (end = asked.find("\r\n\r\n")) != asked.npos && !(givesUpEarly && answered); asked.erase(0, end + 4), ++answered) {
                    const std::string path = asked.substr(4, asked.find(' ', 4) - 4);
                    const auto file = files.find(path);
                    const std::string answer = file == files.end() ? "HTTP/1.1 404 None\r\nContent-Length: 0\r\n\r\n"
                        : "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(file->second.size()) + "\r\n\r\n" + file->second;
                    SSL_write(ssl, answer.data(), int(answer.size()));
                }
            }
        }
        SSL_free(ssl);
        close(client);
    }
};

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
