/*
 * Offers ways to get a missing tool in a popup: making it or learning how, and searching the
 * market, each only where it applies.
 */
#include "interaction/MissingToolPopup.h"

#include <algorithm>

#include "crafting/RecipeSystem.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "items/ItemUtil.h"
#include "market/MarketGroup.h"
#include "menus/MenuSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/ConfirmPopup.h"

using L10N::T;

void ShowMissingTool(const std::vector<std::string>& recipeIds, const engine::OrderedMap<std::string, int>& requireTags,
                     int level, const std::string& comment) {
    constexpr float ReadingTime = 600;
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<ConfirmPopup>() : nullptr;
    if (!popup)
        return;
    if (!recipeIds.empty()) {
        // The first recipe that can be made now is preferred; if there is none, the first in the
        // list stands for the skill to learn.
        const auto known = std::ranges::find_if(recipeIds, [](const std::string& id) {
            const auto recipe = RecipeSystem::Instance().GetRecipe(id);
            return recipe && recipe->Available;
        });
        const bool isKnown = known != recipeIds.end();
        popup->AddButton({std::string(isKnown ? T::_("제작하기") : T::_("스킬 배우기")), true},
                         [id = isKnown ? *known : recipeIds.front()] {
                             RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeSystem::RecipeType::Crafting, id);
                         });
    }
    // Without tags there would be nothing to search for, and the market may not be enabled for the
    // player.
    if (!requireTags.empty() && MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Market))
        popup->AddButton({std::string(T::_("장터 구매"))}, [requireTags, level] {
            if (auto* market = UIManager::FindScript<UI::Market::MarketGroup>())
                market->OpenAndSearch(Logic::Item::OrTagFilter(requireTags), {}, level);
        });
    popup->Show(comment, ReadingTime);
}
