#pragma once
// What the commentary knows of a match: what has happened lately, and the facts that go with it. Match code tells it;
// a behaviour tree then asks and picks a line. Nothing here may reach the match.
#include <array>
#include <optional>

#include "core/event.h"
#include "football/narrator_event.h"
#include "match/fields.h"
#include "math/vectors.h"

class GoalDoor;
struct GameMatch;

struct Narrator {
    struct EventData {
        NarratorEvent nEvent{};
        XNumber timeIndex;                             ///< match time
    };

    explicit Narrator(GameMatch& match) : host(match) {}

    void Focus(NarratorEvent e, Player* eventKicker = nullptr, Player* eventTarget = nullptr);
    void Focus(NarratorEvent e, XVector2 position);    ///< of a free kick
    void FocusGoal(MatchTeam& team);                   ///< it has scored
    Event<NarratorEvent, Player*> onFocus;             ///< something has happened, and by whom; all facts are in

    int nextEventId = 0;                               ///< the line that shall be said next, 0 for none
    void doEvent(int eventId) { onDoEvent(nextEventId = eventId); }
    Event<int> onDoEvent;                              ///< the tree has picked this line

    // ---- what has happened ----

    /// 0 is the last event. Nothing is known beyond the tenth.
    EventData getHistoryEventData(int offset) const;
    NarratorEvent getHistoryEvent(int offset) const { return getHistoryEventData(offset).nEvent; }
    NarratorEvent getCurrentEvent() const { return getHistoryEvent(0); }
    NarratorEvent getLastEvent() const { return getHistoryEvent(1); }
    XNumber getCurrentEventFireTime() const { return getHistoryEventData(0).timeIndex; }
    bool checkNarratorEvents(std::span<const NarratorEvent> events) const;   ///< one of them is among these ten

    // ---- facts ----

    Player* kicker = nullptr;                          ///< of the last event
    Player* lastKicker = nullptr;                      ///< of the one before
    Player* target = nullptr;
    MatchTeam* lastGoalTeam = nullptr;
    bool lastGoalIsOwnGoal = false;
    std::array<EventData, 5> narratorEventsBeforeLastGoal;   ///< the last one first
    XVector2 freeKickPos;
    MatchTeam* lastShootTeam = nullptr;
    XNumber lastShootBallToDefenceDoorCenterDistance = XNumber::MaxValue;
    XNumber lastShootAngle;                            ///< degrees from the length of the pitch
    std::optional<XVector3> lastOutOfBottomBallPosition;   ///< a shot that missed went out there
    std::optional<XVector2> ballPosition4Area, lastBallPosition4Area;   ///< at the last event, and the one before
    /// A pass was stopped just now: how it lay to the attack, in degrees, and how long it was.
    std::optional<XNumber> passByStopAngleBetweenPdAndAd, passByStopDistance;

    // ---- questions of the tree. Where somebody is missing whom they are about, the answer is no ----

    /// How a measure must lie to a given value.
    ENUM_INSIDE(Than, Less = -1, Equal, Greater)

    bool CheckCurBallInRegion(CommentaryRegion region, bool isDefendSide) const;
    bool CheckLastBallInRegion(CommentaryRegion region, bool isDefendSide) const;
    bool IsUrgent() const;                             ///< the kicker is near the goal that he attacks
    bool IsShootHigh() const;
    bool IsShootWide() const;
    bool IsBallWillEnterMyDoor() const;
    bool IsBallWillEnterOppositeDoor() const;
    bool BallWillIntoDoor_A() const;
    bool BallWillIntoDoor_B() const;
    bool IsBallClose2BallControllerDoor() const;       ///< it is in the half of who has it
    bool CheckMatchTime(XNumber minutes, Than than) const;
    bool IsKickBallThisFrameAndTeamIsSame() const;     ///< from one man to another of his side
    bool IsKickBallThisFrameAndTeamIsDiffrent() const;
    bool CheckBallDis2OppTeamDoorCenter(XNumber distance, Than than) const;   ///< the goal that the kicker attacks
    bool CheckBallDis2DefenceTeamDoorCenter(XNumber distance, Than than) const;
    bool CheckGoalManSelfGoalCount(int count) const;   ///< so many had the scorer before this goal
    bool CheckBothTeamControllerDistance(XNumber distance, Than than) const;
    /// Side A's steered footballer is farther from the goal of who has the ball than side B's, or the other way.
    bool CheckBothTeamControllerDistance2BallControllerBottomLine(Than than) const;
    bool CheckBallIsheadingAttack(XNumber angle, Than than) const;   ///< from the way to the last kicker's own goal
    bool CheckBallIsheadingDefend(XNumber angle, Than than) const;   ///< from that to the defenders' goal
    bool NoOneElseBetweenControllerAndOppGK() const;   ///< yes, too, while nobody has the ball
    bool CheckCurrentMatchState(int state) const;
    bool CheckDsitanceBetweenLastShooterAndGK(XNumber distance, Than than) const;   ///< when he answers the shot
    /// Of a pass just played, along one axis of the pitch or over ground.
    enum class Along { ground, length, width };
    bool CheckDistanceBetweenPasserAndBallBasePosition(XNumber distance, Than than, Along dimension) const;
    bool CheckDistance2OpponentMinPlayer(XNumber distance, Than than) const;   ///< from the kicker

  private:
    void takeFacts();
    void takeShot();
    bool isShotOut() const { return getCurrentEvent() == NarratorEvent::BallOutsideOfBottomLine &&
                                    getLastEvent() == NarratorEvent::Shoot; }
    bool isInRegion(const std::optional<XVector2>& ball, CommentaryRegion region, bool isDefendSide) const;
    std::optional<XNumber> heightInDoor(const GoalDoor& door, XVector2 from) const;
    bool flightEndsIn(const MatchTeam& team, XVector2 from) const;
    bool isHeading(const MatchTeam* team, XNumber angle, Than than) const;

    GameMatch& host;
    std::array<EventData, 10> narratorEvents;
    int nextNarratorEventIdx = 0;
    XVector2 passBallPosition, passAttackDir;
};
