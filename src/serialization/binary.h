#pragma once
// The game's one binary form, in which it stores and exchanges records: nothing but the fields, in the order of their
// list, little-endian, without names, tags or lengths.
//
//     Writer out;                                     Reader in(bytes);
//     write(out, matchInfo);                          auto matchInfo = read<std::optional<MatchInfo>>(in);
//     send(out.bytes());                              if (!in.ok()) XLogger::LogError(in.error());
//
//     records            a byte that is 0 (or 1: the record is absent, nothing follows), then the fields;
//                        those stored as values have no such byte
//     texts, lists       a 32-bit count, then the UTF-8 bytes or the items; an absent one is an empty one
//     fixed arrays       the items alone
//     optional values    that have neither of these: a 32-bit count of 0 or 1
//     enumerations       their 32-bit value; in table rows (`byName`) their name
//     family members     the length in bytes (0: absent), the class name, the record
//
// Bytes may come from anywhere: a Reader never reads past its end and never allocates more than its input warrants.
#include <bit>
#include <cstring>
#include <string>

#include "serialization/fields.h"

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

class Reader {
  public:
    /// The bytes must outlive the reader; what it reads is copied.
    explicit Reader(std::span<const uint8_t> bytes) : begin(bytes.data()), at(begin), end(begin + bytes.size()) {}

    /// After the first failure every read gives zeros, and what was read before is worthless too.
    bool ok() const { return why.empty(); }
    const std::string& error() const { return why; }
    void fail(std::string_view what);                  ///< keeps the first failure, with its place

    size_t offset() const { return size_t(at - begin); }
    size_t left() const { return size_t(end - at); }

    /// The next `count` bytes; null when fewer are left.
    const uint8_t* take(size_t count) {
        if (count > left()) [[unlikely]] {
            fail("the data ends too early");
            return nullptr;
        }
        const uint8_t* taken = at;
        at += count;
        return taken;
    }
    template <class T> requires std::is_arithmetic_v<T> T number() {
        T value{};
        if (const uint8_t* from = take(sizeof(T))) std::memcpy(&value, from, sizeof(T));
        return value;
    }
    bool flag() { return number<uint8_t>() != 0; }
    float half();
    uint32_t varuint32();
    uint64_t varuint64();
    std::string text();                                ///< invalid UTF-8 comes out as U+FFFD
    void skipText() { take(count()); }
    /// The count of a list whose items take at least so many bytes each. Negative ones fail, and those that cannot be.
    size_t count(size_t leastItemBytes = 1);

    /// Must be asked before memory is allocated for what is being read.
    bool mayAllocate(size_t bytes);
    /// Says for its lifetime that a record inside another is being read. Endless nesting fails.
    class Nesting {
      public:
        explicit Nesting(Reader& reader) : in(reader) { if (++in.depth > deepest) in.fail("nested too deeply"); }
        ~Nesting() { --in.depth; }
        Nesting(const Nesting&) = delete;

      private:
        Reader& in;
    };

    static constexpr int deepest = 200;
    /// How much memory the input may ask for: so many bytes for each of its own, beside a first megabyte.
    static constexpr size_t memoryRatio = 64, memoryAlways = 1 << 20;

  private:
    const uint8_t *begin, *at, *end;
    size_t allocated = 0;
    int depth = 0;
    std::string why;
};

class Writer {
  public:
    std::span<const uint8_t> bytes() const { return {start.get(), size()}; }
    size_t size() const { return size_t(at - start.get()); }
    void clear() { at = start.get(); }                 ///< keeps the memory for the next use

    /// Room for so many bytes, which the caller fills before the next call.
    uint8_t* add(size_t count) {
        if (count > size_t(end - at)) [[unlikely]] grow(count);
        uint8_t* added = at;
        at += count;
        return added;
    }
    void add(const void* from, size_t count) { if (count) std::memcpy(add(count), from, count); }
    template <class T> requires std::is_arithmetic_v<T> void number(std::type_identity_t<T> value) {
        std::memcpy(add(sizeof(T)), &value, sizeof(T));
    }
    void half(float value);
    void varuint(uint64_t value);
    void text(std::string_view text);
    void count(size_t count);
    void setCount(size_t at, size_t count);            ///< fills in a count that was written before it was known

    /// A value that has no binary form: the bytes are worthless. The first failure is kept.
    void fail(std::string_view what) { if (why.empty()) why = what; }
    bool ok() const { return why.empty(); }
    const std::string& error() const { return why; }

  private:
    void grow(size_t count);

    std::unique_ptr<uint8_t[]> start;
    uint8_t *at = nullptr, *end = nullptr;
    std::string why;
};

/// Any value that a field may hold.
void write(Writer& out, const FieldType& type, const void* value, Stored stored = Stored::asIs);
/// The value must be newly made: what is absent in the data stays as its constructor left it.
void read(Reader& in, const FieldType& type, void* value, Stored stored = Stored::asIs);

template <class T> void write(Writer& out, const T& value) { write(out, typeOf<T>, &value); }
template <class T> void read(Reader& in, T& value) { read(in, typeOf<T>, &value); }
template <class T> T read(Reader& in) {
    T value{};
    read(in, typeOf<T>, &value);
    return value;
}

// Families with a form of their own are made of these. The family is the field list of its head.
std::string_view writeMemberName(Writer& out, const Record& family, const void* member);     ///< that of its class
void writeMemberRecord(Writer& out, const Record& family, const void* member);
/// Makes a member of the named class and reads it. Null when the record is absent, and when reading fails, also because
/// the name is unknown or that of a class outside the family.
void* readMemberRecord(Reader& in, const Record& family, std::string_view name);
