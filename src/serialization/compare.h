#pragma once
// Where two records differ. Two phones that compute one match must agree in every field, and a check value only says
// that they don't.
#include "serialization/fields.h"

/// The first place that differs, with both values: "motion.velocity.x: 512, 513". Empty when all is equal.
std::string firstDifference(const FieldType& type, const void* a, const void* b);
template <class T> std::string firstDifference(const T& a, const T& b) { return firstDifference(typeOf<T>, &a, &b); }
