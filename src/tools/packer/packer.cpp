/*
 * Reads each kind of source data, checks or compiles it where that is needed, and writes the
 * result into the package folder through one PackageWriter. pack runs one function for each kind,
 * and their files all pass through add, which notes the path and writes only if the bytes differ.
 * finish then deletes whatever lies in the folder without a noted path, so it has to come after
 * the last add.
 */
#include "tools/packer/packer.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "ai/tree_files.h"
#include "coach/ai/view.h"
#include "coach/goals/goal.h"
#include "config/config_reader.h"
#include "config/tables/files.h"
#include "core/utf8.h"
#include "match/goals/goal_config.h"
#include "match/kinds/set_up.h"
#include "match/leaves/register.h"
#include "scripting/lua_loader.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

// ---- the package ----

/// In its normal form, for `finish` deletes what it finds there under another path than `add` has noted.
PackageWriter::PackageWriter(const std::string& to) : folder((std::filesystem::path(to) / "assets/").lexically_normal()) {}

// The path is noted before the comparison, so that an unchanged file also counts as wanted and
// survives finish. Only real writes raise the count.
void PackageWriter::add(const std::string& path, std::span<const uint8_t> bytes) {
    paths.insert(folder + path);
    const std::optional<Bytes> old = XFile::ReadAllBytes(folder + path);
    if (old && std::ranges::equal(*old, bytes)) return;
    if (!XFile::WriteAllBytes(folder + path, bytes)) throw std::runtime_error("cannot write " + folder + path);
    ++changed;
}

// add compares compressed blocks, so a file stays untouched only if the same input gives the same
// block again.
void PackageWriter::addPacked(const std::string& path, std::span<const uint8_t> bytes) {
    const std::optional<Bytes> block = XLz4File::getLz4Bytes(bytes);
    if (!block) throw std::runtime_error("cannot compress " + path);
    add(path, *block);
}

// A missing source is not noted either, so a copy left from an earlier run is deleted by finish.
void PackageWriter::copy(const std::string& path) {
    if (const std::optional<Bytes> bytes = XFile::ReadAllBytes(ResPath::ResEditor + path)) add(path, *bytes);
}

void PackageWriter::finish() {
    for (const std::string& file : XDirectory::GetFiles(folder, "*", SearchOption::AllDirectories)) {
        if (paths.contains(file)) continue;
        XFile::Delete(file);
        ++changed;
    }
}

// ---- kinds of data ----

static void packTables(PackageWriter& package) {
    for (const TableFile& file : tableFiles()) {
        // file.make gives an untyped container; readRows fills it and write stores it, both by the
        // same description of the rows.
        const std::shared_ptr<void> rows = file.make();
        ConfigReader::readRows(file.name, *file.rows, rows.get(), file.array);
        Writer out;
        write(out, *file.rows, rows.get());
        package.addPacked(lowerCase(ResPath::DIR_CONFIG + std::string(file.name)), out.bytes());
    }
    // The game reads these as texts: its first words, which may be newer than the program, and a script for developers.
    package.copy("config/update.csv");
    package.copy("config/coach/CoachTemporaryScript.csv");
}

static void packTrees(PackageWriter& package) {
    registerTreeNodes();
    registerCoachLeaves();
    const std::string data = ResPath::ResEditor;
    for (const char* folder : {"AI_configs", "coachai"}) {
        for (const std::string& file : XDirectory::GetFiles(data + folder, "*.json", SearchOption::TopDirectoryOnly)) {
            // The path loses the data folder here and its five characters of ".json" below:
            // AI_configs/Guard.json is packed as ai_configs/guard.
            const std::string path = file.substr(data.size());
            const Task tree = parseTree(XFile::ReadAllText(file).value_or(""), path);
            package.add(lowerCase(path.substr(0, path.size() - 5)), compileTree(*tree));
        }
    }
}

static void packGoals(PackageWriter& package) {
    const auto textOf = [](const char* file) { return XFile::ReadAllText(std::string(ResPath::ResEditor) + file).value_or(""); };
    // What parse returns is not used here; the package gets the texts themselves, after both have
    // been read.
    XGoalConfig::parse(textOf("goalconfig.json"), "goalconfig.json");
    checkCoachGoals(textOf("coachgoals.json"));
    package.copy("goalconfig.json");
    package.copy("coachgoals.json");
}

static void packSetUps(PackageWriter& package) {
    for (const std::string& name : setUpNames()) {
        readSetUp(name);                               // refuses a wrong one
        package.copy("matches/" + name + ".json");
    }
}

static void packScripts(PackageWriter& package) {
    const std::string data = std::string(ResPath::ResEditor) + "scripts/";
    for (const std::string& file : XDirectory::GetFiles(data, "*.lua", SearchOption::AllDirectories)) {
        const std::string text = XFile::ReadAllText(file).value_or("");
        checkScript(text, file);
        package.addPacked(ResPath::ResLua + file.substr(data.size()), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    }
}

/// What the game reads as people wrote it: all but the folders above, and what only tools need.
static void copyFiles(PackageWriter& package) {
    // Only the first part of a path is compared. A file without a folder is compared by its whole
    // name, so goalconfig.json is copied here once more; add finds the same bytes and leaves it.
    static constexpr std::string_view others[] = {"AI_configs", "coachai", "config", "matches", "motions", "scripts"};
    const std::string data = ResPath::ResEditor;
    for (const std::string& file : XDirectory::GetFiles(data, "*", SearchOption::AllDirectories)) {
        const std::string path = file.substr(data.size());
        if (std::ranges::find(others, std::string_view(path).substr(0, path.find('/'))) == std::end(others)) package.copy(path);
    }
}

void pack(PackageWriter& package) {
    // A kind that throws ends the run before finish, so nothing is deleted then.
    for (const auto kind : {packTables, packTrees, packScripts, packGoals, packSetUps, copyFiles}) kind(package);
    package.finish();
}
