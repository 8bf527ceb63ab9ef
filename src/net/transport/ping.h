#pragma once
// The quality and the kind of the phone's network.
#include <functional>
#include <string>

#include "core/tasks.h"

/// How far away a server is, for the list of servers.
struct XPing {
    /// Calls once with the milliseconds that an echo takes, or with -2 when none comes within 8 seconds. The address may
    /// have a port behind a colon, which doesn't matter.
    static void Start(const std::string& address, std::function<void(int milliseconds)> delayCall);
    static Routine crPing(std::string address, std::function<void(int)> delayCall);
};

/// Whether this network has IPv6 alone: then it gives an IPv6 address to a name that elsewhere has none. For the log, where a
/// phone reaches no server.
struct Ipv6Network {
    static inline bool isIpv6Only = false;
    static void setIpv6Only(std::string domain);       ///< finds it out in the background
};

enum class Reachability { none, carrier, local };      ///< no network, the provider's, Wi-Fi

/// A phone that comes home changes from the provider's network to the local one. Its connections are dead then, and nobody
/// tells them.
struct Wifi4GController {
    static inline Reachability CurrentState = Reachability::none;
    static inline std::function<void()> On4G2Wifi;
    static inline bool needReconnect = false;          ///< until a new connection is tried
    static void onWifiChanged(Reachability nextState);
};
