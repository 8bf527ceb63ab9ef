#pragma once
// A few footballers and the ball in one situation, to practise or to watch one thing: a dribble, a pass, a duel.
#include <functional>
#include <optional>

#include "match/game_match.h"

/// The kind of run that a training is about. Throws std::out_of_range for `All`, which is none.
MoveType GetMoveType(FreeMoveTrainType trainType);

/// Written when an attempt is over.
struct DrillKept {
    bool resetFlag = false;                            ///< it begins anew,
    XNumber resetTime;                                 ///< three seconds later: those that have gone by
    // Of shots at a goalkeeper:
    ENUM_INSIDE(Status, WaitKick, Goal, Other)
    Status mStatus = Status::WaitKick;                 ///< to come; in the goal or out of play; under way
    std::optional<XNumber> mCountdownTime;             ///< seconds until the next shot, or the next attempt
    // Of runs to a point, by their place in the match's list of men:
    int aiNum = 0;                                     ///< who goes where the user points
    int runNum = 1;                                    ///< who runs to and fro between two places, for comparison
    XVector2 runStartPos{-15, 18}, runTargetPos{15, 18};
    FIELDS(DrillKept, resetFlag, resetTime, mStatus, mCountdownTime, aiNum, runNum, runStartPos, runTargetPos)
};

struct MatchDrill final : GameMatch, DrillKept {
    /// What makes one drill different from the others.
    struct Kind {
        MatchTypeEnum type;
        void (*begin)(MatchDrill&);
        void (*watch)(MatchDrill&, XNumber deltaTime) = nullptr;   ///< in each frame
        void (*steer)(MatchDrill&, XNumber deltaTime) = nullptr;   ///< the same, before the footballers move
        void (*end)(MatchDrill&, bool isGoal) = nullptr;   ///< the ball is in a goal or out of play; else it begins anew
    };
    explicit MatchDrill(const Kind& kind) : kind(kind) {}
    /// Null for other kinds of match.
    static const Kind* find(MatchTypeEnum type);
    /// In the drill of running: where the user points on the pitch now, or did when the match was recorded.
    std::function<std::optional<XVector2>()> clickedPoint = [] { return std::nullopt; };

  protected:
    void Loading() override { createTeams(); }
    void setFoulSliding(const CollisionInfo&, Player&) override {}         ///< nobody whistles in a drill
    void InitCompleted() override;
    bool executeOwnCmd(const ICommand& command) override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo&) override { if (kind.watch) kind.watch(*this, deltaTime); }

  private:
    const Kind& kind;
    std::array<Connection, 4> heard;
};
