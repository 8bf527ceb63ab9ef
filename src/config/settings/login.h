#pragma once
#include "config/setting.h"

/// Where the game's servers are, and which version is installed. The start-up update rewrites the file.
struct LoginConfig : XBaseLocalSetting<LoginConfig> {
    bool OpenConsoleLog = false;
    std::string valtoriForumUrl, noticeUrl, noticeUpdateUrl, narratorUrl, jfPtk3Url;
    bool _couldUseGM = false;                          ///< developers' functions are allowed here
    std::string serverListAddress, serverListType, loginAddress, recordAddress, packListAddress, cpsPackListAddress,
        packListType, patchListAddress, patchListType;
    std::string version;                               ///< four numbers; the last is the program's revision
    std::string dcUrl;

    const std::string& getVersion() const { return version; }
    std::string getSvnVer() const { return version.substr(version.rfind('.') + 1); }
    std::string GetSVNRevision() const { return "Revision_" + getSvnVer(); }       ///< as records name it
    static std::string GetSVNBranch() { return "unknown"; }            ///< of the sources: installed games don't know it
    bool couldUseGM() const { return _couldUseGM; }

    FIELDS(LoginConfig,
        OpenConsoleLog, valtoriForumUrl, noticeUrl, noticeUpdateUrl, narratorUrl, jfPtk3Url, _couldUseGM,
        serverListAddress, serverListType, loginAddress, recordAddress, packListAddress, cpsPackListAddress, packListType,
        patchListAddress, patchListType, version, dcUrl)
};
