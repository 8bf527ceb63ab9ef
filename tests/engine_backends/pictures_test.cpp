// Reference pictures of the sample scenes. Both pictures are averaged down to a quarter of their width and height
// first, so that another driver's edges do no harm. After a wanted change, look at what the failing test wrote, and run
// it with ACCEPT_PICTURES=1 to renew the references.
#include <filesystem>
#include <fstream>

#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/shown.h"

using namespace engine;

// A place for the camera and the name of its reference picture, without the ending.
struct Shot {
    const char* name;
    vec3 position, rotation;
    float fov;
};
// These are all views of one scene. A new row fails until its reference has been written with
// ACCEPT_PICTURES.
constexpr Shot shots[] = {
    {"attack", {25, 14.5f, -33}, {25, 4, 0}, 34},
    {"duel", {25.5f, 1.6f, -8.5f}, {5, 12, 0}, 40},
    {"goal", {38, 3, -9}, {8, 42, 0}, 50},
    {"stands", {-20, 6, 10}, {0, 150, 0}, 70},
};

// Goes through the bytes of the small picture: i / 4 is the pixel and i % 4 the channel. At a
// width of 167, byte 673 is channel 1 of pixel 168, whose block begins at x = 4, y = 4. Rows and
// columns that do not fill a block of four are dropped.
Picture quarter(const Picture& large) {
    Picture small{large.width / 4, large.height / 4, {}};
    for (int i = 0; i < small.width * small.height * 4; ++i) {
        const int x = i / 4 % small.width * 4, y = i / 4 / small.width * 4;
        int sum = 0;
        for (int k = 0; k < 16; ++k) sum += large.pixels[((y + k / 4) * large.width + x + k % 4) * 4 + i % 4];
        // Adding 8, half of 16, rounds to the nearest value instead of down.
        small.pixels.push_back(static_cast<uint8_t>((sum + 8) / 16));
    }
    return small;
}

void save(const std::string& path, const Picture& picture) {
    // An ofstream does not create folders, and without them the picture would be lost silently.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << encodePng(picture);
}

// When accepting, the reference is written first and then read back, so the comparison still runs.
// An ASSERT leaves this function but not the test, so the other shots are still compared.
void expectAsBefore(Engine& game, const std::string& name) {
    const std::string reference = "tests/engine_backends/pictures/" + name, found = testing::TempDir() + "pictures/";
    const Picture seen = quarter(game.picture());
    if (std::getenv("ACCEPT_PICTURES")) save(reference, seen);
    std::ifstream file(reference, std::ios::binary);
    ASSERT_TRUE(file) << reference;
    const Picture wanted = decodePicture(std::string(std::istreambuf_iterator<char>(file), {}));
    // The loop below uses one index for both pictures, so their sizes must agree.
    ASSERT_EQ(wanted.pixels.size(), seen.pixels.size()) << name;

    Picture difference = wanted;
    int worst = 0;
    double sum = 0;
    for (size_t i = 0; i < seen.pixels.size(); ++i) {
        const int off = std::abs(seen.pixels[i] - wanted.pixels[i]);
        // Differences are made ten times stronger to be visible, and capped: 12 becomes 120, 26
        // and more become 255. Alpha is set to full, or the picture would be transparent where
        // both agree.
        difference.pixels[i] = static_cast<uint8_t>(i % 4 == 3 ? 255 : std::min(off * 10, 255));
        worst = std::max(worst, off);
        sum += off;
    }
    // Both limits must hold: no byte may be off by more than 12, and the mean may not exceed 1,
    // which catches a slight change of the whole picture.
    if (worst <= 12 && sum / seen.pixels.size() <= 1) return;
    save(found + name, seen);
    save(found + "difference_" + name, difference);
    ADD_FAILURE() << name << " is off by " << worst << " at most: see " << found;
}

TEST(Pictures, SampleScenesLookAsTheyDid) {
    readAssetsFrom("data");
    Engine game({.mode = Mode::offscreen, .width = 668, .height = 376}, openOffscreen());
    ASSERT_TRUE(loadScene("match"));
    const Handle<Camera> camera = mainCamera();
    ASSERT_TRUE(camera);
    for (const Shot& shot : shots) {
        camera->node->setPosition(shot.position);
        camera->node->setEuler(shot.rotation);
        camera->lens.fov = shot.fov;
        game.frame();
        expectAsBefore(game, std::string(shot.name) + ".png");
    }
    EXPECT_LT(game.counts().calls, 500);
    EXPECT_LT(game.counts().triangles, 100000);

    ASSERT_TRUE(loadScene("windows"));
    for (int i = 0; i < 40; ++i) game.frame();                   // until the window stands open
    expectAsBefore(game, "squad.png");
}
