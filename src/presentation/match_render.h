#pragma once
// The scene side of a running match: ball, footballers and officials. Whoever runs the match tells it in each frame how
// much of the logic interval has passed. It reads the match and never writes into it.
#include "core/event.h"
#include "presentation/ball_render.h"
#include "presentation/lesson_marks.h"
#include "presentation/looks/team_looks.h"
#include "presentation/minimap.h"
#include "presentation/officials.h"
#include "presentation/pitch_effects.h"
#include "presentation/player_render.h"
#include "presentation/team_render.h"

struct GameMatch;

class MatchRender {
  public:
    MatchRender(GameMatch& match, std::string sceneName);

    /// Over several frames: a phone needs a while for all these figures. Seconds of work before the next one is drawn;
    /// one for each figure took longer than the figures.
    static constexpr double longestSlice = 0.05;
    Routine load();
    void onRenderUpdate(float lerp);
    float progress() const { return loadProgress; }

    Minimap* minimap() const { return map.get(); }     ///< null until the match has loaded
    const std::vector<std::unique_ptr<PlayerRender>>& playerRenders() const { return players; }    ///< without officials
    PlayerRender* getPlayerRender(const Player& player) const;   ///< null for somebody who is not on the pitch
    TeamLooks& looksOf(TeamCamp camp) { return camp == TeamCamp::A ? looksOfA : looksOfB; }

  private:
    void onPlayerListChanged();
    void onMatchStateChange();
    void showFlagsAndCard() const;
    void showPieces();

    GameMatch& match;
    const std::string sceneName;
    LoadProgress loadProgress;
    bool isOff = false;                                // to measure what all of it costs
    TeamLooks looksOfA, looksOfB;
    BallRender ball;
    TeamRender teamA, teamB;
    std::vector<std::unique_ptr<PlayerRender>> players, officials;       // the referee, the left and the right linesman
    OfficialsThings things;                            // when there are three
    std::optional<PitchEffects> effects;               // of the pitch, once it has loaded
    std::unique_ptr<Minimap> map;                      // once all are loaded
    std::unique_ptr<LessonMarks> lesson;               // in the tutorial
    Connection listening, listeningToStates;
};
