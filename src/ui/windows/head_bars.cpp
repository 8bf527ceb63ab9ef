#include "ui/windows/head_bars.h"

#include <cmath>

#include "config/settings/switches.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/team/match_team.h"
#include "presentation/match_camera.h"
#include "presentation/match_render.h"
#include "resources/settings.h"

using namespace engine;

void MeshFightHeadBarWindow::onOpened() {
    useSettings();
    listen(GameSettingModule::changed, [this] { useSettings(); });
}

void MeshFightHeadBarWindow::useSettings() {
    DefenceFutureControllerState = GameSettingModule::Instance().DefenceFutureController();
    for (const auto& cell : headCellList) cell->showAnew();
}

/// Each step of the tutorial may want it otherwise than the user.
bool MeshFightHeadBarWindow::namesStay() const {
    return shown.match->setting_alwaysShowHeadName().value_or(GameSettingModule::Instance().alwaysShowHeadName());
}

void MeshFightHeadBarWindow::onLateUpdate() {
    if (!shown.match || !shown.render || !shown.camera || !shown.camera->camera) return;
    // Who is sent off has no figure any more, and who comes on has a new one.
    const auto& figures = shown.render->playerRenders();
    const auto areOne = [](const auto& cell, const auto& figure) { return &cell->render == figure.get() && &cell->player == &figure->player(); };
    std::erase_if(headCellList, [&](const auto& cell) {
        return std::ranges::none_of(figures, [&](const auto& figure) { return areOne(cell, figure); });
    });
    for (const auto& figure : figures)
        if (std::ranges::none_of(headCellList, [&](const auto& cell) { return areOne(cell, figure); }))
            headCellList.push_back(std::make_unique<HeadCell>(*figure, *this));

    const bool isHidden = node()->localPosition().z != 0;          // the bars hang before the camera, not in the window
    const bool isDemonstration = shown.match->IsMatchNewbie() && shown.match->playMode == PlayMode::Replay;    // of how long to hold a button
    const bool enabledByMatch = !isHidden && (shown.camera->IsCameraStateNormal() || isDemonstration);
    for (const auto& cell : headCellList) cell->update(enabledByMatch);
}

MeshFightHeadBarWindow::HeadCell::HeadCell(const PlayerRender& render, const MeshFightHeadBarWindow& window)
    : player(render.player()), render(render), window(window) {
    node = newNode("head_bar");
    bar = node->add<MeshFightHeadBar>();
    bar->hang(window.shown.camera->camera->node);
    bar->setEnabled(false);
    bar->ShowArrow(player.team == window.shown.match->GetPlayTeam());
    charging = const_cast<Player&>(player).pInputInfo.EventOnCharge.add(
        [this](bool isCharging, XNumber progress) {
            if (!bar) return;
            const bool isSecret = FuncSwitchConfig::Singleton().Toggle_HideTeamBHeadBar && !bar->isEnabled();
            bar->SetSliderValue(isCharging && !isSecret ? float(progress) : 0);
        });
}

MeshFightHeadBarWindow::HeadCell::~HeadCell() { if (node) destroyNow(node); }

bool MeshFightHeadBarWindow::HeadCell::isWanted() const {
    const MatchTeam* const team = player.team;
    if (!team || player.resting) return false;
    if (window.shown.match->IsMatchNewbie() && team != window.shown.match->GetPlayTeam()) return false;    // nobody steers them
    if (team->controllPlayer == &player) return true;
    const bool isNext = team == window.shown.match->GetPlayTeam() && !team->isAttackOperateMode && team->readyController() == &player;
    return isNext && window.DefenceFutureControllerState;
}

void MeshFightHeadBarWindow::HeadCell::update(bool enabledByMatch) {
    if (!node) return;
    const bool isNew = isWanted() && !mShowFlag;
    mShowFlag = isWanted();
    const bool isSeen = mShowFlag && enabledByMatch && render.isLoaded();
    if (isSeen != bar->isEnabled()) bar->setEnabled(isSeen);
    if (isNew) bar->appear(window.namesStay());
    if (!isSeen) return;
    bar->SetText(player.info->config.name);            // a substitute takes over the bar
    place();
    colourArrow();
    bar->SetPhysicalPower(player.team->controllPlayer == &player ? toInt(std::round(float(player.curPhysical))) : 100);
    bar->DoUpdate();
}

void MeshFightHeadBarWindow::HeadCell::place() {
    bar->placeOver(render.root()->position() + vecUp * (2.7f * float(player.scale())), window.shown.camera->GetCamera()->view());
}

/// Yellow while he goes for the ball, green else, and pale over the man who would be steered next.
void MeshFightHeadBarWindow::HeadCell::colourArrow() {
    using enum CmdType;
    constexpr Colour yellow{1, 0.92f, 0.016f, 1}, green{0, 1, 0, 1};
    if (player.forceSetHeadArrowYellow) return bar->SetArrowColor(yellow, true);
    InputCmdPool* const commands = player.pInputInfo.pInputCommandPool;
    if (!commands) {
        const bool isNext = player.team->readyController() == &player;
        return bar->SetArrowColor(isNext ? Colour{1, 1, 1, 0.5f} : green, !isNext);
    }
    constexpr CmdType defends[] = {Defend_DefendHelp, Defend_Defend, Defend_DefendGo, NewPlayer_Defend, NewPlayer_Defend_Notice, NewPlayer_SideDefend};
    const bool isDefending = std::ranges::any_of(defends, [&](CmdType type) { return commands->getCommand(type).isPressing(); });
    bar->SetArrowColor(isDefending ? yellow : green, true);
}
