#include "modules/settings.h"

#include "config/settings/all.h"

void LocalSettingModule::OnGameStart() { AllSettings::start(); }
