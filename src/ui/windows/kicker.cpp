#include "ui/windows/kicker.h"

#include "football/commands.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"
#include "modules/lobby/line_up.h"
#include "presentation/picture_cover.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/rows.h"

using engine::Handle;
using engine::Label;

using Rating = int PlayerPropertyConfigData::*;

Rating kickRating(PracticeType type) {
    switch (type) {
        case PracticeType::FreeKick: return &PlayerPropertyConfigData::freekick;
        case PracticeType::PenaltyKick: return &PlayerPropertyConfigData::penalty;
        case PracticeType::CornerKick: return &PlayerPropertyConfigData::passcross;
        default: return &PlayerPropertyConfigData::score;
    }
}

static Rating ratingFor(MatchStateEnum state) {
    using enum MatchStateEnum;
    return kickRating(state == FreeKick_InDirect || state == FreeKick_Direct ? PracticeType::FreeKick
                      : state == PenaltyKick ? PracticeType::PenaltyKick
                      : state == eCornerKick ? PracticeType::CornerKick : PracticeType::None);
}

// ---- the panel ----

void KickerPanel::onOpened() {
    node(panel)->setActive(false);
    if (!shown.match || shown.isPlayBack) return;
    const MatchTypeEnum type = shown.match->matchInfo->pMatchType;
    if (type == MatchTypeEnum::Practice_Newbie || type == MatchTypeEnum::Practice_11v11 || type == MatchTypeEnum::AI_11v11) return;
    bindProperty(changePlayerProperty, [this](int id) {
        const Player* const taker = shown.match->GetPlayer(id);
        write(name, taker ? taker->name : "");
        write(position, taker ? GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + taker->info->config.good_at) : "");
        write(score, taker ? std::to_string(taker->info->config.*ratingFor(shown.match->GameStateType())) : "");
    });
    listen(shown.match->onMatchStateChange, [this] { onGameMatchStateChange(); });
    MatchTeam& own = *shown.match->GetPlayTeam();
    for (XProperty<XNumber>* each : {&own.pFreeKickTimeCountDown, &own.pPenaltyKickTimeCountDown, &own.pCornerKickTimeCountDown})
        bindProperty(*each, [this](XNumber left) { if (left <= 0) close(); });     // he kicks
    onClick(panel, [this] { onClickBtnChangePlayer(); });
}

void KickerPanel::onGameMatchStateChange() {
    const GameMatch& match = *shown.match;
    MatchBaseState* const state = match.CurrentState();
    if (!state) return;
    const bool isSetPiece = ratingFor(state->myType) != &PlayerPropertyConfigData::score &&
                            match.halfState != HalfType::PenaltyGoalBattle;
    isOffered = isSetPiece && state->GetKickCamp() == match.GetPlayTeam()->camp;
    if (!isOffered) return close();
    const Player* const taker = state->getKickPlayer();
    changePlayerProperty.setProperty(taker ? taker->ID : 0);
}

/// Such a state may begin with a replay and a cut.
void KickerPanel::onLateUpdate() {
    const bool isSeen = isOffered && shown.match->playMode == PlayMode::Normal && !(shown.cover && shown.cover->hasCurtain());
    node(panel)->setActive(isSeen);
}

void KickerPanel::close() {
    isOffered = false;
    node(panel)->setActive(false);
    UIManager::Singleton().close(Fight_Practice_Playerchange::path);
}

void KickerPanel::onClickBtnChangePlayer() {
    isOffered = false;
    MatchTeam& own = *shown.match->GetPlayTeam();
    XProperty<XNumber>* countdown = nullptr;
    switch (shown.match->GameStateType()) {
        case MatchStateEnum::FreeKick_InDirect: case MatchStateEnum::FreeKick_Direct: countdown = &own.pFreeKickTimeCountDown; break;
        case MatchStateEnum::PenaltyKick: countdown = &own.pPenaltyKickTimeCountDown; break;
        case MatchStateEnum::eCornerKick: countdown = &own.pCornerKickTimeCountDown; break;
        default: break;
    }
    UIManager::Singleton().open(Fight_Practice_Playerchange::path,
                                Fight_Practice_Playerchange::Param{shown, own.playerList, changePlayerProperty.getProperty(), countdown});
}

// ---- the list ----

void Fight_Practice_Playerchange::onOpened() {
    Rows rows(node(row));
    node(countdown)->setActive(mParam.countdownTimer);
    onClick(close, [this] { closeSelf(); });
    if (!mParam.shown.match) return;
    if (mParam.countdownTimer) bindProperty(*mParam.countdownTimer, [this](XNumber left) { write(countdown, std::to_string(left.ceiling())); });

    const GameMatch& match = *mParam.shown.match;
    const Rating counts = match.IsMatchPractice11v11() ? kickRating(mParam.pt) : ratingFor(match.GameStateType());
    std::ranges::sort(mParam.players, std::greater(), [&](const Player* player) {
        return std::tuple(player->ID == mParam.kickerId, player->info->config.*counts, -player->ID);
    });
    for (const Player* player : mParam.players) {
        const PlayerPropertyConfigData& card = player->info->config;
        const auto rating = [&](const char* name, int own) {           // as the lobby knows it, whatever his place is now
            const int asked = GetPlayerPropertyValue(card.ID, card.level, card.grade, name);
            return std::to_string(asked ? asked : own);
        };
        const Handle<UIContext> parts =
            rows.add({player->name, GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + card.good_at), rating("freekick", card.freekick),
                      rating("passcross", card.passcross), rating("penalty", card.penalty)});
        constexpr int inUse = 5, button = 6, head = 7, quality = 8, foot = 9;
        const std::pair<int, const std::string&> pictures[] = {{head, card.head_icon}, {quality, card.qualityBgSmall}, {foot, card.FootIcon}};
        for (const auto& [place, sprite] : pictures) showSprite(parts->getComponent<engine::SpritePicture>(place), sprite);
        parts->getGameObject(inUse)->setActive(player->ID == mParam.kickerId);
        listen(parts->getComponent<engine::PushButton>(button)->clicked, [this, id = player->ID] { onSelect(id); });
    }
}

/// It comes back in a frame, so that all devices change him at the same moment.
void Fight_Practice_Playerchange::onSelect(int playerId) {
    auto command = std::make_shared<CmdReqChangePlayerId>();
    command->playerId = playerId;
    mParam.shown.match->room->sendCommand(std::move(command));
    closeSelf();
}

void registerKickerWindows() {
    registerWindow<KickerPanel>(KickerPanel::path);
    registerWindow<Fight_Practice_Playerchange>(Fight_Practice_Playerchange::path);
}
