#include "ui/windows/substitution_board.h"

#include <set>

#include "config/settings/match.h"
#include "core/colour_text.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "modules/lobby/line_up.h"
#include "net/services/battle_room.h"
#include "resources/manager.h"
#include "scripting/script.h"
#include "ui/effects/rich_text.h"
#include "ui/effects/shapes.h"
#include "ui/effects/states.h"
#include "ui/framework/windows.h"
#include "ui/windows/fight_window.h"

using engine::Box;
using engine::Handle;
using engine::Label;
using engine::Node;
using engine::SpritePicture;

namespace {

enum CardPart { position, name, score, stamina, booking, frame, arrow, moved, plate, strong };
constexpr Colour better{0.35f, 0.85f, 0.35f, 1}, worse{0.9f, 0.35f, 0.3f, 1};

const PlayerPropertyConfigData& cardOf(const SubstitutionPlayerInfo& man) { return man.info->config; }
std::string text(const char* key) { return GetLocalizedText(key); }
template <class... Values>
std::string text(const char* key, const Values&... values) {
    return formatText(GetLocalizedText(key), values...);
}

/// Tired men are red: the designers say from where on, and in which colours.
Colour colourOf(XNumber power) {
    constexpr int well = 113, tired = 114, colours = 115;
    const auto above = [&](int id) { return power > XNumber(getDefaultValueInt(id)) / 1000; };
    return ColorExtension::ParseColor(getDefaultValueStr(colours + (above(well) ? 0 : above(tired) ? 1 : 2)));
}

/// How brightly a place is lit while the man is dragged: where he is best, better or good.
float strengthOf(const PlayerPropertyConfigData& card, const std::string& position) {
    const struct { const std::vector<std::string>& positions; float strength; } some[] = {
        {card.bestList, 1}, {card.betterList, 0.6f}, {card.goodList, 0.4f}};
    if (card.bestList.empty()) return position == card.good_at ? 1 : position == card.may_at ? 0.6f : 0;     // nobody has listed them
    for (const auto& each : some)
        if (std::ranges::find(each.positions, position) != each.positions.end()) return each.strength;
    return 0;
}

}  // namespace

MatchTeam& Fight_substitution_main::own() const { return *shown.match->GetPlayTeam(); }

// ---- the cards ----

void Fight_substitution_main::Card::onAddListeners() {
    if (place < 0) return;
    const Handle<UIDragItem> item = node()->get<UIDragItem>();
    item->onClick = [this] { board.select(board.selected == place ? -1 : place); };
    item->onGetParam = [this] { return std::any(place); };
    item->onBeginDrag = [this] {
        board.select(-1);
        board.floatingCard->showMan(place, place);
        board.show(Part::floating, true);
        for (Card* card : board.cards) card->compare(place);
        return board.node(Part::floating);
    };
    item->onEndDrag = [this] {
        board.show(Part::floating, false);
        for (Card* card : board.cards) card->compare(-1);
        board.displayScore();
    };
    const Handle<UIDragDrop> target = node()->get<UIDragDrop>();
    const auto from = [](const std::any& param) {
        const int* const dragged = std::any_cast<int>(&param);
        return dragged ? *dragged : -1;
    };
    target->onDragEnter = [=, this](const std::any& param) {
        if (from(param) < 0) return;
        board.displayDiff(from(param), place);
        board.floatingCard->showMan(from(param), place);
    };
    target->onDragExit = [=, this](const std::any& param) {
        if (from(param) < 0) return;
        board.displayScore();
        board.floatingCard->showMan(from(param), from(param));
    };
    target->onDragDrop = [=, this](const std::any& param) { if (from(param) >= 0) board.drop(from(param), place); };
}

void Fight_substitution_main::Card::showMan(int number, int where) {
    const SubstitutionPlayerInfo& man = board.plan.man(number);
    const PlayerPropertyConfigData& card = cardOf(man);
    const bool isOnBench = board.plan.isOnBench(where);
    const std::string wanted = isOnBench ? card.good_at : board.uidata.GetPlayerFormationPositionStrByIndex(where);
    component<Label>(CardPart::position)->text = GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + wanted);
    component<Label>(CardPart::position)->colour = wanted == card.good_at || wanted == card.may_at ? better : worse;
    const int lineupPos = isOnBench ? -1 : where;
    if (!ShowSmallCardView(component<UIPrefab>("smallCard"), card, board.uidata.id, lineupPos, true)) {
        component<Label>(CardPart::name)->text = card.name;
        component<Label>(CardPart::score)->text = std::to_string(GetPlayerScoreInLineup(card, board.uidata.id, lineupPos));
    }
    component<SpritePicture>(CardPart::stamina)->filled = float(man.power) / 100;
    component<SpritePicture>(CardPart::stamina)->colour = colourOf(man.power);
    node(CardPart::booking)->setActive(man.yellowCard > 0);
    component<SpritePicture>(CardPart::booking)->colour =
        man.redCard() ? Colour{0.85f, 0.12f, 0.1f, 1} : Colour{0.98f, 0.85f, 0.1f, 1};
    component<SpritePicture>(CardPart::plate)->colour =
        man.couldFight ? Colour{0.09f, 0.16f, 0.26f, 0.95f} : Colour{0.25f, 0.25f, 0.25f, 0.95f};
    for (const CardPart part : {CardPart::moved, CardPart::frame, CardPart::arrow, CardPart::strong}) node(part)->setActive(false);
}

void Fight_substitution_main::Card::display() {
    showMan(place, place);
    node(CardPart::moved)->setActive(board.plan.isChange(place));
    node(CardPart::frame)->setActive(board.selected == place);
    if (!board.plan.isOnBench(place)) node()->get<Box>()->offset = toFloat(board.uidata.GetPositionByIndex(place));
}

void Fight_substitution_main::Card::compare(int dragged) {
    const auto scoreOf = [&](int man) {
        return GetPlayerScoreInLineup(cardOf(board.plan.man(man)), board.uidata.id, place);
    };
    const bool isCompared = dragged >= 0 && dragged != place && !board.plan.isOnBench(place);
    const int gain = isCompared ? scoreOf(dragged) - scoreOf(place) : 0;
    node(CardPart::arrow)->setActive(gain != 0);
    component<SpritePicture>(CardPart::arrow)->colour = gain > 0 ? better : worse;
    node(CardPart::arrow)->setLocalEuler({0, 0, gain > 0 ? 90.f : -90.f});
    const bool isLit = dragged >= 0 && !board.plan.isOnBench(place);
    const float strength = isLit ? strengthOf(cardOf(board.plan.man(dragged)), board.uidata.GetPlayerFormationPositionStrByIndex(place)) : 0;
    node(CardPart::strong)->setActive(strength > 0);
    component<SpritePicture>(CardPart::strong)->colour = {0.31f, 0.86f, 0.04f, 0.6f * strength};
}

void Fight_substitution_main::addCards() {
    const Handle<Node> pattern = node(slotPattern);
    const float seats = static_cast<float>(plan.size() - static_cast<int>(own().mainPlayers.size()));
    for (int place = 0; place < plan.size(); ++place) {
        const Handle<Node> made = ResManger::instantiate(pattern, "substitution", pattern->parent());
        if (plan.isOnBench(place)) {
            const float seat = static_cast<float>(place) - static_cast<float>(own().mainPlayers.size());
            made->get<Box>()->offset = vec2{(seat - (seats - 1) / 2) * 122, -338};
        }
        made->setActive(true);
        cards.push_back(&showView<Card>(made->get<UIContext>(), *this, place));
    }
    pattern->setActive(false);
    addFloatingCard();
}

/// What lies under it must hear the finger.
void Fight_substitution_main::addFloatingCard() {
    const Handle<Node> made = ResManger::instantiate(node(slotPattern), "substitution", node(floating));
    for (const Handle<engine::Graphic>& part : made->all<engine::Graphic>(engine::Inactive::see)) part->takesTouches = false;
    made->get<Box>()->offset = vec2{};
    made->setActive(true);
    floatingCard = &showView<Card>(made->get<UIContext>(), *this, -1);
}

// ---- the window ----

void Fight_substitution_main::onAddListeners() {
    onClick(blank, [this] { select(-1); });
    onClick(
        back, [this] { sideMode == SideMode::Formation ? displayScore() : sendState(SubstitutionState::SubsOver); });
    onClick(changeFormation,
        [this] { sideMode == SideMode::Formation ? displayScore() : displaySideMode(SideMode::Formation); });
    onClick(enter, [this] { own().reqEnterSubs(); });
}

void Fight_substitution_main::onOpened() {
    for (const Part hidden : {floating, slotPattern, formationPattern}) show(hidden, false);
    if (!shown.match) return;
    plan = SubstitutionPlan(own().mainPlayers, own().subPlayers, own().subsRestCount);
    uiDatas = GetFormationUIDataConfigList();
    const auto present = std::ranges::find(uiDatas, own().formationID, &FormationUIConfigData::id);
    if (present != uiDatas.end()) uidata = *present;
    else uidata.id = own().formationID;
    show(cover, shown.isPlayBack);
    showClubs();
    write(scoreA, std::to_string(team(TeamCamp::A).score));
    write(scoreB, std::to_string(team(TeamCamp::B).score));
    write(nameA, team(TeamCamp::A).name);
    write(nameB, team(TeamCamp::B).name);
    const GameMatch& match = *shown.match;
    show(addedTime, (match.halfState == HalfType::FirstHalf ? match.firstHalfOverTime : match.secondHalfOverTime) > 0);
    addCards();
    addFormations();
    if (const auto& room = BattleService::Singleton().room) {          // nobody talks while he changes his men
        room->closeChatView();
        room->reOpenChantView.setProperty(false);
    }
    bindProperty(shown.match->substitutionState, [this](MatchSubsState state) { displaySubsState(state); });
}

void Fight_substitution_main::onClose() {
    const auto& room = BattleService::Singleton().room;
    if (!shown.match || !room) return;
    room->openChatView();
    room->reOpenChantView.setProperty(true);
}

void Fight_substitution_main::displaySubsState(MatchSubsState state) {
    using enum MatchSubsState;
    if (state == None) return closeSelf();
    const bool isOwn = state == AllSubs || state == (own().camp == TeamCamp::A ? TeamASubs : TeamBSubs);
    isEditing = isOwn;
    show(waiting, !isOwn && state != Over);
    show(back, isOwn);
    show(enter, !isOwn && state != Over);
    show(backTime, state == Over);
    isOwn ? displayScore() : displaySideMode(SideMode::None);
    if (state == Over) reqSubs();
}

void Fight_substitution_main::onLateUpdate() { if (shown.match) displayTexts(); }

void Fight_substitution_main::displayTexts() {
    const GameMatch& match = *shown.match;
    const MatchTeam& others = *own().oppTeam;
    const auto seconds = [](XNumber time) { return std::to_string(std::max(time, 0_x).ceiling()); };
    const std::string cost = text("CODETEXT_SUBSTITUTION_BASIC_CUT_TIME", match.subsMinCostTime);
    const int most = match.subsMaxCount;
    const XNumber othersRest = others.restSubstitutionTime.getProperty() - others.subsCountdown.getProperty();
    const struct { Part part; std::string words; } lines[] = {
        {clockText, FightWindow::clockText(match.matchTimePassed)},
        {used, text("CODETEXT_SUBSTITUTION_BASIC_USE_TIMES", most - plan.restCount(), most)},
        {restTime, match.isPve ? "" : text("CODETEXT_SUBSTITUTION_LEFT_TIME", own().getSubsRestTime())},
        {othersTime, match.isPve ? "" : text("CODETEXT_SUBSTITUTION_ENEMY_LEFT_TIME", seconds(othersRest))},
        {minimumTime, match.isPve ? "" : cost},
        {backTime, seconds(3 - match.subsCountdown.getProperty())}};
    for (const auto& line : lines)
        if (component<Label>(line.part)->text() != line.words) write(line.part, line.words);
}

// ---- the panel at the side ----

void Fight_substitution_main::displaySideMode(SideMode mode) {
    if (node(backTime)->active()) mode = SideMode::None;               // the seconds until play goes on stand there
    sideMode = mode;
    const struct { Part part; SideMode mode; } panels[] = {
        {score, SideMode::Score}, {info, SideMode::Info}, {diff, SideMode::Diff}, {formations, SideMode::Formation}};
    for (const auto& panel : panels) show(panel.part, panel.mode == mode);
    show(changeFormation, isEditing);
    const bool isChosen = mode == SideMode::Formation;                 // then nobody is moved
    for (Card* card : cards) {
        if (plan.isOnBench(card->place)) card->node()->setActive(!isChosen);
        else card->component<SpritePicture>(CardPart::plate)->takesTouches = !isChosen;
    }
    write(changeCaption, text(mode == SideMode::Formation ? "CODETEXT_SUBSTITUTION_FORMATION_BUTTON_2"
                                                          : "CODETEXT_SUBSTITUTION_FORMATION_BUTTON_1"));
}

void Fight_substitution_main::displayScore() {
    displaySideMode(SideMode::Score);
    std::vector<const PlayerPropertyConfigData*> men;
    for (int place = 0; place < plan.size(); ++place) men.push_back(&cardOf(plan.man(place)));
    const int rating = getScoreInLineup(men, uidata.id)[3];
    write(scoreText, std::to_string(rating));
    if (!ShowTeamScoreStar(component<UIPrefab>(scoreStars), rating))
        component<UIStar>(scoreStars)->setValue(float(rating - 50) / 10);
    ShowCoachCard(component<UIPrefab>("coach"), own().info->coach);
    write(scoreFormation, uidata.name);
}

void Fight_substitution_main::displayInfo(int place) {
    displaySideMode(SideMode::Info);
    const PlayerPropertyConfigData& card = cardOf(plan.man(place));
    const PlayerUIPropertys rows = getProp(card, uidata.id, plan.isOnBench(place) ? -1 : place);
    std::string names, values, places;
    for (size_t i = 0; i < 6; ++i) {
        names += GetLocalizedText(rows.names[i]) + "\n";
        values += coloured(std::to_string(rows.points[i]), rows.colors[i]) + "\n";
    }
    const struct {
        const std::vector<std::string>& positions;
        float brightness;
    } strong[] = {{card.bestList, 1}, {card.betterList, 0.75f}, {card.goodList, 0.55f}};
    std::set<std::string> told;                        // left and right strikers are called the same
    for (const auto& some : strong)
        for (const std::string& position : some.positions)
            if (const std::string name = GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + position); told.insert(name).second)
                places += coloured(name, better * some.brightness) + "\n";
    write(infoName, card.name + "   " + text("CODETEXT_PLAYER_SCORE", GetPlayerScoreInLineup(card, uidata.id, -1)));
    write(infoRows, names);
    write(infoValues, values);
    write(infoPlaces, places);
}

/// The man who is dragged against the one under the finger, both in that place.
void Fight_substitution_main::displayDiff(int from, int to) {
    if (from == to || (plan.isOnBench(from) && plan.isOnBench(to))) return;
    displaySideMode(SideMode::Diff);
    const PlayerPropertyConfigData &there = cardOf(plan.man(to)), &dragged = cardOf(plan.man(from));
    const int place = plan.isOnBench(to) ? -1 : to;
    const PlayerUIPropertys a = getProp(there, uidata.id, place), b = getProp(dragged, uidata.id, place);
    std::string names, left, right;
    const auto row = [&](const std::string& name, int now, int then) {
        names += name + "\n";
        left += std::to_string(now) + "\n";
        const int gain = then - now;
        right +=
            (gain == 0 ? "" : coloured((gain > 0 ? "+" : "") + std::to_string(gain), gain > 0 ? better : worse)) + "\n";
    };
    const auto best = float(MatchCommonConfig::Singleton().property_param_O);
    for (size_t i = 0; i < 6; ++i) {
        row(GetLocalizedText(a.names[i]), a.points[i], b.points[i]);
        component<HexagonImage>(radarThere)->SetValue(int(i), float(a.points[i]) / best);
        component<HexagonImage>(radarDragged)->SetValue(int(i), float(b.points[i]) / best);
    }
    row(text("CODETEXT_PLAYER_SCORE", ""), GetPlayerScoreInLineup(there, uidata.id, -1),
        GetPlayerScoreInLineup(dragged, uidata.id, -1));
    write(diffNames, there.name + "  <  " + dragged.name);
    write(diffRows, names);
    write(diffLeft, left);
    write(diffRight, right);
}

void Fight_substitution_main::select(int place) {
    selected = place;
    for (Card* card : cards) card->node(CardPart::frame)->setActive(card->place == place);
    place >= 0 ? displayInfo(place) : displayScore();
}

// ---- formations ----

void Fight_substitution_main::addFormations() {
    const Handle<Node> pattern = node(formationPattern);
    for (const FormationUIConfigData& layout : uiDatas) {
        const Handle<Node> cell = ResManger::instantiate(pattern, "substitution", pattern->parent());
        cell->get<UIContext>()->getComponent<Label>(0)->text = layout.name;
        cell->get<UIContext>()->getComponent<Label>(2)->text = layout.type_name;
        addDots(cell->get<UIContext>()->getGameObject(1), layout);
        listen(cell->get<engine::PushButton>()->clicked, [this, &layout] { choose(layout); });
        formationCells.push_back(cell);
    }
    pattern->setActive(false);
    const Handle<UIContext> types = component<UIContext>(formationTypes);
    for (int type = 0; type < int(types->pComponents.size()); ++type)
        listen(types->getComponent<engine::Switch>(type)->changed, [this, type](bool isOn) {
            if (isOn) onTglFormationType(type);
        });
    onTglFormationType(0);
    choose(uidata);
}

/// Where the men of a formation stand, on a small pitch.
void Fight_substitution_main::addDots(Handle<Node> pattern, const FormationUIConfigData& layout) {
    constexpr vec2 drawn{1078, 596};                   // the pitch for which formations are laid out
    constexpr Colour groups[] = {{1, 1, 1, 1}, {1, 0.85f, 0.3f, 1}, {0.4f, 0.7f, 1, 1}, {0.5f, 0.95f, 0.5f, 1}, {1, 0.45f, 0.4f, 1}};
    const vec2 pitchSize = pattern->parent()->get<Box>()->size();
    for (int place = 0; place < 11; ++place) {
        const Handle<Node> dot = ResManger::instantiate(pattern, "formation", pattern->parent());
        const vec2 at = toFloat(layout.GetSPositionByIndex(place));
        dot->get<Box>()->offset = vec2{at.x / drawn.x * pitchSize.x, at.y / drawn.y * pitchSize.y};
        dot->get<SpritePicture>()->colour = groups[int(GetPlayerFormationPositionSimple(layout.GetPlayerFormationPositionByIndex(place)))];
        dot->setActive(true);
    }
    pattern->setActive(false);
}

void Fight_substitution_main::onTglFormationType(int type) {
    for (size_t i = 0; i < formationCells.size(); ++i) formationCells[i]->setActive(type == 0 || uiDatas[i].typeId == type);
}

void Fight_substitution_main::choose(const FormationUIConfigData& layout) {
    uidata = layout;
    for (size_t i = 0; i < formationCells.size(); ++i)
        formationCells[i]->get<SpritePicture>()->colour =
            uiDatas[i].id == layout.id ? Colour{0.15f, 0.45f, 0.35f, 1} : Colour{0.12f, 0.2f, 0.32f, 1};
    for (Card* card : cards) card->display();
}

// ---- what comes of it ----

void Fight_substitution_main::drop(int from, int to) {
    if (isEditing && plan.exchange(from, to)) for (const int place : {from, to}) cards[static_cast<size_t>(place)]->display();
    displayScore();
}

void Fight_substitution_main::sendState(SubstitutionState state) {
    auto command = std::make_shared<CmdReqSubstitution>();
    command->camp = own().camp;
    command->state = state;
    shown.match->room->sendCommand(std::move(command));
}

/// The changes travel in a frame like any command, while both sides wait for play to go on.
void Fight_substitution_main::reqSubs() {
    if (shown.isPlayBack) return;                      // the recorded frames bring them
    auto command = std::make_shared<CmdSubsJobs>();
    command->camp = own().camp;
    command->jobs = plan.jobs();
    command->formationId = uidata.id;
    if (!command->jobs.empty() || command->formationId != own().formationID)
        shown.match->room->sendCommand(std::move(command));
}
