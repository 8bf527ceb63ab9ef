#pragma once
// Lines and lanes of a team that its update works out once a frame.
#include <optional>
#include <vector>

#include "football/formation.h"
#include "football/team_ai.h"
#include "match/fields.h"
#include "match/pitch/formation_layout.h"
#include "math/vectors.h"

/// Who forms the back line while the team defends. It has three to five slots, as a standard formation of that many
/// defenders has them; men take them by where they stand. Empty while the team attacks.
struct RuntimeAutoDefenceBackLine {
    ENUM_INSIDE(BackType, Type3 = 3, Type4, Type5)
    struct MatchData {
        Player* player = nullptr;                      ///< who holds the slot, or null
        XVector2 point;                                ///< where it is
        FormationLine line = FormationLine::BackLine;
        FormationSide side = FormationSide::MiddlePosition;
        XNumber minDistance = XNumber::MaxValue;       ///< from him to it when he was chosen
        bool used = false;                             ///< he goes level with it, across the pitch, in this frame
        FIELDS(MatchData, player, point, line, side, minDistance, used)
    };
    std::vector<MatchData> list_matchData;             ///< the slots
    std::vector<Player*> list_back_cur;                ///< who is in the line; from the left when slots go by order,
                                                       ///< else those who got none
    std::vector<Player*> list_lost;                    ///< defenders who are too far from their places,
    std::vector<Player*> list_mid_back;                ///< and others who stand in the middle of the line instead
    BackType lastBackType = BackType::Type4;
    FIELDS(RuntimeAutoDefenceBackLine, list_matchData, list_back_cur, list_lost, list_mid_back, lastBackType)

    // As they were a frame ago, while it is updated.
    std::vector<MatchData> slotsBefore;
    std::vector<Player*> lostBefore, midBackBefore;

    /// WRITES into the defence's places: who has a slot goes level with it.
    void LogicUpdate(MatchTeam& team, GroundDataConfig::FormationSnapShoot& places);
    /// Then, and for places without delay: they stand on the team's line.
    void LogicNeedGoBackLine(const MatchTeam& team, GroundDataConfig::FormationSnapShoot& places) const;
    void updateRealBackLine(MatchTeam& team) const;    ///< WRITES where the line really is

    // Where goals send a defender, corrected so that the line stays together.
    XVector2 fixPositionWithKeepMiddle(const Player& player,
                                       XVector2 position) const;  ///< central ones: near their places
    XVector2 fixPositionWithRelativeDistance(Player& player, XVector2 position) const;    ///< WRITES his neighbours
    bool playerIsInListBackCur(const Player* player) const;
    /// The side of his slot, if he goes level with it.
    std::optional<FormationSide> IsUseAutoBackBasePos(const Player& player) const;

  private:
    void makeSlots(const MatchTeam& team, BackType type);
    void fillByDistance(BackType type);
    void fillInOrder(const MatchTeam& team);
};

/// The formations whose full-backs are kept behind the opponents' wingers. A change of formation counts only from the
/// next reset on.
struct RuntimeAutoAttackBackLine {
    int formation = 0, oppFormation = 0;
    FIELDS(RuntimeAutoAttackBackLine, formation, oppFormation)

    explicit RuntimeAutoAttackBackLine(const MatchTeam& team) { Reset(team); }
    void Reset(const MatchTeam& team);
    /// Once a frame. WRITES into the attack's places.
    void LogicUpdate(const MatchTeam& team, std::vector<XVector2>& places) const;
};

/// How far up the pitch an attack has come: its most advanced man or the ball, but not far beyond the offside line.
struct RuntimeBoostLine {
    XNumber posX;
    XNumber speed;                                     ///< metres a second along x, smoothed
    FIELDS(RuntimeBoostLine, posX, speed)
    void LogicUpdate(MatchTeam& team);                 ///< once a frame
};

/// The pitch between the ball and the goal that the team attacks, in three lanes as the attackers see them. The penalty
/// area is as wide as the middle one.
struct RuntimeDefensiveArea {
    struct Lane {
        XNumber xmin, xmax, ymin, ymax;
        FIELDS(Lane, xmin, xmax, ymin, ymax)
        bool CheckIn(XVector2 pos) const { return xmin < pos.x && pos.x < xmax && ymin < pos.y && pos.y < ymax; }
    };
    Lane leftRegion, middleRegion, rightRegion;
    FIELDS(RuntimeDefensiveArea, leftRegion, middleRegion, rightRegion)

    void Reset() { *this = {}; }
    void LogicUpdate(const MatchTeam& team, XNumber ballPosX);   ///< once a frame
    bool CheckIn(RuntimeDefensiveAreaType type, XVector2 pos) const;   ///< `None` and `All` hold no point
};

// ---- how far back a defence stands. Once a frame each ----

/// First of all in its team's update: where its last men are, how hard they are pressed, and where they should be.
void UpdateRuntimeNeedGoDefenceBackLine(MatchTeam& team);
/// The line that stays just behind the deepest attacker.
void UpdateRuntimeDefenseBackLine(MatchTeam& team, XNumber deltaTime);
