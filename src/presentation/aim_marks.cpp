#include "presentation/aim_marks.h"

#include <cmath>

using namespace engine;

static constexpr float above = 0.01f;                  // metres, so that it is seen
static const quat upright = quat::euler(0, 0, 90);     // in the plane of a goal

/// Upwards from where it stands.
static Asset<Mesh> arrowMesh() {
    Mesh mesh;
    mesh.name = "catch arrow";
    mesh.vertices = {{0, 0.2f, -0.08f}, {0, 0.2f, 0.08f}, {0, 0.8f, 0.08f}, {0, 0.8f, -0.08f}, {0, 0.8f, -0.25f}, {0, 0.8f, 0.25f}, {0, 1.2f, 0}};
    mesh.normals.assign(mesh.vertices.size(), vecUp);
    mesh.uv[0].resize(mesh.vertices.size());           // all of it is paint
    mesh.sections = {{0, 1, 2, 0, 2, 3, 4, 5, 6, 0, 2, 1, 0, 3, 2, 4, 6, 5}};            // from both sides
    return makeAsset<Mesh>(std::move(mesh));
}

AimMark::AimMark(TeamCamp myCamp, ControllerType myCtrlType, const char* name, Asset<Mesh> mesh)
    : isSteered(myCtrlType == ControllerType::Manual), myCamp(myCamp) {
    mark.make(name, std::move(mesh));
}
void AimMark::onEnable(TeamCamp kickCamp) { if (isSteered && kickCamp == myCamp && mark.node) mark.node->setActive(true); }
void AimMark::onDisable() { mark.hide(); }

void AimMark::show(vec3 place, quat turned, float scale) const {
    if (!isShown()) return;
    mark.node->setLocal(place, turned);
    mark.node->setLocalScale(vecOne * scale);
}

AimPointOnGround::AimPointOnGround(TeamCamp camp, ControllerType controls) : AimMark(camp, controls, "aimed ground", ringMesh(0.2f, 0.3f)) {}
void AimPointOnGround::onRenderUpdate() const { show(toFloat(position) + vecUp * above, {}); }

AimPointOnDoor::AimPointOnDoor(TeamCamp camp, ControllerType controls) : AimMark(camp, controls, "aimed goal", ringMesh(0.1f, 0.18f)) {}
void AimPointOnDoor::onEnable(TeamCamp kickCamp) {
    AimMark::onEnable(kickCamp);
    scale = 1;
    setColor(false);
}
void AimPointOnDoor::setColor(bool red) const { if (mark.paint) mark.paint->set("_Color", red ? Colour{1, 0.2f, 0.15f, 1} : Colour::white()); }
void AimPointOnDoor::onRenderUpdate() const { show(toFloat(position) + vecUp * above, upright, float(scale)); }

AimArrowOnDoor::AimArrowOnDoor(TeamCamp camp, ControllerType controls) : AimMark(camp, controls, "catch", arrowMesh()) {}
void AimArrowOnDoor::onEnable(TeamCamp kickCamp, XNumber posX) {
    AimMark::onEnable(kickCamp);
    position.x = posX;
    catchDirection = {};
}
void AimArrowOnDoor::onRenderUpdate() const {
    constexpr float chest = 1, outOfSight = 1000;      // metres
    const vec2 way = toFloat(catchDirection);
    const bool isChosen = length(way) > 0;
    show({float(position.x), isChosen ? chest : outOfSight, float(position.z)}, quat::euler(isChosen ? std::atan2(way.x, way.y) / radians : 0, 0, 0));
}
