/*
 * Manages the names behind the "main" font, where a player's choice stands in front of the game's
 * own. The constructor notes the game's font before a choice is put there, and SetCustomFont
 * relies on that to tell whether the front entry is an earlier choice. AvailableFontList offers
 * the fonts that can write the current language.
 */
#include "text/UIFontSetting.h"

#include <algorithm>

#include "core/Preferences.h"
#include "core/StringExtensions.h"
#include "engine/text/Utf8.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/FontSource.h"
#include "text/LocalizeSystem.h"

namespace {
// Labels have a bold face of their own; others are no fonts to read in.
bool IsVariant(std::string_view name) {
    for (const std::string_view ending : {"Bold", "Italic", "Cond", "Condensed"})
        if (name.size() >= ending.size() &&
            Utils::Extensions::EqualsIgnoreCase(name.substr(name.size() - ending.size()), ending))
            return true;
    return false;
}
}

// Whether the font has all signs of the text.
static bool CanWrite(const std::string& font, std::string_view text) {
    constexpr int Regular = 400;
    const auto face = engine::ui::FontSource::Current().Open(font, Regular);
    // The loop relies on TakeCharacter shortening `text`. A font that doesn't open counts as
    // unable to write.
    while (face && !text.empty())
        if (!face->Has(engine::TakeCharacter(text)))
            return false;
    return face != nullptr;
}

UIFontSetting& UIFontSetting::Instance() {
    static UIFontSetting setting;
    return setting;
}

UIFontSetting::UIFontSetting() : _target(engine::ui::Font::Find("main")) {
    if (!_target->Names().empty())
        _mainFont = _target->Names().front();
}

const std::vector<std::string>& UIFontSetting::FontNames() const {
    return _target->Names();
}

void UIFontSetting::Init() {
    SetCustomFont(Preferences::GetString(CustomFontSaveKey));
}

void UIFontSetting::SetCustomFont(std::string_view font) {
    std::vector<std::string> names = FontNames();
    // With the main font in front there is no choice in the list yet, so the new one is inserted;
    // otherwise it replaces the old one. An empty name takes the same path and is erased below.
    if (names.empty() || names.front() == _mainFont)
        names.emplace(names.begin(), font);
    else
        names.front() = font;
    std::erase(names, std::string());
    names.erase(std::unique(names.begin(), names.end()), names.end());  // the main font chosen as such
    _target->SetNames(std::move(names));
    Preferences::SetString(CustomFontSaveKey, font);
}

const std::vector<std::string>& UIFontSetting::AvailableFontList() {
    if (!_avaiableFontList.empty())
        return _avaiableFontList;
    _avaiableFontList = engine::ui::FontSource::Current().Names();
    // The name of the current locale is the sample that a font must be able to write.
    std::erase_if(_avaiableFontList,
                  [language = LocalizeSystem::GetLocaleName(LocalizeSystem::Locale)](const std::string& font) {
                      return IsVariant(font) || !CanWrite(font, language);
                  });
    // The main font is offered even if the filter dropped it, so that players can go back to it.
    if (std::find(_avaiableFontList.begin(), _avaiableFontList.end(), _mainFont) == _avaiableFontList.end())
        _avaiableFontList.push_back(_mainFont);
    std::sort(_avaiableFontList.begin(), _avaiableFontList.end());
    return _avaiableFontList;
}
