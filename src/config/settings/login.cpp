#include "config/setting_class.h"
#include "config/settings/login.h"

SETTING_CLASSES(LoginConfig)
