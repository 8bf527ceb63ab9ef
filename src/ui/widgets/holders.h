#pragma once
// Templates may name pictures, fonts and materials in place of holding them. Then these load them when the view begins and
// take them away with its end, so that a window which nobody looks at keeps nothing.
#include "ui/framework/view.h"

/// Beside a widget, or something that is seen in the scene. Which of its fields count depends on what stands there.
struct ResourceHolder : UIViewBehaviour {
    std::string spritePath, texturePath, fontGuid, materialPath, shaderName;
    std::vector<std::string> spritePaths;              ///< of a widget that shows several in turn

    void created() override { viewBegins(); }
    void viewBegins() override;
    void viewEnds() override;
    FIELDS(ResourceHolder, spritePath, texturePath, fontGuid, materialPath, shaderName, spritePaths)

  private:
    void put(bool isHeld);
    bool inited = false;
};

/// Beside a holder: "cn_btn_ok" stands for "en_btn_ok" where the player reads English. Icons are the same for all.
struct ImageLanguageHolder : engine::Component {
    static engine::Asset<engine::Sprite> LoadSprite(const std::string& name);
    static engine::Asset<engine::Texture> LoadTexture(const std::string& name);
    static std::string _getLanguageSpritePath(const std::string& name, const std::string& key);
    FIELDS(ImageLanguageHolder)
};

void registerHolders();
