#pragma once
// The scene side of a running match: ball, footballers and officials. Whoever runs the match tells it in each frame how
// much of the logic interval has passed. It reads the match and never writes into it.
#include "core/event.h"
#include "presentation/ball_render.h"
#include "presentation/looks/team_looks.h"
#include "presentation/lesson_marks.h"
#include "presentation/minimap.h"
#include "presentation/player_render.h"
#include "presentation/team_render.h"

struct GameMatch;

class MatchRender {
  public:
    MatchRender(GameMatch& match, std::string sceneName);
    ~MatchRender();

    /// Over several frames: a phone needs a while for all these figures.
    Routine load();
    void onRenderUpdate(float lerp);
    float progress() const { return loadProgress; }

    /// "1;2" is 1, 2, 2; what is missing repeats the last one, and no text gives the default.
    Minimap* minimap() const { return map.get(); }     ///< null until the match has loaded
    static vec3 parseEffectVector3(std::string_view value, vec3 defaultValue);
    const std::vector<std::unique_ptr<PlayerRender>>& playerRenders() const { return players; }    ///< without officials
    PlayerRender* getPlayerRender(const Player& player) const;   ///< null for somebody who is not on the pitch
    TeamLooks& looksOf(TeamCamp camp) { return camp == TeamCamp::A ? looksOfA : looksOfB; }

  private:
    void onPlayerListChanged();
    void onMatchStateChange();
    void showFlagsAndCard();
    void showPieces();
    void makeEffects();
    void showGoalEffects(bool shown);

    GameMatch& match;
    const std::string sceneName;
    LoadProgress loadProgress;
    TeamLooks looksOfA, looksOfB;
    BallRender ball;
    TeamRender teamA, teamB;
    std::vector<std::unique_ptr<PlayerRender>> players, officials;       // the referee, the left and the right linesman
    std::array<engine::Handle<engine::Node>, 2> flags; // of the linesmen
    engine::Handle<engine::Node> card;
    std::vector<engine::Handle<engine::Node>> effects; // of the pitch: those that are always there,
    std::vector<engine::Handle<engine::Node>> goalEffects;       // and those while a goal is cheered
    bool showGoalEffect = false;
    std::unique_ptr<Minimap> map;                      // once all are loaded
    std::unique_ptr<LessonMarks> lesson;               // in the tutorial
    Connection listening, listeningToStates;
};
