#pragma once
// Formations: who stands where, who fills a gap, who changes places with whom.
//
// A cell is a line and a side, as in football/formation.h. Formations go by number: 43300 is a 4-3-3.
#include "config/tables/columns.h"
#include "football/formation.h"

/// The cell of each of the eleven points: the point itself, its line, its side.
TABLE_ROW(FormationPlayersRankConfigItem,
    (int, id), (IntLists<11>, (list, .column = "rank0")), (IntList, mirrorPlayerToPlayer));

/// Points by what they are for. `positionRank` is the order in which they are filled when a side is short of men.
TABLE_ROW(FormationAddedLogicConfigItem,
    (int, id),
    (IntList, positionRank, positionKickOffReceiver, positionFront, positionMiddle, positionBack,
     positionSupplyFrontal, positionSupplySideFront, positionDefenseFightBack));

/// The cells whose footballers may take over a point, in order of preference: line, side, line, side.
struct FormationCoverConfigItem {
    COLUMNS(FormationCoverConfigItem, (int, id), (IntLists<11>, (cover, .column = "cover0")))
    std::vector<std::vector<Formation>> listlistFormation; ///< by point
    void Init();                                       ///< throws std::invalid_argument for half a cell
};

/// How fast footballers tire, by their place in the team: what they lose in 300 seconds.
TABLE_ROW(FormationPhysicalConfigItem, (int, formationId), (Numbers<11>, (subMax, .column = "subMax0")));

/// Where the footballer of a cell goes at an indirect free kick.
TABLE_ROW(FormationFreeKickPlayersPositionConfigItem,
    (int, formation), (IntList, player, position), (int, excursionType));

/// Cells as line, side, line, side; the last two columns hold points.
TABLE_ROW(FormationFreeKickRankConfigItem,
    (int, formation), (IntList, supplementDef, counterattack, backMust, supplementAtt_BR, supplementAtt_BL));

/// How far from his own place a footballer may offer himself.
TABLE_ROW(PlayersSupplyDistanceConfigItem,
    (int, player_id, formation_id),
    (XNumber, disx1, disx2, disy1, disy2, disx1_long, disx2_long, disy1_long, disy2_long));

// ---- changing places ----

/// While the footballer of the cell `controller` has the ball, others change places with each other. Column positionLS
/// is what the one on line L and side S does: -1 for nothing, or "2,8,0.5,1;3,1,2,1;3,2,99,0": when he does it, then
/// each footballer and the cell that he takes. 99 sets him free.
struct FormationAttackTranspositionConfigItem {
    COLUMNS(FormationAttackTranspositionConfigItem,
        (int, id), (IntList, controller), (TextGrid<5>, (position, .column = "position10")))

    struct FormationTitle { XNumber dis_min, dis_max, dis_rate, n; };
    struct FormationStruct {
        FormationLine line1{}; FormationSide side1{};
        FormationLine line2{}; FormationSide side2{};  ///< `AllLine`, `AllPosition`: he is free
    };
    struct FormationData { FormationTitle title; std::vector<FormationStruct> datas; };
    int key = 0;                                       ///< id * 100 + line * 10 + side
    std::vector<std::optional<FormationData>> listData; ///< (line - 1) * 5 + side
    void Init();                                       ///< throws std::invalid_argument for a broken rule
};

/// Pairs that change places wherever the ball is, in five groups: -1, or "1,2,3,4,0.5,1,1.5,2;...": two cells and four
/// distances.
struct FormationCommonTranspositionConfigItem {
    COLUMNS(FormationCommonTranspositionConfigItem,
        (int, id), (Texts<5>, (commonTransposition, .column = "commonTransposition1")))

    struct FormationData {
        FormationLine m1{}; FormationSide n1{};
        FormationLine m2{}; FormationSide n2{};
        XNumber dis1, dis2, dis3, dis4;
    };
    std::array<std::vector<FormationData>, 5> data;
    void Init();                                       ///< throws std::invalid_argument for a broken rule
};
