#include "ui/widgets/penalty_aim.h"

#include "core/clock.h"
#include "engine/device.h"
#include "match/touches/goalkeeping.h"

using namespace engine;

namespace {

struct Corners { vec2 low, high; };
/// A box as another node sees it.
Corners cornersIn(const Node& around, const Box& box) {
    const auto corners = box.corners();
    const vec3 low = around.toLocal(corners[0]), high = around.toLocal(corners[2]);
    return {{low.x, low.y}, {high.x, high.y}};
}
XVector2 shareOf(const Corners& area, vec2 point) {
    const auto share = [](float at, float low, float high) { return XNumber(clamp01((at - low) / (high - low))); };
    return {share(point.x, area.low.x, area.high.x), share(point.y, area.low.y, area.high.y)};
}

}  // namespace

void PenaltyAttackControl::switchedOn() {
    startShoot = shooted = false;
    shootPoint = {};
    if (onAttack) onAttack({}, 0);
}

void PenaltyAttackControl::pointerDown(Touch& touch) {
    const std::optional<vec2> at = toLocal(*node->box(), touch.at, touch.camera.get());
    if (startShoot || !at) return;
    const Corners ball = cornersIn(*node, *ballAreaTrans);
    if (distance(*at, (ball.low + ball.high) * 0.5f) >= ball.high.x - ball.low.x) return;
    startShoot = true;
    finger = touch.finger;
    startShootTime = frameClock.now;
    downPoint = *at;
}

void PenaltyAttackControl::pointerDrag(Touch& touch) {
    const std::optional<vec2> at = toLocal(*node->box(), touch.at, touch.camera.get());
    if (!startShoot || shooted || touch.finger != finger || !at) return;
    const Corners goal = cornersIn(*node, *shootAreaTrans);
    if (at->y < goal.low.y && shootPoint == vec2()) return;            // it has not reached the goal yet
    shootPoint = {std::clamp(at->x, goal.low.x, goal.high.x), std::clamp(at->y, goal.low.y, goal.high.y)};
}

void PenaltyAttackControl::PenaltyShoot() {
    shooted = true;
    if (!onAttack) return;
    const float centimetre = screen().dpi / 2.54f, seconds = static_cast<float>(frameClock.now - startShootTime);
    const float speed = seconds > 0 ? length(shootPoint - downPoint) / centimetre / seconds : 0;
    onAttack(shareOf(cornersIn(*node, *shootAreaTrans), shootPoint), XNumber(std::clamp(3.3f * speed - 65, 1.0f, 100.0f) / 100));
}

void PenaltyDefenceControl::switchedOn() {
    if (mover) mover->setLocalPosition({});
    areaIndex = middle;
    if (onDefence) onDefence({XNumber::half, XNumber::half});
}

void PenaltyDefenceControl::UpdatePosition(Touch& touch) {
    const std::optional<vec2> at = toLocal(*node->box(), touch.at, touch.camera.get());
    if (!door || !at) return;
    const Corners goal = cornersIn(*node, *dragAreaTrans);
    areaIndex = GKSavePenaltyModule::GetPenaltyDoorAreaRatio(*door, shareOf(goal, *at));
    const XVector2 chosen = GKSavePenaltyModule::GetPenaltyDoorRateByArea(*door, areaIndex);
    if (onDefence) onDefence(chosen);
    const vec2 place = goal.low + (goal.high - goal.low) * toFloat(chosen);
    if (mover) mover->setLocalPosition({place.x, place.y, 0});
}
