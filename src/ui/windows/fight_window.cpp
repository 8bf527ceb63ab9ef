#include "ui/windows/fight_window.h"

#include "config/settings/constants.h"
#include "core/clock.h"
#include "engine/device.h"
#include "engine/input.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/touches/gestures.h"
#include "math/geometry2d.h"
#include "modules/abilities.h"
#include "net/services/battle_room.h"
#include "platform/phone.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/script.h"
#include "ui/effects/language.h"
#include "ui/framework/ui_manager.h"
#include "ui/widgets/gestures.h"
#include "ui/widgets/move_wheel.h"
#include "ui/widgets/penalty_aim.h"
#include "ui/windows/badge.h"
#include "ui/windows/guidance.h"
#include "ui/windows/joystick_mode.h"
#include "ui/windows/notices.h"
#include "ui/windows/replay_bar.h"

using engine::Handle;
using engine::Label;
using engine::Node;

static void setAlpha(Handle<Node> parts, float alpha) {
    for (const Handle<engine::Graphic>& part : parts->all<engine::Graphic>(engine::Inactive::see))
        part->setDrawAlpha(alpha);
}

std::string FightWindow::clockText(XNumber matchTime) {
    const int seconds = std::min(int(matchTime), 99 * 60 + 59);
    const auto two = [](int number) { return std::string(number < 10 ? "0" : "") + std::to_string(number); };
    return two(seconds / 60) + ":" + two(seconds % 60);
}

void FightWindow::onAddListeners() {
    onClick(menuButton, [this] { openMenu(!isMenuOpen); });
    onClick(pauseButton, [this] { rest(!game.pause->getProperty()); });
    onClick(resume, [this] { rest(false); });
    onClick(settings, [this] {
        openMenu(false);
        rest(true);
        UIManager::Singleton().openLuaWindow("Setting/SettingWindow");
    });
    onClick(quit, [this] {
        const bool isStage = !game.isPlayBack && (game.match->IsMatchNewbie() || game.match->IsMatch(MatchTypeEnum::StoryStage));
        ask(GetLocalizedText(isStage ? "CODETEXT_BALLTE_STORY_STAGE_LEAVE" : "CODETEXT_BALLTE_AIVSAI_LEAVE"), game.leave);
    });
    onClick(giveUp, [this] {
        const int theirs = std::max(3, game.match->GetOpponentTeam()->score);
        ask(formatText(GetLocalizedText("CODETEXT_PVP_GIVEUP"), 0, theirs), [this] {
            game.giveUp();
        });
    });
    onClick(restart, [this] { game.restart(); });
    onClick(cameraButton, [this] { game.nextCamera(), showCamera(); });
    const Handle<VirtualJoystick_Moved> joystick = component<VirtualJoystick_Moved>(stick);
    listen(joystick->On_JoystickMove, [this](vec2 direction) {
        game.input->mJoystickAxis = direction;
        releaseAutoControl();
    });
    listen(joystick->On_JoystickMoveEnd, [this] { game.input->mJoystickAxis = {}; });
    const auto draw = [this](const std::string& code) { onGesture(code); };
    listen(component<XGesture>(gesture)->Handler_Code, draw);
    listen(component<XGesture_Joystick>(gesture)->Handler_Code, draw);
    listen(component<XGesture>(gesture)->Handler_Hold, [this](bool isHeld, int code) {
        if (game.input) game.input->onHoldPress(uint32_t(code), isHeld);   // another thumb may press something meanwhile
    });
    listen(component<UIDragButton_Spmove>(moveWheel)->Handler_Code, [this](int code) {
        if (code != 0 && !game.isPlayBack && game.match && game.match->GameStateType() == MatchStateEnum::eRunning)
            useGestureLogicCode(code);
    });
}

void FightWindow::onOpened() {
    for (const Part hidden : {menu, menuMark, passive, countdown, benefit, benefitYellow, addedTime, buttonPattern, stickPattern,
             wordsPattern, defenceNotice, subsInfo, subsState, penaltyAttack, penaltyDefence, shield})
        node(hidden)->setActive(false);
    buttons.use(node(buttonPattern));
    stickButtons.use(node(stickPattern));
    words.use(node(wordsPattern));
    if (!game.match) return;
    layout = MatchUILayout::load(game.match->IsMatchNewbie());
    placeStick();
    listen(GameSettingModule::changed, [this] { useLayout(MatchUILayout::load(game.match->IsMatchNewbie())); });
    fitGoals();
    listen(engine::screen().resized, [this] { fitGoals(); });
    node(signal)->setActive(!game.match->IsMatchNewbie());             // there its place belongs to the task
    bindProperty(game.match->GetPlayTeam()->pControllerForward, [this](XVector2 forward) {
        const int eighths = (XIntMath::RoundToInt(Math2D::Angle_Dir2Dir(XVector2::up, forward) / 45) + 8) % 8;
        component<XGesture>(gesture)->offset = component<XGesture_Joystick>(gesture)->offset =
            component<XGestureIcon>(gestureIcon)->offset = eighths;
    });
    showTeams();
    battleInfo = &showView<FightWindow_battle_info>(component<UIContext>(banner));
    stunkOrder = &showView<StunkIconOrder>(component<UIContext>(stunk));
    showCountdowns();
    showSubstitutions();
    showMenuButtons();
    node(replay)->setActive(game.isPlayBack);
    if (game.isPlayBack) showView<ReplayBar>(component<UIContext>(replay), game);
    bindProperty(*game.pause, [this](bool rests) { node(restSign)->setActive(isPausedByHand = rests && isPausedByHand); });
    bindProperty(*game.isFastForwarding, [this](bool isOn) { node(fastForward)->setActive(isOn); });
    bindProperty(BattleService::Singleton().needResetPause, [this](bool isDue) {
        if (!isDue) return;
        game.pause->setProperty(false);
        BattleService::Singleton().needResetPause.setProperty(false);
    });
    if (const auto& room = BattleService::Singleton().room)
        bindProperty(room->reOpenChantView, [this](bool isNew) { if (isNew) showMenuToChat(); });
    setServiceField(chatView, "canExchange", game.rules->couldExchange());
    bindProperty(game.match->GetPlayTeam()->pControllMode, [this](ControllMode mode) { displayButtons(mode); });
    showView<FightWindow_Joystick>(component<UIContext>(joystickMode), *this);
    showAutoControl();
    showOrHideTop(true);
    showOrHideBottom(true);
}

// ---- where the user's controls lie, and whether he needs them ----

void FightWindow::placeStick() {
    const Handle<VirtualJoystick_Moved> joystick = component<VirtualJoystick_Moved>(stick);
    joystick->stopMove = layout.useFixedStick;
    if (layout.stickPos.x > 0 && layout.stickPos.y > 0) joystick->node->get<engine::Box>()->offset = layout.stickPos;
    if (layout.stickScale > 0) joystick->node->setLocalScale(vecOne * layout.stickScale);
    if (layout.stickAlpha > 0) setAlpha(joystick->node, layout.stickAlpha);
    node(moveWheelArea)->setActive(layout.guesture == "2" && !game.isPlayBack);
    node(gesture)->setActive(
        (layout.guesture == "1" || layout.guesture == "nil") && !game.isPlayBack && !game.match->IsMatchNewbie());
}

void FightWindow::useJoystickMode(bool enable) {
    isUseJoystickMode = enable;
    node(controls)->setActive(!enable);
    if (enable) openMenu(false);                       // no finger will come and close it
    showStick();
}

/// The computer plays for him, until he touches a control.
void FightWindow::showAutoControl() {
    const auto& rules = game.rules->config();
    const Handle<engine::Switch> toggle = component<engine::Switch>(autoControl);
    const bool mayRest = rules && rules->trusteeship == 1 && !game.isPlayBack;
    node(autoControl)->setActive(mayRest && !game.match->IsMatchPractice11v11());
    toggle->setQuietly(false);
    listen(toggle->changed, [this](bool isOn) {
        auto command = std::make_shared<CmdAutoControl>();
        command->isOn = isOn;
        command->isOwnerTeam = true;
        game.match->room->sendCommand(std::move(command));
    });
}
void FightWindow::releaseAutoControl() {
    if (const Handle<engine::Switch> toggle = component<engine::Switch>(autoControl); toggle->isOn())
        toggle->set(false);
}

void FightWindow::showOrHideTop(bool show) {
    const bool counts = !game.match || (!game.match->IsMatchNewbie() && !game.match->IsMatchPractice11v11());
    node(top)->setActive((show || game.isPlayBack) && counts);
    node(subsInfo)->setActive(show && changeLeft > 0); // it lies where lists open
}

void FightWindow::showOrHideBottom(bool show) {
    const bool isPlayed = !game.isPlayBack && (!game.match || !game.match->IsMatch(MatchTypeEnum::AI_11v11));
    component<UIDragButton_Spmove>(moveWheel)->hide();
    node(bottom)->setActive(show && isPlayed);
    if (!show && switchStickCode && game.input) game.input->onBtnPress(switchStickCode, false);    // which says nothing itself
}

void FightWindow::fade(std::string_view clip, bool refusesTouches) {
    // It lies over the shield, and its settings would let play rest for good.
    if (refusesTouches && isMenuOpen) openMenu(false);
    node(shield)->setActive(refusesTouches);
    const Handle<engine::ClipPlayer> player = context()->node->get<engine::ClipPlayer>();
    if (!player) return;
    if (!clip.empty()) return void(player->play(clip));
    player->stop();
    for (const engine::Asset<engine::Clip>& each : player->list) player->show(*each, 0);
}

void FightWindow::showTeams() {
    struct { MatchTeam* team; Part name, score; } const sides[] = {
        {game.match->GetTeam(TeamCamp::A), nameA, scoreA}, {game.match->GetTeam(TeamCamp::B), nameB, scoreB}};
    showClubs(*context(), *sides[0].team->info, *sides[1].team->info);
    for (const auto& side : sides) {
        set(side.name, side.team->name);
        set(side.score, side.team->score);
        listen(side.team->EventOnGoal, [this, part = side.score](int goals) { set(part, goals); });
    }
}

/// Whoever has counted last has the label.
void FightWindow::showCountdowns() {
    MatchTeam& own = *game.match->GetPlayTeam();
    const auto show = [this](XNumber time, XNumber most) {
        const bool isShown = time > 0 && time <= most;
        node(countdown)->setActive(isShown);
        if (!isShown) return;
        set(countdownText, XIntMath::CeilToInt(time));
        if (game.match->halfState == HalfType::PenaltyGoalBattle)      // its bar is higher than the score's
            node(countdown)->get<engine::Box>()->offset = {-440, -54};
    };
    const bool isTimed = !game.match->IsMatchNewbie() && !game.match->IsMatchPractice11v11();        // by these rules
    if (isTimed) for (XProperty<XNumber>* each :
        {&own.pGoalKeeperTimeCountDown, &own.pThrowInTimeCountDown, &own.pGoalKickTimeCountDown})
        bindProperty(*each, [=](XNumber time) { show(time, 6); });
    if (isTimed) for (XProperty<XNumber>* each :
        {&own.pCornerKickTimeCountDown, &own.pFreeKickTimeCountDown, &own.pPenaltyKickTimeCountDown})
        bindProperty(*each, [=](XNumber time) { show(time, XNumber::MaxValue); });
    bindProperty(const_cast<XProperty<int>&>(game.match->pAttackBenefit), [this](int benefits) {
        node(benefit)->setActive(benefits == 1 || benefits == 2);
        node(benefitYellow)->setActive(benefits == 2);
    });
}

void FightWindow::onClose() {
    if (isAsking) UIManager::Singleton().close(Notice::two);           // its buttons act on a match that is over
    UIManager::Singleton().close(Notice::advanceWin);
    if (game.input) game.input->mJoystickAxis = {};
    if (game.change) game.change->eventRefresh = nullptr;
}

// ---- changing men: the user asks for it here, and it happens on the substitution board when play rests ----

void FightWindow::showSubstitutions() {
    const GameMatch& match = *game.match;
    MatchTeam& own = *match.GetPlayTeam();
    for (const Part part : {subsButton, autoSubs}) node(part)->setActive(match.enableSubs && !game.isPlayBack);
    if (!match.enableSubs) return;
    onClick(subsButton, [&own] { own.reqEnterSubs(); });
    onClick(autoSubs, [&own, &match] {
        auto command = std::make_shared<CmdSubsAutoMode>();
        command->camp = own.camp;
        command->mode = own.subsAutoMode.getProperty() == SubsAutoMode::None ? SubsAutoMode::Auto : SubsAutoMode::None;
        match.room->sendCommand(std::move(command));
        match.report->SaveBRSubsInfo(own, 4);
    });
    bindProperty(
        own.subsAutoMode, [this](SubsAutoMode mode) { node(autoMark)->setActive(mode == SubsAutoMode::Auto); });
    bindProperty(own.substitutionState, [this, &own, &match](SubstitutionState state) {
        const bool isAsked = state == SubstitutionState::Requesting;
        node(subsState)->setActive(isAsked);
        if (!isAsked) return;
        const int left = own.restSubstitutionTime.getProperty().ceiling();
        set(subsStateText, match.isPve ? GetLocalizedText("CODETEXT_SUBSTITUTION_FIGHTWINDOW_LEFT_TIME_PVE")
                                       : formatText(GetLocalizedText("CODETEXT_SUBSTITUTION_FIGHTWINDOW_LEFT_TIME"), left));
    });
    game.change->eventRefresh = [this] { announceChange(); };
}

void FightWindow::announceChange() {
    const SubsUpDownList& change = *game.change;
    const auto line = [](const SubsUpDownInfo& man) { return std::to_string(man.number) + "  " + man.name; };
    set(subsUp, line(change.up));
    set(subsDown, line(change.down));
    showSprite(component<engine::SpritePicture>("subsUpHead"), change.up.icon);
    showSprite(component<engine::SpritePicture>("subsDownHead"), change.down.icon);
    component<TeamBadge>("subsBadge")->show(*game.match->GetTeam(change.camp)->info);
    node(subsInfo)->setActive(node(top)->active());
    changeLeft = float(game.match->subsInfoCrossTime);
}

// ---- the buttons of a control mode ----

/// Not one on which a finger still lies: it would not notice that the button has become another.
Handle<Node> SkillBtnPool::pop() {
    auto free = std::ranges::find_if_not(mPool, engine::ui::isTouched);
    if (free == mPool.end()) free = mPool.insert(free, ResManger::instantiate(mTemplate, "FightWindow", mTemplate->parent()));
    const Handle<Node> button = *free;
    mPool.erase(free);
    button->setActive(false);
    return mPoped.emplace_back(button);
}

void SkillBtnPool::push() {
    for (const Handle<Node>& button : mPoped) {
        if (const Handle<UIZoneButton> zones = button->get<UIZoneButton>()) zones->forget();
        if (const Handle<UIStickButton> small = button->get<UIStickButton>()) small->forget();
        button->setActive(false);
        mPool.push_back(button);
    }
    mPoped.clear();
}

void FightWindow::hideLayout() {
    component<XGesture>(gesture)->HoldCode = -1;
    for (SkillBtnPool* const pool : {&buttons, &stickButtons, &words}) pool->push();
}

void FightWindow::displayButtons(ControllMode mode) {
    const GameMatch& match = *game.match;
    game.input->setControllMode(mode);
    displayPenalty(mode);
    // Who has just taken his kick in a shoot-out watches the others: there is nothing to defend.
    const bool isShootOut = match.halfState == HalfType::PenaltyGoalBattle,
               isIdle = isShootOut && mode != ControllMode::PenaltyKick && mode != ControllMode::PenaltyDefend;
    isHidingVirtualJoystick = isIdle || mode == ControllMode::PenaltyDefend || mode == ControllMode::PenaltyDefend_HideUI ||
                              mode == ControllMode::NewPlayer_HideUI;
    showStick();
    if (isShootOut) for (const Part part : {subsButton, autoSubs}) node(part)->setActive(false);
    const auto* const lesson = dynamic_cast<const MatchPractice_Newbie*>(&match);
    node(defenceNotice)->setActive(mode == ControllMode::NewPlayer_Defend_Notice && lesson && !lesson->isGuiding());
    component<engine::TouchArea>(moveWheelArea)->takesTouches = mode == ControllMode::Attack;
    const LuaCmdTables* const state = layout.getState(mode);
    if (isIdle) shownState = nullptr, hideLayout();
    if (isIdle || !state || state == shownState) return;
    shownState = state;
    hideLayout();
    for (const LuaLayout& each : state->cmds) addButton(each);
}

void FightWindow::useLayout(MatchUILayout other) {
    const ControllMode mode = game.match->GetPlayTeam()->pControllMode.getProperty();
    layout = std::move(other);
    shownState = nullptr;                              // it belonged to the old one
    placeStick();
    game.input->clearAllVirtual(mode);                 // the old buttons won't say any more that they were let go
    displayButtons(mode);
}

/// The pictures of the goal lie over the goal itself, which is larger on a screen that is less wide.
void FightWindow::fitGoals() {
    constexpr float design = 1334.f / 750;
    const float larger = std::max(1.f, design * float(engine::screen().height) / float(engine::screen().width));
    for (const Part goal : {penaltyAttack, penaltyDefence}) {
        const Handle<engine::Box> box = node(goal)->get<engine::Box>();
        box->offset = vec2(box->offset) * (larger / goalScale);
        node(goal)->setLocalScale({larger, larger, 1});
    }
    goalScale = larger;
}

/// Whoever takes a penalty or stands in the goal has a picture of the goal to aim at.
void FightWindow::displayPenalty(ControllMode mode) {
    const auto aim = [input = game.input](XVector2 point, XNumber energy) {
        input->mPenaltyInputPoint = toFloat(point);
        input->mPenaltyInputEnergy = energy;
    };
    component<PenaltyAttackControl>(penaltyAttack)->onAttack = aim;
    const Handle<PenaltyDefenceControl> defence = component<PenaltyDefenceControl>(penaltyDefence);
    defence->door = game.match->GetPlayTeam()->OwnDoor;
    defence->onDefence = [aim](XVector2 point) { aim(point, 0); };
    node(penaltyAttack)->setActive(mode == ControllMode::PenaltyKick && !game.isPlayBack);
    node(penaltyDefence)->setActive(mode == ControllMode::PenaltyDefend && !game.isPlayBack);
    if (mode != ControllMode::PenaltyKick && mode != ControllMode::PenaltyDefend) aim({}, 0);
}

static std::string captionOf(const CmdValue& command) {
    const auto translated = [](const std::string& name) { return name.empty() ? name : MultiLanguageTextHelper::translate(name); };
    const std::string big = translated(command.bigName), small = translated(command.smallName);
    return small.empty() ? big : big + "\n<size=15>" + small + "</size>";
}

void FightWindow::addButton(const LuaLayout& item) {
    if (item.layout == "GestureHold") {  // no button: a finger that rests where shapes are drawn
        if (!item.values.empty()) component<XGesture>(gesture)->HoldCode = int(item.values.front().cmdCode);
        return;
    }
    const bool isStick = item.layout == "SwitchStick" || item.layout == "SwtichStick",         // as some spell it
               isText = item.layout == "Empty";
    const Handle<Node> button = (isStick ? stickButtons : isText ? words : buttons).pop();
    button->get<engine::Box>()->offset = item.position;
    button->setLocalScale(vecOne * item.scale);
    setAlpha(button, item.alpha > 0 ? item.alpha : 1);
    if (isStick) wireStickButton(button, item);
    else if (!isText) wireButton(button, item);
    else if (!item.values.empty()) button->get<Label>()->text = captionOf(item.values.front());
    button->setActive(true);
}

void FightWindow::wireButton(Handle<Node> button, const LuaLayout& item) {
    using Zone = UIZoneButton::Zone;
    const Handle<UIZoneButton> zones = button->get<UIZoneButton>();
    zones->hasUp = item.layout.find("Up") != std::string::npos;
    zones->hasDown = item.layout.find("Down") != std::string::npos;
    zones->DELAYFRAMECOUNT = item.delayFrameCount;

    // The commands stand in the order: middle, above, below.
    std::array<const CmdValue*, 4> commands{};
    const Zone order[] = {Zone::Center, zones->hasUp ? Zone::Up : Zone::Down, Zone::Down};
    for (size_t i = 0; i < std::min(item.values.size(), std::size(order)); ++i)
        commands[size_t(order[i])] = &item.values[i];
    const Handle<UIContext> parts = button->get<UIContext>();          // a caption for each, and what lies behind it
    for (const Zone zone : {Zone::Center, Zone::Up, Zone::Down}) {
        const CmdValue* const command = commands[size_t(zone)];
        const Handle<Label> caption = parts->getComponent<Label>(int(zone) - 1);
        caption->node->parent()->setActive(zone == Zone::Center || command);
        caption->text = command ? captionOf(*command) : "";
    }
    const bool isHold = item.layout.find("Hold") != std::string::npos;
    zones->takesOver = isHold;                         // a thumb on its way to another button must not tackle
    zones->goesOn = !item.values.empty() && item.values.front().cmdCode >= int(InputWord::firstHeldButton);
    zones->onHold = [this, commands, isHold](Zone now) {
        if (now != Zone::None) releaseAutoControl();
        for (const Zone zone : {Zone::Center, Zone::Up, Zone::Down}) {
            if (!commands[size_t(zone)]) continue;
            const uint32_t code = uint32_t(commands[size_t(zone)]->cmdCode);
            isHold ? game.input->onHoldPress(code, zone == now) : game.input->onBtnPress(code, zone == now);
        }
    };
}

/// A small stick with which the user says to whom he changes.
void FightWindow::wireStickButton(Handle<Node> button, const LuaLayout& item) {
    if (item.values.size() < 2) return;                // the first is for who only taps it: the stick has the second
    button->get<UIContext>()->getComponent<Label>(0)->text = captionOf(item.values[1]);
    switchStickCode = uint32_t(item.values[1].cmdCode);
    button->get<UIStickButton>()->onValueChanged = [this](XVector2 direction, bool pressed) {
        if (pressed) releaseAutoControl();
        game.input->onSwitchStickInput(switchStickCode, direction, pressed);
    };
}

// ---- tricks ----

void FightWindow::onGesture(const std::string& code) {
    const GestureConfigItem* const trick = GestureDataModule::Instance().getLogicCode(code);
    if (!trick || game.isPlayBack || !game.match || game.match->GameStateType() != MatchStateEnum::eRunning) return;
    if (component<XGestureIcon>(gestureIcon)->setIcon(GetSprite(trick->gesture_icon), true))
        useGestureLogicCode(trick->code_logic);
}

/// The match takes it when the next touch comes.
void FightWindow::useGestureLogicCode(int code) {
    constexpr float shown = 1;
    releaseAutoControl();
    game.input->mUIGesture = uint32_t(code);
    gestureLeft = shown;
}

// ---- news ----

void FightWindow::warn(const std::string& text, float seconds) {
    if (node(passive)->active()) return;
    set(passive, text);
    node(passive)->setActive(true);
    passiveLeft = seconds;
}

/// What was tapped last stays selected. A gamepad steers his man here, and is not to go on from there and press what it comes to.
static void forgetTapped() {
    const Handle<Node> tapped = engine::ui::selected();
    if (tapped && !tapped->get<engine::TextField>()) engine::ui::select({});
}

void FightWindow::onLateUpdate() {
    if (!game.match) return;
    if (!game.isPlayBack) forgetTapped();
    if (gestureLeft > 0 && (gestureLeft -= frameClock.unscaledDelta) <= 0) game.input->mUIGesture = 0;
    if (engine::ui::isTouched(node(penaltyAttack)) || engine::ui::isTouched(node(penaltyDefence))) releaseAutoControl();
    const auto isNew = [](const engine::Finger& finger) { return finger.phase == engine::FingerPhase::began; };
    const bool isOnMenu = engine::ui::isTouched(node(menu)) || engine::ui::isTouched(node(menuButton)),
               playsOn = !isOnMenu && std::ranges::any_of(engine::input::fingers(), isNew);
    if (isMenuOpen && (playsOn || !node(menu)->active())) openMenu(false);     // or the chat has put it away
    const GameMatch& match = *game.match;
    if (const bool ends = match.halfState == HalfType::Over; std::exchange(isOver, ends) != ends && ends) {
        openMenu(false);                               // there is nothing left to give up
        if (std::exchange(isAsking, false)) {
            UIManager::Singleton().close(Notice::two);
            game.pause->setProperty(false);
        }
    }
    showGiveUpCountdown();
    const Player* const steered = match.GetPlayTeam()->controllPlayer;
    if (const int move = steered ? steered->showSpmoveId : 0; std::exchange(lastSpecialMove, move) != move && move != 0)
        if (const auto* const row = SpmoveModule::Instance().GetConfig(move))
            stunkOrder->SetStunkInfo(row->order, move);
    constexpr int nearlyEmpty = 29;                    // percent
    node(power)->setActive(phone::isThere() && int(engine::device::battery() * 100) <= nearlyEmpty);
    const std::string time = clockText(match.matchTimePassed);
    if (component<Label>(clock)->text() != time) set(clock, time);
    const XNumber over = match.halfState == HalfType::FirstHalf ? match.firstHalfOverTime : match.secondHalfOverTime;
    node(addedTime)->setActive(over > 0 && match.halfState <= HalfType::SecondHalf);       // not beside the result
    const auto pass = [](float& left, Handle<Node> shown) {
        if (left > 0 && (left -= frameClock.delta) <= 0) shown->setActive(false);
    };
    pass(passiveLeft, node(passive));
    if (changeLeft <= 0) return;
    pass(changeLeft, node(subsInfo));
    if (changeLeft <= 0) game.nextChange();
}
