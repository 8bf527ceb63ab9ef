#pragma once
// What has changed in the game since a while ago: which objects came, which went, and which values of the others are
// new. For leaks, and for whatever changes although it should not.
//
//     const auto before = VMMemory::collect();
//     ...
//     const std::vector<Diff_VMType> changes = VMMemory::calDiff(before, VMMemory::collect());
#include <map>

#include "serialization/values.h"

ENUM(DiffKind, Add, Remove, Modified)

/// A value inside an object: its place, its text and its bytes with all that it holds.
struct VMField {
    std::string value;
    int64_t memory = 0;
    bool operator==(const VMField&) const = default;
};
struct VMInstance {
    int64_t memory = 0;
    std::map<std::string, VMField> fields;
    bool operator==(const VMInstance&) const = default;
};
struct VMType {
    int64_t memory = 0;
    std::map<std::string, VMInstance> instances;       ///< by the names that `everyRoot` gives them
    bool operator==(const VMType&) const = default;
};

struct Diff_VMField {
    DiffKind kind{};
    std::string key, value_from, value_to;
    int64_t memory_from = 0, memory_to = 0;
};
struct Diff_VMInstance {
    DiffKind kind{};
    std::string key;
    int64_t memory_from = 0, memory_to = 0;
    std::vector<Diff_VMField> fields;                  ///< of one that was there before and is still
};
struct Diff_VMType {
    DiffKind kind{};
    std::string type;
    int64_t memory_from = 0, memory_to = 0;
    std::vector<Diff_VMInstance> instances;
};

struct VMMemory {
    using Snapshot = std::map<std::string, VMType>;    ///< by the names of the types
    static Snapshot collect();
    static std::vector<Diff_VMType> calDiff(const Snapshot& from, const Snapshot& to);
    /// A row for each object that came or went, and for each value that is new.
    static std::string table(const std::vector<Diff_VMType>& changes);
    /// Shows them in the browser with the log: what has changed since the last call.
    static void logChanges();
};

/// Bytes of a value, with those of its texts, lists and pointers.
int64_t memoryOf(const FieldType& type, const void* at);
