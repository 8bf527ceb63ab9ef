#include "config/check.h"

#include <algorithm>
#include <limits>
#include <map>
#include <set>

#include "config/cells.h"
#include "config/config_reader.h"
#include "config/settings/all.h"
#include "config/settings/check.h"
#include "config/settings/stamina.h"
#include "config/tables/files.h"
#include "config/tables/rules.h"
#include "core/format.h"
#include "serialization/compare.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace {

using Values = std::vector<int64_t>;

struct Table {
    const TableFile* file;
    std::shared_ptr<void> rows;
    std::vector<int> lines = {};                       // where each row stands in the file; empty for a packed one
    bool readable = true;

    size_t size() const { return file->rows->list->size(rows.get()); }
    std::string place(size_t row) const {
        return lines.empty() ? formatText("row {0}", row + 1) : formatText("line {0}", lines[row]);
    }
    void* row(size_t index) const { return file->rows->list->at(rows.get(), index); }
};

/// All numbers of a field: of every item of a list, and of every number in a text.
void addValues(Values& values, const FieldType& type, const void* at) {
    if (type.shape == Shape::list) {
        for (size_t i = 0; i < type.list->size(at); ++i)
            addValues(values, *type.item, type.list->at(const_cast<void*>(at), i));
    } else if (type.shape == Shape::text) {
        const std::string& text = *static_cast<const std::string*>(at);
        for (std::string_view group : splitAt(text, ';'))
            for (std::string_view part : splitAt(group, ',')) values.push_back(wholeNumber<int>(part).value_or(0));
    } else {
        values.push_back(wholeNumber(type, at));
    }
}

/// While it lives, data come from the package.
struct PackedGame {
    PackedGame() { DataFiles::useAB = true; }
    ~PackedGame() { DataFiles::useAB = false; }
};

class Checker {
  public:
    explicit Checker(DataReport& to) : report(to) {}

    void readTables() {
        for (const TableFile& file : tableFiles()) {
            Table& table = tables.emplace_back(Table{&file, file.make()});
            try {
                read(table);
            } catch (const TableError& error) {        // keys that stand twice
                fault(table, error.what());
            }
            report.tables.push_back({file.name, table.size()});
        }
    }

    /// Those of matches, as the game reads them.
    void readPackedTables() {
        for (const TableFile& file : tableFiles()) {
            if (!std::string_view(file.name).starts_with("match/")) continue;
            Table& table = tables.emplace_back(Table{&file, file.make()});
            try {
                ConfigReader::readRows(file.name, *file.rows, table.rows.get(), file.array);
                if (table.size() == 0 && !DataFiles::loadLz4Bytes(ResPath::DIR_CONFIG + std::string(file.name)))
                    fault(table, "the package has no such table");
            } catch (const TableError& error) {
                report.faults.push_back(error.what());
                file.rows->list->resize(table.rows.get(), 0);
                table.readable = false;
            }
        }
    }

    void applyRules() {
        for (const Table& table : tables)
            if (table.readable && table.size() == 0 && std::ranges::count(neededTables(), table.file->name))
                fault(table, "it has no rows, and no match can do without");
        for (const TableRule& rule : tableRules())
            for (const Table& table : tables)
                if (table.readable && nameOf(table) == rule.row) apply(rule, table);
    }

    /// Last, since rows drop their texts when they have read them.
    void initRows() {
        for (const Table& table : tables) {
            for (size_t i = 0; table.file->init && i < table.size(); ++i) {
                try {
                    table.file->init(table.row(i));
                } catch (const std::invalid_argument& error) {
                    fault(table, i, error.what());
                }
            }
        }
    }

    void comparePacked() {
        for (const Table& table : tables) {
            const std::shared_ptr<void> packed = table.file->make();
            try {
                ConfigReader::readRows(table.file->name, *table.file->rows, packed.get(), table.file->array);
            } catch (const TableError& error) {
                fault(table, error.what());
                continue;
            }
            const std::string difference = firstDifference(*table.file->rows, table.rows.get(), packed.get());
            if (!difference.empty()) fault(table, "the package says otherwise, " + difference);
        }
    }

    void readSettings(bool packed) {
        const std::vector<std::string> wrong = checkSettings();
        for (const std::string& what : wrong) fault(ResPath::ResEditor + what);
        for (const SettingClass& setting : AllSettings::list()) {
            const std::string path = SettingFiles::path(setting.name), file = ResPath::ResEditor + path;
            const Record& record = setting.record();
            const FieldType& type = *record.type;
            const auto read = [&] {
                const std::shared_ptr<void> made(record.make(), [&record](void* one) { record.destroy(one); });
                SettingFiles::read(setting.name, record, made.get());
                return made;
            };
            report.settings.push_back({setting.name, DataFiles::loadRawString(path).value_or("").size()});
            if (!packed || !wrong.empty()) continue;
            const std::shared_ptr<void> edited = read();
            const PackedGame now;
            const std::string difference = firstDifference(type, edited.get(), read().get());
            if (!difference.empty()) fault(file + ": the package says otherwise, " + difference);
        }
        if (!wrong.empty()) return;
        const auto strength = PhysicalPowerConfig::load();
        for (const auto& use : strength->useBuffs)
            if (!valuesOf("Buffer.id").contains(use.buffId))
                fault(formatText("{0}LocalSettings/PhysicalPowerConfig.json: there is no buff {1}", ResPath::ResEditor,
                                 use.buffId));
    }

  private:
    static std::string_view nameOf(const Table& table) {
        const std::string_view name = table.file->row().name;
        return name.substr(0, name.find("ConfigItem"));
    }

    // As compilers say it, so that editors find the place.
    void fault(std::string text) { report.faults.push_back(std::move(text)); }
    void fault(const Table& table, std::string_view what) { fault(formatText("{0}: {1}", pathOf(table), what)); }
    void fault(const Table& table, size_t row, std::string_view what) {
        if (table.lines.empty()) fault(table, formatText("{0}: {1}", table.place(row), what));
        else fault(formatText("{0}:{1}: {2}", pathOf(table), table.lines[row], what));
    }
    static std::string pathOf(const Table& table) {
        return formatText("{0}{1}{2}.csv", ResPath::ResEditor, ResPath::DIR_CONFIG, table.file->name);
    }

    void read(Table& table) {
        const std::string text = ConfigReader::ReadText(table.file->name);
        const auto lines = tableLines(text);
        if (lines.size() < 3) return fault(table, "there is no such file, or it has no keys");

        const std::vector<Column> columns = columnsOf(table.file->row());
        auto keys = splitAt(lines[2], '\t');
        for (const Column& column : columns)
            if (std::erase(keys, column.key) == 0) fault(table, "column " + quoted(column.key) + " is missing");
        for (std::string_view key : keys)              // "#name" and the like are notes for people
            if (!key.empty() && !key.starts_with('#')) fault(table, "nobody reads column " + quoted(key));
        const auto isComment = [](std::string_view line) { return line.starts_with('#'); };
        if (table.file->array && std::any_of(lines.begin() + 3, lines.end(), isComment))
            fault(table, "its rows are found by their place, so that it must not have comments");

        const ListOps& list = *table.file->rows->list;
        eachTableRow(text, [&](const LineData& line, RowPlace at) {
            table.lines.push_back(at.line);
            list.resize(table.rows.get(), table.lines.size());
            try {
                fillRow(columns, table.row(table.size() - 1), line, true);
            } catch (const TableError& error) {
                fault(table, table.size() - 1, error.what());
                table.readable = false;
            }
        });
    }

    // ---- rules ----

    void apply(const TableRule& rule, const Table& table) {
        fields.clear();
        for (std::string_view column : splitAt(rule.columns, ' ')) {
            fields.push_back(findField(table.file->row(), column));
            if (!fields.back()) return fault(formatText("a rule names {0}.{1}, which is no column", rule.row, column));
        }
        if (!rule.target.empty()) valuesOf(rule.target);       // also says when there is no such column
        if (table.size() == 0) return;                 // nobody has filled it yet
        switch (rule.kind) {
            case TableRule::refersTo: return refers(rule, table, false);
            case TableRule::refersToOrNone: return refers(rule, table, true);
            case TableRule::named: return isNamed(rule, table);
            case TableRule::unique: return isUnique(rule, table);
            case TableRule::notZero: return isNotZero(table);
            case TableRule::rising: return rises(table);
            case TableRule::falling: return falls(table);
            case TableRule::atMost: return isAtMost(rule, table);
            case TableRule::isPoint: return isWithin(table, 10);
            case TableRule::isPlace: return isWithin(table, int64_t(table.size()) - 1);
            case TableRule::holds: return holds(rule, table);
            case TableRule::holdsAtMost: return holds(rule, table);
            case TableRule::sideBySide: return liesSideBySide(table, 0);
            case TableRule::oneLonger: return liesSideBySide(table, 1);
            case TableRule::has: return has(rule, table, {rule.count});
            case TableRule::complete: {
                Values all;
                for (const EnumNames::Value& value : rule.names().all()) all.push_back(value.value);
                return has(rule, table, all);
            }
        }
    }

    struct Cell {
        size_t row;
        const Field& field;
        const void* at;
        Values values() const {
            Values all;
            addValues(all, *field.type, at);
            return all;
        }
    };
    template <class Visit> void eachCell(const Table& table, Visit&& visit) {
        for (size_t row = 0; row < table.size(); ++row)
            for (const Field* field : fields) visit(Cell{row, *field, field->of(table.row(row))});
    }
    void fault(const Table& table, const Cell& cell, std::string_view what) {
        fault(table, cell.row, formatText("column {0}: {1}", cell.field.name, what));
    }

    void refers(const TableRule& rule, const Table& table, bool orNone) {
        const std::set<int64_t>& known = valuesOf(rule.target);
        eachCell(table, [&](const Cell& cell) {
            Values values = cell.values();
            if (rule.count) values.resize(std::min(values.size(), size_t(rule.count)));
            for (int64_t value : values)
                if (!known.contains(value) && !(orNone && value <= 0))
                    fault(table, cell, formatText("{0} is not in {1}", value, rule.target));
        });
    }

    void isNamed(const TableRule& rule, const Table& table) {
        eachCell(table, [&](const Cell& cell) {
            if (cell.field.type->shape == Shape::text) {
                const auto& name = *static_cast<const std::string*>(cell.at);
                if (!rule.names().valueOf(name)) fault(table, cell, quoted(name) + " is not one of the names");
                return;
            }
            for (int64_t value : cell.values())
                if (rule.names().nameOf(value).empty()) fault(table, cell, formatText("{0} has no name", value));
        });
    }

    void isUnique(const TableRule& rule, const Table& table) {
        std::map<std::string, size_t> rowOf;
        for (size_t row = 0; row < table.size(); ++row) {
            std::string key;
            for (const Field* field : fields) key += toJson(*field->type, field->of(table.row(row))) + " ";
            const auto [first, isNew] = rowOf.try_emplace(key, row);
            const std::string_view what = "column {0}: the same as in {1}";
            if (!isNew) fault(table, row, formatText(what, rule.columns, table.place(first->second)));
        }
    }

    void isNotZero(const Table& table) {
        eachCell(table, [&](const Cell& cell) {
            for (int64_t value : cell.values()) if (value == 0) fault(table, cell, "must not be 0");
        });
    }

    /// Lists rise from entry to entry, plain columns from row to row.
    void rises(const Table& table) {
        int64_t before = std::numeric_limits<int64_t>::min();
        eachCell(table, [&](const Cell& cell) {
            if (cell.field.type->shape == Shape::list) before = std::numeric_limits<int64_t>::min();
            for (int64_t value : cell.values()) {
                if (value < before) fault(table, cell, "the values do not rise");
                before = value;
            }
        });
    }

    void falls(const Table& table) {
        eachCell(table, [&](const Cell& cell) {
            const Values values = cell.values();
            const auto isHigher = [](int64_t before, int64_t after) { return after >= before; };
            if (std::ranges::adjacent_find(values, isHigher) == values.end()) return;
            fault(table, cell, "the values do not fall");
        });
    }

    void isAtMost(const TableRule& rule, const Table& table) {
        eachCell(table, [&](const Cell& cell) {
            const FieldType& type = cell.field.type->shape == Shape::list ? *cell.field.type->item : *cell.field.type;
            const int64_t one = &type == &typeOf<XNumber> ? XNumber::FRACTION_RANGE : 1;
            for (int64_t value : cell.values())
                if (value > rule.count * one) fault(table, cell, formatText("a value above {0}", rule.count));
        });
    }

    void isWithin(const Table& table, int64_t last) {
        eachCell(table, [&](const Cell& cell) {
            for (int64_t value : cell.values())
                if (value < 0 || value > last)
                    fault(table, cell, formatText("{0} is not within 0 to {1}", value, last));
        });
    }

    void holds(const TableRule& rule, const Table& table) {
        eachCell(table, [&](const Cell& cell) {
            const FieldType& type = *cell.field.type;
            const bool many = type.list->fixed;        // numbered columns, with a list in each
            for (size_t i = 0; i < (many ? type.list->size(cell.at) : 1); ++i) {
                const void* list = many ? type.list->at(const_cast<void*>(cell.at), i) : cell.at;
                const size_t count = (many ? type.item : &type)->list->size(list);
                if (rule.kind == TableRule::holds ? count < size_t(rule.count) : count > size_t(rule.count))
                    fault(table, cell, formatText(rule.kind == TableRule::holds ? "{0} entries, where {1} are needed"
                                                                                : "{0} entries, where {1} are allowed",
                                                  count, rule.count));
            }
        });
    }

    void liesSideBySide(const Table& table, size_t more) {
        for (size_t row = 0; row < table.size(); ++row) {
            const void* at = table.row(row);
            const auto lengthOf = [&](const Field* field) { return field->type->list->size(field->of(at)); };
            for (const Field* field : fields)
                if (field != fields[0] && lengthOf(field) != lengthOf(fields[0]) + more)
                    fault(table, row, formatText(more ? "column {0}: not one entry longer than {1}"
                                                      : "column {0}: not as long as {1}",
                                                 field->name, fields[0]->name));
        }
    }

    void has(const TableRule& rule, const Table& table, Values wanted) {
        eachCell(table, [&](const Cell& cell) { for (int64_t value : cell.values()) std::erase(wanted, value); });
        for (int64_t value : wanted) fault(table, formatText("no row has {0} {1}", rule.columns, value));
    }

    /// All values of a column, in all files of its class.
    const std::set<int64_t>& valuesOf(std::string_view target) {
        const auto [entry, isNew] = known.try_emplace(std::string(target));
        if (!isNew) return entry->second;
        const size_t point = target.find('.');
        const Field* field = nullptr;
        for (const Table& table : tables) {
            if (nameOf(table) != target.substr(0, point)) continue;
            field = findField(table.file->row(), target.substr(point + 1));
            Values values;
            for (size_t row = 0; field && row < table.size(); ++row)
                addValues(values, *field->type, field->of(table.row(row)));
            entry->second.insert(values.begin(), values.end());
        }
        if (!field) fault(formatText("a rule names {0}, which is no column", target));
        return entry->second;
    }

    DataReport& report;
    std::vector<Table> tables;
    std::map<std::string, std::set<int64_t>> known;
    std::vector<const Field*> fields;                  // that the present rule is about
};

DataReport check(bool packed) {
    DataReport report;
    Checker checker(report);
    checker.readTables();
    checker.applyRules();
    checker.readSettings(packed);
    if (packed) {
        const PackedGame now;
        checker.comparePacked();
    }
    checker.initRows();
    return report;
}

}  // namespace

DataReport checkData() { return check(false); }

std::vector<std::string> checkPackedTables() {
    if (!DataFiles::useAB) return {};
    DataReport report;
    Checker checker(report);
    checker.readPackedTables();
    checker.applyRules();
    checker.initRows();
    return std::move(report.faults);
}

DataReport checkDataAndPackage(const std::string& package) {
    DataFiles::init(false, "", package);
    return check(true);
}
