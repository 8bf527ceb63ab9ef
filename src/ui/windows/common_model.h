#pragma once
// One footballer in a part of a window. The lobby's script "Common/CommonModelView" brings and dresses him; without it the
// place stays empty.
#include "football/footballer_card.h"
#include "football/match_info.h"
#include "scripting/table.h"
#include "ui/framework/view.h"

struct CommonModelView final : UIView {
    struct Param {
        PlayerPropertyConfigData cfg_player;
        ClothInfo cloth;
        int cutId = 0;                                 ///< of the kit whose parts he wears: in goal, too, that of his team's others
        engine::Asset<engine::Texture> emblemTex;
        std::string sponsorResName, resShoes;          ///< no boots: he has his own
        int shoesID = 0;
        bool isGK = false, needAnimation = true, animMirror = false;
        float scale = 1;
        std::function<void()> onLoaded;                ///< he stands there, dressed
    };
    explicit CommonModelView(Param param) : param(std::move(param)) {}
    void changeCloth(const ClothInfo& cloth);          ///< before he is there, too

  private:
    void onOpened() override;
    void onClose() override;
    void onModelLoaded(engine::Handle<engine::Node> loaded);
    void displayCloth();

    Param param;
    engine::Handle<engine::Node> model;
    ScriptTable luaView;
    std::shared_ptr<CommonModelView*> self;            // for the script, which may keep its functions for longer
};
