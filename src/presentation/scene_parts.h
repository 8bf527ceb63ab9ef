#pragma once
// Small components that people put on the objects of a pitch's scene.
#include "engine/shown.h"

struct Player;

/// On a figure: whose it is. For developers it also draws one of the areas in which he reaches the ball.
struct PlayerFlag : engine::Component {
    static inline int area3DId = 0;                    ///< a row of "match/Area3DData"; 0: none
    int playerId = 0;
    FIELDS(PlayerFlag, playerId)

    static void AttachInfo(engine::Handle<engine::Node> figure, const Player& player);
    static const Player* GetInfo(engine::Handle<engine::Node> figure);     ///< null on other objects
    void everyFrame() override;

  private:
    const Player* player = nullptr;                    // the figure ends before him
};

/// On the lamp that lights the footballers.
struct PlayerMainLight : engine::Component {
    float NVStrength = 0.5f, EnvStrength = 1;
    void created() override;
    FIELDS(PlayerMainLight, NVStrength, EnvStrength)
};

/// On nets and flags: once the match is over they stand still, and are drawn even where they seem out of the picture.
struct BoundsScaler : engine::Component {
    float scale = 5;
    static void apply();                               ///< to all of the scene, for good
    FIELDS(BoundsScaler, scale)
};
