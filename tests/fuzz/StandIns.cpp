// In place of what would need the whole game: every text is its own translation, time stands still, and the log is
// silent.

#include "core/Times.h"
#include "engine/log/Log.h"
#include "text/Culture.h"
#include "text/Formatter.h"
#include "text/T.h"

double Times::ServerTime() {
    return 0;
}

namespace engine::Log {

void Write(LogLevel, std::string_view) {}
void CurrentException(std::string_view) {}
}

namespace L10N {

std::string_view T::_(std::string_view text) {
    return text;
}

std::string_view T::ParseMsgIdAndGetString(std::string_view msgid) {
    return msgid.substr(msgid.find('\x04') + 1);
}

std::string T::ParseMsgIdAndGetString(std::string_view msgid, const NamedArguments& arguments) {
    return Format(ParseMsgIdAndGetString(msgid), arguments);
}

std::string T::Format(std::string_view text, const TextArgument* arguments, std::size_t count) {
    return Formatter::Format(text, {arguments, count}, L10N::Culture::Invariant);
}
}
