#include "modules/gestures.h"

#include "config/config_reader.h"

void GestureDataModule::OnGameStart() { mGestureCfgs = ConfigReader::ReadCSV<GestureConfigItem>("match/Gesture"); }
