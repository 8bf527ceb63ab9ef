/*
 * Reads a match to show names, scores, figures, goals and line-ups, and lets the user ask for a
 * skip. The windows derive from MatchWindow, which keeps the MatchShown given to it, and side()
 * hides whether that holds a played or a coached match. Windows that need more than side() offers
 * stop early when there is no played match. FightSkip sends its wish through the input and may ask
 * again once the control mode changes.
 */
#include "ui/windows/banners.h"

#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "football/lobby_records.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/states/dead_pause.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/lobby/line_up.h"
#include "net/services/battle_room.h"
#include "presentation/gamepad.h"
#include "presentation/input_manager.h"
#include "presentation/match_camera.h"
#include "presentation/picture_cover.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/script.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/rows.h"
#include "ui/windows/settlement.h"

using engine::Handle;
using engine::Label;
using engine::Node;

const MatchTeam& MatchWindow::team(TeamCamp camp) const { return *shown.match->GetTeam(camp); }

// Needs one of the two matches, so callers check showsMatch() or `shown.match` first. Only the
// score is copied, as a sum: 2 goals and 4 in the shoot-out give 6. Name, info and statistics are
// references into the match, so the result must not outlive it.
ShownSide MatchWindow::side(TeamCamp camp) const {
    const auto of = [](const auto& team, const std::string& name, const TeamInfo& info) {
        return ShownSide{name, info, *team.statiticsData, team.score + team.penaltyBattleScore};
    };
    if (shown.match) return of(team(camp), team(camp).name, *team(camp).info);
    const CMatchTeam& coached = shown.coachMatch->GetTeam(camp);
    return of(coached, coached.info.name, coached.info);
}

void MatchWindow::showClubs() const { ::showClubs(*context(), side(TeamCamp::A).info, side(TeamCamp::B).info); }

namespace {

constexpr TeamCamp sides[] = {TeamCamp::A, TeamCamp::B};

/// Names, and where the template has room for it, the score: goals and those of a shoot-out.
struct TeamsBanner : MatchWindow {
    void onOpened() override {
        if (!showsMatch()) return;
        showClubs();
        for (int i = 0; i < 2; ++i) {
            const ShownSide shownSide = side(sides[i]);
            write(i, shownSide.name);
            // Places 0 and 1 hold the names, 2 and 3 the scores. A template without score labels
            // is valid, hence the test before writing.
            if (component<Label>(2 + i)) write(2 + i, std::to_string(shownSide.score));
        }
    }
};

struct FightHalfInfoWindow : TeamsBanner {
    void onOpened() override {
        TeamsBanner::onOpened();
        Rows rows(node(4));
        if (!shown.match) return;
        shown.match->audience->hideBattleInfo(0);
        std::vector<MatchFigure> figures = settlementFigures(*team(TeamCamp::A).statiticsData, *team(TeamCamp::B).statiticsData);
        // Relies on settlementFigures putting the cards last and on its list not being empty.
        figures.pop_back();                            // there is no room for the cards
        for (const MatchFigure& figure : figures) rows.add({figure.home, GetLocalizedText(figure.name), figure.guest});
    }
};

/// Behind some names stands what was special, as the key of a text: "Ramifa(CODETEXT_...)".
std::string scorerIn(const std::string& text) {
    // In "Ramifa(KEY)" the bracket is at 6 and the size is 11, so the key is the 3 letters from 7
    // on, and its text goes back in after a space. Because the text must end with ")", the bracket
    // is at most at size - 2 and the length cannot wrap below zero.
    const size_t from = text.rfind('(');
    if (from == text.npos || !text.ends_with(')')) return text;
    return text.substr(0, from) + " (" + GetLocalizedText(text.substr(from + 1, text.size() - from - 2)) + ")";
}

/// The last goals on top, and more than ten scroll; it may be closed after a moment.
struct Fight_ending : TeamsBanner {
    void onOpened() override {
        constexpr double moment = 3;
        TeamsBanner::onOpened();
        Rows rows(node(4));
        onClick(5, [this, opened = Clock::real()] { if (Clock::real() - opened >= moment) closeSelf(); });
        // When either side gave up, no goals are listed and the panel keeps its size.
        if (!shown.match || team(TeamCamp::A).statiticsData->giveUp || team(TeamCamp::B).statiticsData->giveUp) return;
        const auto &home = team(TeamCamp::A).goalInfoList, &guest = team(TeamCamp::B).goalInfoList;
        constexpr size_t mostRows = 10;
        const Handle<engine::Box> panel = component<engine::Box>(6);
        const float rowHeight = component<engine::Box>(4)->size().y;
        // The panel grows by at most ten rows, but the scrolled content below by all of them. With
        // 12 goals to 3, that is 10 row heights here and 12 there.
        panel->setSize({panel->size().x,
            panel->size().y + rowHeight * float(std::min(std::max(home.size(), guest.size()), mostRows))});
        node(4)->parent()->get<engine::Box>()->extra = {0, rowHeight * float(std::max(home.size(), guest.size()))};
        // Each row pairs goals by their index, not by their time. At 3 to 1, the rows for i = 2
        // and 1 have an empty guest half and the one for 0 is full. The index is unsigned, so it
        // is tested before it is lowered.
        for (size_t i = std::max(home.size(), guest.size()); i-- > 0;) {
            std::vector<std::string> texts(4);
            if (i < home.size()) texts[0] = home[i].time, texts[1] = scorerIn(home[i].scorer);
            if (i < guest.size()) texts[2] = guest[i].time, texts[3] = scorerIn(guest[i].scorer);
            rows.add(texts);
        }
    }
};

/// Who plays for the others, and where.
struct Fight_opening_lineup_new : MatchWindow {
    enum Part { name, formation, card, campA, campB, coach };
    void onOpened() override {
        const Handle<Node> pattern = node(card);
        // The pattern itself stays hidden. Each copy is filled first and switched on last.
        pattern->setActive(false);
        if (!shown.match) return;
        const MatchTeam& others = *shown.match->GetPlayTeam()->oppTeam;
        write(name, others.name);
        component<TeamBadge>("badge")->show(*others.info);
        node(campA)->setActive(others.camp == TeamCamp::A);
        node(campB)->setActive(others.camp == TeamCamp::B);
        if (!ShowCoachCard(component<UIPrefab>(coach), others.info->coach) && others.info->coach)
            write(coach, formatText(GetLocalizedText("CODETEXT_LEVEL"), others.info->coach->Level));
        // The script may give no layout. Then the formation's name and the men are left out, while
        // the name, badge and coach are already in place.
        const auto layout =
            callService<FormationUIConfigData>("TeamManageService", "CSGetFormationUIConfigData", others.formationID);
        if (!layout) return;
        write(formation, layout->name);
        const vec2 field = pattern->parent()->get<engine::Box>()->size();
        for (const Player* man : others.playerList) {
            // From here on `card` is the copy and hides the part of the same name.
            const Handle<Node> card = ResManger::instantiate(pattern, "line-up", pattern->parent());
            // Formations are drawn from their own goal, at -410, to their strikers, at 280; here the goal is below.
            const vec2 at = toFloat(layout->GetSPositionByIndex(man->subsIdx));
            // The axes change places: the formation's y runs across the field and its x runs up
            // it. An x of -410 becomes -330/840, about -0.39 of the height, and 280 becomes
            // 360/840, about 0.43. A y of 280 is half the width.
            card->get<engine::Box>()->offset = vec2{at.y / 560 * field.x, (at.x + 80) / 840 * field.y};
            const Handle<UIContext> parts = card->get<UIContext>();
            parts->getComponent<Label>(0)->text = man->name;
            const PlayerPropertyConfigData& config = man->info->config;
            // If the small card cannot be shown, his score for this very position is written as a
            // number instead.
            if (!ShowSmallCardView(parts->getComponent2<UIPrefab>("smallCard"), config, others.formationID, man->subsIdx, false))
                parts->getComponent<Label>(1)->text =
                    std::to_string(GetPlayerScoreInLineup(config, others.formationID, man->subsIdx));
            card->setActive(true);
        }
    }
};

/// Asks both devices to cut short what nobody plays. The match decides when that takes effect. The user presses the
/// button, or has set that he never wants to wait.
struct FightSkip : MatchWindow {
    enum Part { button, prompt, waiting };
    bool skipWaiting = false;                          ///< it has been asked for
    int autoSkipDelayFrame = 0;                        ///< pictures until it may be asked for without him

    void onOpened() override {
        node(waiting)->setActive(false);
        onClick(button, [this] { Skip(); });
        // A new control mode makes a new request possible. With the delay at 2, the next late
        // update lowers it to 1 and still holds back the automatic skip; the one after reaches 0
        // and lets it through.
        if (shown.match)
            bindProperty(shown.match->GetPlayTeam()->pControllMode,
                [this](ControllMode) { skipWaiting = false, autoSkipDelayFrame = 2; });
    }
    void onStart() override { if (shown.isPlayBack) Skip(); }
    void onLateUpdate() override {
        showOrHide(!shown.cover || !shown.cover->hasCurtain());
        if (autoSkipDelayFrame > 0) --autoSkipDelayFrame;
        // wantsToSkip() dereferences the match and its current state, so both are tested here
        // first.
        if (!skipWaiting && shown.match && shown.match->CurrentState() && wantsToSkip()) Skip();
    }
    // Skip() leaves the press set, and nothing else in this window releases it.
    void onClose() override { if (shown.input) shown.input->SkipPress(false); }

    bool wantsToSkip() const {
        const GameMatch& match = *shown.match;
        const MatchStateEnum state = match.GameStateType();
        // With the setting on, each path in this block returns, so neither the Start button nor
        // the others' cheering below is looked at.
        if (GameSettingModule::Instance().needAutoSkip()) {
            if (match.realTimePassed <= 0 || autoSkipDelayFrame > 0) return false;
            // Outside a dead ball only the entry and the cheering are skipped. A dead ball is
            // skipped after an offside or a sliding foul, or when a goal kick comes next.
            if (state != MatchStateEnum::Dead)
                return state == MatchStateEnum::eEntry || state == MatchStateEnum::Cheers;
            if (match.lastMatchState == MatchStateEnum::OffSide || match.lastMatchState == MatchStateEnum::FoulSliding)
                return true;
            // The cast holds only because every state but Dead has returned above.
            return static_cast<const MatchState_Dead&>(*match.CurrentState()).GetNextState() ==
                   MatchStateEnum::eGoalKick;
        }
        // Nobody has to watch how the other one cheers.
        const auto& room = BattleService::Singleton().room;
        // After a goal the side that conceded kicks off, so during the cheers a kick camp equal to
        // ours means that the others scored. It counts only in a room with another player.
        const bool isOthersJoy = state == MatchStateEnum::Cheers && room && !room->isPve() &&
                                 match.CurrentState()->GetKickCamp() == match.matchInfo->mySide;
        return isOthersJoy || JoystickManager::GetButton(InputButton::Start);
    }
    void Skip() {
        // The input is tested before the flag is set, so a call without input does not count as a
        // request. After that the flag lets only one request through until the control mode
        // changes.
        if (!shown.input || std::exchange(skipWaiting, true)) return;
        shown.input->SkipPress(true);
        component<engine::PushButton>(button)->usable = false;
        node(prompt)->setActive(false);
        const auto& room = BattleService::Singleton().room;
        // Against another player the button stays visible but unusable beside the waiting sign.
        // Without a room, or against the computer, both disappear.
        const bool waits = room && !room->isPve();             // for the other one
        node(waiting)->setActive(waits);
        node(button)->setActive(waits);
    }
};

}  // namespace

void FightOverWindow::onOpened() {
    write(0, mModel.content);
    if (shown.match) shown.match->audience->showMinimap(false);
}

void FightExtraWindow::onLateUpdate() {
    const bool isPlay = shown.camera && shown.camera->IsCameraStateNormal();
    // The frame is touched only when its state differs from the wanted one, not with each picture.
    // Without a camera it is off.
    if (const Handle<engine::Graphic> frame = component<engine::Graphic>(0); frame->on() != isPlay)
        frame->setOn(isPlay);
}

void registerBanners() {
    registerWindow<FightOverWindow>(FightOverWindow::path);
    // One type serves two templates. Whether a score appears depends on the labels that each of
    // them has.
    registerWindow<TeamsBanner>("UI/Fight/Fight_opening");
    registerWindow<TeamsBanner>("UI/Fight/Fight_kickoff");
    registerWindow<Fight_opening_lineup_new>("UI/Fight/Fight_opening_lineup_new");
    registerWindow<FightHalfInfoWindow>("UI/Fight/FightHalfInfoWindow");
    registerWindow<Fight_ending>("UI/Fight/Fight_ending");
    registerWindow<FightSkip>("UI/Fight/FightSkip");
}
