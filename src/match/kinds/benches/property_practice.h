#pragma once
// The benches on which single abilities are measured: running, shoving, dribbling, shooting. Each has a window, which
// sets it up here and shows what has been measured. docs/benches.md tells how to use them.
#include "football/commands.h"
#include "match/kinds/benches/bench.h"
#include "match/player/practice.h"

struct PropertyPracticeKept {
    PracticePropertyType practiceType = PracticePropertyType::None;    ///< what is measured
    FIELDS(PropertyPracticeKept, practiceType)
};

struct MatchPractice_Property final : BenchMatch, PropertyPracticeKept {
    PracticePropertyType GetPracticeType() const override { return practiceType; }

    /// 35 points in rows of seven, from the left goal line to the right and from greater z to smaller. From 1.
    XVector2 testPoint(int number) const;
    static constexpr int testPoints = 35;

    // ---- windows call these between two frames ----

    /// Both run at the same time, each as his `practice__runSpeed` says. `arrived` is called for each.
    void startRuns(std::function<void(PracticeData_RunSpeed&)> arrived);
    /// At full speed from one end to the other. Gives the match's frame in which that began.
    void startDribble(const PracticeData_Dribble& settings, std::function<void()> arrived);
    /// Plays one touch of a dribble again. False for a touch without a box.
    bool trainTouch(const DribbleTraining& touch);
    bool trainSteal(const StealTraining& steal);       ///< the same for one that takes the ball from somebody,
    bool trainStop(const StopTraining& stop);          ///< for a first touch,
    bool trainKick(const KickTraining& kick);          ///< and for a kick with a chosen speed
    /// Shoots so many times in a row, at once.
    void shootMany(const PracticeData_Shoot& settings, int count);
    /// The next shot counts, and `ended` is called when it is over.
    void judgeNextShot(std::function<void()> ended);
    void leaveToBench();                               ///< nobody steers, and nobody whistles
    PracticeData_Shoot& shooting() const { return *GetPlayer(testedPlayer)->practice_shoot; }

  protected:
    void Loading() override;
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;
    bool executeOwnCmd(const ICommand& command) override;

  private:
    std::function<void()> shotEnded;
    std::array<Connection, 2> heard;

    void clearPitch();
    template <class Training>
    bool train(bool isKnown, const Training& wanted, Training PracticeData_Dribble::*kind, XGoalHeadTypeEnum goal);
    void startRun(Player& runner, Player& other, const std::function<void(PracticeData_RunSpeed&)>& arrived);
    bool shoot(const PracticeData_Shoot& settings, bool mayBeManual);
    void aim(Player& shooter, const PracticeData_Shoot& settings, XGoalHeadTypeEnum goal) const;
    void startDuel(const CmdPropertyShoveEvent& duel);
    PracticeShootResults* judgedShot() const;          ///< null while none counts
    void endShot(PracticeShootResults& shot, PracticeShootResult result, int PracticeShootResults::*count);
};
