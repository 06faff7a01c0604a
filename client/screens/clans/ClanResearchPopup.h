/*
 * Declares the research tooltip, which is opened through static functions that fetch the popup
 * themselves. The labels and the stored ids belong to the same research and are filled together.
 */
#pragma once

#include <string>

#include "core/Point2.h"
#include "ui/TooltipBase.h"

namespace Yaml {
struct ResearchEffect;
}
namespace engine::ui {
class Label;
}
class InteractionObject;
class SelectableButton;

// What a research brings, what it costs and how long it takes.
class ClanResearchPopup : public TooltipBase {
public:
    // Waits for a list of researches, so the popup may come later, or not at all if the laboratory
    // is busy.
    static void Choose(const InteractionObject& laboratory);  // what the player picked from its menu
    static void Open(const std::string& laboratoryId, const Point2& laboratoryTile, const std::string& researchId);
    static std::string GetStatusEffectText(const Yaml::ResearchEffect& effect);

    REFLECTED_COMPONENT(ClanResearchPopup)

protected:
    void OnAwake() override;
    void OnShow() override;
    void OnHide() override;

private:
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _textStatusEffect;
    engine::Ref<engine::ui::Label> _textAmount;
    engine::Ref<engine::ui::Label> _textDuration;
    engine::Ref<SelectableButton> _button;
    // This and the two below are what the button sends off; Open sets them before the popup is
    // shown.
    std::string _laboratoryId;
    Point2 _laboratoryTile;
    std::string _researchId;
};
