#pragma once
// The substitution board: in a break each side drags its men from the bench onto the pitch, among their places, or
// takes another formation.
#include "football/lobby_records.h"
#include "ui/widgets/drag_item.h"
#include "ui/windows/banners.h"
#include "ui/windows/substitution_plan.h"

struct Fight_substitution_main final : MatchWindow {
    static constexpr const char* path = "UI/Fight/Fight_substitution_main";
    enum Part {
        clockText, used, restTime, othersTime, minimumTime, waiting, backTime, pitch, slotPattern, floating, blank,
        back, changeFormation, changeCaption, score, scoreText, scoreFormation, info, infoName, infoRows, infoValues,
        infoPlaces, diff, diffNames, diffRows, diffLeft, diffRight, formations, formationPattern, cover, enter,
        scoreA, scoreB, scoreStars, radarThere, radarDragged, formationTypes, nameA, nameB, addedTime
    };
    enum class SideMode { None, Score, Info, Diff, Formation };

  private:
    /// A man in his place, or under the finger: that one has none. His parts are those of the template's pattern.
    struct Card : UIView {
        Card(Fight_substitution_main& board, int place) : board(board), place(place) {}
        void onAddListeners() override;
        void onOpened() override { if (place >= 0) display(); }
        void display();
        void showMan(int man, int where);              ///< with his rating there
        void compare(int dragged);                     ///< would he do better here? -1: nobody is dragged
        Fight_substitution_main& board;
        const int place;
    };

    void onAddListeners() override;
    void onOpened() override;
    void onClose() override;
    void onLateUpdate() override;
    void addCards();
    void addFloatingCard();
    void addFormations();
    void addDots(engine::Handle<engine::Node> pattern, const FormationUIConfigData& layout);
    void onTglFormationType(int type);                 ///< 0: all of them
    void displaySubsState(MatchSubsState state);
    void displayTexts();
    void displaySideMode(SideMode mode);
    void displayScore();
    void displayInfo(int place);
    void displayDiff(int from, int to);
    void choose(const FormationUIConfigData& layout);
    void select(int place);
    void drop(int from, int to);
    void reqSubs();
    void sendState(SubstitutionState state);
    void show(Part part, bool isShown) { node(part)->setActive(isShown); }
    MatchTeam& own() const;

    SubstitutionPlan plan;
    FormationUIConfigData uidata;                      // the formation that is chosen here
    std::vector<FormationUIConfigData> uiDatas;
    std::vector<Card*> cards;
    Card* floatingCard = nullptr;                      // follows the finger
    std::vector<engine::Handle<engine::Node>> formationCells;
    int selected = -1;
    SideMode sideMode = SideMode::None;
    bool isEditing = false;
};
