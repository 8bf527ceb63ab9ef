#pragma once
// What the client and the servers say to each other: records in the form of Protocol Buffers, each with its number.
//
//     struct C2RsEnterRoom : Message {
//         int64_t RoomId = 0, PlayerId = 0;
//         MESSAGE(C2RsEnterRoom, RoomId, PlayerId)
//     };
//
//     const std::vector<uint8_t> body = encode(C2RsEnterRoom{.RoomId = room, .PlayerId = me});
//     const auto answer = decode<Rs2CEnterRoom>(received);
//
// The servers know fields by their numbers, which count from 1 in the order of the list; `.number` makes a jump. So a
// list never changes but at its end. A member's default is what its absence means, and is not sent. An inner record is
// optional, or always sent.
//
// Compilers know the defaults of a class inside another only at the end of the outer one. So where that one holds it as
// an optional, it has a constructor.
#include "net/protocol/message_ids.h"
#include "serialization/binary.h"

/// What every message is, and every record inside one.
struct Message {
    /// Fields that only a newer server knows. They are written again, behind the others.
    std::vector<uint8_t> unknownFields;
    FIELDS(Message)
};

/// What a field says behind its name, in brackets.
struct MessageNotes {
    int number = 0;                                    ///< where it is not the next one after the field before
    bool required = false;                             ///< always written, also when it is zero
    bool packed = false;                               ///< a list of numbers in one block
    const char* name = nullptr;                        ///< where C++ has another use for the word
};

/// The fields of a message. Its number stands under its name in `NetMsgId`.
#define MESSAGE(T, ...) MESSAGE_AS(T, T, __VA_ARGS__)
/// The same for one whose number has another name.
#define MESSAGE_AS(id, T, ...) \
    static constexpr NetMsgId msgId = NetMsgId::id; \
    MESSAGE_PART(T, __VA_ARGS__)
/// The fields of a record that only travels inside messages, or has no number.
#define MESSAGE_PART(T, ...) \
    [[maybe_unused]] static constexpr const char* fieldListName = #T; \
    template <class Self = T> static const Record& fieldList() { \
        static constexpr std::array<MessageNotes, 0 EACH(FIELDS_ONE, , __VA_ARGS__)> notes{ \
            EACH(MESSAGE_NOTES, , __VA_ARGS__)}; \
        static constexpr std::array<Field, notes.size()> list{EACH(MESSAGE_FIELD, Self, __VA_ARGS__)}; \
        static constexpr MessageBase base{::describe<Message>({}, nullptr), notes}; \
        static constexpr Record record = ::describe<Self>(list, []() -> const Record* { return &base; }); \
        return record; \
    }

template <class M> inline constexpr int idOf = static_cast<int>(M::msgId);

void writeMessage(Writer& out, const Record& type, const void* message);
/// Reads all that is left. Fields that the bytes don't have stay as they are. Says in `in` what is wrong, and where.
void readMessage(Reader& in, const Record& type, void* message);

std::vector<uint8_t> encodeMessage(const Record& type, const void* message);
/// Throws std::runtime_error.
void decodeMessage(const Record& type, void* message, std::span<const uint8_t> body);

template <class M> std::vector<uint8_t> encode(const M& message) { return encodeMessage(M::fieldList(), &message); }
template <class M> M decode(std::span<const uint8_t> body) {
    M message;
    decodeMessage(M::fieldList(), &message, body);
    return message;
}

// ---- behind the macros ----

/// `Message` as the base of one type: the place where that type's notes are found.
struct MessageBase : Record { std::span<const MessageNotes> notes; };

#define MESSAGE_NOTES(c, entry) FIELDS_JOIN(MESSAGE_NOTES_, FIELDS_KIND(FIELDS_PROBE entry))(entry)
#define MESSAGE_NOTES_PLAIN(member) MessageNotes{},
#define MESSAGE_NOTES_NOTED(entry) MESSAGE_NOTES_OF entry
#define MESSAGE_NOTES_OF(member, ...) MessageNotes{__VA_ARGS__},
#define MESSAGE_FIELD(T, entry) FIELDS_JOIN(MESSAGE_FIELD_, FIELDS_KIND(FIELDS_PROBE entry))(T, entry)
#define MESSAGE_FIELD_PLAIN(T, member) FIELDS_PLAIN(T, member)
#define MESSAGE_FIELD_NOTED(T, entry) MESSAGE_FIELD_WITH_NOTES(T, FIELDS_OPEN entry)
#define MESSAGE_FIELD_WITH_NOTES(...) MESSAGE_FIELD_WITH_NOTES_(__VA_ARGS__)
#define MESSAGE_FIELD_WITH_NOTES_(T, member, ...) \
    Field{nameOr(MessageNotes{__VA_ARGS__}, #member), offsetof(T, member), &typeOf<decltype(T::member)>, {}},
constexpr const char* nameOr(const MessageNotes& notes, const char* member) { return notes.name ? notes.name : member; }
