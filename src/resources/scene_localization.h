#pragma once
// Other pictures in other editions of the game. On the root of a scene, for its pictures and those that are loaded by
// name while it stands:
//
//     {"type": "SceneLocalization", "texs": [
//         {"path": "models/boards", "children": [{"key": "kp27xe", "path": "models/boards_abroad"}]}]}
#include <map>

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
    void created() override { hook(), exchange(); }
    void ending() override;
    /// From now on, for pictures that are loaded by name.
    void hook();
    /// In the materials that the scene has now, that of its sky too.
    void exchange() const;
    FIELDS(SceneLocalization, texs)

  private:
    std::map<std::string, std::string> replaced() const;
};
