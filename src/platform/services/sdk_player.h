#pragma once
// What the service for accounts and payments hears of the player.
#include <string>

#include "net/transport/ping.h"

enum class UserStage { createRole, enterServer, levelUp, leaveServer };
/// At these moments. A guest has no account there to which it could belong.
void uploadUserInfo(UserStage stage);
inline std::string selectedServerName;                 ///< as the player has chosen it

/// Asks the billing service which products Huawei's shop abroad has, for the script "ChargeService".
void requestProductsHuaweiOversea();

/// Begins the reports of errors, unless the settings have switched them off.
void startQuillet(const std::string& engineVersion, const std::string& resVersion);

/// How this device reaches the others. A phone knows it; elsewhere a network of an unknown kind may be the provider's.
Reachability reachability();

/// 0 when the user has given this right to the game.
int checkPermission(const std::string& permission);
/// Where he can give it himself.
void openPermissionManager();
/// Asks the user for a right that he has not given. The answer comes as "OnRequestPermissionsResult".
void checkAndRequestPermission(const std::string& permission);
