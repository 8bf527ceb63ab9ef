#pragma once
// Arrows on the grass for whoever steers a side here: under his footballer, where he steers him, and under the team-mate
// whom he has called to help, where that one is heading.
#include "engine/node.h"
#include "engine/shown.h"

struct MatchTeam;
struct Player;

class TeamRender {
  public:
    explicit TeamRender(const MatchTeam& team) : team(team) {}
    ~TeamRender();
    TeamRender(const TeamRender&) = delete;

    void load();
    void onRenderUpdate(float lerp);

  private:
    struct Arrow {
        engine::Handle<engine::Node> node;
        engine::Asset<engine::Material> look;
        vec3 direction;                                // in the last picture; zero when it was not seen
        void load();
        void show(const Player& player, vec3 towards, float lerp, bool isSteady);
        void hide();
    };
    bool isShown() const;
    static void showHeading(Arrow& arrow, const Player& player, float lerp, bool wasShown);
    void showSteering(float lerp);
    void showHelper(float lerp);

    const MatchTeam& team;
    Arrow steering, helping;
    bool defended = false;                             // in the last picture he was steered to defend
    const Player* helper = nullptr;                    // in the last picture; only compared
};
