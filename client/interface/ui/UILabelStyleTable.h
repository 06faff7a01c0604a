#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/ResourceSingleton.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

// Turns the style tags of the game's texts, such as "<em>{0}</em>" or "<gem/>", into the markup that labels know. Tags
// that the table does not list stay as they are; closing one also closes what was opened inside it.
class UILabelStyleTable : public ResourceSingleton<UILabelStyleTable> {
public:
    static constexpr std::string_view ResourcePath = "label_styles";

    enum class ReplaceType { None, Replace, Format };  // inserts a text at the tag, or rewrites what is inside it
    REFLECTED_MEMBER_ENUM(ReplaceType)

    struct StyleStruct {
        std::string Tag;
        bool Bold = false;
        bool Italic = false;
        bool Underline = false;
        bool Strikethrough = false;
        engine::Color Color{0, 0, 0, 0};  // transparent for none
        bool IgnoreTint = false;
        float FontScale = 1;
        UILabelStyleTable::ReplaceType ReplaceType = UILabelStyleTable::ReplaceType::None;
        std::string Replace;             // "{0}" stands for what is inside
        std::string SpriteLabelReplace;  // for labels that can show pictures
        REFLECTED
    };

    std::string ReplaceStyle(std::string_view text, int fontSize, bool showsSprites) const;
    std::string StripStyle(std::string_view text) const;

    REFLECTED

private:
    std::vector<StyleStruct> _styles;
};
