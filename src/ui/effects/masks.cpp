/*
 * Fades graphics at the edges of a mask, draws particles as part of a window's mesh, and tests
 * touches against polygons. FadeMask collects the graphics below it, hands them one shared
 * material through UICustomMaterial and writes its edges into whatever material they carry, again
 * in each frame while it follows a moving window. UnMask sets the flag that makes FadeMask pass a
 * graphic over. UIParticleSystem advances its particles itself and asks for a new mesh, which
 * fill() builds from quads.
 */
#include "ui/effects/masks.h"

#include "core/clock.h"
#include "resources/manager.h"
#include "ui/effects/groups.h"

using engine::Asset;
using engine::Graphic;
using engine::Handle;
using engine::Inactive;
using engine::Material;
using engine::Node;

// ---- soft edges ----

static constexpr const char *useFadeMask = "USE_FADEMASK_ON", *maskRect = "_MaskRect", *fadeRadiusName = "_FadeRadius";

// Two opposite corners of the box are brought into the sheet's space, then the offset is added
// edge by edge. A box from (-100, -50) to (100, 50) with the offset (10, 0, -10, 0) gives (-90,
// -50, 90, 50). The wide rectangle for a missing sheet or box takes no offset.
vec4 FadeMask::getMaskRect() const {
    const Handle<engine::Sheet> sheet = engine::sheetOf(*node);
    const engine::Box* const box = node->box();
    if (!sheet || !box) return {-2000, -2000, 2000, 2000};
    const std::array<vec3, 4> corners = box->corners();
    const vec3 low = sheet->node->toLocal(corners[0]), high = sheet->node->toLocal(corners[2]);
    return vec4{low.x, low.y, high.x, high.y} + m_ViewRectOffset;
}

void FadeMask::put(Material& material) const {
    material.keyword(useFadeMask, true);
    if (material.has(maskRect)) material.set(maskRect, getMaskRect());
    if (material.has(fadeRadiusName)) material.set(fadeRadiusName, m_FadeRadius);
}

std::vector<Handle<Graphic>> FadeMask::graphics() const {
    std::vector<Handle<Graphic>> found;
    eachOwnGraphic<FadeMask>(*node, [&](Node& each) {
        const Handle<Graphic> graphic = each.get<Graphic>();
        if (graphic && !graphic->unmasked && !each.get<UIParticleSystem>()) found.push_back(graphic);
    });
    return found;
}

void FadeMask::modGraphicsMaterial() {
    // The setters and switchedOn() may come here before started(). Nothing is applied until
    // started() or the first followed frame has set inited.
    if (!inited || !active() || !node->get<Graphic>()) return;
    // One material serves all graphics of this mask. It is made at the first need and kept while
    // the mask is switched off, until ending() unloads it.
    if (!m_FadeMaskMaterial) m_FadeMaskMaterial = ResManger::newMaterial(ResManger::FindShader("Custom/UI"));
    put(*m_FadeMaskMaterial);
    for (const Handle<Graphic>& graphic : graphics()) {
        UICustomMaterial& custom = UICustomMaterial::of(*graphic);
        custom.setFadeMaskMaterial(m_FadeMaskMaterial);
        // This runs in each frame while the mask follows its window. Storing by the graphic's id
        // replaces the earlier connection, so there is one for each graphic and not one for each
        // frame.
        watching[graphic.id()] = custom.onMaterialChanged.add([this](const Handle<Graphic>& changed) {
            if (on() && changed->material) put(*changed->material);
        });
        // A graphic may show a material other than the shared one, which then needs the same
        // values written into it.
        if (graphic->material && graphic->material != m_FadeMaskMaterial) put(*graphic->material);
    }
}

void FadeMask::resetGraphicsMaterial() {
    // The connections go first, so that material changes made in the loop below do not call put()
    // and switch the keyword on again.
    watching.clear();
    if (!m_FadeMaskMaterial) return;
    for (const Handle<Graphic>& graphic : graphics()) {
        if (const Handle<UICustomMaterial> own = graphic->node->get<UICustomMaterial>()) own->setFadeMaskMaterial(nullptr);
        if (graphic->material) graphic->material->keyword(useFadeMask, false);
    }
}

void FadeMask::started() {
    // With no time given, a playing clip sets it: one of 0.5 seconds makes the mask follow for
    // 1.5. If the time is still 0, the mask is applied once, right here.
    if (customDirtyTime == 0)
        if (const Handle<engine::ClipPlayer> opening = node->nearest<engine::ClipPlayer>(); opening && opening->playing())
            customDirtyTime = opening->length() + 1;
    if (customDirtyTime > 0) return MarkDirty();
    inited = true;
    modGraphicsMaterial();
}

void FadeMask::everyFrame() {
    if (dirtyTime <= 0) return;
    inited = true;
    dirtyTime -= frameClock.delta;
    // The edges are read anew each time, since the window may have moved or grown since the last
    // frame.
    modGraphicsMaterial();
}

void FadeMask::ending() {
    if (m_FadeMaskMaterial) ResManger::unloadMaterial(m_FadeMaskMaterial);
}

void UnMask::started() {
    // The node may have no graphic, so this single entry can be null, which the loop skips.
    // Graphics added below it after this moment are not marked.
    std::vector<Handle<Graphic>> graphics{node->get<Graphic>()};
    if (withChild) graphics = node->all<Graphic>(Inactive::skip);
    for (const Handle<Graphic>& graphic : graphics) {
        if (!graphic) continue;
        graphic->unmasked = true;
        if (const Handle<UICustomMaterial> own = graphic->node->get<UICustomMaterial>()) own->setFadeMaskMaterial(nullptr);
    }
}

// ---- particles ----

void UIParticleSystem::created() {
    _particleSystem = node->get<engine::Particles>();
    if (_particleSystem) _particleSystem->byHand = true;
}

void UIParticleSystem::switchedOn() {
    Graphic::switchedOn();
    pauseCalculateTime = pauseDelayTime;
}

Asset<engine::Texture> UIParticleSystem::mainTexture() const {
    if (particleTexture) return particleTexture;
    if (particleSprite) return particleSprite->texture;
    return material ? material->get<Asset<engine::Texture>>("_MainTex") : nullptr;
}

void UIParticleSystem::everyFrame() {
    if (!_particleSystem) return;
    // With 2 seconds the particles move that long after being switched on, then neither advance()
    // nor markAll() is called. The countdown takes delta but the particles take unscaledDelta, so
    // a change of time scale touches only the countdown.
    if (pauseDelayTime > 0) {
        if (pauseCalculateTime > 0) pauseCalculateTime -= frameClock.delta;
        if (pauseCalculateTime <= 0) return;           // what was drawn last stays
    }
    _particleSystem->advance(frameClock.unscaledDelta);
    markAll();
}

void UIParticleSystem::fill(engine::FlatMesh& mesh) {
    if (!_particleSystem) return;
    const engine::Area all = particleSprite ? particleSprite->uv() : engine::Area{};
    const bool isSheet = _particleSystem->sheet != engine::PictureSheet::off;
    for (const engine::Particle& particle : _particleSystem->live()) {
        // Particles that live in world space are brought into the node's space, because the mesh
        // is built there.
        const vec3 place = _particleSystem->inWorld ? node->toLocal(particle.position) : particle.position;
        const engine::Area part = isSheet ? _particleSystem->frameOf(particle) : all;
        vec2 right{1, 0}, size = vec2{1, 1} * (particle.size / 2);
        if (particle.rotation != 0) {
            // A positive angle turns clockwise: at 90 degrees right becomes (0, -1) and the quad's
            // upward side points to (1, 0).
            right = {std::cos(particle.rotation * radians), -std::sin(particle.rotation * radians)};
        } else if (sizeScale != vec2{1, 1}) {
            // Without a rotation the quad's height lies along the particle's way: moving up, (0,
            // 1), leaves right at (1, 0). Size 10 with the scale (1, 3) gives half sizes of 5
            // across and 15 along. A particle at rest stays upright but is scaled too.
            const vec2 way = normalized(particle.velocity.xy());
            if (way != vec2{}) right = {way.y, -way.x};
            size = size * sizeScale;
        }
        const vec3 middle{place.x, place.y, 0};
        vec3 across{right.x * size.x, right.y * size.x, 0}, along{-right.y * size.y, right.x * size.y, 0};
        // Replaces the two flat axes by ones turned in space, so the corners may leave the
        // window's plane. Half sizes, stretched or not, are kept.
        if (useRotation3D && (particle.rotation != 0 || particle.tilt != vec2{})) {
            const quat turn = quat::euler(particle.tilt.x, particle.tilt.y, particle.rotation);
            across = turn * vec3{size.x, 0, 0}, along = turn * vec3{0, size.y, 0};
        }
        const auto corner = [&](vec3 at, float u, float v) {
            return engine::Vertex{.position = at, .colour = particle.colour, .uv = {vec2{part.x + part.width * u, part.y + part.height * v}}};
        };
        mesh.quad({corner(middle - across - along, 0, 0), corner(middle - across + along, 0, 1),
                   corner(middle + across + along, 1, 1), corner(middle + across - along, 1, 0)});
    }
}

// ---- areas ----

bool PolygonArea::contains(vec2 at) const {
    bool isInside = false;                             // a ray from there crosses the edge an odd number of times
    // Each edge runs from the previous point to this one, and the first pass closes the shape.
    // With no points the loop does not run and nothing is inside.
    for (size_t i = 0, last = points.size() - 1; i < points.size(); last = i++) {
        const vec2 a = points[i], b = points[last];
        // The first test passes only edges with one end above the point, so level edges drop out
        // and the division never meets a zero. In a square from (0, 0) to (4, 4) the point (1, 2)
        // has only the right edge on its right: one crossing, inside.
        if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside;
}

// Without a polygon beside it the picture takes no touches at all.
bool NonRectangularButtonImage::hit(vec2 local) const {
    const Handle<PolygonArea> areaPolygon = node->get<PolygonArea>();
    return areaPolygon && areaPolygon->contains(local);
}

void UIGrid::everyFrame() {
    // updateTime is used up by counting down, so after it the layout is no longer marked from here
    // unless always is set.
    if (!always && updateTime <= 0) return;
    if (!always) updateTime -= frameClock.delta;
    markLayout();
}
