#pragma once
// Goals: what a footballer, referee or linesman does.
//
// For each thing that may be asked of him he has a head goal, with a tree of goals below it (see goal_config.h). Once a
// frame the tree is asked whether there is anything left to do. On the way down each inner goal chooses one child, so
// that the choices lead to one leaf: the action that he should be in now. The goal manager decides whether it may break
// off the one that he is in.
//
//     Sequence                    the first child with something left to do
//         GetBallSelector         chooses a child
//             StopBall            an action
//         ShouldAfterBall         the first child while a condition holds, else the second
//             AfterBall
//
// Goals are made once for each footballer and may remember things between frames. What they remember stands in their
// field list, so that two matches can be compared.
#include <memory>
#include <optional>
#include <vector>

#include "football/goal_types.h"
#include "math/vectors.h"

struct Football;
struct GoalKind;
struct Player;
struct TopGoal;
struct XBaseActionGoal;
struct XGoalManager;
enum class InputStatus : int32_t;

struct XBaseGoal {
    // Set when the tree is built.
    XGoalManager* mGoalManager = nullptr;
    TopGoal* top = nullptr;                            ///< the head goal whose tree this is part of
    Player* mOwner = nullptr;
    Football* ball = nullptr;
    const GoalKind* kind = nullptr;                    ///< its row in the table of goals
    XGoalTypeEnum pType{};
    XGoalHeadTypeEnum pRefHeadType{};                  ///< the head goal for which it was described: trees are reused

    virtual ~XBaseGoal() = default;

    /// What is left to do? Once a frame, on the way down to the leaf. Many goals write the footballer's target here.
    virtual XGoalStatusEnum onCheckGoalStatus() = 0;
    /// The leaf to which the last choices lead; null where there is none.
    virtual XBaseActionGoal* getExpectActionGoal() = 0;
    virtual void onExcute() {}                         ///< starts the action

    virtual void OnInit() {}                           ///< once, when all trees of the footballer are built
    // For the whole tree, not only for what is chosen.
    virtual void onEnter() {}                          ///< the head goal is asked for
    virtual void onLeave() {}                          ///< it no longer is
    virtual void onReset() {}

    /// Where it leads; nothing when it doesn't know such a point. MAY DRAW AND WRITE, like a check of its status.
    virtual std::optional<XVector2> getGoalPosition() { return {}; }

    // ---- asked while the action runs, about the one that wants to replace it ----

    virtual bool onCurrentGoalNoBreak(XGoalTypeEnum) { return false; }     ///< it may not
    virtual bool onCurrentGoalMustBreak(XGoalTypeEnum) { return false; }   ///< it must
    /// A collision may not wait until this action may be broken off.
    virtual bool couldBreakPassAction(XGoalHeadTypeEnum) { return false; }
    virtual void onLeave_Child() {}                    ///< another kind of action has replaced it

    // ---- asked before the action starts ----

    /// The footballer's motion may be broken off: should it be? Yes when his stick or his task has changed, else near
    /// the middle and the ends of a loop, where feet fit.
    virtual bool onCouldExcute_AnyOne(int currentAnimationHash);
    virtual void onSaveInput();                        ///< remembers the stick as it was when the action started

  protected:
    /// The ball is still where his foot will be in so many seconds. WRITES: if not, he gives it up.
    bool CheckCanKickBall(XNumber kickTime);
    bool CheckCanKickBallAndLookAtBallIfCouldnot(XNumber kickTime);
};

// ---- goals that act ----

struct XBaseActionGoal : XBaseGoal {
    XBaseActionGoal* getExpectActionGoal() override { return this; }
    /// Asked before all other rules: he may not even try.
    virtual bool couldExecute() { return true; }

  protected:
    bool IsInCurrentGoal() const;                      ///< it runs, and nothing else is asked of him
    /// The user's command is carried out: it counts for a third of a second more, and no other does.
    void startCommand(InputStatus status);
    void setKickDirectionByDir(XVector3 kickDir);      ///< all can see where he means to play the ball
    void setKickDirectionByTargetPos(XVector3 targetPos);
    /// His pass goes to `receiver`; null when it goes to nobody. The user sees an arrow.
    void SetRecivePassPlayer(Player* receiver);
    void watchGk();                                    ///< he looks at the opponents' goalkeeper
};

/// Sends him to a spot, and leaves the running to the next goal in the sequence.
struct PositionGoal : XBaseActionGoal {
    /// Nothing: he keeps the target that he has.
    virtual std::optional<XVector2> target(Player& host) = 0;
    XGoalStatusEnum onCheckGoalStatus() override;
};

// ---- goals that choose ----

/// Any goal with children.
struct XBaseConditionGoal : XBaseGoal {
    std::vector<std::unique_ptr<XBaseGoal>> mChilds;
    int mIndex = -1;                                   ///< the chosen one

    XBaseGoal* mCurrentChild() const {
        return mIndex >= 0 && mIndex < int(mChilds.size()) ? mChilds[mIndex].get() : nullptr;
    }
    XBaseActionGoal* getExpectActionGoal() override;
    void onExcute() override;
    void OnInit() override;
    void onEnter() override;
    void onLeave() override;
    std::optional<XVector2> getGoalPosition() override;   ///< the first that a child knows
};

/// The first child that has something left to do.
struct XBaseSequenceGoal : XBaseConditionGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
};

struct XBaseSelectorGoal : XBaseConditionGoal {
    /// The child to run. With one that does not exist there is nothing to do.
    virtual int onSelectIndex() = 0;
    XGoalStatusEnum onCheckGoalStatus() override;
    std::optional<XVector2> getGoalPosition() override;   ///< chooses anew
};

/// The first child while the condition holds, else the second.
struct XBaseIfElseGoal : XBaseSelectorGoal {
    virtual bool onCheckCondition() = 0;
    int onSelectIndex() final { return onCheckCondition() ? 0 : 1; }
};
