#pragma once

/// What the game itself offers to scripts: its tables, the cards of sample footballers, and the fields of scene objects.
void offerGameToScripts();
void offerRootToScripts();
/// And the many small things that the lobby needs of the program.
void offerHelpersToScripts();
void offerLobbyToScripts();
void offerLooksToScripts();
