#pragma once
// Other pictures in other editions of the game. On the root of a scene, for its pictures and those that are loaded by
// name while it stands:
//
//     {"type": "SceneLocalization", "texs": [
//         {"path": "models/boards", "children": [{"key": "kp27xe", "path": "models/boards_abroad"}]}]}
#include "engine/node.h"

struct SceneLocalization : engine::Component {
    struct LZItem {
        std::string key;                               ///< of the edition
        std::string path;                              ///< empty: it shows the usual one
        FIELDS(LZItem, key, path)
    };
    struct LZGroup {
        std::string path;                              ///< of the usual picture
        std::vector<LZItem> children;
        FIELDS(LZGroup, path, children)
    };
    std::vector<LZGroup> texs;
    void created() override;
    void ending() override;
    FIELDS(SceneLocalization, texs)
};
