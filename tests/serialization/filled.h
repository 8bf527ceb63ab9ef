/*
 * Gives the serialization tests their sample data and their hex helpers. Filler walks through the
 * description of a type and writes a value into each member it reaches, numbered by a running
 * seed, so equal types get equal content. expectAllRecordsSurvive uses it on the registered
 * records and sends each through the binary form and through JSON.
 */
#pragma once
// Fills any record with values that differ from its defaults and from each other, and compares two of a kind.
#include <gtest/gtest.h>

#include <sstream>

#include "serialization/binary.h"
#include "serialization/json.h"
#include "serialization/registry.h"

class Filler {
  public:
    // `at` must point to a live object of the described type. Depth grows with lists and held
    // values but not with nested records, and it ends types that contain themselves.
    void fill(const FieldType& type, void* at, const Notes& notes = {}, int depth = 0) {
        ++seed;
        switch (type.shape) {
            // True twice out of three times, as false is the usual default.
            case Shape::boolean: *static_cast<bool*>(at) = seed % 3 != 0; break;
            case Shape::enumeration: {
                const auto& names = type.names().all();
                // Takes only declared values, because a field may be stored by name; without names
                // it is 0.
                setWholeNumber(type, at, names.empty() ? 0 : names[size_t(seed) % names.size()].value);
                break;
            }
            // Stays within what the note can hold: one byte for uint8, otherwise below 20000,
            // which fits in 16 bits.
            case Shape::integer: setWholeNumber(type, at, notes.stored == Stored::uint8 ? seed % 256 : seed % 20000); break;
            case Shape::real: case Shape::raws:
                for (int part = 0; part < type.parts; ++part, at = static_cast<char*>(at) + type.width) fillPart(type, at, notes);
                break;
            // The quotes and the two-byte character put the escaping and the UTF-8 handling to
            // work.
            case Shape::text: *static_cast<std::string*>(at) = "text \"" + std::to_string(seed) + "\" \xC3\xA9"; break;
            case Shape::record: eachField(type.record(), [&](const Field& field) { fill(*field.type, field.of(at), field.notes, depth); }); break;
            case Shape::list:
                type.list->resize(at, depth < 3 ? 2 : 0);
                // The notes of the list go on to its items, as their storage is limited in the
                // same way.
                for (size_t i = 0; i < type.list->size(at); ++i) fill(*type.item, type.list->at(at, i), notes, depth + 1);
                break;
            case Shape::optional: case Shape::pointer: fillHeld(type, at, notes, depth); break;
            case Shape::custom: break;
        }
    }

  private:
    void fillPart(const FieldType& type, void* part, const Notes& notes) {
        ++seed;
        // With whole16 the fraction is not stored, so the number is a multiple of 1024, which
        // stands for 1: seed 31 gives 1 * 1024.
        if (type.isFloat && type.width == 4) { const float value = float(seed) + 0.5f; std::memcpy(part, &value, 4); }
        else if (type.isFloat) { const double value = seed + 0.1; std::memcpy(part, &value, 8); }
        else setWholeNumber(type, part, notes.stored == Stored::whole16 ? seed % 30 * 1024 : seed % 20000);
    }
    void fillHeld(const FieldType& type, void* at, const Notes& notes, int depth) {
        // Leaves the optional empty or the pointer null.
        if (depth > 2) return;
        const FieldType& item = *type.item;
        if (item.shape == Shape::record && item.record().writeMember) {          // the first registered member that can be made
            for (const Registered* one : allRegistered()) {
                // The pointer is declared for the family, so the object must be made and filled as
                // one of its registered members.
                if (one->type->shape != Shape::record || !belongsTo(one->type->record(), item.record())) continue;
                if (void* made = one->type->record().make()) {
                    fill(*one->type, made, notes, depth + 1);
                    // Hands over ownership and ends the search. If make gives null, the next
                    // member is tried; if none can be made, the pointer stays null.
                    return type.holder->take(at, made);
                }
            }
        } else if (void* made = type.holder->make(at)) {
            fill(item, made, notes, depth + 1);
        }
    }

    int seed = 0;
};

inline std::string hexOf(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        // A space stands between bytes and not after the last, so byte n starts at character 3 *
        // n.
        if (!text.empty()) text += ' ';
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789ABCDEF"[digit];
    }
    return text;
}

template <class T> std::string stored(const T& value) {
    Writer out;
    write(out, value);
    return out.ok() ? hexOf(out.bytes()) : "failed: " + out.error();
}

inline std::vector<uint8_t> bytesOf(std::string_view hex) {
    std::vector<uint8_t> bytes;
    std::istringstream in{std::string(hex)};
    // Stops at the first piece that is not a hex number; empty text gives no bytes.
    for (int byte; in >> std::hex >> byte;) bytes.push_back(uint8_t(byte));
    return bytes;
}

/// Fills every registered record, and writes and reads it in each form. Whoever registers a family is covered by this.
inline void expectAllRecordsSurvive(int atLeast) {
    int records = 0;
    for (const Registered* one : allRegistered()) {
        const FieldType& type = *one->type;
        // Records that cannot be constructed are passed over and not counted.
        if (type.shape != Shape::record || !type.record().construct) continue;
        const Record& record = type.record();
        // A void pointer does not know how to destroy what it points to, so the record supplies
        // the deleter.
        const auto made = [&] { return std::shared_ptr<void>(record.make(), [&](void* old) { record.destroy(old); }); };
        const auto before = made(), fromBytes = made(), fromText = made();
        // A new Filler starts at the same seed, so the values do not depend on how many records
        // came before.
        Filler().fill(type, before.get());

        Writer first, second;
        write(first, type, before.get());
        Reader in(first.bytes());
        read(in, type, fromBytes.get());
        write(second, type, fromBytes.get());
        EXPECT_TRUE(first.ok() && in.ok() && in.left() == 0) << one->name << ": " << first.error() << in.error();
        // Compares two writings and not the members, so precision lost in the first one does no
        // harm.
        EXPECT_EQ(hexOf(first.bytes()), hexOf(second.bytes())) << one->name;

        const std::string text = toJson(type, before.get());
        fromJson(parseJson(text), type, fromText.get(), one->name);
        EXPECT_EQ(toJson(type, fromText.get()), text) << one->name;
        ++records;
    }
    // Keeps the test from passing when few or no records were registered.
    EXPECT_GE(records, atLeast);
}
