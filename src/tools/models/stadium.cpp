// The sample stadium: ground, goals, boards and a bowl of stands with its crowd.
#include "tools/models/canvas.h"
#include "tools/models/models.h"
#include "tools/models/shaper.h"

using namespace engine;

namespace {

/// A place on the rounded rectangle around the pitch that all stands follow.
struct Kerb {
    vec3 at, outward;
    float length;                                        // of the way up to here, in metres
};

/// From the middle of the near side once around, against the clock as seen from above.
std::vector<Kerb> kerbAround(const PitchMeasures& pitch, float gap, float corner) {
    const float halfX = pitch.length / 2 + gap - corner, halfZ = pitch.width / 2 + gap - corner;
    std::vector<Kerb> kerb;
    const auto add = [&](vec3 centre, float angle) {
        const vec3 outward{std::sin(angle * radians), 0, -std::cos(angle * radians)};
        const vec3 at = centre + outward * corner;
        kerb.push_back({at, outward, kerb.empty() ? 0 : kerb.back().length + distance(at, kerb.back().at)});
    };
    const auto turn = [&](vec3 centre, float from) {
        for (int i = 0; i <= 6; ++i) add(centre, from + 15.0f * i);
    };
    add({0, 0, -halfZ}, 0);
    turn({halfX, 0, -halfZ}, 0);
    turn({halfX, 0, halfZ}, 90);
    turn({-halfX, 0, halfZ}, 180);
    turn({-halfX, 0, -halfZ}, 270);
    add({0, 0, -halfZ}, 360);
    return kerb;
}

/// A stretch of a stand's cross-section: metres outward from the kerb, and up.
struct Step {
    vec2 from, to;
    float v0 = 0, v1 = 0;
};

void sweep(Shaper& shaper, std::span<const Kerb> kerb, const Step& step, float metresEach) {
    for (size_t i = 0; i + 1 < kerb.size(); ++i) {
        const auto corner = [&](const Kerb& k, vec2 place) { return k.at + k.outward * place.x + vecUp * place.y; };
        const Area uv{kerb[i].length / metresEach, step.v0, (kerb[i + 1].length - kerb[i].length) / metresEach,
                      step.v1 - step.v0};
        // Seen from the pitch, what comes later on the way lies to the left: pictures read against it.
        shaper.quad({corner(kerb[i + 1], step.from), corner(kerb[i + 1], step.to), corner(kerb[i], step.to),
                     corner(kerb[i], step.from)}, {-uv.x - uv.width, uv.y, uv.width, uv.height});
    }
}

/// Rows of seats, one above the other. Each has the picture along its own length: around a corner the upper ones are
/// three times as long as the lowest.
void seat(Shaper& shaper, std::span<const Kerb> kerb, const Step& tier, float metresEach) {
    constexpr int rows = 16;
    const auto at = [&](int row) {
        const float share = float(row) / rows;
        return std::pair(lerp(tier.from, tier.to, share), std::lerp(tier.v0, tier.v1, share));
    };
    for (int row = 0; row < rows; ++row) {
        const auto [from, v0] = at(row);
        const auto [to, v1] = at(row + 1);
        std::vector<Kerb> own(kerb.begin(), kerb.end());
        const float outward = (from.x + to.x) / 2;
        for (size_t i = 1; i < own.size(); ++i) {
            const Kerb &a = own[i - 1], &b = own[i];
            own[i].length = a.length + distance(a.at + a.outward * outward, b.at + b.outward * outward);
        }
        sweep(shaper, own, {from, to, v0, v1}, metresEach);
    }
}

float noise(int x, int y, int kind = 0) {                // the same for the same place, 0..1
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
                 static_cast<uint32_t>(kind) * 2246822519u;
    h = (h ^ h >> 13) * 1274126177u;
    return static_cast<float>((h ^ h >> 16) & 0xffff) / 65535;
}

constexpr float reach = 0.5f, above = 0.01f;             // metres beside a line's middle, and over the grass

/// A round line on the ground. Its strip is wider than the paint will be.
void addArc(Shaper& shaper, vec2 centre, float radius, float from, float to) {
    const int pieces = std::max(toInt((to - from) / 4), 4);
    for (int i = 0; i < pieces; ++i) {
        const auto ray = [&](int step) {
            const float angle = (from + (to - from) * step / pieces) * radians;
            return vec3{std::cos(angle), 0, std::sin(angle)};
        };
        const vec3 middle{centre.x, above, centre.y}, a = ray(i), b = ray(i + 1);
        const float inner = std::max(radius - reach, 0.0f), outer = radius + reach;
        shaper.quad({middle + a * inner, middle + b * inner, middle + b * outer, middle + a * outer},
                    {inner - radius, 0, outer - inner, 1});
    }
}

}  // namespace

Asset<Mesh> makeGround(const PitchMeasures& pitch) {
    Shaper shaper("ground");
    const float x = std::ceil(pitch.length / 2 + 14), z = std::ceil(pitch.width / 2 + 14);
    shaper.quad({vec3{-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z}}, {0, 0, 1, 1}, 4, 4);
    return shaper.done();
}

Asset<Mesh> makeTuft() {
    constexpr int blades = 130;
    constexpr float size = 0.5f, halfWidth = 0.006f, height = 0.035f;
    const Asset<Mesh> mesh = makeAsset<Mesh>();
    mesh->name = "tuft";
    mesh->sections.resize(1);
    for (int i = 0; i < blades; ++i) {
        const auto chance = [&](int kind) { return noise(i, 0, kind); };
        const float turn = chance(0) * 360 * radians, tall = height * (0.6f + 0.6f * chance(1));
        const vec3 root = vec3{chance(2) - 0.5f, 0, chance(3) - 0.5f} * size, side = vec3{std::cos(turn), 0, std::sin(turn)} * halfWidth;
        const vec3 lean = vec3{chance(4) - 0.5f, 0, chance(5) - 0.5f} * height;
        for (const vec3 corner : {root - side, root + lean + vecUp * tall, root + side}) {
            mesh->sections[0].push_back(uint32_t(mesh->vertices.size()));
            mesh->vertices.push_back(corner);
            mesh->normals.push_back(vecUp);
            mesh->uv[0].push_back({0, corner.y > 0 ? 1.f : 0.f});
        }
    }
    return mesh;
}

Asset<Mesh> makeMarkings(const PitchMeasures& pitch) {
    Shaper shaper("markings");
    const auto strip = [&](vec2 from, vec2 to) {
        const vec2 way = normalized(to - from), left = vec2{-way.y, way.x} * reach, over = way * 0.06f;
        const auto corner = [&](vec2 at) { return vec3{at.x, above, at.y}; };
        shaper.quad({corner(from - over + left), corner(to + over + left), corner(to + over - left),
                     corner(from - over - left)}, {-reach, 0, 2 * reach, 1});
    };
    const auto arc = [&](vec2 centre, float radius, float from, float to) { addArc(shaper, centre, radius, from, to); };
    const float x = pitch.length / 2, z = pitch.width / 2;
    for (const float side : {-1.0f, 1.0f}) {
        strip({-x, side * z}, {x, side * z});
        strip({side * x, -z}, {side * x, z});
        for (const vec2 box :
             {vec2{pitch.boxLength, pitch.boxWidth / 2}, {pitch.goalBoxLength, pitch.goalBoxWidth / 2}}) {
            const float front = side * (x - box.x);
            strip({front, -box.y}, {front, box.y});
            for (const float end : {-box.y, box.y}) strip({side * x, end}, {front, end});
        }
        const vec2 spot{side * (x - pitch.spot), 0};
        arc(spot, 0.03f, 0, 360);
        const float half = std::acos((pitch.boxLength - pitch.spot) / pitch.circle) / radians;
        arc(spot, pitch.circle, side > 0 ? 180 - half : -half, side > 0 ? 180 + half : half);
        for (const float end : {-1.0f, 1.0f}) {          // a quarter in each corner
            const float inward = side > 0 ? (end > 0 ? 180.0f : 90.0f) : (end > 0 ? 270.0f : 0.0f);
            arc({side * x, end * z}, 1, inward, inward + 90);
        }
    }
    strip({0, -z}, {0, z});
    arc({0, 0}, pitch.circle, 0, 360);
    arc({0, 0}, 0.06f, 0, 360);
    return shaper.done();
}

/// A stick in the first section, the cloth in the second. Whoever holds it has its origin in his fist.
Asset<Mesh> makeFlag() {
    Shaper shaper("flag");
    shaper.box({-0.008f, -0.12f, -0.008f}, {0.008f, 0.5f, 0.008f});
    shaper.nextSection();
    shaper.box({0.008f, 0.2f, -0.002f}, {0.36f, 0.5f, 0.002f});
    return shaper.done();
}

Asset<Mesh> makeCard() {
    Shaper shaper("card");
    shaper.box({-0.045f, 0, -0.002f}, {0.045f, 0.12f, 0.002f});
    return shaper.done();
}

Asset<Mesh> makeLandingMark() {
    Shaper shaper("landing mark");
    for (const float radius : {0.3f, 0.6f}) addArc(shaper, {}, radius, 0, 360);
    return shaper.done();
}

Asset<Mesh> makeGoal(const PitchMeasures& pitch) {
    Shaper shaper("goal");
    constexpr float thick = 0.06f;
    const float side = pitch.goalWidth / 2 + thick, top = pitch.goalHeight + thick, back = pitch.goalDepth;
    const auto bar = [&](vec3 from, vec3 to, float radius) {
        const vec3 way = normalized(to - from),
                   across = normalized(cross(std::abs(way.y) > 0.9f ? vecRight : vecUp, way));
        const vec3 ahead = cross(way, across);
        const Ring start{.centre = from, .across = across * radius, .ahead = ahead * radius};
        Ring end = start;
        end.centre = to;
        shaper.tube(std::array{start, end}, 8);
    };
    for (const float z : {-side, side}) {
        bar({thick, 0, z}, {thick, top + thick, z}, thick);
        bar({back, 0, z}, {back, top, z}, 0.025f);
        bar({thick, top, z}, {back, top, z}, 0.025f);
        bar({thick, 0.02f, z}, {back, 0.02f, z}, 0.025f);
    }
    bar({thick, top, -side}, {thick, top, side}, thick);
    bar({back, 0.02f, -side}, {back, 0.02f, side}, 0.025f);
    bar({back, top, -side}, {back, top, side}, 0.025f);

    // The net, finely enough divided to bulge. A square metre of it shows the picture once.
    shaper.nextSection();
    const float width = 2 * side, height = top;
    shaper.quad({vec3{back, 0, side}, {back, top, side}, {back, top, -side}, {back, 0, -side}}, {0, 0, width, height},
                36, 12);
    shaper.quad({vec3{thick, top, side}, {thick, top, -side}, {back, top, -side}, {back, top, side}},
                {0, 0, width, back}, 12, 36);
    for (const float z : {-side, side})
        shaper.quad({vec3{thick, 0, z}, {thick, top, z}, {back, top, z}, {back, 0, z}}, {0, 0, back, height}, 12, 12);
    return shaper.done();
}

/// In the middle of the near side they leave a gap for those who come out of the tunnel.
Asset<Mesh> makeBoards(const PitchMeasures& pitch) {
    constexpr float halfGap = 4;
    Shaper shaper("boards");
    std::vector<Kerb> kerb = kerbAround(pitch, 4.5f, 3);
    for (auto [end, way] : {std::pair(&kerb.front(), halfGap), {&kerb.back(), -halfGap}}) {
        end->at.x += way;
        end->length += way;
    }
    for (const Step& step : {Step{{0, 0}, {0.12f, 0.95f}, 0, 0.95f}, {{0.12f, 0.95f}, {0.3f, 0.95f}, 0.97f, 1}})
        sweep(shaper, kerb, step, 16);
    return shaper.done();
}

/// The way along which the stands rise. The near side has meshes of its own, because the main camera stands in it.
static std::vector<Kerb> kerbOfStands(const PitchMeasures& pitch, bool nearSide) {
    const std::vector<Kerb> all = kerbAround(pitch, 9, 14);
    const Kerb &first = all[1], &last = all[all.size() - 2];                                   // from corner to corner
    if (nearSide) return {last, {first.at, first.outward, last.length + 80}};
    return {all.begin() + 1, all.end() - 1};
}

// Two tiers.
static constexpr vec2 lowerFrom{0.6f, 1.3f}, lowerTo{15, 9}, upperFrom{15.5f, 11.5f}, upperTo{29, 21.5f};

Asset<Mesh> makeCrowd(const PitchMeasures& pitch, bool nearSide) {
    constexpr float wide = 16;                           // metres that the picture spans
    Shaper shaper(nearSide ? "near crowd" : "crowd");
    const std::vector<Kerb> kerb = kerbOfStands(pitch, nearSide);
    for (const Step& tier : {Step{lowerFrom, lowerTo, 0, 2}, {upperFrom, upperTo, 0.25f, 2.25f}}) seat(shaper, kerb, tier, wide);
    return shaper.done();
}

/// Without its crowd one sees the steps on which it sits.
Asset<Mesh> makeStand(const PitchMeasures& pitch, bool nearSide) {
    constexpr vec2 below{0.1f, -0.15f};
    Shaper shaper(nearSide ? "near stand" : "stand");
    const std::vector<Kerb> kerb = kerbOfStands(pitch, nearSide);
    for (const Step& step : {Step{{0, 0}, {0, 1.4f}, 0.1f, 0.2f}, {{0, 1.4f}, lowerFrom, 0.3f, 0.3f},
                             {lowerFrom + below, lowerTo + below, 0.1f, 0.2f}, {upperFrom + below, upperTo + below, 0.1f, 0.2f},
                             {lowerTo, {15, 10.4f}, 0.55f, 0.7f}, {{15, 10.4f}, {15, 11.8f}, 0.35f, 0.45f},
                             {{15, 11.8f}, upperFrom, 0.3f, 0.3f}, {upperTo, {29, 26}, 0.1f, 0.2f},
                             {{30, 26.5f}, {13, 28.5f}, 0.75f, 0.9f}, {{13, 28.5f}, {13, 30}, 0.95f, 0.97f},
                             {{13, 30}, {31, 28}, 0.85f, 0.85f}})
        sweep(shaper, kerb, step, 8);
    return shaper.done();
}

Asset<Mesh> makeBall() {
    Asset<Mesh> mesh = makeAsset<Mesh>(*Mesh::sphere());
    for (vec3& vertex : mesh->vertices) vertex *= 0.22f;
    mesh->name = "ball";
    mesh->changed();
    return mesh;
}

/// Twelve dark fives in a white ball, as everybody draws one.
Picture paintBall() {
    std::vector<vec3> corners;                           // of an icosahedron: the middles of the fives
    const float gold = (1 + std::sqrt(5.0f)) / 2;
    for (const float a : {-1.0f, 1.0f})
        for (const float b : {-gold, gold})
            for (const vec3 corner : {vec3{0, a, b}, {a, b, 0}, {b, 0, a}}) corners.push_back(normalized(corner));
    return paint(256, 128, [&](vec2 at) {
        const vec3 way = quat::euler(90 - 180 * at.y, -360 * at.x, 0).forward();
        float first = -1, second = -1;
        vec3 centre;
        for (const vec3 corner : corners) {
            const float near = dot(way, corner);
            if (near > first) second = first, first = near, centre = corner;
            else second = std::max(second, near);
        }
        // Straight edges: the fifth part of the way to a neighbour, whichever is nearest.
        float edge = -1;
        for (const vec3 corner : corners)
            if (corner != centre && dot(corner, centre) > 0)
                edge = std::max(edge, dot(way, normalized(corner - centre)));
        if (edge < -0.19f) return Colour{0.13f, 0.14f, 0.2f, 1};
        return first - second < 0.02f ? Colour{0.75f, 0.76f, 0.78f, 1} : Colour{0.97f, 0.97f, 0.96f, 1};
    });
}

/// Square meshes of twelve centimetres.
Picture paintNet() {
    return paint(128, 128, [](vec2 at) {
        const vec2 mesh{std::abs(at.x * 8 - std::floor(at.x * 8) - 0.5f),
                        std::abs(at.y * 8 - std::floor(at.y * 8) - 0.5f)};
        return Colour{1, 1, 1, std::max(mesh.x, mesh.y) > 0.43f ? 0.9f : 0};
    });
}

/// Sixteen metres of eight rows: seats, and people in the colours of both sides and in their everyday clothes. They never
/// sit still: the picture is there several times, one above the other.
Picture paintCrowd() {
    static constexpr uint32_t clothes[] = {0xc8343a, 0xc8343a, 0xe8e6e0, 0x2f4f9a, 0x33415e,
                                           0x8a8f98, 0x5a4a44, 0xd9b24a, 0x3d3d46};
    static constexpr uint32_t skins[] = {0xe0b090, 0xc98f6a, 0x8a5a3c, 0xd8a582};
    constexpr int columns = 28, rows = 8, frames = 3;
    return paint(512, 256 * frames, [&](vec2 at) {
        const int frame = toInt(at.y * frames);
        at.y = at.y * frames - frame;
        const int column = toInt(at.x * columns), row = toInt(at.y * rows);
        const vec2 seat{at.x * columns - column - 0.5f + (noise(column, row, 1) - 0.5f) * 0.2f, at.y * rows - row};
        const Colour back = shaded(Colour::rgb(0x36507a), seat.y < 0.12f ? 0.35f : 0.7f);      // steps between the rows
        if (noise(column, row) < 0.08f)
            return std::abs(seat.x) < 0.4f && seat.y > 0.2f && seat.y < 0.7f ? shaded(back, 1.3f) : back;
        const bool isUp = toInt(noise(column, row, 5) * 9) % frames == frame;                  // each in his own moment
        const float tall = 0.86f + 0.15f * noise(column, row, 2) + (isUp ? 0.09f : 0);
        if (inEllipse(seat, {0, 0.76f * tall}, {0.16f, 0.15f}))
            return shaded(Colour::rgb(skins[toInt(noise(column, row, 3) * 3.99f)]), seat.y > 0.82f * tall ? 0.35f : 1);
        if (inEllipse(seat, {0, 0.28f}, {0.36f, 0.40f * tall}))
            return shaded(Colour::rgb(clothes[toInt(noise(column, row, 4) * 8.99f)]), 0.7f + 0.3f * seat.y);
        return shaded(back, 0.7f);
    });
}

/// The picture first, then what holds it. It looks towards -z; above it there is room for the score.
Asset<Mesh> makeScreen() {
    Shaper shaper("screen");
    constexpr float wide = 6.4f, low = -3.6f, high = 3.6f, front = -0.03f;
    shaper.quad({vec3{-wide, low, front}, {-wide, high, front}, {wide, high, front}, {wide, low, front}});
    shaper.nextSection();
    const Area dark{0.5f, 0.1f, 0, 0};                   // in the picture of the building
    shaper.box({-wide - 0.5f, low - 0.5f, 0}, {wide + 0.5f, high + 2.1f, 0.7f}, dark);
    for (const float x : {-4.5f, 4.5f}) shaper.box({x - 0.2f, low - 9, 0.2f}, {x + 0.2f, low - 0.5f, 0.6f}, dark);
    return shaper.done();
}

/// Colours of the building, in stripes from below: what they are for stands in makeStand().
Picture paintBuilding() {
    return paint(64, 64, [](vec2 at) {
        if (at.y > 0.94f) return Colour::rgb(0xf4f6f8);
        if (at.y > 0.72f)
            return shaded(Colour::rgb(0x59636f), std::abs(at.x - 0.5f) < 0.04f ? 1.5f : 1);        // roof with its ribs
        if (at.y > 0.5f) return Colour::rgb(std::abs(at.x - 0.5f) < 0.46f ? 0xffe2a8 : 0x3a4048);         // lit boxes
        if (at.y > 0.25f) return Colour::rgb(0xc9ced4);
        return Colour::rgb(0x7d8590);
    });
}

/// Boards around the pitch: chevrons and dots in three colours.
Picture paintBoards() {
    return paint(1024, 64, [](vec2 at) {
        const int panel = toInt(at.x * 4);
        const vec2 in{(at.x * 4 - panel) * 4, at.y};     // four metres by one
        static constexpr uint32_t grounds[] = {0x16324f, 0xe9ecef, 0xc8343a, 0x0f6b57},
                                  marks[] = {0x4fb0e8, 0x16324f, 0xffffff, 0xf2c84b};
        if (at.y > 0.96f) return Colour::rgb(0x9aa2ab);
        bool isMark = false;
        switch (panel) {
            case 0: isMark = std::fmod(in.x + std::abs(in.y - 0.48f) * 0.9f, 0.8f) < 0.3f; break;
            case 1: isMark = inEllipse({std::fmod(in.x, 0.8f), in.y}, {0.4f, 0.48f}, {0.25f, 0.25f}); break;
            case 2: isMark = std::abs(in.y - 0.48f) < 0.1f && in.x > 0.5f && in.x < 3.5f; break;
            case 3: isMark = std::fmod(in.x + in.y * 0.7f, 0.9f) < 0.22f; break;
        }
        return Colour::rgb(isMark ? marks[panel] : grounds[panel]);
    });
}

/// Blades of grass from above, for close looks: lighter and darker around grey.
Picture paintGrass() {
    constexpr int size = 128;
    std::vector<float> light(size * size, 0.5f);
    for (int i = 0; i < 2600; ++i) {
        const float x = noise(i, 1) * size, y = noise(i, 2) * size, angle = noise(i, 3) * 6.28f,
                    shade = noise(i, 4) * 0.5f + 0.25f;
        for (int step = 0; step < 7; ++step) {
            const int px = toInt(x + std::cos(angle) * step) & (size - 1),
                      py = toInt(y + std::sin(angle) * step) & (size - 1);
            light[static_cast<size_t>(py * size + px)] = shade;
        }
    }
    Picture picture{size, size, {}};
    for (const float l : light) picture.pixels.insert(picture.pixels.end(), {toByte(l), toByte(l), toByte(l), 255});
    return picture;
}
