#include "presentation/figure.h"

#include "config/settings/switches.h"
#include "engine/template.h"
#include "football/footballer_card.h"
#include "presentation/flat_shadow.h"
#include "presentation/looks/assembly.h"
#include "presentation/looks/team_looks.h"
#include "resources/settings.h"

using namespace engine;

/// The kit takes the place of the plain cloth, wherever that is.
static void dress(Handle<Node> figure, const FigureLook& look) {
    for (const Handle<ShownSkin>& shown : figure->all<ShownSkin>(Inactive::see))
        for (Asset<Material>& material : shown->materials)
            if (material && material->name == "cloth") {
                if (look.side) material = look.side->dress(*material, look.isKeeper, look.card);
                else if (look.officialKit) material = look.officialKit;
            }
}

static ModelRequest requestOf(const FigureLook& look) {
    const PlayerPropertyConfigData& card = look.card;
    ModelRequest request{.modelName = card.low_model, .isLowModel = true, .isGK = look.side && look.isKeeper,
                         .headHighModel = GameSettingModule::Instance().useHeadHighModelInMatch(), .footballer = card.name};
    if (FuncSwitchConfig::Singleton().UseHighModelOnTheMatch) request.modelName = card.high_model, request.isLowModel = false;
    request.clothNeckId = 1;                           // of officials
    if (!look.side) return request;
    const ClothInfo& kit = look.side->clothOf(false);  // keepers have the collar and the boots of the others
    request.clothNeckId = kit.clothNeckId, request.clothTemplateId = kit.clothId, request.replaceIds = kit.replaceIds;
    request.shoesResName = look.side->shoes();
    return request;
}

Handle<Node> makeFigure(const FigureLook& look) {
    Handle<Node> figure;
    syncRun(loadModelCor(requestOf(look), [&](Handle<Node> made) { return bool(figure = made); }));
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
