/*
 * Gives `MatchPointer` its plain functions: an overload of `matchNumber` picks the number for a
 * pointer, which then goes out as 64 bits or as JSON.
 */
#include "match/fields.h"

#include "config/tables/celebration.h"
#include "config/tables/contact.h"
#include "config/tables/free_move.h"
#include "football/match_info.h"
#include "serialization/binary.h"
#include "serialization/json.h"

void writeMatchNumber(Writer& out, int64_t number) { out.number<int64_t>(number); }
void matchNumberToJson(Json& json, int64_t number) { json = Json(number); }

int64_t matchNumber(const MatchPlayerInfo* info) { return info ? info->uniqID : 0; }
int64_t matchNumber(const Area3DDataConfigItem* row) { return row ? row->id : 0; }
int64_t matchNumber(const FreeMovesDataConfigItem* row) { return row ? row->id : 0; }
// Known by `hash`, not `id`; 0 is kept for null.
int64_t matchNumber(const FoulShowActionDataConfigItem* row) { return row ? row->hash : 0; }
