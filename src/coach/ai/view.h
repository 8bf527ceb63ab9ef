#pragma once
// What leaves of the coach mode's trees look at: the trees of footballers at one of them, that of the plan at the
// match.
#include <optional>

#include "ai/leaf.h"
#include "coach/player/player.h"
#include "football/team_ai.h"
#include "match/leaves/leaf_view.h"

struct CFootball;
struct CGameMatch;
struct CMatchTeam;
struct CoachScriptData;

struct CoachMatchView {
    CGameMatch& match;
    CFootball& ball;
    explicit CoachMatchView(CGameMatch& match);
    const CoachScriptData* plan() const;               ///< the script's entry that is being played, or null
};

struct CoachView : CoachMatchView {
    CPlayer& host;
    explicit CoachView(CPlayer& host);

    CPlayer* GetAimPlayer(coach::AimPlayer who) const; ///< null where there is nobody
    // WRITE as `CMatchTeam::GetOffsideCursor` does. Nothing where somebody is missing.
    std::optional<XVector2> GetPositionFromType(coach::PositionType type) const;
    std::optional<XVector2> GetVector2FromType(coach::Vector2Type type) const;
    XNumber GetLineByType(LineEnum line) const;
    /// The team-mate with most room around him who stands better than `host` by such distances, and not offside, or null.
    CPlayer* HavebetterAttackPositionTeammate(XNumber distanceX, XNumber distanceY, XNumber distanceDefencer,
                                              XNumber passDistance) const;
    /// Who has most room in the zone of the script's first or second event, or null.
    CPlayer* GetPassPlayerInEventArea(bool event1, bool opponents, bool opponentsZone) const;
    CPlayer* PassCenterFailedWithTeamMate() const;     ///< DRAWS. A central defender near a team-mate, or null
};

template <> inline constexpr ViewKind viewKind<CoachMatchView>{"a coach match"};
template <>
inline constexpr ViewKind viewKind<CoachView> =
    extendedView<CoachView, CoachMatchView>("a footballer of a coach match");

// How dangerous somebody is, and how well he can be passed to: 0 to 100.
XNumber attackScore(const CPlayer& player);
XNumber passScore(const CPlayer& player, XNumber attackScore);

/// He is where he has the attack under control (`CheckHas`), or will have it (`CheckCanBe`).
bool CheckEffectiveDefence(CPlayer& host, XVector2 place, bool was, bool isFpCloseBackLine, bool canBe);

/// As he runs he has to brake before he can turn to `target`. WRITES `wasIn`, the answer.
bool IsConditionInNeedStopArea(const CPlayer& host, XVector2 target, bool& wasIn);

/// For a pass that goes out: a metre inside the touch line on his side, in the line from `host` past him.
XVector2 getCrossPoint(const CPlayer& host, const CPlayer& target);

/// The leaves, a table for each source file; once, before trees are loaded.
void registerCoachLeaves();
