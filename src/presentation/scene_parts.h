#pragma once
// Small components that people put on the objects of a pitch's scene.
#include <optional>

#include "engine/shown.h"
#include "football/match_state.h"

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

/// On what dresses a stadium: it stays only where the game wants to show things of its kind.
struct MatchVenueShowTypeController : engine::Component {
    ENUM_INSIDE(ResType, None, Audience, Flags, VenueDetail, Venue)
    ResType resType = ResType::None;
    /// Of the match whose scene is loaded; who looks at a scene without a match sees all of it.
    static inline std::optional<MatchVenueShowType> shown;
    static bool stays(ResType kind, MatchVenueShowType shown);
    void created() override;
    FIELDS(MatchVenueShowTypeController, resType)
};

/// Plays all particles at its node and below again and again.
struct ParticleSystemIntervalPlay : engine::Component {
    float delay = 0, interval = 1;                     ///< seconds before the first time, and between two
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;
    FIELDS(ParticleSystemIntervalPlay, delay, interval)

  private:
    float countdown = 0;
};

/// On something that is to be drawn even where it seems out of the picture.
struct MeshBoundsScaler : engine::Component {
    float scale = 1000;
    void created() override;
    FIELDS(MeshBoundsScaler, scale)
};

/// On goals and flags: once the match is over they are drawn even where they seem out of the picture. Nets go on moving,
/// for highlights.
struct BoundsScaler : engine::Component {
    float scale = 5;
    static void apply();                               ///< to all of the scene, for good
    FIELDS(BoundsScaler, scale)
};
