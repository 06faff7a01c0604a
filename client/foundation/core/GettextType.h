#pragma once

// How documents give texts. Source files that list such fields include this.

#include "core/Gettext.h"
#include "engine/types/Reflect.h"

extern const engine::CustomForm GettextForm;

template <>
struct engine::TypeMaker<Gettext> {
    static constexpr Type Make() { return MakeCustom<Gettext>("Gettext", GettextForm); }
};
