#include "tests/support/Drivers.h"

#include <dlfcn.h>
#include <link.h>

#include <string>
#include <vector>

void KeepDriversLoaded() {
    std::vector<std::string> names;
    const auto note = [](dl_phdr_info* library, std::size_t, void* into) {
        static_cast<std::vector<std::string>*>(into)->emplace_back(library->dlpi_name);
        return 0;
    };
    dl_iterate_phdr(note, &names);
    for (const std::string& name : names)
        if (!name.empty())
            dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
}
