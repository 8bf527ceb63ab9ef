#include "ui/windows/waiting_room.h"

#include <cmath>

#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/colour_text.h"
#include "core/timers.h"
#include "math/random.h"
#include "modules/lobby/line_up.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "presentation/looks/team_looks.h"
#include "resources/manager.h"
#include "ui/effects/model_background.h"
#include "ui/effects/states.h"
#include "ui/framework/figures.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/common_model.h"

using engine::Handle;
using engine::Node;
using msg_struct::RoomStateE;
using State = BattlePlayerState;

static XTimeManager& timers() { return XTimeManager::Singleton(); }
static BattleService& service() { return BattleService::Singleton(); }

/// The one that a side wears in the field; none when it has none of that number.
static const ClothInfo* clothOf(const BattleTeamData& side, int id) {
    return id >= 1 && size_t(id) <= side.clothes.size() ? &side.clothes[size_t(id) - 1] : nullptr;
}

// ---- one team ----

void Fight_waiting_uiup_Window::Side::onAddListeners() {
    onClick(next, [this] { window.onClickCloth(true); });
    onClick(previous, [this] { window.onClickCloth(false); });
}

void Fight_waiting_uiup_Window::Side::onOpened() {
    for (const Part hidden : {readyFlag, progress, waits}) show(hidden, false);
    write(name, team().name);
    write(level, formatText(GetLocalizedText("CODETEXT_LEVEL"), team().level));
    component<TeamBadge>(badge)->show(team());
    showTitle();
    showScores();
    show(chooser, isOwn);
    bindProperty(data().clothId, [this](int id) {
        const char* const names[] = {
            "FIGHT_WAIT_UIUP_CLOTHID_ONE", "FIGHT_WAIT_UIUP_CLOTHID_TWO", "FIGHT_WAIT_UIUP_CLOTHID_THIRD"};
        write(kit, GetLocalizedText(names[id == 1 ? 0 : id == 3 ? 1 : 2]));
    });
}

/// What the club has earned: a box with a text, or the emblem of its guild.
void Fight_waiting_uiup_Window::Side::showTitle() {
    const auto ask = [](const char* function, int id) {
        return callService<std::string>("ClubService", function, id).value_or("");
    };
    const auto isOfGuild = [](int id) { return callService<bool>("ClubService", "TitleIsGuild", id).value_or(false); };
    const TeamInfo& club = team();
    const std::string box = ask("GetTitleBox", club.titleBoxId);
    const bool showsEmblem = isOfGuild(club.titleBoxId);
    show(guildEmblem, showsEmblem);
    show(title, !showsEmblem && !box.empty());
    if (showsEmblem) {
        const TeamEmblemModule& emblems = TeamEmblemModule::Instance();
        const Handle<engine::TexturePicture> picture = component<engine::TexturePicture>(guildEmblem);
        picture->texture = club.guildName.empty() ? emblems.GetTeamEmblemTexture2D(club.emblem)
                                                  : emblems.GetTeamGuildEmblemTexture2D(club.guildEmblem);
        picture->markShape();
    }
    if (!box.empty()) component<engine::SpritePicture>(title)->sprite = GetSprite(box);
    showSprite(component<engine::SpritePicture>(titleBack), ask("GetTitleBoxBg", club.titleBoxId));

    std::string prefix = ask("GetTitleText", club.titlePrefixId), suffix = ask("GetTitleText", club.titleSuffixId);
    if (!club.guildName.empty()) {
        if (isOfGuild(club.titlePrefixId)) prefix = club.guildName;
        if (isOfGuild(club.titleSuffixId))
            suffix = callService<std::string>("GuildService", "getPosName", club.guildPosition).value_or("");
    }
    write(titleText, prefix + suffix);
    const colour ink = ColorExtension::ParseColor(ask("BoxTextColor", club.titleBoxId));
    component<engine::Label>(titleText)->colour = Colour{float(ink.r), float(ink.g), float(ink.b), float(ink.a)};
    const std::string effect = ask("GetTitlePartical", club.titleBoxId);
    const Handle<Node> particles =
        effect.empty() ? Handle<Node>() : ResManger::loadGameObject("UI/Particle/title/" + effect);
    if (!particles) return;
    particles->setParent(node(titleEffect), engine::Keep::local);
    particles->setLocalPosition({});
    particles->setLocalScale(vecOne * 0.59f);
}

/// Everybody knows his own team; of the other one he sees how good its lines are.
void Fight_waiting_uiup_Window::Side::showScores() {
    std::vector<const PlayerPropertyConfigData*> men;
    for (const auto* list : {&team().playerList, &team().benchPlayerList})
        for (const auto& player : *list) if (player) men.push_back(&player->config);
    const std::vector<int> lines = getScoreInLineup(men, team().formationID);
    const Part places[] = {front, middle, defence, overall};
    for (size_t i = 0; i < std::size(places); ++i) write(places[i], std::to_string(lines[i]));
    show(scores, !isOwn);
    const bool isTour = window.room->gameType() == GameType::SpecialMatchTavishTour;
    if (!ShowTeamScoreStar(component<UIPrefab>(stars), lines[3]))
        component<UIStar>(stars)->setValue(float(lines[3] - 50) / 10);
    show(tour, isTour);
    write(tour, formatText(GetLocalizedText("CODETEXT_TOURMATCH_TEAMSCORE"), lines[3]));
}

/// He looks over to the other one.
void Fight_waiting_uiup_Window::Side::showFigure(const MatchPlayerInfo& player) {
    const bool isLeft = isOwn == window.room->selfHolding;
    const float turn = FuncSwitchConfig::Singleton().use3DModelCamera ? 40 : 15;
    const Handle<Node> spot = node(figure);
    spot->setLocalEuler({0, 180 + (isLeft ? -turn : turn), 0});
    const bool isKeeper = team().playerList.front() && &*team().playerList.front() == &player;
    const auto kit = [this](int id, const ClothInfo& otherwise) {
        const ClothInfo* const chosen = clothOf(data(), id);
        return chosen ? *chosen : otherwise;
    };
    const auto worn = [this, isKeeper, kit](int id) {  // as on the pitch, collar and parts are the same for all
        const ClothInfo field = kit(id, team().cloth);
        if (!isKeeper) return field;
        ClothInfo inGoal = kit(id + 1, team().clothGK);
        inGoal.clothNeckId = field.clothNeckId, inGoal.replaceIds = field.replaceIds;
        return inGoal;
    };
    const int id = data().clothId.getProperty();
    TeamLooks club(team());
    man = &showView<CommonModelView>(component<UIContext>(figure), CommonModelView::Param{
        .cfg_player = player.config, .cloth = worn(id), .cutId = kit(id, team().cloth).clothId,
        .emblemTex = club.GetTeamEmblemTexture2D(), .sponsorResName = GetTeamSponsorTexture2DRes(isKeeper ? team().sponsorGK : team().sponsor),
        .resShoes = team().resShoes, .isGK = isKeeper, .needAnimation = !BattleService::Singleton().hasComeBack(),
        .animMirror = !isLeft, .scale = 0.78f, .onLoaded = [this] { window.onModelLoaded(); }});
    bindProperty(data().clothId, [this, worn](int id) { if (man) man->changeCloth(worn(id)); }, false);
}

void Fight_waiting_uiup_Window::Side::hideFigure() { if (man) hideView(*std::exchange(man, nullptr)); }

// ---- the window ----

void Fight_waiting_uiup_Window::onAddListeners() {
    onClick(back, [this] { onClickBack(); });
    onClick(ready, [this] { onClickReady(); });
    if (const Handle<UIBattleBG> stage = node()->get<UIBattleBG>()) stage->addCallback([this] {
        releaseShowModelViewCor();
        for (Side* side : {own, opp}) if (side) side->hideFigure();
    });
}

void Fight_waiting_uiup_Window::onOpened() {
    component<engine::PushButton>(ready)->usable = false;
    node(loading)->setActive(false);
    room = service().room.get();
    if (!room || !room->info.teamA || !room->info.teamB) return;
    node(back)->setActive(room->isPurePve());
    if (!room->isPurePve()) component<engine::Box>(ready)->offset = vec2{0, component<engine::Box>(ready)->offset().y};
    own = &showView<Side>(component<UIContext>(room->selfHolding ? sideA : sideB), *this, true);
    opp = &showView<Side>(component<UIContext>(room->selfHolding ? sideB : sideA), *this, false);
    bindProperty(room->state, [this](RoomStateE state) { displayRoomState(state); });
    bindProperty(room->ownTeam.state, [this](State state) { displayOwnState(state); });
    bindProperty(room->oppTeam.state, [this](State state) { displayOppState(state); });
    constexpr double moment = 1;                       // the window comes in first
    showModelViewCor = timers().delayCall(moment, [this] { showModelView(); });
}

void Fight_waiting_uiup_Window::onClose() {
    releaseShowModelViewCor();
    timers().cancelCall(std::exchange(entering, 0));
}

void Fight_waiting_uiup_Window::releaseShowModelViewCor() { timers().cancelCall(std::exchange(showModelViewCor, 0)); }

// ---- the footballers ----

/// Scripts may prefer the stars. Otherwise chance decides, the same on both devices.
static const MatchPlayerInfo* GetFootballer(const TeamInfo& team, int seed, RandomSequence& chance) {
    std::vector<const MatchPlayerInfo*> men;
    std::vector<int> ids;
    for (const auto& player : team.playerList) if (player) men.push_back(&*player), ids.push_back(player->config.ID);
    if (men.size() < 2) return men.empty() ? nullptr : men.front();
    const int wanted = callService<int>("TeamLineupService", "CSGetRandomTemplateID", ids, seed).value_or(-1);
    const auto found = std::ranges::find(ids, wanted);
    return men[found != ids.end() ? size_t(found - ids.begin()) : size_t(chance.Range(1, int(men.size())))];
}

void Fight_waiting_uiup_Window::showModelView() {
    showModelViewCor = 0;
    if (service().room.get() != room) return;          // he has left it meanwhile
    const int seed = room->info.pRandomSeed;
    RandomSequence chance;
    chance.setSeed(uint64_t(seed));
    for (Side* side : {own, opp})
        if (const MatchPlayerInfo* const player = GetFootballer(side->team(), seed, chance)) side->showFigure(*player);
    UIFigures::LoadUIModelLight(*this, {35, -35, 0}, {}, node()->layer, "");
}

void Fight_waiting_uiup_Window::onModelLoaded() {
    ++loadedModelCount;
    if (service().room.get() != room) return;
    displayOwnState(room->ownTeam.state.getProperty());
}

// ---- kits ----

static bool isLikeOpponents(const BattleRoomData& room, int cloth) {
    const ClothInfo* const own = clothOf(room.ownTeam, cloth);
    const ClothInfo* const others = clothOf(room.oppTeam, room.oppTeam.clothId.getProperty());
    return own && others && ClothModule::Instance().IsClothColorSimiliar(*own, *others);
}

int Fight_waiting_uiup_Window::otherCloth(const BattleRoomData& room, bool next, bool avoidsOpponent) {
    constexpr int all = 6;                             // every second one is a goalkeeper's
    const int step = next ? 2 : 4;
    int cloth = (room.ownTeam.clothId.getProperty() + step) % all;
    if (avoidsOpponent && isLikeOpponents(room, cloth)) cloth = (cloth + step) % all;
    return avoidsOpponent && isLikeOpponents(room, cloth) ? 0 : cloth;
}

void Fight_waiting_uiup_Window::onClickCloth(bool next) {
    if (const int cloth = otherCloth(*room, next, opp->node(Side::readyFlag)->active()))
        service().C2RsUniformsInfomation(cloth);
}

void Fight_waiting_uiup_Window::checkClothColor() {
    autoChangeCloth = true;
    if (isLikeOpponents(*room, room->ownTeam.clothId.getProperty())) onClickCloth(true);
}

// ---- who is ready ----

void Fight_waiting_uiup_Window::onClickReady() {
    if (std::exchange(clickedReady, true)) return;
    releaseShowModelViewCor();
    node(back)->setActive(false);
    service().C2RsReadyToLoad();
}

void Fight_waiting_uiup_Window::onClickBack() {
    closeSelf();                                       // before the room that it reads
    service().release();
}

void Fight_waiting_uiup_Window::displayOwnState(State state) {
    const bool isChoosing = state == State::KInit || state == State::kEnterRoom;
    own->show(Side::chooser, state == State::kEnterRoom);          // before that the other one would not hear of it
    node(ready)->setActive(isChoosing);
    if (isChoosing) node(versus)->setActive(true);
    if (isChoosing || state == State::KReadyToLoad) own->show(Side::readyFlag, !isChoosing);
    component<engine::PushButton>(ready)->usable = state == State::kEnterRoom && loadedModelCount > 1;
}

void Fight_waiting_uiup_Window::displayOppState(State state) {
    const bool isChoosing = state == State::KInit || state == State::kEnterRoom, isReady = state == State::KReadyToLoad;
    opp->show(Side::waits, isChoosing);
    if (isChoosing || isReady) opp->show(Side::readyFlag, isReady);
    const State ownState = room->ownTeam.state.getProperty();
    const bool mayChange = (ownState == State::KInit || ownState == State::kEnterRoom) && readyCountDown > 1;
    if (isReady && mayChange && !autoChangeCloth) checkClothColor();
}

void Fight_waiting_uiup_Window::displayRoomState(RoomStateE state) {
    constexpr double closing = 0.5;                    // until the curtain covers everything
    if (state != RoomStateE::KInBattle || entering) return;
    UIManager::Singleton().open(FightTransitionWindow::black);
    entering = timers().delayCallUnscale(closing, [this] {
        entering = 0;
        closeSelf();
    });
}

void Fight_waiting_uiup_Window::onLateUpdate() {
    service().update();
    if (!own || !opp || service().room.get() != room) return;
    const State state = room->ownTeam.state.getProperty();
    const bool isWaiting = state == State::kEnterRoom || state == State::KReadyToLoad,
               isLoading = state > State::KReadyToLoad;
    node(readyTime)->setActive(isWaiting);
    node(loading)->setActive(isLoading);
    if (isWaiting) {
        readyCountDown = std::max(readyCountDown - frameClock.delta, 0.f);
        component<engine::Label>(readyTime)->text = std::to_string(int(std::ceil(readyCountDown)));
        if (readyCountDown == 0) onClickReady();
        return;
    }
    if (!isLoading) return;
    const int progress = service().game.loaded ? int(service().game.loaded() * 100) : 0;
    if (progress > room->ownTeam.loadProgress.getProperty()) service().C2RsLoadProcess(progress);
    for (Side* side : {own, opp}) {
        side->show(Side::readyFlag, false);
        side->show(Side::progress, true);
        side->component<engine::SpritePicture>(Side::progressBar)->filled =
            float(side->data().loadProgress.getProperty()) / 100;
    }
}

// ---- the curtain ----

void FightTransitionWindow::onOpened() {
    constexpr float moving = 0.3f, open = 0.65f, end = 1;
    const Handle<engine::Graphic> curtain = component<engine::Graphic>(0);
    curtain->setDrawAlpha(0);
    curtain->fadeAlpha(1, moving);
    timers = {::timers().delayCall(open, [curtain] { if (curtain) curtain->fadeAlpha(0, moving); }),
              ::timers().delayCall(end, [this] { closeSelf(); })};
}
void FightTransitionWindow::onClose() { for (const uint64_t timer : timers) ::timers().cancelCall(timer); }

void registerWaitingRoom() {
    registerWindow<Fight_waiting_uiup_Window>(Fight_waiting_uiup_Window::path);
    registerWindow<FightTransitionWindow>(FightTransitionWindow::black);
}
