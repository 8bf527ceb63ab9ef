#pragma once
// Gamepads, as players know them. One maker's are read through a service of the phone while it has one connected; all
// others as keys and axes of the engine, by a map that the user may change in the lobby.
#include "engine/input.h"
#include "serialization/fields.h"

ENUM(InputButton, None, A, B, X, Y, L1, L2, R1, R2, ThumbL, ThumbR, Select, Start, Menu)
ENUM(InputAxis, Horizontal = 1, Vertical, Right_Horizontal, Right_Vertical, Cross_Horizontal, Cross_Vertical)

namespace JoystickManager {

/// Reads the user's map anew, from the script "JoystickService". Without one it is that of most gamepads.
void InitKeyMap();
/// "JoystickButton3" or a key's name for each button, an axis of the engine for each stick. Throws JsonError.
void useKeyMap(std::string_view json);

float GetAxis(InputAxis axis);                         ///< -1 to 1
bool GetButton(InputButton button);
bool HasJoystick();
void Vibrate();
void OnDetory();                                       ///< the program ends
void OnQuit();

}  // namespace JoystickManager

/// The maker's service. Before `Init` nothing is connected.
namespace GameSir {

void Init();
bool IsConnected();
bool IsHIDConnected();
bool IsSPPConnected();
bool IsGCMConnected();
void ScanAndConnectGamePad();
void DisconnectGamePad();
void AutoConnectToSPP();
void DisConnectSpp();
void AutoConnectToHID();
void DisConnectHID();
void SetScanTime(float seconds);
void Vibrate(int left, int right, int time);

}  // namespace GameSir
