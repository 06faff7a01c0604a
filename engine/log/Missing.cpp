#include "engine/log/Missing.h"

#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine::Log {

namespace {
// The source files on the way to the call, such as "UISound.cpp:20, MailGroup.cpp:55": the innermost place in each of
// the last ones. Empty for a program without debug information.
std::string FilesOf(std::string_view stack) {
    constexpr std::size_t MostFiles = 4;
    std::vector<std::string_view> files;
    while (!stack.empty() && files.size() < MostFiles) {
        const std::string_view line = stack.substr(0, stack.find('\n'));
        stack.remove_prefix(std::min(line.size() + 1, stack.size()));
        const std::size_t at = line.rfind(" at ");
        const std::string_view place = at == std::string_view::npos ? "" : line.substr(at + 4);
        const std::string_view file = place.substr(place.rfind('/') + 1);
        const std::string_view name = file.substr(0, file.find(':'));
        if (name.ends_with(".cpp") && (files.empty() || !files.back().starts_with(name)))
            files.push_back(file);
    }
    std::string text;
    for (const std::string_view file : files)
        text += Concat(text.empty() ? "" : ", ", file);
    return text;
}

// Answers true for a text that comes for the first time.
bool IsNew(std::string_view text) {
    static std::mutex mutex;
    static std::set<std::string, std::less<>> told;
    const std::lock_guard lock(mutex);
    return told.emplace(text).second;
}

std::string WithPlaces(std::string_view text, const StackTrace& caller) {
    const std::string places = FilesOf(caller.Text());
    return places.empty() ? std::string(text) : Concat(text, " (", places, ')');
}
}

void Missing(std::string_view kind, std::string_view name, const StackTrace& asker) {
    if (const std::string text = Concat("The ", kind, ' ', name, " is missing"); IsNew(text))
        Warning(WithPlaces(text, asker));
}

void ErrorOnce(std::string_view text, const StackTrace& caller) {
    if (IsNew(text))
        Error(WithPlaces(text, caller));
}
}
