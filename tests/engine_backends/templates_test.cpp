// Every scene and figure of the sample data is built, drawn and forgotten: what is misspelt or missing shows in the log,
// and what leaks stays behind.
#include <filesystem>

#include "core/log.h"
#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/shown.h"

using namespace engine;

TEST(SampleTemplates, AreCompleteAndLeaveNothingBehind) {
    std::string complaints;
    const LogSink before = setLogSink([&](LogType, std::string_view line) {
        // Components of the floors above are not known here.
        if (!line.starts_with("unknown component type")) complaints.append(line).append("\n");
    });
    readAssetsFrom("data");
    {
        Engine game({.mode = Mode::offscreen, .width = 64, .height = 36}, openOffscreen());
        const Handle<Node> eye = newNode("eye");
        eye->add<Camera>();
        eye->setPosition({0, 1, -5});
        for (const char* folder : {"scenes", "models/poses", "models/effects"})
            for (const auto& file : std::filesystem::directory_iterator(std::string("data/") + folder)) {
                if (file.path().extension() != ".json") continue;
                const std::string path = std::string(folder) + "/" + file.path().stem().string();
                const size_t held = heldAssets();
                const Handle<Node> made = instantiate(load<Template>(path));
                ASSERT_TRUE(made) << path;
                game.frame();
                EXPECT_GT(game.counts().calls, 0) << path;
                destroyNow(made);
                game.frame();
                EXPECT_FALSE(made) << path;
                EXPECT_EQ(heldAssets(), held) << path;
            }
    }
    setLogSink(before);
    EXPECT_EQ(complaints, "");
}
