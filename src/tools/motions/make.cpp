/*
 * Turns the JSON descriptions into a motion set and writes it to disk. readMotions builds one tree
 * for a state and gives it to all its names, with a mirrored copy for the names that play left for
 * right. makeMotions writes the files, deletes the others from the motion folder, then loads the
 * result back and stores a check value of it.
 */
#include <set>
#include <stdexcept>

#include "animation/free_body.h"
#include "animation/motion_files.h"
#include "core/utf8.h"
#include "serialization/files.h"
#include "tools/motions/motions.h"

namespace {

/// For a state that plays left for right: what a parameter said about the right now holds for the left.
MotionNode mirrored(MotionNode node) {
    using enum QAVParameter;
    const auto isOneOf = [&](std::initializer_list<QAVParameter> list) {
        return std::ranges::find(list, node.parameter) != list.end();
    };
    const bool isAngle = isOneOf({direction, dribbleDirection, TurnAmount, sideMove, switchAngle,
                                  playerForwardToBallAngle, avoidAngle, GK_Trun_Angle, Angle, BodyAngle});
    const bool isShare = isOneOf({xOffset, GK_Save_X, Dribble_X, throw_in_angle});       // from left to right
    for (MotionNode::Child& child : node.children) {
        // A child is judged by its own parameter, so an angle deeper in the tree is mirrored even
        // where this node goes by something else.
        child.node = mirrored(std::move(child.node));
        if (isAngle) child.threshold = -child.threshold;
        if (isShare) child.threshold = 1 - child.threshold;
    }
    // Rising shares 0.2 and 0.7 have become 0.8 and 0.3; reversing the children makes them rise
    // again.
    if (isAngle || isShare) std::ranges::reverse(node.children);
    return node;
}

}  // namespace

Movements readMotions(const std::string& folder) {
    const auto read = [&](const char* name) {
        const std::string path = folder + "/" + name;
        const std::optional<std::string> text = XFile::ReadAllText(path);
        if (!text) throw std::runtime_error("cannot read " + path);
        return parseJson(*text, path);
    };
    const Json gaits = read("gaits.json"), actions = read("actions.json"), states = read("states.json");
    // The workshop keeps a reference to `actions`, which therefore has to outlive it.
    Workshop workshop(gaits, actions);
    Movements made;
    for (const Json& state : states.items()) {
        const MotionNode node = workshop.node(state, state["names"][0].asText());
        const auto add = [&](const Json& names, bool mirror) {
            for (const Json& name : names.items())
                made.set.states.push_back(
                    {name.asText(), state["loop"].asBool(), mirror, mirror ? mirrored(node) : node});
            for (const auto& [key, list] : {std::pair{"area", &made.areas}, {"step", &made.steps}}) {
                // A state without names on this side has no row, and one with several has a row
                // for the first name only.
                if (state[key].isNull() || names.size() == 0) continue;
                Json row = state[key];
                // The mirrored state takes the next id, 11 after 10, so the descriptions must
                // leave that one free.
                if (mirror) row.set("id", row["id"].asInt() + 1);
                list->push_back({names[0].asText(), row});
            }
        };
        add(state["names"], false);
        add(state["mirrored"], true);
    }
    made.set.clips = std::move(workshop.clips);
    made.touches = std::move(workshop.touches);
    return made;
}

void makeMotions(const std::string& dataFolder) {
    std::set<std::string> made;
    for (const auto& [path, bytes] : motionFiles(readMotions(dataFolder + "/motions").set)) {
        const std::string file = dataFolder + "/" + lowerCase(path);
        if (!XLz4File::writeBytes(file, bytes)) throw std::runtime_error("cannot write " + file);
        // Later compared as plain text with the paths found on disk, so both must be spelt alike.
        made.insert(file);
    }
    // Comes after all writing: a failed write throws before anything is deleted.
    for (const std::string& file : XDirectory::GetFiles(dataFolder + "/qavmotions", "*", SearchOption::AllDirectories))
        if (!made.contains(file)) XFile::Delete(file);

    std::unique_ptr<const QAVAnimator> set;
    // Loaded from disk after the deletion, so the check value belongs to the files as they now
    // are.
    syncRun(loadQAVMotion(motionFilesBelow(dataFolder), set));
    if (!XFile::WriteAllText(dataFolder + "/motions/check_value.txt", std::to_string(checkValue(*set)) + "\n"))
        throw std::runtime_error("cannot write the check value");
}
