#pragma once

/// Offers the phone's services and the reports to the lobby's scripts: SdkManager, ClientLogger, Metrix, Lumeno and their like.
void offerServicesToScripts();
/// `SdkManager.GAMEID` and its like, once the scripts run.
void tellScriptsTheirAddresses();
