/*
 * Picks a kit's picture by its kind and sets its vectors by field name.
 */
#include "football/lobby_looks.h"

std::string ClothConfigData::GetClothTexture2D(std::string_view clothType) const {
    return clothType == "N" ? clothes_texture2d_N : clothType == "S" ? clothes_texture2d_S : clothType == "E" ? clothes_texture2d_E : "";
}

void ClothConfigData::SetVectorValue(std::string_view key, float x, float y, float z, float w) {
    const Field* const field = findField(fieldList(), key);
    if (!field) return;
    // The field's own type picks the write: a vec2 drops z and w, and a scale matches neither
    // line.
    if (field->type == &typeOf<vec2>) *static_cast<vec2*>(field->of(this)) = {x, y};
    if (field->type == &typeOf<vec4>) *static_cast<vec4*>(field->of(this)) = {x, y, z, w};
}
