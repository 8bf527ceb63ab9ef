#include "net/services/voice_downloads.h"

#include <algorithm>
#include <cstring>
#include <deque>

#include "core/clock.h"
#include "core/format.h"
#include "core/log.h"
#include "core/regex.h"
#include "core/tasks.h"
#include "core/worker.h"
#include "net/http/http_dns.h"
#include "net/http/tls_stream.h"
#include "net/services/downloads.h"
#include "net/transport/digests.h"
#include "scripting/script_class.h"
#include "serialization/files.h"
#include "serialization/json.h"

// ---- what both kinds do ----

void VoiceDownloads::take(const std::string& address, const std::string& tag, int atOnce, const std::string& list, float seconds) {
    host = address, hierophant = tag, maxDownloadCount = std::max(atOnce, 1), yieldTime = seconds;
    try {
        const Json parsed = parseJson(list);
        for (const Json& one : parsed.items()) {
            const auto text = [&](const char* key) { return one[key].asText(); };
            downloadlist.push_back({text("url"), int(one["size"].asInt()), text("md5"), text("folder2Save"), text("fileName2Save"),
                                    text("firstKey"), text("secondKey"), text("thirdKey")});
        }
    } catch (const JsonError& error) {
        XLogger::LogError(error.what());
    }
}

void VoiceDownloads::report(bool done, VoiceFileList files) const {
    if (!files.datas.empty()) callServiceFunction("DownloadService", "narratorDownloadCallback", hierophant, done, files);
}

bool VoiceDownloads::save(const VoiceFile& file, std::string_view body) {
    const auto path = downloadedFile(file.folder2Save, file.fileName2Save);        // none: nobody could ever save it
    return !path || XFile::WriteAllBytes(*path, {reinterpret_cast<const uint8_t*>(body.data()), body.size()});
}

static bool isSame(const VoiceFile& a, const VoiceFile& b) { return a.url == b.url && a.folder2Save == b.folder2Save && a.fileName2Save == b.fileName2Save; }
static void forget(std::vector<VoiceFile>& list, const VoiceFile& file) {
    const auto found = std::ranges::find_if(list, [&](const VoiceFile& one) { return isSame(one, file); });
    if (found != list.end()) list.erase(found);
}

// ---- a few at a time ----

struct NarratorAudioResDowloader::Download {
    VoiceFile file;
    std::string url;
    std::shared_ptr<HttpRequest> request = HttpRequest::get(url);
    int retryCount = 0;
    size_t lastByteCount = 0;
    double lastTime = Clock::real();

    void again() { request = HttpRequest::get(url), lastByteCount = 0, lastTime = Clock::real(); }
    /// Nothing has come for a while. Then it is not the file's fault, and no attempt is counted.
    bool isStalled() {
        constexpr double patience = 10;
        if (request->text().size() != lastByteCount) lastByteCount = request->text().size(), lastTime = Clock::real();
        return Clock::real() - lastTime > patience;
    }
    std::string problem() const {
        if (!request->error().empty()) return "下载失败：" + request->error();
        std::string digest = getMd5({reinterpret_cast<const uint8_t*>(request->text().data()), request->text().size()});
        for (char& c : digest) c = c >= 'A' && c <= 'F' ? char(c - 'A' + 'a') : c;
        return digest == file.md5 ? "" : "下载失败[MD5不一致]：" + file.url;
    }
};

void NarratorAudioResDowloader::StartDownload(const ScriptFunction& self) {
    pause = false;
    if (curDownloadCor) XCoroutineManager::Singleton().stopCoroutine(curDownloadCor);
    curDownloadCor = XCoroutineManager::Singleton().startCoroutine(download(*this, self));
}

Routine NarratorAudioResDowloader::download(NarratorAudioResDowloader& own, ScriptFunction /*keepsItAlive*/) {
    constexpr int retries = 3;
    std::deque<VoiceFile> waiting(own.downloadlist.begin(), own.downloadlist.end());
    std::vector<Download> running;
    VoiceFileList written;
    while (!own.pause && (!waiting.empty() || !running.empty())) {
        const double begin = Clock::real();
        while (int(running.size()) < own.maxDownloadCount && !waiting.empty()) {
            running.push_back({.file = waiting.front(), .url = own.host + waiting.front().url});
            waiting.pop_front();
        }
        for (size_t i = 0; i < running.size() && !own.pause;) {
            Download& one = running[i];
            if (!one.request->done()) {
                if (one.isStalled()) one.again();
                ++i;
                continue;
            }
            const std::string problem = one.problem();
            if (!problem.empty() && one.retryCount < retries) {
                ++one.retryCount;
                one.again();
                ++i;
                continue;
            }
            if (!problem.empty()) {
                XLogger::LogError(problem);
            } else if (save(one.file, one.request->text())) {
                own.totalDownloadSize += one.file.size;
                written.datas.push_back(one.file);
            }
            forget(own.downloadlist, one.file);
            running.erase(running.begin() + std::ptrdiff_t(i));
            if (Clock::real() - begin >= own.yieldTime) break;   // enough for this frame
        }
        own.report(waiting.empty(), std::exchange(written, {}));
        co_await nextFrame();
    }
    own.curDownloadCor = {};
}

void NarratorAudioResDowloader::Release() {
    if (curDownloadCor) XCoroutineManager::Singleton().stopCoroutine(std::exchange(curDownloadCor, {}));
    downloadlist.clear();
}

// ---- everything at once ----

std::span<uint8_t> AnswersInTurn::free() {
    if (filled == buffer.size()) throw std::runtime_error("an answer has more than " + std::to_string(buffer.size()) + " bytes");
    return std::span(buffer).subspan(filled);
}

void AnswersInTurn::came(size_t count, const std::function<void(std::string_view body)>& take) {
    static const Regex lengthLine("(?i)Content-Length: *([0-9]+)"), statusLine("HTTP/1.1 ([0-9]+)");
    filled += count;
    std::string_view rest(reinterpret_cast<const char*>(buffer.data()), filled);
    for (size_t end; (end = rest.find("\r\n\r\n")) != rest.npos;) {
        const std::string_view head = rest.substr(0, end);
        const auto numberAt = [&](const Regex& line) {
            Regex::Match match;
            return line.find(head, match) ? std::atoll(std::string(match.groups[1]).c_str()) : 0;
        };
        const int64_t status = numberAt(statusLine), length = numberAt(lengthLine);
        if (status != 200 && status != 304) throw std::runtime_error(formatText("download err status code :{0}", status));
        if (length <= 0) throw std::runtime_error(formatText("download err bodyLen :{0}", length));
        if (rest.size() < end + 4 + size_t(length)) break;       // the rest is still to come
        take(rest.substr(end + 4, size_t(length)));
        rest.remove_prefix(end + 4 + size_t(length));
    }
    filled = rest.size();
    std::memmove(buffer.data(), rest.data(), rest.size());
}

/// What the threads and the main thread see of each other.
struct NarratorAudioResBatchDowloader::Shared {
    static constexpr int threadCount = 6;
    std::string domain, ip, path;                      // never change
    size_t room = 0, atOnce = 1;
    std::atomic<bool> stop = false;
    std::atomic<int> completeCount = 0;
    std::mutex lock;
    std::vector<VoiceFile> written;                    // since the last report
    std::vector<std::jthread> threads;
};

void NarratorAudioResBatchDowloader::New(const std::string& address, const std::string& tag, int atOnce, const std::string& list, float seconds,
                                         int room) {
    constexpr int leastRoom = 512 * 1024;
    take(address, tag, atOnce, list, seconds);
    cacheSize = std::max(leastRoom, room);
    constexpr std::string_view scheme = "https://";
    domain = host.starts_with(scheme) ? host.substr(scheme.size()) : host;
    domain = domain.substr(0, domain.find('/'));
    const auto known = XHttpDns::domains.find(domain);
    ip = known == XHttpDns::domains.end() ? domain : known->second.getRandomIp();
}

/// Asks for all its files at once; the answers come in the same order.
void NarratorAudioResBatchDowloader::work(Shared& shared, const std::vector<VoiceFile>& files) {
    constexpr int port = 443, patience = 5;
    size_t next = 0;
    if (!files.empty()) try {
        TlsStream server(shared.ip, port, shared.domain, patience);
        std::string requests;
        for (size_t i = 0; i < files.size(); ++i) {
            requests += "GET " + shared.path + files[i].url + " HTTP/1.1\r\nHost:" + shared.domain +
                        "\r\nCache-Control:max-age=0\r\nConnection:keep-alive\r\nDNT:1\r\nUpgrade-Insecure-Requests:1\r\n\r\n";
            if ((i + 1) % shared.atOnce == 0 || i + 1 == files.size()) server.write(std::exchange(requests, {}));
        }
        AnswersInTurn answers(shared.room);
        while (next < files.size() && !shared.stop) {
            const size_t count = server.read(answers.free(), [&] { return !shared.stop; });
            if (count == 0) throw std::runtime_error("the server has ended the connection");
            answers.came(count, [&](std::string_view body) {
                if (next == files.size() || shared.stop) return;
                const VoiceFile& file = files[next++];
                if (!save(file, body)) throw std::runtime_error(file.url + " cannot be written");
                const std::lock_guard hold(shared.lock);
                shared.written.push_back(file);
            });
        }
    } catch (const std::exception& error) {
        if (!shared.stop) XLogger::LogErrorFormat("narrator res batch downloader err : {0}", error.what());
    }
    ++shared.completeCount;
}

void NarratorAudioResBatchDowloader::StartDownload(const ScriptFunction& self) {
    pause = false;
    if (curDownloadCor) XCoroutineManager::Singleton().stopCoroutine(curDownloadCor);
    endThreads();
    shared = std::make_shared<Shared>();
    shared->domain = domain, shared->ip = ip;
    const size_t prefix = host.find(domain);
    shared->path = prefix == host.npos ? "" : host.substr(prefix + domain.size());
    shared->room = size_t(cacheSize), shared->atOnce = size_t(maxDownloadCount);
    std::array<std::vector<VoiceFile>, Shared::threadCount> lists;
    for (size_t i = 0; i < downloadlist.size(); ++i) lists[i % lists.size()].push_back(downloadlist[i]);
    for (std::vector<VoiceFile>& list : lists)
        shared->threads.emplace_back([&own = *shared, files = std::move(list)] { work(own, files); });
    curDownloadCor = XCoroutineManager::Singleton().startCoroutine(watch(*this, self));
}

Routine NarratorAudioResBatchDowloader::watch(NarratorAudioResBatchDowloader& own, ScriptFunction /*keepsItAlive*/) {
    const std::shared_ptr<Shared> shared = own.shared;
    double lastReport = Clock::real();
    for (bool isOver = false; !isOver; co_await nextFrame()) {
        isOver = own.pause || shared->completeCount == Shared::threadCount;
        if (!isOver && Clock::real() - lastReport < own.yieldTime) continue;
        lastReport = Clock::real();
        VoiceFileList written;
        {
            const std::lock_guard hold(shared->lock);
            written.datas = std::exchange(shared->written, {});
        }
        for (const VoiceFile& file : written.datas) {
            own.totalDownloadSize += file.size;
            forget(own.downloadlist, file);
        }
        own.report(own.downloadlist.empty(), std::move(written));
        if (own.shared != shared) co_return;           // the script has released it, or begun anew
    }
    shared->stop = true;
    own.curDownloadCor = {};
    XLogger::LogFormat("narrator res batch downloader costs time: {0}", float(Clock::real()) - own.downloadStartTime);
}

void NarratorAudioResBatchDowloader::Release() {
    pause = true;
    if (curDownloadCor) XCoroutineManager::Singleton().stopCoroutine(std::exchange(curDownloadCor, {}));
    endThreads();
    downloadlist.clear();
}

/// They may still listen to a silent server, and no frame waits for them.
void NarratorAudioResBatchDowloader::endThreads() {
    if (!shared) return;
    shared->stop = true;
    XAsyncUtils::runAsync([ending = std::exchange(shared, nullptr)] {});
}

template <class T> static void offer() {
    const ScriptMethod start{"StartDownload", [](ScriptCall& call) { call.self<T>().StartDownload(call.keepSelf()); }};
    offerRecord<T>({method<&T::New>("New"), start, method<&T::Release>("Release")});
    offerRecord<VoiceFile>({}, std::string(T::fieldListName) + ".Data");
    offerRecord<VoiceFileList>({}, std::string(T::fieldListName) + ".DataList");
}

void offerVoiceDownloadsToScripts() { offer<NarratorAudioResDowloader>(), offer<NarratorAudioResBatchDowloader>(); }
