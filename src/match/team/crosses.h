/*
 * Binds the Crosses template to FullMode and inherits its constructors.
 */
#pragma once
#include "match/fields.h"
#include "match/rules/crosses.h"
#include "match/team/full_mode.h"

struct RuntimeCross : Crosses<FullMode> {
    using Crosses::Crosses;
};
