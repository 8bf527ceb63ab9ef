#pragma once
// What leaves of a match's trees look at. Most are asked for one footballer, the host; those of the crowd, the
// commentary and the collection of highlights for the match alone.
#include <optional>

#include "ai/leaf.h"
#include "football/team_ai.h"
#include "math/vectors.h"

struct Football;
struct GameMatch;
struct MatchTeam;
struct Player;

/// What stands for a point that there is not, where a rule reckons with it all the same.
inline constexpr XVector2 nowhere{-1, -1};

struct MatchView {
    GameMatch& match;
    Football& ball;
    explicit MatchView(GameMatch& match);
};

struct LeafView : MatchView {
    Player& host;
    explicit LeafView(Player& host);

    // ---- sides. `host.team` and `host.oppTeam` are his own and the other one ----

    /// The side whose buttons defend. When that is said of both or of neither: his own.
    MatchTeam& GetDefenseTeam() const;
    MatchTeam& GetAttackTeam() const;                  ///< the other one

    // ---- footballers; null where there is nobody ----

    Player* GetAimPlayer(AimPlayer who) const;
    Player* GetDefendPlayer(DefendPlayer who) const;
    /// He is not steered, and belongs to the side that does not defend (`DefencerExceptController`), or to the one that
    /// does.
    bool MatchTargetPlayer(TargetPlayerType type) const;
    /// Somebody steers his team's footballer with the stick.
    bool TeamControllerHasDirInput() const;

    // ---- points and directions. WRITE as `MatchTeam::GetOffsideCursor` and what judges defenders do ----

    /// Nothing where there is no such point now.
    std::optional<XVector2> GetPositionFromType(PositionType type) const;
    /// (0, 0) where somebody is missing who would have to be there.
    XVector2 GetVector2FromType(Vector2Type type) const;

    // ---- actions ----

    /// The end of every action that has asked for a head goal. It fails when the tree should go on, to a second
    /// decision. Once there is one, it holds while its place is far ahead of him, on his way to that of the first.
    /// WRITES: else it is forgotten.
    TaskStatus CheckNeedDone() const;
};

template <> inline constexpr ViewKind viewKind<MatchView>{"a match"};
template <> inline constexpr ViewKind viewKind<LeafView> = extendedView<LeafView, MatchView>("a footballer");

template <class T> constexpr bool CompareNumber(T left, T right, CompareType type) {
    switch (type) {
        case CompareType::Less: return left < right;
        case CompareType::LessEqual: return left <= right;
        case CompareType::Greater: return left > right;
        case CompareType::GreaterEqual: return left >= right;
        case CompareType::Equal: return left == right;
        default: return false;
    }
}

inline XNumber apart(XVector2 a, XVector2 b, XYType along) {
    return along == XYType::X   ? XIntMath::Abs(a.x - b.x)
           : along == XYType::Y ? XIntMath::Abs(a.y - b.y)
                                : XVector2::Distance(a, b);
}
/// How much farther a place is from a reference line than another line is.
inline XNumber beyond(XNumber place, XNumber line, XNumber reference) {
    return XIntMath::Abs(place - reference) - XIntMath::Abs(line - reference);
}

XNumber GetSpeedType(const Player& player, SpeedType type);
