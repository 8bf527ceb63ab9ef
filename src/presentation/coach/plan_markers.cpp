#include "presentation/coach/plan_markers.h"

#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "resources/manager.h"
#include "scripting/script.h"

using namespace engine;

CMatchPlanRender::CMatchPlanRender(const CGameMatch& match) : match(match), cd(getDefaultValueInt(235)) {}

CMatchPlanRender::~CMatchPlanRender() { for (const Handle<Node>& one : objs) if (one) ResManger::Destroy(one); }

void CMatchPlanRender::load() {
    using Tip = CUIConfig::PlanEventTipType;
    for (int tip = 0; tip <= int(Tip::defchange); ++tip) {
        const Handle<Node> made = ResManger::loadGameObject(formatText("Prefabs/coach/{0}", nameOf(Tip(tip))));
        if (made) made->setLayer("coach", Reach::tree), made->setActive(false);
        objs.push_back(made);
    }
}

void CMatchPlanRender::hide() {
    if (curObj) curObj->setActive(false);
    curObj = {};
}

void CMatchPlanRender::onRenderUpdate(CRenderState state) {
    if (state == CRenderState::HD) {                   // the board comes back, and with it the marker
        if (curObj) curPlanId = 0;
        return hide();
    }
    const bool isOwn = match.curPlan && TeamCamp(match.curPlan->team + 1) == match.matchInfo.mySide;
    if (!isOwn) {
        if (std::exchange(curPlanId, 0) > 0) hide();
        curChapterId = 0;
    } else if (match.curPlan->highlightPlayed) {
        hide();
    } else if (match.curPlan->event1 != curPlanId || match.curPlan->chapter != curChapterId) {
        show(*match.curPlan);
    }
}

/// They are drawn for a side that attacks to the left.
void CMatchPlanRender::show(const CoachScriptData& plan) {
    const double now = Clock::real();
    if (now - lastTime < cd) return;
    lastTime = now;
    curChapterId = plan.chapter;
    curPlanId = plan.event1;
    hide();
    const auto& tips = CUIConfig::Singleton().planTips;
    const auto tip = std::ranges::find(tips, CoachPlanEvent(plan.event1), &CUIConfig::CoachPlanTipConf::type);
    if (tip == tips.end()) return;
    curObj = objs[size_t(tip->key)];
    if (!curObj) return;
    const bool isRight = match.GetTeam(match.matchInfo.mySide).position == TeamPosition::Right;
    curObj->setLocalScale({isRight ? 1.f : -1.f, 1, 1});
    curObj->setActive(true);
}
