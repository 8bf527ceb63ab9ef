#pragma once
// Which defender marks whom: what is remembered from frame to frame, so that nobody changes his man for a trifle. Both
// match modes decide alike, each about its own footballers; `Mode` names their class and team.
#include <algorithm>
#include <vector>

#include "serialization/exact_values.h"

/// A defender stands goal-side of an attacker without the ball, or near enough beside him. `ahead`: where he attacks.
inline bool coversOffTheBall(XVector2 attacker, XVector2 ahead, XVector2 defender, bool couldBefore) {
    const XVector2 way = defender - attacker;
    const XNumber along = XVector2::Dot(way, ahead);
    const XNumber away = XIntMath::Abs(along), aside = (way - ahead * along).magnitude();
    return away - aside >= (couldBefore ? -2 : 0) && (away <= (couldBefore ? 1 : 2) || along >= 0);
}

/// Pairs of attackers and defenders. Of several pairs of a man the first one counts.
template <class Mode> struct Marking {
    using Player = typename Mode::Player;
    struct Pair {
        Player* attacker = nullptr;
        Player* defencer = nullptr;                    ///< null: nobody
        FIELDS(Pair, attacker, defencer)
    };
    std::vector<Pair> pairs;
    FIELDS(Marking, pairs)

    Player* attackerOf(const Player* defencer) const { return other(&Pair::defencer, defencer, &Pair::attacker); }
    Player* defencerOf(const Player* attacker) const { return other(&Pair::attacker, attacker, &Pair::defencer); }

  private:
    Player* other(Player* Pair::*side, const Player* man, Player* Pair::*otherSide) const {
        const auto found = std::ranges::find(pairs, man, side);
        return found == pairs.end() ? nullptr : (*found).*otherSide;
    }
};

/// What the two calculators below share: the team's own men, and a record (`PDS`) for each opponent. Goalkeepers take
/// no part. The records' order is part of the decision: every update sorts them anew.
template <class Mode, class PDS> struct MarkingPlan {
    using Player = typename Mode::Player;
    typename Mode::Team& self;
    std::vector<Player*> defensers;
    std::vector<PDS> pdses;

    explicit MarkingPlan(typename Mode::Team& team) : self(team) {
        for (Player* player : team.playerList)
            if (!Mode::startsInGoal(*player)) defensers.push_back(player);
        for (Player* host : team.oppTeam->playerList)
            if (!Mode::startsInGoal(*host)) pdses.push_back({host});
    }

  protected:
    const PDS* recordOf(const Player* host) const {
        const auto found = std::ranges::find(pdses, host, &PDS::host);
        return found == pdses.end() ? nullptr : &*found;
    }
    /// Who stands in the first record that passes.
    template <class Test> Player* hostWhere(Test test) const {
        const auto found = std::ranges::find_if(pdses, test);
        return found == pdses.end() ? nullptr : found->host;
    }
};

template <class Player> struct MatrixRecord {
    Player* host = nullptr;
    bool participated = false;                         ///< he is near enough to the ball, across the pitch
    Player* defenser = nullptr;                        ///< who marks him
    int priority = 0;                                  ///< 0 comes first
    // Working values of an update.
    XNumber score;                                     ///< how dangerous he is
    std::vector<Player*> candicates;                   ///< who may mark him
    Player* lastDefenser = nullptr;                    ///< who marked him a frame ago
    bool isSkipAllocation = false;                     ///< he needs nobody
    bool isSkipTurn = false;                           ///< it is settled who marks him
    FIELDS(MatrixRecord,
        host, participated, defenser, priority, score, candicates, lastDefenser, isSkipAllocation, isSkipTurn)
    /// The list keeps its memory: restarts are frequent.
    void Reset() {
        candicates.clear();
        *this = {.host = host, .participated = participated, .candicates = std::move(candicates)};
    }
};

/// Gives every opponent the man who suits him best. Updated while the team defends, right after `DeployByOffside`;
/// while it attacks, the old answers stay.
template <class Mode> struct DefenseMatrix : MarkingPlan<Mode, MatrixRecord<typename Mode::Player>> {
    using Player = typename Mode::Player;
    using PDS = MatrixRecord<Player>;
    using MarkingPlan<Mode, PDS>::MarkingPlan, MarkingPlan<Mode, PDS>::pdses;
    FIELDS(DefenseMatrix, pdses)

    void Reset() { for (PDS& pds : pdses) pds.Reset(); }
    void DisposePlayer(const Player* player) {
        std::erase(this->defensers, player);
        std::erase_if(pdses, [&](const PDS& pds) { return pds.host == player; });
        for (PDS& pds : pdses) {
            if (pds.defenser == player) pds.defenser = nullptr;
            if (pds.lastDefenser == player) pds.lastDefenser = nullptr;
            std::erase(pds.candicates, player);
        }
    }
    /// Who marks an opponent.
    Player* GetPlayerDefenser(const Player* opponent) const {
        const PDS* pds = this->recordOf(opponent);
        return pds ? pds->defenser : nullptr;
    }
    /// Whom a man of the team marks.
    Player* GetPlayerNeedDefenseTarget(const Player* player) const {
        return this->hostWhere([&](const PDS& pds) { return pds.defenser == player; });
    }
    int GetAttackPlayerPriority(const Player* opponent) const {
        const PDS* pds = this->recordOf(opponent);
        return pds && pds->defenser ? pds->priority : -1;
    }
};

template <class Player> struct DeployRecord {
    Player* host = nullptr;
    std::vector<Player*> defenser;                     ///< who takes him, and who helps: none, one or two men
    // Working values of an update.
    XNumber score;                                     ///< how dangerous he was when he was last taken
    Player* lastDefenser = nullptr;                    // as they were a frame ago
    Player* lastHelper = nullptr;
    bool checkThisTime = false;                        ///< somebody has to take him
    FIELDS(DeployRecord, host, defenser, score, lastDefenser, lastHelper, checkThisTime)
    void Reset() {
        defenser.clear();
        *this = {.host = host, .defenser = std::move(defenser)};
    }
};

/// Sends defenders out of their line at opponents who threaten to get behind it. Updated while the team defends; while
/// it attacks, the old answers stay.
template <class Mode> struct DeployByOffside : MarkingPlan<Mode, DeployRecord<typename Mode::Player>> {
    using Player = typename Mode::Player;
    using PDS = DeployRecord<Player>;
    using MarkingPlan<Mode, PDS>::MarkingPlan, MarkingPlan<Mode, PDS>::pdses;
    std::vector<Player*> listPlayer, lastListPlayer;   ///< who could help in the last search, and in the one before
    bool mBallCrossLine = false;                       ///< the ball has come to the line that bears the pressure
    FIELDS(DeployByOffside, pdses, listPlayer, lastListPlayer, mBallCrossLine)

    void Reset() { for (PDS& pds : pdses) pds.Reset(); }
    /// A man who leaves stays in others' records until the next update.
    void DisposePlayer(const Player* player) {
        const bool isOpponent = std::erase_if(pdses, [&](const PDS& pds) { return pds.host == player; }) > 0;
        if (!isOpponent) std::erase(this->defensers, player);
    }
    /// Whom a man of the team takes or helps to take.
    Player* PlayerGetNeedDefenseTarget(const Player* player) const {
        return this->hostWhere([&](const PDS& pds) { return std::ranges::count(pds.defenser, player) > 0; });
    }
    Player* PlayerGetNeedDefenseTargetLast(const Player* player) const {
        return this->hostWhere([&](const PDS& pds) { return pds.lastDefenser == player; });
    }
    /// Who takes an opponent.
    Player* GetPDSDefencer(const Player* opponent) const {
        const PDS* pds = this->recordOf(opponent);
        return pds && !pds->defenser.empty() ? pds->defenser[0] : nullptr;
    }
    /// He and who helps him; null for somebody without a record.
    const std::vector<Player*>* GetPDSDefencers(const Player* opponent) const {
        const PDS* pds = this->recordOf(opponent);
        return pds ? &pds->defenser : nullptr;
    }
};
