#pragma once
// Where a formation's eleven stand. For open play there is a grid over the pitch: for the ball at each of its nodes, a
// snapshot of all eleven and of the team's four lines. Between the nodes the team moves evenly, so that it flows with
// the ball. Throw-ins and other restarts have layouts of their own.
//
// Footballers go by their point in the formation, 0 is the goalkeeper.
#include "football/formation.h"
#include "football/sides.h"
#include "serialization/exact_values.h"

namespace GroundDataConfig {

constexpr int eleven = 11;

/// Which half a layout was drawn for: that of its goalkeeper.
constexpr TeamPosition drawnFor(XNumber goalkeeperX) {
    return goalkeeperX < 0 ? TeamPosition::Left : TeamPosition::Right;
}

/// The team for one place of the ball. Lines are x along the pitch.
struct FormationSnapShoot {
    ENUM_INSIDE(LineType, Front, Middle, MiddleBack, Back)
    XNumber front, middle, middleBack, back;
    std::vector<XVector2> positionList;

    XNumber line(LineType type) const;
    FormationSnapShoot Clone() const { return *this; }
    FIELDS(FormationSnapShoot, front, middle, middleBack, back, positionList)
};

/// Column 0 is the goal line at -x, row 0 the touch line at +z.
struct RuntimeSnapShootBlender {
    int widthNum = 0, heightNum = 0;
    std::vector<FormationSnapShoot> dataList;          ///< row by row

    // ---- In a match, on a team's own copy ----

    FormationSnapShoot snapRuntime;                    ///< the team as it should stand now. Written by the updates
    XNumber leftSide = 1;                              ///< -1: the team plays the other way than the grid was drawn
    std::vector<int> listMB;                           ///< the points of the central backs

    /// `teamSide` is the team's own field, which changes at half-time; it must live as long as this copy.
    void RuntimeInit(XNumber width, XNumber height, const TeamPosition& teamSide, std::vector<int> centralBacks);
    /// At half-time, when the team's side has changed.
    void ResetTeamSide() { LogicUpdate(0, 0); }
    void LogicUpdate(XNumber x, XNumber z) { LogicUpdate2(x, z, x, z); }
    /// The lines as for the second place of the ball, the footballers as for the first.
    void LogicUpdate2(XNumber x1, XNumber z1, XNumber x2, XNumber z2);
    /// And the central backs as for the second.
    void LogicUpdate3(XNumber x1, XNumber z1, XNumber x2, XNumber z2);
    void LogicUpdateGK(XNumber x, XNumber z);          ///< the goalkeeper alone
    /// Pulls a place to 11 m from another one, unless it is farther away already.
    XVector2 fixPosition(XVector2 basePos, XVector2 srcPos) const;
    void release() { *this = {}; }

    // ---- For the pitch layout tool ----

    XNumber frontRuntime, middleRuntime, middleBackRuntime, backRuntime;   ///< of the last preview
    /// A preview, always as it was drawn.
    void UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width, XNumber height);
    const FormationSnapShoot& Get(int raw, int col) const { return dataList[col + raw * widthNum]; }
    FormationSnapShoot& Get(int raw, int col) { return dataList[col + raw * widthNum]; }
    XVector2 GetSnapPoint(int index, XNumber width, XNumber height) const;     ///< the ball's place of a snapshot
    bool CheckNeedUpdateSize() const { return dataList.size() != size_t(widthNum * heightNum); }
    void UpdateSize();                                 ///< new snapshots, when their number does not fit the grid
    RuntimeSnapShootBlender Clone() const;             ///< without what a match added

    FIELDS(RuntimeSnapShootBlender, widthNum, heightNum, dataList)

  private:
    /// The four nodes around the ball, and how much each counts.
    struct Cell { std::array<const FormationSnapShoot*, 4> corners; std::array<XNumber, 4> weights; };
    Cell cellAt(XNumber fromLeft, XNumber fromTop, XNumber width, XNumber height) const;
    Cell cellOfBall(XNumber x, XNumber z);
    void blendLines(const Cell& cell);
    void blendPoint(const Cell& cell, int point);

    XNumber groundWidth, groundHeight;
    const TeamPosition* side = nullptr;
};

/// A pair of points that mirror each other across the pitch, counted from 1.
struct SymmetryPlayer {
    int leftIndex = 0, rightIndex = 0;
    SymmetryPlayer Clone() const { return *this; }
    FIELDS(SymmetryPlayer, leftIndex, rightIndex)
};

/// The team for a throw-in at one place of the upper touch line.
struct ThrowInShootData {
    int curPointPositionIndex = 0;                     ///< a point that the layout tool marks
    std::array<XVector2, eleven> positions = lineForEditing();

    XVector2 SelfPosition() const { return positions[curPointPositionIndex]; }
    XVector2 GetLeftPositionByIndex(int index) const {
        return index >= 0 && index < eleven ? positions[index] : XVector2();
    }
    XVector2 GetRightPositionByIndex(int index) const { return GetLeftPositionByIndex(index); }
    ThrowInShootData Clone() const { return *this; }
    static std::array<XVector2, eleven> lineForEditing();
    FIELDS(ThrowInShootData, curPointPositionIndex, positions)
};

/// Columns along the touch line, from the goal line at -x to the other.
struct ThrowInSnapSet {
    int widthNum = 0, heightNum = 0;
    std::vector<ThrowInShootData> dataList;

    std::array<XVector2, eleven> runtimePositions;     ///< for the throw-in that is on
    TeamPosition staticPosition = TeamPosition::Left;  ///< the half for which it was drawn

    /// As in the formation's grid.
    void RuntimeInit(XNumber width, XNumber height, const TeamPosition& teamSide);
    /// Fills `runtimePositions`, given the place where the ball went out.
    void UpdateRuntimeSnapData(XNumber x, XNumber z);
    /// A preview, always as it was drawn. Gives the marked point.
    int UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width, XNumber height) const;
    void UpdateSize();
    ThrowInSnapSet Clone() const;                      ///< without what a match added
    void release() { *this = {}; }
    FIELDS(ThrowInSnapSet, widthNum, heightNum, dataList)

  private:
    /// The two columns around a place, and how far it lies on the way to the second.
    struct Between { const ThrowInShootData *first, *second; XNumber share; };
    Between columnsAt(XNumber x, XNumber width) const;

    XNumber groundWidth;
    const TeamPosition* side = nullptr;
};

/// All layouts of one formation: "otherdata/formation/formation43300.json".
struct FormationData {
    ENUM_INSIDE(FormationType, Attack, Defense)

    int id = 0;
    std::string name;
    std::vector<SymmetryPlayer> symmetryPlayerList;
    std::vector<XVector2> kickoffAttackPositionList;
    XNumber kickoffAttackBackline;
    std::vector<XVector2> kickoffDefensePositionList;
    XNumber kickoffDefenceBackline;
    std::vector<XVector2> goalKickoffAttackPositionList, goalKickoffDefensePositionList,
        cornerKickoffAttackPositionList, cornerKickoffDefensePositionList, penaltyKickAttackPositionList,
        penaltyKickDefensePositionList;
    RuntimeSnapShootBlender attackDatumSnapSet, defenseDatumSnapSet;
    ThrowInSnapSet throwInAttackSnapSet, throwInDefenseSnapSet;

    FormationData() = default;
    FormationData(int id, std::string name);           ///< with all points in lines, for editing
    FormationData Clone() const;

    int MirrorIndex(int index) const;                  ///< itself when it has no partner
    bool CheckMirrorIndex(int index, int& mIndex) const;                   ///< -1 when it has none
    /// Draws one half of a grid after the other one: that at -z after that at +z, or the other way round.
    void Mirror(RuntimeSnapShootBlender& set, bool reverse) const;
    void GenerateAttackDefenceMirrorSnap(bool reverse);
    void ChangePoint(int p1, int p2);                  ///< swaps two points in all layouts

    FIELDS(FormationData, id, name, symmetryPlayerList, kickoffAttackPositionList, kickoffAttackBackline,
        kickoffDefensePositionList, kickoffDefenceBackline, goalKickoffAttackPositionList,
        goalKickoffDefensePositionList, cornerKickoffAttackPositionList, cornerKickoffDefensePositionList,
        penaltyKickAttackPositionList, penaltyKickDefensePositionList, attackDatumSnapSet, defenseDatumSnapSet,
        throwInAttackSnapSet, throwInDefenseSnapSet)

  private:
    std::array<std::vector<XVector2>*, 8> restarts();
};

}  // namespace GroundDataConfig

/// A position's abbreviation and back, as the tables write them; "None" for what has none.
struct PlayerFormationPositionPharser {
    static std::string parse2str(FormationPosition pos);
    static FormationPosition Pharse(std::string_view positionName);
};
