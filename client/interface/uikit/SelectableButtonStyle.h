#pragma once

#include <memory>
#include <string>

#include "core/ResourceSingleton.h"
#include "engine/types/OrderedMap.h"
#include "uikit/PresetButton.h"

namespace engine {
class Document;
}

// Which layout each style and effect of the standard buttons has.
class SelectableButtonStyle : public ResourceSingleton<SelectableButtonStyle> {
public:
    static constexpr std::string_view ResourcePath = "selectable_button_style";

    // Null for one that has none.
    static std::shared_ptr<const engine::Document> GetStyle(PresetButton::Style style);
    static std::shared_ptr<const engine::Document> GetEffect(PresetButton::Effect effect);

    REFLECTED

private:
    engine::OrderedMap<PresetButton::Style, std::string> _style;
    engine::OrderedMap<PresetButton::Effect, std::string> _effect;
};
