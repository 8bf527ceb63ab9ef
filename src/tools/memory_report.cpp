/*
 * Sends two tab-separated tables to the log handler: the loaded assets with the totals of heap and
 * scripts, and the large values that can be reached from the game's roots. assetTable measures
 * each held asset by its kind. codeTable sends each root through Large, which goes down into the
 * parts until it meets the innermost ones above its limit, and then adds the loaded tables.
 */
#include "tools/memory_report.h"

#include <malloc.h>

#include "config/loaded_tables.h"
#include "core/date_text.h"
#include "engine/held_assets.h"
#include "engine/mesh.h"
#include "engine/texture.h"
#include "platform/log_handler.h"
#include "platform/profilers.h"
#include "resources/manager.h"
#include "scripting/lua_helper.h"
#include "tools/memory_snapshot.h"
#include "tools/object_graph.h"

// sizeof does not evaluate lists[0], so an empty list is allowed and counts 0. Spare capacity is
// not counted.
template <class... Lists>
static size_t bytesOf(const Lists&... lists) {
    return ((lists.size() * sizeof(lists[0])) + ...);
}

struct Sized { const char* type; size_t bytes; };
static Sized measure(const engine::HeldAsset& held) {
    if (const auto* const texture = held.as<engine::Texture>())        // on the card or not, a pixel has four bytes
        return {"Texture", size_t(texture->width()) * size_t(texture->height()) * 4};
    if (const auto* const mesh = held.as<engine::Mesh>()) {
        size_t bytes =
            bytesOf(mesh->vertices, mesh->normals, mesh->tangents, mesh->colours, mesh->weights, mesh->bindPoses);
        for (const auto& section : mesh->sections) bytes += bytesOf(section);
        for (const auto& uv : mesh->uv) bytes += bytesOf(uv);
        return {"Mesh", bytes};
    }
    // Any other kind counts with the size of its file and has no type in the table.
    return {"", held.fileSize};
}

std::string ProfilerMemory::assetTable() {
    std::string text = "资源路径\t类型\t内存大小\t内存大小";
    const auto add = [&text](const std::string& name, const char* type, int64_t bytes) {
        text += formatText("\n{0}\t{1}\t{2}\t{3}", name, type, bytes, ProfilerTimer::size2string(bytes));
    };
    int64_t all = 0;
    for (const engine::HeldAsset& held : engine::allHeldAssets()) {
        const Sized size = measure(held);
        add(held.path, size.type, int64_t(size.bytes));
        all += int64_t(size.bytes);
    }
    // Blocks that malloc maps on their own are in hblkhd and in neither uordblks nor arena, so
    // both sums below add them.
    const struct mallinfo2 heap = mallinfo2();
    add("资源总内存", "", all);
    add("used heap", "", int64_t(heap.uordblks + heap.hblkhd));
    add("heap", "", int64_t(heap.arena + heap.hblkhd));
    add("scripts", "", LuaHelper::GetLuaMemory());
    add("program", "", memoryInUse());
    return text;
}

static void show(const char* kind, const std::string& text) {
    XLogHandler::sendFile(kind + dateText("yyyy_MM_dd_HH_mm") + ".csv",
                          {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
void ProfilerMemory::logQmotorMem() {
    // Comes first, so that the table leaves out what this call drops.
    ResManger::unloadAllUnused();
    show("memory_", assetTable());
}

// ---- what is no asset ----

struct Large {
    static constexpr int64_t least = 131072;
    std::string table = "引用次数\t值内存\t值内存\t引用内存\t引用内存\t路径";
    int rows = 0;
    int64_t all = 0;

    void add(int64_t count, int64_t own, int64_t held, const std::string& path) {
        table += formatText("\n{0}\t{1}\t{2}\t{3}\t{4}\t{5}", count, own, ProfilerTimer::size2string(own), held,
                            ProfilerTimer::size2string(held), path);
    }
    // A value gets a row only if no part of it is large itself. Of a record with 500000 bytes,
    // 300000 of them in one list of numbers, only the list is shown. The first column is the
    // number of direct parts.
    void look(const FieldType& type, const void* at, StackPath& path) {
        const int64_t held = memoryOf(type, at);
        if (held <= least) return;
        int64_t parts = 0;
        const int before = rows;
        eachPart(type, at, path, [&](const FieldType& part, const void* inside) { ++parts, look(part, inside, path); });
        if (rows != before) return;                    // the large one is inside
        add(parts, type.size, held, path.ToString());
        ++rows;
        all += held;
    }
};

std::string ProfilerMemory::codeTable() {
    Large large;
    everyRoot([&](const std::string& name, const Record& type, const void* object) {
        StackPath path;
        path.push(name);
        large.look(*type.type, object, path);
    });
    size_t rows = 0, bytes = 0;
    for (const auto& [name, table] : loadedTables()) {
        if (int64_t(table.bytes) > Large::least) large.add(int64_t(table.rows), int64_t(table.row->size), int64_t(table.bytes), "table " + name);
        rows += table.rows, bytes += table.bytes;
    }
    large.add(int64_t(rows), 0, int64_t(bytes), "all tables");
    // Covers the rows that look found: add alone changes neither rows nor all, so the loaded
    // tables are not in this sum.
    large.add(large.rows, 0, large.all, "total");
    return large.table;
}
void ProfilerMemory::logCodeMem() { show("code_memory_", codeTable()); }
