#include "ui/windows/practice.h"

#include "config/preferences.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/kinds/practice_match.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "modules/lobby/player.h"
#include "scripting/script.h"
#include "serialization/action.h"
#include "ui/framework/windows.h"
#include "ui/windows/kicker.h"

using engine::Box;
using engine::ChoiceBox;
using engine::Handle;

template <class Command, class Value>
static void send(const MatchShown& shown, Value Command::*field, const Value& value) {
    auto command = std::make_shared<Command>();
    (*command).*field = value;
    shown.match->room->sendCommand(std::move(command));
}

// ---- the panel ----

MatchPractice_11v11& PracticePanel::match() const { return static_cast<MatchPractice_11v11&>(*shown.match); }

void PracticePanel::onOpened() {
    if (!dynamic_cast<MatchPractice_11v11*>(shown.match)) return;
    bindProperty(match().practiceTypeProperty, [this](PracticeType type) { onPracticeTypeChange(type); });
    bindProperty(match().kickIdProperty, [this](int kickId) { onKickIdChanged(kickId); });
    bindProperty(match().reMatchCountdownTime, [this](XNumber left) {
        constexpr XNumber longest = 6;
        node(countdown)->setActive(left > 0 && left <= longest);
        write(countdown, std::to_string(left.ceiling()));
    });
    onClick(selector, [this] {
        UIManager::Singleton().open(Fight_Practice_Playerchange::path, Fight_Practice_Playerchange::Param{
            .shown = shown, .players = match().GetPlayTeam()->playerList,
            .kickerId = match().kickIdProperty.getProperty(), .pt = match().GetCurPracticeType()});
    });
    onClick(
        changeKickPoint, [this] { UIManager::Singleton().open(Fight_practice_freekick_select_point::path, shown); });
    onClick(practiceHelp, [this] { openHelp(); });
    listen(component<ChoiceBox>(defendBehavior)->changed, [this](int choice) {
        send(shown, &CmdReqChangePractice11SigleTrainDefenceType::defenceType, choice);
    });
    component<ChoiceBox>(practiceAILevel)->setQuietly(1);
    listen(component<ChoiceBox>(practiceAILevel)->changed,
        [this](int choice) { send(shown, &CmdReqChangePractice11AILevel::aiLevel, choice); });
}

void PracticePanel::onPracticeTypeChange(PracticeType type) {
    using enum PracticeType;
    const bool hasKick = type >= FreeKick;             // or a man who is alone with the ball
    node(selector)->setActive(hasKick && type != PenaltyKick_GK);
    node(practiceHelp)->setActive(hasKick);
    node(changeKickPoint)->setActive(type == FreeKick);
    node(defence)->setActive(type == SingleTraining);
    node(level)->setActive(type == FreeBattle);
    onKickIdChanged(match().kickIdProperty.getProperty());
}

void PracticePanel::onKickIdChanged(int kickId) {
    const Player* const taker = match().GetPlayer(kickId);
    if (!taker || taker->team != match().GetPlayTeam()) return;
    const PlayerPropertyConfigData& card = taker->info->config;
    write(playerName, taker->name);
    write(playerScore, std::to_string(card.*kickRating(match().GetCurPracticeType())));
    write(playerForamtion, GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + card.good_at));
}

// ---- help ----

namespace Fight_Practice_Help_Info {

/// For which kinds of training a user has read it.
struct SaveData {
    std::vector<int> openedTypes;
    FIELDS(SaveData, openedTypes)

    static void add(PracticeType type) {
        const int64_t user = GamePlayerModule::Instance().id;
        SaveData read = XPlayerPrefs::Singleton().GetAccountData<SaveData>(user).value_or(SaveData());
        if (std::ranges::count(read.openedTypes, int(type))) return;
        read.openedTypes.push_back(int(type));
        XPlayerPrefs::Singleton().SaveAccountData(user, read);
    }
};

}  // namespace Fight_Practice_Help_Info

/// Nobody takes his kick while the user reads.
void PracticePanel::openHelp() {
    const PracticeType type = match().GetCurPracticeType();
    Fight_Practice_Help_Info::SaveData::add(type);
    shown.pause->setProperty(true);
    const Action close = [pause = shown.pause] { pause->setProperty(false); };
    if (!callService(
            "Setting/Practice_info", "ShowByIndex", int(type), match().IsFreeKickDirect(match().kickPos.x), close))
        close();
}

// ---- a spot on the pitch ----

/// What lies at `at` in one row of strips lies there in the other.
static XNumber across(const SpotDrawing::Strip (&from)[3], const SpotDrawing::Strip (&to)[3], XNumber at) {
    const size_t strip = at < from[0].to ? 0 : at > from[2].from ? 2 : 1;
    return XIntMath::Lerp(to[strip].from, to[strip].to, (at - from[strip].from) / (from[strip].to - from[strip].from));
}

XVector2 SpotDrawing::toDrawing(XVector2 spot) const {
    return {across(real, drawn, spot.x), (spot.y + width / 2) / width * (high - low) + low};
}
XVector2 SpotDrawing::toPitch(XVector2 marker) const {
    return {across(drawn, real, marker.x), (marker.y - low) / (high - low) * width - width / 2};
}

XVector2 SpotDrawing::allowed(XVector2 marker, XVector2 last) const {
    const Strip middle = drawn[1];
    XNumber x = XIntMath::Clamp(marker.x, drawn[0].from, drawn[2].to), y = XIntMath::Clamp(marker.y, low, high);
    if (last.y > areaLow && last.y < areaHigh) x = XIntMath::Clamp(x, middle.from, middle.to);
    if (last.x < middle.from || last.x > middle.to) {  // beside a penalty area
        if (y > 0 && y < areaHigh) y = areaHigh;
        else if (y < 0 && y > areaLow) y = areaLow;
    }
    return {x, y};
}

void Fight_practice_freekick_select_point::onAddListeners() {
    onClick(confirm, [this] { onClickBtnConfirm(); });
    onClick(cancel, [this] { closeSelf(); });
}

void Fight_practice_freekick_select_point::onOpened() {
    match = dynamic_cast<MatchPractice_11v11*>(shown.match);
    if (!match) return;
    shown.pause->setProperty(true);
    match->audience->showWindow("FightWindow", false);
    measure();
    place(drawing.toDrawing(match->kickPos));
    node(attackArrow)->setLocalScale({match->TeamB->isLeft() ? -1.f : 1.f, 1, 1});
}

void Fight_practice_freekick_select_point::onClose() {
    if (!match) return;
    match->audience->showWindow("FightWindow", true);
    shown.pause->setProperty(false);
}

void Fight_practice_freekick_select_point::measure() {
    using GroundDataConfig::RegionData;
    const auto part = [&](Part which) {
        const Handle<Box> box = component<Box>(which);
        const engine::Area area = box->rect();
        const vec3 at = box->node->localPosition();
        return std::array{XNumber(area.x + at.x), XNumber(area.x + area.width + at.x), XNumber(area.y),
            XNumber(area.y + area.height)};
    };
    const auto all = part(pitch), left = part(leftBox), right = part(rightBox);
    drawing.drawn[0] = {all[0], left[1]}, drawing.drawn[1] = {left[1], right[0]}, drawing.drawn[2] = {right[0], all[1]};
    drawing.low = all[2], drawing.high = all[3];
    drawing.areaLow = XIntMath::Min(left[2], right[2]), drawing.areaHigh = XIntMath::Max(left[3], right[3]);
    const RegionData *first = match->TeamA->GetRegion(RegionData::PenaltyArea),
                     *second = match->TeamA->GetRegion(RegionData::Attack_PenaltyArea);
    if (first->XMin() > second->XMin()) std::swap(first, second);
    drawing.real[0] = {first->XMin(), first->XMax()}, drawing.real[1] = {first->XMax(), second->XMin()},
    drawing.real[2] = {second->XMin(), second->XMax()};
    drawing.width = match->groundData->height;
}

XVector2 Fight_practice_freekick_select_point::markerPlace() const {
    const vec3 at = node(marker)->localPosition();
    return {XNumber(at.x), XNumber(at.y)};
}

void Fight_practice_freekick_select_point::place(XVector2 at) {
    lastPos = at;
    node(marker)->setLocalPosition({float(at.x), float(at.y), 0});
}

void Fight_practice_freekick_select_point::onLateUpdate() {
    if (!match) return;
    const bool isDirect = match->IsFreeKickDirect(drawing.toPitch(markerPlace()).x);
    const std::string text =
        GetLocalizedText(isDirect ? "CODETEXT_PRACTICE_FREEKICKTYPE1" : "CODETEXT_PRACTICE_FREEKICKTYPE2");
    if (component<engine::Label>(markerText)->text() != text) write(markerText, text);
    place(drawing.allowed(markerPlace(), lastPos));
}

void Fight_practice_freekick_select_point::onClickBtnConfirm() {
    if (match) send(shown, &CmdReqChangePractice11KickPos::kickPos, drawing.toPitch(markerPlace()));
    closeSelf();
}

void registerPracticeWindows() {
    registerWindow<PracticePanel>(PracticePanel::path);
    registerWindow<Fight_practice_freekick_select_point>(Fight_practice_freekick_select_point::path);
}
