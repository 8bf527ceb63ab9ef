#pragma once
// What a record of the running game holds, and other values for it. An edit counts at once, and until the setting is
// read anew: no file is written.
//
//     UIManager::Singleton().open(WindowAnyObj::path, InspectedObject{setting.live(), &setting.record()});
#include "ui/lists/container.h"
#include "ui/widgets/inspector_cells.h"

/// All tuning settings, a button for each.
class WindowAllConfig final : public UIWindow {
  public:
    static constexpr const char* path = "UI/GM/WindowAllConfig";

  private:
    void onOpened() override;
};

struct InspectedObject {
    std::shared_ptr<void> object;                     ///< a patch may bring a new one, and this one must stay meanwhile
    const Record* record = nullptr;
};

/// Texts to type, each of which goes somewhere.
struct TypedData {
    struct Value { std::string text; std::function<void(const std::string&)> callback; };
    std::string name;
    std::vector<Value> values;
};

class WindowAnyObj final : public UIWindow {
  public:
    static constexpr const char* path = "UI/GM/WindowAnyObj";
    void setParam(const std::any& param) override {
        if (auto* given = std::any_cast<InspectedObject>(&param)) mModel = *given;
    }

  private:
    enum Part { container, buttonRow, textRow1, textRow2, textRow3, toggleRow, choiceRow };
    void onOpened() override;
    /// Rows for a value: one for a plain one, one for each field of a record and each element of a list.
    void display(const std::string& name, const FieldType& type, void* at);
    void addTexts(TypedData row);
    void addParts(const std::string& name, const FieldType& type, void* at);
    template <class Cell> void add(Part row, typename Cell::Data data) {
        list->push_back(UIListView<Cell, typename Cell::Data>::create(node(row), std::move(data)));
    }

    InspectedObject mModel;
    std::shared_ptr<UIListCells> list = std::make_shared<UIListCells>();
};

/// A plain value as a text, and back. `part` counts those of vectors. Throws for a text that is no such value, which
/// then stays as it is.
std::string plainText(const FieldType& type, const void* at, int part = 0);
void setPlainText(const FieldType& type, void* at, const std::string& text, int part = 0);

void registerInspector();
