#include "net/services/battle_answers.h"

#include "modules/ground_data.h"

PlaygroundConfigData BattleAnswers::groundOf(int sceneId) {
    constexpr int noon = 12 * 3600;
    return GroundDataModule::Instance().GetGround(sceneId, noon, 0).value_or(BattleRoom::groundOf(sceneId));
}
