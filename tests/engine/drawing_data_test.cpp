// Textures, meshes, materials and cameras as plain data, without a screen.
#include "core/log.h"
#include "engine/camera.h"
#include "engine/material.h"
#include "engine/mesh.h"

using namespace engine;

/// Collects the log's lines while it lives.
struct LogCapture {
    std::vector<std::string> lines;
    // The lines are declared first because the sink may write into them as soon as it is set. It
    // holds this object's address, so a LogCapture must stay where it was made.
    LogSink before = setLogSink([this](LogType, std::string_view text) { lines.emplace_back(text); });
    ~LogCapture() { setLogSink(before); }
};

TEST(Pictures, SurvivePngWithTheBottomRowFirst) {
    Texture made(3, 2);
    made.setPixel(0, 0, Colour::rgb(0xff0000));
    made.setPixel(2, 1, {0, 0, 1, 0.5f});
    const std::string png = made.png();
    const Texture seen(decodePicture(png));
    EXPECT_EQ(seen.pixels(), made.pixels());
    EXPECT_EQ(seen.pixel(0, 0), Colour::rgb(0xff0000));
    // The centre of the lower left pixel: half of a third across and half of a half up. There no
    // neighbour mixes in.
    EXPECT_EQ(seen.sample(1 / 6.0f, 1 / 4.0f), Colour::rgb(0xff0000));

    // The limit of 2 applies to the longer side, and it is checked against a picture that is
    // otherwise sound.
    EXPECT_THROW(decodePicture(png, 2), BadPicture);                           // three pixels wide
    // The closing chunk of a PNG has 12 bytes: length, type and checksum, four each. A cut
    // anywhere before it loses something that is needed, and half a picture must not pass for a
    // whole one.
    for (size_t length = 0; length < png.size() - 12; ++length)                // the last chunk carries nothing
        EXPECT_THROW(decodePicture(png.substr(0, length)), BadPicture) << length;
}

TEST(Pictures, HugeClaimsAreRefusedBeforeDecoding) {
    std::string png = Texture(1, 1).png();
    // Each side claims 2,147,483,647 pixels. At four bytes a pixel, the product no longer fits
    // into a signed 64-bit number.
    const std::string claim("\x7f\xff\xff\xff\x7f\xff\xff\xff", 8);
    // The signature takes 8 bytes, the first chunk's length and type 4 each, so the width starts
    // at 16 and the height at 20.
    png.replace(16, 8, claim);                                                 // width and height
    EXPECT_THROW(decodePicture(png), BadPicture);
    // The start of a JPEG of 65500 x 65500 pixels.
    const std::string jpeg("\xff\xd8\xff\xc0\x00\x0b\x08\xff\xdc\xff\xdc\x01\x01\x11\x00"
                           "\xff\xda\x00\x08\x01\x01\x00\x00\x3f\x00", 25);
    // Over four thousand million pixels claimed by 25 bytes. The length is given by hand because
    // the text contains zeros.
    EXPECT_THROW(decodePicture(jpeg), BadPicture);
}

TEST(Pictures, ABrokenOneIsNamedOnceAndShowsAStandIn) {
    LogCapture log;
    // Making the texture does not look into the bytes, so a broken picture costs nothing until it
    // is used.
    const Asset<Texture> texture = Texture::encoded("kits/home.png", "\x89PNG nothing else");
    EXPECT_TRUE(log.lines.empty());                                            // decoded at first use only
    EXPECT_GT(texture->width(), 0);
    EXPECT_GT(texture->pixel(0, 0).a, 0);
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_NE(log.lines[0].find("kits/home.png"), std::string::npos);
}

TEST(Textures, PackedOnesKeepTheirPictures) {
    std::vector<Asset<Texture>> textures;
    for (int i = 0; i < 20; ++i) {
        // All sizes differ, from 5 x 30 to 24 x 11, and together they cover 5280 pixels, more than
        // the 4096 of a 64 x 64 texture.
        const int width = 5 + i, height = 30 - i;
        textures.push_back(makeAsset<Texture>(width, height));
        // The red tells the pictures apart in steps of 0.05, well beyond the tolerance of 0.01, so
        // a mixed-up place is noticed.
        const std::vector<Colour> colours(width * height, {i / 20.0f, 1, 0, 1});
        textures[i]->setBlock(0, 0, width, height, colours);
    }
    for (const int size : {256, 64}) {                                         // 64 is too small: all of them shrink
        const Packed packed = pack(textures, size);
        EXPECT_LE(std::max(packed.texture->width(), packed.texture->height()), size);
        for (int i = 0; i < 20; ++i) {
            const Area& place = packed.places[i];
            // Places are given as shares of the packed texture. The middle is read because
            // shrinking may blend the edges with what lies around them.
            const Colour middle = packed.texture->sample(place.x + place.width / 2, place.y + place.height / 2);
            EXPECT_NEAR(middle.r, i / 20.0f, 0.01f) << i << " in " << size;
        }
    }
}

TEST(Meshes, CombinedOnesRenumberCornersAndBones) {
    const auto part = [](int bones, bool coloured) {
        // Copies the quad before changing it, as Mesh::quad() hands out a mesh that others may
        // hold too.
        Asset<Mesh> mesh = makeAsset<Mesh>(*Mesh::quad());
        // All four corners hang on the part's last bone, the one that shows whether the numbers
        // were shifted.
        mesh->weights.assign(4, {{1, 0, 0, 0}, {static_cast<uint8_t>(bones - 1), 0, 0, 0}});
        mesh->bindPoses.resize(bones);
        if (coloured) mesh->colours.assign(4, Colour::black());
        return mesh;
    };
    // The empty part is passed over. Corner 7 is the last of the second quad: its bone 1 comes
    // after the three bones of the first part and becomes 4.
    const Asset<Mesh> one = Mesh::combine({part(3, false), nullptr, part(2, true)}, true);
    EXPECT_EQ(one->fault(), "");
    EXPECT_EQ(one->weights[7].bones[0], 4);
    EXPECT_EQ(one->colours[0], Colour::white());                               // it had none
    EXPECT_EQ(one->colours[7], Colour::black());
    EXPECT_EQ(one->triangles(), 4);
    // Without merging, each part keeps a section of its own.
    EXPECT_EQ(Mesh::combine({part(3, false), part(2, true)}, false)->sections.size(), 2u);

    // The mesh has eight corners, so 99 points at nothing, and fault() must say so.
    one->sections[0][5] = 99;
    EXPECT_NE(one->fault(), "");
}

TEST(Materials, LookForValuesInOrder) {
    // The description in JSON comes first and the shader's code follows it in the same text, after
    // two lines.
    const Asset<Shader> shader = Shader::parse("test", R"({ "properties": {"_Fade": 0.5, "_Color": [1, 0, 0, 1]},
        "queue": 3000, "passes": [{"blend": "alpha"}, {"cull": "none"}] }
        void main() {})");
    EXPECT_EQ(shader->firstLine, 2);
    EXPECT_FALSE(shader->passes[0].depthWrite);                                // see-through things hide nothing
    EXPECT_TRUE(shader->passes[1].depthWrite);
    Material material(shader);
    EXPECT_EQ(material.queue, 3000);
    // Nothing has been set on the material yet, so the shader's default answers; a value set later
    // goes before it.
    EXPECT_EQ(material.get<float>("_Fade"), 0.5f);
    material.set("_Fade", 0.25f);
    material.set("_Later", 7);
    EXPECT_EQ(material.get<float>("_Fade"), 0.25f);
    EXPECT_EQ(material.get<int>("_Later"), 7);
    // has() asks for what the shader declares, so it denies a value that get() can find.
    EXPECT_FALSE(material.has("_Later"));
    EXPECT_EQ(material.get<Colour>("_Color"), Colour::rgb(0xff0000));
    // Asking for the wrong type gives an empty asset, not an exception.
    EXPECT_EQ(material.get<Asset<Texture>>("_Color"), nullptr);

    // Placed before there is a texture: setting one afterwards must leave scale and offset alone.
    material.place("_MainTex", {2, 1}, {0.5f, 0});
    material.set("_MainTex", Texture::white());
    EXPECT_EQ(std::get<TextureSlot>(*material.find("_MainTex")).scale, (vec2{2, 1}));

    // Nothing at all, a description left open, a value left out, a word for a number and an
    // unknown word. The test asks for some exception, not for a certain kind.
    for (const char* broken : {"", "{", R"({"queue": })", R"({"queue": "high"})", R"({"passes": [{"cull": "all"}]})"})
        EXPECT_THROW(Shader::parse("broken", broken), std::exception) << broken;
}

TEST(Cameras, FindTheWayFromThePictureBack) {
    View view;
    view.position = {3, 20, -40};
    view.rotation = quat::euler(25, -10, 0);
    // The picture fills the middle half of the screen's width, so a way back that forgot the area
    // would miss the point.
    view.area = {0.25f, 0, 0.5f, 1};
    for (const bool ortho : {false, true}) {
        view.ortho = ortho;
        for (const vec3 point : {vec3{0, 0, 0}, vec3{10, 2, 5}, vec3{-7, 0, -12}}) {
            const vec3 screen = view.toScreen(point), share = view.toView(point);
            // The depth goes along as the third number, since a spot on the screen alone stands
            // for a whole line of points.
            EXPECT_LT(distance(view.toWorld(screen.xy(), screen.z), point), 0.01f);
            const vec4 clip = view.matrix() * vec4{point.x, point.y, point.z, 1};          // as the painter sees it
            // Shares run from 0 to 1 and clip space from -1 to 1, hence twice the share less one.
            EXPECT_NEAR(clip.x / clip.w, share.x * 2 - 1, 1e-4f);
            EXPECT_NEAR(clip.y / clip.w, share.y * 2 - 1, 1e-4f);
        }
        // A point exactly beside the camera has no depth, and a perspective view would divide by
        // it. The result must still be finite.
        const vec3 beside = view.toScreen(view.position + view.rotation.right());
        EXPECT_TRUE(std::isfinite(beside.x) && std::isfinite(beside.y) && beside.z < 1e-4f);
    }
    const vec3 ground = groundPoint(view.ray({0.5f, 0.5f}));
    EXPECT_NEAR(ground.y, 0, 1e-3f);
    // A ray that goes straight up never meets the ground and gives back its own start.
    EXPECT_EQ(groundPoint({{0, 5, 0}, vecUp}), (vec3{0, 5, 0}));
}
