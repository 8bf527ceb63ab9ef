#include "presentation/register.h"

#include "presentation/advertising.h"
#include "presentation/baked_animation.h"
#include "presentation/bloom.h"
#include "presentation/coach/plan_view.h"
#include "presentation/free_move_point.h"
#include "presentation/goal_net.h"
#include "presentation/grass_detail.h"
#include "presentation/looks/assembly.h"
#include "presentation/looks/faces.h"
#include "presentation/match_on_screen.h"
#include "presentation/player_signs.h"
#include "presentation/scene_parts.h"
#include "presentation/showroom.h"
#include "presentation/stadium_screen.h"
#include "presentation/team_emblems.h"
#include "presentation/texture_animation.h"
#include "resources/skins.h"

void registerPresentationTypes() {
    engine::registerType<Bloom>("Bloom");
    engine::registerType<XClothDoor>("XClothDoor");
    engine::registerType<CameFollowParam>("CameFollowParam");
    engine::registerType<CameraFlight>("CameraFlight");
    engine::registerType<FreeMoveShow>("FreeMoveShow");
    engine::registerType<CoachPlanView>("CoachPlanView");
    engine::registerType<Fight_emblem>("Fight_emblem");
    engine::registerType<HighModelAnimatorController>("HighModelAnimatorController");
    engine::registerType<MeshFightSpmove>("MeshFightSpmove");
    engine::registerType<GrassSimulator>("GrassSimulator");
    engine::registerType<PlayerFlag>("PlayerFlag");
    engine::registerType<PlayerMainLight>("PlayerMainLight");
    engine::registerType<BoundsScaler>("BoundsScaler");
    engine::registerType<LowBAnimation>("LowBAnimation");
    engine::registerType<crystalManSampler>("crystalManSampler");
    engine::registerType<ShaderLodSwitcher>("ShaderLodSwitcher");
    engine::registerType<MeshBoundsScaler>("MeshBoundsScaler");
    engine::registerType<MatchVenueShowTypeController>("MatchVenueShowTypeController");
    engine::registerType<ParticleSystemIntervalPlay>("ParticleSystemIntervalPlay");
    engine::registerType<AdvertisingBoardController>("AdvertisingBoardController");
    engine::registerType<AnimatedTextureUV>("AnimatedTextureUV");
    engine::registerType<AnimatedTextureUVController>("AnimatedTextureUVController");
    engine::registerType<SpriteStencilUVAnim>("SpriteStencilUVAnim");
    engine::registerType<MatchTelevision>("MatchTelevision");
    engine::registerType<MatchTVInfo>("MatchTVInfo");
    engine::registerType<PinchFaceTextureHelper>("PinchFaceTextureHelper");
    engine::registerType<ModelAvatar>("ModelAvatar");
    engine::registerType<MeshBonesHelper>("MeshBonesHelper");
    engine::registerType<ShownFigure>("ShownFigure");
}
