#pragma once
// The benches of the attribute test: windows in which a developer sets up a run, a dribble, a duel or a shot, starts it, and
// reads what has been measured. `MatchPractice_Property` does all that happens on the pitch.
#include "match/audience.h"
#include "match/kinds/benches/property_practice.h"
#include "ui/widgets/inspector_cells.h"
#include "ui/windows/banners.h"

struct BenchWindow : MatchWindow {
  protected:
    MatchPractice_Property* bench() const { return dynamic_cast<MatchPractice_Property*>(shown.match); }
    void send(std::shared_ptr<ICommand> command) const { if (shown.match) shown.match->room->sendCommand(std::move(command)); }
    void show(std::string_view part, bool isShown) const { at(part)->setActive(isShown); }
    void toggle(std::string_view part) const { show(part, !at(part)->active()); }
    engine::Handle<engine::Node> at(std::string_view part) const { return context()->getGameObject2(part); }
    void onButton(std::string_view part, std::function<void()> action) { listen(component<engine::PushButton>(part)->clicked, std::move(action)); }
    void goTo(const char* path);                       ///< another window takes its place
    void goBack();                                     ///< to the menu
};

/// The menu. It clears the pitch and numbers the test points.
struct Practice_Property_MainWindow final : BenchWindow {
    static constexpr const char* path = "UI/PropertyTest/PropertyTest_Main";

  private:
    void onOpened() override;
    void CreateTextNum() const;
    std::optional<CellList> menu;
    static inline engine::Handle<engine::Node> objPoints;      // stay while the match does
};

/// Two footballers start, speed up and sprint to a point.
struct Practice_Property_RunSpeedWindow final : BenchWindow {
    static constexpr const char* path = "UI/PropertyTest/PropertyTest_runspeed";
    using PracticeData = PracticeData_RunSpeed;
    static constexpr size_t figures = 15;
    using ResultData = std::array<XNumber, figures>;   ///< see `columns` in the source file

    static ResultData measured(const PracticeData& record);
    static void SetPanelParam(PracticeData& into, const PracticeData& from);
    static std::string ToString(const ResultData& result);

  private:
    void onAddListeners() override;
    void onOpened() override;
    void displayParamList();
    void addSettings(const char* name, const PracticeData& now, PracticeData& chosen, XNumber slowestStart);
    void ShowParamsPanel(bool isShown);
    void ButtonStart();
    void ShowResult(PracticeData& record);
    void SaveData();
    PracticeData& recordOf(int id) const { return *bench()->GetPlayer(id)->practice__runSpeed; }

    PracticeData dataA_temp, dataB_temp;
    std::vector<ResultData> results;                   // two for each run
    std::string file;
    std::optional<CellList> listParam, listResult;
};

/// One dribbles from end to end.
struct Practice_Property_Dribble final : BenchWindow {
    static constexpr const char* path = "UI/PropertyTest/PropertyTest_Dribble";

  private:
    void onAddListeners() override;
    void onOpened() override;
    void ShowParamsPanel(bool isShown);
    void OnClickStart();
    void OnArriveEndPos();

    PracticeData_Dribble dataTemp;
    std::optional<CellList> listCells;
};

/// One chases another who has the ball, shoulder to shoulder.
struct Practice_Property_ShoveEvent final : BenchWindow {
    static constexpr const char* path = "UI/PropertyTest/PropertyTest_shoveEvent";
    /// "42,-24"
    static std::optional<vec2> validPosInputValue(const std::string& text);

  private:
    void onAddListeners() override;
    void onOpened() override;
    void onLateUpdate() override;
    void StartShoveEvent();
    void readPosition(std::string_view field, vec2& position, const char* usual);

    CmdPropertyShoveEvent duel;
    UIListCellItem::RuntimeDataABData* runtimeData_speed = nullptr;
    std::optional<CellList> listParams, listShowData;
};

/// One shoots, once or a thousand times, perhaps at a goalkeeper.
struct Practice_Property_Shoot final : BenchWindow {
    static constexpr const char* path = "UI/PropertyTest/PropertyTest_Shoot";
    static constexpr int MULTICOUNT = 1000;

  private:
    void onAddListeners() override;
    void onOpened() override;
    void DisplaySetParams();
    void ShowSetParams(bool isShown);
    void ShowResult(bool isOfMany);
    engine::Handle<engine::Node> in(std::string_view panel, std::string_view part) const;
    void prepare() const;
    void PracticeOnce();
    void Practice1000();

    PracticeData_Shoot _dataShootTemp;
    std::optional<CellList> list_params, list_result;
};

/// Another curve by which a held kick charges, for a match that was started without the lobby.
struct Practice_ChargingWindow final : MatchWindow {
    static constexpr const char* path = "UI/PropertyTest/Practice_CharingWindow";
    static constexpr int frames = 21;
    /// Percent after each frame: up to 100 in `count` of them.
    static std::array<XNumber, frames> ramp(int count);

  private:
    enum Part { function, frameSetting, frameRate, ok, input, back, confirm, item, container };
    void onAddListeners() override;
    void onOpened() override;
    void ShowPanel1(bool isShown);
    void ShowPanel2(bool isShown) { node(frameRate)->setActive(isShown); }
    void OnClickOk();
    void OnClickComfirm();

    std::array<XNumber, frames> list_value{};
    int count = 0;
    std::optional<CellList> list;
};

void registerBenches();
