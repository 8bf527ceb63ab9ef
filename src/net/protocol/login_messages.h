#pragma once
// With the server that lets players in: who somebody is, the zones he may play in, and where their game server stands.
#include "net/protocol/player_records.h"

namespace msg_struct {

/// Where the game server of a zone stands.
struct c2l_gate_addr : Message {
    std::string account;
    int ZoneID = 0;
    std::optional<common::Version> ClientVersion;
    MESSAGE(c2l_gate_addr, account, ZoneID, ClientVersion)
};

struct l2c_gate_addr : Message {
    int ret = 0;
    std::string errTips, ip;
    int64_t AccountID = 0;
    int hostID = 0;
    std::string updateGMPacketUrl;
    MESSAGE(l2c_gate_addr, ret, errTips, ip, (AccountID, .number = 5), (hostID, .number = 7), updateGMPacketUrl)
};

/// Lets the phone's account in, which the platform has checked before.
struct c2lLoginValtori : Message {
    std::string jsonAuth;                              ///< what the platform says about the account
    std::string platform, os_name, os_ver, mac_addr, app_ver, sdk_ver, network, udid, app_channel, account_id;
    std::string ReconnectData;                         ///< from an earlier answer: spares a second check
    std::string country_code;
    int64_t AID = 0;
    std::string device_model;
    int ZoneID = 0;
    std::string imei, location;
    MESSAGE(c2lLoginValtori,
        jsonAuth, platform, os_name, os_ver, mac_addr, app_ver, sdk_ver, network, udid, app_channel, account_id,
        ReconnectData, country_code, AID, (device_model, .number = 25), ZoneID, imei, location)
};

struct l2cLoginValtori : Message {
    int ret = 0;
    std::string authReturn, errTips, ip;
    int64_t AccountID = 0;
    int loginType = 0, hostID = 0;
    std::string updateGMPacketUrl;
    std::optional<banInfo> ban;
    std::string ReconnectData, AasReason;
    bool NeedRoleEnter = false;
    MESSAGE(l2cLoginValtori,
        ret, authReturn, errTips, ip, AccountID, (loginType, .number = 7), hostID, updateGMPacketUrl, ban,
        ReconnectData, AasReason, NeedRoleEnter)
};

/// The zones, and which role the player has in each.
struct c2lGetZonesInfo : Message {
    std::string jsonAuth, platform, ReconnectData;
    int64_t aid = 0;
    bool withoutZonesInfo = false;
    std::string udid;
    MESSAGE(c2lGetZonesInfo, jsonAuth, platform, ReconnectData, aid, withoutZonesInfo, udid)
};

struct c2lGetZonesInfoTest : Message {
    std::string account;
    MESSAGE(c2lGetZonesInfoTest, account)
};

struct l2cGetZonesInfo : Message {
    struct role_info : Message {
        int64_t player_id = 0;
        std::string nick_name;
        std::optional<common::TeamEmblem> Emblem;
        int avatarBoxID = 1, level = 0;
        int64_t last_offline_time = 0;
        int dan = 0;
        std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
        role_info() {}
        MESSAGE_PART(role_info,
            player_id, nick_name, Emblem, avatarBoxID, level, last_offline_time, dan, RoleTitleIDData)
    };
    struct zone_brief_info : Message {
        int zone_id = 0;
        std::string zone_name, zone_state;
        bool zone_recommend = false;
        int64_t zone_enable_time = 0;
        bool has_role = false;
        int64_t latest_offline_time = 0;
        std::optional<role_info> role;
        MESSAGE_PART(zone_brief_info,
            zone_id, zone_name, zone_state, zone_recommend, zone_enable_time, has_role, latest_offline_time, role)
    };

    int ret = 0;
    std::vector<zone_brief_info> zones;
    int64_t server_time = 0;
    int server_time_zone = 0;
    std::string ReconnectData;
    int64_t aid = 0;
    std::string authReturn;
    MESSAGE(l2cGetZonesInfo, ret, zones, server_time, server_time_zone, ReconnectData, aid, authReturn)
};

}  // namespace msg_struct
