#include "ui/widgets/inspector_cells.h"

#include <charconv>

#include "core/utf8.h"

using engine::Handle;

std::optional<XNumber> parseNumber(const std::string& text) {
    const char *from = text.data(), *const end = from + text.size();
    if (from != end && *from == '+') ++from;
    double value = 0;
    const auto [read, wrong] = std::from_chars(from, end, value, std::chars_format::fixed);
    constexpr double largest = 2e6;                    // what an `XNumber` can hold
    if (wrong != std::errc() || read != end || !(std::abs(value) <= largest)) return {};     // "nan" is read as a number
    return XNumber::create_row(int(value * 1024));
}

int countLetters(const std::string& text) {
    int letters = 0;
    for (size_t at = 0; at < text.size(); ++letters) nextCharacter(text, at);
    return letters;
}

namespace UIListCellItem {

void CellBool::onOpened() {
    write(0, data.name);
    const Handle<engine::Switch> toggle = component<engine::Switch>(1);
    const auto tell = [this](bool on) { if (data.callback) data.callback(on); };
    if (toggle) toggle->setQuietly(data.value), listen(toggle->changed, tell);
    tell(data.value);
}

void CellButtonSetParamCell1::onAddListeners() {
    onButton(2, [this] { change(-data.valueStep); });
    onButton(3, [this] { change(data.valueStep); });
}
void CellButtonSetParamCell1::onOpened() {
    write(0, data.name);
    write(4, "实际值:");
    showValue();
}
void CellButtonSetParamCell1::change(XNumber by) {
    data.value = XIntMath::Clamp(data.value + by, data.minRange, data.maxRange);
    showValue();
}
void CellButtonSetParamCell1::showValue() {
    write(1, toText(data.value));
    if (data.callback) write(5, data.callback(data.value));
}

void CellButtonSetParamCell2::onAddListeners() {
    constexpr int steps[] = {-7, -1, 1, 7};
    for (int i = 0; i < int(std::size(steps)); ++i) onButton(2 + i, [this, by = steps[i]] { change(by); });
}
void CellButtonSetParamCell2::change(int by) {
    data.value = std::clamp(data.value + by, data.minRange, data.maxRange);
    if (data.callback) data.callback(data.value);
    write(1, toText(data.value));
}

void CellInput1::onOpened() {
    write("name", data.name);
    edit("value1", data.value1, [this] { if (data.callback) data.callback(data.value1); });
}
void CellInput2::onOpened() {
    write("name", data.name);
    const auto tell = [this] { if (data.callback) data.callback(data.value1, data.value2); };
    edit("value1", data.value1, tell);
    edit("value2", data.value2, tell);
}
void CellInputIndex::onOpened() {
    write("name", data.name);
    edit("value1", data.value1, [this] { if (data.callback) data.callback(data.index, data.value1); });
}

void offer(engine::ChoiceBox& box, const EnumNames& names) {
    std::vector<engine::ChoiceOption> options;
    for (const EnumNames::Value& value : names.all()) options.push_back({.text = value.name, .picture = {}});
    box.options = options;
}

}  // namespace UIListCellItem
