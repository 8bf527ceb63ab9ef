#include "ui/widgets/gestures.h"

#include <cmath>

#include "core/clock.h"
#include "core/format.h"
#include "engine/device.h"
#include "match/touches/gestures.h"
#include "presentation/gamepad.h"

using namespace engine;

/// As seen from the direction of the attack.
static void append(std::string& code, int sector, int offset) { code += char('0' + (sector - offset + 8) % 8); }

// ---- a finger ----

std::string XGesture::calculate(const GesturePath& points, int offset) {
    constexpr float bend = 22.5f, shortest = 12.5f;    // degrees, pixels
    std::string code;
    int last = -1;
    vec2 anchor = points.empty() ? vec2() : points.front();            // where the present direction began
    for (size_t i = 1; i < points.size(); ++i) {
        const vec2 way = points[i] - anchor;
        if (angle(way, points[i] - points[i - 1]) > bend) anchor = points[i - 1];
        if (length(way) < shortest) continue;
        const float turn = std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float> + 360;
        const int sector = int((turn + bend) / 45) % 8;
        if (sector == last) continue;
        append(code, last = sector, offset);
        anchor = points[i];
    }
    return code;
}

void XGesture::pointerDown(Touch& touch) {
    pointerId = touch.finger;
    mDatas = {touch.at};
    state = DragState::Down;
    greaterSTime = frameClock.now;
    setHolding(HoldState::Down);
}

void XGesture::pointerDrag(Touch& touch) {
    if (state == DragState::Up || touch.finger != pointerId || touch.at == mDatas.back()) return;
    const bool isMovement = distance(touch.at, mDatas.back()) >= min_s;
    if (state == DragState::Down && !isMovement) return;
    if (isMovement) greaterSTime = frameClock.now;
    if (std::exchange(state, DragState::Draging) == DragState::Down) firstSTime = frameClock.now;
    mDatas.push_back(touch.at);
    Handler_Path(mDatas);
}

void XGesture::everyFrame() {
    const double rest = frameClock.now - greaterSTime;
    if (hold == HoldState::Down && rest >= N) setHolding(HoldState::Hold);
    if (state == DragState::Draging && (frameClock.now - firstSTime >= deltaTime_max || rest >= N)) dragOver();
}

void XGesture::pointerUp(Touch& touch) {
    if (touch.finger != pointerId) return;
    setHolding(HoldState::Up);
    Handler_PathEnd(mDatas);
    dragOver();
}

void XGesture::dragOver() {
    const bool wasDrawn = std::exchange(state, DragState::Up) == DragState::Draging;
    if (wasDrawn && frameClock.now - firstSTime >= deltaTime_min) Handler_Code(calculate(mDatas, offset));
}

void XGesture::setHolding(HoldState now) {
    hold = now;
    if (HoldCode > 0) Handler_Hold(now == HoldState::Hold, HoldCode);
}

// ---- a stick ----

std::string XGesture_Joystick::calculate(const GesturePath& samples) const {
    constexpr float rim = 0.9f;                        // not 1: to the right and down gamepads end at 32767/32768
    const auto sectorOf = [s = sensitivity](vec2 at) {
        if (at.x >= rim) return 2;
        if (at.y >= rim) return 0;
        if (at.y <= -rim) return 4;
        if (at.x <= -rim) return 6;
        if (std::abs(at.x) <= s || std::abs(at.y) <= s) return -1;
        return at.x > 0 ? (at.y > 0 ? 1 : 3) : (at.y > 0 ? 7 : 5);
    };
    std::string code;
    int last = -1;
    for (const vec2 sample : samples) {
        const int sector = sectorOf(sample);
        if (sector >= 0 && sector != last) append(code, last = sector, offset);
    }
    return code;
}

void XGesture_Joystick::fixedStep() {
    const vec2 sample{JoystickManager::GetAxis(InputAxis::Right_Horizontal), -JoystickManager::GetAxis(InputAxis::Right_Vertical)};
    const float pushed = length(sample);
    if (state == DragState::Draging) follow(sample);
    else if (state == DragState::None && pushed > 0.5f) {
        state = DragState::Draging;
        durFrame = minAngleFrame = noInputFrame = 0;
        mDatas = {sample};
    } else if (state == DragState::Over && (pushed < 0.05f || ++durFrame >= max_frame)) state = DragState::None;
}

/// It ends when it has taken long enough, when the stick rests, and a little later when it has been let go.
void XGesture_Joystick::follow(vec2 sample) {
    constexpr int mostWithoutInput = 6;
    if (++durFrame >= max_frame) return dragOver();
    const bool isMovement = distance(sample, mDatas.back()) >= 0.1f;
    mDatas.push_back(sample);
    Handler_Path(mDatas);
    if (isMovement) {
        minAngleFrame = noInputFrame = 0;
    } else if (length(sample) < 0.3f) {
        if (++noInputFrame >= mostWithoutInput) dragOver();
    } else {
        noInputFrame = 0;
        if (++minAngleFrame > max_N) dragOver();
    }
}

void XGesture_Joystick::dragOver() {
    state = DragState::Over;
    Handler_Code(calculate(mDatas));
    Handler_PathEnd(mDatas);
}

// ---- what it was ----

bool XGestureIcon::setIcon(const Asset<Sprite>& sprite, bool isCard) {
    if (left > 0) return false;
    left = duration;
    icon->sprite = sprite;
    icon->node->setActive(true);
    icon->node->setLocalRotation(quat::turn(vecForward, float(offset) * -45));
    for (int i = 0; i < icon->node->childCount(); ++i) icon->node->child(i)->setRotation({});
    if (animator) animator->play(isCard ? "Fight_gesture_enter" : "Fight_false_enter");
    return true;
}

void XGestureIcon::lateFrame() {
    if (left > 0 && (left -= frameClock.delta) <= 0) icon->node->setActive(false);
}

// ---- for developers ----

void XGesturePathWatcher::created() {
    const auto end = [this](const GesturePath&) { show({}); };
    const auto listen = [&](auto& event, auto hear) { hears.push_back(event.add(hear)); };
    if (gesture) {
        listen(gesture->Handler_Path, [this](const GesturePath& points) {
            GesturePath here;
            for (const vec2 point : points)
                if (const auto at = toLocal(*node->box(), point)) here.push_back(*at);
            show(std::move(here));
        });
        listen(gesture->Handler_PathEnd, end);
    }
    if (gestureJoystick) {
        listen(gestureJoystick->Handler_Path, [this](const GesturePath& samples) {
            GesturePath pen{vec2()};
            for (const vec2 sample : samples) pen.push_back(pen.back() + sample * 20.0f);
            show(std::move(pen));
        });
        listen(gestureJoystick->Handler_PathEnd, end);
    }
}

void XGesturePathWatcher::show(GesturePath points) {
    mDatas = std::move(points);
    lastTime = frameClock.now;
    markShape();
}

void XGesturePathWatcher::everyFrame() {
    if (!mDatas.empty() && frameClock.now - lastTime > 0.5) show({});
}

/// A band with round ends.
void XGesturePathWatcher::fill(FlatMesh& mesh) {
    constexpr float half = 15;
    const auto vertex = [&](vec2 at) { return Vertex{.position = {at.x, at.y, 0}, .colour = colour()}; };
    const auto cap = [&](vec2 end, vec2 outwards) {
        const uint32_t centre = uint32_t(mesh.vertices.size());
        mesh.vertices.push_back(vertex(end));
        for (int step = -3; step <= 3; ++step) {
            const float turn = float(step) * 30 * std::numbers::pi_v<float> / 180;
            const vec2 way{outwards.x * std::cos(turn) - outwards.y * std::sin(turn), outwards.x * std::sin(turn) + outwards.y * std::cos(turn)};
            mesh.vertices.push_back(vertex(end + way * half));
            if (step > -3) mesh.triangle(centre, uint32_t(mesh.vertices.size()) - 1, uint32_t(mesh.vertices.size()) - 2);
        }
    };
    for (size_t i = 1; i < mDatas.size(); ++i) {
        const vec2 from = mDatas[i - 1], to = mDatas[i], along = normalized(to - from), side = vec2{-along.y, along.x} * half;
        mesh.quad({vertex(from - side), vertex(from + side), vertex(to + side), vertex(to - side)});
        if (i == 1) cap(from, along * -1.0f);
        if (i + 1 == mDatas.size()) cap(to, along);
    }
}

void XGestureCodeWatcher::created() {
    const auto show = [this](const std::string& code) {
        mText->text = formatText("code:{0},score:{1}", code, GestureDataModule::cal_score(pattern, code, loopAble));
    };
    if (gesture) hears.push_back(gesture->Handler_Code.add(show));
    if (gestureJoystick) hears.push_back(gestureJoystick->Handler_Code.add(show));
}

void registerGestures() {
    registerType<XGesture>("XGesture");
    registerType<XGesture_Joystick>("XGesture_Joystick");
    registerType<XGestureIcon>("XGestureIcon");
    registerType<XGesturePathWatcher>("XGesturePathWatcher");
    registerType<XGestureCodeWatcher>("XGestureCodeWatcher");
}
