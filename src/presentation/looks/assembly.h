#pragma once
// Puts figures together: a skeleton, and the parts that a footballer's description names, from "player/low_model/" for
// matches or "player/high_model/" for the lobby. What his kit, his club and his place want takes the place of his own.
#include "core/routine.h"
#include "engine/shown.h"

/// What is asked for. Only the name is needed.
struct ModelRequest {
    std::string modelName;                             ///< of a file below "player/sample/"
    bool isLowModel = false;
    bool isGK = false;
    int clothNeckId = 0;                               ///< the kit's collar; 0: that of his own shirt
    int clothTemplateId = 0;
    std::vector<int> replaceIds;                       ///< parts that the kit brings along, as "ClothModuleService" knows them
    bool headHighModel = false;                        ///< a head of the lobby on a body of the match
    std::string shoesResName;                          ///< the club's boots; empty: his own
    std::string footballer;                            ///< his name, for the log
};

/// Goes on over later frames when it takes long. The figure stands at the origin, its parts named by their folders: "hair",
/// "cloth". Whoever has no description, or a broken one, looks like the first sample figure, and the log names him. Who does
/// not want the figure any more says false; then it ends. It is null where not even the first one is there.
Routine loadModelCor(ModelRequest request, std::function<bool(engine::Handle<engine::Node> root)> onLoaded);

/// What he was put together as: "man_slim_long" is a man, of which build, and with which sleeves.
struct ModelAvatar : engine::Component {
    std::string avatarName;
    bool isLowModel = false;
    std::string folder() const;
    FIELDS(ModelAvatar, avatarName, isLowModel)
};

/// In scenes: a figure by its name, as matches or the lobby show it.
struct ShownFigure : engine::Component {
    std::string model;
    bool isLowModel = false, isGK = false;
    void created() override;
    FIELDS(ShownFigure, model, isLowModel, isGK)
};

/// Changes of a figure that stands already.
struct PinchFaceBodyHelper {
    static void checkIfGK(engine::Handle<engine::Node> model, bool isGk);                  ///< goalkeepers have gloves, and maybe another body
    /// The shirt with another collar. An unknown one leaves it as it is.
    static void setClothNeck(engine::Handle<engine::Node> model, int clothNeckId);
    /// Boots by their name. Unknown ones leave him those that he has.
    static void setShoes(engine::Handle<engine::Node> model, const std::string& resName);
};
