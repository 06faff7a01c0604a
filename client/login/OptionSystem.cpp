/*
 * Stores the options whenever they are loaded and derives the server's time zone from them.
 */
#include "login/OptionSystem.h"

#include "core/GameManager.h"
#include "core/Times.h"

void OptionSystem::OnCreate() {
    GameManager::OptionsLoaded.Add(*this, [this](const Messages::Options& options) {
        _options = options;
        // Must follow the copy above, since GetTimezomeOffset searches _options.
        Times::ServerZone = GetTimezomeOffset();
    });
}

double OptionSystem::GetTimezomeOffset() const {
    for (const Messages::FloatOption& option : _options.Float)
        if (option.Key == "time.tz_offset")
            return option.Value;
    // Without the option, the server's zone counts as UTC.
    return 0;
}
