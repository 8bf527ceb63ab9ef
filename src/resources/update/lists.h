#pragma once
// The small documents by which the start-up update decides what to do: the lists of servers, of shop packages and of
// patches, the files of one patch, and what a patch changes in the login settings.
#include <compare>
#include <optional>
#include <string>
#include <vector>

#include "config/setting.h"
#include "serialization/fields.h"

/// "1.2.7.9". Programs of one engine and application version share their patches.
struct XVersion {
    int engineVer = 0, appVer = 0, resVer = 0, svnVer = 0;

    XVersion() = default;
    /// Throws std::invalid_argument for fewer than four numbers; more are ignored.
    explicit XVersion(std::string_view text);
    std::string toString() const;
    std::string toString_noSvnVer() const;
    /// Whether the installed program or its data are older.
    bool isOlderThan(const XVersion& other) const {
        return appVer != other.appVer ? appVer < other.appVer : resVer < other.resVer;
    }
    bool operator==(const XVersion&) const = default;
    FIELDS(XVersion, engineVer, appVer, resVer, svnVer)
};

/// All servers, and which of them each edition of the game offers.
struct ServerList {
    struct CommonInfo {
        std::string id, name;
        int state = 0;
        std::string gid, region;
        std::string timezone;                          ///< "+8,+9"
        std::vector<std::string> login;                ///< "host:port"
        std::string ptk3, noticeUrl, tips, record, narratorUrl, compactUrl_ad, compactUrl_ios;
        FIELDS(CommonInfo,
            id, name, state, gid, region, timezone, login, ptk3, noticeUrl, tips, record, narratorUrl, compactUrl_ad,
            compactUrl_ios)
    };
    struct ServerInfo {
        std::string key;
        bool nopatch = false;
        std::string noticeUpdateUrl;
        std::vector<std::string> addressList;          ///< ids of servers, as they are shown
        FIELDS(ServerInfo, key, nopatch, noticeUpdateUrl, addressList)
    };
    std::vector<CommonInfo> common;
    std::vector<ServerInfo> servers;

    const ServerInfo* getServerInfo(std::string_view key) const;
    std::vector<CommonInfo> getServerAddresses(std::string_view key) const;
    FIELDS(ServerList, common, servers)
};

/// What a shop has of the game.
struct Pack {
    std::string channel, url, version;
    XVersion getVersion() const { return XVersion(version); }
    FIELDS(Pack, channel, url, version)
};
struct PackList {
    std::vector<Pack> packlist;
    const Pack* getPack(std::string_view channel) const;
    FIELDS(PackList, packlist)
};
/// The same of shops that are partners.
struct CpsPackList {
    std::vector<Pack> cps_packlist;
    const Pack* getPack(std::string_view channel) const;
    FIELDS(CpsPackList, cps_packlist)
};

struct PatchList {
    std::string url;                                   ///< "https://" and the host that has the files
    std::vector<std::string> ios, android;             ///< versions
    /// The newest one for this program, newer or older than what is installed.
    std::optional<XVersion> getVersion(const XVersion& local) const;
    FIELDS(PatchList, url, ios, android)
};

struct DownloadList {
    struct DownloadInfo {
        std::string url;                               ///< below the folder of the patch, and below the update folder
        int size = 0;
        std::string md5;
        FIELDS(DownloadInfo, url, size, md5)
    };
    std::vector<DownloadInfo> files;
    int64_t getTotalSize() const;
    /// A file that is there already gives way.
    void add(DownloadInfo file);
    FIELDS(DownloadList, files)
};

/// Changes of the login settings that come with a patch.
struct PatchConfig : XBaseLocalSetting<PatchConfig> {
    struct PatchReplace {
        std::string pattern, replacement;              ///< what its first group catches gives way
        FIELDS(PatchReplace, pattern, replacement)
    };
    struct PatchVersion {
        std::string version;
        std::vector<PatchReplace> replaces;
        std::string replace(std::string src) const;
        FIELDS(PatchVersion, version, replaces)
    };
    std::vector<PatchVersion> patches;
    FIELDS(PatchConfig, patches)
};
