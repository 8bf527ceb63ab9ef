#pragma once
// A few footballers and the ball in one situation, to practise or to watch one thing: a dribble, a pass, a duel.
#include "game/match/game_match.h"

/// Written when an attempt is over.
struct DrillKept {
    bool resetFlag = false;                            ///< it begins anew,
    XNumber resetTime;                                 ///< three seconds later: those that have gone by
    FIELDS(DrillKept, resetFlag, resetTime)
};

struct MatchDrill final : GameMatch, DrillKept {
    /// What makes one drill different from the others.
    struct Kind {
        MatchTypeEnum type;
        void (*begin)(MatchDrill&);
        void (*watch)(MatchDrill&, XNumber deltaTime) = nullptr;   ///< in each frame
    };
    explicit MatchDrill(const Kind& kind) : kind(kind) {}
    /// Null for other kinds of match.
    static const Kind* find(MatchTypeEnum type);

  protected:
    void Loading() override { createTeams(); }
    void setFoulSliding(const CollisionInfo&, Player&) override {}         ///< nobody whistles in a drill
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo&) override { if (kind.watch) kind.watch(*this, deltaTime); }

  private:
    const Kind& kind;
    std::array<Connection, 3> heardFromPitch;
};
