#pragma once
// Brings the installed game up to date before anything else of it is loaded: which servers there are, whether the program
// itself is too old, which patch fits, and its files. While the game runs, it looks now and then whether there is more.
//
// What a patch brings lies in the update folder, where every file comes before the one of the package. A download that was
// broken off goes on at the next start, by the list "downloadlist.json" of what is still missing. The login settings there
// hold the version of that folder: without them, or with damage, it is emptied, and everything comes again.
#include <map>

#include "app/game_state.h"
#include "config/settings/login.h"
#include "core/property.h"
#include "core/routine.h"
#include "resources/update/lists.h"
#include "resources/update/login_servers.h"
#include "serialization/data_files.h"
#include "serialization/json.h"
#include "serialization/lasting_files.h"

class GameUpdateState : public GameStateActionBase {
  public:
    void onEnter(const std::any& param) override;

    /// Looks for something newer, every half hour and when `force` says so, and tells the player once there is.
    static void checkPatch(bool force);
    /// Testers' files from this address come with the next start.
    void checkGMPatch(const std::string& updateGMPacketUrl);

    /// Files of the update folder, or else of the package. A damaged one of the update folder is set aside.
    template <class T> static std::optional<T> loadLocal(const std::string& path, bool forceInPack = false) {
        std::optional<T> object;
        readWhole(path, forceInPack, [&](const std::string& text) { object = XJsonUtility::FromJson<T>(text, path); });
        return object;
    }
    static std::string loadText(const std::string& path, bool forceInPack = false);
    /// False when there is no room for it.
    template <class T> static bool writeLocal(const std::string& path, const T& object) {
        return writeLasting(ResPath::ResRoot01 + path, XJsonUtility::ToJson_Pretty(object));
    }
    void deleteLocalRes();                             ///< all that patches have brought, and what they still lack
    static std::string size2string(int64_t size);      ///< "1.5MB"
    /// A cell of "config/update.csv": "English^Retry|Chinese^...".
    static std::string parseLanguage(const std::string& value, const std::string& key);

  private:
    struct Failed {};                                  // it has been told, and ends the flow
    struct Found { std::string text, error; double time = 0; };
    struct Document;
    enum class Newer { nothing, program, patch, looking };

    void startFlow();
    Routine update_flow();
    Routine steps();
    Routine fetch(std::string url, Found& into, bool showProgress = true);
    Routine fetchOrFail(std::string address, Document document, Found& into);
    void logBeginning();                               // of an update, or of the way back
    Routine askForStorage();
    void readInstalled();
    void dropStaleFiles();
    Routine takeServers();
    Routine findPack();
    Routine insistOnNewProgram();
    Routine takePatchList();
    Routine goBack();
    Routine takeDownloadList();
    Routine askAboutSpaceAndCost();
    Routine download();
    void applyDiff();
    void insistOnRoom(bool isWritten);
    void handOver();
    Routine checkPatchNeedProc();
    Routine checkGMPatchProc(std::string base);

    static void watch(const char* phase, int code = 0, const std::string& message = {});
    static void readWhole(const std::string& path, bool forceInPack, const std::function<void(const std::string&)>& read);
    void rewriteServerInfo(const ServerList::ServerInfo&);
    const std::string& word(const std::string& key) const;
    void setContent(const std::string& key) { content.setProperty(word(key)); }
    void openTip(const std::string& key, std::function<void()> confirm);
    [[noreturn]] void fail(const std::string& text, const std::string& tip = "UPDATE_ERROR");

    XProperty<std::string> content, txtProgress;
    XProperty<float> progress;
    XProperty<bool> visible;
    std::map<std::string, std::string> localizationMap;
    bool hadUpdated = false, needInitLogin = false;    // this flow has ended, and the splash window has
    bool isExplainingStorage = false;

    // What the flow knows so far:
    std::string flowBegan;
    double updateBegan = 0;
    LoginConfig local;
    XVersion version;
    ServerList::ServerInfo server;
    std::optional<Pack> pack;
    PatchList patches;
    std::optional<XVersion> patch;
    DownloadList missing;

    static inline Newer needForceUpdate = Newer::nothing;
    static inline double lastPatchTime = 0;
    static inline std::string pack_remote_url;
};
