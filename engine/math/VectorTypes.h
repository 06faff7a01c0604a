#pragma once

// The type-table entries of vectors and colours, for source files.

#include "engine/math/Vectors.h"
#include "engine/types/Reflect.h"

namespace engine {

template <> struct TypeMaker<Vec2> : TupleMaker<Vec2, float, 2> {};
template <> struct TypeMaker<Vec3> : TupleMaker<Vec3, float, 3> {};
template <> struct TypeMaker<Vec4> : TupleMaker<Vec4, float, 4> {};
}
