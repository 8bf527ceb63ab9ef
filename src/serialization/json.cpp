/*
 * Turns JSON text into Json values and back, and moves data between JSON and C++ objects that are
 * described by a FieldType. parseJson has a Builder collect the parser's events into a tree;
 * fromJson and mergeJson then walk the finished tree along the type, where readValue chooses by
 * shape and is called again for inner values. Printer writes an object straight from its
 * description and builds a Json only for custom types. The lenient conversions boolOf, wholeOf and
 * realOf serve both the record readers and the as... methods of Json. What does not fit while
 * reading is thrown as a JsonError that names the place and, if given, the file.
 */
#include "serialization/json.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "core/format.h"
#include "core/utf8.h"
#include "serialization/registry.h"
#include "serialization/values.h"

// ---- values ----

namespace {

// Both index operators return a reference to this null when they find nothing, so lookups can be
// chained: json["a"]["b"] is null too when "a" is missing.
const Json nothing;
// Lists and objects open at once while parsing. Printing and reading a tree call themselves once
// or more per level, so this also bounds their use of the stack.
constexpr int deepest = 200;

// The fewest digits that give the same number again in the type passed in: a float 0.1f becomes
// "0.1", but "0.10000000149011612" once widened to double.
std::string shortest(auto number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    char text[32];
    std::string digits(text, std::to_chars(text, text + sizeof text, number).ptr);
    // A real number stays recognisable as one: 2 is written as "2.0", since a bare "2" would come
    // back from the parser as a whole number. "1e+20" has its mark already.
    if (digits.find_first_of(".e") == digits.npos) digits += ".0";
    return digits;
}

// The whole text must be the number: "12a", " 12" and an empty text give nothing, as does a number
// too large for T.
template <class T> std::optional<T> parsed(std::string_view text) {
    T value{};
    // from_chars takes a minus sign but no plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// Any number other than 0 counts as true. Of texts only the six spellings below are known; "yes",
// null, lists and objects give nothing, and the caller decides what that means.
std::optional<bool> boolOf(const Json& json) {
    if (const bool* flag = std::get_if<bool>(&json.value)) return *flag;
    if (json.isNumber()) return json.asReal() != 0;
    const std::string text = json.isText() ? json.asText() : "";
    if (text == "true" || text == "True" || text == "1") return true;
    if (text == "false" || text == "False" || text == "0") return false;
    return {};
}

/// The 64 bits of a whole number. Those beyond the signed range come from unsigned members.
std::optional<int64_t> wholeOf(const Json& json) {
    // Negative results may stand for large unsigned numbers: 18446744073709551615 comes out as -1,
    // which has the same 64 bits.
    if (const int64_t* whole = std::get_if<int64_t>(&json.value)) return *whole;
    if (const uint64_t* natural = std::get_if<uint64_t>(&json.value)) return static_cast<int64_t>(*natural);
    if (const bool* flag = std::get_if<bool>(&json.value)) return *flag;
    // 3.0 gives 3, while 3.5 and NaN give nothing, since floor changes the one and NaN equals
    // nothing. The bound comes before the cast, because casting a double of 2^63 or more, or an
    // infinite one, to int64_t is undefined.
    if (const double* real = std::get_if<double>(&json.value))
        return std::floor(*real) == *real && std::abs(*real) < 0x1p63 ? std::optional(static_cast<int64_t>(*real)) : std::nullopt;
    if (!json.isText()) return {};
    const std::string text = json.asText();
    if (const auto whole = parsed<int64_t>(text)) return whole;
    // Reached by texts between 2^63 and 2^64 - 1, which are out of range for the signed attempt. A
    // text such as "3.0" fails both, although the number 3.0 is accepted.
    if (const auto natural = parsed<uint64_t>(text)) return static_cast<int64_t>(*natural);
    return {};
}

// Unlike wholeOf, this takes no true or false. Texts may also say "NaN" or "-Infinity", which
// from_chars understands; that is how Printer writes such numbers.
std::optional<double> realOf(const Json& json) {
    if (const double* real = std::get_if<double>(&json.value)) return *real;
    if (const int64_t* whole = std::get_if<int64_t>(&json.value)) return double(*whole);
    if (const uint64_t* natural = std::get_if<uint64_t>(&json.value)) return double(*natural);
    return json.isText() ? parsed<double>(json.asText()) : std::nullopt;
}

}  // namespace

// Here, since a JsonMember must be known whole.
Json::Json() = default;
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;
Json Json::list() { return Json(List()); }
Json Json::object() { return Json(Object()); }

// A value holds a list or an object or neither, so at least one of the two sizes is 0. Numbers and
// texts have size 0.
size_t Json::size() const { return items().size() + members().size(); }

// A value of another kind yields a shared empty list, so callers can loop without asking for the
// kind first. The reference to a real list lasts only as long as this value keeps it.
const Json::List& Json::items() const {
    static const List none;
    const List* list = std::get_if<List>(&value);
    return list ? *list : none;
}
const Json::Object& Json::members() const {
    static const Object none;
    const Object* object = std::get_if<Object>(&value);
    return object ? *object : none;
}

// Searches from the back, as the Builder keeps each member of a text, even when a key comes twice.
const Json& Json::operator[](std::string_view key) const {
    const Object& all = members();
    const auto found = std::find_if(all.rbegin(), all.rend(), [&](const JsonMember& member) { return member.key == key; });
    return found == all.rend() ? nothing : found->value;         // of two alike keys the last one holds
}
const Json& Json::operator[](size_t index) const { return index < items().size() ? items()[index] : nothing; }

// A null value becomes an object first, so a default Json can be filled at once. On other kinds
// std::get throws std::bad_variant_access. A key that exists keeps its position, and a new one
// goes to the end.
Json& Json::set(std::string_view key, Json given) {
    if (isNull()) value = Object();
    Object& all = std::get<Object>(value);
    const auto found = std::ranges::find(all, key, &JsonMember::key);
    if (found == all.end()) all.push_back({std::string(key), std::move(given)});
    else found->value = std::move(given);
    return *this;
}
// As with set, null turns into a list, and a value that is neither null nor a list makes std::get
// throw.
Json& Json::add(Json given) {
    if (isNull()) value = List();
    std::get<List>(value).push_back(std::move(given));
    return *this;
}

bool Json::asBool(bool otherwise) const { return boolOf(*this).value_or(otherwise); }
int64_t Json::asInt(int64_t otherwise) const { return wholeOf(*this).value_or(otherwise); }
double Json::asReal(double otherwise) const { return realOf(*this).value_or(otherwise); }
// Numbers and flags give their JSON spelling, such as "5" or "true"; null, lists and objects give
// the fallback.
std::string Json::asText(std::string_view otherwise) const {
    if (const std::string* text = std::get_if<std::string>(&value)) return *text;
    return isNull() || isList() || isObject() ? std::string(otherwise) : toJson(*this);
}

// ---- from text ----

namespace {

/// Takes the parser's events and builds the value.
class Builder {
  public:
    Json result;
    std::string error;

    bool null() { return take({}); }
    bool boolean(bool flag) { return take(flag); }
    bool number_integer(int64_t number) { return take(number); }
    // Numbers that fit are stored as int64_t, so 5 has the same type whether or not the parser
    // calls it unsigned. Only those above INT64_MAX remain uint64_t.
    bool number_unsigned(uint64_t number) { return number > INT64_MAX ? take(number) : take(int64_t(number)); }
    bool number_float(double number, const std::string&) { return take(number); }
    bool string(std::string& text) { return take(text); }
    bool binary(std::vector<uint8_t>&) { return false; }
    // Adds the member with a null value, which place() hands out for the event that follows.
    bool key(std::string& text) {
        std::get<Json::Object>(open.back()->value).push_back({std::move(text), {}});
        return true;
    }
    bool start_object(size_t) { return start(Json::object()); }
    bool start_array(size_t) { return start(Json::list()); }
    bool end_object() { return end(); }
    bool end_array() { return end(); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& exception) {
        error = exception.what();
        error.erase(0, error.find("] ") + 2);          // the parser's own number of the error
        return false;
    }

  private:
    // The slot for the next value: the result itself when nothing is open, the value of the member
    // that key() has just added, or a new item at the end of the open list. Each call on a list
    // adds an item, so it must be called once per value.
    Json& place() {
        if (open.empty()) return result;
        if (auto* object = std::get_if<Json::Object>(&open.back()->value)) return object->back().value;
        return std::get<Json::List>(open.back()->value).emplace_back();
    }
    bool take(Json value) {
        place() = std::move(value);
        return true;
    }
    // Stores the empty list or object in its slot and makes it the innermost open one.
    bool start(Json value) {
        Json& at = place();
        at = std::move(value);
        open.push_back(&at);                           // stays where it is while it is open
        // The 200th level still passes and the 201st fails. Returning false makes the parser stop,
        // and parseJson throws with the error set here.
        if (open.size() <= deepest) return true;
        error = "nested too deeply";
        return false;
    }
    bool end() {
        open.pop_back();
        return true;
    }

    // Pointers into the tree under result, innermost last. They hold because a parent's vector
    // grows only in place() or key(), which reach the parent again only after end() has closed its
    // child. The Builder must not be moved or copied meanwhile, as the first entry points at its
    // own member.
    std::vector<Json*> open;
};

// Puts the file before the message, as in "a.json: nested too deeply"; without a file the message
// stands alone.
std::string placed(std::string_view file, std::string_view what) {
    return file.empty() ? std::string(what) : formatText("{0}: {1}", file, what);
}

}  // namespace

// The text must hold exactly one value. Throws JsonError and returns no partial tree when it does
// not parse.
Json parseJson(std::string_view text, std::string_view file) {
    Builder builder;
    // The first flag rejects anything but space after the value, the second lets comments pass as
    // if they were space.
    if (!nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true))
        throw JsonError(placed(file, builder.error));
    return std::move(builder.result);
}

// ---- to text ----

namespace {

// Appends to out. The two value() overloads, one for trees and one for described objects, share
// enclose, next, key and text, which keep commas and indentation right. One Printer serves one
// output.
class Printer {
  public:
    explicit Printer(JsonStyle wanted) : style(wanted) {}
    std::string out;

    void value(const Json& json) {
        if (json.isNull()) out += "null";
        else if (const bool* flag = std::get_if<bool>(&json.value)) out += *flag ? "true" : "false";
        else if (const int64_t* whole = std::get_if<int64_t>(&json.value)) out += std::to_string(*whole);
        else if (const uint64_t* natural = std::get_if<uint64_t>(&json.value)) out += std::to_string(*natural);
        else if (const double* number = std::get_if<double>(&json.value)) real(*number);
        else if (const std::string* string = std::get_if<std::string>(&json.value)) text(*string);
        else if (json.isList()) enclose("[]", [&] { for (const Json& item : json.items()) next(), value(item); });
        else enclose("{}", [&] { for (const JsonMember& member : json.members()) key(member.key), value(member.value); });
    }

    // Prints the object at the address by its description. The address must really hold that type,
    // since the casts below rely on it.
    void value(const FieldType& type, const void* at) {
        switch (type.shape) {
            case Shape::boolean: out += wholeNumber(type, at) ? "true" : "false"; break;
            case Shape::text: text(*static_cast<const std::string*>(at)); break;
            case Shape::enumeration: enumeration(type, wholeNumber(type, at)); break;
            case Shape::integer: case Shape::real: part(type, at); break;
            case Shape::raws: raws(type, at); break;
            case Shape::record: enclose("{}", [&] { fields(type.record(), at); }); break;
            case Shape::list: {
                // The accessors take a mutable pointer because readValue fills lists through them
                // as well; here the items are only printed.
                void* const list = const_cast<void*>(at);
                const size_t count = type.list->size(at);
                enclose("[]", [&] { for (size_t i = 0; i < count; ++i) next(), value(*type.item, type.list->at(list, i)); });
                break;
            }
            case Shape::optional: case Shape::pointer: {
                const void* held = type.holder->get(const_cast<void*>(at));
                // With names wanted, an absent text is printed as an empty one, other absent
                // values as null.
                if (!held) out += style.names && type.item->shape == Shape::text ? "\"\"" : "null";
                else if (type.item->shape == Shape::record && type.item->record().writeMember) member(type.item->record(), held);
                else value(*type.item, held);
                break;
            }
            case Shape::custom: {
                Json json;
                // A custom type without toJson is printed as null.
                if (type.custom->toJson) type.custom->toJson(json, at);
                value(json);
                break;
            }
        }
    }

  private:
    // Writes the brackets around whatever inside() prints. isFirst belongs to the innermost pair,
    // so the outer one is saved and put back; otherwise the next outer item would lose its comma.
    // When nothing was printed no line is broken, and the result is just [] or {}.
    template <class Inside> void enclose(const char* brackets, Inside&& inside) {
        out += brackets[0];
        ++depth;
        const bool wasFirst = std::exchange(isFirst, true);
        inside();
        --depth;
        if (!isFirst) breakLine();
        isFirst = wasFirst;
        out += brackets[1];
    }
    void breakLine() { if (style.pretty) out.append("\n").append(size_t(depth) * 2, ' '); }
    // Must come before each item or key: it writes the comma, except before the first, and then
    // the line break.
    void next() {
        if (!std::exchange(isFirst, false)) out += ',';
        breakLine();
    }
    void key(std::string_view name) {
        next();
        text(name);
        out += style.pretty ? ": " : ":";
    }

    void text(std::string_view given) {
        out += '"';
        // Goes over the bytes of the text, so characters beyond ASCII pass through unescaped.
        for (const char c : validUtf8(given)) {
            constexpr std::string_view special = "\"\\\n\r\t\b\f", letters = "\"\\nrtbf";
            // The two strings match by position: a line break is third in special, and "n" is
            // third in letters.
            if (const size_t known = special.find(c); known != special.npos) out.append("\\").append(1, letters[known]);
            else if (uint8_t(c) < 32) out.append("\\u00").append(1, char('0' + c / 16)).append(1, "0123456789abcdef"[c % 16]);
            else out += c;
        }
        out += '"';
    }
    // JSON has no numbers for infinity and NaN, so they are written as texts, which realOf can
    // read.
    void real(auto number) {
        if (std::isfinite(number)) out += shortest(number);
        else text(shortest(number));
    }
    void part(const FieldType& type, const void* at) {
        if (type.isFloat && type.width == 4) real(*static_cast<const float*>(at));
        else if (type.isFloat) real(*static_cast<const double*>(at));
        else if (type.isSigned) out += std::to_string(wholeNumber(type, at));
        else out += std::to_string(static_cast<uint64_t>(wholeNumber(type, at)));
    }
    // Falls back to the number when names are not wanted or the value has none. readValue accepts
    // both forms.
    void enumeration(const FieldType& type, int64_t number) {
        const std::string_view name = style.names ? type.names().nameOf(number) : std::string_view();
        if (name.empty()) out += std::to_string(number);
        else text(name);
    }
    // Prints parts that lie one after another in memory, each type.width bytes long, under the
    // names listed in partNames with a space between them.
    void raws(const FieldType& type, const void* at) {
        enclose("{}", [&] {
            std::string_view names = type.partNames;
            for (int i = 0; i < type.parts; ++i, at = static_cast<const char*>(at) + type.width) {
                key(names.substr(0, names.find(' ')));
                // With "x y", the first round removes "x ". In the last round find returns npos,
                // npos + 1 wraps to 0 and nothing is removed; the loop ends by the count of parts.
                names.remove_prefix(std::min(names.size(), names.find(' ') + 1));
                if (type.isFixed) enclose("{}", [&] { key("raw"), part(type, at); });
                else part(type, at);
            }
        });
    }
    void fields(const Record& record, const void* at) {
        eachField(record, [&](const Field& field) {
            // A field with inJson but not writtenToJson is still accepted by readFields, but never
            // printed.
            if (!field.notes.inJson || !field.notes.writtenToJson) return;
            key(field.notes.json ? field.notes.json : field.name);
            value(*field.type, field.of(at));
        });
    }
    // Looks up the object's actual type, not the declared one, and prints that type's fields after
    // its registered name. Throws when the type is not registered, since the object could not be
    // read back.
    void member(const Record& family, const void* at) {
        const Registered* found = findRegistered(family.actualType(at));
        if (!found) throw JsonError(formatText("a member of the family {0} is not registered", family.name));
        enclose("{}", [&] {
            key("$type"), text(found->name);
            fields(found->type->record(), at);
        });
    }

    JsonStyle style;
    int depth = 0;
    bool isFirst = true;
};

}  // namespace

std::string toJson(const Json& json, JsonStyle style) {
    Printer printer(style);
    printer.value(json);
    return std::move(printer.out);
}
std::string toJson(const FieldType& type, const void* value, JsonStyle style) {
    Printer printer(style);
    printer.value(type, value);
    return std::move(printer.out);
}

// ---- into records ----

namespace {

/// Where in the text a value stands; kept as a chain on the stack, and made a text only when something is wrong.
struct Place {
    const Place* outer = nullptr;
    std::string_view name;
    size_t index = 0;
    // Of the outermost place:
    bool merges = false;                               ///< inner records keep what is not named
    std::vector<std::string>* unknown = nullptr;       ///< takes the places of keys that name no field

    // The settings below stand only in the outermost place, so inner places need not copy them.
    const Place& outermost() const { return outer ? outer->outermost() : *this; }

    // Built from the outside in: "items", then "items[3]", then "items[3].name". The outermost
    // place adds nothing, and an empty name means that the index counts.
    std::string text() const {
        if (!outer) return {};
        std::string before = outer->text();
        if (name.empty()) return before + "[" + std::to_string(index) + "]";
        return before.empty() ? std::string(name) : before + "." + std::string(name);
    }
    [[noreturn]] void fail(std::string_view what) const {
        const std::string at = text();
        throw JsonError(at.empty() ? std::string(what) : formatText("{0}: {1}", at, what));
    }
};

void readValue(const Json& json, const FieldType& type, void* at, const Place& place);

// Stores first and then compares what the field gives back, which checks the range for every
// width: 300 does not come back from a single unsigned byte. On failure the field has already been
// changed.
void readWhole(const Json& json, const FieldType& type, void* at, const Place& place) {
    const std::optional<int64_t> whole = wholeOf(json);
    if (!whole) place.fail("not a whole number");
    setWholeNumber(type, at, *whole);
    if (wholeNumber(type, at) != *whole) place.fail("a number out of range");
}

// Null leaves the number as it was, which also covers parts that the JSON does not name.
void readPart(const Json& json, const FieldType& type, void* at, const Place& place) {
    if (json.isNull()) return;
    if (!type.isFloat) return readWhole(json, type, at, place);
    const std::optional<double> real = realOf(json);
    if (!real) place.fail("not a number");
    if (type.width == 4) *static_cast<float*>(at) = float(*real);
    else *static_cast<double*>(at) = *real;
}

// Sets the fields that the JSON names and leaves the others alone; whoever wants defaults must
// reset the record before. Null is refused here, so callers that allow it test for it first.
void readFields(const Json& json, const Record& record, void* at, const Place& place) {
    if (!json.isObject()) place.fail("not an object");
    std::vector<const Field*> fields;
    eachField(record, [&](const Field& field) { if (field.notes.inJson) fields.push_back(&field); });
    size_t next = 0;                                   // the keys mostly come in the order of the fields
    for (const JsonMember& member : json.members()) {
        size_t tried = 0;
        // Goes round the fields from where the last match ended. With fields a, b, c and keys a,
        // c, the second key tries b and then c. A key without a match takes one full round and
        // leaves the start where it was. With no fields the loop does not run, so there is no
        // division by zero.
        for (; tried < fields.size(); ++tried, ++next) {
            const Field& field = *fields[next %= fields.size()];
            if (member.key != (field.notes.json ? field.notes.json : field.name)) continue;
            readValue(member.value, *field.type, field.of(at), {&place, member.key});
            ++next;
            break;
        }
        std::vector<std::string>* const unknown = place.outermost().unknown;
        // Unknown keys are no error; they are passed over, and reported only if the caller gave a
        // list.
        if (tried == fields.size() && unknown) unknown->push_back(Place{&place, member.key}.text());
    }
}

/// {"raw": 1536}, or 1.5 as people write it. Like the numbers of tables, it is cut off after the third decimal.
void readFixed(const Json& json, const FieldType& type, void* at, const Place& place) {
    if (json.isNull()) return;
    if (!json.isNumber()) {
        if (!json.isObject()) place.fail("not a number");
        // A missing "raw" is null to readPart, so the number then stays as it was.
        return readPart(json["raw"], type, at, {&place, "raw"});
    }
    const double value = json.asReal();
    // 1.5 stands for raw 1536, so 1 is 1024 or 2^10. Below 2^21 the raw number stays below 2^31.
    if (std::abs(value) >= 1 << 21) place.fail("a number out of range");
    char text[400];
    // Fixed notation avoids exponents: 1e-7 becomes "0.0000001". The buffer must hold the smallest
    // doubles, which need over 300 digits after the point.
    const char* const end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed).ptr;
    readWhole(XNumber::Parse({text, end}).raw, type, at, place);
}

void readRaws(const Json& json, const FieldType& type, void* at, const Place& place) {
    // A type whose only part is "raw" is itself a fixed number and may be given as a plain number.
    // Types with several parts need an object.
    if (type.partNames == std::string_view("raw")) return readFixed(json, type, at, place);
    if (!json.isObject()) place.fail("not an object");
    std::string_view names = type.partNames;
    for (int i = 0; i < type.parts; ++i, at = static_cast<char*>(at) + type.width) {
        const std::string_view name = names.substr(0, names.find(' '));
        names.remove_prefix(std::min(names.size(), names.find(' ') + 1));
        const Place part{&place, name};
        if (type.isFixed) readFixed(json[name], type, at, part);
        else readPart(json[name], type, at, part);
    }
}

// Fills an optional or a pointer. Null empties it, and otherwise a new object is made, except when
// merging into one that is already held.
void readHeld(const Json& json, const FieldType& type, void* at, const Place& place) {
    const FieldType& item = *type.item;
    const bool isOfFamily = item.shape == Shape::record && item.record().writeMember;
    // Merging goes on in the held object, so what the JSON does not name survives. Members of a
    // family are made anew even then, because "$type" may name another type than the held one.
    if (place.outermost().merges && !json.isNull() && !isOfFamily)
        if (void* const held = type.holder->get(at)) return readValue(json, item, held, place);
    type.holder->clear(at);
    if (json.isNull()) return;
    if (!isOfFamily) {
        void* made = type.holder->make(at);
        if (!made) place.fail("an abstract class");
        return readValue(json, item, made, place);
    }
    const std::string name = json["$type"].asText();
    const Record* record = findRecord(name);
    // The name must belong to a record of the declared family; any other record would be put
    // behind a pointer of the wrong type.
    if (!record || !belongsTo(*record, item.record())) place.fail(formatText("no {0} has the name \"{1}\"", item.name, name));
    void* made = record->make();
    if (!made) place.fail("an abstract class");
    // Handed over before its fields are read, so that the object already has its holder if
    // readFields throws.
    type.holder->take(at, made);
    readFields(json, *record, made, place);
}

// Null means different things by shape: flags, numbers, enumerations and raws keep their value,
// lists become empty, and optionals and pointers are cleared.
void readValue(const Json& json, const FieldType& type, void* at, const Place& place) {
    switch (type.shape) {
        case Shape::boolean: {
            const std::optional<bool> flag = boolOf(json);
            if (flag) *static_cast<bool*>(at) = *flag;
            else if (!json.isNull()) place.fail("neither true nor false");
            break;
        }
        case Shape::text:
            if (json.isList() || json.isObject()) place.fail("not a text");
            *static_cast<std::string*>(at) = json.asText();
            break;
        case Shape::enumeration: {
            // A text is first tried as a name. Failing that, readPart takes numbers, also written
            // as text, and reports a name that is unknown.
            const std::optional<int64_t> named = json.isText() ? type.names().valueOf(json.asText()) : std::nullopt;
            if (named) setWholeNumber(type, at, *named);
            else readPart(json, type, at, place);
            break;
        }
        case Shape::integer: case Shape::real: readPart(json, type, at, place); break;
        case Shape::raws: if (!json.isNull()) readRaws(json, type, at, place); break;
        case Shape::record:
            // Without merging, an inner record starts from its reset state, so keys that are
            // missing do not leave old values behind.
            if (!place.outermost().merges) type.record().reset(at);
            if (!json.isNull()) readFields(json, type.record(), at, place);
            break;
        case Shape::list:
            if (!json.isNull() && !json.isList()) place.fail("not a list");
            // Emptied first, so that no old item is left for the new ones to be read into; lists
            // are replaced even when merging.
            type.list->resize(at, 0);
            type.list->resize(at, json.size());
            // A list with limited room stays smaller than asked: five items for a list that holds
            // four give "more than 4 items".
            if (json.size() > type.list->size(at)) place.fail(formatText("more than {0} items", type.list->size(at)));
            for (size_t i = 0; i < json.size(); ++i) readValue(json[i], *type.item, type.list->at(at, i), {&place, {}, i});
            break;
        case Shape::optional: case Shape::pointer: readHeld(json, type, at, place); break;
        case Shape::custom:
            // Whatever standard exception the custom reader throws gets the place added and
            // becomes a JsonError like the others.
            try {
                if (type.custom->fromJson) type.custom->fromJson(json, at);
            } catch (const std::exception& error) {
                place.fail(error.what());
            }
            break;
    }
}

}  // namespace

// Shared by fromJson and mergeJson, which differ only in the outermost place. Adds the file to the
// message, as in "a.json: items[3].name: not a text". After an error the value may be partly
// filled.
static void readAll(const Json& json, const FieldType& type, void* value, std::string_view file, const Place& outermost) {
    try {
        // Calls readFields directly, since readValue would reset the record first. Null is
        // therefore an error for an outermost record.
        if (type.shape == Shape::record) readFields(json, type.record(), value, outermost);     // what it holds already stays
        else readValue(json, type, value, outermost);
    } catch (const JsonError& error) {
        throw JsonError(placed(file, error.what()));
    }
}
// The outermost record keeps the fields that are not named, but records inside it are reset before
// they are read.
void fromJson(const Json& json, const FieldType& type, void* value, std::string_view file) {
    readAll(json, type, value, file, {});
}
// Here inner records and held objects keep what is not named, too. If unknown is given, places
// such as "items[3].colour" are appended for keys without a field; it is not cleared first.
void mergeJson(const Json& json, const FieldType& type, void* value, std::string_view file, std::vector<std::string>* unknown) {
    readAll(json, type, value, file, {nullptr, {}, 0, true, unknown});
}
