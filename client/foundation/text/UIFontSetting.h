#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {
class Font;
}

// The font of the whole interface. Players may put a font of their device before the game's own, which stays behind it
// for the signs that the other lacks.
class UIFontSetting {
public:
    static constexpr std::string_view CustomFontSaveKey = "custom_font";

    static UIFontSetting& Instance();

    const std::string& MainFont() const { return _mainFont; }
    const std::vector<std::string>& FontNames() const;
    const std::vector<std::string>& AvailableFontList();  // to choose from

    void Init();                                // takes up what the player chose
    void SetCustomFont(std::string_view font);  // and remembers it; an empty name takes it back

private:
    UIFontSetting();

    std::shared_ptr<engine::ui::Font> _target;
    std::string _mainFont;
    std::vector<std::string> _avaiableFontList;
};
