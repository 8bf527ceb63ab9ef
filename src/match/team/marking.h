#pragma once
// Which defender of a team marks whom, for each kind of play. The team's update keeps these up to date.
#include "core/keep_room.h"
#include "match/fields.h"
#include "match/rules/throw_in.h"
#include "match/team/full_mode.h"

struct RuntimeDefenseMatrixData : DefenseMatrix<FullMode> {
    using DefenseMatrix::DefenseMatrix;
    void LogicUpdate();
};
struct RuntimeDefenseDeployByOffsideData : DeployByOffside<FullMode> {
    using DeployByOffside::DeployByOffside;
    void LogicUpdate();
};

/// Who takes opponents without the ball whom neither of these two gave a man. Stays as it is while the team attacks.
/// It knows all opponents, the most dangerous ones first.
struct RuntimeNoControllerMatch : Marking<FullMode> {
    explicit RuntimeNoControllerMatch(const MatchTeam& team);
    void Update(const MatchTeam& team);
    Player* GetMatchAttacker(const Player* defencer) const { return attackerOf(defencer); }

  private:
    struct Rated {
        const Player* attacker;
        XNumber danger;
    };
    std::vector<Rated> rated;                          ///< in this frame
};

/// A user's corner is in the air. The men of a good computer's side stay with theirs, or at their posts, until somebody plays it.
bool awaitsCorner(const MatchTeam& team);

/// Who marks whom at a corner kick against the team, and while it awaits that ball; empty in all other play.
struct RuntimeDefenceCornerKickData : Marking<FullMode> {
    explicit RuntimeDefenceCornerKickData(const MatchTeam& team) : mTeam(team) {
        keepRoom(11, pairs, before.pairs, free, attackers);
    }
    const MatchTeam& mTeam;

    /// Attackers choose first who are nearest to the goal. Who marked him keeps his man unless another one is clearly
    /// better placed.
    void LogicUpdate();
    void Reset() { pairs.clear(); }
    Player* GetMatchPlayer(const Player* defencer) const { return attackerOf(defencer); }

  private:
    void findAttackersInBox();
    Player* bestMarker(const Player& attacker, Player* marker) const;   ///< `marker` had him a frame ago

    std::vector<Player*> free, attackers;              // scratch, as is this:
    Marking before;                                    // who marked whom a frame ago
};

/// The same at a free kick.
struct RuntimeDefenceFreeKickData : Marking<FullMode> {
    std::vector<Player*> lineDefencers;                ///< who hold the offside line, when there is no wall
    Player* specialPlayer = nullptr;                   ///< of those who mark, the one nearest to the kicker
    FIELDS(RuntimeDefenceFreeKickData, pairs, lineDefencers, specialPlayer)

    RuntimeDefenceFreeKickData() { keepRoom(11, pairs, before.pairs, lineDefencers); }
    void LogicUpdate(MatchTeam& team);
    void Reset() {
        pairs.clear();
        lineDefencers.clear();
        specialPlayer = nullptr;
    }
    Player* GetMatchPlayerAttack(const Player* defencer) const { return attackerOf(defencer); }
    bool isLineDefencer(const Player* defencer) const { return std::ranges::count(lineDefencers, defencer) > 0; }
    bool isSpecialDefencer(const Player* defencer) const { return defencer == specialPlayer; }

  private:
    Marking before;                                    // scratch: who marked whom a frame ago
};

struct RuntimeThrowInObstructData : ThrowInMarking<FullMode> {
    using ThrowInMarking::ThrowInMarking;
};
