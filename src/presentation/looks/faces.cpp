/*
 * Paints faces from stored pieces and puts them on a figure's head, then colours the hair and
 * eyebrows beside it. getTexture lays hair and beard over the head's picture, once for colours and
 * once for normals. Init does this one time for a figure and shares the finished material among
 * heads with equal data, while InitForPlayerEdit paints anew at each call and sets overrides
 * instead of changing materials.
 */
#include "presentation/looks/faces.h"

#include <map>

#include "presentation/looks/pixels.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

using namespace engine;
using Texture2D = ResManger::Texture;

namespace {

/// A picture under work, its pixels row by row.
struct Canvas {
    int width, height;
    std::vector<Colour> pixels;
};

// An empty name means that there is no such piece and is not logged; a missing or broken file is
// logged and gives nothing either.
std::optional<PinchFaceSrcData> loadPiece(const std::string& name) {
    std::optional<PinchFaceSrcData> piece;
    if (name.empty()) return piece;
    const std::optional<Bytes> file = ResManger::loadPinchFace(name);
    if (!file) return XLogger::LogErrorFormat("there is no piece of a face {0}", name), piece;
    Reader in(*file);
    piece = read<PinchFaceSrcData>(in);
    // Negative sides count as 0 here, so such a piece is refused below instead of turning into a
    // huge size.
    const size_t whole = size_t(std::max(piece->width, 0)) * size_t(std::max(piece->height, 0));
    const bool isWhole = piece->pixelColors.empty() || piece->pixelColors.size() == whole;
    if (in.ok() && whole > 0 && whole <= 4096 * 4096 && isWhole) return piece;
    XLogger::LogErrorFormat("{0} is a broken piece of a face: {1}", name, in.error());
    return {};
}

void paint(Canvas& canvas, const PinchFaceSrcData& piece, Colour tint, bool isNormal) {
    // In a canvas 1024 wide, a piece of 512 starts at 512 - 256 = 256. The piece's bounds are
    // moved by the same amount and then cut to the canvas.
    const int right = canvas.width / 2 - piece.width / 2, up = canvas.height / 2 - piece.height / 2;   // a smaller one lies in the middle
    const int x0 = std::max(0, piece.minPixelX + right), xLast = std::min(canvas.width - 1, piece.maxPixelX + right);
    const int y0 = std::max(0, piece.minPixelY + up), yLast = std::min(canvas.height - 1, piece.maxPixelY + up);
    size_t next = 0;
    // Columns must stay the outer loop: the colours with alpha have no positions and are taken one
    // after another in this order.
    for (int x = x0; x <= xLast; ++x)
        for (int y = y0; y <= yLast; ++y) {
            Colour& pixel = canvas.pixels[size_t(y) * size_t(canvas.width) + size_t(x)];
            const int sourceX = x - right, sourceY = y - up;
            if (!piece.pixelColors.empty() && sourceX < piece.width && sourceY < piece.height) {
                // The pieces are stored column by column, unlike the canvas, which goes row by
                // row.
                const PinchFaceColorRGB c = piece.pixelColors[size_t(sourceX) * size_t(piece.height) + size_t(sourceY)];
                pixel = Colour{float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, 1} * tint.withAlpha(1);
            }
            if (next < piece.pixelColorsWithAlpha.size()) {
                const PinchFaceColorRGBA c = piece.pixelColorsWithAlpha[next++];
                Colour over = Colour{float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, 1} * tint;
                // Colours are mixed with what lies below by pin light, while normals are taken as
                // they are. The alpha then decides how far the pixel moves: 51 of 255 is a fifth
                // of the way.
                if (!isNormal) over = {pinLight(over.r, pixel.r), pinLight(over.g, pixel.g), pinLight(over.b, pixel.b), 1};
                pixel = lerp(pixel, over, float(c.a) / 255).withAlpha(1);
            }
        }
}

/// The faces that somebody shows, by what they are made of.
std::map<std::string, std::weak_ptr<Material>> faces;

}  // namespace

Texture2D PinchFaceTextureHelper::getTexture(const PlayerModelFaceTexFilePathPack& pack, const PlayerModelFaceTexData& data, bool isNormal) {
    const std::optional<PinchFaceSrcData> head = loadPiece(pack.headTex);
    if (!head) return {};
    Canvas canvas{head->width, head->height, std::vector<Colour>(size_t(head->width) * size_t(head->height), Colour::black())};
    // The head counts as normals even in the colour picture, so that its half-clear pixels are
    // blended plainly over the black ground and not by pin light.
    paint(canvas, *head, Colour::white(), true);
    const auto add = [&](const std::string& name, Colour tint) {
        // Normals are directions and not colours, so a tint must not change them.
        if (const auto piece = loadPiece(name)) paint(canvas, *piece, isNormal ? Colour::white() : tint, isNormal);
    };
    // The head sets the size of the canvas, and the beard comes last, so it covers hair where both
    // have pixels.
    add(pack.hairTex, data.colorShortHair);
    add(pack.beardTex, data.colorBeard);
    const Texture2D made = newPicture(canvas.width, canvas.height, "PinchFaceTextureHelper 87");
    made->setBlock(0, 0, canvas.width, canvas.height, canvas.pixels);
    made->mips = true;                                 // faces are mostly seen from afar
    if (data.needCompress) made->compress();
    made->apply(true);
    return made;
}

// ---- on the figure ----

Handle<Shown> PinchFaceTextureHelper::beside(const char* part, const char* whenBare) const {
    const Handle<Node> found = node->parent() ? node->parent()->find(part, Inactive::see) : Handle<Node>();
    const Handle<Shown> shown = found ? found->get<Shown>() : Handle<Shown>();
    // A part that is absent gives null without a word, but one whose first material is missing is
    // logged. Whoever gets a part back can therefore use materials[0] unchecked.
    if (!shown || (!shown->materials.empty() && shown->materials[0])) return shown;
    XLogger::LogError(whenBare);
    return {};
}

void PinchFaceTextureHelper::tint(const char* part, const char* whenBare, colour colour, bool shared) const {
    const Handle<Shown> shown = beside(part, whenBare);
    if (!shown) return;
    if (shared) shown->overrides.set("_AlbedoColor", colour);
    else if (shown->materials[0]->has("_AlbedoColor")) shown->ownMaterial().set("_AlbedoColor", colour);
}

void PinchFaceTextureHelper::Init() {
    // The mark is set before the work, so a call that found no material is not repeated either.
    if (std::exchange(inited, true)) return;
    const Handle<Shown> head = node->get<Shown>();
    if (!dontUseFaceTex && head) {
        if (head->materials.empty() || !head->materials[0]) {
            XLogger::LogError(" pinch face texture helper init smr.sharedMaterial  is null 49");
        } else {
            Writer made;
            write(made, data);
            made.text(material);
            // The key is made of the written bytes and their length, so zeros among them do not
            // end it. Heads with the same data and material name get the same face.
            std::weak_ptr<Material>& known = faces[{reinterpret_cast<const char*>(made.bytes().data()), made.size()}];
            Asset<Material> face = known.lock();
            if (!face) {
                // A copy is painted, so that others who wear the head's first material keep their
                // look.
                face = makeAsset<Material>(*head->materials[0]);
                face->set("_Albedo", getTexture(data.colorTexPack, data, false));
                face->set("_Normalmap", getTexture(data.normalTexPack, data, true));
                // The map does not keep the face alive; the local pointer does until the head
                // holds it.
                known = face;
            }
            head->materials[0] = face;
        }
    }
    if (!dontUseHairTex) tint("hair", " pinch face texture helper init smr2.sharedMaterial  is null 76", data.colorHair, false);
    if (!dontUseEyebrowTex) tint("eyebrow", " pinch face texture helper init smr2.sharedMaterial  is null 98", data.colorEyebrow, false);
}

// Has no mark against a second call, so it can follow each change of the data. It does not ask the
// flags that Init obeys, and without a head material it leaves hair and eyebrows alone too.
void PinchFaceTextureHelper::InitForPlayerEdit() {
    const Handle<Shown> head = node->get<Shown>();
    if (!head || head->materials.empty() || !head->materials[0])
        return XLogger::LogError(" pinch face texture helper init smr.sharedMaterial  is null 348");
    // The address of the pack tells normals from colours. If no texture could be made, the
    // override that was there before stays.
    for (const auto& [name, pack] : {std::pair("_Albedo", &data.colorTexPack), {"_Normalmap", &data.normalTexPack}})
        if (const Texture2D texture = getTexture(*pack, data, pack == &data.normalTexPack)) head->overrides.set(name, texture);
    tint("hair", " pinch face texture helper init smr2.sharedMaterial  is null 371", data.colorHair, true);
    tint("eyebrow", " pinch face texture helper init smr2.sharedMaterial  is null 98", data.colorEyebrow, true);
}
