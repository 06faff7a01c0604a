/*
 * Turns addresses into files of the world folder and reads them into typed values, after replacing
 * relative dates with real ones. It also translates finished texts with the catalogue of a locale,
 * which is loaded at first use and kept. Names put into such texts lose their markup first.
 */
#include "testservers/World.h"

#include <charconv>
#include <ctime>
#include <map>
#include <memory>
#include <regex>
#include <stdexcept>

#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/ui/text/Markup.h"
#include "text/Catalogue.h"

namespace TestServers::World {

// "/entity_types?category=animal" becomes "/entity_types/animal.json" in the world folder. Whether
// the file exists shows only on reading.
std::filesystem::path FileOf(std::string_view address) {
    if (address.find("..") != std::string_view::npos)
        return {};
    constexpr std::string_view ByCategory = "?category=";
    std::string name(address);
    if (const std::size_t category = name.find(ByCategory); category != std::string::npos)
        name.replace(category, ByCategory.size(), "/");
    return engine::Concat(WORLD_FOLDER, name, ".json");
}

bool FillDates(std::string& document) {
    constexpr std::string_view Begin = "\"in ", End = " days\"";
    constexpr std::time_t Day = 86'400;
    bool isAny = false;
    for (std::size_t at = document.find(Begin); at != std::string::npos; at = document.find(Begin, at + 1)) {
        int days = 0;
        // This points into the document, and replacing may move its text, so it is taken anew in
        // each round.
        const char* number = document.data() + at + Begin.size();
        const char* end = std::from_chars(number, document.data() + document.size(), days).ptr;
        // Something else that begins with "in " stays as it is, and the search goes on one
        // character later.
        if (end == number || !std::string_view(end).starts_with(End))
            continue;
        const std::time_t moment = std::time(nullptr) + days * Day;
        char text[32];
        // The text takes 27 characters with its quotes, so it fits. It is in UTC, in keeping with
        // gmtime and "+00:00".
        const std::size_t length =
            std::strftime(text, sizeof(text), "\"%Y-%m-%dT%H:%M:%S+00:00\"", std::gmtime(&moment));
        document.replace(at, static_cast<std::size_t>(end - document.data()) + End.size() - at, text, length);
        isAny = true;
    }
    return isAny;
}

void Read(std::string_view address, const engine::Type& type, void* value) {
    std::optional<std::string> text = engine::ReadFile(FileOf(address));
    if (!text)
        throw std::invalid_argument(engine::Concat("There is no document ", address));
    // Before parsing, since the reader is to find dates and not "in 12 days".
    FillDates(*text);
    engine::ReadJson(type, engine::JsonDocument(*text).Root(), value);
}

// Players may write markup into their names; within a text of the servers it would style that, or lead somewhere.
static std::string WithoutMarkup(std::string_view name) {
    // The closing bracket is optional, so an unfinished "[link=" goes as well, with all that
    // follows it.
    static const std::regex tags("</?[A-Za-z0-9_]+/?>|\\[(preset|link)=[^\\]]*\\]?");
    std::string plain(name);
    for (std::string before; before != plain;) {  // what goes can join two halves of another tag
        before = plain;
        plain = std::regex_replace(engine::ui::StripMarkup(plain), tags, "");
    }
    return plain;
}

std::string Translate(std::string_view text, const std::string& locale, std::string_view what) {
    static std::map<std::string, std::unique_ptr<const L10N::Catalogue>> catalogues;
    auto& catalogue = catalogues[locale];
    if (!catalogue) {
        // The locale becomes part of a path, so one with a dot or a slash gets no file.
        const bool isName = locale.find_first_of("./") == std::string::npos;
        const auto file =
            isName ? engine::ReadFile(engine::Concat(BUILD_FOLDER "/i18n/", locale, "/messages.mo")) : std::nullopt;
        // An empty catalogue is kept as well, so a missing file isn't looked for at each call.
        catalogue = file ? std::make_unique<const L10N::Catalogue>(*file) : std::make_unique<const L10N::Catalogue>();
    }
    const std::string_view* translation = catalogue->Find(text);
    std::string translated(translation ? *translation : text);
    constexpr std::string_view Gap = "{0}";
    // Only the first "{0}" is filled.
    if (const std::size_t gap = translated.find(Gap); gap != std::string::npos)
        translated.replace(gap, Gap.size(), WithoutMarkup(what));
    return translated;
}
}
