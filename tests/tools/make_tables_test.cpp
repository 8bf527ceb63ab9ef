#include "tools/tables/make_tables.h"

#include <gtest/gtest.h>

#include "config/config_reader.h"

TEST(MakeTables, ComputedTablesAreUpToDate) {
    for (const ComputedTable& table : computedTables())
        EXPECT_TRUE(ConfigReader::ReadText(table.name) == table.text())
            << table.name << " is out of date: build/release/make_tables writes it anew";
}
