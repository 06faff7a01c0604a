#pragma once

#include <string_view>

#include "engine/log/StackTrace.h"

namespace engine::Log {

// Logs that somebody asked for a name that leads nowhere, and where: "The sound ui_clik is missing (UISound.cpp:20,
// MailGroup.cpp:55)". Hundreds may want the same name; one line tells it. Whoever can go on without a thing looks first
// whether it is there. Any thread.
void Missing(std::string_view kind, std::string_view name, const StackTrace& asker = StackTrace::Here());

// The same for other slips that would repeat: one line for each text, with the place of the call.
void ErrorOnce(std::string_view text, const StackTrace& caller = StackTrace::Here());
}
