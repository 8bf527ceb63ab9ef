// What the lobby's scripts ask the program for to show clubs and footballers: emblems, kits, balls, boots and
// materials.
#include "app/script_functions.h"
#include "core/colour_text.h"
#include "engine/extensions.h"
#include "modules/lobby/line_up.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "presentation/flat_shadow.h"
#include "presentation/looks/assembly.h"
#include "presentation/showroom.h"
#include "scripting/script_class.h"
#include "scripting/table.h"
#include "ui/effects/colours.h"
#include "ui/effects/motions.h"
#include "ui/framework/figures.h"

using engine::Handle;
using engine::MaterialExtension;
using engine::Node;
using engine::Shown;
using std::string;
using Texture = ResManger::Texture;
using Material = ResManger::Material;

static TeamEmblemModule& emblems() { return TeamEmblemModule::Instance(); }
static ClothModule& kits() { return ClothModule::Instance(); }

// ---- emblems ----

static Texture getMyTeamEmblemTexture2D() { return emblems().GetUsedTeamEmblemTexture2D(); }
static Texture GetUsedTeamEmblemTexture2D_Small() { return emblems().GetUsedTeamEmblemTexture2D_Small(); }
static Texture getTeamEmblemTexture2D(int id) {
    return TeamEmblemModule::GetTeamEmblemTexture2D(emblems().GetEmblemConfigById(id).resource);
}
static Texture GetEmblemFloorTextureTest(const string& floorName, const string& patternName,
                                         const std::vector<colour>& floorColors,
                                         const std::vector<colour>& patternColors, int size, int xOffset, int yOffset,
                                         float scale) {
    return TeamEmblemModule::loadEmblemfloor(floorName, patternName, floorColors, patternColors, size, xOffset, yOffset,
                                             scale, false);
}
static Texture GetEmblemFloorOrPattern(const string& fileName, const std::vector<colour>& colors, int type, int size) {
    return TeamEmblemModule::loadEmblemFloorOrpattern(fileName, colors, type, size);
}

/// A blank picture at once, which fills when the club's own has come.
static Texture DownloadTeamEmblem(const string& address) {
    using Emblem = TeamEmblemModule::UrlTeamEmblem;
    static std::vector<std::unique_ptr<Emblem>> coming;
    std::erase_if(coming, [](const auto& one) { return one->state != Emblem::State::downloading; });
    coming.push_back(std::make_unique<Emblem>(0, address));
    coming.back()->Download(address);
    return coming.back()->resource;
}

// ---- kits ----

static Texture getClothNumTexture2D(int fontId, const string& num) { return kits().GetClothNumTexture2D(fontId, num); }
static Texture getClothNameTexture2D(int fontId, const string& name) {
    return kits().GetClothNameTexture2D(fontId, name);
}
static Texture getClothNormalTex(const string& name) { return ClothModule::GetClothNormalTex(name); }
static Texture getClothSpecularTex(const string& name) { return ClothModule::GetClothSpecularTex(name); }

/// The pattern of a kit, as scripts hold it. It keeps its pixels, so that a kit editor may paint anew what one colour
/// has changed. Scripts only pass these on: `getPixels` stands for them.
class ScriptCloth2D {
  public:
    string name;                                  ///< of its file
    string bytes;                                 ///< or what would stand there
    static inline bool useComputeShader = false;  ///< kept for scripts: the processor paints

    static void New(ScriptCall& call) {
        auto& self = call.self<ScriptCloth2D>();
        self.bytes = call.take<string>();
    }

    Texture parseWithoutCompressAndReadable(const std::vector<colour>& colours) {
        return pattern() ? shown(pattern()->parseWithoutCompressAndReadable(colours, pixels)) : Texture();
    }
    /// With the colours: a new picture. With a picture before them: paints it anew. With the pixels and the number of a
    /// colour behind them: paints what that one has changed, also in the picture that was painted last.
    static void parse(ScriptCall& call) {
        auto& self = call.self<ScriptCloth2D>();
        if (call.nextIsAsset()) {
            const auto picture = call.take<Texture>();
            return self.paint(call.take<std::vector<colour>>(), picture);
        }
        const auto colours = call.take<std::vector<colour>>();
        call.take<std::any>();
        const auto changed = call.take<std::optional<int>>();
        if (!self.pattern()) return;
        if (!changed) return call.give(self.pattern()->parse(colours));
        self.pattern()->parse(colours, self.pixels, *changed);
        if (const Texture picture = self.last.lock())
            picture->setBlock(0, 0, picture->width(), picture->height(), self.pixels), picture->apply();
        getPixels(call);
    }
    void parse2(const std::vector<colour>& colours, const std::any& /*pixels*/, const Texture& picture) {
        paint(colours, picture);
    }
    void parse3(const std::vector<colour>& colours, int /*blockWidth*/, int /*blockHeight*/, const Texture& picture) {
        paint(colours, picture);
    }
    static void getPixels(ScriptCall& call) { call.give(call.keepSelf()); }
    string toBytes() const {
        const Bytes bytes = pattern() ? pattern()->toBytes() : Bytes();
        return {bytes.begin(), bytes.end()};
    }
    FIELDS(ScriptCloth2D, name, bytes)

  private:
    /// Read once; none when there is no such kit.
    const std::optional<XCloth2D>& pattern() const {
        if (std::exchange(isRead, true)) return read;
        if (bytes.empty())
            read = ClothModule::GetCloth2D(name);
        else
            read.emplace(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
        return read;
    }
    void paint(const std::vector<colour>& colours, const Texture& picture) {
        if (!pattern() || !picture || picture->width() != pattern()->width() ||
            picture->height() != pattern()->height())
            return;
        pattern()->parse2(colours, pixels, picture);
        shown(picture);
    }
    Texture shown(const Texture& picture) {
        picture->apply();
        last = picture;
        return picture;
    }

    mutable bool isRead = false;
    mutable std::optional<XCloth2D> read;
    std::vector<colour> pixels;
    std::weak_ptr<engine::Texture> last;
};
static ScriptCloth2D GetCloth2D(const string& name) {
    ScriptCloth2D cloth;
    cloth.name = name;
    return cloth;
}

static void SetPlayerModelClothTexture(const Material& kit, const Texture& picture, const string& normal,
                                       const string& specular, const string& classic) {
    UIFigures::SetPlayerModelClothTexture(kit, picture, normal, specular, classic);
}
static void setClothNick(Handle<Node> model, int neckId) { PinchFaceBodyHelper::setClothNeck(model, neckId); }
static void SetClothTexture(Handle<Node> from, Handle<Node> to) { UIFigures::SetClothTexture(from, to); }

// ---- what a figure has with it ----

static void SetHighModelBallByName(Handle<Node> root, const string& name) {
    const Handle<Node> held = root ? root->child("ball") : Handle<Node>();
    const Handle<engine::ShownSkin> shown = held ? held->get<engine::ShownSkin>() : Handle<engine::ShownSkin>();
    const ResManger::Prefab model = shown ? ResManger::loadPrefab("models/balls/" + name, false) : nullptr;
    if (!model) return;
    ResManger::refGameObject(root, model);
    const Handle<Node> sample = engine::instantiate(model);
    for (const Handle<engine::ShownMesh>& ball : sample->all<engine::ShownMesh>(engine::Inactive::see)) {
        engine::RendererExtension::setSharedMesh(*shown, ball->mesh);
        MaterialExtension::setSharedMaterials(*shown, ball->materials);
        const Handle<Node> shadow = held->child(0);
        if (const auto dark = shadow ? shadow->get<engine::ShownSkin>() : Handle<engine::ShownSkin>())
            engine::RendererExtension::setSharedMesh(*dark, ball->mesh);
        break;
    }
    engine::destroyNow(sample);
}

static void SetHighModelShoesByName(Handle<Node> root, const string& name) {
    if (root) PinchFaceBodyHelper::setShoes(root, name);
}

static void setUIModelShadowHight(Handle<Node> model, float height) {
    if (model) setFlatShadowHeight(model, height);
}
/// Of a figure that moves by itself, or of anything else with clips.
static void PlayAnimation(Handle<Node> figure, const string& name) {
    if (!figure || !figure->activeInTree()) return;
    if (const auto player = figure->get<HighModelAnimatorController>())
        player->PlayAnimation(name);
    else if (const auto clips = figure->get<engine::ClipPlayer>())
        clips->play(name);
}
static float GetAnimationClipTime(const engine::Asset<engine::Clip>& clip) { return clip ? clip->length : 0; }
static void StartSimpleDoPath(Handle<SimpleDoPath> path, vec3 start, vec3 centre, vec3 stop, float seconds) {
    if (path) path->SetPosition(start, centre, stop, seconds);
}

// ---- pictures and materials ----

static void setTexture(const Material& material, const string& property, const Texture& texture) {
    if (material) MaterialExtension::setTexture(*material, property, texture);
}
static void setUIGradientColor(Handle<UIGradient> gradient, colour top, colour bottom) {
    if (gradient) gradient->topColor = top, gradient->bottomColor = bottom;
}
static Texture getTexturebyName(const string& name) { return GetTexture2D(name); }
static engine::Asset<engine::Sprite> spriteNamed(const string& name) { return GetSprite(name); }
static Texture string2QRCode(const string& content, int size) {
    return engine::QrCodeHelper::GetTexture(content, size, engine::QrCodeHelper::ECCLevel::Q);
}
static colour parseColor(const string& text) { return ColorExtension::ParseColor(text); }

void offerLooksToScripts() {
#define OFFER(_, name) method<&name>(#name),
    offerFunctions(
        "LuaObsoleteHelper",
        {EACH(OFFER, , getMyTeamEmblemTexture2D, GetUsedTeamEmblemTexture2D_Small, getTeamEmblemTexture2D,
              GetEmblemFloorTextureTest, GetEmblemFloorOrPattern, DownloadTeamEmblem, getClothNumTexture2D,
              getClothNameTexture2D, getClothNormalTex, getClothSpecularTex, GetCloth2D, SetPlayerModelClothTexture,
              setClothNick, SetClothTexture, SetHighModelBallByName, SetHighModelShoesByName, setUIModelShadowHight,
              PlayAnimation, GetAnimationClipTime, StartSimpleDoPath, setTexture, setUIGradientColor, getTexturebyName,
              string2QRCode, parseColor) method<&spriteNamed>("GetSprite")});
#undef OFFER
    using Cloth = ScriptCloth2D;
    offerRecord<Cloth>({{"New", Cloth::New},
                        {"parse", Cloth::parse},
                        {"getPixels", Cloth::getPixels},
                        method<&Cloth::parseWithoutCompressAndReadable>("parseWithoutCompressAndReadable"),
                        method<&Cloth::parse2>("parse2"),
                        method<&Cloth::parse3>("parse3"),
                        method<&Cloth::toBytes>("toBytes")},
                       "XCloth2D");
    offerFunctions("XCloth2D", {}, {classField<&Cloth::useComputeShader>("useComputeShader")});
}
