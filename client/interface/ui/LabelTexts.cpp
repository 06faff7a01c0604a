// How the game's texts reach the toolkit's labels: through the player's language and the table of style tags.

#include "engine/ui/Label.h"
#include "text/LocalizeSystem.h"
#include "ui/UILabelStyleTable.h"
#include "ui/UISpriteLabel.h"

namespace {
const bool IsInstalled = [] {
    using engine::ui::Label;
    Label::Localizer = [](const std::string& text) { return std::string(LocalizeSystem::Get(text)); };
    Label::PreProcess = [](Label& label, const std::string& text) {
        const bool showsSprites = dynamic_cast<const UISpriteLabel*>(&label);
        return UILabelStyleTable::Instance().ReplaceStyle(text, label.FontSize(), showsSprites);
    };
    return true;
}();
}
