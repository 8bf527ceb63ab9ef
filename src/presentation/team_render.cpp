#include "presentation/team_render.h"

#include "engine/template.h"
#include "football/match_info.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"

using namespace engine;

// ---- one arrow ----

/// Flat, ahead of his feet.
static Asset<Mesh> arrowMesh() {
    static const Asset<Mesh> shared = [] {
        Mesh mesh;
        mesh.name = "steering arrow";
        mesh.vertices = {{-0.35f, 0, 0.55f}, {0, 0, 0.75f}, {0.35f, 0, 0.55f}, {0, 0, 1.25f}};
        mesh.normals.assign(mesh.vertices.size(), vecUp);
        mesh.uv[0].assign(mesh.vertices.size(), vec2());       // all of it is paint
        mesh.sections = {{0, 3, 1, 1, 3, 2}};
        return makeAsset<Mesh>(std::move(mesh));
    }();
    return shared;
}

void TeamRender::Arrow::load() {
    node = newNode("steering arrow");
    look = makeAsset<Material>("marking");
    const auto shown = node->add<ShownMesh>();
    shown->mesh = arrowMesh();
    shown->materials = {look};
    shown->castShadow = false;
    hide();
}

void TeamRender::Arrow::hide() {
    direction = {};
    if (node) node->setActive(false);
}

/// `isSteady`: it turns by no more than five degrees a picture.
void TeamRender::Arrow::show(const Player& player, vec3 towards, float lerp, bool isSteady) {
    towards.y = 0;
    if (length(towards) < 0.01f) return hide();
    constexpr float mostDegrees = 5;
    const vec3 wanted = normalized(towards);
    const float turn = length(direction) > 0 ? angle(direction, wanted) : 0;
    direction = isSteady && turn > mostDegrees
                    ? slerp(quat::look(direction, vecUp), quat::look(wanted, vecUp), mostDegrees / turn) * vecForward
                    : wanted;
    const vec3 place = ::lerp(toFloat(player.renderPosition), toFloat(player.position()), lerp);
    node->setPosition({place.x, 0.02f, place.z});
    node->lookAt(node->position() + direction);
    node->setActive(true);
}

// ---- a side ----

TeamRender::~TeamRender() {
    for (const Arrow* arrow : {&steering, &helping}) if (arrow->node) destroyNow(arrow->node);
}

void TeamRender::load() {
    steering.load();
    helping.load();
    helping.look->set("_Color", Colour{0.55f, 0.8f, 1, 0.8f});
}

bool TeamRender::isShown() const {
    const GameMatch& match = *team.match;
    if (team.controllerType != ControllerType::Manual || team.camp != match.matchInfo->mySide) return false;
    if (match.playMode == PlayMode::Replay) return false;
    switch (match.GameStateType()) {
        using enum MatchStateEnum;
        case eEntry: case eGoalKick: case eCornerKick: case Cheers: case Leave: return false;
        case FreeKick_InDirect: case FreeKick_Direct: case PenaltyKick: return false;
        default: return true;
    }
}

void TeamRender::onRenderUpdate(float lerp) {
    if (!isShown()) {
        steering.hide();
        helping.hide();
        return;
    }
    showSteering(lerp);
    showHelper(lerp);
}

static vec3 wayOf(const Player& player) { return toFloat(player.motionEntity.pFreeMoveTempPoint - player.position()); }

/// To where he is heading, turning steadily; once he is there, at once where he still moves.
void TeamRender::showHeading(Arrow& arrow, const Player& player, float lerp, bool wasShown) {
    const vec3 way = wayOf(player);
    const bool isThere = length(way) <= 0.5f;
    arrow.show(player, isThere ? toFloat(player.motionEntity.playerRealVelocity) : way, lerp, wasShown && !isThere);
}

void TeamRender::showSteering(float lerp) {
    const Player* const steered = team.controllPlayer;
    if (!steered) return steering.hide();
    const PlayerInput& input = steered->pInputInfo;
    const bool wasDefending = std::exchange(defended, input.pDefendDown);
    const bool goesByItself = input.pDefendDown && !steered->HasInputDirection();
    // While the defence gathers on one man the way only sways a little; a pass to another turns it at once.
    const bool isSteady = goesByItself && team.oppTeam->pLastMainMaker == team.oppTeam->mainMarkedPlayer;
    const Colour runs{1, 1, 1, 0.9f}, sprints{1, 0.85f, 0.2f, 0.9f}, defends{1, 0.45f, 0.3f, 0.9f};
    steering.look->set("_Color", input.pDefendDown ? defends : input.pSpeedUp ? sprints : runs);
    if (isSteady) showHeading(steering, *steered, lerp, wasDefending);
    else steering.show(*steered, goesByItself ? wayOf(*steered) : toFloat(input.pInputWorldDirection()), lerp, false);
}

void TeamRender::showHelper(float lerp) {
    const Player* const called = IsOurTeamControllerDefendHelp(team) ? team.bestAuxiliaryDefender : nullptr;
    const bool isSame = called == std::exchange(helper, called);
    if (called) showHeading(helping, *called, lerp, isSame);
    else helping.hide();
}
