#pragma once
// The commentators' voices: hundreds of small files, which the lobby's scripts order by a list and count as they arrive.
//
// One kind asks for a few files at a time and checks their digests. The other is faster: six threads ask for everything at
// once, over a connection each. Both write what comes, and tell the script "DownloadService" which files are there.
#include <atomic>
#include <mutex>
#include <thread>

#include "core/routine.h"
#include "net/http/request.h"
#include "scripting/script.h"

struct VoiceFile {
    std::string url;                                   ///< behind the host
    int size = 0;
    std::string md5;                                   ///< in lower case
    std::string folder2Save, fileName2Save;
    std::string firstKey, secondKey, thirdKey;         ///< for the scripts
    FIELDS(VoiceFile, url, size, md5, folder2Save, fileName2Save, firstKey, secondKey, thirdKey)
};
struct VoiceFileList {
    std::vector<VoiceFile> datas;
    FIELDS(VoiceFileList, datas)
};

struct VoiceDownloads {
    bool pause = false;                                ///< scripts set it to stop the work; `StartDownload` goes on
    int totalDownloadSize = 0;                         ///< bytes that have been written
    float downloadStartTime = 0;
    FIELDS(VoiceDownloads, pause, totalDownloadSize, downloadStartTime)

  protected:
    void take(const std::string& address, const std::string& tag, int atOnce, const std::string& list, float seconds);
    void report(bool done, VoiceFileList files) const;
    static bool save(const VoiceFile& file, std::string_view body);    ///< false: there is no room for it
    std::string host, hierophant;
    int maxDownloadCount = 1;
    float yieldTime = 0;                               // how long a frame may work, or between two reports
    std::vector<VoiceFile> downloadlist;               // what is still to come
    RoutineId curDownloadCor;
};

struct NarratorAudioResDowloader : VoiceDownloads {
    ~NarratorAudioResDowloader() { Release(); }
    void New(const std::string& address, const std::string& tag, int atOnce, const std::string& list, float seconds) {
        take(address, tag, atOnce, list, seconds);
    }
    void StartDownload(const ScriptFunction& self);
    void Release();
    FIELDS_WITH_BASE(NarratorAudioResDowloader, VoiceDownloads, maxDownloadCount)

  private:
    struct Download;
    static Routine download(NarratorAudioResDowloader& own, ScriptFunction self);
};

/// The answers to many requests, as they come over one connection.
class AnswersInTurn {
  public:
    explicit AnswersInTurn(size_t room) : buffer(room) {}
    /// Where the next bytes go. Throws when an answer is larger than the room.
    std::span<uint8_t> free();
    /// So many have come. Calls `take` with each body that is complete; throws for an answer that is none.
    void came(size_t count, const std::function<void(std::string_view body)>& take);

  private:
    std::vector<uint8_t> buffer;
    size_t filled = 0;
};

struct NarratorAudioResBatchDowloader : VoiceDownloads {
    ~NarratorAudioResBatchDowloader() { Release(); }
    void New(const std::string& address, const std::string& tag, int atOnce, const std::string& list, float seconds, int room);
    void StartDownload(const ScriptFunction& self);
    void Release();
    FIELDS_WITH_BASE(NarratorAudioResBatchDowloader, VoiceDownloads, cacheSize)

  private:
    struct Shared;
    static Routine watch(NarratorAudioResBatchDowloader& own, ScriptFunction self);
    static void work(Shared& shared, const std::vector<VoiceFile>& files);
    void endThreads();
    int cacheSize = 0;                                 // of each thread
    std::string domain, ip;
    std::shared_ptr<Shared> shared;                    // with the threads
};

void offerVoiceDownloadsToScripts();
