#pragma once
// The referee has seen something. These states decide how play goes on, and last no longer than that takes.
#include "match/records.h"
#include "match/states/match_state.h"

struct QuickFreeKick;

/// `kickCamp` was offside. The others get a free kick there, or a goal kick near their own goal.
struct MatchState_OffSide final : MatchBaseState, ISetParam<OffsideData> {
    ENUM_INSIDE(SubState, None, Wait2Judge)
    SubState mState = SubState::None;
    XVector3 mOffSidePos;
    FIELDS_WITH_BASE(MatchState_OffSide, MatchBaseState, mState, mOffSidePos)

    void setParam(OffsideData offside) override { mOffSidePos = offside.OffsidePos; }
    XVector3 getKickPoint() override { return mOffSidePos; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
};

/// `kickCamp` committed a foul. The referee lets play go on for up to a second while that is better for the others, or two until a user's
/// man has reached the free ball.
struct MatchState_FoulSliding final : MatchBaseState, ISetParam<FoulSliding> {
    ENUM_INSIDE(SubState, None, Wait2Judge, JudgeCardTime, JudgeAttackTime, JudgeAttackWin, JudgeDefendWin)
    SubState mSubState = SubState::None;
    FoulSliding mFoulSliding;
    ReferManCard card{};
    int goal_record = 0;                               ///< what the others had scored when it happened
    FIELDS_WITH_BASE(MatchState_FoulSliding, MatchBaseState, mSubState, mFoulSliding, card, goal_record)

    void setParam(FoulSliding foul) override { mFoulSliding = foul; }
    XVector3 getKickPoint() override { return mFoulSliding.pPosition; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

    void judgeRightNow() { mSubState = SubState::JudgeAttackTime; }            ///< without the usual waiting
    bool isFoulerGoal(TeamCamp camp) const { return camp == mFoulSliding.pTeamCamp; }
    bool isAttackBeneficial() const;                   ///< the others would rather play on

  private:
    FoulShowType judgeCard();
    void prepareShow(FoulShowType show) const;         ///< what the referee will show, and how the fouler takes it
    void book() const;                                 ///< for the report
    void endAdvantage(bool isPlayed);
    void restart();
    std::optional<QuickFreeKick> quickFreeKick() const;
    bool isUsersChance() const;
};
