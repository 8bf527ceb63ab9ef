#include "app/console/addresses.h"

#include "config/setting_class.h"

SETTING_CLASSES(ConsoleAddresses)
