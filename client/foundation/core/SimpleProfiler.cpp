/*
 * Times nested stretches of code with one stack shared by the whole program. `End` closes the
 * latest open `Begin`, so the two must come in pairs, the inner pair within the outer one. The
 * time is real time, logged in milliseconds with two decimals.
 */
#include "core/SimpleProfiler.h"

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace {
std::vector<std::pair<std::string, double>> profileStack;
}

void SimpleProfiler::Begin(std::string_view text) {
    profileStack.emplace_back(text, engine::RealTime());
}

void SimpleProfiler::End() {
    if (profileStack.empty())
        throw std::logic_error("SimpleProfiler ends what never began");
    // These names refer into the last entry, so it may be popped only after the line is logged.
    const auto& [label, since] = profileStack.back();
    engine::Log::Info(engine::Concat(label, " time: ", engine::Fixed((engine::RealTime() - since) * 1000, 2), "(ms)"));
    profileStack.pop_back();
}
