#pragma once
// What a side of a coach match works out anew in each frame, and remembers from the last: who marks whom, where
// attackers can wait for a cross, or offer themselves for a pass.
#include <array>
#include <optional>

#include "coach/player/player.h"
#include "coach/team/coach_mode.h"
#include "match/pitch/goal_door.h"
#include "match/rules/crosses.h"
#include "match/rules/throw_in.h"

struct CRuntimeDefenseMatrixData : DefenseMatrix<CoachMode> {
    using DefenseMatrix::DefenseMatrix;
    void LogicUpdate();
};
struct CRuntimeDefenseDeployByOffsideData : DeployByOffside<CoachMode> {
    using DeployByOffside::DeployByOffside;
    void LogicUpdate();
};
using CRuntimeCross = Crosses<CoachMode>;

/// Seven places around the ball, 7 m from it, where an attacker can offer himself.
struct CRuntimeSupply {
    ENUM_INSIDE(PointName, SupplySafePoint1, SupplySafePoint2, SupplySafePoint3, SupplySafePoint4, SupplySafePoint5,
                SupplySafePoint6, SupplySafePoint7, Max)
    struct SupplyPoint {
        std::optional<XVector2> pos;                   ///< nothing until the first frame
        std::vector<CPlayer*> players;                 ///< who has chosen it, in that order
        FIELDS(SupplyPoint, pos, players)
        bool IsBind() const { return !players.empty(); }
        bool IsBind(const CPlayer* player) const;
        void ClearBind(const CPlayer* player);
    };
    CMatchTeam& mTeam;
    std::array<SupplyPoint, 7> mListSupply;
    FIELDS(CRuntimeSupply, mListSupply)

    explicit CRuntimeSupply(CMatchTeam& team);
    void LogicUpdate();
    SupplyPoint& GetSupplyPointByName(PointName name) { return mListSupply[size_t(name)]; }
    SupplyPoint* GetSupplyPointByPlayer(const CPlayer* player);   ///< the one that he has chosen, or null
    void BindPlayer(PointName name, CPlayer& player);  ///< he leaves the one that he had
};

struct CRuntimeThrowInSupportData : ThrowInSupports<CoachMode> {};
struct CRuntimeThrowInObstructData : ThrowInMarking<CoachMode> {
    using ThrowInMarking::ThrowInMarking;
};
