/*
 * Writes files under one folder: as they are, as an LZ4 block, or as a record turned into binary
 * form first. record hands its bytes to pack and pack to write; failed compression or writing
 * throws.
 */
#pragma once
// Where the sample looks are written, in the forms in which the game reads them.
#include <span>
#include <stdexcept>
#include <string>

#include "serialization/binary.h"
#include "serialization/files.h"

struct DataFolder {
    // Joined to names without a separator, so it has to end with one.
    std::string folder;
    void write(const std::string& name, std::string_view bytes) const {
        if (!XFile::WriteAllText(folder + name, bytes)) throw std::runtime_error("cannot write " + folder + name);
    }
    void pack(const std::string& name, std::span<const uint8_t> bytes) const {
        const std::optional<Bytes> block = XLz4File::getLz4Bytes(bytes);
        if (!block) throw std::runtime_error("cannot compress " + name);
        write(name, {reinterpret_cast<const char*>(block->data()), block->size()});
    }
    template <class Record> void record(const std::string& name, const Record& value) const {
        Writer out;
        ::write(out, value);
        pack(name, out.bytes());
    }
};
