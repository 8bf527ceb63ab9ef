#pragma once
// Throw-ins: three men offer themselves to the thrower, and defenders who are free take those who may get the ball.
// Both match modes decide alike, each about its own footballers. The updates stand in throw_in_frame.h.
#include <optional>

#include "match/rules/marking.h"
#include "math/vectors.h"

/// Up to three places for a side's throw-in. Empty in all other play.
template <class Mode> struct ThrowInSupports {
    struct SupportData {
        int supporterID = 0;
        XVector2 supportPos;
        int section = 0;                               ///< 1 behind the thrower, 2 ahead of him, 3 farther infield
        bool invalid = false;                          ///< covered: it goes with this update
        FIELDS(SupportData, supporterID, supportPos, section)
    };
    std::vector<SupportData> supportDataList;
    FIELDS(ThrowInSupports, supportDataList)

    void Reset() { supportDataList.clear(); }
    /// Looks for places, and for others where a defender has come too near. DRAWS
    void LogicUpdate(const typename Mode::Team& host);
    bool IsThrowInSupporter(const typename Mode::Player& player) const {
        return GetThrowInSupportPosition(player).has_value();
    }
    std::optional<XVector2> GetThrowInSupportPosition(const typename Mode::Player& player) const {
        const auto found = std::ranges::find(supportDataList, player.ID, &SupportData::supporterID);
        return found == supportDataList.end() ? std::nullopt : std::optional(found->supportPos);
    }
};

inline bool logThrowInMarking = false;                 ///< for developers

/// Who marks whom while the others throw in. It knows all opponents; its order decides between equals.
template <class Mode> struct ThrowInMarking : Marking<Mode> {
    using Player = typename Mode::Player;
    using typename Marking<Mode>::Pair;
    using Marking<Mode>::pairs, Marking<Mode>::attackerOf;

    explicit ThrowInMarking(const typename Mode::Team& team) {
        for (Player* player : team.oppTeam->playerList) pairs.push_back({player});
    }
    void Reset() { for (Pair& pair : pairs) pair.defencer = nullptr; }
    void DisposePlayer(const Player* player) {
        std::erase_if(pairs, [&](const Pair& pair) { return pair.attacker == player; });
    }
    void LogicUpdate(const typename Mode::Team& host);
    Player* GetThrowInObstructTarget(const Player* defencer) const { return attackerOf(defencer); }
    bool IsThrowInObstructor(const Player* defencer) const { return attackerOf(defencer); }
};
