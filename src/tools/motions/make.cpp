#include <set>
#include <stdexcept>

#include "animation/free_body.h"
#include "animation/motion_files.h"
#include "core/utf8.h"
#include "serialization/files.h"
#include "tools/motions/motions.h"

namespace {

/// What one movement has over another one, or has instead of it.
Json over(const Json& like, const Json& own) {
    Json merged = like;
    for (const auto& [key, value] : own.members()) merged.set(key, value);
    return merged;
}

const Json& named(const Json& all, const std::string& name) {
    for (const Json& item : all.items()) if (item["name"].asText() == name) return item;
    throw std::runtime_error("there is no " + name);
}

}  // namespace

MotionSource readMotions(const std::string& folder) {
    const auto read = [&](const char* name) {
        const std::string path = folder + "/" + name;
        const std::optional<std::string> text = XFile::ReadAllText(path);
        if (!text) throw std::runtime_error("cannot read " + path);
        return parseJson(*text, path);
    };
    std::vector<Gait> gaits;
    const Json gaitRows = read("gaits.json"), actions = read("actions.json"), states = read("states.json");
    fromJson(gaitRows, typeOf<std::vector<Gait>>, &gaits, "gaits.json");
    const Workshop workshop(gaits);

    MotionSource set;
    const auto action = [&](const Json& own) {
        const std::string like = own["like"].asText();
        return workshop.action(like.empty() ? own : over(named(actions, like), own));
    };
    for (const Json& own : actions.items()) set.clips.push_back(action(own).clip);
    for (const Json& state : states.items()) {
        MotionNode node;
        const std::string first = state["names"][0].asText();
        if (!state["runs"].isNull()) node = workshop.runs(state["runs"], first, set.clips);
        else node.clip = state["clip"].asText();
        for (const Json& name : state["names"].items()) set.states.push_back({name.asText(), state["loop"].asBool(), false, node});
        for (const Json& name : state["mirrored"].items()) set.states.push_back({name.asText(), state["loop"].asBool(), true, node});
    }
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
