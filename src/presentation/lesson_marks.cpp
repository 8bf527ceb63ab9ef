#include "presentation/lesson_marks.h"

#include <algorithm>

#include "core/lists.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_data.h"
#include "presentation/texture_animation.h"
#include "resources/manager.h"

using namespace engine;
using Paint = LessonMarks::Paint;
using Parts = std::vector<LessonMarks::Part>;

namespace {

// Above the grass, lines over areas.
constexpr float areaHeight = 0.012f, lineHeight = 0.017f;

constexpr Colour gray{0.5f, 0.5f, 0.5f, 1}, coneNormal{1, 1, 1, 1}, coneGray{0, 0, 0, 1}, yellow{1, 0.92156863f, 0.015686275f, 1};

Colour getColorById(int id) {
    static constexpr Colour colours[] = {{0, 0, 0, 0}, gray, {1, 1, 1, 1}, yellow, {1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}};
    return id >= 0 && size_t(id) < std::size(colours) ? colours[id] : Colour{1, 1, 1, 1};
}
bool isClear(Colour colour) { return colour.a == 0; }

vec3 onGround(XVector2 point, float height = 0) { return {float(point.x), height, float(point.y)}; }

// ---- paint on the grass ----

Handle<ShownMesh> flatThing(const char* name, std::array<vec3, 4> corners, std::array<vec2, 4> uv, const char* material) {
    const Asset<Mesh> mesh = makeAsset<Mesh>();
    mesh->name = name;
    mesh->vertices.assign(corners.begin(), corners.end());
    mesh->normals.assign(4, vecUp);
    mesh->uv[0].assign(uv.begin(), uv.end());
    mesh->sections = {{0, 1, 3, 1, 2, 3}};
    const Handle<Node> node = ResManger::newGameObject(name, "lesson");
    const Handle<ShownMesh> shown = node->add<ShownMesh>();
    shown->mesh = mesh;
    shown->materials = {ResManger::loadMaterial(material)};
    shown->castShadow = shown->receiveShadow = false;
    return shown;
}

/// Half a metre wide, and a little longer than its way. Its paint repeats once a metre.
Handle<ShownMesh> createLineObj(const char* name, XVector2 from, XVector2 to) {
    constexpr float half = 0.25f, beyond = 0.125f;
    const vec3 a = onGround(from, lineHeight), b = onGround(to, lineHeight);
    const vec3 along = normalized(b - a), side{-along.z * half, 0, along.x * half};
    const float length = distance(a, b) + 2 * beyond;
    const vec3 start = a - along * beyond, end = start + along * length;
    const Handle<ShownMesh> line = flatThing(name, {start + side, end + side, end - side, start - side},
                                             {vec2{0, 1}, {length, 1}, {length, 0}, {0, 0}}, "material/newbie_xuxian");
    line->overrides.set("_Length", length);
    return line;
}

Handle<ShownMesh> createQuadrangleObj(const Quadrangle& area) {
    const auto corner = [](XVector2 point) { return onGround(point, areaHeight); };
    return flatThing("Quadrangle", {corner(area.point0), corner(area.point1), corner(area.point2), corner(area.point3)},
                     {vec2{0, 1}, {1, 1}, {1, 0}, {0, 0}}, "material/newbie_area");
}

// ---- things of templates ----

Handle<Node> thing(const char* name, vec3 place, float angle, vec3 scale = vecOne) {
    const Handle<Node> node = ResManger::loadGameObject(std::string("Prefabs/MatchNewbie/") + name);
    if (!node) return node;
    node->name = name;
    node->setPosition(place);
    node->setLocalEuler({0, angle, 0});
    node->setLocalScale(scale);
    return node;
}

/// Collects parts of an obstacle below its first one.
struct Builder {
    const GroundData& pitch;
    const ObstacleBase& obstacle;
    Parts& parts;
    Handle<Node> root{};

    void add(Handle<ShownMesh> shown, Paint paint) {
        join(shown->node);
        parts.push_back({shown, paint});
    }
    void add(Handle<Node> node, Paint paint) {
        if (!node) return;
        join(node);
        for (const Handle<ShownMesh>& shown : node->all<ShownMesh>(Inactive::see)) parts.push_back({shown, paint});
    }
    void cone(XVector2 point) { add(thing("pyramid", onGround(point), 0), Paint::cone); }

    void area() {
        const Quadrangle area = *obstacle.rect();
        add(createQuadrangleObj(area), Paint::area);
        const XVector2 corners[] = {area.point0, area.point1, area.point2, area.point3};
        const auto hasEdge = [&](size_t edge) { return obstacle.isSwitchedOn(edge); };
        for (size_t i = 0; i < 4; ++i)
            if (hasEdge(i)) add(createLineObj("DashedLine", corners[i], corners[(i + 1) % 4]), Paint::edge);
        for (size_t i = 0; i < 4; ++i)
            if (obstacle.isSwitchedOn(4) && (hasEdge(i) || hasEdge((i + 3) % 4))) cone(corners[i]);
    }

    void line() {
        const XVector2 from = obstacle.point(0), to = obstacle.point(1);
        add(newNode("DashedLine"), Paint::solid);
        if (obstacle.isSwitchedOn(0)) add(createLineObj("DashedLine", from, to), Paint::solid);
        if (obstacle.isSwitchedOn(1)) cone(from), cone(to);
        const float scale = float(obstacle.extra(2));
        if (scale > 0) add(thing("arrow", onGround((from + to) / 2), float(obstacle.extra(3)), {scale, 1, scale}), Paint::arrow);
    }

    void wall() {
        const float angle = float(obstacle.numbers[3]);
        add(newNode("wall"), Paint::solid);
        for (const GoalWall& panel : obstacle.panels) add(thing("wall", onGround(panel.center.xz()), angle), Paint::solid);
    }

    /// One metre high and wide, it is stretched to its part of the goal.
    void board(const char* name) {
        const GoalBoard& board = obstacle.board;
        add(thing(name, toFloat(board.center), obstacle.numbers[0] == 0 ? 180 : 0, {1, float(board.height), float(board.width)}), Paint::solid);
    }

    void build() {
        switch (obstacle.style()) {
            using enum BarrierStyleIdEnum;
            case Quadrangle: return area();
            case Line: return line();
            case Pyramid: return cone(obstacle.point(0));
            case Wall: return wall();
            case Door: return add(thing("xiaoqiumen", onGround(obstacle.point(0)), float(obstacle.numbers[2]), {2, 2, 2}), Paint::solid);
            case Target: return board("target");
            case Block: return board("block");
            case BallMachine: return add(thing("faqiuqi_01", onGround(obstacle.point(0)), float(obstacle.numbers[2])), Paint::solid);
            case FollowLine: {
                const XNumber half = pitch.height / 2;
                return add(createLineObj("DashedLine", {0, half}, {0, -half}), Paint::solid);
            }
            case AnimateLine: {                        // it draws itself whenever it is shown
                const Handle<ShownMesh> line = createLineObj("AnimateLine", obstacle.point(0), obstacle.point(1));
                SpriteStencilUVAnim::getOrAdd(line->node)->rate = std::max(1.f, float(obstacle.extra(0)));
                return add(line, Paint::solid);
            }
        }
    }

  private:
    void join(Handle<Node> node) {
        if (!root) root = node;
        else node->setParent(root, Keep::world);
    }
};

}  // namespace

LessonMarks::LessonMarks(const MatchPractice_Newbie& match)
    : match(match), listening(const_cast<MatchPractice_Newbie&>(match).onObstaclesChanged.add([this] { build(); })) {
    build();
}

LessonMarks::~LessonMarks() {
    for (Mark& mark : marks) if (mark.node) ResManger::Destroy(mark.node);
    if (arrow) ResManger::Destroy(arrow);
}

void LessonMarks::build() {
    for (Mark& mark : marks) if (mark.node) ResManger::Destroy(mark.node);
    marks.clear();
    for (const auto& group : match.storyBarrierObstacleGroup)
        for (const auto& obstacle : group) {
            Mark& mark = marks.emplace_back(Mark{.obstacle = obstacle.get()});
            Builder builder{*match.groundData, *obstacle, mark.parts};
            builder.build();
            mark.node = builder.root;
        }
}

void LessonMarks::onRenderUpdate() {
    bool hasChanged = false;
    for (Mark& mark : marks) {
        if (!mark.node) continue;
        mark.node->setActive(mark.obstacle->isShown);
        if (mark.obstacle->style() == BarrierStyleIdEnum::FollowLine) followMan(mark);
        if (mark.shownState == int(mark.obstacle->state)) continue;
        paint(mark);
        hasChanged = true;
    }
    if (hasChanged) keepSharedCones();
    showArrow();
}

/// Lists of five colours, one for each state; without them a thing keeps that of its material. 0 hides it.
void LessonMarks::paint(Mark& mark) {
    mark.shownState = int(mark.obstacle->state);
    const auto colourOf = [&](const IntList& colours) {
        return colours.size() == 5 ? std::optional(getColorById(colours[size_t(mark.shownState)])) : std::nullopt;
    };
    const auto usual = colourOf(mark.obstacle->config.color), ofArrow = colourOf(mark.obstacle->config.arrowColor);
    for (const Part& part : mark.parts) {
        const std::optional<Colour> colour = part.paint == Paint::arrow ? ofArrow : usual;
        if (!colour || !part.shown) continue;
        if (part.paint == Paint::cone) {
            if (!isClear(*colour)) part.shown->overrides.set("_AlbedoColor", *colour == gray ? coneGray : coneNormal);
            continue;
        }
        part.shown->setOn(!isClear(*colour));
        if (part.paint != Paint::area) part.shown->overrides.set("_Color", *colour);
        if (part.paint == Paint::edge) part.shown->order = *colour == getColorById(4);       // red ones lie over the others
    }
}

/// A cone that two obstacles share is gray only for both.
void LessonMarks::keepSharedCones() {
    struct Cone { vec3 place; Handle<ShownMesh> shown; bool isGray; };
    std::vector<Cone> cones;
    for (const Mark& mark : marks)
        for (const Part& part : mark.parts) {
            if (part.paint != Paint::cone || !part.shown) continue;
            const auto* const colour = part.shown->overrides.find("_AlbedoColor");
            cones.push_back({part.shown->node->position(), part.shown, colour && std::get<vec4>(*colour).x == 0});
        }
    for (const Cone& cone : cones)
        if (std::ranges::any_of(cones, [&](const Cone& other) { return !other.isGray && distance(other.place, cone.place) < 0.01f; }))
            cone.shown->overrides.set("_AlbedoColor", coneNormal);
}

/// Green while the attack keeps up with him, red when it doesn't.
void LessonMarks::followMan(Mark& mark) {
    using enum MatchNewbie::ConditionResult;
    const auto result = mark.obstacle->con->result;
    mark.node->setPosition(onGround(mark.obstacle->place()));
    for (const Part& part : mark.parts) {
        part.shown->setOn(result != Continue);
        part.shown->overrides.set("_Color", getColorById(result == Success ? 5 : 4));
    }
}

void LessonMarks::showArrow() {
    const TutorialArrow& wanted = match.dynamicArrow;
    if (!arrow && wanted.isShown) {
        arrow = thing("arrow", {}, 0);
        if (!arrow) return;
        for (const Handle<ShownMesh>& shown : arrow->all<ShownMesh>(Inactive::see)) shown->overrides.set("_Color", yellow);
    }
    if (!arrow) return;
    arrow->setActive(wanted.isShown);
    arrow->setPosition(onGround(wanted.place));
    arrow->setLocalEuler({0, float(wanted.angle), 0});
    arrow->setLocalScale({float(wanted.scale), 1, float(wanted.scale)});
}
