/*
 * Fills the detail panel for one recipe or blueprint. Show picks a branch by the item's dynamic
 * type; both branches turn game data into Lines and SlotStructs and hand them to smaller widgets,
 * which stack their rows and set their own height. Show then updates the anchors and repositions
 * the scroll view, so the heights have to be settled before that. Presses go out as signals, and
 * on a change of size the owner calls Show again to count the materials anew.
 */
#include "crafting/browser/RecipeInfoWidget.h"

#include <algorithm>
#include <cmath>

#include "buildings/Blueprint.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/ItemUtil.h"
#include "progression/SkillTree.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/IntSelector.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(RecipeInfoConditionWidget, engine::ui::Widget, FIELDS(_labelBase), CALLS())
REFLECT_COMPONENT(RecipeMaterialInfoItem, engine::ui::Widget, FIELDS(_checkSprite, _textLabel, _countLabel), CALLS())
REFLECT_COMPONENT(RecipeMaterialInfoWidget, engine::ui::Widget, FIELDS(_titleWidget, _titleLabel, _materialBaseItem),
                  CALLS())
REFLECT_COMPONENT(RecipeInfoWidget, engine::Component,
                  FIELDS(_titleLabel, _likeButton, _likeIcon, _scrollView, _descriptionWidget, _descriptionLabel,
                         _timeLabel, _skillWidget, _conditionWidget, _sizeSelectorWidget, _xSelector, _ySelector,
                         _materialWidget, _toolWidget, _nextButton),
                  CALLS())

using engine::Concat;
using engine::Rect;
using engine::Vec3;
using L10N::T;
using Logic::Item::OrTagFilter;
using Logic::Item::Util;

namespace {

constexpr Vec3 Down(0, -1, 0);
constexpr float Padding = 12;

// The point where a stack of rows begins: the middle of the top edge, lowered by `below`. It reads
// LocalRect, so the widget needs its final height first.
Vec3 TopCentre(const engine::ui::Widget& widget, float below) {
    const Rect area = widget.LocalRect();
    return {area.Center().x, area.Top() - below, 0};
}
}

// --- Lines on a plate

void RecipeInfoConditionWidget::OnCreate() {
    _lists.SetBase(_labelBase);
    _lists.SetUseBase(true);
    _lists.Init();
}

// Rows are stacked twice. The first pass, from the origin, serves to learn the total height; the
// second places them for good, from the top edge of the resized plate. If the first pass returns
// 110, the plate becomes 110 + 2 * 12 = 134 high.
void RecipeInfoConditionWidget::Set(const Lines& lines) {
    Object().SetActive(!lines.empty());
    std::vector<engine::ui::Widget*> rows;
    _lists.BeginLoad();
    for (const auto& [key, value] : lines) {
        KeyValueLabel& row = *_lists.GetNext();
        row.Set(key, value).UpdateLayout(Width());
        rows.push_back(row.Widget());
    }
    _lists.EndLoad();
    constexpr int Gap = 10;
    SetHeight(static_cast<int>(UIUtility::WidgetsReposition(rows, Vec3(0), Down, Gap) + 2 * Padding));
    UIUtility::WidgetsReposition(rows, TopCentre(*this, Padding), Down, Gap);
}

// --- Materials

void RecipeMaterialInfoItem::Set(SlotStruct data, int width) {
    constexpr int Room = 20, LeastHeight = 52;
    _data = std::move(data);
    const auto& [slot, count, required] = _data;
    const bool isEnough = count >= required;
    // The count comes first because its printed width decides how much is left for the name. At
    // width 500 with a count 60 wide, the name wraps at 500 - 56 - 20 - 60 - 20 = 344.
    _countLabel->SetText(
        Concat(isEnough ? "[FFD85B]" : "[DD5C56]", count, "[-] [71716B]/[-] [E8E5DF]", required, "[-]"));
    _textLabel->SetWrapWidth(width - 56 - Room - static_cast<int>(_countLabel->PrintedSize().x) - Room);
    // The level is named from 2 up; a slot of level 0 or 1 shows the bare name.
    _textLabel->SetText(Concat(slot.Level >= 2 ? T::Format("{0} {1:lv:}", slot.Name, slot.Level) : slot.Name,
                               " [size=24][icon=icon_question_big][/size]"));
    _checkSprite->SetSpriteName(isEnough ? "button_checkbox_selected" : "button_checkbox_normal");
    // Grows with a name that wraps: a text 28 high gives 48 and is raised to 52, one of 60.4 is
    // rounded up to 61 and gives 81.
    SetDimensions(width, std::max(LeastHeight, static_cast<int>(std::ceil(_textLabel->PrintedSize().y)) + Room));
    UIUtility::UpdateAnchors(&Object());
}

void RecipeMaterialInfoItem::OnClick() {
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<UI::SlotInfoPopup>() : nullptr;
    if (!popup)
        return;
    popup->Set(_data.Slot);
    popup->Direction =
        UIManager::IsPortrait ? TooltipBase::TooltipDirection::Vertical : TooltipBase::TooltipDirection::Horizontal;
    popup->Show(*this);
    popup->BlurAllBut({&Object()});
}

void RecipeMaterialInfoWidget::OnCreate() {
    _materialItems.SetBase(_materialBaseItem);
    _materialItems.SetUseBase(true);
    _materialItems.Init();
}

// The title is the first of the stacked rows, so its height counts in the total. As on the plate,
// one pass measures and a second one places, here without gap or padding.
void RecipeMaterialInfoWidget::Set(std::string_view title, std::vector<SlotStruct> slots) {
    Object().SetActive(!slots.empty());
    _titleLabel->SetText(title);
    _titleWidget->SetWidth(Width());
    std::vector<engine::ui::Widget*> rows{_titleWidget};
    _materialItems.BeginLoad();
    for (SlotStruct& slot : slots) {
        rows.push_back(_materialItems.GetNext());
        static_cast<RecipeMaterialInfoItem*>(rows.back())->Set(std::move(slot), Width());
    }
    _materialItems.EndLoad();
    SetHeight(static_cast<int>(UIUtility::WidgetsReposition(rows, Vec3(0), Down, 0)));
    UIUtility::WidgetsReposition(rows, TopCentre(*this, 0), Down, 0);
    UIUtility::UpdateAnchors(&Object());
}

// --- All of it

void RecipeInfoWidget::OnCreate() {
    _scrollView->Widgets = {_descriptionWidget.Get(), _timeLabel->Widget(),      _skillWidget.Get(),
                            _conditionWidget.Get(),   _sizeSelectorWidget.Get(), _materialWidget.Get(),
                            _toolWidget.Get()};
    _nextButton->Clicked.Add(*this, [this] { Confirmed(); });
    _xSelector->ValueChanged = _ySelector->ValueChanged = [this] { BuildSizeChanged(); };
    // The flag is set before the signal goes out, since a listener may refresh the panel at once
    // and SetLike reads it there.
    _likeButton->Clicked.Add(*this, [this] {
        _likeIconAnimation = true;
        LikeButtonClicked();
    });
}

void RecipeInfoWidget::Hide() {
    Object().SetActive(false);
}

Point2 RecipeInfoWidget::Size() const {
    return {_xSelector->Value(), _ySelector->Value()};
}

engine::SceneObject* RecipeInfoWidget::GetButtonTransform() const {
    return &_nextButton->Object();
}

// An item that is neither recipe nor blueprint returns false with the panel still active;
// RecipeSelectorGroup::RefreshDetailPanel then hides it.
bool RecipeInfoWidget::Show(const Crafting::CategoryItem& item, bool reset) {
    Object().SetActive(true);
    if (const auto* recipe = dynamic_cast<const Crafting::Recipe*>(&item))
        ShowRecipe(*recipe);
    else if (const auto* blueprint = dynamic_cast<const Building::Blueprint*>(&item))
        ShowBlueprint(*blueprint);
    else
        return false;
    UIUtility::UpdateAnchors(&Object());
    _scrollView->Reposition(reset, !reset);
    return true;
}

void RecipeInfoWidget::ShowRecipe(const Crafting::Recipe& recipe) {
    SetCommon(recipe, recipe.Description);
    SetRemainTime(recipe.Entrusts ? recipe.DurationWait : 0);
    Lines worth;
    // Without a maximum level the list stays empty, so the plate hides and the skill is left out
    // as well.
    if (recipe.MaxLevel > 0) {
        worth.emplace_back(T::_("완성품 최대 레벨"), T::Format("[FFD75B]{0:lv:}[-]", recipe.MaxLevel));
        if (const auto* skill = recipe.GetOwnerSkill())
            worth.emplace_back(T::_("스킬 계열"),
                               Concat("[FFD75B][icon=", Logic::Skill::Util::CategoryIcon(skill->Category()), ":1.5]",
                                      Logic::Skill::Util::CategoryLocalizeName(skill->Category()), "[-]"));
    }
    _skillWidget->Set(worth);

    Lines conditions;
    if (recipe.Type == Crafting::Recipe::CraftType::Modify)
        conditions.emplace_back(Concat("[icon=bg_itemview_work_white] ", T::_("가공횟수 소모")), "1");
    if (recipe.HasRequiredWorkbench()) {
        // The result just picks the check mark. Nothing here disables the button;
        // RecipeSelectorGroup::MakeItem looks for a workbench again when it is pressed.
        const bool hasWorkbench = RecipeSystem::Instance().FindNearestAvailableWorkbench(recipe) != nullptr;
        conditions.emplace_back(
            Concat("[c][icon=", hasWorkbench ? "button_checkbox_selected" : "button_checkbox_normal", "][/c] ",
                   T::_("제작대")),
            Util::LocalizedTagRequiredMsg(recipe.AllowedWorkbench, true));
    }
    _conditionWidget->Set(conditions);

    SetResizable(0, 0);
    // SlotCount is read by the index of the recipe's slots, so both must keep the same order.
    const auto stock = RecipeSystem::HasMaterials(recipe, 1);
    std::vector<SlotStruct> slots;
    for (std::size_t i = 0; i < recipe.Slots.size(); ++i) {
        const Crafting::RecipeSlot& slot = *recipe.Slots[i];
        slots.push_back({{slot.Name, slot.RequiredLevel, slot.AllowedTags, slot.AllowedMaterials, slot.SlotSourceInfos},
                         stock.SlotCount[i],
                         slot.Count});
    }
    SetMaterials(std::move(slots), recipe.AllowedTool, stock.HasTool);
    _nextButton->SetText(T::_("제작"));
}

void RecipeInfoWidget::ShowBlueprint(const Building::Blueprint& blueprint) {
    SetCommon(blueprint, blueprint.Description);
    SetRemainTime(0);
    Lines worth;
    if (blueprint.MaxLevel > 0) {
        worth.emplace_back(T::_("완성품 최대 레벨"), T::Format("{0:lv:}", blueprint.MaxLevel));
        if (const auto* skill = blueprint.GetOwnerSkill())
            worth.emplace_back(T::_("스킬 계열"), Logic::Skill::Util::CategoryLocalizeName(skill->Category()));
    }
    _skillWidget->Set(worth);
    _conditionWidget->Set({});

    // {0, 0} stands for a fixed size. An enterable building is also limited by the player's
    // ability on both axes: 6 by 4 with 3 allowed gives 3 by 3.
    Point2 most = blueprint.IsSizeVariable ? blueprint.Size : Point2{0, 0};
    if (blueprint.IsEnterable) {
        const int allowed = StatisticsSystem::Instance().GetDerivedAbility(Shared::Ability::Derived::MaxModularSize, 0);
        most = {std::min(most.x, allowed), std::min(most.y, allowed)};
    }
    SetResizable(most.x, most.y);
    // Read after SetResizable has given the selectors this blueprint's ranges, because the stock
    // and the slot counts below depend on it.
    const Point2 size = Size();
    const auto stock = RecipeSystem::HasMaterials(blueprint, size);
    std::vector<SlotStruct> slots;
    for (std::size_t i = 0; i < blueprint.Slots.size(); ++i) {
        const Building::BlueprintSlot& slot = *blueprint.Slots[i];
        // A slot of 5 with a modifier of 4 at the chosen size asks for 20; with a fixed size it
        // asks for the plain 5.
        slots.push_back({{slot.Name, slot.RequiredLevel, slot.AllowedTags, slot.AllowedMaterials, slot.SlotSourceInfos},
                         stock.SlotCount[i],
                         slot.Count * (blueprint.IsSizeVariable ? slot.GetSlotCountModifier(size) : 1)});
    }
    SetMaterials(std::move(slots), blueprint.AllowedToolTag, stock.HasTool);
    _nextButton->SetText(T::_("건설"));
}

void RecipeInfoWidget::SetCommon(const Crafting::CategoryItem& item, std::string_view description) {
    _titleLabel->SetText(item.Name);
    SetLike(item.Like);
    _descriptionWidget->Object().SetActive(!description.empty());
    _descriptionLabel->SetText(description);
    UIUtility::FitToLabel(*_descriptionWidget, *_descriptionLabel);
}

void RecipeInfoWidget::SetLike(bool like) {
    _likeIcon->Object().SetActive(like);
    // Uses the flag up even when the item isn't liked, so one press animates at most one refresh.
    // Without the flag a liked item's heart goes straight to its end state.
    const bool isAnimated = std::exchange(_likeIconAnimation, false);
    if (like && isAnimated)
        _likeIcon->Play();
    else if (like)
        _likeIcon->ResetToLast();
}

void RecipeInfoWidget::SetRemainTime(float seconds) {
    _timeLabel->Object().SetActive(seconds > 0);
    _timeLabel
        ->Set(T::_("[icon=icon_clock_small:1.5] [D0CBC0]제작 시간[-]"),
              L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec"))
        .UpdateLayout(_timeLabel->Widget()->Width());
}

// One axis of 2 or more is enough to show the selectors: with 3 and 1, x runs from 1 to 3 and y
// from 1 to 1. The current values are passed back in, so that a refresh starts from what the
// player chose.
void RecipeInfoWidget::SetResizable(int xMax, int yMax) {
    _sizeSelectorWidget->Object().SetActive(xMax >= 2 || yMax >= 2);
    _xSelector->Set(_xSelector->Value(), 1, std::max(xMax, 1));
    _ySelector->Set(_ySelector->Value(), 1, std::max(yMax, 1));
}

void RecipeInfoWidget::SetMaterials(std::vector<SlotStruct> slots, const OrTagFilter& tool, bool hasTool) {
    _materialWidget->Set(T::_("재료"), std::move(slots));
    std::vector<SlotStruct> tools;
    // A tool is dressed as a slot with 0 or 1 out of 1, which lets it share the material rows.
    // With no tag there is no entry, and the widget hides.
    if (tool.Count() > 0)
        tools.push_back(
            {{Util::LocalizedTagRequiredMsg(tool, false), tool.RequiredLevel(), tool, {}, {}}, hasTool ? 1 : 0, 1});
    _toolWidget->Set(T::_("도구"), std::move(tools));
}
