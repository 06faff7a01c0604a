#pragma once

#include <optional>
#include <string>

#include "uikit/SyncString.h"

namespace UI::Faction {

// A text with the time that is left until a moment of the server's clock: "{0}" stands for it. It follows the clock.
// `over` takes its place when the moment has come.
SyncString TimeLeft(std::string format, double until, std::optional<std::string> over = {});

// How a support request stands that is done at that moment of the server's clock; `none` when there is none.
SyncString SupportState(double until, const SyncString& none);
}
