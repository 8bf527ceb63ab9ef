#pragma once
// Configuration tables as people write them: texts with tabs between the cells.
//
//     line 0   titles for people                 line 2   the keys by which the game asks for columns
//     line 1   types for people                  line 3+  a row each; those that begin with "#" are comments
//
// A row class is a plain record with a field list: a field reads the column of its name, or of the `column` in its
// notes. Empty cells, unknown keys and short rows give empty values. Whole numbers and flags that cannot be read are
// 0 and false, without a word; a bad fixed-point number, vector or list fails the whole table (TableError), since such
// a table was written by mistake and not by design.
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "football/formation.h"
#include "serialization/values.h"

/// Says which file, line and column is wrong.
struct TableError : std::runtime_error { using std::runtime_error::runtime_error; };

/// One row of a text table. All lines of a table share the map from key to column.
class LineData {
  public:
    using Titles = std::map<std::string, int, std::less<>>;

    LineData() = default;
    /// As many cells as there are keys: missing ones are empty, further ones are dropped.
    LineData(std::shared_ptr<const Titles> titles, std::string_view line, char split);
    LineData(std::shared_ptr<const Titles> titles, char split) : LineData(std::move(titles), {}, split) {}
    /// Points a reusable line at a row; the cells are exactly those of the text.
    void setData(std::shared_ptr<const Titles> titles, std::string_view line, char split);

    int Length() const { return static_cast<int>(contents.size()); }
    const std::string& getContent(int index) const;
    const std::string& GetString(std::string_view key) const;
    const std::string& operator[](std::string_view key) const { return GetString(key); }
    /// An unknown key changes nothing, with a warning.
    void set(std::string_view key, std::string value);
    template <class T> void set(std::string_view key, const T& value);

    int GetInt(std::string_view key) const;
    int64_t GetLong(std::string_view key) const;
    uint16_t GetUshort(std::string_view key) const;
    bool GetBool(std::string_view key) const;
    XNumber GetFloat(std::string_view key) const;
    XVector2 GetVec2(std::string_view key) const;
    XVector3 GetVec3(std::string_view key) const;
    XVector4 GetVec4(std::string_view key) const;
    std::vector<std::string> GetString_list(std::string_view key) const;
    std::vector<int> GetInt_list(std::string_view key) const;
    std::vector<XNumber> GetFloat_list(std::string_view key) const;
    std::vector<XVector2> GetVec2List(std::string_view key) const;
    std::vector<XVector3> GetVec3List(std::string_view key) const;
    /// [1,2,3] or 1_2_3. Nothing for an empty cell; entries that are no number are 0, with a warning.
    std::optional<std::vector<int>> GetIntArray(std::string_view key) const;
    colour GetColor(std::string_view key) const;
    FormationPosition GetPositionType(std::string_view key) const;         ///< by its abbreviation, else `None`

    std::string ToString() const;                      ///< "<cell>,<cell>,"
    std::string Serialize() const;                     ///< the text that reads back as this row

  private:
    friend class TableData;
    std::shared_ptr<const Titles> titles;
    std::vector<std::string> contents;
    char split = '\t';
};

/// A text table in memory, to be edited and written back by developer tools. Comments are rows here, and empty keys
/// count as columns.
class TableData {
  public:
    TableData() = default;
    /// Throws TableError when a key stands twice.
    TableData(std::string_view text, char split = '\t');

    std::vector<std::string> head_lines;
    int Length() const { return static_cast<int>(data.size()); }
    LineData* GetLine(int index);                      ///< null past the end
    LineData* Find(const std::function<bool(const LineData&)>& predicate);
    LineData& AddNewLine();
    void Remove(const LineData* line);
    void Sort(const std::function<int(const LineData& left, const LineData& right)>& compare);
    std::string ToString() const;
    std::string Serialize() const;

  private:
    std::shared_ptr<const LineData::Titles> titles;
    std::vector<std::unique_ptr<LineData>> data;
    char split = '\t';
};

/// What one column fills: a field, or one item of an array, which stands for numbered columns.
struct Column {
    const Field* field;
    const FieldType* type;
    uint32_t offset;
    std::string key;
    void* of(void* row) const { return static_cast<char*>(row) + offset; }
    const void* of(const void* row) const { return static_cast<const char*>(row) + offset; }
};
std::vector<Column> columnsOf(const Record& record);

/// Fills a row from a line. A strict reader refuses whole numbers and flags that cannot be read, too.
void fillRow(std::span<const Column> columns, void* row, const LineData& line, bool strict = false);

/// Lines of a text, without the empty ones.
std::vector<std::string_view> tableLines(std::string_view text);
struct RowPlace {
    int number;                                        ///< from 0, counting comments; the place of a row in an array
    int line;                                          ///< in the file, as editors count
};
/// Calls `row` with each row that is no comment.
void eachTableRow(std::string_view text, const std::function<void(const LineData&, RowPlace)>& row);

/// The rows of a text table, into a list that is described by its type. `array` keeps an empty row in the place of a
/// comment, so that a row's place is its number.
void parseTable(std::string_view text, std::string_view table, const FieldType& rows, void* list, bool array);
template <class Row> std::vector<Row> parseTable(std::string_view text, std::string_view table, bool array = false) {
    std::vector<Row> rows;
    parseTable(text, table, typeOf<std::vector<Row>>, &rows, array);
    return rows;
}

/// The text that reads back as these rows, with its head. Numbers lose what three decimals cannot say.
std::string tableText(const FieldType& rows, const void* list);
template <class Row> std::string tableText(const std::vector<Row>& rows) {
    return tableText(typeOf<std::vector<Row>>, &rows);
}

template <class T> void LineData::set(std::string_view key, const T& value) {
    if constexpr (std::is_arithmetic_v<T>) set(key, std::to_string(value));
    else if constexpr (requires { value.ToString(); }) set(key, value.ToString());
    else set(key, std::string(value));
}
