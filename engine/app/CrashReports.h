#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// What a device kept of earlier runs that ended in a crash. Some phones do; a desktop keeps nothing.
class CrashReports {
public:
    virtual ~CrashReports() = default;
    virtual std::vector<std::string> Take() = 0;  // the oldest first; they are deleted there

    static CrashReports* Current();  // null where there are none
    static void Use(std::unique_ptr<CrashReports> reports);
};
}
