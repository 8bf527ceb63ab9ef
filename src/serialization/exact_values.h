#pragma once
// Lets fields hold the fixed-point types of src/math/. All of the match reads this: floats stand in `values.h`.
#include "math/short_forms.h"
#include "serialization/fields.h"

RAW_TYPE(XNumber, int32_t, "raw")
RAW_TYPE(XVector2, XNumber, "x y")
RAW_TYPE(XVector3, XNumber, "x y z")
RAW_TYPE(XVector4, XNumber, "x y z w")
RAW_TYPE(XQuaternion, XNumber, "x y z w")
RAW_TYPE(XNumShort, int16_t, "raw")
RAW_TYPE(XVec2Short, XNumShort, "x y")
RAW_TYPE(XVec3Short, XNumShort, "x y z")
RAW_TYPE(XQuat48, uint8_t, "b0 b1 b2 b3 b4 b5")
RAW_TYPE(XQuat48U, uint8_t, "b0 b1 b2 b3 b4 b5")
RAW_TYPE(XQuat32, uint8_t, "b0 b1 b2 b3")
