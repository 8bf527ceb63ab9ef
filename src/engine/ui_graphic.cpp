/*
 * Turns pictures, sprites and effects into triangles, gathers a sheet's graphics into few draw
 * calls, and finds the graphic under a finger. A graphic keeps its shape until something marks it;
 * modifiers then change the filled shape in turn. For drawing, a sheet's tree is walked parent
 * first, each shape is moved into the sheet's space and put in a batch, and each batch becomes one
 * mesh section with one draw item. The search for touches walks the same tree backwards, so that
 * what is drawn last is found first. Both walks must agree on masks, nested sheets and parked
 * graphics.
 */
#include "engine/ui_graphic.h"

#include <numeric>

#include "engine/device.h"
#include "engine/template.h"

namespace engine {
namespace {

// Drawing and touching use the same limit, so a graphic parked beyond it is neither drawn nor hit.
// Its children are still measured for themselves.
constexpr float farAway = 1000;                        // units off its sheet: there the game parks what it hides

}  // namespace

// ---- shapes ----

void FlatMesh::quad(const std::array<Vertex, 4>& around) {
    // The four must go around the edge, since the two triangles share the diagonal from the first
    // to the third. The start is read before inserting: in a mesh with 4 vertices the new corners
    // are 4, 5, 6 and 6, 7, 4.
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), around.begin(), around.end());
    corners.insert(corners.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}
// Gives shared vertices once for each use, so a quad of 4 vertices comes out as 6.
std::vector<Vertex> FlatMesh::triangles() const {
    std::vector<Vertex> all;
    all.reserve(corners.size());
    for (const uint32_t corner : corners) all.push_back(vertices[corner]);
    return all;
}
void FlatMesh::setTriangles(std::span<const Vertex> all) {
    vertices.assign(all.begin(), all.end());
    // An incomplete last triangle gets no corners: 8 vertices give 6 corners, and the last two
    // vertices stay unused.
    corners.resize(all.size() / 3 * 3);
    std::iota(corners.begin(), corners.end(), 0u);
}

// ---- graphics ----

const Asset<Material>& uiMaterial() {
    // Made at the first call and then shared. Batches compare materials, so graphics without one
    // of their own can join each other.
    static const Asset<Material> material = makeAsset<Material>("ui");
    return material;
}

const Asset<Material>& Graphic::drawnMaterial() const { return material ? material : uiMaterial(); }
void Graphic::markShape() { isMarked = true; }

// The reference is to the kept shape, so the next rebuild changes what a caller still holds.
const FlatMesh& Graphic::shape() {
    if (!isMarked && !isOutdated()) return built;
    // Cleared before filling, so that a mark set while filling or modifying is kept and leads to
    // another build next time.
    isMarked = false;
    built.clear();
    guarded(node.get(), [&] { fill(built); });
    // Modifiers run in the order of the components, each on the result of the one before: a shadow
    // after an outline also copies the outline. The size is read anew each round because a
    // modifier may add or remove components.
    for (size_t i = 0; i < node->components().size(); ++i)
        if (auto* modifier = dynamic_cast<Modifier*>(node->components()[i].get()); modifier && modifier->active())
            guarded(node.get(), [&] { modifier->modify(built); });
    // A modifier may leave fewer vertices than the corners expect. When the batch adds its offset,
    // such a corner would reach into the vertices of another graphic.
    std::erase_if(built.corners, [&](uint32_t corner) { return corner >= built.vertices.size(); });
    return built;
}

void Graphic::fadeAlpha(float to, float seconds, bool scaled) { fadeColour(tint.withAlpha(to), seconds, scaled); }
// Only the tint changes, which is multiplied in when the sheet is flattened, so a fade never
// rebuilds the shape.
void Graphic::fadeColour(Colour to, float seconds, bool scaled, bool withAlpha) {
    if (!withAlpha) to.a = tint.a;
    // Two running fades would both write the tint. The new one starts from the colour that the old
    // one had reached.
    tween::kill(fading);
    // A graphic that is not active takes the colour at once, as with a time of 0.
    if (seconds <= 0 || !active()) return void(tint = to);
    // The tween holds a handle and asks it at each step, since the graphic may be gone before the
    // fade ends.
    Tween fade = tween::value(0, 1, seconds, [self = Handle<Graphic>(this), from = tint, to](float share) {
        if (self) self->tint = lerp(from, to, share);
    }, node);
    fading = scaled ? fade : fade.unscaled();
}

// ---- pictures ----

Area Sprite::part() const {
    // An area without width stands for the whole texture.
    if (area.width > 0 || !texture) return area;
    return {0, 0, static_cast<float>(texture->width()), static_cast<float>(texture->height())};
}
// In shares of the texture: an area from 64 with width 32 in a texture 128 wide gives 0.25 from
// 0.5. Without a texture or width it is the default Area, the same that a picture without a sprite
// uses.
Area Sprite::uv() const {
    if (!texture || area.width <= 0) return {};
    const auto wide = static_cast<float>(texture->width()), high = static_cast<float>(texture->height());
    return {area.x / wide, area.y / high, area.width / wide, area.height / high};
}

std::shared_ptr<Sprite> AssetKind<Sprite>::read(std::span<const uint8_t> bytes, const std::string& path) {
    const auto sprite = std::make_shared<Sprite>();
    const std::string_view whole = path;
    const std::string bare(whole.substr(0, whole.rfind('.')));
    // A record names its texture itself; for other files the texture is loaded by the path without
    // its ending.
    if (path.ends_with(".sprite")) *sprite = readRecord<Sprite>(bytes, path);
    else sprite->texture = load<Texture>(bare);
    // For "ui/icons/star.png" this gives "star". Without a slash, rfind gives npos, and adding 1
    // wraps to 0, so the whole name is kept.
    if (sprite->name.empty()) sprite->name = bare.substr(bare.rfind('/') + 1);
    // Repeating would blend the opposite edge into the border of the picture. It is set on the
    // texture itself, so other users of the same texture get it too.
    if (sprite->texture) sprite->texture->wrap = Wrap::clamp;
    return sprite;
}
std::shared_ptr<Sprite> AssetKind<Sprite>::standIn() { return std::make_shared<Sprite>(); }

namespace {

constexpr float unitsPerPixel = 100;                   // windows are drawn with 100 units where the world has one

// In window units: 64 pixels at 50 pixels per unit are 128 units wide.
vec2 sizeOf(const Sprite& sprite) { return vec2{sprite.part().width, sprite.part().height} * (unitsPerPixel / sprite.pixelsPerUnit); }

/// A part of a rectangle with the same part of its texture, both in shares.
void addPart(FlatMesh& mesh, const Area& place, const Area& uv, vec2 low, vec2 high, Colour colour) {
    // Place and texture are cut by the same shares, so a half-filled picture shows half of its
    // image instead of squeezing all of it.
    const auto corner = [&](float x, float y) {
        return Vertex{.position = {place.x + place.width * x, place.y + place.height * y, 0}, .colour = colour,
                      .uv = {vec2{uv.x + uv.width * x, uv.y + uv.height * y}}};
    };
    mesh.quad({corner(low.x, low.y), corner(low.x, high.y), corner(high.x, high.y), corner(high.x, low.y)});
}

/// Clockwise from the top, as a fan around the middle.
void addFan(FlatMesh& mesh, const Area& place, const Area& uv, float share, Colour colour) {
    const auto add = [&](vec2 at) {
        mesh.vertices.push_back({.position = {place.x + place.width * at.x, place.y + place.height * at.y, 0}, .colour = colour,
                                 .uv = {vec2{uv.x + uv.width * at.x, uv.y + uv.height * at.y}}});
    };
    /// On the edge of a square, where a ray at this angle leaves it.
    const auto edge = [](float turn) {
        // Sine for x and cosine for y make turn 0 point up and growing turns go clockwise.
        const float x = std::sin(turn * 360 * radians), y = std::cos(turn * 360 * radians);
        // Dividing by the longer side stretches the ray to the edge. At turn 0.125 both are about
        // 0.707, which gives 0.5 each and so the corner (1, 1); turn 0 gives (0.5, 1).
        return vec2{0.5f, 0.5f} + vec2{x, y} / (2 * std::max(std::abs(x), std::abs(y)));
    };
    const auto first = static_cast<uint32_t>(mesh.vertices.size());
    add({0.5f, 0.5f});
    add(edge(0));
    uint32_t last = first + 1;
    // The square's corners lie at these turns, and the last entry closes the circle at the top. A
    // share of 0.3 adds the corner at 0.125, then the edge at 0.3, and stops with two triangles.
    // Skipping a corner would cut it off.
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        add(edge(std::min(corner, share)));
        mesh.triangle(first, last, last + 1);
        ++last;
        if (corner >= share) break;
    }
}

/// Nine parts: the corners keep their size, the edges stretch along, the middle both ways.
void addSliced(FlatMesh& mesh, const Area& area, const Sprite& sprite, Colour colour) {
    const Area part = sprite.part(), uv = sprite.uv();
    const float unit = unitsPerPixel / sprite.pixelsPerUnit;
    vec4 border = sprite.border * unit;
    const float wide = border.x + border.z, high = border.y + border.w;
    // Borders that do not fit shrink together, or they would cross. With 30 on both sides and an
    // area 40 wide, each becomes 20 and the middle column has no width left, so it is skipped
    // below.
    if (wide > area.width && wide > 0) border.x *= area.width / wide, border.z *= area.width / wide;
    if (high > area.height && high > 0) border.y *= area.height / high, border.w *= area.height / high;
    const std::array<float, 4> x{0, border.x, area.width - border.z, area.width}, y{0, border.y, area.height - border.w, area.height};
    // The texture is cut at the unshrunk borders, in pixels, so a shrunk corner still shows its
    // whole image.
    const std::array<float, 4> u{0, sprite.border.x, part.width - sprite.border.z, part.width},
        v{0, sprite.border.y, part.height - sprite.border.w, part.height};
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            const Area place{area.x + x[column], area.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (place.width <= 0 || place.height <= 0) continue;
            // From pixels to shares of the sprite, then into its place in the texture. It divides
            // by the size of the part, so that must not be 0.
            const Area from{uv.x + uv.width * u[column] / part.width, uv.y + uv.height * v[row] / part.height,
                            uv.width * (u[column + 1] - u[column]) / part.width, uv.height * (v[row + 1] - v[row]) / part.height};
            addPart(mesh, place, from, {0, 0}, {1, 1}, colour);
        }
}

}  // namespace

std::optional<vec2> SpritePicture::wanted(float) const {
    return sprite() ? std::optional(sizeOf(*sprite())) : std::nullopt;
}

void SpritePicture::fill(FlatMesh& mesh) {
    Area area = node->box()->rect();
    const Asset<Sprite>& shown = sprite;
    if (keepAspect && shown && area.width > 0 && area.height > 0) {
        const vec2 size = sizeOf(*shown), pivot = node->box()->pivot;
        // The smaller scale fits both ways, and the result is laid around the pivot at the origin.
        // A sprite of 50 by 50 in an area of 200 by 100 is scaled by 2; with the pivot in the
        // middle it starts at (-50, -50).
        const float fits = std::min(area.width / size.x, area.height / size.y);
        area = {-pivot.x * size.x * fits, -pivot.y * size.y * fits, size.x * fits, size.y * fits};
    }
    const Area uv = shown ? shown->uv() : Area{};
    const float share = clamp01(filled);
    if (kind == PictureKind::sliced && shown && shown->part().width > 0) return addSliced(mesh, area, *shown, colour);
    if (kind != PictureKind::filled || share == 1) return addPart(mesh, area, uv, {0, 0}, {1, 1}, colour);
    // An empty shape is passed over when drawing. The fan also relies on this, as it would add a
    // triangle without area.
    if (share == 0) return;
    switch (fillFrom) {
        case FillFrom::left: return addPart(mesh, area, uv, {0, 0}, {share, 1}, colour);
        case FillFrom::right: return addPart(mesh, area, uv, {1 - share, 0}, {1, 1}, colour);
        case FillFrom::bottom: return addPart(mesh, area, uv, {0, 0}, {1, share}, colour);
        case FillFrom::top: return addPart(mesh, area, uv, {0, 1 - share}, {1, 1}, colour);
        case FillFrom::around: return addFan(mesh, area, uv, share, colour);
    }
}

void TexturePicture::fill(FlatMesh& mesh) { addPart(mesh, node->box()->rect(), part, {0, 0}, {1, 1}, colour); }

// ---- sprites in the world ----

void copyMesh(const FlatMesh& from, Mesh& into, float scale) {
    // Whatever the mesh held is dropped. Each vertex adds one entry to every array, so that one
    // corner index fits them all.
    into = Mesh();
    for (const Vertex& vertex : from.vertices) {
        into.vertices.push_back(vertex.position * scale);
        into.colours.push_back(vertex.colour);
        into.uv[0].push_back(vertex.uv[0]);
        into.uv[1].push_back(vertex.uv[1]);
    }
    into.sections = {from.corners};
}

void ShownSprite::show(Stage& stage) {
    const Asset<Sprite>& shown = sprite;
    if (!shown || !shown->texture) return;
    // Built only while there is no mesh, so a change of sprite, size, colour or flip shows once
    // the mesh has been let go.
    if (!mesh) {
        // Worked out in window units, because the borders in addSliced are in them, and scaled
        // back by copyMesh: a sliced size of 2 becomes 200 here and 2 again in the mesh.
        const vec2 size = slicedSize() == vec2{} ? sizeOf(*shown) : slicedSize() * unitsPerPixel, pivot = shown->pivot;
        const Area area{-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
        FlatMesh flat;
        if (slicedSize() == vec2{}) addPart(flat, area, shown->uv(), {0, 0}, {1, 1}, colour);
        else addSliced(flat, area, *shown, colour);
        // The pivot is at the origin, so a flip mirrors around it.
        for (Vertex& vertex : flat.vertices) vertex.position = vertex.position * vec3{flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f, 1};
        mesh = makeAsset<Mesh>();
        copyMesh(flat, *mesh, 1 / unitsPerPixel);
    }
    if (materials.empty()) materials = {makeAsset<Material>("sprite")};
    overrides.set("_MainTex", shown->texture);
    DrawItem item;
    item.place = node->matrix();
    put(stage, mesh, item);
}

// ---- effects ----

namespace {

/// The shape's copies under it, each moved and in one colour.
void addUnder(FlatMesh& mesh, std::span<const vec2> steps, Colour colour) {
    // Later corners are drawn over earlier ones, so the original has to be taken out and put back
    // last, after its copies.
    const FlatMesh over = std::move(mesh);
    mesh.clear();
    const auto add = [&](vec2 step, bool isCopy) {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (Vertex vertex : over.vertices) {
            vertex.position += vec3{step.x, step.y, 0};
            // Alphas multiply, so faint parts of the shape get equally faint copies: 0.5 and 0.5
            // give 0.25.
            if (isCopy) vertex.colour = colour.withAlpha(colour.a * vertex.colour.a);
            mesh.vertices.push_back(vertex);
        }
        for (const uint32_t corner : over.corners) mesh.corners.push_back(first + corner);
    };
    for (const vec2 step : steps) add(step, true);
    add({}, false);
}

}  // namespace

void OutlineEffect::modify(FlatMesh& mesh) {
    const vec2 d = distance;
    // Four copies, one towards each diagonal. With the original, a quad grows from 4 to 20
    // vertices.
    addUnder(mesh, std::array{d, vec2{d.x, -d.y}, vec2{-d.x, d.y}, -d}, colour);
}
void ShadowEffect::modify(FlatMesh& mesh) { addUnder(mesh, std::array{distance()}, colour); }

// ---- drawing ----

namespace {

struct Rect {
    // Starts inside out, so that the first point sets both ends. Without any point it meets
    // nothing.
    vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    void include(vec2 p) { low = {std::min(low.x, p.x), std::min(low.y, p.y)}, high = {std::max(high.x, p.x), std::max(high.y, p.y)}; }
    // Rectangles that only share an edge do not meet, so neighbouring tiles do not keep others
    // from joining a batch.
    bool meets(const Rect& b) const { return low.x < b.high.x && b.low.x < high.x && low.y < b.high.y && b.low.y < high.y; }
};

/// What shares a draw call.
struct Batch {
    Asset<Material> material;
    Asset<Texture> texture;
    int mask = 0, depth = 0;                           // inside which mask, and how deep
    MaskStep step = MaskStep::none;
    std::vector<uint32_t> corners;
    // One rectangle each instead of one around all, or two graphics far apart would also block the
    // space between them.
    std::vector<Rect> covered;                         // by each graphic in it
};

/// One sheet's tree, flattened. A graphic may join an earlier draw call as long as nothing between them lies under it.
class Flattening {
  public:
    // The whole walk happens here; afterwards the batches and the mesh are complete.
    Flattening(const Sheet& sheet, Mesh& mesh) : mesh(mesh), fromWorld(sheet.node->matrix().inverse()), root(sheet.node.get()) {
        walk(*sheet.node, 0, 0);
    }
    std::vector<Batch> batches;

  private:
    void walk(Node& node, int mask, int depth) {
        if (!node.activeInTree()) return;
        const Mask* clips = nullptr;
        Graphic* clipped = nullptr;
        for (size_t i = 0; i < node.components().size(); ++i) {
            Component* part = node.components()[i].get();
            if (!part->active()) continue;
            if (auto* graphic = dynamic_cast<Graphic*>(part)) clipped = graphic;
            else if (auto* found = dynamic_cast<Mask*>(part)) clips = found;
            else if (dynamic_cast<Sheet*>(part) && &node != root) return;      // draws itself
        }
        // A mask needs a graphic for its shape. At depth 8 a further mask is not opened, and its
        // children stay in the one around it.
        const bool isMask = clips && clipped && depth < 8;
        if (clipped && (!clips || clips->showGraphic)) add(*clipped, mask, depth, MaskStep::none);
        // Each mask gets its own number, 0 being none, so the contents of two masks at the same
        // depth never share a batch.
        const int inner = isMask ? ++lastMask : mask;
        // Opening and closing draw the same shape at the outer depth, with the children between
        // them one deeper.
        if (isMask) add(*clipped, inner, depth, MaskStep::open);
        for (int i = 0; i < node.childCount(); ++i) walk(*node.child(i), inner, depth + isMask);
        if (isMask) add(*clipped, inner, depth, MaskStep::close);
    }

    void add(Graphic& graphic, int mask, int depth, MaskStep step) {
        const FlatMesh& shape = graphic.shape();
        // A mask whose graphic is fully transparent still clips, so only ordinary graphics are
        // skipped for their tint.
        if (shape.corners.empty() || (graphic.tint.a <= 0 && step == MaskStep::none)) return;
        if (graphic.unmasked && step == MaskStep::none) mask = depth = 0;
        // Relative to the sheet, whose own matrix goes into the draw item. Moving a whole sheet
        // therefore leaves its mesh as it was.
        const mat4 place = fromWorld * graphic.node->matrix();
        if (std::abs(place.position().z) > farAway) return;
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        Rect covered;
        for (const Vertex& vertex : shape.vertices) {
            const vec3 point = place.point(vertex.position);
            covered.include(point.xy());
            mesh.vertices.push_back(point);
            // Masks are written in white, so that neither tint nor vertex colour changes what they
            // cut out.
            mesh.colours.push_back(step == MaskStep::none ? vertex.colour * graphic.tint : Colour::white());
            mesh.uv[0].push_back(vertex.uv[0]);
            mesh.uv[1].push_back(vertex.uv[1]);
        }
        // The reference lasts only until another batch is added, as the vector may then move.
        Batch& batch = batchFor(graphic, covered, mask, depth, step);
        for (const uint32_t corner : shape.corners) batch.corners.push_back(first + corner);
        batch.covered.push_back(covered);
    }

    Batch& batchFor(Graphic& graphic, const Rect& covered, int mask, int depth, MaskStep step) {
        const Asset<Material>& material = graphic.drawnMaterial();
        const Asset<Texture> texture = graphic.mainTexture();
        // Searches from the newest batch back. With text, a picture and text again, the second
        // text joins the first if it lies clear of the picture; otherwise it needs its own batch,
        // or the picture would cover it. Mask steps never join, since their place in the order
        // matters.
        if (step == MaskStep::none)
            for (auto batch = batches.rbegin(); batch != batches.rend(); ++batch) {
                // Tested before the overlap, because within a batch later corners lie on top
                // anyway. The depth needs no test: it is the same for all contents of one mask.
                if (batch->step == step && batch->mask == mask && batch->material == material && batch->texture == texture) return *batch;
                if (std::ranges::any_of(batch->covered, [&](const Rect& one) { return one.meets(covered); })) break;
                if (batch->step == MaskStep::open && batch->mask == mask) break;       // before it there is no mask yet
            }
        return batches.emplace_back(Batch{material, texture, mask, depth, step, {}, {}});
    }

    Mesh& mesh;
    const mat4 fromWorld;
    const Node* const root;
    int lastMask = 0;
};

}  // namespace

/// A window at rest sends nothing to the card.
struct SheetDrawing {
    Asset<Mesh> mesh = makeAsset<Mesh>();
    // A deque, because adding to its end leaves the addresses of earlier entries as they are.
    std::deque<Properties> overrides;                  // the draw items point into it
};

namespace {

void show(Sheet& sheet, Stage& stage) {
    if (!sheet.drawing) sheet.drawing = std::make_shared<SheetDrawing>();
    SheetDrawing& drawn = *sheet.drawing;
    Mesh now;
    // Section and batch share an index, so sections that a new mesh may begin with have to go.
    now.sections.clear();
    Flattening flat(sheet, now);
    for (Batch& batch : flat.batches) now.sections.push_back(std::move(batch.corners));
    Mesh& mesh = *drawn.mesh;
    // Compared by content, since the flattening is done anew each time; only a difference is
    // marked as changed.
    if (now.vertices != mesh.vertices || now.colours != mesh.colours || now.uv != mesh.uv || now.sections != mesh.sections) {
        mesh.vertices = std::move(now.vertices), mesh.colours = std::move(now.colours);
        mesh.uv = std::move(now.uv), mesh.sections = std::move(now.sections);
        mesh.changed();
    }
    // Items from an earlier pass over this sheet point to nothing from here on. showSheets removes
    // those of its previous try first.
    drawn.overrides.clear();
    for (size_t i = 0; i < flat.batches.size(); ++i) {
        const Batch& batch = flat.batches[i];
        // The order is the item's place on the stage, which keeps the batches in the order of the
        // walk.
        DrawItem item{.mesh = drawn.mesh, .section = static_cast<int>(i), .material = batch.material, .place = sheet.node->matrix(),
                      .layer = sheet.node->layer, .order = static_cast<int>(stage.items.size()), .castShadow = false,
                      .receiveShadow = false, .maskStep = batch.step, .maskDepth = batch.depth, .onlyFor = sheet.usedCamera().id(), .inWindow = true};
        if (batch.texture || batch.step != MaskStep::none) {
            Properties& own = drawn.overrides.emplace_back();
            if (batch.texture) own.set("_MainTex", batch.texture);
            if (batch.step != MaskStep::none) own.set("_Cut", 0.5f);       // a mask has no half-way: its edge lies in the middle
            item.overrides = &own;
        }
        stage.items.push_back(std::move(item));
    }
}

}  // namespace

void showSheets(Stage& stage, SheetMode mode) {
    // Items already on the stage stay; each try drops only what the one before added.
    const size_t before = stage.items.size();
    for (int tries = 0; tries < 3; ++tries) {          // again, if new letters moved others that are drawn already
        stage.items.resize(before);
        const int moves = letterMoves;
        for (const Handle<Sheet>& sheet : sheets())
            if ((sheet->usedCamera() ? SheetMode::camera : SheetMode::overlay) == mode) show(*sheet, stage);
        // When no letters moved during the pass, all sheets agree with each other. The third try
        // stands either way.
        if (letterMoves == moves) break;
    }
}

// ---- touches ----

namespace {

Graphic* topmost(Node& node, const Node& root, vec2 screen, const Camera* camera) {
    if (!node.activeInTree()) return nullptr;
    const Box* const box = node.box();
    Graphic* own = nullptr;
    bool clips = false;
    for (const auto& part : node.components()) {
        if (!part->active()) continue;
        if (auto* graphic = dynamic_cast<Graphic*>(part.get())) own = graphic;
        else if (dynamic_cast<Mask*>(part.get())) clips = true;
        else if (dynamic_cast<Sheet*>(part.get()) && &node != &root) return nullptr;
    }
    // Empty when the node has no active graphic or box, or when the point cannot be brought into
    // the box; then the node itself is not hit.
    const std::optional<vec2> local = own && box ? toLocal(*box, screen, camera) : std::nullopt;
    const bool isHit = local && own->hit(*local);
    // Outside a mask's shape its children are cut away, so they are not searched either.
    if (clips && own && !isHit) return nullptr;
    // Last child first and the node itself after them, the reverse of drawing.
    for (int i = node.childCount() - 1; i >= 0; --i)
        if (Graphic* found = topmost(*node.child(i), root, screen, camera)) return found;
    const bool isNear = std::abs(root.toLocal(node.position()).z) <= farAway;
    return isHit && own->takesTouches && isNear ? own : nullptr;
}

}  // namespace

Touched graphicAt(vec2 screen) {
    std::vector<Handle<Sheet>> all = sheets();
    // Sorted from back to front: first sheets with a camera, by its order and then their own, then
    // those without. Equal ones keep their order, and the loop below asks the last one first.
    const auto depth = [](const Handle<Sheet>& sheet) {            // what a camera shows lies behind all overlay sheets
        const Handle<Camera> camera = sheet->usedCamera();
        return std::tuple(!camera, camera ? camera->lens.order : 0, sheet->order);
    };
    std::ranges::stable_sort(all, {}, depth);
    for (auto sheet = all.rbegin(); sheet != all.rend(); ++sheet) {
        const Handle<Camera> camera = (*sheet)->usedCamera();
        // A sheet whose camera is off takes no touches but does not stop the search behind it.
        if (camera && !camera->active()) continue;
        if (Graphic* found = topmost(*(*sheet)->node, *(*sheet)->node, screen, camera.get())) return {found, camera};
    }
    return {};
}

}  // namespace engine
