// Cards that the lobby's scripts draw in the program's own windows, so that a footballer looks the same everywhere.
#include "football/match_info.h"
#include "serialization/json.h"
#include "ui/framework/script_windows.h"

using engine::Handle;
using engine::Node;

bool UIView::showLobbyCard(Handle<UIPrefab> place, const char* script, const std::function<void(const ScriptTable&)>& tell) {
    const ScriptTable module = place ? ScriptTable::ofScript(script) : ScriptTable();
    const ScriptTable card = module ? module.call<ScriptTable>("new").value_or(ScriptTable()) : ScriptTable();
    const Handle<Node> shown = card ? place->checkChild() : Handle<Node>();
    const Handle<UIContext> parts = shown ? shown->get<UIContext>() : Handle<UIContext>();
    if (!parts) return false;
    for (int i = 0; i < place->node->childCount(); ++i) place->node->child(i)->setActive(place->node->child(i) == shown);
    const auto former = std::ranges::find(mChilds, parts, [](const auto& child) { return child->context(); });
    if (former != mChilds.end()) hideView(**former);
    tell(card);
    showView<CSView>(parts, card);
    return true;
}

bool UIView::ShowSmallCardView(Handle<UIPrefab> place, const PlayerPropertyConfigData& player, int formationID,
                               int lineupPos, bool enableDrag) {
    return showLobbyCard(place, "FormationNew/SmallCardView2", [&](const ScriptTable& card) {
        card.set("CSPropertyConfig", player);
        card.set("formationID", formationID);
        card.set("lineupPos", lineupPos);
        card.set("enableDrag", enableDrag);
    });
}

bool UIView::ShowCoachCard(Handle<UIPrefab> place, const std::optional<CoachInfo>& coach) {
    return showLobbyCard(place, "Coach/CoachCardBattle", [&](const ScriptTable& card) {
        card.set("CSCoachStr", coach ? XJsonUtility::ToJson(*coach) : std::string());
    });
}

bool UIView::ShowTeamScoreStar(Handle<UIPrefab> place, int score) {
    return showLobbyCard(place, "Common/TeamScoreStarView", [&](const ScriptTable& card) { card.set("score", score); });
}
