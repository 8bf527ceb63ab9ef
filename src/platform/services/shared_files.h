#pragma once
// Files that leave the game or that its scripts keep: what is prepared for sharing, the phone's album, and a small cache of
// texts. Names come from scripts and servers: none leads out of its folder.
#include <string>

struct SharedFiles {
    static std::string getSharePath();                 ///< beside the update folder; ends in "/"
    // Paths outside that folder are passed over.
    static void deleteShareFile(const std::string& path);
    static void createShareFolder(const std::string& path);    ///< the one that would hold this file
    static void deleteShareFolder(const std::string& path);

    static std::string ReadHttpFileAllText(const std::string& folder, const std::string& fileName);
    static void WriteHttpFileAllText(const std::optional<std::string>& content, const std::string& folder, const std::string& fileName);
    static std::string GetHttpFileMD5(const std::string& folder, const std::string& fileName);     ///< empty without content
    static void deleteHttpFolder(const std::string& folderName);

    static void SaveImageToPhotosAlbum(const std::string& path);
    static void SaveVideoToPhotosAlbum(const std::string& path);
};

/// Pictures, films and links for the phone's social services. Whether somebody has shared them, the phone says later.
struct ShareInfo {
    enum Channel { weibo = 100, weixinFriend, weixinTimeline, sorvinFriend, sorvinTimeline, qq, qzone, facebook = 108, twitter = 111 };
    static void vlShare(const std::string& json);
    static void shareLinkToFacebook(const std::string& title, const std::string& text, const std::string& desc, const std::string& link);
    static void shareImageToFacebook(const std::string& title, const std::string& text, const std::string& desc, const std::string& imagePath);
    /// Writes the picture where it can be shared; its path, or nothing when that failed.
    static std::string PrepareTextureToShare(const std::string& png);
    static std::string PrepareVideoToShare(const std::string& fileName);
    static void PrepareVideoAudio(const std::string& audioName);       ///< out of the package, once
    static bool vlHasPlatform(const std::string& platform);
    static bool IsPlatFormInstalled(int shareChannel);
};
