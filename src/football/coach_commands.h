#pragma once
// What the user of a coach match may do to its course. Records hold it, or another match would follow from them.
#include "football/frame.h"

/// He has seen enough of how the teams walk on.
struct CCmdSkipEntry : ICommand {
    FIELDS_WITH_BASE(CCmdSkipEntry, ICommand)
};
