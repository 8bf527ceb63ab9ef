/*
 * Looks up how a player model is shown: its special low-detail root by avatar name, and its scale
 * by height.
 */
#include "config/settings/presentation.h"

#include "config/setting_class.h"
#include "core/utf8.h"

SETTING_CLASSES(CameraConfig, PlayerModelConfig, XAvatarConfig, StartShowConfig, UIParameterConfig)

std::string PlayerModelConfig::avatarNameToLowModelSpecialRoot(std::string_view avatarName) const {
    // Letter case is ignored and the first match wins; no match gives an empty string.
    for (const LowModelAvatarToSpecialRoot& model : specialRoots)
        if (lowerCase(model.avatarName) == lowerCase(avatarName)) return lowerCase(model.specialRoot);
    return {};
}

XNumber PlayerModelConfig::getModelScaleByHeight(int height) const {
    const auto& [maxHeight, minHeight, maxScale, minScale] = modelScaleData;
    // These two exits also cover equal height limits, which would otherwise divide by zero below.
    if (height >= maxHeight) return maxScale;
    if (height <= minHeight) return minScale;
    // Heights 160 to 200 with scales 0.9 to 1.1 give 1.0 at 180.
    return minScale + (maxScale - minScale) * (height - minHeight) / (maxHeight - minHeight);
}
