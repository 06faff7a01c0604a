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
}

void Missing(std::string_view kind, std::string_view name, const StackTrace& asker) {
    ErrorOnce(Concat("The ", kind, ' ', name, " is missing"), asker);
}

void ErrorOnce(std::string_view text, const StackTrace& caller) {
    static std::mutex mutex;
    static std::set<std::string, std::less<>> told;
    {
        const std::lock_guard lock(mutex);
        if (!told.emplace(text).second)
            return;
    }
    const std::string places = FilesOf(caller.Text());
    Error(places.empty() ? std::string(text) : Concat(text, " (", places, ')'));
}
}
