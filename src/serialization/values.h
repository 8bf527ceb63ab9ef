#pragma once
// Lets fields hold the numbers, vectors, rotations, matrices and colours of src/math/.
#include "math/floats.h"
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

RAW_TYPE(vec2, float, "x y")
RAW_TYPE(vec3, float, "x y z")
RAW_TYPE(vec4, float, "x y z w")
RAW_TYPE(quat, float, "x y z w")
RAW_TYPE(mat4, float, "m00 m10 m20 m30 m01 m11 m21 m31 m02 m12 m22 m32 m03 m13 m23 m33")
RAW_TYPE(colour, float, "r g b a")
