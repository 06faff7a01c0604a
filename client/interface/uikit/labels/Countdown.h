#pragma once

#include <functional>
#include <string>

#include "uikit/SyncString.h"

// Texts that run with the server's clock.
//
//   Countdown::Until(battle.CycleUntil, [](double left) { return T::_("{0} 후 무료", ...); }).ShowIn(*_timerLabel);
namespace Countdown {

using Write = std::function<std::string(double seconds)>;

// How long it is until then; empty afterwards. `step` is how often the text changes, in seconds.
SyncString Until(double serverTime, Write write, double step = 1);
SyncString Since(double serverTime, Write write, double step = 1);
}
