#pragma once
// What the device remembers from run to run, outside the data that patches replace. A change lasts once `save` was
// called. Main thread only.
#include <map>

#include "core/log.h"
#include "core/singleton.h"
#include "football/game_type.h"
#include "serialization/json.h"

/// A match against the computer that the player left early.
struct ExitBattleData {
    int64_t roomId = 0;
    GameType gameType = GameType::None;
    FIELDS(ExitBattleData, roomId, gameType)
};

struct XPlayerPrefs {
    std::string Account, Password;                     ///< always empty
    std::string Ipaddr;                                ///< the login server that a developer typed in
    int Audio = 1;                                     ///< 1 is full volume, 0 is silent
    bool enableBGM = true;
    bool canPassOpenning = false;                      ///< the opening video may be skipped
    bool showPermissionAsk = true;
    std::optional<ExitBattleData> exitBattleData;
    FIELDS(XPlayerPrefs, Account, Password, Ipaddr, Audio, enableBGM, canPassOpenning, showPermissionAsk,
        exitBattleData)

    /// Read at first use. A file that cannot be read is logged and set aside, and the defaults serve.
    static XPlayerPrefs& Singleton();
    static std::string FilePath();
    bool save() const;

    /// A small record of an account, one of each class. Saved at once.
    template <class T> bool SaveAccountData(int64_t accountId, const T& t) {
        return saveRecord(accountId, typeName<T>(), XJsonUtility::ToJson(t));
    }
    /// Nothing for what was never saved, or, with a line in the log, what this version cannot read.
    template <class T> std::optional<T> GetAccountData(int64_t accountId) const {
        std::optional<T> record;
        if (const std::string* data = findRecord(accountId, typeName<T>()))
            runGuarded(typeName<T>(), [&] { record = XJsonUtility::FromJson<T>(*data); });
        return record;
    }

    static XPlayerPrefs load();

  private:
    struct AccountData { std::string typeName, data; };    ///< the class as "Outer+Inner", and its JSON
    const std::string* findRecord(int64_t accountId, std::string_view type) const;
    bool saveRecord(int64_t accountId, std::string_view type, std::string data);

    std::map<int64_t, std::vector<AccountData>> accountDatas;
};

/// One object of each class, in a file of its own.
struct XPrefsTool {
    template <class T> static bool save(const T& t) { return write(T::fieldListName, XJsonUtility::ToJson_Pretty(t)); }
    template <class T> static std::optional<T> load() {
        const std::optional<std::string> text = read(T::fieldListName);
        return text ? std::optional(XJsonUtility::FromJson<T>(*text, T::fieldListName)) : std::nullopt;
    }

  private:
    static bool write(std::string_view name, const std::string& json);
    static std::optional<std::string> read(std::string_view name);
};
