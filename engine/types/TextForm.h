#pragma once

#include <string>

#include "engine/types/Type.h"

namespace engine {

// A value as logs show it: "<Abort Text=...>" for records, a name for enumerators, "[3]" for a collection of three.
std::string TextForm(const Type& type, const void* value);

template <class T>
std::string TextForm(const T& record) {
    return TextForm(T::Reflection, &record);
}
}
