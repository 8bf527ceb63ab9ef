/*
 * Turns values into a binary form and back, guided by the descriptions of their types. The fields
 * of a record are first flattened into a plan of steps, which stays with the Record, and writing
 * and reading walk the same plan. writeValue and readValue choose by shape and come back to
 * themselves through lists, held values and records, so a change to one side needs its mirror on
 * the other. Lists of records with a fixed stored size go in blocks. Members of a family are
 * stored with the name of their class, by which the registry finds what to make.
 */
#include "serialization/binary.h"

#include <algorithm>
#include <charconv>

#include "core/format.h"
#include "core/utf8.h"
#include "serialization/half.h"
#include "serialization/registry.h"

// ---- Reader and Writer ----

void Reader::fail(std::string_view what) {
    // Only the first failure is kept, with the offset taken before `at` jumps to the end. Later
    // failures are mere consequences of that jump, which leaves nothing to read.
    if (ok()) why = formatText("byte {0}: {1}", offset(), what);
    at = end;
}

float Reader::half() { return HalfHelper::HalfToSingle(number<uint16_t>()); }
void Writer::half(float value) { number<uint16_t>(HalfHelper::SingleToHalf(value)); }

/// Seven bits a byte, the lowest first; bit 7 says that another byte follows. The last possible byte always ends it.
template <class T> static T readVariant(Reader& in) {
    // Gives five bytes for 32 bits (shifts 0 to 28) and ten for 64 bits (shifts 0 to 63).
    constexpr int lastShift = sizeof(T) == 4 ? 28 : 63;
    T value = 0;
    for (int shift = 0; shift <= lastShift; shift += 7) {
        const uint8_t byte = in.number<uint8_t>();
        // The last byte is taken whole, its bit 7 included; whatever lies above the width of T is
        // shifted out. So the loop ends even if that byte claims another one follows.
        if (shift == lastShift) return value | T(byte) << shift;
        value |= T(byte & 127) << shift;
        if (byte < 128) break;
    }
    return value;
}
uint32_t Reader::varuint32() { return readVariant<uint32_t>(*this); }
uint64_t Reader::varuint64() { return readVariant<uint64_t>(*this); }

void Writer::varuint(uint64_t value) {
    // The conversion to uint8_t keeps the low eight bits, of which bit 7 is now set. 300 gives 172
    // (44 + 128), then 2; reading returns 44 + (2 << 7) = 300.
    for (; value >= 128; value >>= 7) number<uint8_t>(value | 128);
    number<uint8_t>(value);
}

size_t Reader::count(size_t leastItemBytes) {
    const int32_t count = number<int32_t>();
    // Checks the count before anyone makes room for it: 1000 items of at least 4 bytes need 4000
    // bytes still unread. Items with a least size of 0 pass with any count that is not negative,
    // which leaves mayAllocate as their limit. A failure returns 0.
    if (count < 0) fail("negative count");
    else if (uint64_t(count) * leastItemBytes > left()) fail("a count larger than the data");
    return ok() ? size_t(count) : 0;
}

bool Reader::mayAllocate(size_t bytes) {
    // The sum runs over everything read so far, not over one value, and is compared with the size
    // of all the data. It covers items that are small when stored but large in memory, which the
    // check in count lets through.
    allocated += bytes;
    if (allocated > memoryAlways + memoryRatio * size_t(end - begin)) fail("too little data for so many values");
    return ok();
}

void Writer::count(size_t count) {
    // Reader::count takes the number as signed and refuses negative ones, so INT32_MAX is the
    // highest that can be read back.
    if (count > INT32_MAX) fail("a count of more than 31 bits");
    number<int32_t>(static_cast<int32_t>(count));
}

void Writer::setCount(size_t place, size_t count) {
    if (count > INT32_MAX) fail("a count of more than 31 bits");
    const auto stored = static_cast<int32_t>(count);
    // Overwrites four bytes that must have been written before, as by count(0). `place` is an
    // offset and not a pointer, because grow may have moved the buffer since.
    std::memcpy(start.get() + place, &stored, sizeof stored);
}

void Writer::text(std::string_view text) {
    count(text.size());
    add(text.data(), text.size());
}

void Writer::grow(size_t count) {
    // At least doubles, so that many small additions seldom copy. With 200 bytes used and 300
    // wanted, the largest of 256, 400 and 500 is taken.
    const size_t used = size(), room = std::max<size_t>({256, 2 * used, used + count});
    // The new room is not zeroed, so whoever gets a piece of it must fill every byte. Pointers
    // into the old buffer end with the assignment to `start`; `at` and `end` are therefore set
    // anew.
    auto larger = std::make_unique_for_overwrite<uint8_t[]>(room);
    if (used) std::memcpy(larger.get(), start.get(), used);
    start = std::move(larger);
    at = start.get() + used;
    end = start.get() + room;
}

std::string Reader::text() {
    const size_t length = count();
    // After a failed count the length is 0 and mayAllocate answers false, so the result is an
    // empty string.
    return mayAllocate(length) ? validUtf8({reinterpret_cast<const char*>(take(length)), length}) : std::string();
}

// ---- records ----

/// One step of copying a record. Most fields lie in memory as they are stored, and neighbours go in one piece.
struct Step {
    // The order of the first six counts: Planner::finish computes the kind from the size. The
    // switches treat kinds that they don't name as copies.
    enum Kind : uint8_t {
        copy1, copy2, copy4, copy8, copy16, copy32,    // up to twice as many bytes: see CopyEnds
        copy,
        boolean,
        flag,                                          // before a record inside the record: if absent, skip `size` steps
        value,                                         // everything else
    } kind;
    // The offset counts from the start of the outermost record, since records inside it are
    // flattened. `size` is in bytes for a copy and in steps for a flag; the other kinds leave it
    // 0.
    uint32_t offset, size = 0;
    // Set for boolean and value steps only. Both pointers lead into the record's field list, which
    // must live as long as the plan.
    const FieldType* type = nullptr;
    const Notes* notes = nullptr;
    uint32_t place = 0;                                // in the stored record, where that has a fixed size
};

struct BinaryPlan {
    std::vector<Step> steps;
    size_t least = 0;                                  // bytes that the shortest record takes, without null flag
    size_t fixed = 0;                                  // bytes that every record takes if nothing in it is absent; 0: they differ
    bool plain = false;                                // one copy is the whole record, also in a list
};

namespace {

// A plan asks for another record's plan only where that record lies inside by value, directly or
// in a fixed list. Hence a record may hold a list of its own kind, or a pointer to it, without
// endless recursion.
const BinaryPlan& planOf(const Record& record);
void writeValue(Writer& out, const FieldType& type, const Notes& notes, const char* at);
void readValue(Reader& in, const FieldType& type, const Notes& notes, char* at);

// The flag is one byte before the record: 0 when it is there, 1 when it is absent.
bool hasFlag(const FieldType& type) { return type.shape == Shape::record && !type.record().storedAsValue; }

/// Whether the stored form is what lies in memory.
bool isCopied(const FieldType& type) {
    switch (type.shape) {
        case Shape::integer: case Shape::real: case Shape::raws: return true;
        // Enumerations are stored in four bytes whatever their width in memory, so narrower or
        // wider ones have to be converted.
        case Shape::enumeration: return type.width == 4;
        case Shape::record: return planOf(type.record()).plain;
        case Shape::list: return type.list->fixed && isCopied(*type.item);
        default: return false;
    }
}

// Width of one part; a type of several parts takes this many bytes for each.
int storedWidth(Stored stored, const FieldType& type) {
    switch (stored) {
        case Stored::int8: case Stored::uint8: return 1;
        case Stored::int16: case Stored::uint16: case Stored::whole16: case Stored::half: return 2;
        case Stored::int32: return 4;
        case Stored::int64: return 8;
        case Stored::asIs: break;
    }
    return type.shape == Shape::enumeration ? 4 : type.width;
}

size_t leastBytes(const FieldType& type, const Notes& notes) {
    // Must not exceed what an item can really take, or Reader::count would refuse good data. A
    // name counts as 4 for the length of its text, a record with a flag as 1 because it may be
    // absent, and a custom type as 0 because nothing is known of it. Three floats stored as halves
    // give 3 * 2 = 6.
    switch (type.shape) {
        case Shape::boolean: return 1;
        case Shape::enumeration: if (notes.byName) return 4; [[fallthrough]];
        case Shape::integer: case Shape::real: case Shape::raws: return size_t(storedWidth(notes.stored, type)) * type.parts;
        case Shape::text: return 4;
        case Shape::list: return type.list->fixed ? type.size / type.item->size * leastBytes(*type.item, notes) : 4;
        case Shape::record: return hasFlag(type) ? 1 : planOf(type.record()).least;
        case Shape::optional: case Shape::pointer: return hasFlag(*type.item) ? 1 : 4;
        case Shape::custom: return 0;
    }
    return 0;
}

class Planner {
  public:
    // Call add for the whole record first and finish once after it: finish renames the small
    // copies, and add joins neighbours only to steps that are still Step::copy.
    explicit Planner(BinaryPlan& made) : plan(made) {}

    void add(const Record& record, uint32_t offset) {
        eachField(record, [&](const Field& field) { if (field.notes.inBinary) add(field, offset + field.offset); });
    }
    void finish(const Record& record) {
        eachField(record, [&](const Field& field) { if (field.notes.inBinary) plan.least += leastBytes(*field.type, field.notes); });
        // Asked before the loop below changes the kinds. One copy as large as the record means
        // that it has no padding and no field left out, and storedAsValue that no flag comes
        // before it. Three floats make one copy of 12 bytes, which qualifies.
        plan.plain = record.storedAsValue && plan.steps.size() == 1 && plan.steps[0].kind == Step::copy &&
                     plan.steps[0].size == record.type->size;
        uint32_t place = 0;
        bool isFixed = true;
        for (Step& step : plan.steps) {
            step.place = place;
            // Flags and booleans take one stored byte. Behind a value step the places mean
            // nothing, but then `fixed` stays 0 and they are not used. A plan without steps also
            // has 0 and goes record by record.
            place += step.kind == Step::copy ? step.size : 1;
            isFixed = isFixed && step.kind != Step::value;
            // A size of 12 has bit width 4, so kind 3, copy8: it moves bytes 0 to 7 and 4 to 11.
            // Sizes from 64 on keep the general copy.
            if (step.kind == Step::copy && step.size < 64) step.kind = Step::Kind(std::bit_width(step.size) - 1);
        }
        if (isFixed) plan.fixed = place;
    }

  private:
    void add(const Field& field, uint32_t at) {
        const FieldType& type = *field.type;
        // Records with a form of their own are not flattened; they become a value step. Plain ones
        // are treated like a number and may join their neighbours.
        if (type.shape == Shape::record && !type.record().writeOwn && !planOf(type.record()).plain) {
            // Kept as an index, because the vector may move while the inner steps are added. Their
            // number is known only afterwards: a flag at index 2 with three steps behind it gets 6
            // - 2 - 1 = 3.
            const size_t flag = plan.steps.size();
            if (hasFlag(type)) plan.steps.push_back({Step::flag, at});
            add(type.record(), at);
            if (hasFlag(type)) plan.steps[flag].size = uint32_t(plan.steps.size() - flag - 1);
            // A later field must not grow the last copy of the inner record. That copy is skipped
            // when the inner record is absent, and the later field would be skipped with it.
            closed = plan.steps.size();
        } else if (field.notes.stored == Stored::asIs && !field.notes.byName && isCopied(type)) {
            // Joins only when the previous copy ends exactly where this field begins, so padding
            // is not stored. An int32 at 0 and a float at 4 become one copy of 8 bytes; a byte at
            // 0 and an int32 at 4 remain two steps.
            if (plan.steps.size() > closed && plan.steps.back().kind == Step::copy && plan.steps.back().offset + plan.steps.back().size == at)
                plan.steps.back().size += type.size;
            else plan.steps.push_back({Step::copy, at, type.size});
        } else {
            plan.steps.push_back({type.shape == Shape::boolean ? Step::boolean : Step::value, at, 0, &type, &field.notes});
        }
    }

    BinaryPlan& plan;
    size_t closed = 0;                                 // steps that a later field may not join
};

const BinaryPlan& planOf(const Record& record) {
    // Pairs with the exchange below: a thread that sees the pointer also sees the finished steps
    // behind it.
    const BinaryPlan* plan = record.plan->load(std::memory_order_acquire);
    if (plan) return *plan;
    auto made = std::make_unique<BinaryPlan>();
    // A record that writes itself gets an empty plan, with `least` and `fixed` 0 and `plain`
    // false.
    if (!record.writeOwn) {
        Planner planner(*made);
        planner.add(record, 0);
        planner.finish(record);
    }
    // Two threads may have made one. The plan that wins stays as long as the program.
    return record.plan->compare_exchange_strong(plan, made.get(), std::memory_order_acq_rel) ? *made.release() : *plan;
}

/// Copies n to 2n bytes as two pieces of fixed length, which may overlap: faster than any loop or call.
template <size_t n> struct CopyEnds {
    // Needs n <= size <= 2n. A smaller size would touch bytes outside the value, a larger one
    // would leave a gap in the middle. Five bytes with n = 4 are copied as bytes 0 to 3 and 1 to
    // 4.
    void operator()(void* to, const void* from, size_t size) const {
        std::memcpy(to, from, n);
        std::memcpy(static_cast<char*>(to) + size - n, static_cast<const char*>(from) + size - n, n);
    }
};

/// Calls `use` with what copies the bytes of a copying step.
template <class Use> void withCopier(const Step& step, Use&& use) {
    // The choice is made once, outside the caller's loop, so that each loop over a block is
    // compiled for one fixed length.
    switch (step.kind) {
        case Step::copy1: use(CopyEnds<1>()); break;
        case Step::copy2: use(CopyEnds<2>()); break;
        case Step::copy4: use(CopyEnds<4>()); break;
        case Step::copy8: use(CopyEnds<8>()); break;
        case Step::copy16: use(CopyEnds<16>()); break;
        case Step::copy32: use(CopyEnds<32>()); break;
        default: use([](void* to, const void* from, size_t size) { std::memcpy(to, from, size); }); break;
    }
}

// ---- writing ----

void writeFields(Writer& out, const BinaryPlan& plan, const char* record) {
    for (const Step& step : plan.steps) {
        const char* at = record + step.offset;
        switch (step.kind) {
            // Memory is compared with 0, so the stored byte is 0 or 1.
            case Step::boolean: *out.add(1) = *at != 0; break;
            // A record that lies inside another is there whenever the outer one is, so writing
            // skips no steps. Only reading can meet a 1 here.
            case Step::flag: *out.add(1) = 0; break;
            case Step::value: writeValue(out, *step.type, *step.notes, at); break;
            default: withCopier(step, [&](auto copy) { copy(out.add(step.size), at, step.size); }); break;
        }
    }
}

void writeRecord(Writer& out, const Record& record, const char* at) {
    if (!record.storedAsValue) out.number<uint8_t>(0);
    if (record.writeOwn) record.writeOwn(out, at);
    else writeFields(out, planOf(record), at);
}

/// Numbers that are stored in another width than the member's own.
void writeNarrow(Writer& out, const FieldType& type, Stored stored, const char* at) {
    const int width = storedWidth(stored, type);
    for (int part = 0; part < type.parts; ++part, at += type.width) {
        // The parts must be 4-byte floats in memory; each becomes two stored bytes.
        if (stored == Stored::half) {
            float value;
            std::memcpy(&value, at, sizeof value);
            out.half(value);
            continue;
        }
        int64_t value = wholeNumber(type, at);
        // Stored in units of 1024, rounded towards zero: 5120 becomes 5 and comes back as 5120,
        // and 5500 comes back as 5120 too.
        if (stored == Stored::whole16) value /= 1024;
        // Takes the first bytes of the 64-bit number, which are its low ones on a little-endian
        // machine. 300 in two bytes is 44, 1.
        std::memcpy(out.add(size_t(width)), &value, size_t(width));
    }
}

/// Field by field over a few hundred records at a time, which is several times faster than record by record.
constexpr size_t blockSize = 256;

/// Calls `move(stored, inMemory)` for one field of each record in a block.
template <class Stored, class Memory, class Move>
void eachOf(size_t count, Stored* stored, size_t storedSize, Memory* memory, size_t size, Move move) {
    for (size_t i = 0; i < count; ++i) move(stored + i * storedSize, memory + i * size);
}

void writeBlock(Writer& out, const BinaryPlan& plan, const char* records, size_t count, size_t size, bool flag) {
    // For plans with a fixed size only. With `fixed` 12 and a flag, records lie 13 bytes apart,
    // and the field with place 4 in record 2 is at 2 * 13 + 1 + 4 = 31.
    const size_t storedSize = plan.fixed + flag;
    // Room for the whole block is taken at once, so the pointer holds while the fields are filled
    // in. The places of the steps leave no gap, so every byte gets written.
    uint8_t* const to = out.add(count * storedSize);
    const auto each = [&](const Step& step, auto move) {
        eachOf(count, to + flag + step.place, storedSize, records + step.offset, size, move);
    };
    if (flag) eachOf(count, to, storedSize, records, size, [](uint8_t* stored, const char*) { *stored = 0; });
    for (const Step& step : plan.steps) {
        switch (step.kind) {
            case Step::boolean: each(step, [](uint8_t* stored, const char* at) { *stored = *at != 0; }); break;
            case Step::flag: each(step, [](uint8_t* stored, const char*) { *stored = 0; }); break;
            case Step::value: break;
            default:
                withCopier(step, [&](auto copy) {
                    each(step, [copy, size = step.size](uint8_t* stored, const char* at) { copy(stored, at, size); });
                });
        }
    }
}

void writeList(Writer& out, const FieldType& type, const Notes& notes, const char* at) {
    const size_t count = type.list->size(at);
    const FieldType& item = *type.item;
    // A fixed list has its length from its type, on both sides, and stores no count.
    if (!type.list->fixed) out.count(count);
    if (count == 0) return;
    char* const list = const_cast<char*>(at);          // the list hands out its items for writing only
    const char* first = static_cast<const char*>(type.list->at(list, 0));
    const auto each = [&](auto&& writeItem) {
        for (size_t i = 0; i < count; ++i)
            writeItem(type.list->sideBySide ? first + i * item.size : static_cast<const char*>(type.list->at(list, i)));
    };
    // The notes of the list's field apply to its items, so a narrower stored width or names rule
    // out copying in one piece.
    if (type.list->sideBySide && notes.stored == Stored::asIs && !notes.byName && isCopied(item)) {
        out.add(first, count * item.size);
    } else if (item.shape == Shape::record && !item.record().writeOwn) {
        const BinaryPlan& plan = planOf(item.record());
        const bool flag = hasFlag(item);
        if (plan.fixed && type.list->sideBySide) {
            // 600 records go as blocks of 256, 256 and 88.
            for (size_t i = 0; i < count; i += blockSize)
                writeBlock(out, plan, first + i * item.size, std::min(blockSize, count - i), item.size, flag);
            return;
        }
        each([&](const char* record) {
            if (flag) *out.add(1) = 0;
            writeFields(out, plan, record);
        });
    } else {
        each([&](const char* value) { writeValue(out, item, notes, value); });
    }
}

void writeHeld(Writer& out, const FieldType& type, const Notes& notes, const char* at) {
    const FieldType& item = *type.item;
    const void* held = type.holder->get(const_cast<char*>(at));
    // Comes first, and is called with null as well: a family stores absence in its own way.
    if (item.shape == Shape::record && item.record().writeMember) item.record().writeMember(out, held);
    else if (hasFlag(item) && !held) out.number<uint8_t>(1);
    else if (hasFlag(item)) writeRecord(out, item.record(), static_cast<const char*>(held));
    else if (!held) out.count(0);
    else {
        // Texts and lists begin with a count already and get no second one. An absent text is thus
        // stored like an empty one, as four zero bytes, and readHeld makes an empty text of it.
        if (item.shape != Shape::text && item.shape != Shape::list) out.count(1);
        writeValue(out, item, notes, static_cast<const char*>(held));
    }
}

void writeValue(Writer& out, const FieldType& type, const Notes& notes, const char* at) {
    switch (type.shape) {
        case Shape::boolean: out.number<uint8_t>(*at != 0); break;
        case Shape::text: out.text(*reinterpret_cast<const std::string*>(at)); break;
        case Shape::enumeration:
            if (notes.byName) {
                const int64_t value = wholeNumber(type, at);
                const std::string_view name = type.names().nameOf(value);
                // A value without a name is written as its digits, which readName accepts.
                out.text(name.empty() ? std::to_string(value) : name);
                break;
            }
            [[fallthrough]];
        case Shape::integer: case Shape::real: case Shape::raws:
            if (notes.stored == Stored::asIs && isCopied(type)) out.add(at, type.size);
            else writeNarrow(out, type, notes.stored, at);
            break;
        case Shape::record: writeRecord(out, type.record(), at); break;
        case Shape::list: writeList(out, type, notes, at); break;
        case Shape::optional: case Shape::pointer: writeHeld(out, type, notes, at); break;
        case Shape::custom:
            // Types whose operations offer nothing but a copy, such as Action, end in the failure.
            if (type.custom->write) type.custom->write(out, at);
            else out.fail(formatText("{0} has no binary form", type.name));
            break;
    }
}

// ---- reading ----

void readFields(Reader& in, const BinaryPlan& plan, char* record) {
    // Goes by pointer so that a flag can jump: at index 2 with size 3 it moves to 5, and the loop
    // goes on with 6. Fields that are skipped keep the values they had.
    for (const Step *step = plan.steps.data(), *end = step + plan.steps.size(); step != end; ++step) {
        char* at = record + step->offset;
        switch (step->kind) {
            case Step::boolean: *at = in.flag(); break;
            case Step::flag: if (in.flag()) step += step->size; break;
            case Step::value: readValue(in, *step->type, *step->notes, at); break;
            default:
                if (const uint8_t* from = in.take(step->size))
                    withCopier(*step, [&](auto copy) { copy(at, from, step->size); });
        }
    }
}

/// Without null flag.
void readContents(Reader& in, const Record& record, void* at) {
    // Lives until the contents are read, including all records inside. ok() is asked after it is
    // made, so a failure there stops the descent.
    const Reader::Nesting nesting(in);
    if (!in.ok()) return;
    if (record.readOwn) record.readOwn(in, at);
    else readFields(in, planOf(record), static_cast<char*>(at));
}

void readRecord(Reader& in, const Record& record, char* at) {
    // When the flag says absent, the record in memory stays as it was.
    if (record.storedAsValue || !in.flag()) readContents(in, record, at);
}

void readNarrow(Reader& in, const FieldType& type, Stored stored, char* at) {
    if (stored == Stored::asIs && isCopied(type)) {
        if (const uint8_t* from = in.take(type.size)) std::memcpy(at, from, type.size);
        return;
    }
    const int width = storedWidth(stored, type);
    // Decides how the stored number is widened: the byte 255 is -1 as int8 and 255 as uint8. With
    // asIs the member's own sign counts.
    const bool isSigned = stored != Stored::uint8 && stored != Stored::uint16 && (stored != Stored::asIs || type.isSigned);
    for (int part = 0; part < type.parts; ++part, at += type.width) {
        if (stored == Stored::half) {
            const float value = in.half();
            std::memcpy(at, &value, sizeof value);
        } else if (const uint8_t* from = in.take(size_t(width))) {
            // Describes the number as it is stored, so that wholeNumber can widen it before
            // setWholeNumber fits it to the member.
            const FieldType narrow{.shape = Shape::integer, .size = uint32_t(width), .width = uint8_t(width), .isSigned = isSigned};
            const int64_t value = wholeNumber(narrow, from);
            setWholeNumber(type, at, stored == Stored::whole16 ? value * 1024 : value);
        }
    }
}

/// False, with nothing read, when a record or a part of one is absent or the data ends too early.
bool readBlock(Reader& in, const BinaryPlan& plan, char* records, size_t count, size_t size, bool flag) {
    const size_t storedSize = plan.fixed + flag;
    // Too few bytes need not be an error: an absent record takes only its flag, so a valid block
    // can be shorter. The caller then reads record by record.
    if (in.left() < count * storedSize) return false;
    // Taking 0 bytes gives the current position without moving on.
    const uint8_t* const from = in.take(0);
    const auto each = [&](const Step& step, auto move) {
        eachOf(count, from + flag + step.place, storedSize, records + step.offset, size, move);
    };
    // Gathers all the flags before any record is changed. Places hold only while everything before
    // them is present, but the first absent record or part still has its flag at the expected
    // place, so it is found even though the bytes behind it are shifted.
    uint8_t absent = 0;
    const auto check = [&absent](const uint8_t* stored, const char*) { absent |= *stored; };
    if (flag) eachOf(count, from, storedSize, records, size, check);
    for (const Step& step : plan.steps) if (step.kind == Step::flag) each(step, check);
    if (absent) return false;
    for (const Step& step : plan.steps) {
        switch (step.kind) {
            case Step::boolean: each(step, [](const uint8_t* stored, char* at) { *at = *stored != 0; }); break;
            case Step::flag: case Step::value: break;
            default:
                withCopier(step, [&](auto copy) {
                    each(step, [copy, size = step.size](const uint8_t* stored, char* at) { copy(at, stored, size); });
                });
        }
    }
    // Moves on only now; until here a return of false leaves the reader where it was.
    in.take(count * storedSize);
    return true;
}

void readList(Reader& in, const FieldType& type, const Notes& notes, char* at) {
    const FieldType& item = *type.item;
    size_t count = type.list->size(at);
    if (!type.list->fixed) {
        count = in.count(leastBytes(item, notes));
        // Counts the items at their size in memory, before resize makes them. After a failed count
        // this is false as well, and the list keeps its old items.
        if (!in.mayAllocate(count * item.size)) return;
        type.list->resize(at, 0);                      // so that every item is a new one
        type.list->resize(at, count);
    }
    if (count == 0) return;
    char* first = static_cast<char*>(type.list->at(at, 0));
    const auto each = [&](auto&& readItem) {
        for (size_t i = 0; i < count && in.ok(); ++i)
            readItem(type.list->sideBySide ? first + i * item.size : static_cast<char*>(type.list->at(at, i)));
    };
    if (type.list->sideBySide && notes.stored == Stored::asIs && !notes.byName && isCopied(item)) {
        if (const uint8_t* from = in.take(count * item.size)) std::memcpy(first, from, count * item.size);
    } else if (item.shape == Shape::record && !item.record().readOwn) {
        const Reader::Nesting nesting(in);
        const BinaryPlan& plan = planOf(item.record());
        const bool flag = hasFlag(item);
        // An absent record stays as it is in the list, which is newly made unless the list is
        // fixed.
        const auto one = [&](char* record) { if (!flag || !in.flag()) readFields(in, plan, record); };
        if (!plan.fixed || !type.list->sideBySide) return each(one);
        for (size_t i = 0; i < count && in.ok(); i += blockSize) {
            const size_t end = std::min(count, i + blockSize);
            // A block with something absent falls back to single records; the next block tries the
            // fast way again.
            if (!readBlock(in, plan, first + i * item.size, end - i, item.size, flag))
                for (size_t j = i; j < end && in.ok(); ++j) one(first + j * item.size);
        }
    } else {
        each([&](char* value) { readValue(in, item, notes, value); });
    }
}

void readHeld(Reader& in, const FieldType& type, const Notes& notes, char* at) {
    const FieldType& item = *type.item;
    if (item.shape == Shape::record && item.record().readMember) {
        if (void* member = item.record().readMember(in)) type.holder->take(at, member);
        else type.holder->clear(at);
        return;
    }
    const bool isCounted = !hasFlag(item) && item.shape != Shape::text && item.shape != Shape::list;
    // Must match what writeHeld puts in front of a value. The flag is used up here, which is why a
    // present record goes on to readContents and not to readRecord, where a second flag would be
    // read. A count below 1 means absent.
    const bool isAbsent = hasFlag(item) ? in.flag() : isCounted && in.number<int32_t>() < 1;
    type.holder->clear(at);
    if (isAbsent || !in.mayAllocate(item.size)) return;
    // Made only after the old value is cleared and the size is allowed for.
    char* made = static_cast<char*>(type.holder->make(at));
    if (!made) in.fail(formatText("{0} is abstract", item.name));
    else if (hasFlag(item)) readContents(in, item.record(), made);
    else readValue(in, item, notes, made);
}

void readName(Reader& in, const FieldType& type, char* at) {
    const std::string name = in.text();
    std::optional<int64_t> value = type.names().valueOf(name);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    // A known name comes first. Digits count only if they are the whole text: "12" is taken, "12x"
    // fails.
    if (!value && error == std::errc() && end == name.data() + name.size()) value = number;
    if (value) setWholeNumber(type, at, *value);
    else in.fail(formatText("unknown name \"{0}\"", name));
}

void readValue(Reader& in, const FieldType& type, const Notes& notes, char* at) {
    switch (type.shape) {
        case Shape::boolean: *at = in.flag(); break;
        case Shape::text: *reinterpret_cast<std::string*>(at) = in.text(); break;
        case Shape::enumeration: if (notes.byName) { readName(in, type, at); break; } [[fallthrough]];
        case Shape::integer: case Shape::real: case Shape::raws: readNarrow(in, type, notes.stored, at); break;
        case Shape::record: readRecord(in, type.record(), at); break;
        case Shape::list: readList(in, type, notes, at); break;
        case Shape::optional: case Shape::pointer: readHeld(in, type, notes, at); break;
        case Shape::custom:
            if (type.custom->read) type.custom->read(in, at);
            else in.fail(formatText("{0} has no binary form", type.name));
            break;
    }
}

}  // namespace

void write(Writer& out, const FieldType& type, const void* value, Stored stored) {
    writeValue(out, type, Notes{.stored = stored}, static_cast<const char*>(value));
}
void read(Reader& in, const FieldType& type, void* value, Stored stored) {
    readValue(in, type, Notes{.stored = stored}, static_cast<char*>(value));
}

// ---- families ----

std::string_view writeMemberName(Writer& out, const Record& family, const void* member) {
    // Asks for the class of the object itself, which may be derived from the family, so that
    // reading can make the same class again.
    const std::type_info& actual = family.actualType(member);
    const Registered* found = findRegistered(actual);
    if (!found) out.fail(formatText("a member of the family {0} is not registered: {1}", family.name, actual.name()));
    const std::string_view name = found ? found->name : "";
    out.text(name);
    return name;
}

void writeMemberRecord(Writer& out, const Record& family, const void* member) {
    // Does nothing for a class that is not registered; writeMemberName has reported it by then.
    if (const Registered* found = findRegistered(family.actualType(member))) write(out, *found->type, member);
}

void* readMemberRecord(Reader& in, const Record& family, std::string_view name) {
    const Record* record = findRecord(name);
    // The name comes from the data, and the result is a bare void*. Only a member of the family
    // may be made here, since the caller will use it as one.
    if (!record || !belongsTo(*record, family)) {
        in.fail(formatText("no {0} has the name \"{1}\"", family.name, name));
        return nullptr;
    }
    if ((!record->storedAsValue && in.flag()) || !in.mayAllocate(record->type->size)) return nullptr;
    void* member = record->make();
    if (!member) in.fail(formatText("{0} is abstract", name));
    else readContents(in, *record, member);
    // On success the caller owns the object. After a failure it is destroyed here through its
    // record, which knows the class that the void* has lost.
    if (in.ok()) return member;
    if (member) record->destroy(member);
    return nullptr;
}

void writeFamilyMember(Writer& out, const Record& family, const void* member) {
    const size_t start = out.size();
    // Holds the place for the length and also serves as the stored form of null. A real member has
    // a length of at least 4, for the count of its name, so the two cannot be confused.
    out.count(0);
    if (!member) return;
    writeMemberName(out, family, member);
    writeMemberRecord(out, family, member);
    // The length leaves out its own four bytes: a start of 10 and a size of 40 give 26.
    out.setCount(start, out.size() - start - 4);
}

void* readFamilyMember(Reader& in, const Record& family) {
    // `end` is computed after count has read the length, so it is measured from the byte behind
    // it.
    const size_t length = in.count(), end = in.offset() + length;
    if (length == 0) return nullptr;
    const std::string name = in.text();
    const Record* record = findRecord(name);
    // The last condition keeps the subtraction below from wrapping round when the name runs past
    // the stated length.
    if (record && !belongsTo(*record, family) && in.offset() <= end) {
        in.take(end - in.offset());                    // someone else's class counts as an absent value
        return nullptr;
    }
    void* member = readMemberRecord(in, family, name);
    // A member must end exactly where its length says. After a failure `member` is null already,
    // since readMemberRecord has destroyed it.
    if (in.offset() == end || !in.ok()) return member;
    in.fail(formatText("{0} has another length than it says", name));
    if (member) record->destroy(member);
    return nullptr;
}
