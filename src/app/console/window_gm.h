#pragma once
// The developers' console: pages of buttons, texts and choices that act on the running game. Scripts open it with
// `LuaUIHelper.openGM()`, and it stays open while the game state changes.
//
// A group of commands is a function that adds its rows, and a line in `groups` (window_gm.cpp):
//
//     void addWeatherCommands(WindowGM& console) {
//         console.addButton("let it rain", [] { rain(); });
//         console.addNumber("wind", "3", [](int speed) { blow(speed); });
//     }
//
// It runs whenever its page is shown, so what it asks (is there a match? a connection?) is as it is then.
#include "ui/lists/container.h"
#include "ui/widgets/inspector_cells.h"

/// A row that asks for a text.
struct GMInputData {
    std::string name, tips;
    std::function<void(const std::string& text)> callback;
    bool autoReset = false;                            ///< it empties after use
    bool useTips = true;                               ///< nothing typed stands for the tip
    std::string value{};                               ///< what stands in it at first
};

class WindowGM final : public UIWindow {
  public:
    static constexpr const char* path = "UI/GM/WindowGM";

    // ---- rows of the page that is being built ----

    void addButton(std::string name, std::function<void()> callback);
    void addInput(GMInputData row);
    /// A whole number. Anything else is refused, and logged.
    void addNumber(std::string name, std::string tips, std::function<void(int)> callback);
    void addBool(std::string name, std::function<void(bool)> callback);
    template <class T> void addEnum(std::string name, std::function<void(T)> callback) {
        add<CellGMEnum<T>>(choiceRow, UIListCellItem::EnumData<T>{std::move(name), std::move(callback)});
    }

    // ---- pages ----

    /// Builds the current page anew.
    void displayItems();
    void hidePanel();                                  ///< a match has been ended from here: its end shall be seen

    /// A small panel shows a figure once a second. Every button for one switches off the one that is on. True: `sample`
    /// is on now. Without one the panel keeps its last text.
    bool switchReadout(std::function<std::string()> sample);
    void showBattleLabels(bool isShown);

  private:
    enum Part { container, showPage, choiceRow, buttonRow, panel, inputRow, fps, fpsTxt };
    void onCacheComponents() override;
    void onAddListeners() override { onClick(showPage, [this] { displayItems(); }); }
    void onLateUpdate() override;
    void onClose() override { sampler = nullptr; }
    void addMainPage();
    void addServerCommands();
    template <class Cell> void add(Part row, typename Cell::Data data) {
        cells->push_back(UIListView<Cell, typename Cell::Data>::create(node(row), std::move(data)));
    }

    std::shared_ptr<UIListCells> cells, lastCells;     // a button of the last page may still be at work
    std::string showActionsGroupKey;                   // empty: the main page
    bool hasShowFps = false;
    double lastUpdateFpsTime = 0;
    std::function<std::string()> sampler;
};

void addGeneralCommands(WindowGM&);
void addMatchCommands(WindowGM&);
void addLogCommands(WindowGM&);
void addRecordingCommands(WindowGM&);
void addServerListCommands(WindowGM&);
void addDebuggingCommands(WindowGM&);
void addKitCommands(WindowGM&);

/// "Id:Num;Id:Num". A part that is no number counts as 0; an entry with fewer than two parts does not.
struct CountedItem { int id = 0; int64_t count = 0; };
std::vector<CountedItem> countedItems(const std::string& text);
/// Lightness, from green to red, from blue to yellow.
std::array<float, 3> rgbtolab(double r, double g, double b);

void registerConsole();
