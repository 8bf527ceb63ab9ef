/*
 * Turns the text of a table into typed fields and back again. Reading cuts the text into lines,
 * maps the keys of the third line to column numbers, splits each row into the cells of a LineData,
 * and has setValue convert a cell by the shape of its field. Row records are filled through a list
 * of columns worked out from their field list, while single cells can be asked for by key and
 * whole tables edited as text. Writing goes the opposite way through cellText, which has to use
 * the same separators and escapes as setValue and setData. Errors start as invalid_argument in the
 * conversion and gain the column, then the table and line, on their way out.
 */
#include "config/table.h"

#include <algorithm>
#include <cstring>

#include "config/cells.h"
#include "core/colour_text.h"
#include "core/log.h"
#include "serialization/json.h"

namespace {

// Goes on behind the inserted text, so a replacement is not searched again. `from` must not be
// empty: it would be found at every position and the loop would not end.
void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

// Setting bit 32 turns an ASCII capital into its small letter, so "TRUE" and "True" both equal
// "true". `word` itself must be in small letters.
bool isWord(std::string_view text, std::string_view word) {
    return std::ranges::equal(text, word, [](char a, char b) { return (a | 32) == b; });
}
bool flag(std::string_view text) { return text == "1" || isWord(text, "true"); }
// Not the opposite of flag: "2" is neither, which is how a strict reader tells a bad flag from a
// plain no.
bool isNo(std::string_view text) { return text.empty() || text == "0" || isWord(text, "false"); }

/// Lists of whole numbers pass over empty entries; all others keep them, and cannot read them.
std::vector<std::string_view> entries(std::string_view text, char split, bool keepEmpty) {
    if (text.empty()) return {};
    std::vector<std::string_view> parts = splitAt(text, split);
    // "1,,2" becomes two entries for whole numbers but stays three for other items.
    if (!keepEmpty) std::erase_if(parts, [](std::string_view part) { return part.empty(); });
    return parts;
}

// Handed out by reference when there is no cell, so it has to outlive the call.
const std::string nothing;

// `countEmpty` decides whether an empty key uses up a number: in the keys id, empty, name the last
// is column 2 when it does and 1 when it does not. When empty keys count they are entered like
// others, so two of them are a repeated key.
LineData::Titles numbered(std::string_view keys, char split, bool countEmpty) {
    LineData::Titles titles;
    int column = 0;
    for (std::string_view key : splitAt(keys, split)) {
        if (key.empty() && !countEmpty) continue;
        if (!titles.emplace(key, column++).second) throw TableError("the key \"" + std::string(key) + "\" stands twice");
    }
    return titles;
}

// ---- cells into fields ----

void setWhole(const FieldType& type, void* at, int64_t value) { std::memcpy(at, &value, type.width); }

struct Reading {
    bool byName = false;
    bool strict = false;                               // whole numbers and flags that cannot be read are errors too
    bool inList = false;
};

// An empty cell is 0 even for a strict reader; other unreadable text is 0 or, when strict, an
// error.
template <class T> T wholeCell(std::string_view text, Reading how) {
    const auto value = wholeNumber<T>(text);
    if (!value && !text.empty() && how.strict) throw noWholeNumber(text);
    return value.value_or(0);
}

/// One cell, or one entry of a list.
void setValue(const FieldType& type, void* at, std::string_view text, Reading how) {
    switch (type.shape) {
        case Shape::text: *static_cast<std::string*>(at) = text; break;
        case Shape::boolean:
            *static_cast<bool*>(at) = flag(text);
            if (how.strict && !flag(text) && !isNo(text))
                throw std::invalid_argument(quoted(text) + " is neither yes nor no");
            break;
        case Shape::integer:
            // Entries of a list go through listedNumber whatever their width, and `strict` has no
            // say here.
            if (how.inList) setWhole(type, at, listedNumber(text));
            else if (type.width == 8) setWhole(type, at, wholeCell<int64_t>(text, how));
            else if (type.width == 2 && !type.isSigned) setWhole(type, at, wholeCell<uint16_t>(text, how));
            else setWhole(type, at, wholeCell<int>(text, how));
            break;
        case Shape::real: {
            double value = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
            // The whole cell must be used up, so "1.5x" fails although from_chars reads 1.5 from
            // it. An empty cell is let through as 0, since from_chars reports an error for it.
            if (!text.empty() && (error != std::errc() || end != text.data() + text.size()))
                throw std::invalid_argument(quoted(text) + " is no number");
            if (type.width == 4) *static_cast<float*>(at) = static_cast<float>(value);
            else *static_cast<double*>(at) = value;
            break;
        }
        case Shape::enumeration: {
            // A number is tried first, even where names are expected, and is taken without
            // checking that a name exists for it. This lets cellText write a value without a name
            // as its number.
            auto value = wholeNumber<int>(text);
            if (how.byName && !value) {
                const auto named = type.names().valueOf(text);
                if (!named) throw std::invalid_argument(quoted(text) + " is not one of the names");
                value = static_cast<int>(*named);
            }
            setWhole(type, at, value ? *value : wholeCell<int>(text, how));
            break;
        }
        case Shape::raws:
            // An empty cell clears the field, but an empty entry in a list goes on to the parser.
            if (text.empty() && !how.inList) std::memset(at, 0, type.size);
            else if (type.name == std::string_view("colour")) *static_cast<colour*>(at) = ColorExtension::ParseColor(text);
            else if (type.parts == 1) *static_cast<XNumber*>(at) = XNumber::Parse(text);
            else if (type.parts == 2) *static_cast<XVector2*>(at) = XVector2::Parse(text);
            else if (type.parts == 3) *static_cast<XVector3*>(at) = XVector3::Parse(text);
            else *static_cast<XVector4*>(at) = XVector4::Parse(text);
            break;
        case Shape::list: {
            const FieldType& item = *type.item;
            // Vectors use commas between their own parts, so a list of them is split at
            // semicolons: "1,2;3,4" is two XVector2.
            const bool vectors = item.shape == Shape::raws && item.parts > 1;
            const auto parts = entries(text, vectors ? ';' : ',', item.shape != Shape::integer);
            // The items must exist before setValue writes into them by address.
            type.list->resize(at, parts.size());
            // `how` is a copy, so this mark reaches the entries of this list but not the caller.
            how.inList = true;
            for (size_t i = 0; i < parts.size(); ++i) setValue(item, type.list->at(at, i), parts[i], how);
            break;
        }
        // A plain logic_error slips past the handler in fill, which catches invalid_argument: an
        // unfit row class is an error of the program, not of the table.
        default: throw std::logic_error("a table column cannot hold this kind of field");
    }
}

}  // namespace

// ---- lines ----

LineData::LineData(std::shared_ptr<const Titles> keys, std::string_view line, char by) {
    setData(std::move(keys), line, by);
    // `keys` has been moved away, so the member is asked instead; it must not be null here.
    contents.resize(titles->size());
}

void LineData::setData(std::shared_ptr<const Titles> keys, std::string_view line, char by) {
    titles = std::move(keys);
    split = by;
    // Lives outside the block because `line`, and with it the cells, may point into it until they
    // are copied below.
    std::string text;
    if (line.find("\\n") != line.npos) {
        text = line;
        replaceAll(text, "\\n", "\n");
        line = text;
    }
    const std::vector<std::string_view> cells = splitAt(line, split);
    contents.resize(cells.size());                     // those of the row before keep their memory
    std::ranges::copy(cells, contents.begin());
}

const std::string& LineData::getContent(int index) const {
    // A column of -1 is an accepted input: parseTable passes it for keys that the table does not
    // have.
    return index >= 0 && index < Length() ? contents[static_cast<size_t>(index)] : nothing;
}

// Missing titles, an unknown key and a row that is too short all give the same empty text, so
// callers cannot tell them from an empty cell.
const std::string& LineData::GetString(std::string_view key) const {
    if (!titles) return nothing;
    const auto found = titles->find(key);
    return found == titles->end() ? nothing : getContent(found->second);
}

void LineData::set(std::string_view key, std::string value) {
    const auto found = titles ? titles->find(key) : Titles::const_iterator();
    if (!titles || found == titles->end()) XLogger::LogWarning("not found key:" + std::string(key));
    else if (found->second >= Length()) XLogger::LogWarning("contents not long enough");
    else contents[static_cast<size_t>(found->second)] = std::move(value);
}

namespace {
template <class T> T valueOfCell(const std::string& cell) {
    T value{};
    // The empty Reading means neither strict nor by name, so unreadable whole numbers become 0
    // here.
    setValue(typeOf<T>, &value, cell, {});
    return value;
}
}  // namespace

int LineData::GetInt(std::string_view key) const { return valueOfCell<int>(GetString(key)); }
int64_t LineData::GetLong(std::string_view key) const { return valueOfCell<int64_t>(GetString(key)); }
uint16_t LineData::GetUshort(std::string_view key) const { return valueOfCell<uint16_t>(GetString(key)); }
bool LineData::GetBool(std::string_view key) const { return flag(GetString(key)); }
XNumber LineData::GetFloat(std::string_view key) const { return valueOfCell<XNumber>(GetString(key)); }
XVector2 LineData::GetVec2(std::string_view key) const { return valueOfCell<XVector2>(GetString(key)); }
XVector3 LineData::GetVec3(std::string_view key) const { return valueOfCell<XVector3>(GetString(key)); }
XVector4 LineData::GetVec4(std::string_view key) const { return valueOfCell<XVector4>(GetString(key)); }
std::vector<std::string> LineData::GetString_list(std::string_view key) const { return valueOfCell<std::vector<std::string>>(GetString(key)); }
std::vector<int> LineData::GetInt_list(std::string_view key) const { return valueOfCell<std::vector<int>>(GetString(key)); }
std::vector<XNumber> LineData::GetFloat_list(std::string_view key) const { return valueOfCell<std::vector<XNumber>>(GetString(key)); }
std::vector<XVector2> LineData::GetVec2List(std::string_view key) const { return valueOfCell<std::vector<XVector2>>(GetString(key)); }
std::vector<XVector3> LineData::GetVec3List(std::string_view key) const { return valueOfCell<std::vector<XVector3>>(GetString(key)); }
// Bypasses setValue, so an empty cell is left to ParseColor instead of being cleared to zeros.
colour LineData::GetColor(std::string_view key) const { return ColorExtension::ParseColor(GetString(key)); }

std::optional<std::vector<int>> LineData::GetIntArray(std::string_view key) const {
    std::string cell = GetString(key);
    if (cell.empty()) return {};
    const bool brackets = cell.starts_with('[');
    if (brackets) std::erase_if(cell, [](char c) { return c == '[' || c == ']'; });
    std::vector<int> numbers;
    // "[]" ends up here and gives an empty list, whereas an empty cell gave no list at all.
    if (cell.empty()) return numbers;
    // Empty entries are kept, unlike in GetInt_list: "[1,,2]" gives 1, 0, 2.
    for (std::string_view entry : splitAt(cell, brackets ? ',' : '_')) {
        const auto value = wholeNumber<int>(entry);
        if (!value) XLogger::LogWarning("can not cast to int:" + std::string(entry));
        numbers.push_back(value.value_or(0));
    }
    return numbers;
}

FormationPosition LineData::GetPositionType(std::string_view key) const {
    const auto position = valueOf<FormationPosition>(GetString(key));
    // Max and whatever lies above it count as no position, too.
    return position && *position < FormationPosition::Max ? *position : FormationPosition::None;
}

std::string LineData::ToString() const {
    std::string text;
    for (const std::string& cell : contents) text += "<" + cell + ">,";
    return text;
}

std::string LineData::Serialize() const {
    std::string text;
    for (const std::string& cell : contents) {
        // Compares addresses, not texts, since a later cell may hold the same text as the first.
        if (&cell != &contents.front()) text += split;
        text += cell;
    }
    replaceAll(text, "\n", "\\n");
    return text;
}

// ---- tables ----

TableData::TableData(std::string_view text, char by) : titles(std::make_shared<LineData::Titles>()), split(by) {
    const auto lines = tableLines(text);
    // A text without a full head leaves an empty table, but its titles are a valid empty map, so
    // AddNewLine still works.
    if (lines.size() < 3) return;
    head_lines.assign(lines.begin(), lines.begin() + 3);
    // Counting empty keys gives the map an entry for each column, and the LineData constructor
    // takes the width of a row from its size.
    titles = std::make_shared<LineData::Titles>(numbered(lines[2], split, true));
    for (size_t i = 3; i < lines.size(); ++i) data.push_back(std::make_unique<LineData>(titles, lines[i], split));
}

LineData* TableData::GetLine(int index) { return index >= 0 && index < Length() ? data[static_cast<size_t>(index)].get() : nullptr; }

LineData* TableData::Find(const std::function<bool(const LineData&)>& predicate) {
    const auto found = std::ranges::find_if(data, [&](const auto& line) { return predicate(*line); });
    return found == data.end() ? nullptr : found->get();
}

// Lines are held by pointer, so references to them stay valid while the table grows or is sorted,
// until Remove frees them.
LineData& TableData::AddNewLine() { return *data.emplace_back(std::make_unique<LineData>(titles, split)); }
void TableData::Remove(const LineData* line) { std::erase_if(data, [&](const auto& one) { return one.get() == line; }); }
void TableData::Sort(const std::function<int(const LineData&, const LineData&)>& compare) {
    // A negative result puts the left line first; lines that compare as 0 keep their order.
    std::ranges::stable_sort(data, [&](const auto& left, const auto& right) { return compare(*left, *right) < 0; });
}

std::string TableData::ToString() const {
    std::string text;
    for (const auto& line : data) text += line->ToString() + "\n";
    return text;
}

std::string TableData::Serialize() const {
    std::string text;
    for (const std::string& line : head_lines) text += (text.empty() ? "" : "\n") + line;
    for (const auto& line : data) text += "\n" + line->Serialize();
    return text;
}

// Splitting at both characters handles "\r\n" as well, because the empty part between them is
// dropped. The results point into `text`, which must outlive them.
std::vector<std::string_view> tableLines(std::string_view text) {
    std::vector<std::string_view> lines;
    for (std::string_view part : splitAt(text, '\n'))
        for (std::string_view line : splitAt(part, '\r'))
            if (!line.empty()) lines.push_back(line);
    return lines;
}

/// `begin` gets the titles before the first row.
static void eachRow(std::string_view text, auto begin, auto row) {
    const auto lines = tableLines(text);
    // Without a row after the head nothing is called, not even `begin`, and the keys are not
    // checked.
    if (lines.size() <= 3) return;
    const auto titles = std::make_shared<LineData::Titles>(numbered(lines[2], '\t', false));
    begin(*titles);
    // One line serves all rows, so a callback must copy what it wants to keep: the next row
    // overwrites the cells.
    LineData line;
    const char* counted = text.data();
    int inFile = 1;
    for (size_t i = 3; i < lines.size(); ++i) {
        inFile += static_cast<int>(std::count(counted, lines[i].data(), '\n'));
        counted = lines[i].data();
        if (lines[i].starts_with('#')) continue;
        line.setData(titles, lines[i], '\t');
        row(line, {static_cast<int>(i - 3), inFile});
    }
}

void eachTableRow(std::string_view text, const std::function<void(const LineData&, RowPlace)>& row) {
    eachRow(text, [](const LineData::Titles&) {}, row);
}

// A fixed array spreads over numbered columns, while other lists sit in a single cell.
static bool isNumbered(const FieldType& type) { return type.shape == Shape::list && type.list->fixed; }

static void addColumns(std::vector<Column>& columns, const Column& column) {
    if (!isNumbered(*column.type)) return columns.push_back(column);
    const FieldType& item = *column.type->item;
    // A key of digits only finds nothing, and npos + 1 wraps round to 0, the right start.
    const size_t digits = column.key.find_last_not_of("0123456789") + 1;
    // An array of arrays counts tens outside and ones inside: a 2 by 3 array with the key a11
    // gives a11, a12, a13, a21, a22, a23. More than ten inner items would run into the keys of the
    // next outer one.
    const int first = listedNumber(column.key.substr(digits)), step = isNumbered(item) ? 10 : 1;
    for (uint32_t i = 0; i < column.type->size / item.size; ++i) {
        const std::string key = column.key.substr(0, digits) + std::to_string(first + static_cast<int>(i) * step);
        addColumns(columns, {column.field, &item, column.offset + i * item.size, key});
    }
}

std::vector<Column> columnsOf(const Record& record) {
    std::vector<Column> columns;
    // The columns keep pointers to these fields, so the record must outlive them.
    eachField(record, [&](const Field& field) {
        const char* key = field.notes.column ? field.notes.column : field.name;
        if (field.notes.inTable) addColumns(columns, {&field, field.type, field.offset, key});
    });
    return columns;
}

static void fill(const Column& column, void* row, std::string_view cell, bool strict) {
    try {
        setValue(*column.type, column.of(row), cell, {.byName = column.field->notes.byName, .strict = strict});
    } catch (const std::invalid_argument& error) {
        throw TableError(formatText("column {0}: {1}", column.key, error.what()));
    }
}

void fillRow(std::span<const Column> columns, void* row, const LineData& line, bool strict) {
    for (const Column& column : columns) fill(column, row, line.GetString(column.key), strict);
}

void parseTable(std::string_view text, std::string_view table, const FieldType& rows, void* list, bool array) {
    const std::vector<Column> columns = columnsOf(rows.item->record());
    std::vector<int> places;                           // of their cells in each line; -1 without any
    const auto findPlaces = [&](const LineData::Titles& titles) {
        for (const Column& column : columns) {
            const auto title = titles.find(column.key);
            places.push_back(title == titles.end() ? -1 : title->second);
        }
    };
    eachRow(text, findPlaces, [&](const LineData& line, RowPlace at) {
        // Without `array` rows are appended to what the list holds. With it, the rows A, #, B put
        // A at 0 and B at 2, and the resize below creates the empty row 1; a comment after the
        // last row gets no place.
        const size_t place = array ? static_cast<size_t>(at.number) : rows.list->size(list);
        rows.list->resize(list, place + 1);
        // Taken after the resize, which may move the rows.
        void* const row = rows.list->at(list, place);
        try {
            // `places` runs parallel to `columns` and was filled once from the head, which saves a
            // search by key for each cell.
            for (size_t i = 0; i < columns.size(); ++i) fill(columns[i], row, line.getContent(places[i]), false);
        } catch (const TableError& error) {
            throw TableError(formatText("{0} line {1}, {2}", table, at.line, error.what()));
        }
    });
}

// ---- fields into cells ----

namespace {

std::string numberText(XNumber number) {
    constexpr std::string_view shortest = "0.###";
    const std::string text = number.ToString(shortest);
    // When the short text reads back as another number, the text of the neighbour one raw step
    // further from zero is used instead.
    const XNumber further = XNumber::create_row(number.raw + (number < 0 ? -1 : 1));     // reading cuts off
    return XNumber::Parse(text) == number ? text : further.ToString(shortest);
}

std::string cellText(const FieldType& type, const void* at, bool byName) {
    std::string text;
    switch (type.shape) {
        case Shape::text: return *static_cast<const std::string*>(at);
        case Shape::enumeration:
            if (byName) text = type.names().nameOf(wholeNumber(type, at));
            // An unnamed value falls back to its number, which setValue accepts in its place.
            return text.empty() ? std::to_string(wholeNumber(type, at)) : text;
        case Shape::boolean: case Shape::integer: return std::to_string(wholeNumber(type, at));
        case Shape::real: return toJson(type, at);
        case Shape::raws:
            for (uint8_t i = 0; i < type.parts; ++i)
                text += (i ? "," : "") + numberText(static_cast<const XNumber*>(at)[i]);
            return text;
        case Shape::list: {
            // Must match the separators that setValue splits at.
            const char* split = type.item->shape == Shape::raws && type.item->parts > 1 ? ";" : ",";
            for (size_t i = 0; i < type.list->size(at); ++i)
                text += (i ? split : "") + cellText(*type.item, type.list->at(const_cast<void*>(at), i), byName);
            return text;
        }
        default: throw std::logic_error("a table column cannot hold this kind of field");
    }
}

// Only for people: the reader skips this line, but it has to be there, as the keys are looked for
// in the third line.
std::string typeText(const FieldType& type) {
    if (type.shape == Shape::list) return typeText(*type.item) + " list";
    return type.shape == Shape::text ? "text" : type.shape == Shape::raws && type.parts == 1 ? "number" : type.name;
}

}  // namespace

std::string tableText(const FieldType& rows, const void* list) {
    const std::vector<Column> columns = columnsOf(rows.item->record());
    std::string titles, types, keys, text;
    for (const Column& column : columns) {
        const char* tab = keys.empty() ? "" : "\t";
        titles += tab + std::string(column.field->name);
        types += tab + typeText(*column.type);
        keys += tab + column.key;
    }
    for (size_t i = 0; i < rows.list->size(list); ++i) {
        const void* row = rows.list->at(const_cast<void*>(list), i);
        for (const Column& column : columns) {
            std::string cell = cellText(*column.type, column.of(row), column.field->notes.byName);
            replaceAll(cell, "\n", "\\n");
            // Each row brings its own line break in front, so an empty list leaves just the head,
            // which reads back as no rows.
            text += (&column == &columns.front() ? "\n" : "\t") + cell;
        }
    }
    return titles + "\n" + types + "\n" + keys + text + "\n";
}
