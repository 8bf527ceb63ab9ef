#include "presentation/goal_net.h"

using enum ColliderState;

// ---- Panels ----

vec3 XPanel::turned(vec3 p) const {
    return type == PanelType::X ? vec3{p.z, p.y, p.x} : type == PanelType::Y ? vec3{p.x, p.z, p.y} : p;
}

void XPanel::importPoint(int idx, vec3 pos) {
    verIdxs[size_t(idx)] = true;
    min = ::min(min, turned(pos));
    max = ::max(max, turned(pos));
}

void XPanel::importSpring(const std::vector<XSpring>& springs, const std::vector<vec3>& vertices,
                          const std::vector<bool>& fixeds) {
    const vec3 middle = (min + max) * 0.5f;
    for (const XSpring& spring : springs) {
        const size_t a = size_t(spring.leftIdx), b = size_t(spring.rightIdx);
        if (fixeds[a] || fixeds[b] || verIdxs[a] == verIdxs[b]) continue;
        const vec3 own = turned(vertices[verIdxs[a] ? a : b]), other = turned(vertices[verIdxs[a] ? b : a]);
        const bool isNear = other.z < own.z;
        if (!isNear && other.z <= max.z) continue;
        Edges& joint = isNear ? jointMin : jointMax;
        if (std::abs(other.y - middle.y) < 0.2f) (other.x < middle.x ? joint.left : joint.right) = true;
        if (std::abs(other.x - middle.x) < 0.2f) (other.y < middle.y ? joint.down : joint.up) = true;
    }
}

void XPanel::updateState(vec3 lastPos, vec3 curPos, bool min2max, Edges allowedMin, Edges allowedMax) {
    const float before = turned(lastPos).z;
    const vec3 ball = turned(curPos);
    if (state == None) {
        const Edges& joint = min2max ? jointMin : jointMax;
        const Edges& allowed = min2max ? allowedMin : allowedMax;
        const bool isThrough = min2max ? before <= min.z && ball.z > min.z : before >= max.z && ball.z < max.z;
        if (isThrough && (ball.x >= min.x || (joint.left && allowed.left)) &&
            (ball.x <= max.x || (joint.right && allowed.right)) && (ball.y >= min.y || (joint.down && allowed.down)) &&
            (ball.y <= max.y || (joint.up && allowed.up)))
            state = min2max ? Min2Max : Max2Min;
        return;
    }
    const Edges& allowed = state == Min2Max ? allowedMin : allowedMax;
    const bool isBack = state == Min2Max ? ball.z < min.z : ball.z > max.z;
    if (isBack || (ball.x < min.x - limit && !allowed.left) || (ball.x > max.x + limit && !allowed.right) ||
        (ball.y < min.y - limit && !allowed.down) || (ball.y > max.y + limit && !allowed.up))
        state = None;
}

/// How far a point follows the ball along one axis of the panel: fully beside it, not at all at the edge.
float XPanel::calLerp(float min, float max, float radius, float src, float ball) {
    if (ball - radius > src) return clamp01((src - min) / (std::min(ball, max) - min - radius));
    if (ball + radius < src) return clamp01((max - src) / (max - std::max(ball, min) - radius));
    return 1;
}

bool XPanel::checkCollision(int idx, vec3 lastBallPos, vec3 ballPos, vec3 srcPos, float radius, vec3& r) const {
    if (!verIdxs[size_t(idx)] || state == None) return false;
    const vec3 ball = turned(ballPos), src = turned(srcPos);
    const float before = turned(lastBallPos).z;
    // It is still on its way to the panel.
    if (state == Min2Max ? ball.z >= before && ball.z <= min.z : ball.z <= before && ball.z >= max.z) return false;

    const float along = calLerp(min.x, max.x, radius, src.x, ball.x) * calLerp(min.y, max.y, radius, src.y, ball.y);
    const float share = along * along;
    vec3 placed = turned(r);
    if (ball.x + radius > max.x) placed.x = src.x + (ball.x + radius - max.x) * share;
    else if (ball.x < min.x) placed.x = src.x + (ball.x - radius - min.x) * share;
    if (ball.y > max.y) placed.y = src.y + (ball.y + radius - max.y) * share;
    else if (ball.y < min.y) placed.y = src.y + (ball.y - radius - min.y) * share;
    placed.z = src.z + (ball.z + (state == Min2Max ? radius : -radius) - src.z) * share;
    r = turned(placed);
    return true;
}

// ---- The net ----

void GoalNet::prepare(const std::vector<vec3>& meshVertices, const std::vector<uint32_t>& triangles) {
    *this = {};
    for (const vec3 at : meshVertices) {
        size_t point = 0;
        while (point < srcShape.size() && distance(srcShape[point], at) > 0.001f) ++point;
        if (point == srcShape.size()) srcShape.push_back(at);
        mapIndex.push_back(int(point));
    }
    vertices = lastVers = srcShape;
    forces.resize(srcShape.size());
    if (srcShape.empty()) return;

    vec3 low = srcShape.front(), high = low;
    for (const vec3 at : srcShape) low = min(low, at), high = max(high, at);
    const auto touches = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    const int count = int(srcShape.size());
    back = {PanelType::Z, count}, up = {PanelType::Y, count};
    left = right = {PanelType::X, count};
    for (int i = 0; i < count; ++i) {
        const vec3 at = srcShape[size_t(i)];
        fixeds.push_back(touches(at.z, high.z) || touches(at.y, low.y));
        if (touches(at.z, low.z)) back.importPoint(i, at);
        if (touches(at.y, high.y)) up.importPoint(i, at);
        if (touches(at.x, low.x)) left.importPoint(i, at);
        if (touches(at.x, high.x)) right.importPoint(i, at);
    }

    // Every side of a triangle is a spring; those that run along no axis go across the mesh.
    std::vector<std::pair<int, int>> sides;
    for (size_t corner = 0; corner < triangles.size(); ++corner) {
        const int a = mapIndex[triangles[corner]], b = mapIndex[triangles[corner % 3 == 2 ? corner - 2 : corner + 1]];
        if (a != b) sides.emplace_back(std::min(a, b), std::max(a, b));
    }
    std::ranges::sort(sides);
    sides.erase(std::unique(sides.begin(), sides.end()), sides.end());
    for (const auto& [a, b] : sides) {
        const vec3 way = srcShape[size_t(a)] - srcShape[size_t(b)];
        const int axes = !touches(way.x, 0) + !touches(way.y, 0) + !touches(way.z, 0);
        (axes == 1 ? structSprings : shearSprings).push_back({a, b, length(way)});
    }
    for (XPanel* panel : {&back, &up, &left, &right}) panel->importSpring(structSprings, srcShape, fixeds);
}

void GoalNet::setBall(vec3 ball) {
    lastBallPos = ball;
    inSide = false;
    back.state = up.state = left.state = right.state = None;
}

bool GoalNet::isPushed() const { return back.needCal() || up.needCal() || left.needCal() || right.needCal(); }

void GoalNet::updateInside(vec3 ball) {
    const float mouth = left.max.x;
    if (inSide) {
        inSide = ball.z <= mouth + 0.5f || isPushed();
    } else if (lastBallPos.z > mouth && ball.z <= mouth) {
        const vec3 there = lerp(lastBallPos, ball, (mouth - lastBallPos.z) / (ball.z - lastBallPos.z));
        inSide = there.y >= 0 && there.y <= up.max.z && there.x >= left.min.z && there.x <= right.max.z;
    }
}

void GoalNet::updatePanels(vec3 ball) {
    // A ball inside pushes outwards, and may come over an edge where two panels meet; one outside pushes the other way.
    const bool i = inSide;
    back.updateState(lastBallPos, ball, !i, {}, {.left = i, .right = i, .up = i});
    up.updateState(lastBallPos, ball, i, {.left = i, .right = i, .down = i}, {});
    left.updateState(lastBallPos, ball, !i, {}, {.left = i, .up = i});
    right.updateState(lastBallPos, ball, i, {.left = i, .up = i}, {});
}

void GoalNet::calForce(const XSpring& spring, float k) {
    const size_t a = size_t(spring.leftIdx), b = size_t(spring.rightIdx);
    const vec3 way = vertices[a] - vertices[b];
    const float size = std::clamp(length(way), spring.srcLen / 5, spring.srcLen * 5);
    const vec3 force = normalized(way) * ((spring.srcLen - size) * k);
    forces[a] += force;
    forces[b] -= force;
}

void GoalNet::gatherForces() {
    for (size_t i = 0; i < forces.size(); ++i) forces[i] = (srcShape[i] - vertices[i]) * k3;
    if (k1 != 0) for (const XSpring& spring : structSprings) calForce(spring, k1);
    if (k2 != 0) for (const XSpring& spring : shearSprings) calForce(spring, k2);
    totalForce = 0;
    for (vec3& force : forces) {
        force = force / mass + gravity;
        totalForce += std::abs(force.x) + std::abs(force.y) + std::abs(force.z);
    }
}

bool GoalNet::step(vec3 ball, float seconds) {
    if (vertices.empty()) return false;
    if (distance(ball, lastBallPos) > 5) setBall(ball);    // a new play, or another moment of a replay
    updateInside(ball);
    updatePanels(ball);
    const bool pushed = isPushed();
    if (!pushed && totalForce <= 1) {
        lastBallPos = ball;
        return false;
    }
    gatherForces();
    for (int i = 0; i < int(vertices.size()); ++i) {
        const size_t at = size_t(i);
        if (fixeds[at]) continue;
        const vec3 old = vertices[at];
        vec3 placed = srcShape[at];
        const auto isMoved = [&](const XPanel& panel) {
            return panel.checkCollision(i, lastBallPos, ball, srcShape[at], radius, placed);
        };
        if (!pushed || !(isMoved(back) || isMoved(up) || isMoved(left) || isMoved(right)))
            placed = old + (old - lastVers[at]) * damp + forces[at] * (seconds * seconds);
        lastVers[at] = old;
        vertices[at] = placed;
    }
    lastBallPos = ball;
    return true;
}

// ---- In the scene ----

/// The model of a goal looks along x, out of the back.
static vec3 toNet(vec3 model) { return {model.z, model.y, -model.x}; }
static vec3 toModel(vec3 net) { return {-net.z, net.y, net.x}; }

void XClothDoor::setBall(engine::Handle<engine::Node> newBall) {
    if (!newBall) return;
    ball = newBall;
    const engine::Handle<engine::ShownMesh> goal = node->get<engine::ShownMesh>();
    if (!shown && goal && goal->mesh && goal->mesh->sections.size() > 1) {
        shown = goal;
        const auto mesh = shown->mesh = engine::makeAsset<engine::Mesh>(*shown->mesh);
        moved = mesh->sections[1];
        std::ranges::sort(moved);
        moved.erase(std::unique(moved.begin(), moved.end()), moved.end());
        std::vector<vec3> points;
        for (const uint32_t vertex : moved) points.push_back(toNet(mesh->vertices[vertex]));
        std::vector<uint32_t> triangles;
        for (const uint32_t vertex : mesh->sections[1])
            triangles.push_back(uint32_t(std::ranges::lower_bound(moved, vertex) - moved.begin()));
        net.prepare(points, triangles);
    }
    net.setBall(toNet(node->toLocal(ball->position())));
}

void XClothDoor::lateFrame() {
    if (!ball || !shown) return;
    const float seconds = std::min(frameClock.delta, frameClock.fixedDelta);
    if (!net.step(toNet(node->toLocal(ball->position())), seconds)) return;
    for (size_t i = 0; i < moved.size(); ++i) shown->mesh->vertices[moved[i]] = toModel(net.vertex(i));
    shown->mesh->changed();
}
