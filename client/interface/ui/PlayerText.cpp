/*
 * Strips markup, style tags and the openings of presets and links from a text, pass after pass,
 * until a pass leaves its length unchanged.
 */
#include "ui/PlayerText.h"

#include "engine/ui/text/Markup.h"
#include "ui/UILabelStyleTable.h"

std::string PlayerText(std::string_view text) {
    constexpr std::string_view Objects[] = {"[preset=", "[link="};
    std::string plain(text);
    // What is taken out can join two halves of another tag.
    for (std::size_t before = std::string::npos; before != plain.size();) {
        // The start value is no possible length, so at least one pass runs.
        before = plain.size();
        plain = UILabelStyleTable::Instance().StripStyle(engine::ui::StripMarkup(plain));
        for (const std::string_view object : Objects)
            for (std::size_t at; (at = plain.find(object)) != std::string::npos;)
                plain.erase(at, object.size());
    }
    return plain;
}
