#include "tools/test_behaviours.h"

#include <limits>

#include "config/settings/login.h"
#include "core/clock.h"
#include "engine/debug_gui.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "net/transport/redis.h"
#include "platform/profilers.h"
#include "resources/skins.h"
#include "tools/limb_behaviours.h"

using engine::Handle;
using engine::Node;

// ---- a way in pieces ----

static vec3 curveAt(vec3 from, vec3 bend, vec3 to, float u) {
    return from * ((1 - u) * (1 - u)) + bend * (2 * u * (1 - u)) + to * (u * u);
}

void PathTestBehaviour::PathInfo::update(const Handle<Node>& objPoint, int index) {
    const auto make = [&](const char* name, vec3 at) {
        const Handle<Node> marker = engine::clone(objPoint, objPoint->parent(), engine::Keep::local);
        marker->name = formatText(name, index);
        marker->setLocalScale(vecOne * 0.1f);
        marker->setLocalPosition(at);
        return marker;
    };
    const bool isCurve = type == PathType::Bezier;
    if (!trans1 || !trans2) {
        trans1 = make(isCurve ? "point_{0}_1" : "point_{0}", p1);
        if (!isCurve) p2 = p1;
        trans2 = isCurve ? make("point_{0}_2", p2) : trans1;
        return;
    }
    p1 = trans1->localPosition();
    p2 = trans2->localPosition();
    if (isCurve) {
        if (trans1 == trans2) trans2 = make("point_{0}_2", p2);
    } else {
        t2 = 0;
        if (trans1 != trans2) engine::destroy(std::exchange(trans2, trans1));
    }
}

vec3 PathTestBehaviour::PathInfo::getTargetPos(const PathInfo* preInfo, float& timeCounter) const {
    timeCounter -= t1 + t2;
    if (timeCounter > 0) return p2;
    const float spent = timeCounter + t1 + t2;
    const vec3 from = preInfo && preInfo->trans2 ? preInfo->trans2->localPosition() : vec3();
    if (type == PathType::Point) return p1;
    if (type == PathType::Bezier) return curveAt(from, p1, p2, t1 + t2 > 0 ? spent / (t1 + t2) : 1);
    return from + (p1 - from) * (t1 > 0 ? std::clamp(spent / t1, 0.0f, 1.0f) : 1);
}

vec3 PathTestBehaviour::getTargetPos(float time) const {
    float left = std::max(time, 0.0f);
    vec3 at;
    for (size_t i = 0; i < paths.size() && left >= 0; ++i)
        at = paths[i].getTargetPos(i > 0 ? &paths[i - 1] : nullptr, left);
    return at;
}

void PathTestBehaviour::everyFrame() {
    if (paths.empty() || !objPoint) return;
    node->setPosition({});
    vec3 from;
    for (size_t i = 0; i < paths.size(); ++i) {
        PathInfo& piece = paths[i];
        piece.update(objPoint, int(i));
        const vec3 to = piece.trans2->position(), bend = piece.trans1->position();
        if (i > 0 && piece.type == PathType::Bezier) {
            constexpr int steps = 100;
            for (int step = 0; step < steps; ++step)
                engine::debugLine(curveAt(from, bend, to, float(step) / steps),
                                  curveAt(from, bend, to, float(step + 1) / steps));
        } else if (i > 0) {
            engine::debugLine(from, to, piece.type == PathType::Point ? colour{1, 0, 0, 1} : colour::white());
        }
        from = to;
    }
    objPoint->setLocalPosition(getTargetPos(curTime));
}

// ---- watchers ----

void BonesWatcher::switchedOn() {
    const auto skin = node->get<engine::ShownSkin>();
    if (!skin) return;
    bonesInfo.clear();
    for (const Handle<Node>& bone : skin->bones) bonesInfo.push_back(bone ? bone->name : "");
    rootBone = skin->rootBone ? skin->rootBone->name : "";
}

void TstMemory::everyFrame() {
    time += frameClock.delta;
    if (time <= 1) return;
    time -= 1;
    ProfilerTimer::log();
}

void PlayerJoystickTest::everyFrame() {
    for (int key = 0; key < int(engine::Key::count); ++key)
        if (engine::input::wentDown(engine::Key(key))) currentButton = toText(engine::Key(key));
    horizontal = toText(engine::input::axis("Horizontal"));
    vertical = toText(engine::input::axis("Vertical"));
}

void PlayerJoystickTest::debugGui() {
    std::string lines[] = {"Current Button : " + currentButton, "Horizontal : " + horizontal, "Vertical : " + vertical};
    for (size_t i = 0; i < std::size(lines); ++i) engine::gui::textArea(lines[i], {0, 50 * float(i), 250, 40});
}

// ---- the line to a Redis server ----

void XRedisTester::started() { engine::start(run(), Handle<engine::Component>(this)); }

Routine XRedisTester::run() {
    const std::string text = "abcdefghijklmnopqrstuvwxyz0123456789的一是在不了有和人这中大为上个国我以要他时来用们生到作地于出就分";
    const std::vector<std::string> put{list, text}, take{list, "1"};   // it waits a second for a text
    XRedis redis(host, port, 1 << 20);
    XRedis::Reply reply;
    while (true) {
        co_await redis.SendCommandAsync("rpush", put, reply);
        co_await redis.SendCommandAsync("blpop", take, reply);
        ++rounds;
        if (!reply.content || !std::ranges::equal(*reply.content, text, {}, {}, [](char c) { return uint8_t(c); })) ++lost;
        co_await nextFrame();
    }
}

void XRedisTester::debugGui() {
    engine::gui::label(formatText("{0}:{1}: {2} texts, {3} lost", host, port, rounds, lost));
}

void FastVerify::started() {
    XRedis(RedisIP, RedisPort, 1 << 20).SendCommand("blpop", {"List.Verify." + LoginConfig::Singleton().version, "0"});
}

// ---- rotations ----

vec3 ZYRollTest::quat2Qtan(quat q) {
    const float w = q.w == 0 ? std::numeric_limits<float>::denorm_min() : q.w;
    return {q.x / w, q.y / w, q.z / w};
}
vec3 ZYRollTest::quat2ZYRoll(quat q) {
    const vec3 t = quat2Qtan(q);
    const float d = t.x * t.x + 1;
    return {t.x, (t.y - t.x * t.z) / d, (t.z + t.x * t.y) / d};
}
quat ZYRollTest::ZYRoll2Quat(vec3 v) {
    const float x = v.x, y = v.y + v.x * v.z, z = v.z - v.x * v.y, size = std::sqrt(x * x + y * y + z * z + 1);
    return {x / size, y / size, z / size, 1 / size};
}
vec3 ZYRollTest::doubleAtan(vec3 v) { return {2 * std::atan(v.x), 2 * std::atan(v.y), 2 * std::atan(v.z)}; }
vec3 ZYRollTest::halfTan(vec3 v) {
    const auto half = [](float c) {
        constexpr float quarterTurn = 1.5707964f;
        const float sum = std::abs(c) * 0.5f + quarterTurn;            // has no room for the last bits
        const float rest = sum - quarterTurn;
        return c < 0 ? -rest : rest;
    };
    return {half(v.x), half(v.y), half(v.z)};
}

void ZYRollTest::everyFrame() {
    localRoa = node->localRotation();
    ZYRoll = quat2ZYRoll(localRoa);
    quat_ = ZYRoll2Quat(ZYRoll);
    atan = doubleAtan(ZYRoll);
    const vec3 turned = localRoa.euler();
    src = turned / 40.0f;
    src2 = {turned.x - 9, src.y - 9, src.z - 9};
    b = halfTan(a);
    worldRoa = node->rotation();
    worldZYRoll = quat2ZYRoll(worldRoa);
}

void SkinCombineTest::started() { SkinCombine::combine(node); }

void registerTestBehaviours() {
    engine::registerType<PathTestBehaviour>("PathTestBehaviour");
    engine::registerType<GroundPlayerPosition>("GroundPlayerPosition");
    engine::registerType<BonesWatcher>("BonesWatcher");
    engine::registerType<SkinCombineTest>("SkinCombineTest");
    engine::registerType<TstMemory>("TstMemory");
    engine::registerType<PlayerJoystickTest>("PlayerJoystickTest");
    engine::registerType<XRedisTester>("XRedisTester");
    engine::registerType<FastVerify>("FastVerify");
    engine::registerType<OptimizePlaygroundMaterial>("OptimizePlaygroundMaterial");
    engine::registerType<ZYRollTest>("ZYRollTest");
    registerLimbBehaviours();
}
