#pragma once
// One footballer shoots at a goalkeeper, many times from each place, with the abilities of one row after the other. The
// tables "match/QorShootTrainShootProp" and "match/QorShootTrainPlayerProp" say from where and with which.
#include "config/tables/training.h"
#include "match/kinds/benches/bench.h"

/// How one shot is set up.
struct QorShootConfig {
    XNumber shootAngle, shootStrength = 0.1_x;         ///< without a row: degrees as the row has them, and the charge
    XNumber xm = 1;                                    ///< metres of his run-up
    std::optional<XNumber> moveAngle;                  ///< of the run-up; else he runs at the goal
    XNumber onGoalLimit = XNumber::half;               ///< more than this part of the shots should not go in
    XVector2 shootPos{29, 0};
    QorShootTrainPlayerPropConfigItem abilities{.id = 0, .shootProp = 100, .shootStrongProp = 100, .shootHeadProp = 100,
        .radianProp = 100, .gkControllBallProp = 100, .gkReactionProp = 100, .gkSaveBallProp = 100};
    const QorShootTrainShootPropConfigItem* shootConfig = nullptr;
};

/// What has come of the shots from one place.
struct QorShootResult {
    XVector2 shootPos, key;                            ///< `key`: angle and strength of the set-up
    int totalShoot = 0, shootHitCount = 0, kickOutCount = 0, gkCatchCount = 0;
    float CalOnGoalRate() const { return float(shootHitCount) / float(totalShoot); }
    float CalKickInRate() const { return float(totalShoot - kickOutCount) / float(totalShoot); }   ///< on target
    float CalGkCatchRate() const { return float(totalShoot - kickOutCount - shootHitCount) / float(totalShoot); }
};

/// Which shot comes next: all places for the first row of abilities, then all for the next one.
struct QorShootTrainController {
    ENUM_INSIDE(ShootResultType, KickOut, ShootHit, GkCatch)

    void LoadConfigFromCSV();
    const QorShootConfig& GetShootConfig();
    bool NeedToShoot() const { return !isTrainOver && !isShooting; }
    void CalShootResult(const QorShootConfig& config, ShootResultType resultType);
    void MarkShootEnd();

    bool isShooting = false, isTrainOver = true;
    std::vector<std::vector<QorShootResult>> resultDicts;      ///< one list for each row of abilities that is done

  private:
    QorShootResult* find(const QorShootConfig& config);
    void JudgeOnGoalRate();
    void ShowResult() const;
    const QorShootTrainShootPropConfigItem& place() const { return shootPropConfigs[curConfigIndex % shootPropConfigs.size()]; }

    std::vector<QorShootTrainPlayerPropConfigItem> playerPropConfigs;
    std::vector<QorShootTrainShootPropConfigItem> shootPropConfigs;
    std::vector<QorShootResult> resultDict;            // of this row of abilities
    QorShootConfig curConfig;
    size_t curConfigIndex = 0, totalConfigIndex = 0;
    int curRepeatTimes = 0;
};

struct QorShootTrain final : BalancingRun {
    QorShootTrainController controller;

    void tryOut() override { controller.LoadConfigFromCSV(); }
    bool isOver() const override { return controller.isTrainOver; }
    std::string report() const override;

    /// The tables count degrees from one touch line over the goal to the other one. DRAWS.
    static XNumber GetRandomShootAngle(XVector2 angle);
    static XNumber GetRandomShootStrength(XVector2 strength);      ///< 0 to 1; the tables have hundredths. DRAWS

  protected:
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;

  private:
    QorShootConfig testConfig;                         // of the shot under way
    std::array<Connection, 2> heard;

    void TestShoot();
    void end(QorShootTrainController::ShootResultType result);
    void ResetTrainData();
};
