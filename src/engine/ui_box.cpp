/*
 * Lays boxes out on demand and turns screen points into points of a box. Writes queue boxes in
 * `marked` and arm `settleLayout`; the next read of a size calls it, and Layout works down from
 * the outermost affected box, letting the box's parts fit its size and place its children. Sheets
 * join in as boxes that take size and place from the screen or a camera, which fitSheets()
 * compares and marks where they differ. Groups hand rectangles to their children through put().
 */
#include "engine/ui_box.h"

#include "engine/device.h"

namespace engine {
namespace {

// An entry can outlast its need: a box that was settled along with another, or is gone, stays
// listed until settle() skips it.
std::vector<Handle<Box>> marked;                       // in the order in which they were marked
std::vector<Handle<Sheet>> allSheets;
// Counts nested pauses; above zero, marking a box leaves `settleLayout` unset.
int pauses = 0;

vec2 sizeOf(const Area& area) { return {area.width, area.height}; }
// Relative to the pivot: a size of 100 by 50 with its pivot in the middle starts at -50, -25.
Area areaOf(vec2 size, vec2 pivot) { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
vec2 cornerOf(const Area& area) { return {area.x, area.y}; }

template <class Visit> void eachPart(const Box& box, Visit&& visit) {
    for (const auto& part : box.node->components())
        if (auto* one = dynamic_cast<BoxPart*>(part.get()); one && one->on()) visit(*one);
}

/// The children that a group places.
std::vector<Box*> grouped(const Box& box) {
    // Inactive children and those without a box are left out, so they take up neither cell nor
    // gap.
    std::vector<Box*> children;
    for (int i = 0; i < box.node->childCount(); ++i)
        if (const Handle<Node> child = box.node->child(i); child->active() && child->box()) children.push_back(child->box());
    return children;
}

}  // namespace

/// Settles marked boxes. What is as large as its content, or placed by a group, is settled from the outermost such box on.
struct Layout {
    // Goes by index and copies the handle, as parts called on the way may mark more boxes and make
    // `marked` grow. The inner loop repeats because the start may lie far above, and resolving it
    // stops at unchanged boxes before it gets down here.
    static void settle() {
        const LayoutPause pause;                       // reading is free from here on
        for (size_t i = 0; i < marked.size(); ++i) {
            const Handle<Box> box = marked[i];
            while (box && box->isMarked && box->node) {
                Box& start = startFor(*box);
                resolve(start, areaAbove(start));
            }
        }
        // Must happen while `pause` still lives: its end would otherwise arm `settleLayout` again
        // for boxes that are done.
        marked.clear();
    }

    static Box* above(const Box& box) {
        const Handle<Node> parent = box.node->parent();
        return parent ? parent->box() : nullptr;
    }
    // Uses the size last laid out. Without a box above, the parent is an empty area at the origin,
    // so size and place come from `extra` and `offset` alone.
    static Area areaAbove(const Box& box) {
        const Box* parent = above(box);
        return parent ? areaOf(parent->own, parent->pivot) : Area{0, 0, 0, 0};
    }
    static bool followsContent(const Box& box) {
        bool follows = false;
        eachPart(box, [&](const BoxPart& part) { follows |= part.followsContent(); });
        return follows;
    }
    // Finds the topmost marked box, then climbs on while the parent depends on its content. A
    // changed text in a box within a list thus starts at the list, whose other entries may have to
    // move too.
    static Box& startFor(Box& box) {
        Box* start = &box;
        for (Box* one = &box; one; one = above(*one))
            if (one->isMarked) start = one;
        for (Box* parent = above(*start); parent && followsContent(*parent); parent = above(*parent)) {
            parent->isMarked = true;
            start = parent;
        }
        return *start;
    }

    // The mark goes first, so that a part which marks the box again during the pass gets it queued
    // once more instead of being overlooked.
    static void resolve(Box& box, const Area& parent) {
        box.isMarked = false;
        box.parent = parent;
        Node& node = *box.node;
        // A group needs its children's sizes before its own, so marked ones are resolved early,
        // against the box's old area. Their places are put right by placeChildren() and the last
        // loop.
        bool places = false;
        eachPart(box, [&](const BoxPart& part) { places |= part.placesChildren(); });
        if (places)
            for (Box* child : grouped(box))
                if (child->isMarked) resolve(*child, areaOf(box.own, box.pivot));

        // With anchors 0 and 1 in a parent 400 wide, the span is 400; an `extra` of -40 makes the
        // box 360 wide.
        const vec2 span = (box.anchorHigh() - box.anchorLow()) * sizeOf(parent);
        vec2 size = span + box.extra();
        // In the order of the components, each part gets the size that the one before it returned.
        eachPart(box, [&](BoxPart& part) { size = part.fit(box, size); });
        const bool isResized = size != std::exchange(box.own, size);
        // Kept in the box because follow() subtracts it from a node's position to get the offset
        // back.
        box.anchor = cornerOf(parent) + box.anchorLow() * sizeOf(parent) + span * box.pivot();
        const vec2 place = box.anchor + box.offset();
        if (node.place.xy() != place) {
            node.place.x = place.x, node.place.y = place.y;
            node.moved();
        }

        const Area area = areaOf(size, box.pivot);
        // Parts hear of the new size before they place children. `seen` also catches a moved
        // pivot, which leaves the size as it was.
        eachPart(box, [&](BoxPart& part) {
            if (isResized || box.seen != area) part.sized();
            if (places) part.placeChildren(box, size);
        });
        box.seen = area;
        // Unmarked children that were laid out against this same area are skipped with all below
        // them, which keeps small changes cheap. Children just given a place by put() are marked
        // and so come through here.
        for (int i = 0; i < node.childCount(); ++i)
            if (Box* child = node.child(i)->box(); child && (child->isMarked || child->parent != area)) resolve(*child, area);
    }
};

// ---- boxes ----

Box::Box() { mark(); }

// A box is queued once until it is resolved. During a pause nothing is armed; the end of the
// outermost pause does that.
void Box::mark() {
    if (isMarked) return;
    isMarked = true;
    marked.push_back(this);
    if (pauses == 0) settleLayout = Layout::settle;
}

LayoutPause::LayoutPause() { ++pauses, settleLayout = nullptr; }
LayoutPause::~LayoutPause() { if (--pauses == 0 && !marked.empty()) settleLayout = Layout::settle; }

// During a pause nothing is settled, and this is the size from the last layout.
vec2 Box::size() const {
    if (settleLayout) settleLayout();
    return own;
}
Area Box::rect() const { return areaOf(size(), pivot); }
// The left and lower edges belong to the box, the right and upper ones don't, so adjoining boxes
// share no point.
bool Box::contains(vec2 local) const {
    const Area area = rect();
    return local.x >= area.x && local.y >= area.y && local.x < area.x + area.width && local.y < area.y + area.height;
}

// Needs the settled size: if an `extra` of -40 gives 360, asking for 400 makes it 0. Parts that
// fit the box can still overrule this.
void Box::setSize(vec2 wanted) {
    const vec2 now = size();
    extra = extra() + wanted - now;
}

std::array<vec3, 4> Box::corners() const {
    // Comes before the matrix is read, since settling may move the node.
    const Area a = rect();
    const mat4& place = node->matrix();
    return {place.point({a.x, a.y, 0}), place.point({a.x, a.y + a.height, 0}), place.point({a.x + a.width, a.y + a.height, 0}),
            place.point({a.x + a.width, a.y, 0})};
}

// The offset is worked out with the present pivot. Margins 20, 20, 20, 80 around a middle pivot
// give an `extra` of -40, -100 and an offset of 0, -30.
void Box::fill(vec4 margin) {
    anchorLow = {0, 0}, anchorHigh = {1, 1};
    extra = {-margin.x - margin.z, -margin.y - margin.w};
    offset = vec2{margin.x, margin.y} * (vec2{1, 1} - pivot()) - vec2{margin.z, margin.w} * pivot();
}

// Hangs the box from the parent's upper left. Corner 10, 200 with size 100 by 50, a middle pivot
// and a parent 300 high gives the offset 60, -75.
void Box::put(vec2 corner, vec2 wanted) {
    constexpr vec2 top{0, 1};
    const vec2 at = corner + wanted * pivot() - top * sizeOf(Layout::areaAbove(*this));
    // Without this, each pass of a group would mark all its children again, though nothing had
    // changed.
    if (anchorLow == top && anchorHigh == top && extra == wanted && offset == at) return;
    anchorLow.setQuietly(top), anchorHigh.setQuietly(top), extra.setQuietly(wanted), offset.setQuietly(at);
    mark();                                            // its group goes on to its children next
}

// ---- points ----

namespace {

/// From a screen point into the world.
Ray rayThrough(vec2 screen, const Camera* camera) {
    // The direction isn't normalized with a camera; toLocal() divides its length out.
    if (!camera) return {{screen.x, screen.y, -1e4f}, vecForward};
    const View view = camera->view();
    const vec3 near = view.toWorld(screen, view.near), far = view.toWorld(screen, view.near + 1);
    return {near, far - near};
}

}  // namespace

std::optional<vec2> toLocal(const Box& box, vec2 screen, const Camera* camera) {
    (void)box.size();
    // Read after the size above, which is asked for only to settle the layout.
    const mat4& place = box.node->matrix();
    const vec3 across = cross(place.x.xyz(), place.y.xyz());
    const Ray ray = rayThrough(screen, camera);
    const float slope = dot(ray.direction, across);
    if (slope == 0) return {};                         // seen from the side, or squeezed flat
    const vec3 point = ray.at(dot(place.position() - ray.start, across) / slope) - place.position();
    // The plane's own axes may be of any length, and even slanted by stretched parents.
    const vec3 x = place.x.xyz(), y = place.y.xyz();
    // Solves point = u * x + v * y from its dot products with x and y. For axes 2 long at right
    // angles and the point 6, 4 this is 12 * 4 / 16 and 8 * 4 / 16, so 3, 2. `area` is the squared
    // length of `across`; where that vanishes, the slope was 0 above.
    const float xx = dot(x, x), xy = dot(x, y), yy = dot(y, y), px = dot(point, x), py = dot(point, y), area = xx * yy - xy * xy;
    return vec2{(px * yy - py * xy) / area, (py * xx - px * xy) / area};
}

std::optional<vec3> toWorld(const Box& box, vec2 screen, const Camera* camera) {
    const std::optional<vec2> local = toLocal(box, screen, camera);
    if (!local) return {};
    return box.node->toWorld({local->x, local->y, 0});
}

// ---- sheets ----

float Sheet::scale() const {
    // Blends the two ratios by powers: where the screen is twice the reference's width and just
    // its height, `match` 0 gives 2, 1 gives 1 and 0.5 about 1.41. The lower limit keeps canvas()
    // from dividing by zero.
    const vec2 fits = vec2{static_cast<float>(screen().width), static_cast<float>(screen().height)} / reference();
    return std::max(std::pow(fits.x, 1 - match()) * std::pow(fits.y, match()), 1e-3f);
}
vec2 Sheet::canvas() const { return vec2{static_cast<float>(screen().width), static_cast<float>(screen().height)} / scale(); }

mat4 Sheet::wantedPlace() const {
    const vec2 middle = canvas() * scale() / 2;
    if (!usedCamera()) return mat4::place({middle.x, middle.y, 0}, {}, vecOne * scale());
    const View view = usedCamera()->view();
    // The height that the camera sees at that distance: 60 degrees at 100 give about 115.5, over
    // which the canvas is stretched.
    const float high = view.ortho ? view.halfHeight * 2 : 2 * distance() * std::tan(view.fov * radians / 2);
    return mat4::place(view.position + view.rotation.forward() * distance(), view.rotation, vecOne * (high / canvas().y));
}

bool Sheet::isFitted() const { return fitted == wantedPlace() && fittedTo == canvas(); }

// Ignores the size that the anchors make. What is remembered here is what isFitted() compares
// later.
vec2 Sheet::fit(Box& box, vec2) {
    // The node's own rotation and scale say how the sheet lies; the layout puts the box at its offset.
    fitted = wantedPlace();
    fittedTo = canvas();
    const Handle<Node> parent = node->parent();
    const vec3 at = parent ? parent->toLocal(fitted.position()) : fitted.position();
    const quat turn = usedCamera() ? usedCamera()->node->rotation() : quat{};
    node->setLocalRotation(parent ? parent->rotation().inverse() * turn : turn);
    node->setLocalScale(vecOne * length(fitted.y.xyz()));
    node->setLocalPosition(at);
    // resolve() reads the pivot, the lower anchor and the offset after the parts have fitted, so
    // these quiet writes count in the same pass.
    box.anchorLow.setQuietly({}), box.anchorHigh.setQuietly({}), box.pivot.setQuietly({0.5f, 0.5f}), box.offset.setQuietly(at.xy());
    return fittedTo;
}

void Sheet::switchedOn() {
    if (!std::ranges::count(allSheets, Handle<Sheet>(this))) allSheets.push_back(this);
    markLayout();
}
void Sheet::switchedOff() { std::erase(allSheets, Handle<Sheet>(this)); }

Handle<Sheet> sheetOf(const Node& node) { return node.nearest<Sheet>(); }

// Returns a copy, so callers may switch sheets on or off while they go through it. Sheets of equal
// order stay in the order in which they were switched on.
std::vector<Handle<Sheet>> sheets() {
    std::erase_if(allSheets, [](const Handle<Sheet>& one) { return !one; });
    std::vector<Handle<Sheet>> sorted = allSheets;
    std::ranges::stable_sort(sorted, {}, [](const Handle<Sheet>& one) { return one->order; });
    return sorted;
}

void fitSheets() {
    for (const Handle<Sheet>& sheet : sheets())
        if (!sheet->isFitted()) sheet->markLayout();
    if (settleLayout) settleLayout();
}

// ---- what is as large as its content ----

vec2 wantedSize(const Box& box, float width) {
    if (settleLayout) settleLayout();
    vec2 size{};
    eachPart(box, [&](const BoxPart& part) {
        if (const std::optional<vec2> wish = part.wanted(width)) size = {std::max(size.x, wish->x), std::max(size.y, wish->y)};
    });
    return size;
}

// Width comes first, because the height of wrapped text depends on the width it finally gets.
vec2 FitContent::fit(Box& box, vec2 size) {
    if (width) size.x = wantedSize(box).x;
    if (height) size.y = wantedSize(box, size.x).y;
    return size;
}

// A ratio of 2 turns a width of 200 into a height of 100; the limit avoids dividing by zero.
vec2 FitAspect::fit(Box&, vec2 size) {
    const float by = std::max(ratio(), 1e-3f);
    return fromHeight ? vec2{size.y * by, size.y} : vec2{size.x, size.x / by};
}

// ---- groups ----

std::pair<int, int> GridLayout::shape(int count, vec2 size) const {
    // The last cell needs no gap after it, so one is added to the room: (320 + 10) / (100 + 10) is
    // 3. The small extra absorbs rounding errors.
    const auto fits = [](float room, float each, float gap) { return std::max(toInt((room + gap + 0.001f) / std::max(each + gap, 1e-3f)), 1); };
    // Rounds up: 7 children by 3 make 3 lines. At least 1, even without children, so neither count
    // is ever zero.
    const auto rest = [&](int side) { return std::max((count + side - 1) / side, 1); };
    if (columns > 0) return {columns, rest(columns)};
    if (rows > 0) return {rest(rows), rows};
    if (downFirst) {
        const int high = fits(size.y - margin->y - margin->w, cell->y, gap->y);
        return {rest(high), high};
    }
    const int wide = fits(size.x - margin->x - margin->z, cell->x, gap->x);
    return {wide, rest(wide)};
}

std::optional<vec2> GridLayout::wanted(float width) const {
    const auto [wide, high] = shape(static_cast<int>(grouped(*node->box()).size()), {width, 1e9f});
    const vec2 cells = (cell() + gap()) * vec2{static_cast<float>(wide), static_cast<float>(high)} - gap();
    return cells + vec2{margin->x + margin->z, margin->y + margin->w};
}

void GridLayout::placeChildren(Box& box, vec2 size) {
    const std::vector<Box*> children = grouped(box);
    const auto [wide, high] = shape(static_cast<int>(children.size()), size);
    const bool fromRight = first == Corner::upperRight || first == Corner::lowerRight;
    const bool fromBelow = first == Corner::lowerLeft || first == Corner::lowerRight;
    for (int i = 0; i < static_cast<int>(children.size()); ++i) {
        // With 3 columns, child 4 stands in column 1 of row 1, both counted from 0.
        const int column = downFirst ? i / high : i % wide, row = downFirst ? i % high : i / wide;
        const vec2 step = (cell() + gap()) * vec2{static_cast<float>(column), static_cast<float>(row)};
        // Heights are measured from below: in a box 300 high with cells of 100 and gaps of 10, row
        // 1 from above starts at 300 - 110 - 100 = 90.
        children[static_cast<size_t>(i)]->put(
            {fromRight ? size.x - margin->z - step.x - cell->x : margin->x + step.x,
             fromBelow ? margin->y + step.y : size.y - margin->w - step.y - cell->y}, cell);
    }
}

// Adds up sizes along the line and takes the largest across it: widths 50 and 70 with a gap of 10
// need 130, plus margins.
std::optional<vec2> LineLayout::wanted(float) const {
    vec2 size{};
    const std::vector<Box*> children = grouped(*node->box());
    for (const Box* child : children) {
        const vec2 one = child->size();
        size = vertical ? vec2{std::max(size.x, one.x), size.y + one.y} : vec2{size.x + one.x, std::max(size.y, one.y)};
    }
    const float gaps = gap() * std::max(static_cast<float>(children.size()) - 1, 0.0f);
    return size + (vertical ? vec2{0, gaps} : vec2{gaps, 0}) + vec2{margin->x + margin->z, margin->y + margin->w};
}

void LineLayout::placeChildren(Box& box, vec2 size) {
    const vec2 room = size - vec2{margin->x + margin->z, margin->y + margin->w}, low{margin->x, margin->y};
    const vec2 line = *wanted(0) - vec2{margin->x + margin->z, margin->y + margin->w};
    // A vertical line is filled downwards from its top edge. In a room of 200 a line of 130 starts
    // at 200 with `align` 1 and at 130 with 0, above the lower margin.
    float along = vertical ? low.y + line.y + (room.y - line.y) * align->y : low.x + (room.x - line.x) * align->x;
    for (Box* child : grouped(box)) {
        vec2 one = child->size();
        if (stretch) (vertical ? one.x : one.y) = vertical ? room.x : room.y;
        if (vertical) {
            child->put({low.x + (room.x - one.x) * align->x, along - one.y}, one);
            along -= one.y + gap;
        } else {
            child->put({along, low.y + (room.y - one.y) * align->y}, one);
            along += one.x + gap;
        }
    }
}

}  // namespace engine
