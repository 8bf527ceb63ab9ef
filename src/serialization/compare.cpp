/*
 * Walks two values of one type in parallel and stops at the first place where they differ. Each
 * level of the recursion returns the path below it followed by the two values, or an empty text
 * for equality, and its caller puts its own field name or index in front.
 */
#include "serialization/compare.h"

#include <cstring>

#include "core/format.h"
#include "serialization/json.h"
#include "serialization/registry.h"

namespace {

std::string values(const FieldType& type, const void* a, const void* b) { return ": " + toJson(type, a) + ", " + toJson(type, b); }

/// Gives the place below this one, with its values; empty when equal.
std::string difference(const FieldType& type, const void* a, const void* b) {
    switch (type.shape) {
        case Shape::text: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b) ? "" : values(type, a, b);
        case Shape::record: {
            std::string found;
            eachField(type.record(), [&](const Field& field) {
                // eachField runs through all fields, so the ones after the first difference are
                // skipped here.
                if (!found.empty()) return;
                const std::string below = difference(*field.type, field.of(a), field.of(b));
                // The path grows from the inside out: ": 512, 513" becomes ".x: 512, 513", then
                // ".velocity.x: 512, 513".
                if (!below.empty()) found = "." + std::string(field.name) + below;
            });
            return found;
        }
        case Shape::list: {
            const size_t count = type.list->size(a), other = type.list->size(b);
            if (count != other) return ".length: " + std::to_string(count) + ", " + std::to_string(other);
            for (size_t i = 0; i < count; ++i) {
                const std::string below = difference(*type.item, type.list->at(const_cast<void*>(a), i), type.list->at(const_cast<void*>(b), i));
                if (!below.empty()) return "[" + std::to_string(i) + "]" + below;
            }
            return "";
        }
        case Shape::optional: case Shape::pointer: {
            const void* one = type.holder->get(const_cast<void*>(a));
            const void* two = type.holder->get(const_cast<void*>(b));
            if (!one || !two) return one == two ? "" : one ? ": present, absent" : ": absent, present";
            const FieldType& item = *type.item;
            if (item.shape != Shape::record || !item.record().writeMember) return difference(item, one, two);
            const Registered* first = findRegistered(item.record().actualType(one));      // members of a family
            const Registered* second = findRegistered(item.record().actualType(two));
            // Members of different classes are reported by class name, without comparing fields.
            // An unregistered class counts as a difference even if both sides have it, because its
            // fields cannot be found.
            if (!first || first != second) return formatText(": {0}, {1}", first ? first->name : "", second ? second->name : "");
            return difference(*first->type, one, two);
        }
        case Shape::custom: return toJson(type, a) == toJson(type, b) ? "" : values(type, a, b);
        // Compares bits, not numbers: 0.0 and -0.0 differ, while two NaNs with the same bits are
        // equal.
        default: return std::memcmp(a, b, type.size) == 0 ? "" : values(type, a, b);
    }
}

}  // namespace

std::string firstDifference(const FieldType& type, const void* a, const void* b) {
    const std::string found = difference(type, a, b);
    // Only the dot before a leading field name or "length" goes; a path that starts with an index
    // or a colon stays whole.
    return found.starts_with('.') ? found.substr(1) : found;
}
