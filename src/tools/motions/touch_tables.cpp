// The rules choose a touch by where the ball will be and how fast the man is. What a movement is good for follows from
// the movement itself, so these tables are computed; "area" entries of data/motions/states.json say the rest, by the
// names of the table's columns.
#include "tools/motions/touch_tables.h"

#include "config/table.h"
#include "config/tables/animation.h"
#include "config/tables/contact.h"
#include "config/tables/goalkeeper.h"
#include "tools/motions/motions.h"

namespace {

/// A state that meets the ball, at the corners of its blend: how far the ball is to the right, up and ahead in its box.
class Meeting {
  public:
    Meeting(const Movements& all, const MotionState& state) : all(all), state(state) {}

    const Touch& touch() const { return all.touches.at(clip(0, 0, 0).name); }
    const MotionClip& clip(int x, int y, int z) const {
        const MotionNode* node = &state.node;
        while (node->clip.empty()) node = &chosen(*node, x, y, z);
        return *std::ranges::find(all.set.clips, node->clip, &MotionClip::name);
    }
    /// As the one who begins it sees it: places and directions.
    XVector3 seen(XVector3 at) const { return {state.mirror ? -at.x : at.x, at.y, at.z}; }
    XVector3 ball(int x, int y, int z) const {
        const MotionFrame& then = frame(clip(x, y, z), touch().at);
        return seen(then.position.x0z() + then.ball.rotate(then.yaw));
    }
    XVector2 root(float time, int x = 0) const { return seen(frame(clip(x, 0, 0), time).position.x0z()).xz(); }
    bool isMirrored() const { return state.mirror; }
    XVector2 speed(int x, int z, bool atEnd) const {
        const std::vector<MotionFrame>& frames = clip(x, 0, z).frames;
        const size_t last = atEnd ? frames.size() - 1 : 1;
        return seen(((frames[last].position - frames[last - 1].position) * 30).x0z()).xz();
    }
    static const MotionFrame& frame(const MotionClip& clip, float time) {
        return clip.frames[std::min(size_t(std::lround(time * 30)), clip.frames.size() - 1)];
    }

  private:
    const Movements& all;
    const MotionState& state;

    static const MotionNode& chosen(const MotionNode& node, int x, int y, int z) {
        using enum QAVParameter;
        const int side = node.parameter == xOffset   ? x
                         : node.parameter == yOffset ? y
                         : node.parameter == zOffset ? z
                                                     : -1;
        if (side >= 0) return (side ? node.children.back() : node.children.front()).node;
        // Where it can also turn, what counts is the one that goes straight on.
        return std::ranges::min_element(node.children, {},
                                        [](const auto& child) { return XIntMath::Abs(child.threshold); })
            ->node;
    }
};

/// Tables hold hundredths: more would only tell compilers apart.
XNumber rounded(XNumber value) { return XNumber((value * 100).round()) / 100; }
XNumber rounded(float value) { return XNumber(int(std::lround(value * 100))) / 100; }
XVector2 rounded(XVector2 v) { return {rounded(v.x), rounded(v.y)}; }

const Movements& movements() {
    static const Movements all = readMotions("data/motions");
    return all;
}

using States = std::vector<std::pair<std::string, Json>>;
template <class Row, class Fill> std::string rowsOf(std::initializer_list<const States*> lists, Fill fill) {
    std::vector<Row> rows;
    for (const States* const list : lists)
        for (const auto& [state, area] : *list) {
            const auto found = std::ranges::find(movements().set.states, state, &MotionState::name);
            Row row;
            row.name = state.substr(std::string_view("Base.").size());
            fill(row, Meeting(movements(), *found), area);
            rows.push_back(std::move(row));
        }
    return tableText(rows);
}

std::string areas() {
    return rowsOf<Area3DDataConfigItem>({&movements().areas}, [](Area3DDataConfigItem& row, const Meeting& meeting, const Json& area) {
        const Touch& touch = meeting.touch();
        XVector3 low = meeting.ball(0, 0, 0), high = low;
        for (const int x : {0, 1}) for (const int y : {0, 1}) for (const int z : {0, 1}) {
            const XVector3 at = meeting.ball(x, y, z);
            low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
        }
        const XVector3 middle = (low + high) / 2;
        row.touchFoot2ball = {rounded((high.x - low.x) / 2), 0, rounded((high.z - low.z) / 2)};
        // A foot, hand or head is led a little way to the ball, whatever the movement shows: farthest in a dribble.
        const auto widen = [](XNumber& low, XNumber& high, XNumber least) {
            const XNumber more = std::max<XNumber>(0, least - (high - low)) / 2;
            low -= more;
            high += more;
        };
        const int kind = area["anim_type"].asInt();
        const bool isDribble = kind == 11, isKick = kind == 7 || kind == 13 || kind == 14;
        widen(low.x, high.x, isDribble ? 0.4_x : 0.3_x);
        widen(low.z, high.z, isDribble ? 0.5_x : 0.3_x);
        // Nobody lets a chance go because the ball lies a foot's breadth from where he would like it.
        if (area["stretches"].asBool()) widen(low.x, high.x, high.x - low.x + 0.2_x), widen(low.z, high.z, high.z - low.z + 0.3_x);
        widen(low.y, high.y, 0.3_x);
        if (low.y < 0.1_x) low.y = 0;
        row.preJudgeTime = rounded(touch.at);
        row.preJudgeTimeOut = rounded(touch.out);
        row.interruptTime = row.preJudgeTimeOut + 0.1_x;
        for (auto [field, value] : {std::pair{&row.x_min, low.x},
                                    {&row.x_max, high.x},
                                    {&row.y_min, low.y},
                                    {&row.y_max, high.y},
                                    {&row.z_min, low.z},
                                    {&row.z_max, high.z},
                                    {&row.x_comfortable, middle.x},
                                    {&row.y_comfortable, middle.y},
                                    {&row.z_comfortable, middle.z}})
            *field = rounded(value);
        row.speedLimitMax = row.animSpeedMax = 32;
        row.totalLen = rounded(float(meeting.clip(0, 0, 0).frames.size() - 1) / 30);
        row.speed_tolerance_fix = 0.3_x;
        // For a kick he brakes or hurries: the ball goes with his foot, not with his pace.
        row.speed_tolerance_radius = isKick ? 3 : 2;
        row.speed_tolerance_radius_slowdown = isKick ? 5 : 3.5_x;
        row.left15_deflection_enable = row.right15_deflection_enable = row.left30_deflection_enable =
            row.right30_deflection_enable = true;
        row.MaxAddTime = 0.2_x;
        row.rootPos_kickFrame = rounded(meeting.root(touch.at));
        row.rootPos_endFrame = rounded(meeting.root(99));
        const bool isRight = (touch.foot == FeetStatus::Right) == (meeting.seen(XVector3::right).x > 0);
        row.touchFoot = touch.part == TouchPart::body ? 0 : isRight ? 1 + 1 : 1;
        const XNumber yaw = Meeting::frame(meeting.clip(0, 0, 0), touch.out).yaw;
        row.rootYaw_KickOutFrame = rounded(meeting.seen(XVector3(yaw, 0, 0)).x);
        const vec3 away = normalized(touch.away);
        row.kickOutDir = meeting.seen({rounded(away.x), rounded(away.y), rounded(away.z)});
        mergeJson(area, typeOf<Area3DDataConfigItem>, &row, "states.json");
        if (meeting.isMirrored()) row.radian_type = -row.radian_type;     // the other foot turns it the other way
    });
}

/// Steps: where the other one has to be is written down, for steps to the right.
std::string steps() {
    return rowsOf<Area2DDataConfigItem>({&movements().steps}, [](Area2DDataConfigItem& row, const Meeting& meeting, const Json& step) {
        row.foot = meeting.isMirrored() ? 1 : 2;
        row.list_cheatAngle = {0};
        row.speed_tolerance = 0.3_x;
        row.speed_tolerance_radius = 1.8_x;
        mergeJson(step, typeOf<Area2DDataConfigItem>, &row, "states.json");
        if (meeting.isMirrored()) row.x1 = -std::exchange(row.x2, -row.x1);
        row.direction = rounded(meeting.root(99).normalized());
    });
}

std::string velocities() {
    const auto all = {&movements().areas, &movements().steps};
    return rowsOf<ActionFitDataConfigItem>(all, [](ActionFitDataConfigItem& row, const Meeting& meeting, const Json&) {
        row.hip = rounded(meeting.clip(0, 0, 0).frames[0].hipY);
        XVector2* const corners[2][4] = {
            {&row.vel_start_x0y0, &row.vel_start_x0y1, &row.vel_start_x1y0, &row.vel_start_x1y1},
            {&row.vel_end_x0y0, &row.vel_end_x0y1, &row.vel_end_x1y0, &row.vel_end_x1y1}};
        for (const int end : {0, 1})
            for (const int corner : {0, 1, 2, 3})
                *corners[end][corner] = rounded(meeting.speed(corner / 2, corner % 2, end));
    });
}

/// Where catching takes a goalkeeper, at most: when he has the ball, and in the end.
std::string catchingWays() {
    std::vector<GkCatchBallMoveConfigItem> rows;
    for (const auto& [state, area] : movements().areas) {
        if (area["anim_type"].asInt() != 2) continue;
        const Meeting meeting(movements(), *std::ranges::find(movements().set.states, state, &MotionState::name));
        const int far = meeting.seen(XVector3::right).x > 0;
        rows.push_back({state.substr(std::string_view("Base.").size()),
                        {rounded(meeting.root(meeting.touch().at, far)), rounded(meeting.root(99, far))}});
    }
    return tableText(rows);
}

constexpr ComputedTable tables[] = {
    {"match/Area3DData", areas}, {"match/Area2DData", steps}, {"match/ActionFitData", velocities},
    {"match/GkCatchBallMove", catchingWays}};

}  // namespace

std::span<const ComputedTable> touchTables() { return tables; }
