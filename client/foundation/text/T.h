#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "text/TextArgument.h"

namespace engine {
struct Type;
}

namespace L10N {

class Catalogue;
struct Culture;

// The entry point of every text that players see. Texts stand in the code in Korean; the catalogue of the player's
// language translates them.
//
//   label.SetText(T::_("인벤토리"));
//   UIManager::SystemMsg(T::_("{0:을} 얻었다", item.Name), 4);   // see Formatter for what placeholders can do
class T {
public:
    // The translation, or `text` itself when the catalogue has none. It stays good until the language changes, and as
    // long as `text`.
    static std::string_view _(std::string_view text);
    static bool _has(std::string_view text);

    // Marks a text in a table for the translators; whoever shows it passes it to `_`.
    static constexpr std::string_view N_(std::string_view text) { return text; }

    template <class First, class... More>
    static std::string _(std::string_view text, const First& first, const More&... more) {
        const std::array<TextArgument, 1 + sizeof...(More)> arguments{TextArgument(first), TextArgument(more)...};
        return Format(_(text), arguments.data(), arguments.size());
    }
    template <class First, class... More>
    static std::string Format(std::string_view text, const First& first, const More&... more) {
        const std::array<TextArgument, 1 + sizeof...(More)> arguments{TextArgument(first), TextArgument(more)...};
        return Format(text, arguments.data(), arguments.size());
    }

    // The translation of a text that means different things in different places.
    static std::string_view GetParticularString(std::string_view context, std::string_view text);

    // The translation of a message id from data or a server, which may start with a context and U+0004.
    static std::string_view ParseMsgIdAndGetString(std::string_view msgid);
    static std::string ParseMsgIdAndGetString(std::string_view msgid, const NamedArguments& arguments);

    // What an enumerator is called in the game: the keyed text "#Shared.Region.Biome.Desert".
    template <class Enum>
    static std::string GetName(Enum value) {
        return GetName(ReflectionOf(Enum{}), static_cast<std::int64_t>(value));
    }
    static std::string GetName(const engine::Type& enumeration, std::int64_t value);

    // The language in use; labels that translate themselves follow at once. The first form takes the catalogue that
    // comes with the client, if there is one.
    static void InstallCatalog(std::string_view locale);
    static void InstallCatalog(std::string file, std::string_view locale);  // throws for a damaged one

    // How the current language writes numbers and dates.
    static const L10N::Culture& Culture();

private:
    static void Install(std::shared_ptr<const Catalogue> catalogue, std::string_view locale);
    static std::string Format(std::string_view text, const TextArgument* arguments, std::size_t count);

    static std::shared_ptr<const Catalogue> _catalog;
    static const L10N::Culture* _culture;
};
}
