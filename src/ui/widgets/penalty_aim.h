#pragma once
// How a user aims at a penalty, on a picture of the goal.
#include "engine/ui_controls.h"
#include "math/vectors.h"

class GoalDoor;

/// The taker swipes from the ball to a point of the goal: the quicker, the harder he shoots. One shot each time it appears.
struct PenaltyAttackControl : engine::Component {
    engine::Handle<engine::Box> shootAreaTrans, ballAreaTrans;     ///< the goal, and where the finger has to begin
    /// With the point in shares of the goal, and the energy up to 1. Both are 0 as long as nobody has shot.
    std::function<void(XVector2 point, XNumber energy)> onAttack;

    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch& touch) override { if (startShoot && !shooted && touch.finger == finger) PenaltyShoot(); }
    void pointerDragReady(engine::Touch&) override {}
    void switchedOn() override;
    FIELDS(PenaltyAttackControl, shootAreaTrans, ballAreaTrans)

  private:
    void PenaltyShoot();
    bool startShoot = false, shooted = false;
    int finger = 0;                                    ///< the one that swipes
    vec2 shootPoint, downPoint;
    double startShootTime = 0;
};

/// The goalkeeper's user chooses one of seven parts of the goal.
struct PenaltyDefenceControl : engine::Component {
    static constexpr int middle = 7;
    engine::Handle<engine::Box> dragAreaTrans;         ///< the goal
    engine::Handle<engine::Node> mover;                ///< shows what is chosen
    const GoalDoor* door = nullptr;                    ///< whose parts they are
    std::function<void(XVector2 point)> onDefence;
    int areaIndex = middle;

    void pointerDown(engine::Touch& touch) override { UpdatePosition(touch); }
    void pointerDrag(engine::Touch& touch) override { UpdatePosition(touch); }
    void pointerDragReady(engine::Touch&) override {}
    void switchedOn() override;
    FIELDS(PenaltyDefenceControl, dragAreaTrans, mover)

  private:
    void UpdatePosition(engine::Touch&);
};
