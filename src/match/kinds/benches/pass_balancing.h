#pragma once
// One footballer passes to another one, again and again. Once the ball rests, both are back where they were.
#include "match/kinds/benches/bench.h"

/// Tools show these names as they are.
ENUM(QorTrainMoveType, 静止, 慢速, 全速)                // he stands, runs, sprints

struct QorPassTrain final : BalancingRun {
    ENUM_INSIDE(QorPassTrainPassType, 传球, 直塞)      // a pass to his feet, a through ball

    // ---- tools set these. Angles as `AngleToDir` takes them ----

    XVector2 playerAPos, playerBPos{0, 10};            ///< from where he passes; where the other one waits
    XNumber playerAMoveAngle, playerBMoveAngle, playerAMoveDistance = 1;
    XNumber playerAPassStrength;                       ///< 0 to 1
    QorTrainMoveType playerAMoveType{}, playerBMoveType{};
    QorPassTrainPassType playerAPassType{};
    bool autoMode = false;                             ///< it passes by itself; else the user does

    // ---- and read these ----

    std::optional<XVector2> passPoint;                 ///< at which the last pass is aimed
    int passes = 0, received = 0;                      ///< that it has played, and that have arrived

    void ResetTrainData();                             ///< the next one
    Player* GetPlayerA() const { return GetPlayer(1000); }
    Player* GetPlayerB() const { return GetPlayer(1001); }

    void tryOut() override;
    bool isOver() const override { return passes > 10; }
    std::string report() const override;

  protected:
    TeamCamp whoBegins() const override { return TeamCamp::A; }
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;

  private:
    std::array<Connection, 2> heard;
    XNumber heldTime;                                  // seconds for which the receiver has had the ball
    void AutoPass(Player& player, XNumber energy, bool charging);
    void letPass();
};
