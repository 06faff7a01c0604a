#pragma once

// What the records of the design data hold besides numbers and names, for the source files that list their fields.

#include "core/GettextType.h"
#include "gamedata/Expression.h"

extern const engine::CustomForm ExpressionForm;

template <>
struct engine::TypeMaker<Yaml::Expression> {
    static constexpr Type Make() { return MakeCustom<Yaml::Expression>("Expression", ExpressionForm); }
};
