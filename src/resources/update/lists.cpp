#include "resources/update/lists.h"

#include <algorithm>
#include <charconv>
#include <numeric>
#include <stdexcept>

#include "config/setting_class.h"
#include "core/log.h"
#include "core/regex.h"

SETTING_CLASSES(PatchConfig)

XVersion::XVersion(std::string_view text) {
    const char* at = text.data();
    const char* const end = at + text.size();
    for (int* const part : {&engineVer, &appVer, &resVer, &svnVer}) {
        const auto [next, error] = std::from_chars(at, end, *part);
        if (error != std::errc() || (next != end && *next != '.') || (next == end && part != &svnVer))
            throw std::invalid_argument("no version: " + std::string(text));
        at = next == end ? end : next + 1;
    }
}
std::string XVersion::toString_noSvnVer() const { return formatText("{0}.{1}.{2}", engineVer, appVer, resVer); }
std::string XVersion::toString() const { return formatText("{0}.{1}.{2}.{3}", engineVer, appVer, resVer, svnVer); }

/// The first that has this value, or null.
template <class List, class Member> static auto* firstWith(const List& list, Member member, std::string_view value) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

const ServerList::ServerInfo* ServerList::getServerInfo(std::string_view key) const { return firstWith(servers, &ServerInfo::key, key); }

std::vector<ServerList::CommonInfo> ServerList::getServerAddresses(std::string_view key) const {
    const auto offered = std::ranges::find_if(servers, [&](const ServerInfo& one) { return one.key == key && !one.addressList.empty(); });
    std::vector<CommonInfo> found;
    if (offered != servers.end())
        for (const std::string& id : offered->addressList)
            if (const CommonInfo* server = firstWith(common, &CommonInfo::id, id)) found.push_back(*server);
    return found;
}

const Pack* PackList::getPack(std::string_view channel) const {
    const Pack* const found = firstWith(packlist, &Pack::channel, channel);
    if (!found) XLogger::LogFormat("packlist找不到对应的渠道:{0}", channel);
    return found;
}
const Pack* CpsPackList::getPack(std::string_view channel) const {
    const Pack* const found = firstWith(cps_packlist, &Pack::channel, channel);
    if (!found) XLogger::LogErrorFormat("cps_packlist找不到对应的渠道:{0}", channel);
    return found;
}

std::optional<XVersion> PatchList::getVersion(const XVersion& local) const {
    const auto newness = [](const XVersion& version) { return std::pair(version.resVer, version.svnVer); };
    XVersion best;
    for (const std::string& text : android) {
        const XVersion version(text);
        if (version.engineVer == local.engineVer && version.appVer == local.appVer && newness(version) > newness(best)) best = version;
    }
    return best == XVersion() ? std::nullopt : std::optional(best);
}

int64_t DownloadList::getTotalSize() const {
    return std::accumulate(files.begin(), files.end(), int64_t{0}, [](int64_t sum, const DownloadInfo& file) { return sum + file.size; });
}
void DownloadList::add(DownloadInfo file) {
    std::erase_if(files, [&](const DownloadInfo& old) { return old.url == file.url; });
    files.push_back(std::move(file));
}

std::string PatchConfig::PatchVersion::replace(std::string src) const {
    src = RegexExtension::replace(src, "\"version\": \"(.*)\"", version);
    for (const PatchReplace& each : replaces) try {
        src = RegexExtension::replace(src, each.pattern, each.replacement);
    } catch (const std::exception& wrong) {            // the others still count, or every start would fail
        XLogger::LogErrorFormat("a patch changes settings by a pattern that is none: {0}", wrong.what());
    }
    return src;
}
