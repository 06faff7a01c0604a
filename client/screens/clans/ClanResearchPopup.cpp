/*
 * Shows what a clan research brings, costs and takes, and starts it when the button is pressed.
 * Choose first asks for the list of researches and goes on to Open only if the laboratory is free.
 * Open fills the labels and stores the laboratory, its tile and the research id, which the
 * button's handler reads later. The UI is blurred from OnShow to OnHide.
 */
#include "clans/ClanResearchPopup.h"

#include "buildings/ResearchSystem.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "gamedata/Clans.h"
#include "gamedata/StatusEffects.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "messages/entities/StatusEffects.h"
#include "player/effects/StatusEffect.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/BlurController.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Shared::Laboratory::EffectApplyLimits;

REFLECT_COMPONENT(ClanResearchPopup, TooltipBase,
                  FIELDS(_textName, _textStatusEffect, _textAmount, _textDuration, _button), CALLS())

namespace {
// BlurOn and BlurOff must get the same key, so that hiding ends the blur that showing began.
constexpr std::string_view BlurKey = "ClanResearchPopup";
}

void ClanResearchPopup::Choose(const InteractionObject& laboratory) {
    // Read before the request, because another menu may be current when the answer comes.
    const std::string researchId = InteractionSystem::Instance().CurrentMenu().Id;
    // The callback holds copies of the id and the tile, so it does not depend on the laboratory
    // object still being there.
    Logic::ResearchSystem::GetClanResearchList(
        [=, id = laboratory.EntityId, tile = laboratory.Tile](const Messages::ClanResearchList& list) {
            const double now = Times::ServerTime();
            // A research blocks only its own laboratory, and only until its end: with Until at
            // 500, the laboratory is busy at 499 and free at 500.
            const bool isBusy = std::ranges::any_of(list.ResearchList, [&](const Messages::ClanResearch& research) {
                return research.LabEntityId == id && now < research.Until;
            });
            if (isBusy)
                UIManager::SystemMsg(T::_("이미 연구가 진행 중입니다."), 3);
            else
                Open(id, tile, researchId);
        },
        true);
}

void ClanResearchPopup::Open(const std::string& laboratoryId, const Point2& laboratoryTile,
                             const std::string& researchId) {
    const auto research = Yaml::ResearchYaml::Get(researchId);
    // An unknown research id or a missing popup group gives null here, and then nothing opens.
    auto* popup = research && UIManager::Popup() ? UIManager::Popup()->Tooltip<ClanResearchPopup>() : nullptr;
    if (!popup)
        return;
    popup->_laboratoryId = laboratoryId;
    popup->_laboratoryTile = laboratoryTile;
    popup->_researchId = researchId;
    popup->_textName->SetText(research->Name);
    popup->_textStatusEffect->SetText(GetStatusEffectText(research->Effect));
    popup->_textAmount->SetText(Logic::Item::Inventory::CurrencyFormat(research->Amount, research->Currency));
    popup->_textDuration->SetText(L10N::TimedeltaFormatter::FormatTimedelta(research->Duration, 2, "min"));
    popup->AutoPosition = false;
    popup->Show(engine::Vec2(0));
}

void ClanResearchPopup::OnAwake() {
    // Added once, but the fields are read at the press, so it starts the research that Open stored
    // last.
    _button->Clicked.Add(*this, [this] {
        Logic::ResearchSystem::StartResearch(_laboratoryId, _laboratoryTile, _researchId);
        Hide();
    });
}

void ClanResearchPopup::OnShow() {
    TooltipBase::OnShow();
    BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
}

void ClanResearchPopup::OnHide() {
    BlurController::BlurOff(BlurKey);
    TooltipBase::OnHide();
}

// What it does, and where that holds.
std::string ClanResearchPopup::GetStatusEffectText(const Yaml::ResearchEffect& effect) {
    const auto known = Yaml::StatusEffectTemplateYaml::GetStatusEffectTemplate(effect.StatusEffectId, 1);
    if (!known)
        return {};
    // The text made from the effects comes first; the template's own description stands in when
    // that is empty.
    std::string text = StatusEffectData::StatusEffect::EffectsText(known->GetEffects(1));
    if (text.empty())
        text = known->Description;
    // Any other limit adds no line about where the effect holds.
    if (effect.ApplyLimits == EffectApplyLimits::Always)
        text += engine::Concat("\n\n", T::_("어디에서나 적용"));
    else if (effect.ApplyLimits == EffectApplyLimits::ClanTerritory)
        text += engine::Concat("\n\n", T::_("부족 영토 내에서만 적용"));
    return text;
}
