#include "match/fields.h"

#include "serialization/binary.h"
#include "serialization/json.h"

void writeMatchNumber(Writer& out, int64_t number) { out.number<int64_t>(number); }
void matchNumberToJson(Json& json, int64_t number) { json = Json(number); }
