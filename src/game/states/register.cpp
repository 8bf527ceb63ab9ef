#include "game/states/register.h"

#include "config/tables/files.h"
#include "football/register.h"

void registerAllRecords() {
    registerFootballRecords();
    registerTables();
}
