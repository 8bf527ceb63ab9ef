#pragma once
// Scene objects as files. A template describes a node with its components and everything below it:
//
//     { "name": "FightSkip", "layer": "UI",
//       "components": [ {"type": "Box", "extra": [200, 80]}, {"type": "HoldButton", "caption": "#caption"} ],
//       "nodes": [ {"id": "caption", "name": "text", "components": [ {"type": "Label", "text": "Skip"} ]},
//                  {"id": "frame", "use": "ui/common/frame", "active": false} ] }
//
// "#id" stands for a node, or its component of the field's type, in the same file; other references are asset paths.
// Missing fields keep their defaults. Unknown types and fields are logged and skipped. A scene is such a file too; its
// "sky" and "ambient" belong to the scene.
#include <nlohmann/json_fwd.hpp>

#include "engine/assets.h"
#include "engine/node.h"

namespace engine {

struct Template {
    std::string path;
    std::shared_ptr<const nlohmann::ordered_json> content;
};
template <> struct AssetKind<Template> {
    static constexpr const char* extensions[] = {".json"};
    static std::shared_ptr<Template> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Template> standIn();        ///< an empty node called "broken"
};

/// Makes the template's nodes. They wake up once the whole tree has its fields and references. A missing template gives
/// an empty handle and a log line.
Handle<Node> instantiate(const Asset<Template>&, Handle<Node> parent = {}, Keep = Keep::local);
/// Writes a node in the form of a template: without defaults, in the order of the field lists.
std::string save(Handle<Node>);

/// Fills a record from JSON in the form that components have in templates.
void readRecord(std::span<const uint8_t> json, const Record&, void* record, const std::string& path);
template <class T> T readRecord(std::span<const uint8_t> json, const std::string& path) {
    T made;
    readRecord(json, T::fieldList(), &made, path);
    return made;
}

}  // namespace engine
