/*
 * Reaches a formation's slots by building field names: slot 0 of "p" is p1, slot 10 is p11. The
 * getters turn a null from that lookup into a far place or no position, and scripts write to the
 * same fields by key or slot.
 */
#include "football/lobby_records.h"

#include <utility>

namespace {

constexpr int slots = 11;

/// One of eleven members that are numbered from 1; null for a slot that does not exist.
template <class T> const T* member(const FormationUIConfigData& data, const char* name, int slot) {
    // Checked first, because the field found below is used without a test for null.
    if (slot < 0 || slot >= slots) return nullptr;
    return static_cast<const T*>(findField(data.fieldList(), name + std::to_string(slot + 1))->of(&data));
}
template <class T> T* member(FormationUIConfigData& data, const char* name, int slot) {
    // Const may be cast away here because data came in as non-const.
    return const_cast<T*>(member<T>(std::as_const(data), name, slot));
}

}  // namespace

XVector2 FormationUIConfigData::GetPositionByIndex(int index) const {
    const auto* place = member<XVector2>(*this, "p", index);
    return place ? *place : XVector2(0, 10000);
}

XVector2 FormationUIConfigData::GetSPositionByIndex(int index) const {
    const auto* place = member<XVector2>(*this, "sp", index);
    return place ? *place : XVector2(0, 10000);
}

FormationPosition FormationUIConfigData::GetPlayerFormationPositionByIndex(int index) const {
    const auto* position = member<FormationPosition>(*this, "pt", index);
    return position ? *position : FormationPosition::None;
}

std::string FormationUIConfigData::GetPlayerFormationPositionStrByIndex(int index) const {
    const auto* name = member<std::string>(*this, "pts", index);
    return name ? *name : "None";
}

void FormationUIConfigData::SetVectorValue(std::string_view key, float x, float y) {
    const Field* field = findField(fieldList(), key);
    if (field && field->type == &typeOf<XVector2>) *static_cast<XVector2*>(field->of(this)) = {XNumber(x), XNumber(y)};
}

// The text is kept even when it gives no position; the slot's position is then None.
void FormationUIConfigData::SetFormationPosition(int slot, std::string_view position) {
    // Scripts count from 1: slot 11 becomes 10 and reaches pts11, while 0 becomes -1 and changes
    // nothing.
    auto* name = member<std::string>(*this, "pts", slot - 1);
    if (!name) return;
    *name = position;
    *member<FormationPosition>(*this, "pt", slot - 1) = valueOf<FormationPosition>(position).value_or(FormationPosition::None);
}

void RefereeClothColors::setColor(int index, float r, float g, float b) {
    // Scales each part to 0 to 1, so 51 becomes 0.2; the colour is opaque.
    if (index >= 0 && size_t(index) < colors.size()) colors[size_t(index)] = {r / 255, g / 255, b / 255, 1};
}
