#include "resources/update/downloader.h"

#include <algorithm>
#include <array>
#include <thread>

#include "core/clock.h"
#include "core/log.h"
#include "core/regex.h"
#include "core/safe_join.h"
#include "net/http/http_dns.h"
#include "net/http/tls_stream.h"
#include "net/transport/digests.h"
#include "serialization/data_files.h"

// ---- the answers ----

void AnswerCutter::add(std::span<const uint8_t> bytes) {
    buffer.erase(buffer.begin(), buffer.begin() + static_cast<std::ptrdiff_t>(std::exchange(at, 0)));
    buffer.insert(buffer.end(), bytes.begin(), bytes.end());
}

std::optional<size_t> AnswerCutter::readHead() {
    static const Regex lengthOf("(?i)\r\nContent-Length: *(\\d{1,9})\r\n"), statusOf("^HTTP/1.1 (\\d+)");
    constexpr size_t longestHead = 64 * 1024;
    const std::string_view rest(reinterpret_cast<const char*>(buffer.data()) + at, buffer.size() - at);
    const size_t end = rest.find("\r\n\r\n");
    if (end == rest.npos) {
        if (rest.size() > longestHead) throw std::runtime_error("download err: no head");
        return {};
    }
    const std::string_view head = rest.substr(0, end + 2);
    Regex::Match found;
    if (!statusOf.find(head, found) || (found.groups[1] != "200" && found.groups[1] != "304"))
        throw std::runtime_error("download err status code :" + std::string(found.groups.size() > 1 ? found.groups[1] : head.substr(0, 20)));
    if (!lengthOf.find(head, found)) throw std::runtime_error("download err bodyLen :none");
    at += end + 4;
    return std::stoul(std::string(found.groups[1]));
}

std::optional<std::span<const uint8_t>> AnswerCutter::next() {
    if (!bodyLength) bodyLength = readHead();
    if (!bodyLength || buffer.size() - at < *bodyLength) return {};
    const std::span body(buffer.data() + at, *bodyLength);
    at += *bodyLength;
    bodyLength = {};
    return body;
}

// ---- one thread ----

std::string BatchDownloader::request(const DownloadList::DownloadInfo& file) const {
    return formatText("GET {0}{1} HTTP/1.1\r\nHost:{2}\r\nCache-Control:max-age=0\r\nConnection:keep-alive\r\nDNT:1\r\n"
                      "Upgrade-Insecure-Requests:1\r\n\r\n", urlPrefix, file.url, domain);
}

void BatchDownloader::place(const DownloadList::DownloadInfo& file, std::span<const uint8_t> body) {
    if (isOver) return;
    const std::string sum = getMd5(body);
    const bool isRight = file.md5.empty() || std::ranges::equal(file.md5, sum, [](char a, char b) { return std::toupper(a) == b; });
    if (!isRight) throw std::runtime_error(file.url + " has come broken");
    const std::optional<std::string> path = safeJoin(dstDir, file.url);
    if (!path) throw std::runtime_error(file.url + " is no place for a file");
    if (!XFile::WriteAllBytes(*path, body)) throw std::runtime_error(file.url + " cannot be written");
    const std::lock_guard hold(lock);
    std::erase_if(downAll.files, [&](const DownloadList::DownloadInfo& one) { return one.url == file.url; });
}

void BatchDownloader::download(const std::string& address, Files files) {
    constexpr size_t pipe_count = 50;                  // requests in one go
    constexpr int patience = 5;
    if (files.empty()) return;
    const size_t colon = domain.find(':');
    const std::string host = domain.substr(0, colon);
    TlsStream stream(address.empty() ? host : address, colon == domain.npos ? 443 : std::stoi(domain.substr(colon + 1)), host, patience);
    AnswerCutter answers;
    std::vector<uint8_t> piece(64 * 1024);
    for (size_t i = 0, asked = 0; i < files.size();) { // answers come in the order of the requests
        // A host that ends the connection with questions open takes back the answers that are on their way.
        if (i == asked) {
            std::string requests;
            for (const size_t end = std::min(files.size(), i + pipe_count); asked < end; ++asked) requests += request(files[asked]);
            stream.write(requests);
        }
        if (isOver) return;
        const size_t length = stream.read(piece);
        if (length == 0) throw std::runtime_error("the host has ended the connection");
        curSize += static_cast<int64_t>(length);
        answers.add({piece.data(), length});
        while (i < asked) {
            const auto body = answers.next();
            if (!body) break;
            place(files[i++], *body);
        }
    }
}

// ---- all of them ----

/// Six threads. They are waited for even when the routine is given up, but then they fetch nothing more.
struct BatchDownloader::Round {
    std::atomic<bool>& isOver;
    std::array<std::thread, 6> threads;
    explicit Round(std::atomic<bool>& isOver) : isOver(isOver) { isOver = false; }
    ~Round() {
        isOver = true;
        for (std::thread& thread : threads) thread.join();
    }
};

bool BatchDownloader::isMissingAny() {
    const std::lock_guard hold(lock);
    return !downAll.files.empty();
}

Routine BatchDownloader::downloadAll() {
    constexpr int emptyRounds = 3;                     // a host that is gone or has other files will not get better
    constexpr float saveEvery = 5;
    constexpr double speedEvery = 0.5;                 // pieces come in bursts: nobody could read the speed of a frame
    const double start = Clock::real();
    for (int fruitless = 0; isMissingAny(); ++fruitless) {
        if (fruitless == emptyRounds) co_return;
        const size_t before = downAll.files.size();
        const auto known = XHttpDns::domains.find(domain);
        const std::string address = known == XHttpDns::domains.end() ? "" : known->second.getRandomIp();
        int64_t totalSize = 0;
        std::array<Files, 6> shares;
        for (size_t i = 0; i < before; ++i) {
            constexpr int headLength = 512;
            shares[i % shares.size()].push_back(downAll.files[i]);
            totalSize += downAll.files[i].size + headLength;
        }
        complateCount = 0;
        {
            Round round(isOver);
            for (size_t i = 0; i < shares.size(); ++i)
                round.threads[i] = std::thread([this, address, files = std::move(shares[i])] {
                    try {
                        download(address, files);
                    } catch (const std::exception& problem) {
                        XLogger::LogErrorFormat("batch downloader err : {0}", problem.what());
                        const std::lock_guard hold(lock);
                        failure = problem.what();
                    }
                    ++complateCount;
                });
            double baseTime = Clock::real();
            int64_t baseSize = curSize, speed = 0;
            while (complateCount < static_cast<int>(shares.size())) {
                co_await nextFrame();
                const double now = Clock::real();
                const int64_t size = curSize;
                if (now - baseTime >= speedEvery) {
                    speed = static_cast<int64_t>(double(size - baseSize) / (now - baseTime));
                    baseTime = now;
                    baseSize = size;
                }
                if (ProgressHook) ProgressHook(size, totalSize, speed);
                if (!WriteFileHook || !DataFiles::needYield(saveEvery)) continue;
                const std::lock_guard hold(lock);
                WriteFileHook();
            }
        }
        if (downAll.files.empty()) break;
        XLogger::LogError("遇到一些异常情况，重新下载 ...");
        if (downAll.files.size() < before) fruitless = -1;
    }
    failure.clear();
    XLogger::LogFormat("cost time : {0}", Clock::real() - start);
}
