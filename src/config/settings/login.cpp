/*
 * Hands the login, script and verify settings to `SETTING_CLASSES` together.
 */
#include "config/setting_class.h"
#include "config/settings/login.h"
#include "config/settings/scripts.h"
#include "config/settings/verify.h"

SETTING_CLASSES(LoginConfig, ScriptConfig, VerifyConfig)
