/*
 * Translates the game's Korean texts through one shared catalogue and falls back to the text
 * itself where that holds nothing. InstallCatalog builds a catalogue, Install puts it in place
 * together with its culture and then tells the labels; lookups and Format read these two statics.
 * Lookups hand out views, so whoever keeps one has to fetch it anew after a change of language.
 */
#include "text/T.h"

#include <set>

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "text/Catalogue.h"
#include "text/Culture.h"
#include "text/Formatter.h"
#include "text/Hangul.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"

namespace L10N {

namespace {
constexpr char ContextSeparator = '\x04';

#ifndef NDEBUG
// In development builds a Korean text among foreign ones is marked: it lacks its translation.
std::string_view Marked(std::string_view text) {
    // The set owns the marked copies, because callers get only a view. Its nodes don't move, so
    // earlier views stay good as it grows.
    static std::set<std::string, std::less<>> marked;
    if (LocalizeSystem::Locale.empty() || LocalizeSystem::Locale == "ko_KR")
        return text;
    // Hangul syllables begin with these bytes.
    for (std::size_t i = 0; i + 2 < text.size(); ++i) {
        // Two bytes are compared as one number: 가, EA B0 80, gives 0xEAB0. Starting in the middle
        // of a character does no harm, as its later bytes lie below 0xC0.
        const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[i + at]); };
        const int lead = byte(0) << 8 | byte(1);
        if (lead >= 0xEAB0 && lead <= 0xED9E)
            return *marked.insert(engine::Concat("☞", text)).first;
    }
    return text;
}
#else
std::string_view Marked(std::string_view text) {
    return text;
}
#endif
}

// Neither pointer is ever null, so lookups and Culture() work before the first InstallCatalog.
std::shared_ptr<const Catalogue> T::_catalog = std::make_shared<const Catalogue>();
const L10N::Culture* T::_culture = &L10N::Culture::Invariant;

std::string_view T::_(std::string_view text) {
    if (text.empty())
        return text;
    const std::string_view* found = _catalog->Find(text);
    return Marked(found ? *found : text);
}

std::string_view T::GetParticularString(std::string_view context, std::string_view text) {
    const std::string_view* found = _catalog->Find(engine::Concat(context, ContextSeparator, text));
    return found ? *found : text;
}

bool T::_has(std::string_view text) {
    return !text.empty() && _catalog->Find(text);
}

std::string_view T::ParseMsgIdAndGetString(std::string_view msgid) {
    const std::size_t separator = msgid.find(ContextSeparator);
    if (separator == std::string_view::npos)
        return _(msgid);
    const std::string_view* found = _catalog->Find(msgid);  // catalogues write contexts alike
    // A miss drops the context: "menu", U+0004 and "열기" come back as "열기".
    return found ? *found : msgid.substr(separator + 1);
}

std::string T::ParseMsgIdAndGetString(std::string_view msgid, const NamedArguments& arguments) {
    return Format(ParseMsgIdAndGetString(msgid), arguments);
}

std::string T::GetName(const engine::Type& enumeration, std::int64_t value) {
    return LocalizeUtil::Get(enumeration, value);
}

void T::InstallCatalog(std::string_view locale) {
    // This empty catalogue stays when the file is missing or damaged: the culture changes all the
    // same, and texts appear untranslated.
    auto catalogue = std::make_shared<const Catalogue>();
    if (const auto file = engine::Assets::Load<std::string>(engine::Concat("locales/", locale, "/messages")))
        try {
            catalogue = std::make_shared<const Catalogue>(*file);
        } catch (...) {
            engine::Log::CurrentException(engine::Concat("The catalogue for ", locale));
        }
    Install(std::move(catalogue), locale);
}

void T::InstallCatalog(std::string file, std::string_view locale) {
    // The catalogue is built before Install runs, so when a damaged file throws, the former
    // language stays in place.
    Install(std::make_shared<const Catalogue>(std::move(file)), locale);
}

void T::Install(std::shared_ptr<const Catalogue> catalogue, std::string_view locale) {
    _catalog = std::move(catalogue);
    _culture = &L10N::Culture::Of(locale);
    // Comes last, so that labels asking for their texts now get the new catalogue and culture.
    engine::ui::Label::LanguageChanged();
}

const L10N::Culture& T::Culture() {
    return *_culture;
}

std::string T::Format(std::string_view text, const TextArgument* arguments, std::size_t count) {
    return Formatter::Format(text, {arguments, count}, *_culture);
}
}
