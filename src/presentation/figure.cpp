#include "presentation/figure.h"

#include "engine/template.h"
#include "football/footballer_card.h"
#include "modules/show/player_models.h"
#include "presentation/flat_shadow.h"
#include "presentation/looks/faces.h"
#include "presentation/looks/team_looks.h"

using namespace engine;

/// Whom nobody has described looks like one of the sample figures, always the same.
static std::string modelOf(const PlayerPropertyConfigData& card) {
    constexpr unsigned figures = 24;
    return card.low_model.empty() ? std::to_string(1001 + unsigned(card.ID) * 7 % figures) : card.low_model;
}

static void dress(Handle<Node> figure, const FigureLook& look) {
    const Asset<Material> cloth = look.side          ? look.side->dress(look.isKeeper, look.card)
                                  : look.officialKit ? look.officialKit
                                                     : load<Material>("models/referee");
    const PlayerModelDataPack* const model = PlayerModelModule::Instance().getPlayerModelData(modelOf(look.card));
    for (const Handle<ShownSkin>& shown : figure->all<ShownSkin>(Inactive::see)) {
        shown->materials = {load<Material>("models/skin"), cloth};
        if (!model || !model->low.faceData) continue;
        const Handle<PinchFaceTextureHelper> face = shown->node->add<PinchFaceTextureHelper>();
        face->data = *model->low.faceData;
        face->Init();
    }
    if (!look.side) return;
    PinchFaceBodyHelper::checkIfGK(figure, look.isKeeper);
    constexpr int ofShirt = 1;                         // has no mesh of its own
    const int neck = look.side->clothOf(look.isKeeper).clothNeckId;
    if (neck > ofShirt) PinchFaceBodyHelper::setClothNeck(figure, neck);
}

Handle<Node> makeFigure(const FigureLook& look) {
    const Handle<Node> figure = instantiate(load<Template>("models/poses/stand"));
    if (!figure) {
        XLogger::LogError("加载球员模型失败：" + look.card.name);
        return figure;
    }
    figure->name = look.card.cloth_name;
    figure->setLayer("player", Reach::tree);
    figure->setPosition({0, -100, 0});
    figure->setLocalScale(vecOne * float(look.scale));
    dress(figure, look);
    addShadowOnPitch(figure);
    return figure;
}

Handle<Node> makePiece(Handle<Node> parent, const std::vector<Colour>& kit) {
    const Handle<Node> piece = instantiate(load<Template>("models/piece"), parent);
    for (size_t i = 0; piece && i < 2 && i < kit.size(); ++i)
        piece->child(int(i))->get<ShownMesh>()->ownMaterial().set("_AlbedoColor", kit[i]);
    return piece;
}
