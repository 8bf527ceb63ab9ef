/*
 * Measures values by walking the descriptions of their fields, and compares two such walks over
 * the game's roots. memoryOf adds to a value's own size what heldBy finds outside it, and the two
 * call each other through pointers. collect makes an instance of each root, calDiff matches two
 * snapshots by key on three levels, and table turns the result into rows. logChanges keeps the
 * last snapshot between calls, so its first call reports all objects as added.
 */
#include "tools/memory_snapshot.h"

#include "core/date_text.h"
#include "platform/log_handler.h"
#include "serialization/json.h"
#include "tools/object_graph.h"

/// What lies elsewhere.
static int64_t heldBy(const FieldType& type, const void* at) {
    // libstdc++ keeps up to 15 characters inside the string object, whose size is counted already.
    // 16 characters count as 17, with the closing null.
    constexpr size_t shortText = 15;                   // which has room in the text itself
    int64_t all = 0;
    if (type.shape == Shape::text) {
        const size_t length = static_cast<const std::string*>(at)->size();
        return length > shortText ? int64_t(length) + 1 : 0;
    }
    if (type.shape == Shape::list) {
        // The items of a fixed list lie inside the value, where type.size covers them.
        if (!type.list->fixed) all += int64_t(type.list->size(at) * type.item->size);
        // Such items hold nothing elsewhere, so a long list of numbers is measured without a walk.
        // This relies on the order of Shape.
        if (type.item->shape <= Shape::real || type.item->shape == Shape::raws) return all;
    }
    if (type.shape == Shape::pointer) {
        // The target counts in full, its own size included, and again at each other pointer to it.
        // Null holds nothing.
        const void* const held = type.holder->get(const_cast<void*>(at));
        return held ? memoryOf(*type.item, held) : 0;
    }
    static StackPath nowhere;
    // Only what a part holds is added: its own bytes belong to the value around it or to the
    // list's items above. eachPart wants a path, which nobody reads here.
    eachPart(type, at, nowhere, [&](const FieldType& part, const void* inside) { all += heldBy(part, inside); });
    return all;
}
int64_t memoryOf(const FieldType& type, const void* at) { return type.size + heldBy(type, at); }

// ---- a snapshot ----

/// Lists stand as a whole: their items move when one is added.
static void addFields(VMInstance& to, const FieldType& type, const void* at, StackPath& path) {
    eachPart(type, at, path, [&](const FieldType& part, const void* inside) {
        if (part.shape == Shape::record) return addFields(to, part, inside, path);
        // Shapes after raws get no text, so a change inside them shows only when their bytes
        // change.
        const bool isPlain = part.shape <= Shape::raws;
        to.fields[path.ToString()] = {isPlain ? toJson(part, inside) : "", memoryOf(part, inside)};
    });
}

VMMemory::Snapshot VMMemory::collect() {
    Snapshot all;
    everyRoot([&](const std::string& name, const Record& type, const void* object) {
        VMType& group = all[type.name];
        VMInstance& instance = group.instances[name];
        instance.memory = memoryOf(*type.type, object);
        group.memory += instance.memory;
        // Starts empty, since the root's name is the key of the instance already.
        StackPath path;
        addFields(instance, *type.type, object, path);
    });
    return all;
}

// ---- the difference of two ----

/// `compare` gets null for what is missing on a side.
template <class T, class Compare>
static void eachPair(const std::map<std::string, T>& from, const std::map<std::string, T>& to, Compare compare) {
    // Removed and modified keys come first in the order of the map, then the added ones. Equal
    // values are passed over, with all below them.
    for (const auto& [key, value] : from) {
        const auto found = to.find(key);
        if (found == to.end()) compare(DiffKind::Remove, key, &value, nullptr);
        else if (!(value == found->second)) compare(DiffKind::Modified, key, &value, &found->second);
    }
    for (const auto& [key, value] : to) if (!from.contains(key)) compare(DiffKind::Add, key, nullptr, &value);
}

template <class T> static int64_t bytes(const T* of) { return of ? of->memory : 0; }

std::vector<Diff_VMType> VMMemory::calDiff(const Snapshot& from, const Snapshot& to) {
    std::vector<Diff_VMType> types;
    eachPair(from, to, [&](DiffKind kind, const std::string& name, const VMType* a, const VMType* b) {
        Diff_VMType& type = types.emplace_back(kind, name, bytes(a), bytes(b));
        // Stands in for the missing side, so that each instance of a type that came or went is
        // listed as well.
        static const std::map<std::string, VMInstance> none;
        eachPair(a ? a->instances : none, b ? b->instances : none,
                 [&](DiffKind how, const std::string& key, const VMInstance* c, const VMInstance* d) {
                     Diff_VMInstance& instance = type.instances.emplace_back(how, key, bytes(c), bytes(d));
                     // Only here are both c and d set; one that came or went gets no fields.
                     if (how == DiffKind::Modified)
                         eachPair(c->fields, d->fields,
                                  [&](DiffKind what, const std::string& field, const VMField* e, const VMField* f) {
                                      instance.fields.emplace_back(what, field, e ? e->value : "", f ? f->value : "",
                                                                   bytes(e), bytes(f));
                                  });
                 });
    });
    return types;
}

std::string VMMemory::table(const std::vector<Diff_VMType>& changes) {
    std::string text = "变化\t类型\t对象\t字段\t之前\t之后\t内存\t内存";
    const auto add = [&](const auto& one, const std::string& type, const std::string& object,
                         const Diff_VMField& field) {
        text += formatText("\n{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}", nameOf(one.kind), type, object, field.key,
                           field.value_from, field.value_to, one.memory_from, one.memory_to);
    };
    for (const Diff_VMType& type : changes)
        for (const Diff_VMInstance& instance : type.instances) {
            // One that came or went has a single row without a field; a modified one shows only
            // through its fields.
            if (instance.kind != DiffKind::Modified) add(instance, type.type, instance.key, {});
            for (const Diff_VMField& field : instance.fields) add(field, type.type, instance.key, field);
        }
    return text;
}

void VMMemory::logChanges() {
    static Snapshot last;
    Snapshot now = collect();
    const std::string text = table(calDiff(last, now));
    last = std::move(now);
    XLogHandler::sendFile("memory_changes_" + dateText("yyyy_MM_dd_HH_mm_ss") + ".csv",
                          {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
