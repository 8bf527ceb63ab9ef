#include "presentation/free_move_point.h"

#include <cmath>

#include "animation/avatar.h"
#include "core/clock.h"
#include "engine/input.h"
#include "engine/ui_text.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/drills.h"
#include "match/player/player.h"
#include "match/running/free_move.h"

static float angleBetween(vec2 a, vec2 b) {
    const float both = length(a) * length(b);
    return both > 1e-9f ? std::acos(std::clamp(dot(a, b) / both, -1.f, 1.f)) * 57.29578f : 0;
}
static vec2 limited(vec2 velocity) {
    constexpr float fastest = 8;
    return length(velocity) > fastest ? normalized(velocity) * fastest : velocity;
}
constexpr float straight = 10, braking = 60;           // degrees

void FreeMovePointMove::SetValue(XVector2 speed, XNumber angle, XNumber distance, FreeMoveTrainType trainType, XNumber A1, XNumber A2) {
    const FreeMovesDataConfigItem* const row = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(GetMoveType(trainType));
    a1 = float(A1), a2 = float(A2);
    v = toFloat(speed);
    point_target = toFloat(XVector2::createForwardByYaw(angle) * distance);
    if (angleBetween(v, point_target) < straight) v = normalized(point_target) * length(v);
    slowDonwRange = row ? float(row->slowdownRange) : 0;
    point_now = {};
    frame = 0;
}

bool FreeMovePointMove::CheckArrive() const { return XNumber(length(point_target - point_now)) <= 0.6_x; }

void FreeMovePointMove::SimulateFrame(float seconds) {
    ++frame;
    const vec2 way = point_target - point_now, ahead = normalized(way);
    const float left = length(way), angle = angleBetween(v, way);
    if (angle < straight) v = ahead * length(v);
    vec2 along = ahead * std::abs(dot(v, ahead)), across = v - along;
    if (angle < braking && left < slowDonwRange && length(along) > std::sqrt(2 * a2 * left)) {
        const vec2 slower = along - ahead * (a2 * seconds);
        along = dot(slower, along) < 0 ? vec2{} : slower;
    } else {
        along = limited(along + ahead * (a2 * seconds));
    }
    across = length(across) < 0.1f ? vec2{} : limited(across - normalized(across) * (a1 * seconds));
    v = limited(across + along);
    point_now = point_now + v * seconds;
}

void FreeMovePointMove::everyFrame() {
    SimulateFrame(float(frameClock.delta));
    node->setPosition({point_now.x, 0, point_now.y});
}

// ---- one run after the other ----

void FreeMoveShow::created() {
    const engine::Handle<engine::Node> mark = engine::newNode("mark", node);
    mark->setLocal({0, 0.05f, 0}, quat::euler(90, 0, 0));
    const engine::Handle<engine::ShownText> sign = mark->add<engine::ShownText>();
    sign->text = "+";
    sign->characterSize = 2;
    sign->anchor = sign->align = engine::TextAlign::centre;
    sign->colour = Colour{1, 0.9f, 0.2f, 1};
}

void FreeMoveShow::everyFrame() {
    constexpr float longest = 7;
    if (!match || match->playerList.empty()) return;
    const Player& man = *match->playerList[0];
    if (!start && man.rootAniCtrl) {
        start = std::make_shared<CmdFreeMoveTrainPractice>();
        start->state = int(MoveState::ForwardMove);
        start->HipY = man.rootAniCtrl->HipY;
        start->Rotations = man.rootAniCtrl->LocalRotations;
    }
    seconds += float(frameClock.delta);
    if (!engine::input::fingers().empty()) seconds = 0;        // the user sends him somewhere else
    const bool isThere = XVector2::Distance(man.position2D(), match->ball->position2D()) < 1 && man.SpeedValue < 1;
    if (run < 0 || seconds > longest || (isThere && CheckArrive() && seconds > 2)) begin();
    FreeMovePointMove::everyFrame();
}

void FreeMoveShow::begin() {
    constexpr int directions = 8;
    ++run;
    seconds = 0;
    const auto command = std::make_shared<CmdFreeMoveTrainPractice>(*start);
    command->dis = 12;
    command->angle = run % directions * 45;
    command->trainType = FreeMoveTrainType(run / directions % int(FreeMoveTrainType::All));
    match->room->sendCommand(command);
    SetValue({0, command->speed}, command->angle, command->dis, command->trainType, 5, 5);
}
