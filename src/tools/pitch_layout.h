#pragma once
// Shows where a formation's eleven stand, over a pitch seen from above, and lets somebody move them:
//
//     football --scene layout
//
// Kick-offs and other restarts have one place for each man. In open play there is a grid: a snapshot of all eleven for
// the ball at each of its nodes. What is moved changes only what is in memory. While a match runs, none of this does
// anything.
#include "engine/ui_text.h"
#include "match/pitch/ground_data.h"

/// The grid that is on show, and the snapshot of it that is being edited.
struct IShowDeploy {
    virtual ~IShowDeploy() = default;
    virtual void DrawBasePositionSnapShoot(int index) = 0;     ///< chooses a snapshot; one that is not there: none
    virtual void HideBasePositionSnapShoot() = 0;
    virtual void SyncPosition(int index, XVector2 pos) = 0;
    /// Where the eleven stand for a ball there. A grid without snapshots leaves the list as it is.
    virtual void UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width, XNumber height) = 0;
    /// The middle of the pitch, with a line in the log, when none is chosen.
    virtual XVector2 GetPosition(int index) const = 0;
    virtual int widthNum() const = 0;
    virtual int heightNum() const = 0;
};

struct ShowGroundDeploy : engine::Component {
    ENUM_INSIDE(FormationPreviewType,
        AttackOpening, DefenceOpening, AttackBasePoint, DefenceBasePoint, ThrowinAttackBasePoint,
        ThrowinDefenceBasePoint, GoalKickAttack, GoalKickDefence, CornerKickAttack, CornerKickDefence,
        PenaltyKickAttack, PenaltyKickDefence)
    ENUM_INSIDE(EDefenseAreaType, All, ActiveArea, TriggeringArea, DispenseArea)
    using Formation = GroundDataConfig::FormationData;
    using FreeKicks = GroundDataConfig::FreeKickPlayerLineDataBlender;

    GroundData groundData;
    FormationPoint showDefenseAreaPlayerFormationPosition = FormationPoint::None;  ///< whose areas; `None`: everybody's
    EDefenseAreaType showDefenseAreaType = EDefenseAreaType::All;
    engine::Handle<engine::Node> selected;             ///< his areas are blue

    void ShowFormationPreview(int index);              ///< of `groundData.formationList`
    void HideFormationPreview();
    void SetShowFormationPreviewType(FormationPreviewType type);
    void ShowOtherPositions(bool visible);             ///< of the side that defends against it, or attacks
    void DrawBasePositionSnapShoot(int index);
    void DrawOtherBasePositionSnapShoot(bool visible, int index);
    void HideBasePositionSnapShoot();
    void ShowBallMatchBasePoint();                     ///< the eleven as they follow the ball's marker
    void HideBallMatchBasePoint();
    /// The lines of a free kick. Null: none. Indexes that are not there: as they are for the ball's marker.
    void DrawFreeKickPlayerLineData(const FreeKicks* blender, int horizontalIdx, int verticalIdx);
    void DrawDoorArea() const;
    void ClearData();                                  ///< anchors, lengths and regions

    // ---- for all formations ----

    bool needShowResizeAllPointButton() const {
        return groundData.width != initGroundWidth || groundData.height != initGroundHeight;
    }
    void resizeAllPointByGroundWidthAndHeight();       ///< the pitch has another size
    void ChangeAllFormation2Point(int index, int p1, int p2);          ///< two men swap places in all that a formation says
    void unifyADRLines();                              ///< a team's lines go by the ball's place along the pitch alone
    void printADNoneMonotoneRPoints() const;           ///< where a line falls back while the ball goes on

    const Formation* previewed() const { return formation; }
    static FormationSide formationPointIndexToSide(int index);
    engine::Handle<engine::Node> marker(const char* group, int point) const;           ///< "attack", "defense"; from 0
    engine::Handle<engine::Node> ball() const { return node->child("formation/snap/ball"); }

    void created() override;
    void switchedOn() override;
    void everyFrame() override;

  private:
    void show(const char* group, bool isShown) const {
        node->child(std::string("formation/") + group)->setActive(isShown);
    }
    template <class Positions> void ShowFormation(const char* group, const Positions& list) const;
    std::vector<XVector2>* listOf(int type) const;     // null for grids
    void showGrid();
    void DrawPosition();
    void placeRow(float offset, int first, int count, bool reuses);
    void ClearBasePosition();
    void showAgain();                                  // or the markers would bring the old places back
    void readMarkers();
    void drawLines() const;
    void drawFreeKickLines() const;
    void DrawDefenseArea() const;

    Formation* formation = nullptr;
    int type = -1;                                     // of the preview; `undecided`: a formation, but no kind yet
    static constexpr int undecided = 100;
    std::unique_ptr<IShowDeploy> currentDeploy, otherDeploy;
    std::vector<engine::Handle<engine::Node>> snapPointList;
    std::vector<XVector2> runtimeBasePositionList;
    bool updateMatchBasePoint = false, needShowDefenseArea = false;
    XNumber initGroundWidth, initGroundHeight;
    const FreeKicks* freeKicks = nullptr;
    std::optional<GroundDataConfig::FreeKickPlayerLineHorizontalData> alongPitch;
    std::optional<GroundDataConfig::FreeKickPlayerLineVerticalData> acrossPitch;
};

/// Buttons for all that, and a finger that moves markers. On the same node.
struct PitchLayoutPanel : engine::Component {
    void started() override;
    void everyFrame() override;
    void debugGui() override;

  private:
    void select(ShowGroundDeploy& shown);              // the man who is held
    void chooseWhat(ShowGroundDeploy& shown);
    void chooseHow(ShowGroundDeploy& shown);
    std::optional<vec3> touched(vec2 screen) const;    // the place on the grass
    engine::Handle<engine::Node> held;
    std::optional<int> swaps;                          // this man, with the next that is touched
    int snapshot = 0;
    bool followsBall = false, showsOthers = false, showsDoors = false;
};

void registerToolTypes();
