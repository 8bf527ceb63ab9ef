#include "football/footballer_card.h"

#include <algorithm>

#define RATING_PLACE(c, name) &PlayerPropertyConfigData::name,
static int PlayerPropertyConfigData::* const ratings[] = {EACH(RATING_PLACE, , RATINGS())};
static_assert(std::size(ratings) == size_t(PropertyType::max));

int& PlayerPropertyConfigData::rating(PropertyType type) { return this->*ratings[size_t(type)]; }

void PlayerPropertyConfigData::setPropertyValue(std::string_view key, int value, int addValue, int cap) {
    const std::string_view name = key.starts_with("base_") ? key.substr(5) : key;
    const auto type = valueOf<PropertyType>(name);
    if (!type || *type == PropertyType::max) return;
    const Field* field = findField(fieldList(), key);
    *static_cast<int*>(field->of(this)) = std::min(value + addValue, cap);
}

void PlayerPropertyConfigData::scale(XNumber ratio, int cap) {
    for (const auto rating : ratings) this->*rating = int(int64_t{this->*rating} * ratio.raw / XNumber::FRACTION_RANGE);
    LimitParam(cap);
}

void PlayerPropertyConfigData::LimitParam(int cap) {
    for (const auto rating : ratings) this->*rating = std::min(this->*rating, cap);
}

void PlayerPropertyConfigData::setValue(int value) {
    if (value == -1) return;
    for (const auto rating : ratings) this->*rating = value;
}
