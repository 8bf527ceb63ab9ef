#include <set>
#include <stdexcept>

#include "animation/free_body.h"
#include "animation/motion_files.h"
#include "core/utf8.h"
#include "serialization/files.h"
#include "serialization/json.h"
#include "tools/motions/motions.h"

MotionSource readMotions(const std::string& folder) {
    const auto read = [&](const char* name) {
        const std::string path = folder + "/" + name;
        const std::optional<std::string> text = XFile::ReadAllText(path);
        if (!text) throw std::runtime_error("cannot read " + path);
        return parseJson(*text, path);
    };
    const auto merged = [&](const Json& json, auto value, const char* file) {
        std::vector<std::string> unknown;
        mergeJson(json, typeOf<decltype(value)>, &value, file, &unknown);
        if (!unknown.empty()) throw std::runtime_error(std::string(file) + ": " + value.name + ": there is no " + unknown[0]);
        return value;
    };
    MotionSource set;
    const Json gaits = read("gaits.json"), actions = read("actions.json"), states = read("states.json");
    for (const Json& gait : gaits.items()) set.clips.push_back(merged(gait, Gait(), "gaits.json").clip());
    for (const Json& action : actions.items())
        set.clips.push_back(clipOfMoments(action["name"].asText(), action["moments"]));
    for (const Json& state : states.items()) set.states.push_back(merged(state, MotionState(), "states.json"));
    return set;
}

void makeMotions(const std::string& dataFolder) {
    std::set<std::string> made;
    for (const auto& [path, bytes] : motionFiles(readMotions(dataFolder + "/motions"))) {
        const std::string file = dataFolder + "/" + lowerCase(path);
        if (!XLz4File::writeBytes(file, bytes)) throw std::runtime_error("cannot write " + file);
        made.insert(file);
    }
    for (const std::string& file : XDirectory::GetFiles(dataFolder + "/qavmotions", "*", SearchOption::AllDirectories))
        if (!made.contains(file)) XFile::Delete(file);

    std::unique_ptr<const QAVAnimator> set;
    syncRun(loadQAVMotion(motionFilesBelow(dataFolder), set));
    if (!XFile::WriteAllText(dataFolder + "/motions/check_value.txt", std::to_string(checkValue(*set)) + "\n"))
        throw std::runtime_error("cannot write the check value");
}
