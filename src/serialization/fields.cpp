/*
 * Carries out at run time what the field descriptions promise: it parses enumeration declarations
 * into names and values, makes and destroys records in raw memory, and reads, sets and copies
 * values by their described type. Copying recurses between copyFields and copyValue until it
 * reaches values that can be copied as bytes, as a string or by a custom function.
 */
#include "serialization/fields.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <stdexcept>

namespace {

std::string_view trimmed(std::string_view text) {
    const auto blank = [](char c) { return c == ' ' || c == '\n' || c == '\t'; };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    return text;
}

/// A decimal or hexadecimal number, with an optional sign.
std::optional<int64_t> parsedNumber(std::string_view text) {
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);
    const bool hexadecimal = text.starts_with("0x");
    if (hexadecimal) text.remove_prefix(2);
    uint64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, hexadecimal ? 16 : 10);
    // The digits must reach the end of the text, so "1<<3" is refused instead of being read as 1.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // Negation is done unsigned, where it wraps: 0 - 1 is 2^64 - 1, which the cast turns into -1.
    return static_cast<int64_t>(negative ? 0 - value : value);
}

}  // namespace

// Counts as C++ does: "A, B = 5, C" gives 0, 5 and 6, and "A = 4, B = A, C" gives 4, 4 and 5.
// Names are looked up among the entries parsed so far, so only earlier ones can be referred to.
EnumNames::EnumNames(std::string_view declaration) {
    int64_t next = 0;
    while (!declaration.empty()) {
        const size_t comma = std::min(declaration.find(','), declaration.size());
        const std::string_view entry = trimmed(declaration.substr(0, comma));
        declaration.remove_prefix(std::min(comma + 1, declaration.size()));
        // A comma after the last entry leaves an empty one, which must not use up a value.
        if (entry.empty()) continue;
        const size_t equals = entry.find('=');
        if (equals != entry.npos) {
            const std::string_view text = trimmed(entry.substr(equals + 1));
            std::optional<int64_t> value = parsedNumber(text);
            if (!value) value = valueOf(text);
            // An expression would give every later name a wrong value, silently.
            if (!value) throw std::logic_error("enumeration value is neither a whole number nor an earlier name: " + std::string(entry));
            next = *value;
        }
        values.push_back({std::string(trimmed(entry.substr(0, equals))), next++});
    }
}

std::string_view EnumNames::nameOf(int64_t value) const {
    // Of several names with one value, the first declared is given.
    const auto found = std::ranges::find(values, value, &Value::value);
    return found == values.end() ? std::string_view() : found->name;
}

std::optional<int64_t> EnumNames::valueOf(std::string_view name) const {
    const auto found = std::ranges::find(values, name, &Value::name);
    return found == values.end() ? std::nullopt : std::optional(found->value);
}

void* Record::make() const {
    // A record without a constructor function cannot be made by itself; callers must expect null.
    if (!construct) return nullptr;
    void* made = ::operator new(type->size);
    try {
        construct(made);
    } catch (...) {
        ::operator delete(made);
        // `destroy` will not run for an object whose constructor threw, so its memory is released
        // before the exception goes on.
        throw;
    }
    return made;
}

void Record::destroy(void* record) const {
    destruct(record);
    ::operator delete(record);
}

// Builds the record anew in the same memory, so its address stays the same. One without a
// constructor function is left unchanged.
void Record::reset(void* record) const {
    if (!construct) return;
    destruct(record);
    construct(record);
}

const Field* findField(const Record& record, std::string_view name) {
    const Field* found = nullptr;
    // The walk does not stop at a match, so of two fields with the same name the last one visited
    // is returned.
    eachField(record, [&](const Field& field) { if (name == field.name) found = &field; });
    return found;
}

int64_t wholeNumber(const FieldType& type, const void* at) {
    uint64_t bits = 0;
    std::memcpy(&bits, at, type.width);
    // Moves the sign bit to the top and back down to fill the upper bits: two bytes FFFE become -2
    // when signed, and stay 65534 when not.
    const int unused = 64 - type.width * 8;
    return type.isSigned ? static_cast<int64_t>(bits << unused) >> unused : static_cast<int64_t>(bits);
}

void setWholeNumber(const FieldType& type, void* at, int64_t value) {
    // A bool may hold only 0 or 1, so any other number becomes 1 before its low byte is stored.
    // Integers are cut to their width: 300 in one byte becomes 44.
    if (type.shape == Shape::boolean) value = value != 0;
    std::memcpy(at, &value, type.width);
}

void copyFields(const Record& record, const void* from, void* to) {
    eachField(record, [&](const Field& field) { copyValue(*field.type, field.of(from), field.of(to)); });
}

void copyValue(const FieldType& type, const void* from, void* to) {
    switch (type.shape) {
        case Shape::boolean: case Shape::integer: case Shape::real: case Shape::enumeration: case Shape::raws:
            std::memcpy(to, from, type.size);
            break;
        case Shape::text: *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); break;
        case Shape::record: copyFields(type.record(), from, to); break;
        case Shape::list: {
            const size_t count = type.list->size(from);
            type.list->resize(to, count);
            for (size_t i = 0; i < count; ++i)
                copyValue(*type.item, type.list->at(const_cast<void*>(from), i), type.list->at(to, i));
            break;
        }
        case Shape::optional: case Shape::pointer:
            // What is held is copied into an object that the target's holder makes, not the
            // pointer itself. An absent source clears the target, so no old value remains.
            if (const void* held = type.holder->get(const_cast<void*>(from))) copyValue(*type.item, held, type.holder->make(to));
            else type.holder->clear(to);
            break;
        case Shape::custom: type.custom->copy(from, to); break;
    }
}
