#include "tools/formations/formations.h"

#include <cmath>
#include <span>

#include "core/format.h"
#include "math/floats.h"

using namespace GroundDataConfig;

namespace {

/// A point of the formation, without a ball: how far it stands before its line, and where across the team, -1 (the
/// right) to 1.
struct Man {
    int line;                                          // 0 back, 1 middle, 2 front
    float ahead, aside;
};

std::vector<Man> menOf(const FormationShape& shape) {
    std::vector<Man> men;
    for (int line = 0; line < 3; ++line) {
        // How wide a line with so many men is, at the back, in midfield and in front.
        constexpr float reaches[3][6] = {
            {0, 0, 0.3f, 0.6f, 1, 1}, {0, 0, 0.3f, 0.5f, 0.9f, 1}, {0, 0, 0.3f, 0.85f, 1, 1}};
        const int count = shape.lines[line];
        const float reach = reaches[line][count];
        for (int i = 0; i < count; ++i) {
            const float aside = reach * (2.0f * i / (count - 1) - 1);
            const bool isWide = std::abs(aside) > 0.8f, isMiddle = aside == 0;
            // Full backs come forward, one midfielder stays back, the centre forward leads.
            const float ahead[] = {isWide ? 7.0f : 0, isMiddle ? -5.0f : isWide ? 3.0f : 0, isMiddle ? 2.0f : 0};
            men.push_back({line, ahead[line], aside});
        }
    }
    return men;
}

class Draughtsman {
  public:
    Draughtsman(const FormationShape& shape, const GroundData& pitch)
        : men(menOf(shape)), goalLine(float(pitch.width) / 2), touchLine(float(pitch.height) / 2) {}

    /// The team on the left, attacking to the right, with the ball at a place.
    FormationSnapShoot team(vec2 ball, bool attacks) const {
        const float along = ball.x / goalLine, across = ball.y / touchLine;
        const float back = attacks ? -17 + 21 * along : -29 + 14 * along;
        const float front = attacks ? 17 + 23 * along : 19 * along;
        const float half = attacks ? 26 : 17, shift = (attacks ? 3.5f : 11) * across;
        const float keeper = attacks ? -38 + 8 * along : -43 + 4 * along;

        FormationSnapShoot snap;
        snap.back = metres(back), snap.middleBack = metres(back * 0.7f + front * 0.3f);
        snap.middle = metres((back + front) / 2), snap.front = metres(front);
        snap.positionList.push_back(place({keeper, 1.5f * across}));
        for (const Man& man : men) {
            const float x = back + (front - back) * man.line / 2 + man.ahead * (attacks ? 1 : 0.3f);
            snap.positionList.push_back(place({x, man.aside * half + shift}));
        }
        return snap;
    }

    RuntimeSnapShootBlender grid(bool attacks) const {
        RuntimeSnapShootBlender grid;
        grid.widthNum = 7, grid.heightNum = 5;
        for (int row = 0; row < 5; ++row)
            for (int col = 0; col < 7; ++col)
                grid.dataList.push_back(team({goalLine * (col / 3.0f - 1), touchLine * (1 - row / 2.0f)}, attacks));
        return grid;
    }

    ThrowInSnapSet throwIns(bool attacks) const {
        ThrowInSnapSet set;
        set.widthNum = 7, set.heightNum = 1;
        for (int col = 0; col < 7; ++col) {
            const vec2 ball{goalLine * (col / 3.0f - 1), touchLine};
            ThrowInShootData column;
            std::ranges::copy(team(ball, attacks).positionList, column.positions.begin());
            int nearest = 1;
            for (int point = 1; point < eleven; ++point) {
                // Everybody comes nearer. The thrower stands behind the line.
                XVector2& at = column.positions[point];
                at.y = metres(std::min(float(at.y) + (attacks ? 5 : 3), touchLine - (attacks ? 3 : 6)));
                if (way(at, ball) < way(column.positions[nearest], ball)) nearest = point;
            }
            column.curPointPositionIndex = nearest;
            if (attacks) column.positions[nearest] = {metres(ball.x), metres(touchLine + 0.3f)};
            set.dataList.push_back(column);
        }
        return set;
    }

    /// A line-up with its three lines at given places; `half` is half its width.
    std::vector<XVector2> lineUp(vec2 keeper, std::array<float, 3> lines, float half) const {
        std::vector<XVector2> all{place(keeper)};
        for (const Man& man : men) all.push_back(place({lines[man.line], man.aside * half}));
        return all;
    }

  private:
    std::vector<Man> men;
    float goalLine, touchLine;

    static XNumber metres(float value) { return XNumber(std::round(value * 10) / 10); }
    static float way(XVector2 from, vec2 to) { return distance(vec2{float(from.x), float(from.y)}, to); }
    XVector2 place(vec2 at) const {
        return {metres(std::clamp(at.x, 0.5f - goalLine, goalLine - 0.5f)),
                metres(std::clamp(at.y, 1 - touchLine, touchLine - 1))};
    }
};

std::vector<XVector2> turned(std::vector<XVector2> points) {
    for (XVector2& point : points) point = -point;
    return points;
}

/// Whoever stands nearer to the middle than this steps aside.
void stepAside(std::span<XVector2> men, XNumber clear) {
    for (XVector2& man : men) if (XIntMath::Abs(man.y) < clear) man.y = man.y < 0 ? -clear : clear;
}

}  // namespace

FormationData drawFormation(const FormationShape& shape, const GroundData& pitch) {
    const Draughtsman draw(shape, pitch);
    const float goalLine = float(pitch.width) / 2, box = goalLine - float(pitch.door.penaltyArea.length);

    FormationData formation;
    formation.id = shape.id;
    formation.name = shape.name;
    int first = 2;                                     // of the line; pairs count points from 1
    for (const int count : shape.lines) {
        for (int i = 0; i < count / 2; ++i) formation.symmetryPlayerList.push_back({first + count - 1 - i, first + i});
        first += count;
    }

    formation.attackDatumSnapSet = draw.grid(true);
    formation.defenseDatumSnapSet = draw.grid(false);
    formation.throwInAttackSnapSet = draw.throwIns(true);
    formation.throwInDefenseSnapSet = draw.throwIns(false);

    // Each list is drawn for the end and side from which the teams turn it.
    formation.kickoffAttackPositionList = draw.lineUp({-44, 0}, {-27, -14, -1.2f}, 22);
    // Who is nearest to the ball stands at it: he kicks off.
    std::ranges::min_element(formation.kickoffAttackPositionList, {}, &XVector2::sqrMagnitude)->y = 0;
    formation.kickoffAttackBackline = -27;
    formation.kickoffDefensePositionList = draw.lineUp({-45, 0}, {-30, -19, -10.5f}, 19);
    formation.kickoffDefenceBackline = -30;
    const vec2 goalKick{5.5f - goalLine, 6};
    formation.goalKickoffAttackPositionList = turned(draw.team(goalKick, true).positionList);
    formation.goalKickoffAttackPositionList.front() = {XNumber(2.55f - goalKick.x), XNumber(-0.8f - goalKick.y)};    // behind the ball
    formation.goalKickoffDefensePositionList = draw.lineUp({-40, 0}, {-8, 8, box - 5}, 22);
    formation.cornerKickoffAttackPositionList = draw.lineUp({-38, 0}, {12, goalLine - 19, goalLine - 7}, 9);
    formation.cornerKickoffDefensePositionList =
        draw.lineUp({0.5f - goalLine, 0.5f}, {5 - goalLine, 10 - goalLine, 19 - goalLine}, 7);
    // At a penalty all but two wait outside the area and 9.15 m from the ball. Nobody stands before the camera, and at the box
    // no two share a place.
    std::vector<XVector2> &attack = formation.penaltyKickAttackPositionList, &defence = formation.penaltyKickDefensePositionList;
    attack = draw.lineUp({goalLine - 6, 0}, {2, 7 - box, 4 - box}, 14);
    defence = draw.lineUp({0.1f - goalLine, 0}, {4 - box, 6.5f - box, 12 - box}, 16);
    const size_t afterBacks = 1 + size_t(shape.lines[0]);
    stepAside(std::span(attack).subspan(1, afterBacks - 1), 3);
    stepAside(std::span(attack).subspan(afterBacks), 4);
    stepAside(std::span(defence).subspan(1), 3);
    return formation;
}

// ---- The file ----

static std::string written(XVector2 at) {
    return "{\"x\": " + at.x.ToString("0.#") + ", \"y\": " + at.y.ToString("0.#") + "}";
}

static std::string written(const auto& points) {
    std::string text;
    for (const XVector2 point : points) text += (text.empty() ? "" : ", ") + written(point);
    return "[" + text + "]";
}

/// One item on each line.
static std::string lines(const auto& items, auto write) {
    std::string text;
    for (const auto& item : items) text += (text.empty() ? "\n        " : ",\n        ") + write(item);
    return "[" + text + "]";
}

std::string formationFile(const FormationData& formation) {
    const auto pair = [](const SymmetryPlayer& pair) {
        return formatText("{{\"leftIndex\": {0}, \"rightIndex\": {1}}}", pair.leftIndex, pair.rightIndex);
    };
    const auto snapshot = [](const FormationSnapShoot& snap) {
        std::string text;
        const std::pair<const char*, XNumber> members[] = {
            {"front", snap.front}, {"middle", snap.middle}, {"middleBack", snap.middleBack}, {"back", snap.back}};
        for (const auto& [name, x] : members) text += "\"" + std::string(name) + "\": " + x.ToString("0.#") + ", ";
        return "{" + text + "\"positionList\": " + written(snap.positionList) + "}";
    };
    const auto column = [](const ThrowInShootData& column) {
        return "{\"curPointPositionIndex\": " + std::to_string(column.curPointPositionIndex) +
               ", \"positions\": " + written(column.positions) + "}";
    };
    const auto grid = [](const auto& set, auto write) {
        return "{\"widthNum\": " + std::to_string(set.widthNum) + ", \"heightNum\": " + std::to_string(set.heightNum) +
               ", \"dataList\": " + lines(set.dataList, write) + "}";
    };
    const std::pair<const char*, std::string> members[] = {
        {"id", std::to_string(formation.id)},
        {"name", "\"" + formation.name + "\""},
        {"symmetryPlayerList", lines(formation.symmetryPlayerList, pair)},
        {"kickoffAttackPositionList", written(formation.kickoffAttackPositionList)},
        {"kickoffAttackBackline", formation.kickoffAttackBackline.ToString("0.#")},
        {"kickoffDefensePositionList", written(formation.kickoffDefensePositionList)},
        {"kickoffDefenceBackline", formation.kickoffDefenceBackline.ToString("0.#")},
        {"goalKickoffAttackPositionList", written(formation.goalKickoffAttackPositionList)},
        {"goalKickoffDefensePositionList", written(formation.goalKickoffDefensePositionList)},
        {"cornerKickoffAttackPositionList", written(formation.cornerKickoffAttackPositionList)},
        {"cornerKickoffDefensePositionList", written(formation.cornerKickoffDefensePositionList)},
        {"penaltyKickAttackPositionList", written(formation.penaltyKickAttackPositionList)},
        {"penaltyKickDefensePositionList", written(formation.penaltyKickDefensePositionList)},
        {"attackDatumSnapSet", grid(formation.attackDatumSnapSet, snapshot)},
        {"defenseDatumSnapSet", grid(formation.defenseDatumSnapSet, snapshot)},
        {"throwInAttackSnapSet", grid(formation.throwInAttackSnapSet, column)},
        {"throwInDefenseSnapSet", grid(formation.throwInDefenseSnapSet, column)}};
    std::string text;
    for (const auto& [name, value] : members)
        text += (text.empty() ? "{\n    \"" : ",\n    \"") + std::string(name) + "\": " + value;
    return text + "\n}\n";
}
