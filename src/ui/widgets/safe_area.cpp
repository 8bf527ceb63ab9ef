#include "ui/widgets/safe_area.h"

#include <cstdio>

#include "engine/device.h"
#include "platform/phone.h"
#include "scripting/script.h"
#include "ui/framework/windows.h"

std::optional<std::array<int, 2>> IPhoneXAdaptive::getNotchSize() {
    const auto told = phone::ask<std::string>("com.wbv.util.Common", "getNotchSize", {phone::Activity()});
    std::array<int, 2> size{};
    return std::sscanf(told.c_str(), "%d,%d", &size[0], &size[1]) == 2 ? std::optional(size) : std::nullopt;
}

const iphonex_devicesConfigData& IPhoneXAdaptive::deviceRow() {
    static const iphonex_devicesConfigData row =
        callService<iphonex_devicesConfigData>("GamePlayerService", "CSGetIphoneXConfigData", engine::device::model())
            .value_or(iphonex_devicesConfigData());
    return row;
}

void IPhoneXAdaptive::started() {
    if (const auto notch = getNotchSize()) {
        offsetLeft = float(notch->at(0)) * Windows::UIResolutionWidth / float(engine::screen().width);
        offsetRight = float(notch->at(1)) * Windows::UIResolutionHeight / float(engine::screen().height);
    }
    if (offsetLeft == 0 && offsetRight == 0) {
        const iphonex_devicesConfigData& row = deviceRow();
        offsetLeft = float(row.left), offsetRight = float(row.right), offsetUp = float(row.up),
        offsetDown = float(row.down);
    }
    const std::pair<float&, bool> sides[] = {
        {offsetLeft, useLeft}, {offsetRight, useRight}, {offsetUp, useUp}, {offsetDown, useDown}};
    for (const auto& [side, isUsed] : sides) side *= isUsed ? scale : 0;
    const engine::Box* const box = node->box();
    if (!box || (offsetLeft <= 0 && offsetRight <= 0 && offsetUp <= 0 && offsetDown <= 0)) return setOn(false);
    offset = box->offset, extra = box->extra;
    everyFrame();
}

void IPhoneXAdaptive::everyFrame() {
    if (const bool isTurned = engine::screen().turned; wasTurned != isTurned) wasTurned = isTurned, adapt(isTurned);
}

/// What hangs at an edge moves inward; what fills the width becomes narrower; what stands in the middle stays.
void IPhoneXAdaptive::adapt(bool isTurned) {
    engine::Box& box = *node->box();
    const vec2 low = box.anchorLow, high = box.anchorHigh, pivot = box.pivot;
    const float left = isTurned ? offsetRight : offsetLeft, right = isTurned ? offsetLeft : offsetRight;
    vec2 place = offset, size = extra;
    if (low.x == 0 && high.x == 0) place.x += left;
    if (low.x == 1 && high.x == 1) place.x -= right;
    if (low.x == 0 && high.x == 1) size.x -= left + right, place.x += left - pivot.x * (left + right);
    if (low.y == 1 && high.y == 1) place.y -= offsetUp;
    if (low.y == 0 && high.y == 0) place.y += offsetDown;
    box.offset = place;
    box.extra = size;
}
