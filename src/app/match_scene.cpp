#include "app/match_scene.h"

#include "app/game_manager.h"
#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "engine/engine.h"
#include "football/match_info.h"
#include "modules/lobby/line_up.h"
#include "presentation/flat_shadow.h"
#include "resources/settings.h"

void translateNames(std::optional<TeamInfo>& team) {
    if (!team) return;
    const bool isReviewed = GameManager::Singleton().isReviewed();
    for (auto* men : {&team->playerList, &team->benchPlayerList})
        for (auto& man : *men)
            if (man) for (PlayerPropertyConfigData* card : {&man->config, &man->recordConfig}) card->name = getName(*card, isReviewed);
}

/// A shadow map for 25 figures is too much for small phones: there, and under floodlights, shadows lie flat on the ground.
void setQuality(const std::string& scene) {
    constexpr int ofFloodlights = 2;
    engine::Quality& quality = engine::quality();
    const auto* const pitch = ClubGroundModule::Instance().GetGroundEffectConfig(scene);
    hasFloodlights = pitch && pitch->player_shadow_type == ofFloodlights;
    const bool hasShadowMap = !hasFloodlights && GameManager::MemoryEnough() && GameSettingModule::Instance().useRealShadowInMatch();
    quality.shadows = hasShadowMap ? engine::Shadow::hard : engine::Shadow::none;
    quality.shadowMap = 2048;
    quality.shadowDistance = 90;
    quality.skinWeights = PerformanceTestConfig::Singleton().blendWeights;
    engine::Shader::find("lit")->maxDetail = GameSettingModule::Instance().nbrBaseMaxLOD();
}
void restoreQuality() { engine::Shader::find("lit")->maxDetail = ConstConfig::Singleton().nbrBaseHighLOD; }
