/*
 * Turns C++ type information into readable class names, for the objects of singletons and for the
 * log.
 */
#include "core/KSingleton.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

std::string KSingletonHelper::NameOf(const std::type_info& type) {
    int status = 0;
    char* demangled = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name;
    // "UI::Shop" becomes "UI.Shop": the extra step skips the second colon. A null from a failed
    // demangling leaves the name empty.
    for (const char* at = demangled; at && *at; ++at) {
        const bool isSeparator = at[0] == ':' && at[1] == ':';
        name += isSeparator ? '.' : *at;
        at += isSeparator;
    }
    // __cxa_demangle allocates its result with malloc.
    std::free(demangled);
    return name;
}

void KSingletonHelper::LogDeleted(const std::type_info& type) {
    engine::Log::Error(engine::Concat("Try to acesss deleted singleton: ", NameOf(type)));
}
