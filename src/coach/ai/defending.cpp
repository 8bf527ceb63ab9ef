// Defending: who has the attack under control, who has to brake, and how closely somebody marks his man.
#include "coach/ai/view.h"
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/tables.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/rules/defence_areas.h"
#include "match/rules/man_marking.h"

namespace {

struct CConditionAmIInEffectivelyDefenceArea {
    // The man aimed at is still needed then, to know whom to leave out. The others are the
    // outfield players of the defending side, and one who stands well is enough.
    bool isExcept = false;                             ///< asks for somebody else than him
    coach::AimPlayer aimPlayerType = coach::AimPlayer::Host;
    AreaEffectively area{};
    FIELDS(CConditionAmIInEffectivelyDefenceArea, isExcept, aimPlayerType, area)
    bool holds(const CoachView& now) const {
        CPlayer* const aim = now.GetAimPlayer(aimPlayerType);
        // Without a man to aim at the answer is no, even when it asks for the others.
        if (!aim) return false;
        return isExcept ? std::ranges::any_of(
                              now.match.GetDefenceTeam().playerList,
                              [&](CPlayer* mate) { return mate != aim && !mate->IsGk() && isEffective(now, *mate); })
                        : isEffective(now, *aim);
    }

  private:
    /// He takes part in defending against the ball's owner, and stands well: for where the ball will be played next, or
    /// while it is on its way for the man who goes for it.
    bool isEffective(const CoachView& now, CPlayer& player) const {
        // He takes part if he is the man his side controls, or if his present head goal is of the
        // kind DefenceControlelr. For anybody else no place is checked at all.
        if (now.match.GetDefenceTeam().GetControllPlayer() != &player &&
            !CCDataModule::Instance().CheckGoalType(player.CurrentHeadGoalType, HeadGoalType::DefenceControlelr))
            return false;
        // One test for both areas: Has asks CheckHas, any other value asks CheckCanBe.
        const auto check = [&](XVector2 place) {
            return area == AreaEffectively::Has ? player.CheckHas(place) : player.CheckCanBe(place);
        };
        if (check(GetCoachFP(player))) return true;
        const CPlayer* const attacker = now.match.GetAttackTeam().GetControllPlayer();
        // While the attacker dribbles or stops the ball, it stays with him and the first check
        // alone decides. After other kicks the point where he is predicted to be gets a second
        // chance.
        const bool isCarried =
            now.ball.CheckKickType(BallKickType::Dribble) || now.ball.CheckKickType(BallKickType::StopBall);
        return attacker && !isCarried && check(attacker->PredictPoint());
    }
};

struct CConditionInNeedStopArea {
    ENUM_INSIDE(AimPoint, ClassicPoint = 1, GoalPoint)
    coach::AimPlayer aimPlayerType = coach::AimPlayer::Host;
    AimPoint aimPoint = AimPoint::ClassicPoint;
    FIELDS(CConditionInNeedStopArea, aimPlayerType, aimPoint)
    bool holds(const CoachView& now) const {
        CPlayer* const aim = now.GetAimPlayer(aimPlayerType);
        if (!aim) return false;
        // Place and flag both come from the man aimed at, who need not be the host. GoalPoint
        // takes the point he is moving to at present.
        const XVector2 target =
            aimPoint == AimPoint::ClassicPoint ? aim->GetDefencePointClassic() : aim->targetMovePoint;
        return IsConditionInNeedStopArea(*aim, target, aim->isConditionInNeedStopArea);
    }
};

struct CConditionLockDefenseTarget {
    Closeness type = Closeness::Normal;
    FIELDS(CConditionLockDefenseTarget, type)
    bool holds(const CoachView& now) const {
        CMatchTeam& team = *now.host.team;
        // While his side attacks he has no man to mark, so the question fails for every closeness.
        const CPlayer* const man =
            team.isAttacking ? nullptr : team.defenseMatrixData->GetPlayerNeedDefenseTarget(&now.host);
        // Only the x coordinates go in, those of the man, the ball and the defended goal. How far
        // the man stands to the side makes no difference.
        return man && type == closenessTo(team, man->position.x, now.ball.GetBasePosition().x,
                                          now.match.GetDefenceTeam().OwnDoor->getCenter().x);
    }
};

struct CConditionNoOneDefenceMe {
    XNumber denfenceRange = 2;
    FIELDS(CConditionNoOneDefenceMe, denfenceRange)
    bool holds(const CoachView& now) const {
        const CPlayer* const nearest = now.host.oppTeam->GetNearest(now.host.position2D(), FormationPoint::Zero);
        // With no opponent found he is free. An opponent at exactly the range does not disturb
        // him: with 2, a distance of 2 holds and 1.9 does not.
        return !nearest || XVector2::Distance(now.host.position2D(), nearest->position2D()) >= denfenceRange;
    }
};

struct CConditionHaveTeammatesInRange {
    XNumber distanceNearestTeammate = 1;
    FIELDS(CConditionHaveTeammatesInRange, distanceNearestTeammate)
    bool holds(const CoachView& now) const {
        const CPlayer* const mate = now.host.GetNearestTeammate();
        // The other way round from the question above: nobody found means no, and exactly the
        // distance still counts as in range.
        return mate && XVector2::Distance(now.host.position2D(), mate->position2D()) <= distanceNearestTeammate;
    }
};

/// An attacker whom nobody marks comes into his area. WRITES the answer, which makes the area larger.
bool comesSomebody(const CoachView& now) {
    CPlayer& host = now.host;
    const CMatchTeam &team = *host.team, &attackers = *host.oppTeam;
    const auto isMarked = [&](const CPlayer* attacker) {
        const CPlayer* const marker = team.defenseMatrixData->GetPlayerDefenser(attacker);
        // A marker from the back line does not count here, so his man may still be reported. One
        // given by the offside data counts in any case.
        return (marker && marker->formationCurrent.formationLine != FormationLine::BackLine) ||
               team.defenseDeployByOffsideData->GetPDSDefencer(attacker);
    };
    // A reference to the host's own field, so the answer of the last call is still in it when the
    // loop starts.
    bool& isThere = host.isExistAttackerInMyDefenceArea;
    const DefenceAreaResult entering = host.GetDefenceTriggeringArea();
    for (const CPlayer* const attacker : attackers.playerList) {
        if (attacker == attackers.GetControllPlayer() || attacker->IsGk() || isMarked(attacker)) continue;
        // The old answer is read and cleared in one step. If it was yes, the first attacker to get
        // this far is measured against the dispense area, and those after him against the
        // triggering one.
        const DefenceAreaResult area = std::exchange(isThere, false) ? host.GetDefenceDispenseArea() : entering;
        const XVector2 his = attacker->PredictPoint(), target = attacker->targetMovePoint;
        // How much further the attacker has to go to his target than the host has strayed from his
        // base position. With 12 to go and the host 10 away it is 2, which still counts; with 13
        // to go it is 3 and does not.
        const XNumber later =
            XVector2::Distance(his, target) - XVector2::Distance(host.PredictPoint(), host.GetBasePosition());
        // Two ways to count: he is in the area already, or he is heading into the triggering area
        // and is not too far behind. The assignment stores the yes for the next call and returns
        // it.
        if (area.CheckIn(his) || (entering.CheckIn(target) && later <= 2)) return isThere = true;
    }
    return false;
}

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<CConditionAmIInEffectivelyDefenceArea>, leaf<CConditionInNeedStopArea>, leaf<CConditionLockDefenseTarget>,
    leaf<CConditionNoOneDefenceMe>, leaf<CConditionHaveTeammatesInRange>,

    {"CConditionLockDefenseTargetByOffsideLine",
     [](const CoachView& now) {
         const CMatchTeam& team = *now.host.team;
         // The side is asked first, so the offside data is not consulted while his team attacks.
         return !team.isAttacking && team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&now.host) != nullptr;
     }},
    {"CConditionCheckThereIsSupplyPlayerInMyHome", [](const CoachView& now) { return comesSomebody(now); }},
};
extern const std::span<const Leaf> coachDefenceLeaves = leaves;
