#pragma once

// The type-table entries of vectors and colours, for source files.

#include "engine/math/Bounds.h"
#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflect.h"

namespace engine {

template <>
struct TypeMaker<Vec2> : TupleMaker<Vec2, float, 2> {};
template <>
struct TypeMaker<Vec3> : TupleMaker<Vec3, float, 3> {};
template <>
struct TypeMaker<Vec4> : TupleMaker<Vec4, float, 4> {};
template <>
struct TypeMaker<Rect> : TupleMaker<Rect, float, 4> {};  // [x, y, width, height]
template <>
struct TypeMaker<Bounds> : TupleMaker<Bounds, Vec3, 2> {};

// Colours are texts in documents: "#FFD85B", with two more digits for the alpha; a list of numbers from 0 to 1 will do.
extern const CustomForm ColorForm;
template <>
struct TypeMaker<Color> {
    static constexpr Type Make() { return MakeCustom<Color>("Color", ColorForm); }
};
}
