/*
 * Plays films in an offscreen engine where a frame lasts 0.1 seconds, so that frames can be
 * counted as film time. The first test reduces a picture to the mean of its channel bytes and
 * compares the film's beginning, a later moment and a second start. The other gives the player
 * bytes that are no film and expects it to stop by itself.
 */
#include <gtest/gtest.h>

#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/video.h"

using namespace engine;

TEST(Films, GoOnInTimeAndAgainFromTheirStart) {
    readAssetsFrom("data");
    Engine game({.mode = Mode::offscreen, .step = 0.1, .width = 200, .height = 100}, openOffscreen());
    const Handle<Camera> eye = newNode("eye")->add<Camera>();
    // The camera sees no layer and clears to black, so that what changes in brightness comes from
    // the film behind it.
    eye->lens.clear = Clear::colour, eye->lens.colour = Colour::black(), eye->lens.sees = 0;
    const Handle<VideoPlayer> player = newNode("film")->add<VideoPlayer>();
    player->camera = eye, player->place = VideoPlace::behindCamera, player->fit = VideoFit::stretch;
    player->clip = load<VideoClip>("video/openning");
    ASSERT_TRUE(player->clip);
    EXPECT_NEAR(player->clip->length, 10, 0.1f);
    EXPECT_EQ(player->clip->size, (vec2{848, 480}));

    const auto brightness = [&] {
        const Picture seen = game.picture();
        int64_t sum = 0;
        for (const uint8_t channel : seen.pixels) sum += channel;
        return float(sum) / float(seen.pixels.size());
    };
    int ends = 0;
    const Connection hears = player->ended.add([&] { ++ends; });
    player->play();
    game.frame();
    const float dark = brightness();  // it fades in
    // Thirty frames are 3 of the film's 10 seconds.
    for (int i = 0; i < 30; ++i) game.frame();
    EXPECT_GT(brightness(), 1.3f * dark);
    while (player->playing()) game.frame();
    EXPECT_EQ(ends, 1);
    player->stop();
    player->play();
    game.frame();
    EXPECT_NEAR(brightness(), dark, 3);
}

TEST(Films, WhatIsNoneEndsAtOnce) {
    Engine game({.mode = Mode::offscreen, .step = 0.1}, openOffscreen());
    const Handle<VideoPlayer> player = newNode("film")->add<VideoPlayer>();
    // The clip exists, so that the failure has to show in playing.
    player->clip = VideoClip::of("a text", {'n', 'o', ' ', 'f', 'i', 'l', 'm'});
    player->play();
    for (int i = 0; i < 3; ++i) game.frame();
    EXPECT_FALSE(player->playing());
}
