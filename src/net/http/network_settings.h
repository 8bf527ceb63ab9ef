#pragma once
#include <string>

#include "serialization/fields.h"

/// What the makers of the servers hand out, from "network.json". The game plays alone without it.
struct NetworkSettings {
    std::string mainKey;                               ///< six letters that mix the messages to the game server
    std::string httpDns;                               ///< the service that resolves names: "https://.../v2/?domain={0}"
    std::string httpDnsProject, httpDnsToken;
    std::string domesticDomain, overseasDomain;        ///< editions for abroad use the second in place of the first
    FIELDS(NetworkSettings, mainKey, httpDns, httpDnsProject, httpDnsToken, domesticDomain, overseasDomain)

    static const NetworkSettings& get();               ///< read at first use
};
