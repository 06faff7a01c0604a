#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/routines/Routine.h"
#include "text/TextArgument.h"

namespace engine {
class PackReader;
}

// The language of the game: which one is in use, and how texts reach it.
class LocalizeSystem {
public:
    struct LocaleItem {
        std::string_view SystemLocale;  // the language alone
        std::string_view Locale;
        std::string_view Name;
        bool Lenghthy;  // its texts run long, so that screens may choose wider layouts
    };
    static constexpr int DefaultIndex = 0;
    static constexpr LocaleItem Locales[] = {
        {"en", "en_US", "English", true}, {"ko", "ko_KR", "한국어", false}, {"id", "id_ID", "Bahasa Indonesia", true}};

    static inline std::string Locale;  // in use; empty until it is chosen

    enum class DownloadState { Downloading, Succeed, Failed };
    static inline DownloadState DownloadL10NState = DownloadState::Downloading;

    static std::string_view NormalizeLocale(std::string_view locale);  // one that the game speaks
    static std::string_view GetLocaleName(std::string_view locale);
    static void SetLocale(std::string_view locale);

    // Fetches the catalogue of the current language from the gateway: run it as a timed routine, then look at the
    // state.
    static engine::Routine LoadI18N();

    // Texts by key: a key begins with "#" and stands for a Korean text, or for another key. Like translations they stay
    // good until the language changes, and as long as `key`.
    static std::string_view Get(std::string_view key);  // translated; other texts are translated as they are
    static std::string_view _Get(std::string_view key);
    static bool Has(std::string_view key);
    static std::string_view GetRandom(const std::vector<std::string>& texts);
    static std::vector<std::string> GetSequenceKeys(std::string_view tokenBase, bool numberOnly);

    static std::string SystemLocale();  // the device's language; empty for one that the game's servers do not know
    static bool IsLengthyLocale(std::string_view locale = Locale);

    // Reads a text as servers send it: a plain text, shown as it is, or a message id with arguments, which is
    // translated.
    static std::string UnpackGettextFromMsgPack(engine::PackReader& reader);

    // An argument may be a text of that kind itself, or a list.
    static L10N::TextArgument UnpackGettextArgumentFromMsgPack(engine::PackReader& reader);
};
