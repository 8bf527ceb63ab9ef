#pragma once

/// Offers the phone's services and the reports to the lobby's scripts: SdkManager, ClientLogger, Metrix and their like.
void offerServicesToScripts();
