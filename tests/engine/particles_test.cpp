// Clouds of particles: how many there are, where they go, and which frame of a sheet they show.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/particles.h"

using namespace engine;

TEST(Particles, AreBornFallAndEnd) {
    Engine engine({.step = 0.1});
    const Handle<Particles> cloud = newNode("cloud")->add<Particles>();
    cloud->length = 1, cloud->loops = false, cloud->rate = 20, cloud->maxCount = 25;
    cloud->bursts = {{0, 5}, {0.45f, 100}};
    cloud->life = {0.75f, 0.75f}, cloud->speed = {2, 2}, cloud->angle = 0, cloud->radius = 0, cloud->gravity = 1;
    const auto frames = [&](int count) { while (count-- > 0) engine.frame(); };
    frames(1);
    EXPECT_EQ(cloud->live().size(), 7u);                       // the burst at the start, and a tenth of a second's
    EXPECT_EQ(cloud->live()[0].velocity, (vec3{0, 0, 2}));
    frames(4);
    EXPECT_EQ(cloud->live().size(), 25u);                      // the second burst fills it up
    const Particle& first = cloud->live()[0];
    EXPECT_NEAR(first.position.z, 0.8f, 1e-4f);
    EXPECT_LT(first.position.y, -0.7f);
    frames(20);
    EXPECT_FALSE(cloud->playing());
    cloud->node->setActive(false);
    cloud->node->setActive(true);
    EXPECT_TRUE(cloud->emitting());                            // it begins anew

    Particle half{.lifeLeft = 0.5f, .life = 1, .seed = 15};
    cloud->across = 4, cloud->down = 2;
    EXPECT_EQ(cloud->frameOf(half), (Area{}));
    cloud->sheet = PictureSheet::whole;
    EXPECT_EQ(cloud->frameOf(half), (Area{0, 0.5f, 0.25f, 0.5f}));
    cloud->sheet = PictureSheet::row;
    EXPECT_EQ(cloud->frameOf(half), (Area{0.5f, 0, 0.25f, 0.5f}));
    cloud->frame = Range{0, 0.25f};
    EXPECT_EQ(cloud->frameOf(half), (Area{0.25f, 0, 0.25f, 0.5f}));
}
