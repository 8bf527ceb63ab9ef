#include "core/clock.h"
#include "core/crc.h"
#include "core/event.h"
#include "core/format.h"
#include "core/log.h"
#include "core/ordered_map.h"
#include "core/routine.h"

TEST(Format, FillsPlaceholdersAndNeverReadsAnInsertedTextAsFormat) {
    const std::string name = "{1}";
    const struct { std::string made, expected; } cases[] = {
        {formatText("{0}:{1} {0}", name, 2), "{1}:2 {1}"},
        {formatText("{0:D2}'{1:D2}\"", 7, 5), "07'05\""},
        {formatText("{0:D3}|{1:X}|{2:X8}", -7, 0xFF00AAu, -1), "-007|FF00AA|FFFFFFFF"},
        {formatText("{0:F3}|{1:f1}|{2:0.#}|{3:0.#}", 1.5, -0.04, 2.04f, 2.25f), "1.500|0.0|2|2.2"},
        {formatText("{0}|{1}|{2}", 0.1 + 0.2, 16777216.f, true), "0.3|1.677722e+07|True"},
        {formatText("{{0}} {0", 1), "{0} {0"},
        {formatText("{0} {3} {x} {0:Q}", 1), "1 {3} {x} {0:Q}"},
        {formatText("{\"a\":{0}}", 1), "{\"a\":1}"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
}
