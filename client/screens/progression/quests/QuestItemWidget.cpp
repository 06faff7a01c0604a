/*
 * Draws the small pieces around a quest: the icon of one reward, and the banner of a season. The
 * three public setters of a reward lead to the same widgets, items directly and recipes and
 * blueprints through SetManual, and leave behind a text that OnClick later shows as a tooltip.
 * Since a reward widget can be filled again with another kind, each path sets the visibility of
 * all three labels. The banner hides the parts for which the season has no data.
 */
#include "progression/quests/QuestItemWidget.h"

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Recipes.h"
#include "messages/progression/RewardInfo.h"
#include "messages/progression/Season.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using L10N::T;

REFLECT_COMPONENT(QuestItemWidget, engine::ui::Widget,
                  FIELDS(_frameSprite, _checkSprite, _itemIconTexture, _levelLabel, _countLabel, _typeLabel), CALLS())
REFLECT_COMPONENT(QuestBannerWidget, engine::ui::Widget,
                  FIELDS(_imageSprite, _titleLabel, _descriptionLabel, _durationContainer, _durationLabel), CALLS())

void QuestItemWidget::SetItem(const Messages::RewardItem& item, bool finished) {
    // The prototype may be unknown. Then the tooltip names the item by its id, while icon, level
    // and count are still shown.
    const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(item.PrototypeId, item.Level);
    const std::string level = LocalizeUtil::FormatLevel(item.Level);
    _itemIconTexture->SetIcon(item);
    _levelLabel->SetText(level);
    _countLabel->SetText(engine::Concat("x ", item.Count));
    // These undo SetManual, which hides both labels and shows the type label, in case this widget
    // held a recipe before.
    _levelLabel->Object().SetActive(true);
    _countLabel->Object().SetActive(true);
    _typeLabel->Object().Parent()->SetActive(false);
    _tooltip = engine::Concat(prototype ? std::string(prototype->Name) : item.PrototypeId, " ", level);
    SetFinished(finished);
}

// An id without a recipe is shown as its own name with an empty icon name, so the reward still
// takes its place in the row.
void QuestItemWidget::SetRecipe(const std::string& recipeId, bool finished) {
    const auto recipe = Yaml::RecipeDict::Get(recipeId);
    SetManual(recipe ? std::string(recipe->name) : recipeId, recipe ? recipe->icon : std::string(), finished);
}

void QuestItemWidget::SetBlueprint(const std::string& blueprintId, bool finished) {
    const auto blueprint = Yaml::BlueprintDict::Get(blueprintId);
    SetManual(blueprint ? std::string(blueprint->name) : blueprintId, blueprint ? blueprint->icon : std::string(),
              finished);
}

// Recipes and blueprints have neither level nor count, so both labels go away and one shared type
// text takes their place. It is the label's parent that is switched, so whatever else sits under
// that parent appears and disappears with the text.
void QuestItemWidget::SetManual(const std::string& name, const std::string& icon, bool finished) {
    _itemIconTexture->SetIcon(icon);
    _typeLabel->SetText(T::_("제작법"));
    _typeLabel->Object().Parent()->SetActive(true);
    _levelLabel->Object().SetActive(false);
    _countLabel->Object().SetActive(false);
    _tooltip = name;
    SetFinished(finished);
}

// Exactly one of the two shows: the frame while the quest is unfinished, the check mark
// afterwards.
void QuestItemWidget::SetFinished(bool finished) {
    _frameSprite->SetActive(!finished);
    _checkSprite->SetActive(finished);
}

void QuestItemWidget::OnClick() {
    // With no text the popup layer is not even asked for a tooltip, and a null answer ends the tap
    // as well.
    auto* tooltip = _tooltip.empty() ? nullptr : UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    if (!tooltip)
        return;
    tooltip->Set({}, _tooltip);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*this, {}, 10);
}

void QuestBannerWidget::Set(const Messages::Season* season) {
    Object().SetActive(season);
    // The hidden banner keeps its old texts. They are all replaced the next time a season is
    // given.
    if (!season)
        return;
    _titleLabel->SetText(season->Name);
    // A missing picture and an empty name are treated alike: both hide the image.
    const std::string picture = season->BannerImg.value_or("");
    _imageSprite->Object().SetActive(!picture.empty());
    _imageSprite->SetSpriteName(picture);
    _descriptionLabel->Object().SetActive(!season->BannerText.empty());
    _descriptionLabel->SetText(season->BannerText);

    const std::string dates = Times::GetDateString(season->Since, season->Until, "m");
    _durationContainer->Object().SetActive(!dates.empty());
    _durationLabel->SetText(dates);
    // The right edge stays and the left one moves to fit the text, with 20 units to spare. With
    // the right edge at 0 and a text 130.6 wide, the left edge goes to 0 - 130 - 20 = -150. The
    // text must be set before this, as its printed width is what gets measured, and the anchors
    // are updated afterwards to apply the new edge.
    _durationContainer->Anchor.Left.Absolute =
        _durationContainer->Anchor.Right.Absolute - static_cast<int>(_durationLabel->PrintedSize().x) - 20;
    UIUtility::UpdateAnchors(&_durationContainer->Object());
}
