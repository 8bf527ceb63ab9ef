#include "match/player/timed_actions.h"

#include "core/log.h"
#include "match/ball/football.h"
#include "match/player/player.h"

TimedActions::TimedActions() { actions.reserve(4); }
TimedActions::~TimedActions() = default;

void TimedActions::clear() {
    actions.clear();
    ++record;
}
void TimedActions::turnTo(XVector3 direction, XNumber degreesPerSecond, XNumber enough) {
    actions.emplace_back(TurnTo{direction, degreesPerSecond, enough});
}
void TimedActions::turnToBall(XNumber degreesPerSecond, XNumber enough) {
    actions.emplace_back(TurnToBall{degreesPerSecond, enough});
}
void TimedActions::moveBy(XVector3 way, XNumber time) { actions.emplace_back(MoveBy{way, time}); }
void TimedActions::callAt(XNumber time, Call call) { actions.emplace_back(CallAt{time, std::move(call)}); }
void TimedActions::callAtShare(XNumber share, Call call) { actions.emplace_back(CallAtShare{share, std::move(call)}); }
void TimedActions::callFromShare(XNumber share, std::function<void(int)> call, int value) {
    actions.emplace_back(CallFromShare{share, std::move(call), value});
}
void TimedActions::askBetweenShares(XNumber from, XNumber to, std::function<bool()> ask) {
    actions.emplace_back(AskBetweenShares{from, to, std::move(ask)});
}
void TimedActions::holdBall(XNumber from, XNumber to, std::function<int()> kickedCount) {
    actions.emplace_back(HoldBall{from, to, std::move(kickedCount)});
}

void TimedActions::start(Player& host) {
    // Only the ball can be held from the first frame on.
    for (auto& action : actions) if (auto* const hold = std::get_if<HoldBall>(&action)) run(*hold, host);
}

void TimedActions::step(Player& host) {
    // A call may send him into another state, whose record then stands here.
    const int now = record;
    for (size_t i = 0; record == now && i < actions.size(); ++i)
        std::visit([&](auto& action) { run(action, host); }, actions[i]);
}

void TimedActions::end(Player& host) {
    for (const auto& action : actions)
        if (std::holds_alternative<HoldBall>(action))
            host.motionEntity.isHoldingBallThisTime = host.motionEntity.isNeedAddCount = false;
}

static void turn(Player& host, XVector3 direction, XNumber degreesPerSecond, XNumber enough) {
    const XNumber angle = XVector3::Angle(direction, host.forward());
    if (angle <= enough) return;
    const XVector3 axis = XVector3::Cross(host.forward(), direction).normalized();
    const XNumber step = std::min(degreesPerSecond * SyncSetting::interval, angle);
    const XVector3 turned = XQuaternion::AngleAxis(step, axis) * host.forward();
    host.setForward({turned.x, 0, turned.z});
}

/// Each callback is taken out before it is called: what it does may replace or end it.
static void callWithin(XNumber left, TimedActions::Call& held) {
    if (!held || left >= SyncSetting::interval) return;
    const TimedActions::Call call = std::exchange(held, {});
    if (left < 0) writeLog(LogType::Error, "不科学的事件触发");
    else call(left);
}

void TimedActions::run(TurnTo& a, Player& host) { turn(host, a.direction, a.degreesPerSecond, a.enough); }

void TimedActions::run(TurnToBall& a, Player& host) {
    const XVector3 way = host.ball->position - host.position();
    turn(host, {way.x, 0, way.z}, a.degreesPerSecond, a.enough);
}

void TimedActions::run(MoveBy& a, Player& host) {
    const XNumber step = XIntMath::Min(SyncSetting::interval, a.time - host.CurMotionTime());
    if (step > 0) host.setPosition(host.position() + a.way * step / a.time);
}

void TimedActions::run(CallAt& a, Player& host) { callWithin(a.time - host.CurMotionTime(), a.call); }

void TimedActions::run(CallAtShare& a, Player& host) {
    callWithin(a.share * host.animation.length - host.animation.time, a.call);
}

void TimedActions::run(CallFromShare& a, Player& host) {
    if (a.call && host.animation.share() >= a.share) std::exchange(a.call, {})(a.value);
}

void TimedActions::run(AskBetweenShares& a, Player& host) {
    const XNumber share = host.animation.share();
    if (!a.ask || share < a.from || share > a.to) return;
    const int now = record;
    auto ask = std::exchange(a.ask, {});
    if (!ask() && record == now) a.ask = std::move(ask);
}

void TimedActions::run(HoldBall& a, Player& host) {
    Motion& motion = host.motionEntity;
    const XNumber time = host.CurMotionTime();
    if (a.from == a.to || time <= a.from - SyncSetting::interval || time > a.to) return;
    if (motion.kickBallPathType != BallPathType::Normal) return;
    if (a.kickedCount && a.kickedCount() != host.ball->kickedCount) return;
    motion.isHoldingBallThisTime = true;
    motion.isNeedAddCount = std::exchange(a.isFirst, false);
}
