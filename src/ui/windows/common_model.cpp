/*
 * Hands a footballer's card, kit and boots to a Lua object and dresses the model that it brings.
 * The values are set before showView passes the object on. The model arrives through
 * onModelLoaded, and a kit changed before that waits in `param`.
 */
#include "ui/windows/common_model.h"

#include "net/services/looks.h"
#include "presentation/looks/team_looks.h"
#include "presentation/showroom.h"
#include "scripting/script_class.h"
#include "serialization/json.h"
#include "ui/framework/script_windows.h"

void CommonModelView::onOpened() {
    const ScriptTable module = ScriptTable::ofScript("Common/CommonModelView");
    luaView = module ? module.call<ScriptTable>("new").value_or(ScriptTable()) : ScriptTable();
    if (!luaView) return;
    // The script's function holds only a weak reference to this. Once onClose resets it, a late
    // call does nothing instead of reaching a view that is gone.
    self = std::make_shared<CommonModelView*>(this);
    luaView.set("onModelLoaded", ProgramFunction([view = std::weak_ptr(self)](ScriptCall& call) {
        if (const auto alive = view.lock()) (*alive)->onModelLoaded(call.take<engine::Handle<engine::Node>>());
    }));
    // A copy, so the name put on the shirt does not alter the card in `param`.
    PlayerPropertyConfigData card = param.cfg_player;
    card.cloth_name = TeamLooks::nameOnShirt(card);
    luaView.set("CSTemplateID", card.ID);
    luaView.set("CSPropertyConfig", card);
    luaView.set("CSEmblemTex", param.emblemTex);
    luaView.set("CSSponsor", param.sponsorResName);
    luaView.set("CSCutId", param.cutId);
    luaView.set("CSReplaceIds", param.cloth.replaceIds);
    luaView.set("CSShoes", param.resShoes);
    luaView.set("CSScale", param.scale);
    luaView.set("isGK", param.isGK);
    luaView.set("shoesID", param.shoesID);
    luaView.set("CSClothInfoStr", ProtoBufExtension::ToJson(looks::back(param.cloth)));
    showView<CSView>(context(), luaView);
}

void CommonModelView::onClose() { self.reset(), model = {}, luaView = {}; }

void CommonModelView::onModelLoaded(engine::Handle<engine::Node> loaded) {
    model = loaded;
    if (!model) return;
    const engine::Handle<HighModelAnimatorController> moves = HighModelAnimatorController::GetOrAdd(model);
    moves->setMirror(param.animMirror);
    moves->SetNoOnlyHallAnim(true);
    moves->setOn(param.needAnimation);
    // Dressed before onLoaded is told. An empty handle returns above and tells nobody.
    displayCloth();
    if (param.onLoaded) param.onLoaded();
}

void CommonModelView::changeCloth(const ClothInfo& cloth) {
    param.cloth = cloth;
    displayCloth();
}

void CommonModelView::displayCloth() {
    if (!model || !luaView) return;
    // Set anew each time, because changeCloth may have replaced the kit since the view opened.
    luaView.set("CSClothInfoStr", ProtoBufExtension::ToJson(looks::back(param.cloth)));
    luaView.call("displayCloth");
}
