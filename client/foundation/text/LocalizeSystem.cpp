/*
 * Chooses the language of the game, downloads its catalogue and looks texts up by key. A key
 * starting with '#' is first resolved to its text in the "localize/ko" documents, which are read
 * once, and that text is then passed to T for translation. Locale and DownloadL10NState are
 * shared: SetLocale changes them at once, and LoadI18N compares Locale again after its wait to
 * notice the change.
 */
#include "text/LocalizeSystem.h"

#include <algorithm>

#include "core/DictionaryIgnoreCase.h"
#include "core/Json.h"
#include "core/ListExtensions.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "text/T.h"

using L10N::T;
using Utils::Extensions::EqualsIgnoreCase;

std::string LocalizeSystem::SystemLocale() {
    static constexpr std::string_view known[] = {
        "af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo",      "fi",
        "fr", "de", "el", "iw", "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "no",      "pl",
        "pt", "ro", "ru", "sr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi", "zh_Hans", "zh_Hant"};
    const std::string& language = engine::Platform::Current().Language;
    // Brings some language codes to the ones in the list above, such as "he" to "iw". A language
    // that is not listed gives an empty string.
    const std::string_view code = language == "he"                       ? "iw"
                                  : language == "nb" || language == "nn" ? "no"
                                  : language == "hr" || language == "bs" ? "sr"
                                                                         : std::string_view(language);
    const bool isKnown = std::find(std::begin(known), std::end(known), code) != std::end(known);
    return isKnown ? std::string(code) : std::string();
}

// Tries the given locale, then the device's language, then the default. The result is taken from
// the table and not from the argument, so it does not depend on the caller's string.
std::string_view LocalizeSystem::NormalizeLocale(std::string_view locale) {
    for (const LocaleItem& item : Locales)
        if (item.Locale == locale)
            return item.Locale;
    const std::string language = SystemLocale();
    for (const LocaleItem& item : Locales)
        if (item.SystemLocale == language)
            return item.Locale;
    return Locales[DefaultIndex].Locale;
}

std::string_view LocalizeSystem::GetLocaleName(std::string_view locale) {
    for (const LocaleItem& item : Locales)
        if (item.Locale == locale)
            return item.Name;
    return Locales[DefaultIndex].Name;
}

// Starts no download itself. A LoadI18N that is waiting finds the changed Locale and fetches
// again.
void LocalizeSystem::SetLocale(std::string_view locale) {
    Locale = locale;
    T::InstallCatalog(Locale);
    DownloadL10NState = DownloadState::Downloading;
}

engine::Routine LocalizeSystem::LoadI18N() {
    // One download at a time: a later one takes over, and the one before ends at its next wait.
    static int turn = 0;
    // If a second call starts while the first waits, the first wakes with 1 against a turn of 2
    // and ends.
    const int mine = ++turn;
    DownloadL10NState = DownloadState::Downloading;
    for (;;) {
        // A copy, because Locale may change during the wait and the comparison below needs the
        // language that was asked for.
        const std::string locale = Locale;
        const auto install = [locale, mine](const engine::HttpResponse& response) {
            // A response may arrive after a newer call or a change of language, and must not
            // replace the newer catalogue then.
            if (mine == turn && locale == Locale)
                T::InstallCatalog(response.Body, locale);
        };
        const auto catalogue = Utils::Question::Ask(
            engine::Concat(Session::GatewayUrl, "/i18n/", locale, "/messages.mo"), install, {}, {.MustExist = true});
        co_await catalogue->Ended();
        // Leaves without touching the state, which now belongs to the later call.
        if (mine != turn)
            co_return;
        if (locale != Locale)
            continue;  // the player chose another language meanwhile
        const bool isRead = catalogue->Result() == Utils::Question::Outcome::Read;
        // Set only for the language still chosen; until then the state stays at Downloading, even
        // over several rounds.
        DownloadL10NState = isRead ? DownloadState::Succeed : DownloadState::Failed;
        co_return;
    }
}

namespace {
// All documents below "localize/ko"; where two have a key, the later one counts.
const DictionaryIgnoreCase<std::string>& KeyedTexts() {
    static const auto texts = [] {
        DictionaryIgnoreCase<std::string> all;
        for (const auto& document : engine::Assets::LoadAll<std::string>("localize/ko"))
            for (const auto& [key, value] :
                 Utils::Json::Read<engine::OrderedMap<std::string, std::string>>(*document, true))
                if (key.starts_with('#'))
                    all[key] = value;
        return all;
    }();
    return texts;
}
}

std::string_view LocalizeSystem::Get(std::string_view key) {
    return T::_(_Get(key));
}

// Follows keys that lead to other keys, as in "#a" to "#b" to a text. A key without an entry is
// returned itself, so it shows up in place of the text. Text without '#' comes back as a view of
// the caller's own memory.
std::string_view LocalizeSystem::_Get(std::string_view key) {
    std::string_view text = key;
    for (std::size_t steps = 0; text.starts_with('#'); ++steps) {
        const std::string* found = KeyedTexts().Find(text);
        if (!found)
            return text;
        // A chain without repetition cannot have more steps than there are keys, so a longer one
        // must be a circle.
        if (steps > KeyedTexts().size())
            return key;  // keys that lead in a circle
        text = *found;
    }
    return text;
}

// Tells only that the key has an entry, not that a chain starting there ends in a text.
bool LocalizeSystem::Has(std::string_view key) {
    return key.starts_with('#') && KeyedTexts().Contains(key);
}

// The texts go straight to translation; keys among them are not resolved here.
std::string_view LocalizeSystem::GetRandom(const std::vector<std::string>& texts) {
    return texts.empty() ? std::string_view() : T::_(Utils::Extensions::Random(texts));
}

std::vector<std::string> LocalizeSystem::GetSequenceKeys(std::string_view tokenBase, bool numberOnly) {
    std::vector<std::string> keys;
    for (const auto& [key, text] : KeyedTexts()) {
        // The part behind the last underscore: "12" for "#tip_12". Without an underscore, npos + 1
        // wraps to 0 and the whole key is taken, which is no number because of its '#'.
        const std::string_view last = std::string_view(key).substr(key.rfind('_') + 1);
        const bool isNumber = !last.empty() && last.find_first_not_of("0123456789") == std::string_view::npos;
        if (EqualsIgnoreCase(std::string_view(key).substr(0, tokenBase.size()), tokenBase) && (!numberOnly || isNumber))
            keys.push_back(key);
    }
    // The keys come in the dictionary's own order and are not sorted by number here.
    return keys;
}

bool LocalizeSystem::IsLengthyLocale(std::string_view locale) {
    for (const LocaleItem& item : Locales)
        if (item.Locale == locale)
            return item.Lenghthy;
    // An unknown locale is treated like the default one, as in GetLocaleName.
    return Locales[DefaultIndex].Lenghthy;
}
