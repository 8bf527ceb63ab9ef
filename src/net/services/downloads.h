#pragma once
// What the lobby's scripts fetch by themselves: files, texts and pictures, the commentators' voices.
//
//     local file = LuaDownloader.New(url, size, md5)
//     file:SetCallback(function(share) bar.filled = share end, function(file, url)
//         if file:SaveToFile("news", "today.png", true) == 0 then show() end
//     end)
//     file:Start()
//
// Files go into the folder "http" beside the update folder; names that lead elsewhere are refused.
#include <map>

#include "core/routine.h"
#include "engine/node.h"
#include "engine/texture.h"
#include "net/http/http_dns.h"
#include "scripting/script.h"

/// One file.
struct LuaDownloader {
    std::string url, md5;                              ///< the digest may be missing
    int size = 0;                                      ///< bytes; 0: any
    FIELDS(LuaDownloader, url, md5, size)

    ~LuaDownloader() { Release(); }
    void New(const std::string& address, int bytes, const std::string& digest, int retries);
    void SetCallback(const ScriptFunction& ofProgress, const ScriptFunction& done);
    /// `self` is what the callback gets, and keeps the object alive meanwhile.
    void Start(const ScriptFunction& self);
    void Release();
    bool ReTry();                                      ///< false: not again. Then set the callbacks and start

    bool IsDone() const { return dns && dns->isDone(); }
    float GetProgress() const { return dns ? progress : 0; }
    int GetBytesDownloaded() const { return dns ? int(dns->text().size()) : 0; }
    bool checkDump();                                  ///< nothing has come for ten seconds, so it was released
    std::string GetText() const { return text; }
    std::string GetErrMsg() const { return errMsg; }
    std::optional<std::string> GetBytes() const { return body(); }
    int GetSize() const;
    float GetCostTime() const { return downloadCostTime; }
    int SaveToFile(const std::string& folder, const std::string& fileName, bool replaceExist);
    int SaveToRecordFile(const std::string& fileName); ///< as a recorded match

  private:
    static Routine download(LuaDownloader& own, ScriptFunction self);
    std::optional<std::string> body() const;
    void callBack(const ScriptFunction& self);
    ScriptFunction callback_progress, onDownloaded;
    std::string errMsg, text, downlodMd5;
    std::shared_ptr<XHttpDns> dns;
    RoutineId downloadCor;
    int retryCount = 0, lastByteCount = 0;
    double lastTime = 0;
    float progress = 0, downloadCostTime = 0;
    bool downloaded = false;
};

/// Texts and pictures for the window that it is part of. They end with it.
struct LuaXHttpDnsHelper : engine::Component {
    static engine::Handle<LuaXHttpDnsHelper> Attach(engine::Handle<engine::Node> object);
    void getHttpContent(const std::string& url, const ScriptFunction& callback);       ///< (text, what went wrong)
    /// A picture that is not there yet is loaded from the first address, or else from the second. (picture, what went wrong)
    void getHttpTextureFromCacheOrDownload(const std::string& url, const std::string& url2, const std::string& saveFolderName,
                                           const ScriptFunction& callback);
    void ending() override;
    int count = 0;                                     ///< pictures it holds
    FIELDS(LuaXHttpDnsHelper, count)

  private:
    struct Wish { std::string url, url2, folder; ScriptFunction callback; };
    static Routine text(std::string url, ScriptFunction callback);
    static Routine picture(engine::Handle<LuaXHttpDnsHelper> own, Wish wish);
    bool fromCache(const std::string& url, const Wish& wish);
    void show(const std::string& bytes, const std::string& name, const Wish& wish);
    std::map<std::string, engine::Asset<engine::Texture>> loadedTextureDict;
    std::vector<std::string> errorUrlList;
    std::vector<RoutineId> running;
};

/// The file "http/FOLDER/NAME" beside the update folder; none, with a line in the log, for a name that leads elsewhere.
std::optional<std::string> downloadedFile(const std::string& folder, const std::string& name);
void offerDownloadsToScripts();
