#include "platform/services/shared_files.h"

#include <filesystem>

#include "core/date_text.h"
#include "core/log.h"
#include "core/safe_join.h"
#include "net/transport/digests.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

// ---- the folder for sharing ----

std::string SharedFiles::getSharePath() { return ResPath::ResRoot01 + ResPath::Share; }

static std::optional<std::string> inShareFolder(const std::string& path) {
    const std::string folder = SharedFiles::getSharePath();
    return path.starts_with(folder) ? safeJoin(folder, path.substr(folder.size())) : std::nullopt;
}

void SharedFiles::deleteShareFile(const std::string& path) { if (const auto file = inShareFolder(path)) XFile::Delete(*file); }
void SharedFiles::createShareFolder(const std::string& path) {
    if (path == getSharePath()) XFile::autoCreateDirectory(path);
    else if (const auto file = inShareFolder(path)) XFile::autoCreateDirectory(path.ends_with('/') ? *file + "/" : *file);
}
void SharedFiles::deleteShareFolder(const std::string& path) {
    if (path == getSharePath()) XDirectory::Delete(path);
    else if (const auto folder = inShareFolder(path)) XDirectory::Delete(*folder);
}

// ---- texts that scripts keep ----

static std::optional<std::string> httpFile(const std::string& folder, const std::string& fileName) {
    const auto place = safeJoin(ResPath::ResRoot01 + ResPath::http, folder);
    return place ? safeJoin(*place, fileName) : std::nullopt;
}

std::string SharedFiles::ReadHttpFileAllText(const std::string& folder, const std::string& fileName) {
    const auto file = httpFile(folder, fileName);
    return file && XFile::Exists(*file) ? XFile::ReadAllText(*file).value_or("") : "";
}
void SharedFiles::WriteHttpFileAllText(const std::optional<std::string>& content, const std::string& folder, const std::string& fileName) {
    if (!content) return;                              // a download has failed: what was kept stays
    if (const auto file = httpFile(folder, fileName)) XFile::WriteAllText(*file, *content);
    else XLogger::LogError("no file may be written there: " + folder + "/" + fileName);
}
std::string SharedFiles::GetHttpFileMD5(const std::string& folder, const std::string& fileName) {
    const auto file = httpFile(folder, fileName);
    const auto content = file ? XFile::ReadAllBytes(*file) : std::nullopt;
    return content && !content->empty() ? getMd5(*content) : "";
}
void SharedFiles::deleteHttpFolder(const std::string& folderName) {
    if (const auto folder = safeJoin(ResPath::ResRoot01 + ResPath::http, folderName)) XDirectory::Delete(*folder);
}

// ---- the album ----

static void saveToAlbum(const std::string& path, const std::string& name, const std::string& extension) {
    const std::string album = phone::ask<std::string>(phone::activity, "getAlbumFolder", {});
    if (album.empty()) return SdkManager::game.tip("CODETEXT_GET_ALBUM_PATH_FAILED");
    const std::string copy = formatText("{0}/qav/{1}_{2}.{3}", album, name, dateText("yyyyMMddHHmmss"), extension);
    if (XFile::Copy(path, copy)) phone::call("com.wbv.helper.AlbumNotifyHelper", "scanFile", {phone::Activity(), copy});
}
void SharedFiles::SaveImageToPhotosAlbum(const std::string& path) { saveToAlbum(path, "qav_pic", "png"); }
void SharedFiles::SaveVideoToPhotosAlbum(const std::string& path) { saveToAlbum(path, "qav_moment", "mp4"); }

// ---- sharing ----

void ShareInfo::vlShare(const std::string& json) { phone::call(phone::sdkClass, "vlShare", {json}); }

static void share(const char* type, const std::string& title, const std::string& desc, const std::string& link, const std::string& image,
                  const std::string& text) {
    ShareInfo::vlShare(toJson(Json::object().set("type", type).set("shareChannel", int(ShareInfo::facebook)).set("title", title)
                                  .set("desc", desc).set("link", link).set("image", image).set("text", text)));
}
void ShareInfo::shareLinkToFacebook(const std::string& title, const std::string& text, const std::string& desc, const std::string& link) {
    share("TYPE_LINK", title, desc, link, "", text);
}
void ShareInfo::shareImageToFacebook(const std::string& title, const std::string& text, const std::string& desc, const std::string& imagePath) {
    share("TYPE_IMAGE", title, desc, "", imagePath, text);
}

std::string ShareInfo::PrepareTextureToShare(const std::string& png) {
    const std::string path = SharedFiles::getSharePath() + "qav_share_pic.png";
    return !png.empty() && XFile::WriteAllText(path, png) ? path : "";
}
std::string ShareInfo::PrepareVideoToShare(const std::string& fileName) {
    const auto path = safeJoin(SharedFiles::getSharePath(), fileName);
    return path && XFile::Exists(*path) ? *path : "";
}
void ShareInfo::PrepareVideoAudio(const std::string& audioName) {
    const auto target = safeJoin(SharedFiles::getSharePath(), audioName), source = safeJoin(ResPath::ResRoot02, audioName);
    if (!target || !source || XFile::Exists(*target)) return;
    XLogger::LogFormat("{0} -> {1}", *source, *target);
    XFile::Copy2(*source, *target);
}

bool ShareInfo::vlHasPlatform(const std::string& platform) {
    return phone::ask<bool>("com.valtori.vlparvex.base.SdkMgr.getInst()", "vlHasPlatform", {platform});
}
bool ShareInfo::IsPlatFormInstalled(int shareChannel) {
    switch (shareChannel) {
        case weibo: return vlHasPlatform("Weibo");
        case weixinFriend: case weixinTimeline: return vlHasPlatform("Weixin");
        case sorvinFriend: case sorvinTimeline: return vlHasPlatform("Sorvin");
        case qq: case qzone: return vlHasPlatform("QQ");
        case facebook: return SdkManager::getPropInt("PARVEX_IS_FB_APP_INSTALLED", 0) == 1;
        case twitter: return true;                     // its page opens in the browser
        default: return false;
    }
}
