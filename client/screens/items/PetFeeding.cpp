// Choosing what a pet gets to eat, out of the player's bag.
#include <algorithm>

#include "gamedata/Constants.h"
#include "items/InventoryGroup.h"
#include "items/LockQuestion.h"
#include "items/PopupItemSelector.h"
#include "pets/PetManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;

namespace {

constexpr int Gap = 10;

// Runs on a click on the selector's title, and looks the selector up again to place the
// explanation next to it.
void ExplainHunger() {
    PopupGroup* popups = UIManager::Popup();
    auto* selector = popups->FindTooltip<PopupItemSelector>();
    auto* tooltip = popups->Tooltip<WidgetTooltipControl>();
    const auto& constants = Yaml::Constants::Instance();
    if (!selector || !tooltip || !constants)
        return;
    // The constant is a ratio and the text wants percent: 0.3 reads as 30%.
    tooltip->Set({}, T::_("배고픔 {0:0}% 이하면 동물이 전투에 참여하지 않습니다.\n배고픔이 {1:0}이 되면 동물에 "
                          "탑승할 수 없습니다.",
                          constants->Pet.Battle.HungryRatioEnterBattle * 100, 0));
    tooltip->AutoPosition = false;
    tooltip->Show();
    tooltip->HideArrow();
    // Above the selector; beside it where that is as high as the screen.
    const engine::Vec3 corner = UIUtility::GetPosition(selector->Widget(), {0, 1});
    // Heights count from the middle of the screen, so half the safe height is its top edge. With
    // 1080 that is 540: a corner at 400 and the gap leave room for a tooltip of 100, but not for
    // one of 150.
    const bool hasRoom = corner.y + Gap + tooltip->Widget().LocalSize().y < UIManager::SafeHeight() / 2.0f;
    if (hasRoom)
        UIUtility::SetPosition(tooltip->Widget(), corner + engine::Vec3(0, Gap, 0), {0, 0});
    else
        UIUtility::SetPosition(tooltip->Widget(),
                               UIUtility::GetPosition(selector->Widget(), {1, 1}) + engine::Vec3(Gap, 0, 0), {0, 1});
    tooltip->IntoSafeArea(Gap);
}

// How full the pet is, and would be after what is chosen.
void ShowHunger(const Messages::PetStats& stats, const ItemDataList& chosen) {
    // Needs stats with Hungry and loaded constants, which ChooseFood checks before the first call.
    float energy = 0;
    for (const auto& food : chosen)
        energy += food->GetFloatAttribute("energy") * Yaml::Constants::Instance()->Reins.FeedEnergyMultiply;
    const float most = stats.Hungry->Max();
    // Capped at what the pet can hold: 60 of 100 and food worth 55 show 100, not 115. With nothing
    // chosen the present value stands there without emphasis.
    const float then = std::min(most, stats.Hungry->Get() + energy);
    UIManager::Popup()->FindTooltip<PopupItemSelector>()->Title(
        T::Format("{0} [icon=icon_question_big]", T::_("배고픔")),
        T::Format(energy > 0 ? "<em>{0:0}</em> / {1:0}" : "{0:0} / {1:0}", then, most), ExplainHunger);
}

void ChooseFood(const std::string& pet, const Messages::PetStats& stats) {
    auto* selector = UIManager::Popup() ? UIManager::Popup()->Tooltip<PopupItemSelector>() : nullptr;
    if (!selector || !stats.Hungry || !Yaml::Constants::Instance())
        return;
    // The title has to be set before Show, or the selector would fill in its default one.
    ShowHunger(stats, {});
    selector
        ->Filter([tastes = stats.EatableTags](const ItemData& item) {
            // Food must carry the general tag and at least one the pet likes; a pet without such
            // tags is offered nothing.
            return item.HasTag("eatable") &&
                   std::ranges::any_of(tastes, [&](const std::string& tag) { return item.HasTag(tag); });
        })
        .SelectableCount(-1)
        .ConfirmText(std::string(T::_("먹이 주기")))
        .OnChanged([stats](const ItemDataList* chosen) { ShowHunger(stats, *chosen); })
        .OnConfirmed([pet](const ItemDataList* chosen) {
            // Null means the selector was closed, an empty list that nothing was picked; neither
            // feeds the pet. Otherwise the lock question comes first, and feeding happens only in
            // its callback.
            if (chosen && !chosen->empty())
                LockQuestion::ShowLockConfirm(
                    *chosen, [pet](const std::vector<std::string>& foods) { PetManager::FeedPet(pet, foods); });
        })
        .Show();
}
}

void InventoryGroup::OpenPetFeedingPopup(const std::string& id) {
    // The id is copied into the callback, so it does not depend on the caller's string. Without a
    // list, a matching pet or its stats nothing opens.
    PetManager::GetPetList([id](const PetManager::Pets* pets) {
        if (!pets)
            return;
        const auto pet = std::ranges::find(*pets, id, &Messages::Pet::EntityId);
        if (pet != pets->end() && pet->Stat)
            ChooseFood(id, *pet->Stat);
    });
}
