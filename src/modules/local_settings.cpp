#include "modules/local_settings.h"

#include "config/settings/all.h"

void LocalSettingModule::OnGameStart() { AllSettings::start(); }
