/*
 * Applies the stored resolution and locale, replacing an unknown resolution with the device's
 * default.
 */
#include "hud/ConfigSystem.h"

#include "core/DeviceInfo.h"
#include "core/ListExtensions.h"
#include "core/Preferences.h"
#include "ui/text/LocalizeSystem.h"

void ConfigSystem::Initialize() {
    ChangeResolution(Preferences::GetString("option:resolution"));
    LocalizeSystem::SetLocale(LocalizeSystem::NormalizeLocale(Preferences::GetString("option:locale")));
}

std::string_view ConfigSystem::ChangeResolution(std::string_view value) {
    static constexpr std::string_view names[] = {"high", "medium", "low"};  // in the order of the resolutions
    // The index doubles as the enum value, so the names must keep the enum's order. "LOW" gives 2;
    // an unknown or empty value gives -1.
    int step = Utils::Extensions::IndexOfIgnoreCase(names, value);
    if (step < 0)
        step = static_cast<int>(DeviceInfo::DefaultResolution);
    DeviceInfo::ChangeResolution(static_cast<DeviceInfo::Resolution>(step));
    return names[step];
}
