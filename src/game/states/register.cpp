#include "game/states/register.h"

#include "football/register.h"

void registerAllRecords() {
    registerFootballRecords();
}
