#pragma once
// Rows of developers' windows: a name with a value, a switch, a number that can be changed. A row shows a record, writes into
// it what the user changes, and tells so; most tell their value once when they appear.
//
//     CellList settings(*this, node(content));
//     settings.add<UIListCellItem::CellBool>(node(pattern), {.name = "sprints", .value = true, .callback = [](bool on) { ... }});
#include "core/format.h"
#include "math/number.h"
#include "resources/manager.h"
#include "ui/framework/view.h"

/// A number as somebody has typed it, cut to what the match can count; nothing for other texts.
std::optional<XNumber> parseNumber(const std::string& text);

int countLetters(const std::string& text);

/// A row. Its controls are found by their places in the row's template, or by what is written beside them.
template <class Record> struct InspectorCell : UIView {
    using Data = Record;
    explicit InspectorCell(Record& record) : data(record) {}

  protected:
    Record& data;
    template <class Place> void write(Place place, const std::string& text) {
        if (const auto label = component<engine::Label>(place)) label->text = text;
    }
    template <class Place> void onButton(Place place, std::function<void()> action) {
        if (const auto button = component<engine::PushButton>(place)) listen(button->clicked, std::move(action));
    }
    /// A field for a number, which is told once now and at every change.
    void edit(std::string_view place, XNumber& value, std::function<void()> changed) {
        const auto field = component<engine::TextField>(place);
        if (!field) return;
        listen(field->changed, [&value, changed](const std::string& text) {
            const std::optional<XNumber> typed = parseNumber(text);
            if (!typed) return;
            value = *typed;
            changed();
        });
        field->set(toText(value));
    }
};

namespace UIListCellItem {

// ---- only to be read ----

struct TextData { std::string name; };
struct CellText final : InspectorCell<TextData> {
    using InspectorCell::InspectorCell;
    void onOpened() override { write(0, data.name); }
};

struct TextValueData { std::string name, value; };
struct CellTextValue final : InspectorCell<TextValueData> {
    using InspectorCell::InspectorCell;
    void onOpened() override { write(0, data.name), write(1, data.value); }
};

struct DataABData { std::string name; XNumber value1, value2; };
struct CellDataAB final : InspectorCell<DataABData> {
    using InspectorCell::InspectorCell;
    void onOpened() override { write(0, data.name), write(1, toText(data.value1)), write(2, toText(data.value2)); }
};

/// Two values that somebody goes on writing while the row is seen.
struct RuntimeDataABData {
    std::string name;
    XNumber value1, value2;
    engine::Handle<engine::Label> text1, text2;
    void SetText(engine::Handle<engine::Label> t1, engine::Handle<engine::Label> t2) { text1 = t1, text2 = t2; }
    void SetRuntimeText(const std::string& str1, const std::string& str2) {
        if (text1 && text2) text1->text = str1, text2->text = str2;
    }
    void SetRuntimeText1(const std::string& str1) { if (text1) text1->text = str1; }
    void SetRuntimeText2(const std::string& str1) { if (text2) text2->text = str1; }
};
struct CellRuntimeDataAB final : InspectorCell<RuntimeDataABData> {
    using InspectorCell::InspectorCell;
    void onCacheComponents() override { data.SetText(component<engine::Label>(1), component<engine::Label>(2)); }
    void onOpened() override { write(0, data.name), data.SetRuntimeText(toText(data.value1), toText(data.value2)); }
};

// ---- to be changed ----

struct ButtonData { std::string name; std::function<void()> callback; };
struct CellButton final : InspectorCell<ButtonData> {
    using InspectorCell::InspectorCell;
    void onAddListeners() override { onButton(1, [this] { if (data.callback) data.callback(); }); }
    void onOpened() override { write(0, data.name); }
};

struct BoolData { std::string name; bool value = false; std::function<void(bool)> callback; };
struct CellBool final : InspectorCell<BoolData> {
    using InspectorCell::InspectorCell;
    void onOpened() override;
};

/// In steps. What the number stands for is written beside it.
struct ButtonSetParam1Data {
    std::string name;
    XNumber value;
    std::function<std::string(XNumber)> callback;      ///< gives that text
    XNumber valueStep, minRange, maxRange;
};
struct CellButtonSetParamCell1 final : InspectorCell<ButtonSetParam1Data> {
    using InspectorCell::InspectorCell;
    void onAddListeners() override;
    void onOpened() override;

  private:
    void change(XNumber by);
    void showValue();
};

/// A whole number, in steps of 1 and 7.
struct ButtonSetParam2Data { std::string name; int value = 0; std::function<void(int)> callback; int minRange = 0, maxRange = 0; };
struct CellButtonSetParamCell2 final : InspectorCell<ButtonSetParam2Data> {
    using InspectorCell::InspectorCell;
    void onAddListeners() override;
    void onOpened() override { write(0, data.name), change(0); }

  private:
    void change(int by);
};

struct Input1Data { std::string name; XNumber value1; std::function<void(XNumber)> callback; };
struct CellInput1 final : InspectorCell<Input1Data> {
    using InspectorCell::InspectorCell;
    void onOpened() override;
};

struct Input2Data { std::string name; XNumber value1, value2; std::function<void(XNumber, XNumber)> callback; };
struct CellInput2 final : InspectorCell<Input2Data> {
    using InspectorCell::InspectorCell;
    void onOpened() override;
};

struct InputIndexData { std::string name; int index = 0; XNumber value1; std::function<void(int, XNumber)> callback; };
struct CellInputIndex final : InspectorCell<InputIndexData> {
    using InspectorCell::InspectorCell;
    void onOpened() override;
};

/// One of an enumeration's values, by their names.
template <class T> struct EnumData { std::string name; std::function<void(T)> callback; int index = 0; };

void offer(engine::ChoiceBox& box, const EnumNames& names);
template <class T> T chosenOf(const engine::ChoiceBox& box) {
    const std::vector<engine::ChoiceOption>& options = box.options();
    return valueOf<T>(options[size_t(box.chosen())].text).value_or(T{});
}

template <class T> struct CellEnum final : InspectorCell<EnumData<T>> {
    using InspectorCell<EnumData<T>>::InspectorCell;
    void onOpened() override {
        this->write(0, this->data.name);
        const engine::Handle<engine::ChoiceBox> box = this->template component<engine::ChoiceBox>(2);
        if (!box) return;
        offer(*box, enumNames(T{}));
        box->setQuietly(this->data.index);
        this->listen(box->changed, [this, box](int) { if (this->data.callback) this->data.callback(chosenOf<T>(*box)); });
    }
};

}  // namespace UIListCellItem

/// The same in the developers' console: it counts once the button is pressed.
template <class T> struct CellGMEnum final : InspectorCell<UIListCellItem::EnumData<T>> {
    using InspectorCell<UIListCellItem::EnumData<T>>::InspectorCell;
    void onOpened() override {
        const std::string& name = this->data.name;
        this->write(0, name);
        if (const engine::Handle<engine::Label> label = this->template component<engine::Label>(0); label && !name.empty()) {
            const bool isTooLong = float(label->size() * int(countLetters(name))) > label->node->box()->size().x;
            label->bestLow = isTooLong ? 10 : 0;
            label->bestHigh = isTooLong ? label->size() : 0;
        }
        const engine::Handle<engine::ChoiceBox> box = this->template component<engine::ChoiceBox>(2);
        if (!box) return;
        UIListCellItem::offer(*box, enumNames(T{}));
        box->setQuietly(0);                            // the node may have shown another row
        this->onButton(1, [this, box] { if (this->data.callback) this->data.callback(UIListCellItem::chosenOf<T>(*box)); });
    }
};

/// Rows below each other, in a node that lays them out.
class CellList {
  public:
    CellList(UIView& owner, engine::Handle<engine::Node> content) : owner(owner), content(content) {}
    /// The row's record, which lives until the list is cleared. `pattern` is a hidden template of the row.
    template <class Cell> typename Cell::Data& add(engine::Handle<engine::Node> pattern, typename Cell::Data data) {
        const auto record = std::make_shared<typename Cell::Data>(std::move(data));
        const engine::Handle<engine::Node> row = ResManger::instantiate(pattern, record->name, content);
        row->name = record->name;
        row->setActive(true);
        rows.push_back({row, record, &owner.showView<Cell>(row->get<UIContext>(), *record)});
        return *record;
    }
    void clear() {
        for (const Row& row : rows) owner.hideView(*row.view), gone.push_back(row.record), ResManger::Destroy(row.node);
        rows.clear();
    }
    size_t size() const { return rows.size(); }

  private:
    struct Row { engine::Handle<engine::Node> node; std::shared_ptr<void> record; UIView* view; };
    UIView& owner;
    engine::Handle<engine::Node> content;
    std::vector<Row> rows;
    std::vector<std::shared_ptr<void>> gone;           // a view that has ended may still hear its own button
};
