/*
 * Reads, writes, edits and prints values whose type is known only while the program runs, looked
 * up in the registry or given as a field list. Binary reading and writing report an unknown type
 * through the Reader or Writer, while access to a field by an unknown name throws. The dump walks
 * the field types recursively and appends to one string; the depth passed down gives the
 * indentation, and each step leaves its last line open so that its caller can add a comma or a
 * line feed.
 */
#include "serialization/by_name.h"

#include <utility>

#include "core/format.h"
#include "serialization/values.h"

AnyValue XBufferFactory::deserialize(std::string_view typeName, Reader& in) {
    const Registered* found = findRegistered(typeName);
    if (!found) return in.fail(formatText("no type has the name \"{0}\"", typeName)), AnyValue();
    AnyValue made{found, {}};
    // With `make` the object exists before it is read, since `read` needs a newly made value.
    // Without it the type is taken for a family's record, and readMemberRecord both makes and
    // fills the object.
    if (found->make) {
        made.value = found->make();
        read(in, *found->type, made.value.get(), found->stored);
    } else {
        const Record& record = found->type->record();
        // A shared_ptr that is given a deleter calls it even for null, hence the test inside. The
        // deleter holds a reference to the record, which must therefore outlive the value.
        made.value.reset(readMemberRecord(in, record, typeName), [&record](void* old) { if (old) record.destroy(old); });
    }
    // After a failed read there may still be an object, half filled, so the Reader is asked too;
    // that object is released with `made`.
    return made.value && in.ok() ? made : AnyValue();
}

// The name goes first because a reader must know it before it can make sense of the rest. The
// deserialize that takes a name expects that text to have been read already. For an unregistered
// type nothing is written.
void XBufferFactory::serialize(const std::type_info& actual, const void* value, Writer& out) {
    const Registered* found = findRegistered(actual);
    if (!found) return out.fail(formatText("not registered: {0}", actual.name()));
    out.text(found->name);
    write(out, *found->type, value, found->stored);
}

static const Field& fieldOf(const Record& record, std::string_view name) {
    const Field* field = findField(record, name);
    return field ? *field : throw JsonError(formatText("{0} has no field \"{1}\"", record.name, name));
}
Json objectExtension::getField(const Record& record, const void* object, std::string_view fieldName) {
    const Field& field = fieldOf(record, fieldName);
    // The value passes through JSON text, so the result is a copy, and changing it leaves the
    // object as it was.
    return parseJson(toJson(*field.type, field.of(object)));
}
void objectExtension::setField(const Record& record, void* object, std::string_view fieldName, const Json& value) {
    const Field& field = fieldOf(record, fieldName);
    fromJson(value, *field.type, field.of(object), fieldName);
}

namespace {

class Dump {
  public:
    std::string out;

    // Indents, writes the name if there is one, then the value. List items come with an empty name
    // and so stand alone on their lines.
    void add(std::string_view name, const FieldType& type, const void* at, int depth) {
        out.append(size_t(depth), '\t');
        if (!name.empty()) out.append("\"").append(name).append("\":");
        switch (type.shape) {
            case Shape::list: {
                void* const list = const_cast<void*>(at);
                out += "[\n";
                for (size_t i = 0, count = type.list->size(at); i < count; ++i) {
                    add("", *type.item, type.list->at(list, i), depth + 1);
                    out += i + 1 < count ? ",\n" : "\n";
                }
                out.append(size_t(depth), '\t') += ']';
                break;
            }
            case Shape::record: addRecord({{}, {}, &type.record(), at}, depth); break;
            case Shape::optional: case Shape::pointer: addHeld(type, at, depth); break;
            case Shape::raws: addRaws(type, at, depth); break;
            default: out.append("\"").append(textOf(type, at)).append("\""); break;
        }
    }

  private:
    void addRecord(const XJsonReflection::Member& shown, int depth) {
        out += "{\n";
        bool isFirst = true;
        // Puts the separator before every entry but the first: exchange returns the old value, so
        // the first call adds nothing and later ones add a comma and a line feed.
        const auto next = [&] { if (!std::exchange(isFirst, false)) out += ",\n"; };
        const auto addName = [&](std::string_view key, std::string_view name) {
            next();
            out.append(size_t(depth) + 1, '\t').append("\"").append(key).append("\":\"").append(name).append("\"");
        };
        if (!shown.type.empty()) addName("type", shown.type);
        if (shown.name) addName("name", *shown.name);
        eachField(*shown.record, [&](const Field& field) {
            next();
            add(field.name, *field.type, field.of(shown.fields), depth + 1);
        });
        if (!isFirst) out += '\n';
        out.append(size_t(depth), '\t') += '}';
    }
    void addHeld(const FieldType& type, const void* at, int depth) {
        const void* held = type.holder->get(const_cast<void*>(at));
        const FieldType& item = *type.item;
        if (!held) { out += "\"\""; return; }
        // For a member of a family the declared type is only the head. A function set in `members`
        // decides first, then the registered actual class; if neither is found, the fields of the
        // declared type are shown.
        if (item.shape == Shape::record && item.record().writeMember) {
            const auto shown = XJsonReflection::members.find(&item.record());
            if (shown != XJsonReflection::members.end()) return addRecord(shown->second(held), depth);
            if (const Registered* member = findRegistered(item.record().actualType(held)))
                return addRecord({member->name, {}, &member->type->record(), held}, depth);
        }
        // `add` starts with its own indentation, which would land between the name and the value.
        // At depth 2, for instance, the two tabs at `start` are cut out again.
        const size_t start = out.size();
        add("", item, held, depth);
        out.erase(start, size_t(depth));                // the name stands on this line already
    }
    void addRaws(const FieldType& type, const void* at, int depth) {
        // Types are recognised by the address of their description. These three are shown as one
        // text, other raw types part by part.
        if (&type == &typeOf<XNumber>) out.append("\"").append(static_cast<const XNumber*>(at)->ToString()).append("\"");
        else if (&type == &typeOf<XVector2>) out.append("\"").append(static_cast<const XVector2*>(at)->ToString()).append("\"");
        else if (&type == &typeOf<XVector3>) out.append("\"").append(static_cast<const XVector3*>(at)->ToString()).append("\"");
        else {
            out += "{\n";
            std::string_view names = type.partNames;
            // Steps through the memory by the width of one part while taking names off the front:
            // "x y z w" gives "x" and leaves "y z w". At the last name find returns npos, npos + 1
            // wraps to 0, and nothing more is removed.
            for (int i = 0; i < type.parts; ++i, at = static_cast<const char*>(at) + type.width) {
                const std::string_view name = names.substr(0, names.find(' '));
                names.remove_prefix(std::min(names.size(), names.find(' ') + 1));
                const std::string part = type.isFixed ? XNumber::create_row(wholeNumber(type, at)).ToString() : textOf(type, at);
                out.append(size_t(depth) + 1, '\t').append("\"").append(name).append("\":\"").append(part).append(i + 1 < type.parts ? "\",\n" : "\"\n");
            }
            out.append(size_t(depth), '\t') += '}';
        }
    }
    static std::string textOf(const FieldType& type, const void* at) {
        if (type.shape == Shape::text) return *static_cast<const std::string*>(at);
        if (type.shape == Shape::boolean) return toText(wholeNumber(type, at) != 0);
        if (type.isFloat) return type.width == 4 ? toText(*static_cast<const float*>(at)) : toText(*static_cast<const double*>(at));
        const int64_t whole = type.shape == Shape::custom ? 0 : wholeNumber(type, at);
        // A value without a name in its enumeration is shown as its number.
        const std::string_view name = type.names ? type.names().nameOf(whole) : std::string_view();
        if (!name.empty()) return std::string(name);
        // Unsigned 64-bit values above the signed range arrive here as negative numbers; the cast
        // back shows them correctly.
        return type.isSigned ? std::to_string(whole) : std::to_string(uint64_t(whole));
    }
};

}  // namespace

std::string XJsonReflection::serialize(std::string_view valueName, const FieldType& type, const void* value) {
    Dump dump;
    dump.add(valueName, type, value, 0);
    return std::move(dump.out);
}
