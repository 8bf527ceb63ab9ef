#pragma once
// Places to which attackers run to be free for a pass, and who runs there.
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "football/formation.h"
#include "football/team_ai.h"
#include "match/fields.h"
#include "match/rules/throw_in.h"
#include "match/team/full_mode.h"
#include "math/vectors.h"

struct RuntimeSupply {
    using PointName = SupplyPointName;

    struct SupplyPoint {
        std::optional<XVector2> pos;                   ///< empty while there is no such place
        PointName name{};
        SupplyType type{};
        std::vector<Player*> players;                  ///< who runs there, the first one first
        FIELDS(SupplyPoint, pos, name, type, players)

        // In questions about a place, men of `list_noBind` do not count, nor do places of the type `type_noBind`.
        bool IsBind(std::span<Player* const> list_noBind = {}, SupplyType type_noBind = SupplyType::None) const;
        bool IsBind(const Player& player, std::span<Player* const> list_noBind, SupplyType type_noBind) const;
        /// He leaves the place that he has, unless he or it does not count: then he has two.
        void BindPlayer(Player& player, std::span<Player* const> list_noBind = {},
                        SupplyType type_noBind = SupplyType::None);
        void ClearBind(const Player& player);          ///< once, if he is here twice
        void ClearAllBind() { players.clear(); }
    };
    std::array<SupplyPoint, size_t(PointName::Max)> mListSupply;
    FIELDS(RuntimeSupply, mListSupply)

    RuntimeSupply();
    void LogicUpdate(MatchTeam& team);                 ///< once a frame, whoever attacks
    SupplyPoint& GetSupplyPointByName(PointName name) { return mListSupply[size_t(name)]; }
    std::span<SupplyPoint> GetListPointByType(SupplyType type);
    /// Where he runs, or null.
    SupplyPoint* GetSupplyPointByPlayer(const Player& player, std::span<Player* const> list_noBind = {},
                                        SupplyType type_noBind = SupplyType::None);
    static PointName GetPredictBasicByLocation(FormationPoint location) {
        return PointName(int(PointName::SupplyPositionAttack01) + int(location));
    }
    static PointName GetPredictBasicNegativeByLocation(FormationPoint location) {
        return PointName(int(PointName::SupplyPositionAttackNegative01) + int(location));
    }
};

struct RuntimeThrowInSupportData : ThrowInSupports<FullMode> {};
