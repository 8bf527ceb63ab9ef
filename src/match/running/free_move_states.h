#pragma once
// Running without the ball. Free-move goals choose an animation, a point and a speed; the state leads the run there. It
// is entered anew with every choice.
#include "match/player/motion_records.h"

struct FreeMovesDataConfigItem;

class PlayerState_FreeMoveBase : public PlayerState_Base, public ISetParam<FreeMoveParam> {
  public:
    void setParam(FreeMoveParam given) override { param = given; }
    void onEnter() override;
    void onLogicUpdate(XNumber deltaTime) override;
    XNumber getFeetHeightThrehold() const override;
    XVector3 GetStartMoveDir() override { return startTargetMoveDir; }
    XVector3 GetTarMoveDir() override;
    std::optional<TarYaw> GetTarYaw() override;        ///< only where little is missing

    FIELDS(PlayerState_FreeMoveBase,
        param, isCanChangeSwitchAngle, startTargetMoveDir, pos_enter, pos_enterTarget, superRunTime)
    const Record& memory() const override { return fieldList(); }

  protected:
    FreeMoveParam param;
    bool isCanChangeSwitchAngle = false;               ///< a pretended turn runs: at its end the angle may be corrected

    virtual void UpdateMoveSpeedEnter();
    virtual void UpdateDirection() {}
    virtual void UpdateMoveSpeed(XNumber) {}

    XVector3 movePoint() const { return mOwner->motionEntity.pFreeMoveTempPoint; }
    const FreeMovesDataConfigItem* row() const { return mOwner->motionEntity.moveTypeConfig; }   ///< of his kind of run
    XVector2 GetTargetForward() const;
    void playAnim(int animHash);
    void FreeMoveSpeedUpdate(XNumber deltaTime);       ///< speeds up or brakes to the speed that he wants
    void FreeMoveDirectionUpdate(XNumber deltaTime);   ///< leads the run to the point, when the stride allows

  private:
    XVector3 startTargetMoveDir;
    XVector2 pos_enter, pos_enterTarget;               ///< where he was and where he went when his way last changed
    XNumber superRunTime = -1;                         ///< match time since when he sprints beyond himself; -1: he does not

    XNumber cappedInTurn(XNumber target, XNumber normal) const;
    XNumber superRun(XNumber target, XNumber now, XNumber normal);
};
