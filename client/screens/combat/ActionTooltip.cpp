/*
 * Fills a tooltip with an action's name, costs and description, and makes it as wide as the wider
 * of the two labels needs, up to a fixed limit.
 */
#include "combat/ActionTooltip.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "text/LocalizeSystem.h"
#include "ui/UIUtility.h"
#include "uikit/labels/KeyValueLabel.h"

using engine::Concat;

REFLECT_COMPONENT(ActionTooltip, TooltipBase, FIELDS(_titleLabel, _descriptionLabel, _layout), CALLS())

std::string ActionTooltip::CostText(const Logic::Combat::Action& action) {
    std::string text;
    // Stamina 10 followed by life 5 gives "[icon=img_character_energy] 10, [icon=img_character_hp]
    // 5". An amount of 0 leaves neither an entry nor a comma.
    for (const auto& [gauge, amount] : action.Conditions) {
        if (amount == 0)
            continue;
        if (!text.empty())
            text += ", ";
        if (gauge == "stamina")
            text += Concat("[icon=img_character_energy] ", amount);
        else if (gauge == "life")
            text += Concat("[icon=img_character_hp] ", amount);
        else
            text += Concat(LocalizeSystem::Get(Concat("#survival_", gauge)), ' ', amount);
    }
    return text;
}

void ActionTooltip::FillData() {
    if (!_action)
        return;
    _titleLabel->Set(_action->Name, CostText(*_action));
    _descriptionLabel->SetText(_action->Description);
}

void ActionTooltip::UpdateLayout() {
    constexpr int MaxWidth = 400, Padding = 40;
    const float title = _titleLabel->GetPreferredSize(MaxWidth).x;
    // The wrap width is set before measuring, since the printed size depends on it. Text wraps at
    // 360, which with the padding makes 400. A title of 250 and a text of 300 give max(250, 340) =
    // 340.
    _descriptionLabel->SetWrapWidth(MaxWidth - Padding);
    const engine::Vec2 text = _descriptionLabel->PrintedSize();
    _descriptionLabel->SetDimensions(static_cast<int>(text.x), static_cast<int>(text.y));
    const float description = text.x + Padding;
    const int width = std::min(static_cast<int>(std::ceil(std::max(title, description))), MaxWidth);
    _titleLabel->UpdateLayout(width);
    _layout.UpdateLayout(static_cast<float>(width), 0);
    UIUtility::UpdateAnchors(&Object());
}
