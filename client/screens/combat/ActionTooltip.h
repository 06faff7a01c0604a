/*
 * Declares a tooltip that keeps one action and lays out its name, costs and description.
 */
#pragma once

#include <optional>

#include "combat/Action.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"

namespace engine::ui {
class Label;
}
class KeyValueLabel;

// What an action does and costs, while its button is held.
class ActionTooltip : public TooltipBase {
public:
    void Set(const Logic::Combat::Action& action) { _action = action; }

    static std::string CostText(const Logic::Combat::Action& action);

    REFLECTED_COMPONENT(ActionTooltip)

protected:
    void FillData() override;
    void UpdateLayout() override;

private:
    engine::Ref<KeyValueLabel> _titleLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    RectLayout _layout;
    // A copy, so the tooltip does not rely on the caller's action after Set. It is empty until the
    // first Set, and FillData then does nothing.
    std::optional<Logic::Combat::Action> _action;
};
