/*
 * Draws movements as rows of ten figures. parseWish turns a line of text into a state, its
 * parameters and the part to show; drawStrips plays each such state on a body of its own and
 * leaves a posed figure in the scene at ten evenly spaced moments. The Engine is made first,
 * because light, camera, figures and lines go into its scene. A single frame at the end yields the
 * picture.
 */
#include "tools/motions/strip.h"

#include <stdexcept>

#include "animation/free_body.h"
#include "core/crc.h"
#include "engine/engine.h"
#include "engine/shown.h"
#include "presentation/rig.h"

using namespace engine;

namespace {

constexpr int moments = 10;
constexpr float apart = 1.25f, rowHeight = 2.3f;       // metres

void addLightAndCamera(size_t rows) {
    const Handle<Node> sun = newNode("sun"), eye = newNode("eye");
    sun->setEuler({40, 20, 0});
    sun->add<Light>()->lamp.strength = 0.8f;
    // The lowest ground line lies at 0, so this shows 0.15 metres below it and as much less above
    // the top row.
    const float middle = rowHeight * float(rows) / 2 - 0.15f;
    eye->tag = "main";
    eye->setPosition({apart * (moments - 1) / 2, middle + 1.5f, -20});
    eye->lookAt({apart * (moments - 1) / 2, middle, 0});
    const Handle<Camera> camera = eye->add<Camera>();
    camera->lens.ortho = true;
    camera->lens.halfHeight = rowHeight * float(rows) / 2;
    camera->lens.clear = Clear::colour;
    camera->lens.colour = {0.36f, 0.55f, 0.36f, 1};
    camera->lens.samples = 4;
}

void addFigure(const QAVAvatar& avatar, vec3 at, quat seen) {
    const Handle<Node> figure = instantiate(load<Template>("models/poses/stand"));
    FootballerRig(figure).pose(avatar, 1);
    figure->setPosition(at + vec3{0, figure->position().y, 0});
    figure->setRotation(seen * figure->rotation());
    if (avatar.Ball == XVector3::zero || avatar.Ball.magnitude() > 2.3_x) return;       // none, or gone
    const Handle<Node> ball = newNode("ball");
    ball->setPosition(at + seen * toFloat(avatar.Ball.rotate(avatar.Yaw)));
    const Handle<ShownMesh> mesh = ball->add<ShownMesh>();
    mesh->mesh = load<Mesh>("models/ball");
    mesh->materials = {load<Material>("models/ball")};
}

}  // namespace

StripWish parseWish(const std::string& text) {
    size_t end = text.find(':');
    StripWish wish{.state = text.substr(0, end)};
    while (end != std::string::npos) {
        const size_t start = end + 1, equals = text.find('=', start);
        end = text.find(':', start);
        // Without an equals sign `equals` is npos, which is never below `end`, even in the last
        // word; a sign that belongs to a later word lies beyond `end`, too.
        if (equals >= end) throw std::runtime_error("what is " + text.substr(start) + "?");
        const std::string name = text.substr(start, equals - start), value = text.substr(equals + 1, end - equals - 1);
        if (name == "from") wish.from = std::stof(value);
        else if (name == "to") wish.to = std::stof(value);
        else if (name == "view") wish.view = std::stof(value);
        else if (const auto slot = valueOf<QAVParameter>(name))
            wish.parameters.push_back({*slot, XNumber::Parse(value)});
        else throw std::runtime_error("there is no parameter " + name);
    }
    return wish;
}

Picture drawStrips(const QAVAnimator& set, std::span<const StripWish> wishes, Backends backends) {
    // One row gives 1400 * 2.3 / 12.5 = 257 pixels, the same scale upwards as across, with half a
    // spacing free beside the first and the last figure.
    const int height = int(1400 * rowHeight * float(wishes.size()) / (apart * moments));
    Engine drawing({.mode = Mode::offscreen, .width = 1400, .height = height}, std::move(backends));
    addLightAndCamera(wishes.size());
    for (size_t row = 0; row < wishes.size(); ++row) {
        const StripWish& wish = wishes[row];
        // The first wish stands on top: the grounds of three rows lie at 4.6, 2.3 and 0.
        const float ground = rowHeight * float(wishes.size() - 1 - row);
        debugLine({-apart, ground, 0}, {apart * moments, ground, 0});
        if (!set.GetState(CRCHelper::CRC32(wish.state))) throw std::runtime_error("there is no state " + wish.state);
        FreeBody body(set);
        for (const auto& [slot, value] : wish.parameters) body.avatar.SetParam(int(slot), value);
        body.avatar.Play(CRCHelper::CRC32(wish.state), 0);
        const float length = float(body.avatar.CurLength());
        // Starts one interval early, so that the first frame counts as time 0.
        float played = -float(SyncSetting::interval);
        for (int i = 0; i < moments; ++i) {
            const float until = length * (wish.from + (wish.to - wish.from) * float(i) / (moments - 1));
            // At least one frame runs before each figure, even where the moments lie closer
            // together than an interval. Time cannot go back, so `from` has to be below `to`.
            do {
                body.frame();
                played += float(SyncSetting::interval);
            } while (played + 0.5f * float(SyncSetting::interval) < until);
            addFigure(body.avatar, {apart * float(i), ground, 0}, quat::turn(vecUp, 90 - wish.view));
        }
    }
    drawing.frame();
    return drawing.picture();
}
