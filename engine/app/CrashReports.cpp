/*
 * Holds the one process-wide source of crash reports; handing over another destroys the one
 * before.
 */
#include "engine/app/CrashReports.h"

#include <utility>

namespace engine {

namespace {
std::unique_ptr<CrashReports> current;
}

CrashReports* CrashReports::Current() {
    return current.get();
}

void CrashReports::Use(std::unique_ptr<CrashReports> reports) {
    current = std::move(reports);
}
}
