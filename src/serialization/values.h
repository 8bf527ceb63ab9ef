#pragma once
// Lets fields hold the numbers, vectors, rotations, matrices and colours of src/math/.
#include "math/floats.h"
#include "serialization/colour.h"
#include "serialization/exact_values.h"

RAW_TYPE(vec2, float, "x y")
RAW_TYPE(vec3, float, "x y z")
RAW_TYPE(vec4, float, "x y z w")
RAW_TYPE(quat, float, "x y z w")
RAW_TYPE(mat4, float, "m00 m10 m20 m30 m01 m11 m21 m31 m02 m12 m22 m32 m03 m13 m23 m33")
