#pragma once
// Attacks of a passer and a shooter against a goalkeeper, as the table "match/MatchTrain" begins them. What comes of the
// shots is counted, to tune them against saves.
#include "config/tables/training.h"
#include "match/kinds/benches/bench.h"

struct MatchShootTrain final : BalancingRun {
    ENUM_INSIDE(TrainType, AllShoot, Shoot, ShootFlip, ShootPush)
    ENUM_INSIDE(SubState, End, Pause, Running, Next, Save, Wait2Pause)

    // ---- tools set these, ----

    int totalTrainTimes = 0;                           ///< attacks of each type
    TrainType targetType = TrainType::AllShoot;        ///< all: one type after the other, each counted by itself
    /// Cards of the lobby; an unknown one changes nothing.
    void setPlayerProperty(int passerId, int shooterId, int gkId);

    // ---- begin, and read what has come of it ----

    void Run();
    void Pause();                                      ///< this attack is over
    void Stop();
    void train();                                      ///< this attack goes on from where everybody is
    int getLeftTrainTimes() const { return leftTrainTimes; }
    SubState getTrainSubState() const { return curSubState; }
    /// A line with tabs between its columns, after the lines that there are already.
    std::string getTrainData(const std::string& existContent) const;

    void tryOut() override;
    bool isOver() const override { return curSubState == SubState::End; }
    std::string report() const override { return isOver() ? finished : getTrainData(finished); }
    void Back2Init() override;

  protected:
    void Loading() override;
    void InitCompleted() override;

  private:
    struct Counts {
        int shootCount = 0, shootHitCount = 0;         ///< attacks, and shots on target
        int score = 0, hitScore = 0;                   ///< goals, and those on target
        int gkCatchBallCount = 0, gkBlockOutCount = 0, exceptionCount = 0, overTimeCount = 0;
    };

    std::vector<MatchTrainConfigItem> trainConfigs;
    TrainType curTrainType = TrainType::AllShoot;
    int leftTrainTimes = 0;
    std::vector<const MatchTrainConfigItem*> runningTrainConfigs;      // of this type
    SubState curSubState = SubState::End;
    BallKickType lastKickType{};                       // a frame ago
    int lastRecordTeamShootHitCount = 0;               // side A's shots on target when this attack began
    int wait2PauseFrame = 0, overTimeFrameCount = 0;   // frames that are left
    Counts counts;
    double runStartTime = 0;
    std::string finished;                              // lines of the types before this one
    std::array<Connection, 3> heard;

    Player& passer() const;
    Player& shooter() const;
    Player& keeper() const;
    void initRunningTrainConfigs();
    void initTrainData();
    void watch();
    void watchShot();
    void recordData(bool catchBall, bool blockBall, bool goal);
    void end(bool catchBall = false, bool blockBall = false, bool goal = false);
};
