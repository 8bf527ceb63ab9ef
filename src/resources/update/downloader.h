#pragma once
// Fetches the files of a patch: thousands of small ones. Six threads each ask for many of theirs at once, over
// one connection, and cut the answers out of what comes back.
#include <atomic>
#include <functional>
#include <mutex>
#include <span>
#include <string>

#include "core/routine.h"
#include "resources/update/lists.h"

/// Cuts the answers of a web server, which come one behind the other, from its stream.
class AnswerCutter {
  public:
    /// Throws std::runtime_error for an answer that is no file.
    void add(std::span<const uint8_t> bytes);
    /// The body of the next answer, if all of it is there; valid until the next `add`.
    std::optional<std::span<const uint8_t>> next();

  private:
    std::optional<size_t> readHead();
    std::vector<uint8_t> buffer;
    size_t at = 0;                                     // before it, everything has been taken
    std::optional<size_t> bodyLength;                  // once its head has been read
};

class BatchDownloader {
  public:
    /// The files missing in `downAll` are fetched from `domain` (a host, with a port if it is not 443) below `urlPrefix`,
    /// into `dstDir`. Each leaves the list when it is in its place, whole and with the right check sum.
    BatchDownloader(std::string domain, std::string dstDir, std::string urlPrefix, DownloadList& downAll)
        : domain(std::move(domain)), dstDir(std::move(dstDir)), urlPrefix(std::move(urlPrefix)), downAll(downAll) {}

    std::function<void(int64_t received, int64_t total, int64_t perSecond)> ProgressHook;  ///< once a frame
    std::function<void()> WriteFileHook;               ///< every few seconds: the list may be read, and kept

    /// Until nothing is missing, or, with `failure` told, several rounds have brought nothing at all.
    Routine downloadAll();
    std::string failure;

  private:
    using Files = std::vector<DownloadList::DownloadInfo>;
    struct Round;
    void download(const std::string& address, Files files);
    void place(const DownloadList::DownloadInfo& file, std::span<const uint8_t> body);
    std::string request(const DownloadList::DownloadInfo& file) const;
    bool isMissingAny();

    std::string domain, dstDir, urlPrefix;
    DownloadList& downAll;
    std::mutex lock;                                   // of the list and the failure
    std::atomic<int64_t> curSize = 0;                  // received, in all rounds
    std::atomic<int> complateCount = 0;                // threads of this round that have ended
    std::atomic<bool> isOver = false;                  // nobody waits for its files any more
};
