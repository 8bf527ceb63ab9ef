#pragma once
// The standard CRC-32 of zip and PNG. Animation states are known by the CRC-32 of their full names, so it is worked
// out while compiling wherever the name is written in the code, and it serves wherever a text's hash must be the same
// on every device.
#include <array>
#include <bit>
#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>

struct CRCHelper {
    /// Of a text's UTF-8 bytes; -1 when there is no text.
    static constexpr int32_t CRC32(std::string_view data) {
        return data.empty() ? -1 : finish(add(start, data));
    }
    static constexpr int32_t CRC32(std::span<const uint8_t> bytes) { return finish(add(start, bytes)); }
    /// Of the first `length` bytes; -1 for missing bytes, 0 for a length below 1.
    static constexpr int32_t CRC32(const uint8_t* bytes, int length) {
        if (!bytes) return -1;
        return length < 1 ? 0 : CRC32(std::span(bytes, size_t(length)));
    }

    /// A value's hash, from its fields one by one: what lies between them in memory does not count.
    template <class... Fields> static constexpr int32_t StructCrc32(const Fields&... fields) {
        uint32_t hash = start;
        ((hash = addField(hash, fields)), ...);
        return finish(hash);
    }

  private:
    static constexpr uint32_t start = 0xFFFFFFFF;
    static constexpr int32_t finish(uint32_t hash) { return static_cast<int32_t>(~hash); }

    static constexpr std::array<uint32_t, 256> crcTable = [] {
        std::array<uint32_t, 256> table{};
        for (uint32_t i = 0; i < 256; ++i) {
            uint32_t entry = i;
            for (int bit = 0; bit < 8; ++bit) entry = entry & 1 ? 0xEDB88320 ^ (entry >> 1) : entry >> 1;
            table[i] = entry;
        }
        return table;
    }();

    // Clang works these out while compiling only because they are no templates.
    static constexpr uint32_t add(uint32_t hash, std::string_view text) {
        for (const char byte : text) hash = crcTable[(hash ^ static_cast<uint8_t>(byte)) & 0xFF] ^ (hash >> 8);
        return hash;
    }
    static constexpr uint32_t add(uint32_t hash, std::span<const uint8_t> bytes) {
        for (const uint8_t byte : bytes) hash = crcTable[(hash ^ byte) & 0xFF] ^ (hash >> 8);
        return hash;
    }

    template <class T> static constexpr uint32_t addField(uint32_t hash, T field) {
        if constexpr (std::is_floating_point_v<T>) {
            if (field == 0) field = 0;                 // -0.0 equals 0.0
        } else {
            static_assert(std::has_unique_object_representations_v<T>, "hand over the fields one by one");
        }
        return add(hash, std::bit_cast<std::array<uint8_t, sizeof(T)>>(field));
    }
};
