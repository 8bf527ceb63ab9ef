/*
 * Draws what each camera sees and puts the finished picture on the window. For every view, draw
 * has collect turn the stage's items into a sorted list of calls, fits the lamp's box around them,
 * sends all shared data in one go and then draws the shadow map and the picture from that same
 * list. The calls hold offsets into streams that sendBlocks uploads, so collecting comes before
 * sending and sending before drawing. The cameras without a target of their own share one screen
 * target, which begin drops, the first user makes anew and end completes for read and present.
 */
#include "engine/backends/gles_painter.h"

#include "core/log.h"
#include "engine/device.h"

namespace engine::gles {

namespace {

// The fragment part is empty because the shadow buffer has a depth attachment and no colour.
constexpr const char* casterSource = R"({ }
#ifdef VERTEX
void main() { gl_Position = clip(worldPosition()); }
#else
void main() {}
#endif
)";
// The points of a line are in world space already, so no place is set for this program.
constexpr const char* lineSource = R"({ }
varying vec4 tint;
#ifdef VERTEX
void main() { tint = colour; gl_Position = clip(position); }
#else
out vec4 result;
void main() { result = tint; }
#endif
)";

// Layers outside 0..31 give no bit, because shifting a 32-bit number that far is undefined. Layer
// 3 gives 8.
constexpr uint32_t bit(int layer) { return layer >= 0 && layer < 32 ? uint32_t{1} << layer : 0; }
// Things in a window leave their material's queue and count as see-through, so their order decides
// among them.
int queueOf(const DrawItem& item, const Material& material) { return item.inWindow ? 3000 : material.queue; }
// The calls are sorted by queue first, so this one limit splits them into a solid front part and a
// see-through rest.
bool isSeeThrough(const DrawItem& item, const Material& material) { return queueOf(item, material) > 2500; }

/// A sphere around a mesh in its place.
struct Ball {
    vec3 centre;
    float radius;
};
// The longest axis scales the radius, so the ball still fits when a mesh is stretched unevenly:
// extents of (1, 2, 2) have length 3, and a scale of (1, 1, 2) makes the radius 6.
Ball ballAround(const Mesh& mesh, const mat4& m) {
    const Bounds& box = mesh.bounds();
    const float longest = std::max({length(m.x.xyz()), length(m.y.xyz()), length(m.z.xyz())});
    return {m.point(box.centre), length(box.extents) * longest};
}

/// The planes around what a matrix brings into the picture.
struct Planes {
    std::array<vec4, 6> sides;
    // A point is in the picture while -w <= x <= w, and likewise for y and z. Each of the six
    // conditions, such as w + x >= 0, is a plane made of the matrix's rows, with its normal
    // pointing inwards.
    explicit Planes(const mat4& m) {
        const vec4 x{m.x.x, m.y.x, m.z.x, m.w.x}, y{m.x.y, m.y.y, m.z.y, m.w.y}, z{m.x.z, m.y.z, m.z.z, m.w.z},
            w{m.x.w, m.y.w, m.z.w, m.w.w};
        sides = {w + x, w - x, w + y, w - y, w + z, w - z};
        // With normals of length one, the planes give distances in world units that can be
        // compared with a radius. The lower limit avoids a division by zero.
        for (vec4& side : sides) side = side / std::max(length(side.xyz()), 1e-9f);
    }
    // Errs on the side of drawing: a ball outside a corner, yet near enough to each plane, still
    // counts as seen.
    bool see(const Ball& ball) const {
        const auto isInside = [&](vec4 side) { return dot(side.xyz(), ball.centre) + side.w > -ball.radius; };
        return std::ranges::all_of(sides, isInside);
    }
};

// The fourth row of a place is always 0, 0, 0, 1 and is left out, which saves a quarter of the
// data. A shift by 5 along x gives the first row {1, 0, 0, 5}.
void rowsOf(const mat4& m, vec4* rows) {
    rows[0] = {m.x.x, m.y.x, m.z.x, m.w.x};
    rows[1] = {m.x.y, m.y.y, m.z.y, m.w.y};
    rows[2] = {m.x.z, m.y.z, m.z.z, m.w.z};
}

}  // namespace

// Only gathers bytes in memory and returns where they will lie in the buffer after send. The start
// is rounded up: with 100 bytes present and an alignment of 256 it is 256.
GLintptr GlesPainter::Stream::add(const void* data, size_t size, size_t alignment) {
    const size_t start = (bytes.size() + alignment - 1) / alignment * alignment;
    bytes.resize(start + size);
    // With nothing to add, start may equal the size of the bytes, where there is no element to
    // take the address of.
    if (size) std::memcpy(&bytes[start], data, size);
    return static_cast<GLintptr>(start);
}
// Replaces the buffer's whole content, so offsets from before the last send no longer hold. The
// buffer stays bound to the target, which drawLines needs when it describes its points.
void GlesPainter::Stream::send(GLenum target) {
    if (!buffer) glGenBuffers(1, &buffer);
    glBindBuffer(target, buffer);
    glBufferData(target, static_cast<GLsizeiptr>(bytes.size()), bytes.data(), GL_STREAM_DRAW);
    bytes.clear();
}

static void tellWhatDraws() {
    const auto text = [](GLenum what) {
        // GL answers null when it cannot tell, and a string must not be made from that.
        const auto* const said = reinterpret_cast<const char*>(glGetString(what));
        return std::string(said ? said : "");
    };
    const auto number = [](GLenum what) {
        // Stays -1 if the query fails.
        GLint said = -1;
        glGetIntegerv(what, &said);
        return static_cast<int>(said);
    };
    // The shader level is the version as one number: 3.1 becomes 310.
    device::graphics() = {.name = text(GL_RENDERER), .maker = text(GL_VENDOR), .version = text(GL_VERSION),
                          .targets = number(GL_MAX_DRAW_BUFFERS), .textureSize = number(GL_MAX_TEXTURE_SIZE),
                          .cubeSize = number(GL_MAX_CUBE_MAP_TEXTURE_SIZE),
                          .shaderLevel = number(GL_MAJOR_VERSION) * 100 + number(GL_MINOR_VERSION) * 10};
}

GlesPainter::GlesPainter(std::shared_ptr<void> context) : holder(std::move(context)) {
    // Comes before anything is made here, so that copies from an earlier context count as lost.
    ++gles::context;
    tellWhatDraws();
    GLint aligned = 256;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &aligned);
    // Blocks are bound at offsets into one buffer, and GL refuses an offset that is not a multiple
    // of this.
    alignment = static_cast<size_t>(std::max(aligned, 16));
    caster = Shader::parse("caster", casterSource);
    line = Shader::parse("line", lineSource);
    glGenVertexArrays(1, &nothing);
    // Triangles that run clockwise on the screen show their outer side; culling depends on it.
    glFrontFace(GL_CW);
    // What a mesh without such a list shows.
    glVertexAttrib3f(atNormal, 0, 1, 0);
    // These values belong to the context and not to a vertex array, so setting them once serves
    // all meshes.
    glVertexAttrib4f(atTangent, 1, 0, 0, 1);
    glVertexAttrib4f(atColour, 1, 1, 1, 1);
}

GlesPainter::~GlesPainter() {
    for (const Stream* stream : {&cameras, &lights, &bones, &copies, &lines}) glDeleteBuffers(1, &stream->buffer);
    glDeleteVertexArrays(1, &nothing);
    glDeleteTextures(1, &shadowMap);
    glDeleteFramebuffers(1, &shadowBuffer);
    // Goes before the context's number changes, while its copy still counts as alive and can be
    // deleted.
    screen.reset();
    ++context;                                                   // whatever still hangs on data ends with the context
}

void GlesPainter::begin(int newWidth, int newHeight) {
    // A minimised window may have no size, but a texture needs at least one pixel each way.
    width = std::max(newWidth, 1), height = std::max(newHeight, 1);
    counted = {};
    screen.reset();
    // Runs with the first picture only.
    if (std::exchange(isFirst, false)) compileUsual();
}

/// The screen's own target. The first camera decides how smooth its edges are.
Target& GlesPainter::screenFor(const View& view) {
    // Callers such as end and read pass an empty view. They get the target that is there, or a
    // plain one if no camera has drawn.
    if (!screen) screen = takeTarget(width, height, true, std::clamp(view.samples, 1, 4));
    return *screen;
}

void GlesPainter::draw(const View& view, const Stage& stage) {
    // Without a target of its own, a view draws into the shared screen.
    const TargetCopy& into = copyOf(view.target ? *view.target : screenFor(view));
    collect(view, stage);
    shadowLamp = -1;
    for (size_t i = 0; i < stage.lamps.size() && shadowLamp < 0; ++i) {
        // The quality caps what a lamp asks for. The first lamp with some shadow left gets the
        // only map, and the others throw none.
        shadowKind = std::min(stage.lamps[i].shadow, stage.quality.shadows);
        if (shadowKind != Shadow::none) shadowLamp = static_cast<int>(i);
    }
    // Needs the calls from collect, since the box is fitted around what throws shadows.
    const mat4 shadow = shadowLamp >= 0 ? fitShadow(view, stage, stage.lamps[shadowLamp]) : mat4();
    const Eyes eyes = sendBlocks(view, stage, shadow);
    // The programs read the camera from one fixed place, so changing from the lamp's eye to the
    // camera's only binds another part of the same buffer.
    const auto seeWith = [&](GLintptr eye) {
        glBindBufferRange(GL_UNIFORM_BUFFER, cameraPlace, cameras.buffer, eye, sizeof(CameraBlock));
    };
    if (shadowLamp >= 0) {
        seeWith(eyes.lamp);
        drawShadows(stage.quality, shadow);
    }

    seeWith(eyes.camera);
    startPicture(view, into);
    // Bound after drawShadows, which may have replaced the map by a texture of another size.
    glActiveTexture(GL_TEXTURE0 + shadowUnit);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    const auto seeThrough = std::ranges::find_if(calls, [](const Call& call) { return isSeeThrough(*call.item, *call.material); });
    const auto drawAll = [&](auto call, auto end) {
        while (call != end) {
            // Parts of a figure that look the same, as its flat shadow does, are drawn at once.
            int sections = 1;
            // Joins sections only if they share bones, mesh and material and follow each other
            // without a gap: 0, 1, 2 become one call, while 0 and 2 stay two.
            const auto goesOn = [&](const Call& next) {
                return call->bones >= 0 && next.bones == call->bones && next.mesh == call->mesh && next.material == call->material &&
                       next.item->section == call->item->section + sections;
            };
            while (call + sections != end && goesOn(call[sections])) ++sections;
            drawCall(*call, stage.quality, false, sections);
            call += sections;
        }
    };
    drawAll(calls.begin(), seeThrough);
    // The sky comes after the solid things and before the see-through ones, which blend with what
    // is behind them. A view without perspective keeps its plain colour.
    if (view.clear == Clear::sky && stage.sky && !view.ortho) drawSky(stage);
    drawAll(seeThrough, calls.end());
    if (!stage.lines.empty()) drawLines(stage);
    // Clears and blits obey the scissor too, so it must not stay on after this camera.
    glDisable(GL_SCISSOR_TEST);
    // The screen waits for end, as more cameras may still draw into it.
    if (view.target) into.resolve();
}

/// Sends all that the programs share for this camera, in as few pieces as there are buffers.
GlesPainter::Eyes GlesPainter::sendBlocks(const View& view, const Stage& stage, const mat4& shadow) {
    // From clip coordinates to 0..1, as textures count.
    const mat4 half{{0.5f, 0, 0, 0}, {0, 0.5f, 0, 0}, {0, 0, 0.5f, 0}, {0.5f, 0.5f, 0.5f, 1}};
    // One shadow pixel as a share of the map's side.
    const float pixel = 1 / static_cast<float>(std::max(stage.quality.shadowMap, 1));
    // The size of a shadow pixel in the world. The first row of the lamp's matrix has length 2 /
    // width: for a box 40 wide and a map of 1000 that is 0.05, and 2 * 0.001 / 0.05 gives 0.04.
    const float metres = 2 * pixel / std::max(length(vec3{shadow.x.x, shadow.y.x, shadow.z.x}), 1e-6f);
    const Colour& ambient = stage.ambient;
    lightOf.clear();
    // One round more than there are lamps. The extra block has a black lamp and the ambient light,
    // for items that no lamp reaches, and it keeps lightOf from being empty.
    for (size_t i = 0; i <= stage.lamps.size(); ++i) {
        const Lamp lamp = i < stage.lamps.size() ? stage.lamps[i] : Lamp{.colour = Colour::black()};
        const vec3 towards = -normalized(lamp.direction);
        const LightBlock block{{towards.x, towards.y, towards.z, 0},
                               vec4{lamp.colour.r, lamp.colour.g, lamp.colour.b, 1} * lamp.strength,
                               {ambient.r, ambient.g, ambient.b, 1}, {pixel, pixel, metres, 0}, half * shadow};
        lightOf.push_back(lights.add(&block, sizeof(block), alignment));
    }
    lights.send(GL_UNIFORM_BUFFER);

    // Half the picture's height and width at distance 1: a view of 90 degrees gives 1, and an
    // aspect of 1.5 makes it 1.5 wide. Without perspective both are 0.
    const float high = view.ortho ? 0 : std::tan(view.fov * radians / 2), wide = high * view.aspect();
    const vec3 right = view.rotation.right() * wide, up = view.rotation.up() * high, ahead = view.rotation.forward();
    CameraBlock block{view.matrix(), {view.position.x, view.position.y, view.position.z, 1},
                      {stage.time, std::sin(stage.time), std::cos(stage.time), 0}, {right.x, right.y, right.z, 0},
                      {up.x, up.y, up.z, 0}, {ahead.x, ahead.y, ahead.z, 0}};
    Eyes eyes;
    eyes.camera = cameras.add(&block, sizeof(block), alignment);
    // The lamp's eye differs in the matrix alone; position, time and directions stay the camera's.
    block.clipFromWorld = shadow;
    eyes.lamp = cameras.add(&block, sizeof(block), alignment);
    cameras.send(GL_UNIFORM_BUFFER);

    // Every skin binds a whole block, the last one too.
    bones.add(std::array<vec4, 3 * mostBones>().data(), sizeof(vec4) * 3 * mostBones, alignment);
    bones.send(GL_UNIFORM_BUFFER);
    copies.send(GL_ARRAY_BUFFER);
    return eyes;
}

/// The camera's part of the picture, with what stands in it before drawing.
void GlesPainter::startPicture(const View& view, const TargetCopy& into) {
    glBindFramebuffer(GL_FRAMEBUFFER, into.drawn);
    const auto pixels = [](float share, int size) { return toInt(std::round(share * static_cast<float>(size))); };
    // Both edges are rounded, not the size, so neighbouring areas meet without gap or overlap. In
    // 101 pixels the left half ends at 51, and the right half starts there and is 50 wide.
    const int x = pixels(view.area.x, into.width), y = pixels(view.area.y, into.height);
    const int wide = pixels(view.area.x + view.area.width, into.width) - x;
    const int high = pixels(view.area.y + view.area.height, into.height) - y;
    glViewport(x, y, wide, high);
    // A clear ignores the viewport; only the scissor keeps it inside this camera's area.
    glScissor(x, y, wide, high);
    glEnable(GL_SCISSOR_TEST);
    // Clears obey the write masks, and the last pass drawn may have left any of them off.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glStencilMask(0xff);
    glClearColor(view.colour.r, view.colour.g, view.colour.b, view.colour.a);
    // The sky clears the colour as well, because a view without perspective or a stage without a
    // sky draws none over it.
    glClear((view.clear == Clear::nothing ? 0 : GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT) |
            (view.clear == Clear::sky || view.clear == Clear::colour ? GL_COLOR_BUFFER_BIT : 0));
}

/// What the camera sees or what may throw a shadow into its picture, in the order of drawing.
void GlesPainter::collect(const View& view, const Stage& stage) {
    // The calls point into the stage's items, so they hold only while that stage is being drawn.
    const Planes planes(view.matrix());
    calls.clear();
    knownBones.clear();
    if (!grey) {
        grey = makeAsset<Material>("lit");
        grey->set("_AlbedoColor", Colour{0.7f, 0.7f, 0.7f, 1});
    }
    for (const DrawItem& item : stage.items) {
        // An item with a negative layer is seen by every camera and lit by the first lamp that
        // lights any layer.
        const uint32_t layers = item.layer < 0 ? ~0u : bit(item.layer);
        if (!item.mesh || item.mesh->sections.empty() || (item.layer >= 0 && !(view.sees & layers))) continue;
        if (item.onlyFor && item.onlyFor != view.camera) continue;
        // The bones may carry a skin far from its mesh's box, so it is not tested against the
        // picture. Its ball is just a point at the first bone, used for the distance.
        const bool isSkin = item.bones.count > 0;
        const Ball ball = isSkin ? Ball{stage.matrices[item.bones.first].position(), 0}
                                 : ballAround(*item.mesh, item.place);
        const bool isSeen = isSkin || item.copies.count || planes.see(ball);
        // Things outside the picture stay in the list if their shadow may fall into it.
        if (!isSeen && !item.castShadow) continue;
        int lamp = -1;
        for (size_t i = 0; i < stage.lamps.size() && lamp < 0; ++i)
            if (stage.lamps[i].lights & layers) lamp = static_cast<int>(i);
        // The value -1e9 marks such a thing; drawCall compares with exactly this number and leaves
        // it out of the picture.
        const float distance = isSeen ? dot(ball.centre - view.position, view.rotation.forward()) : -1e9f;
        calls.push_back({&item, &copyOf(*item.mesh), item.material ? item.material.get() : grey.get(), lamp, distance,
                         bonesOf(item, stage), copiesOf(item, stage)});
    }
    // Solid things go from near to far, so that hidden pixels fail the depth test early.
    // See-through ones go by their order and then from far to near, as blending needs. The sort is
    // stable and all sections of a skin have the same distance, so those in one queue keep the
    // stage's order and can be joined.
    std::ranges::stable_sort(calls, [](const Call& a, const Call& b) {
        const int queue = queueOf(*a.item, *a.material), other = queueOf(*b.item, *b.material);
        if (queue != other) return queue < other;
        if (!isSeeThrough(*a.item, *a.material)) return a.distance < b.distance;
        return a.item->order != b.item->order ? a.item->order < b.item->order : a.distance > b.distance;
    });
}

/// Several sections of one skin share their bones.
GLintptr GlesPainter::bonesOf(const DrawItem& item, const Stage& stage) {
    if (item.bones.count == 0 || item.mesh->bindPoses.empty()) return -1;
    // The mesh is part of the key, because the same bones give other rows with other bind poses.
    const auto [known, isNew] = knownBones.try_emplace({item.bones.first, item.mesh.get()});
    if (!isNew) return known->second;
    // The smallest of the three counts keeps the loop inside the matrices, the bind poses and the
    // array of rows.
    const size_t count = std::min<size_t>({item.bones.count, item.mesh->bindPoses.size(), mostBones});
    std::array<vec4, 3 * mostBones> rows;
    // The bind pose brings a vertex into the bone's own space, and the bone's matrix takes it from
    // there to where the bone is now.
    for (size_t i = 0; i < count; ++i)
        rowsOf(stage.matrices[item.bones.first + i] * item.mesh->bindPoses[i], &rows[3 * i]);
    return known->second = bones.add(rows.data(), sizeof(vec4) * 3 * count, alignment);
}

// An item without copies adds nothing; drawMesh does not use its offset then.
GLintptr GlesPainter::copiesOf(const DrawItem& item, const Stage& stage) {
    std::vector<vec4> rows(3 * item.copies.count);
    for (uint32_t i = 0; i < item.copies.count; ++i) rowsOf(stage.matrices[item.copies.first + i], &rows[3 * i]);
    return copies.add(rows.data(), rows.size() * sizeof(vec4), 16);
}

/// A box as seen from the lamp that holds all shadows in the picture, and not much more: what the camera sees up to the
/// shadows' distance, and of that only the part where something throws a shadow.
mat4 GlesPainter::fitShadow(const View& view, const Stage& stage, const Lamp& lamp) const {
    // With a lamp that shines almost straight up or down, the usual up direction would be nearly
    // parallel to the light and give no stable turn.
    const quat turn = quat::look(lamp.direction, std::abs(normalized(lamp.direction).y) > 0.99f ? vecForward : vecUp);
    const quat back = turn.inverse();
    // The boxes start inside out, so that the first point sets both ends.
    vec3 low{1e9f, 1e9f, 1e9f}, high = -low, casterLow = low, casterHigh = high;
    // The lowest two bits choose a corner of the picture, the third one its near or far end.
    for (int corner = 0; corner < 8; ++corner) {
        const Ray ray = view.ray({corner & 1 ? 1.0f : 0.0f, corner & 2 ? 1.0f : 0.0f});
        // A ray at a slant must go further to reach the same depth: at 60 degrees from the middle
        // this is 0.5, so a depth of 10 lies 20 along the ray.
        const float slant = std::max(dot(ray.direction, view.rotation.forward()), 0.1f);
        const vec3 seen = back * ray.at(corner & 4 ? std::min(view.far, stage.quality.shadowDistance) / slant : 0);
        low = min(low, seen), high = max(high, seen);
    }
    const auto include = [&](const Ball& ball) {
        const vec3 centre = back * ball.centre, reach = vecOne * ball.radius;
        casterLow = min(casterLow, centre - reach), casterHigh = max(casterHigh, centre + reach);
    };
    for (const Call& call : calls) {
        const DrawItem& item = *call.item;
        if (!item.castShadow || isSeeThrough(*call.item, *call.material)) continue;
        if (item.bones.count) include({stage.matrices[item.bones.first].position(), 1.5f});    // from its hip
        else if (item.copies.count == 0) include(ballAround(*item.mesh, item.place));
        for (uint32_t i = 0; i < item.copies.count; ++i)
            include(ballAround(*item.mesh, stage.matrices[item.copies.first + i]));
    }
    low = max(low, {casterLow.x, casterLow.y, casterLow.z}), high = min(high, {casterHigh.x, casterHigh.y, high.z});
    // Along the light the box must begin at the first caster, for one outside the picture can
    // still throw its shadow into it. The far end takes in both what is seen and what casts.
    low.z = casterLow.z, high.z = std::max(high.z, casterHigh.z);
    // Without casters the box is still inside out and ends here. Written as a negation, the test
    // also catches values that are not numbers.
    if (!(low.x < high.x && low.y < high.y && low.z < high.z)) return mat4::ortho(1, 1, -1, 1);    // no shadow in sight

    // Whole steps in size and place: shadows do not tremble while the camera glides.
    const auto whole = [](float size) { return std::ceil(size / 4 + 1) * 4; };
    // Rounds down to a whole shadow pixel: with a size of 16 and a map of 1024, a pixel is 1/64,
    // and 0.3 becomes 19/64.
    const auto inPixels = [&](float at, float size) {
        const float pixel = size / static_cast<float>(stage.quality.shadowMap);
        return std::floor(at / pixel) * pixel;
    };
    const float wide = whole(high.x - low.x), tall = whole(high.y - low.y);
    const vec3 centre{inPixels((low.x + high.x) / 2, wide), inPixels((low.y + high.y) / 2, tall), 0};
    // The centre has no depth of its own, so low.z and high.z can be used as measured, from the
    // world's origin along the light.
    return mat4::ortho(wide / 2, tall / 2, low.z, high.z) * mat4::place(turn * centre, turn).inverse();
}

void GlesPainter::drawShadows(const Quality& quality, const mat4& fromWorld) {
    const int size = std::clamp(quality.shadowMap, 16, 8192);
    // The storage of such a texture cannot change its size, so another size needs a new texture,
    // attached anew.
    if (size != shadowSize) {
        shadowSize = size;
        glDeleteTextures(1, &shadowMap);
        glGenTextures(1, &shadowMap);
        glBindTexture(GL_TEXTURE_2D, shadowMap);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size, size);
        // A depth texture of this format may be filtered linearly only while comparison is on.
        for (const auto& [name, value] :
             {std::pair(GL_TEXTURE_MIN_FILTER, GL_LINEAR), {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
              {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE}, {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
              {GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE}})
            glTexParameteri(GL_TEXTURE_2D, name, value);
        if (!shadowBuffer) glGenFramebuffers(1, &shadowBuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, shadowBuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, shadowBuffer);
    glViewport(0, 0, size, size);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDepthFunc(GL_LESS);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_BLEND);
    // Both sides throw shadows, so that open or one-sided meshes do too.
    glDisable(GL_CULL_FACE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 4);                                    // surfaces along the light do not shade themselves
    // Must come before the scissor is on, so that the edge pixels get the farthest depth as well.
    glClear(GL_DEPTH_BUFFER_BIT);
    // The edge pixels stay free: what lies beyond the map repeats them and is lit.
    glEnable(GL_SCISSOR_TEST);
    glScissor(1, 1, size - 2, size - 2);
    const Planes planes(fromWorld);
    const auto isCaster = [](const Call& call) { return call.item->castShadow && !isSeeThrough(*call.item, *call.material); };
    for (size_t i = 0; i < calls.size(); ++i) {
        const Call& call = calls[i];
        const DrawItem& item = *call.item;
        if (!isCaster(call)) continue;
        // Shadows have no materials: what a figure consists of is drawn at once.
        int sections = 1;
        // Unlike in the picture, materials may differ here, but each section has to be a caster
        // itself: a see-through one ends the run.
        const auto goesOn = [&](const Call& next) {
            return call.bones >= 0 && next.bones == call.bones && next.mesh == call.mesh && next.item->section == item.section + sections && isCaster(next);
        };
        // Moves the outer loop past the joined calls, while call still refers to the first of
        // them.
        for (; i + 1 < calls.size() && goesOn(calls[i + 1]); ++i) ++sections;
        if (item.bones.count || item.copies.count || planes.see(ballAround(*item.mesh, item.place)))
            drawCall(call, quality, true, sections);
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

/// Hair and the like are seen from both sides. A material says so with 0; 1 leaves the inner side, 2 the outer one.
static Cull cullOf(const Material& material, const ShaderPass& pass) {
    static const PropertyName property("_CullMode");
    const PropertyValue* const own = material.find(property);
    const vec4* const mode = own ? std::get_if<vec4>(own) : nullptr;
    // The limits lie halfway between the whole numbers. Without a number of its own, the material
    // leaves the choice to the pass.
    return !mode ? pass.cull : mode->x < 0.5f ? Cull::none : mode->x < 1.5f ? Cull::front : Cull::back;
}

void GlesPainter::drawCall(const Call& call, const Quality& quality, bool isShadow, int sections) {
    if (!isShadow && call.distance == -1e9f) return;             // only its shadow is in the picture
    const DrawItem& item = *call.item;
    const Material& material = *call.material;
    const Shader& shader = isShadow ? *caster : *material.shader();
    const Values values{item.overrides, &material, &globalProperties(), &shader.defaults};

    Variant variant;
    const int weights = std::min(quality.skinWeights, call.mesh->skinWeights);
    if (call.bones >= 0) {
        // There are variants for 1, 2 and 4 bones a vertex, so 3 takes the one for 4.
        variant.skinWeights = weights <= 1 ? 1 : weights == 2 ? 2 : 4;
        glBindBufferRange(GL_UNIFORM_BUFFER, bonesPlace, bones.buffer, call.bones, sizeof(vec4) * 3 * mostBones);
    }
    variant.instanced = item.copies.count > 0;
    // A shadow needs the shape alone, so it leaves before keywords, light and passes come into
    // play.
    if (isShadow) {
        const Program& program = programOf(shader, variant);
        program.use();
        program.setPlace(item.place);
        return drawMesh(call, sections);
    }

    variant.keywords = keywordsOf(shader, material, values);
    // The map belongs to one lamp, so only items lit by that lamp read it. The last test matters
    // when both numbers are -1: no lamp is not a lamp with a shadow.
    if (item.receiveShadow && call.lamp == shadowLamp && shadowLamp >= 0) variant.shadow = shadowKind;
    const GLintptr light = call.lamp < 0 ? lightOf.back() : lightOf[call.lamp];
    glBindBufferRange(GL_UNIFORM_BUFFER, lightPlace, lights.buffer, light, sizeof(LightBlock));
    // Finds the highest detail the shader allows, and only passes of exactly that detail are
    // drawn. With passes of 100, 300 and 600 and a limit of 400, it is 300.
    int detail = 0;
    for (const ShaderPass& pass : shader.passes)
        if (pass.detail <= shader.maxDetail) detail = std::max(detail, pass.detail);
    for (size_t i = 0; i < shader.passes.size(); ++i) {
        if (shader.passes[i].detail != detail) continue;
        variant.pass = static_cast<int>(i);
        const Program& program = programOf(shader, variant);
        program.use();
        program.setPlace(item.place);
        program.setValues(values);
        setPass(shader.passes[i], cullOf(material, shader.passes[i]), item);
        drawMesh(call, sections);
    }
}

void GlesPainter::drawMesh(const Call& call, int sections) {
    // A section number outside the mesh takes the nearest one there is. collect lets no mesh
    // without sections through.
    const size_t index = std::min<size_t>(std::max(call.item->section, 0), call.mesh->sections.size() - 1);
    MeshCopy::Section section = call.mesh->sections[index];
    // Adding up the counts relies on the sections lying one after the other in the index buffer.
    for (size_t i = index + 1; i < index + size_t(sections) && i < call.mesh->sections.size(); ++i) section.count += call.mesh->sections[i].count;
    glBindVertexArray(call.mesh->array);
    const auto times = static_cast<GLsizei>(call.item->copies.count);
    ++counted.calls;
    counted.triangles += section.count / 3 * std::max(times, 1);
    if (times == 0) return glDrawElements(GL_TRIANGLES, section.count, call.mesh->indexType, section.start);
    // An attribute remembers the buffer bound at the moment it is described, so this comes first.
    // It is described for each draw, as every item's copies start elsewhere.
    glBindBuffer(GL_ARRAY_BUFFER, copies.buffer);
    for (int row = 0; row < 3; ++row) {
        const auto* start = reinterpret_cast<const void*>(call.copies + row * sizeof(vec4));
        glEnableVertexAttribArray(atInstance + row);
        glVertexAttribPointer(atInstance + row, 4, GL_FLOAT, GL_FALSE, 3 * sizeof(vec4), start);
        // Moves on one step for each copy instead of each vertex.
        glVertexAttribDivisor(atInstance + row, 1);
    }
    glDrawElementsInstanced(GL_TRIANGLES, section.count, call.mesh->indexType, section.start, times);
}

// Sets all the state a pass depends on, including what it does not use, so nothing is left over
// from the pass before.
void GlesPainter::setPass(const ShaderPass& pass, Cull cull, const DrawItem& item) {
    const auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_DEPTH_TEST, pass.depthTest);
    // Equal depths pass, so a second pass can draw over the same surface.
    glDepthFunc(GL_LEQUAL);
    glDepthMask(pass.depthWrite);
    set(GL_CULL_FACE, cull != Cull::none);
    glCullFace(cull == Cull::front ? GL_FRONT : GL_BACK);
    set(GL_BLEND, pass.blend != Blend::none);
    switch (pass.blend) {
        case Blend::none: break;
        case Blend::alpha:
            // Alpha has its own factors so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 *
            // 0.5 = 0.75.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        // Adding and multiplying leave the target's alpha as it was.
        case Blend::add: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE); break;
        case Blend::multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE); break;
        case Blend::premultiplied: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    }
    // The lower bits count the masks around a pixel; the highest one says that a pass with `once` was here.
    constexpr GLuint depths = 0x0f, wasHere = 0x80;
    const bool isMask = item.maskStep != MaskStep::none;
    glColorMask(!isMask, !isMask, !isMask, !isMask);
    set(GL_STENCIL_TEST, isMask || item.maskDepth > 0 || pass.once);
    if (isMask) {
        const bool opens = item.maskStep == MaskStep::open;
        glStencilMask(depths);
        // A mask at depth 1 opens where the count is 1 and makes it 2; things inside it have depth
        // 2 and pass only there. Closing looks for 2 and goes back to 1. Four bits hold counts up
        // to 15.
        glStencilFunc(GL_EQUAL, item.maskDepth + (opens ? 0 : 1), depths);
        glStencilOp(GL_KEEP, GL_KEEP, opens ? GL_INCR : GL_DECR);
    } else {
        glStencilMask(pass.once ? wasHere : 0);
        // With `once`, the highest bit must still be 0. Drawing flips it, so further fragments on
        // that pixel fail. It stays set until the stencil is cleared, for other items with `once`
        // as well.
        glStencilFunc(GL_EQUAL, item.maskDepth, pass.once ? depths | wasHere : depths);
        glStencilOp(GL_KEEP, GL_KEEP, pass.once ? GL_INVERT : GL_KEEP);
    }
}

// No vertex has data, so the shader must make the three corners from the vertex's number.
void GlesPainter::fullScreen() {
    glBindVertexArray(nothing);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++counted.calls;
    ++counted.triangles;
}

void GlesPainter::drawSky(const Stage& stage) {
    const Shader& shader = *stage.sky->shader();
    const Values values{nullptr, stage.sky.get(), &globalProperties(), &shader.defaults};
    const Program& program = programOf(shader, {.keywords = keywordsOf(shader, *stage.sky, values)});
    // Without lamps, the first block is the dark one.
    glBindBufferRange(GL_UNIFORM_BUFFER, lightPlace, lights.buffer, lightOf.front(), sizeof(LightBlock));
    program.use();
    program.setValues(values);
    // The sky writes no depth, so it cannot hide what is drawn after it.
    setPass({.depthWrite = false}, Cull::none, {});
    fullScreen();
}

void GlesPainter::drawLines(const Stage& stage) {
    struct Point {
        vec3 at;
        Colour tint;
    };
    std::vector<Point> points;
    for (const Line& one : stage.lines)
        for (const vec3 at : {one.from, one.to}) points.push_back({at, one.colour});
    const Program& program = programOf(*line, {});
    program.use();
    // Without a depth test, the lines show through everything in front of them.
    setPass({.blend = Blend::alpha, .depthTest = false, .depthWrite = false}, Cull::back, {});
    glBindVertexArray(nothing);
    lines.add(points.data(), points.size() * sizeof(Point), 1);
    lines.send(GL_ARRAY_BUFFER);
    glEnableVertexAttribArray(atPosition);
    glEnableVertexAttribArray(atColour);
    const auto* tint = reinterpret_cast<const void*>(offsetof(Point, tint));
    glVertexAttribPointer(atPosition, 3, GL_FLOAT, GL_FALSE, sizeof(Point), nullptr);
    glVertexAttribPointer(atColour, 4, GL_FLOAT, GL_FALSE, sizeof(Point), tint);
    glDrawArrays(GL_LINES, 0, static_cast<GLsizei>(points.size()));
    // fullScreen uses the same vertex array and expects no lists in it.
    glDisableVertexAttribArray(atPosition);
    glDisableVertexAttribArray(atColour);
    ++counted.calls;
}

void GlesPainter::blit(const Asset<Texture>& from, Target* into, const Material* through, int pass) {
    // No source means the screen as it is so far; if there is no screen yet or no target to copy
    // into, nothing happens.
    if (!from) return into && screen ? blit(screen, into, through, pass) : void();
    if (!copier) copier = makeAsset<Material>("copy");
    const Material& material = through ? *through : *copier;
    const Shader& shader = *material.shader();
    Properties source;
    source.set("_MainTex", from);
    const Values values{&source, &material, &globalProperties(), &shader.defaults};
    const int last = static_cast<int>(shader.passes.size()) - 1;
    // A pass number outside the shader's range takes the nearest pass.
    const Variant variant{.pass = std::clamp(pass, 0, last), .keywords = keywordsOf(shader, material, values)};
    const Program& program = programOf(shader, variant);
    const TargetCopy& to = copyOf(into ? *into : screenFor({}));
    // A target with several samples must be completed before it is read as a texture. This comes
    // before the framebuffer is bound, as resolving may change what is bound.
    if (const auto* target = dynamic_cast<const Target*>(from.get())) copyOf(*target).resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, to.drawn);
    glViewport(0, 0, to.width, to.height);
    program.use();
    program.setValues(values);
    ShaderPass state = shader.passes[variant.pass];
    // A copy covers the whole target whatever depth is there, but keeps the blending of its pass.
    state.depthTest = state.depthWrite = false;
    setPass(state, Cull::none, {});
    fullScreen();
    if (into) to.resolve();
}

void GlesPainter::end() {
    // Makes a target even if no camera has drawn, so that read and present find one.
    copyOf(screenFor({})).resolve();
    glFlush();                                         // pictures that no window shows would wait for each other
}

Picture GlesPainter::read(const Target* from, Area part) {
    const TargetCopy& copy = copyOf(from ? *from : screenFor({}));
    // The start is moved inside the target, and the size is cut at its edge; a width or height of
    // 0 or less means all the rest. At x = 90 of 100, a width of 20 becomes 10.
    const int x = std::clamp(toInt(part.x), 0, copy.width - 1), y = std::clamp(toInt(part.y), 0, copy.height - 1);
    Picture picture{part.width > 0 ? std::min(toInt(part.width), copy.width - x) : copy.width - x,
                    part.height > 0 ? std::min(toInt(part.height), copy.height - y) : copy.height - y, {}};
    // Starting with size_t keeps the product from overflowing an int.
    picture.pixels.resize(size_t{4} * picture.width * picture.height);
    // Pixels cannot be read from a buffer with several samples, so the resolved one is taken; it
    // is up to date only after resolve.
    glBindFramebuffer(GL_FRAMEBUFFER, copy.smooth ? copy.smooth : copy.drawn);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(x, y, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    return picture;
}

void GlesPainter::present(int windowWidth, int windowHeight) {
    const TargetCopy& copy = copyOf(screenFor({}));
    // Comes after end, which completes the picture. The resolved buffer is needed because one with
    // several samples cannot be stretched to another size.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.smooth ? copy.smooth : copy.drawn);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, copy.width, copy.height, 0, 0, windowWidth, windowHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

}  // namespace engine::gles
