#pragma once

// The type-table entry of clips, for source files. Documents name them by the path of their model and their own name:
// "models/person:M_Barehand_Stand".

#include "engine/types/Reflect.h"

namespace engine {

class Clip;

extern const CustomForm ClipForm;

template <>
struct TypeMaker<std::shared_ptr<const Clip>> {
    static constexpr Type Make() { return MakeCustom<std::shared_ptr<const Clip>>("Clip", ClipForm); }
};
}
