#include "net/protocol/message.h"

#include <map>
#include <mutex>

#include "core/format.h"
#include "core/utf8.h"

namespace {

/// How a value lies in the bytes: the last three bits in front of it.
enum class Wire : uint8_t { varint = 0, eight = 1, block = 2, four = 5 };

bool isBytes(const FieldType& type) {
    return type.shape == Shape::list && type.item->shape == Shape::integer && type.item->width == 1;
}
bool isList(const FieldType& type) { return type.shape == Shape::list && !isBytes(type); }

Wire wireOf(const FieldType& type) {
    switch (type.shape) {
        case Shape::boolean: case Shape::integer: case Shape::enumeration: return Wire::varint;
        case Shape::real: return type.width == 4 ? Wire::four : Wire::eight;
        case Shape::text: case Shape::list: case Shape::record: case Shape::raws: case Shape::optional:
            return Wire::block;
        default: throw std::logic_error(formatText("{0} has no form in messages", type.name));
    }
}

/// The fields of a record with their notes. One that is no `Message` (the match has some) has none, and counts from 1.
class Fields {
  public:
    explicit Fields(const Record& type) : fields(type.fields) {
        if (type.base) notes = static_cast<const MessageBase*>(type.base())->notes;
    }
    size_t size() const { return fields.size(); }
    const Field& operator[](size_t i) const { return fields[i]; }
    const MessageNotes& notesOf(size_t i) const {
        static constexpr MessageNotes none;
        return notes.empty() ? none : notes[i];
    }
    int numberAfter(int before, size_t i) const { return notesOf(i).number ? notesOf(i).number : before + 1; }

  private:
    std::span<const Field> fields;
    std::span<const MessageNotes> notes;
};

std::vector<uint8_t>* unknownFieldsOf(const Record& type, void* message) {
    return type.base ? &static_cast<Message*>(message)->unknownFields : nullptr;
}

// ---- writing ----

/// A message of the type as it is made: what equals it need not be sent.
const void* defaultsOf(const Record& type) {
    static std::mutex mutex;
    static auto& known = *new std::map<const Record*, const void*>;          // they stay as long as the program
    const std::lock_guard lock(mutex);
    const void*& one = known[&type];
    if (!one) one = type.make();
    return one;
}

void writeHead(Writer& out, int number, Wire wire) { out.varuint(uint64_t(number) << 3 | uint64_t(wire)); }
void writeBlock(Writer& out, const void* bytes, size_t count) {
    out.varuint(count);
    out.add(bytes, count);
}
void writeBlock(Writer& out, const Writer& inner) { writeBlock(out, inner.bytes().data(), inner.size()); }

/// A vector of the match goes as a record of its raw parts.
void writeParts(Writer& out, const FieldType& type, const char* at) {
    for (int part = 1; part <= type.parts; ++part, at += type.width) {
        if (const int64_t value = wholeNumber(type, at)) {
            writeHead(out, part, Wire::varint);
            out.varuint(static_cast<uint64_t>(value));
        }
    }
}

void writeValue(Writer& out, const FieldType& type, const void* at) {
    switch (type.shape) {
        case Shape::boolean: case Shape::integer: case Shape::enumeration:
            out.varuint(static_cast<uint64_t>(wholeNumber(type, at)));       // negative ones take ten bytes
            break;
        case Shape::real: out.add(at, type.width); break;
        case Shape::text: {
            const auto& text = *static_cast<const std::string*>(at);
            writeBlock(out, text.data(), text.size());
            break;
        }
        case Shape::list: {
            const size_t count = type.list->size(at);
            writeBlock(out, count ? type.list->at(const_cast<void*>(at), 0) : nullptr, count);
            break;
        }
        default: {                                     // its length stands in front, which only its end tells
            Writer inner;
            if (type.shape == Shape::raws) writeParts(inner, type, static_cast<const char*>(at));
            else writeMessage(inner, type.record(), at);
            writeBlock(out, inner);
        }
    }
}

void writeList(Writer& out, const FieldType& type, bool packed, int number, void* list) {
    const FieldType& item = *type.item;
    const ListOps& ops = *type.list;
    if (!ops.size(list)) return;
    if (!packed) {
        for (size_t i = 0; i < ops.size(list); ++i) {
            writeHead(out, number, wireOf(item));
            writeValue(out, item, ops.at(list, i));
        }
        return;
    }
    Writer block;
    for (size_t i = 0; i < ops.size(list); ++i) writeValue(block, item, ops.at(list, i));
    writeHead(out, number, Wire::block);
    writeBlock(out, block);
}

/// Whether the value means no more than its absence.
bool isDefault(const FieldType& type, const void* at, const void* unset) {
    switch (type.shape) {
        case Shape::text: return *static_cast<const std::string*>(at) == *static_cast<const std::string*>(unset);
        case Shape::list: return type.list->size(at) == 0;
        case Shape::record: {
            Writer inner;
            writeMessage(inner, type.record(), at);
            return inner.size() == 0;
        }
        default: return std::memcmp(at, unset, type.size) == 0;
    }
}

void writeField(Writer& out, int number, const FieldType* type, const MessageNotes& notes, void* at,
                const void* unset) {
    if (isList(*type)) return writeList(out, *type, notes.packed, number, at);
    if (type->shape == Shape::optional) {
        at = type->holder->get(at);
        if (!at) return;
        type = type->item;
    } else if (!notes.required && isDefault(*type, at, unset)) return;
    writeHead(out, number, wireOf(*type));
    writeValue(out, *type, at);
}

// ---- reading ----

/// The fields of a type by their numbers. They mostly come in the order of the list, so it looks on from the last one.
class Finder {
  public:
    explicit Finder(const Record& type) : fields(type) {}

    const Field* find(int wanted) {
        if (wanted < number) next = 0, number = 0;
        while (number < wanted && next < fields.size()) number = fields.numberAfter(number, next++);
        if (!next || number != wanted) return nullptr;
        return &fields[next - 1];
    }

  private:
    Fields fields;
    size_t next = 0;
    int number = 0;                                    // of the field before the next one
};

void readFields(Reader& in, const Record& type, void* message, size_t end);
void readParts(Reader& in, const FieldType& type, char* parts, size_t end);

/// The end of the block that begins here.
size_t readLength(Reader& in, size_t end) {
    const uint64_t length = in.varuint64();
    if (in.ok() && (in.offset() > end || length > end - in.offset()))
        in.fail("a block that is longer than what it stands in");
    return in.ok() ? in.offset() + length : in.offset();
}

void readValue(Reader& in, const FieldType& type, void* at, size_t end) {
    switch (type.shape) {
        case Shape::boolean: *static_cast<bool*>(at) = in.varuint64() != 0; break;
        case Shape::integer: case Shape::enumeration:
            setWholeNumber(type, at, static_cast<int64_t>(in.varuint64()));
            break;
        case Shape::real: if (const uint8_t* bytes = in.take(type.width)) std::memcpy(at, bytes, type.width); break;
        case Shape::optional: {
            void* held = type.holder->get(at);         // a second part adds to the first
            readValue(in, *type.item, held ? held : type.holder->make(at), end);
            break;
        }
        case Shape::record: readFields(in, type.record(), at, readLength(in, end)); break;
        case Shape::raws: readParts(in, type, static_cast<char*>(at), readLength(in, end)); break;
        default: {
            const size_t length = readLength(in, end) - in.offset();
            if (!in.mayAllocate(length)) return;
            const auto* bytes = reinterpret_cast<const char*>(in.take(length));
            if (type.shape == Shape::text) *static_cast<std::string*>(at) = validUtf8({bytes, length});
            else if (type.list->resize(at, length); length) std::memcpy(type.list->at(at, 0), bytes, length);
        }
    }
}

void readItem(Reader& in, const FieldType& list, void* at, size_t end) {
    const size_t count = list.list->size(at);
    if (!in.mayAllocate(list.item->size)) return;
    list.list->resize(at, count + 1);
    readValue(in, *list.item, list.list->at(at, count), end);
}

void skip(Reader& in, Wire wire, size_t end) {
    switch (wire) {
        case Wire::varint: in.varuint64(); break;
        case Wire::eight: in.take(8); break;
        case Wire::four: in.take(4); break;
        case Wire::block: in.take(readLength(in, end) - in.offset()); break;
        default: in.fail("an unknown kind of value");
    }
}

/// False where the bytes hold another kind of value than the field.
bool readField(Reader& in, const Field& field, Wire wire, void* at, size_t end) {
    if (!isList(*field.type)) {
        if (wire != wireOf(*field.type)) return false;
        readValue(in, *field.type, at, end);
    } else if (const Wire each = wireOf(*field.type->item); wire == each) {
        readItem(in, *field.type, at, end);
    } else {                                           // numbers may come in one block, though we write them singly
        if (wire != Wire::block) return false;
        const size_t blockEnd = readLength(in, end);
        while (in.ok() && in.offset() < blockEnd) readItem(in, *field.type, at, blockEnd);
    }
    return true;
}

/// Calls `take(number, wire)` for each field up to the end. False: that one means nothing to it, and is skipped. Its
/// bytes go to `skipped`.
template <class Take, class Skipped> void eachField(Reader& in, size_t end, Take take, Skipped skipped) {
    while (in.ok() && in.offset() < end) {
        const uint8_t* const begin = in.take(0);
        const uint64_t head = in.varuint64();
        if (!in.ok()) return;
        if (head >> 3 == 0 || head > UINT32_MAX) return in.fail("no number of a field");
        const auto wire = static_cast<Wire>(head & 7);
        if (!take(static_cast<int>(head >> 3), wire)) {
            skip(in, wire, end);
            if (in.ok()) skipped(begin, in.take(0));
        }
        if (in.ok() && in.offset() > end) in.fail("a value that is longer than what it stands in");
    }
}

void readParts(Reader& in, const FieldType& type, char* parts, size_t end) {
    eachField(in, end, [&](int number, Wire wire) {
        if (number > type.parts || wire != Wire::varint) return false;
        setWholeNumber(type, parts + (number - 1) * type.width, static_cast<int64_t>(in.varuint64()));
        return true;
    }, [](auto...) {});
}

void readFields(Reader& in, const Record& type, void* message, size_t end) {
    const Reader::Nesting nesting(in);
    Finder finder(type);
    eachField(in, end, [&](int number, Wire wire) {
        const Field* field = finder.find(number);
        return field && readField(in, *field, wire, field->of(message), end);
    }, [&](const uint8_t* from, const uint8_t* to) {
        if (auto* unknown = unknownFieldsOf(type, message)) unknown->insert(unknown->end(), from, to);
    });
}

}  // namespace

void writeMessage(Writer& out, const Record& type, const void* message) {
    const void* const unset = defaultsOf(type);
    void* const from = const_cast<void*>(message);     // lists are only walked through a pointer that may change them
    const Fields fields(type);
    int number = 0;
    for (size_t i = 0; i < fields.size(); ++i) {
        number = fields.numberAfter(number, i);
        writeField(out, number, fields[i].type, fields.notesOf(i), fields[i].of(from), fields[i].of(unset));
    }
    if (const auto* unknown = unknownFieldsOf(type, from)) out.add(unknown->data(), unknown->size());
}

void readMessage(Reader& in, const Record& type, void* message) {
    readFields(in, type, message, in.offset() + in.left());
}

std::vector<uint8_t> encodeMessage(const Record& type, const void* message) {
    Writer out;
    writeMessage(out, type, message);
    return {out.bytes().begin(), out.bytes().end()};
}

void decodeMessage(const Record& type, void* message, std::span<const uint8_t> body) {
    Reader in(body);
    readMessage(in, type, message);
    if (!in.ok()) throw std::runtime_error(formatText("{0}: {1}", type.name, in.error()));
}
