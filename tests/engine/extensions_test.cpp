// Small operations on what is shown, and the binary forms of models.
#include "engine/extensions.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "serialization/by_name.h"

using namespace engine;

/// Writes a value in the named form and reads it back.
template <class T> std::shared_ptr<T> throughForm(const char* name, const T& value, size_t* bytes = nullptr) {
    // The form is looked up by its name, so one C++ type can travel in several forms, as Mesh does
    // below under "Mesh" and "SubMesh".
    Writer out;
    write(out, *findRegistered(name)->type, &value);
    if (bytes) *bytes = out.size();
    Reader in(out.bytes());
    const AnyValue made = XBufferFactory::deserialize(name, in);
    // Bytes left over mean that reading and writing disagree on the form, even where the value
    // itself looks right.
    EXPECT_EQ(in.left(), 0u) << name << ": " << in.error();
    return std::static_pointer_cast<T>(made.value);
}

TEST(ModelForms, MeshesKeepAllTheirTriangles) {
    registerModelForms();
    Mesh mesh = *Mesh::combine({Mesh::quad(), Mesh::quad()}, false);
    // 0.75 and 0.25 have exact half-precision forms, so the weights can be compared for equality
    // in either precision. 255 is the largest bone number that fits in a byte.
    mesh.weights.assign(mesh.vertices.size(), {{0.75f, 0.25f, 0, 0}, {3, 255, 0, 0}});
    ASSERT_EQ(mesh.sections.size(), 2u);
    // "Mesh" folds both sections into one, which must still hold all 2 + 2 triangles; "SubMesh"
    // keeps them apart.
    const auto one = throughForm("Mesh", mesh), parts = throughForm("SubMesh", mesh);
    ASSERT_TRUE(one && parts);
    ASSERT_EQ(one->sections.size(), 1u);
    EXPECT_EQ(one->triangles(), 4);
    EXPECT_EQ(parts->sections, mesh.sections);
    EXPECT_EQ(parts->vertices, mesh.vertices);
    EXPECT_EQ(parts->weights, mesh.weights);

    mesh.sections.clear();
    EXPECT_EQ(throughForm("SubMesh", mesh)->vertices, mesh.vertices);

    // Four full weights and four one-byte bones take 4 * 4 + 4 = 20 bytes, with half weights 4 * 2
    // + 4 = 12. Halves round 0.1 and 0.9, so for them the test compares just the bones.
    const BoneWeight fine{{0.1f, 0.9f, 0, 0}, {1, 2, 3, 4}};
    size_t full = 0, half = 0;
    EXPECT_EQ(*throughForm("BoneWeight", fine, &full), fine);
    EXPECT_EQ(throughForm("HalfBoneWeight", fine, &half)->bones, fine.bones);
    EXPECT_EQ(full, 20u);
    EXPECT_EQ(half, 12u);
}

TEST(ModelForms, MaterialsPassOverPropertiesWithoutValue) {
    readAssetsFrom("data");
    Writer out;
    out.text("lit");
    out.number<int32_t>(2450);
    out.count(1), out.text("USE_CLOTH_COLOR");
    out.number<int32_t>(4);
    // Four properties follow, each with a name, a byte for its kind and a value whose length
    // depends on that kind. Kind 9 has no value: a reader that took bytes for it would misread the
    // three properties after it.
    out.count(4);
    out.text("_None"), out.number<uint8_t>(9);
    out.text("_Width"), out.number<uint8_t>(3), out.number<float>(0.5f);
    out.text("_Net"), out.number<uint8_t>(4), out.number<uint8_t>(1), write(out, vec4{2, 3, 0.5f, 0});      // no picture
    out.text("_Tint"), out.number<uint8_t>(0), write(out, Colour{1, 0, 0.5f, 1});
    Reader in(out.bytes());
    const Asset<Material> material = readMaterial(in);
    EXPECT_TRUE(in.ok() && in.left() == 0) << in.error();
    EXPECT_EQ(material->queue, 2450);
    EXPECT_TRUE(material->keyword("USE_CLOTH_COLOR"));
    EXPECT_EQ(material->get<float>("_Width"), 0.5f);
    EXPECT_EQ(std::get<TextureSlot>(*material->find("_Net")).scale, (vec2{2, 3}));
    EXPECT_EQ(material->get<Colour>("_Tint"), (Colour{1, 0, 0.5f, 1}));
}

TEST(Extensions, AMaterialPutInPlaceOfAnOwnOneIsNotPaintedOver) {
    readAssetsFrom("data");
    ShownMesh ball;
    const Asset<Material> leather = makeAsset<Material>("lit");
    MaterialExtension::setSharedMaterial(ball, leather);
    ball.ownMaterial().set("_Wet", 1.0f);
    // From here on the ball must count as having no material of its own, so that ownMaterial()
    // copies leather again. Writing into leather itself would change everything that shares it.
    MaterialExtension::setSharedMaterial(ball, leather);
    ball.ownMaterial().set("_Wet", 0.5f);
    EXPECT_EQ(leather->get<float>("_Wet"), 0);
    EXPECT_EQ(ball.ownMaterial().get<float>("_Wet"), 0.5f);
}

TEST(Extensions, TurnsAreSoftenedBeyondTheirLimits) {
    const quat from = quat::euler(80, 30, 0), to = quat::euler(70, 90, 20);
    const QuaternionExtension::Limit free{360};
    EXPECT_LT(angle(QuaternionExtension::approach(from, to, free, free, free, free, free), to), 0.1f);
    // A start that is not a number must not spread into the result; the turn lands on its target
    // instead.
    EXPECT_LT(angle(QuaternionExtension::approach({NAN, 0, 0, 1}, to, free, free, free, free, free), to), 0.1f);
    // Only a quarter of what goes beyond 10 degrees is left of a turn by 50.
    const quat half = QuaternionExtension::approach(quat::euler(90, 0, 0), quat::euler(90, 50, 0), {10, 4}, free, free, free, free);
    // The first 10 degrees count in full and the other 40 shrink to 40 / 4, which makes 20.
    EXPECT_LT(angle(half, quat::euler(90, 20, 0)), 0.1f);
    EXPECT_NEAR(Vector3Extension::angleXZ({1, 0, 0}, {0, 2, 2}), 45, 0.001f);
}

TEST(Extensions, CodesAreMadeOfEqualModules) {
    const Asset<Texture> code = QrCodeHelper::GetTexture("https://example.org/a-longer-address", 100);
    ASSERT_TRUE(code);
    // Each module takes a whole number of pixels, so the picture may be smaller than asked: 29
    // modules at 3 pixels give 87, not 100.
    EXPECT_EQ(code->width() % 3, 0);
    EXPECT_EQ(QrCodeHelper::GetTexture("", 100), nullptr);
    EXPECT_EQ(QrCodeHelper::GetTexture("x", 20), nullptr);             // 21 modules
    // The largest QR code holds 2953 bytes, so no size of picture helps here.
    EXPECT_EQ(QrCodeHelper::GetTexture(std::string(5000, 'x'), 1000), nullptr);
}
