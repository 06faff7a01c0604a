/*
 * Shows what a craft or a building is expected to become, from its icon, name and level down to
 * its tags. Set ties the widget to one of the two containers, switches the rows that only a craft
 * has, and ends with an empty estimate. Each later estimate fills the widget anew, and null turns
 * the unknown values into question marks. The quantity runs the other way, from the selector into
 * the craft container. Tags are the last step: they are sorted, put into pooled widgets and laid
 * out in lines inside the scroll view.
 */
#include "crafting/making/ExpectResultWidget.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "buildings/BuildSlotContainer.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweener.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Tags.h"
#include "items/ItemUtil.h"
#include "messages/buildings/Construction.h"
#include "messages/items/Craft.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IntSelector.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(CraftExpectTagItemWidget, engine::ui::Widget, FIELDS(_nameLabel), CALLS())
REFLECT_COMPONENT(ExpectResultWidget, engine::Component,
                  FIELDS(_helpLabel, _iconResult, _rareResultEffect, _textName, _quantityWidget, _quantitySelector,
                         _successRateWidget, _textSuccessRate, _iconDurability, _textDurability, _modifiableWidget,
                         _textModifiableCount, _timerWidget, _textTimer, _tagScrollView, _expectTagsWidget,
                         _tagWidgetBase, _emptyTagsLabel),
                  CALLS())

using engine::Concat;
using L10N::T;
using Logic::Item::TagData;
using Logic::Item::Util;
using Shared::Item::TagGrade;

namespace {

// By how much the result is better than its materials, in percent.
struct LevelColor {
    // The lowest percentage that still gets this colour.
    float From;
    engine::Color Color;
};
// Ordered from high to low, because CreateLevelText takes the first entry that fits. The last one
// starts at 0, so the search always finds a colour there; without it the result could not be
// dereferenced.
constexpr LevelColor LevelColors[]{
    {100, PresetColor::UIGrass}, {80, PresetColor::UIYellow}, {0, PresetColor::UIPaleRed}};
}

// --- A tag

void CraftExpectTagItemWidget::Show(std::string_view text, TagGrade grade) {
    // The text has to be set before it is measured. A printed width of 63.2 is rounded up to 64
    // and gives a widget 84 wide, and UpdateTagsLayout breaks the lines by that width.
    constexpr int Room = 20;
    _nameLabel->SetText(text);
    _nameLabel->SetColor(TagData::GetGradeColor(grade));
    SetWidth(static_cast<int>(std::ceil(_nameLabel->PrintedSize().x)) + Room);
}

// An id without tag data is shown as it is, in the neutral colour. The level is added only for
// tags that make it visible.
void CraftExpectTagItemWidget::Set(const std::string& id, int level) {
    const auto tag = Yaml::TagYaml::Get(id);
    if (tag)
        Show(tag->VisibleLevel ? TagData::GetNameWithLevel(tag->Name, static_cast<float>(level))
                               : std::string(tag->Name),
             tag->Grade);
    else
        Show(id, TagGrade::Neutral);
}

void CraftExpectTagItemWidget::SetUnrevealTag(TagGrade grade) {
    Show("???", grade);
}

// --- All of it

void ExpectResultWidget::OnCreate() {
    _tagWidgetList.SetBase(_tagWidgetBase);
    _tagWidgetList.SetUseBase(true);
    _tagWidgetList.Init();
    // Assigned once and reads _craft at the time of the change, so it serves each craft that is
    // set later. For a building _craft is null and the value goes nowhere.
    _quantitySelector->ValueChanged = [this] {
        if (_craft)
            _craft->SetQuantity(_quantitySelector->Value());
    };
    _helpLabel->SetText(Concat(T::_("예상 결과"), " [icon=icon_question_big]"));
    engine::ui::EventListener::Get(_helpLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
        tooltip->Set({}, std::string(T::_("결과물은 예상 결과물과 다를 수 있습니다.\n"
                                          "제작 실패 시 결과물이 없을 수 도 있습니다.")));
        tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
        tooltip->Show(*_helpLabel);
    });
}

void ExpectResultWidget::Set(CraftSlotContainer& craft) {
    _craft = &craft;
    _build = nullptr;
    // The next list of tags that is not empty will be treated as the first one for this craft; see
    // the end of SetTagsInfo.
    _isNew = true;
    _quantityWidget->SetActive(true);
    _successRateWidget->SetActive(true);
    _modifiableWidget->SetActive(true);
    // The upper bound is at least 1, because with materials for none the range would otherwise run
    // from 1 to 0. _craft is already the new one here, should the selector report its value.
    _quantitySelector->Set(craft.Quantity(), 1, std::max(1, craft.CalcMaxQuantity()));
    // Only an entrusted recipe has a wait to show. For the others 0 makes SetTimer hide the row.
    SetTimer(craft.Recipe->Entrusts ? craft.Recipe->DurationWait : 0);
    SetCraftEstimation(nullptr);
}

void ExpectResultWidget::Set(BuildSlotContainer& build) {
    _craft = nullptr;
    _build = &build;
    _isNew = true;
    _quantityWidget->SetActive(false);
    _successRateWidget->SetActive(false);
    _modifiableWidget->SetActive(false);
    // A site may have no blueprint, and then the timer is hidden as well.
    SetTimer(build.Blueprint() ? static_cast<float>(build.Blueprint()->PostprocessTime) : 0);
    SetBuildEstimation(nullptr);
}

void ExpectResultWidget::SetCraftEstimation(const Messages::CraftEstimation* estimation) {
    if (!_craft)
        return;
    const Crafting::Recipe& recipe = *_craft->Recipe;
    // A recipe that yields 2, made 3 times, is shown as 6.
    const int count = recipe.Count * _craft->Quantity();
    // The estimated item gets its own icon only if its prototype is known at that level; otherwise
    // the icon of the recipe stands in.
    if (estimation && Yaml::PrototypeYaml::GetItemPrototype(estimation->PrototypeId, estimation->Level))
        _iconResult->SetIcon(estimation->PrototypeId, estimation->Level);
    else
        RecipeSystem::ShowIcon(*_iconResult, recipe);
    if (estimation)
        SetName(estimation->Name, *_craft, estimation->Level, count);
    else
        SetName(recipe.Name, *_craft, {}, count);
    // Rounded up, so a rate of 0.503 reads 51% and a small chance never reads 0%.
    _textSuccessRate->SetText(estimation ? Concat(static_cast<int>(std::ceil(estimation->SuccessRate * 100)), '%')
                                         : "?");
    SetDurability(estimation ? &estimation->Durability : nullptr);
    SetModifiable(estimation ? &estimation->ModifiableCount : nullptr);
    SetTagsInfo(estimation ? &estimation->Tags : nullptr, estimation ? estimation->UnrevealedRareTagCount : 0);
}

void ExpectResultWidget::SetBuildEstimation(const Messages::BuildEstimation* estimation) {
    // Null as well while a craft is set, so _build can be dereferenced once this check is passed.
    const Building::BlueprintPtr blueprint = _build ? _build->Blueprint() : nullptr;
    if (!blueprint)
        return;
    RecipeSystem::ShowIcon(*_iconResult, *blueprint);
    SetName(blueprint->Name, *_build, estimation ? std::optional<int>(estimation->Level) : std::nullopt, 1);
    // Kept in a local because SetDurability takes a pointer, where null means unknown.
    const engine::Vec2 durability(estimation ? estimation->Durability : 0);
    SetDurability(estimation ? &durability : nullptr);
    SetTagsInfo(estimation ? &estimation->Tags : nullptr, estimation ? estimation->UnrevealedRareTagCount : 0);
}

void ExpectResultWidget::SetName(std::string_view name, const SlotContainer& slots, std::optional<int> level,
                                 int count) {
    std::string text = Concat(name, ' ', CreateLevelText(slots, level));
    // A single piece is shown without a number.
    if (count > 1)
        text += Concat(" [size=20][FFFFFF7F]/ ", T::_("{0}개", count), "[-][/size]");
    _textName->SetText(text);
}

std::string ExpectResultWidget::CreateLevelText(const SlotContainer& slots, std::optional<int> level) const {
    engine::Color color = PresetColor::UIYellow;
    if (level) {
        const float average = slots.GetAverageMaterialsLevel();
        // Compares the level with the average of the materials. Against an average of 40, level 44
        // gives 110 and the first colour, 34 gives 85 and the second, 30 gives 75 and the last. An
        // average of 0 counts as 100, which avoids dividing by it. An unknown level stays yellow.
        const float percentage = average > 0 ? std::ceil(static_cast<float>(*level) / average * 100) : 100;
        color =
            std::ranges::find_if(LevelColors, [=](const LevelColor& each) { return percentage >= each.From; })->Color;
    }
    return Concat(UIManager::ColorBBCode(color), level ? T::Format("{0:lv:}", *level) : T::Format("{0:lv:}", "?"),
                  "[-]");
}

void ExpectResultWidget::SetDurability(const engine::Vec2* durability) {
    constexpr float Good = 0.8f, Fair = 0.4f;
    // 30 of 50 is 0.6 and so fair; exactly 0.8 is already good. If y is 0 the share is 0 and
    // nothing is divided, while no durability at all is shown in grey.
    const float share = durability && durability->y > 0 ? durability->x / durability->y : 0;
    _iconDurability->SetColor(!durability     ? PresetColor::UILightGray
                              : share >= Good ? PresetColor::UIGrass
                              : share >= Fair ? PresetColor::UIYellow
                                              : PresetColor::UIPaleRed);
    _textDurability->SetText(durability ? Util::LocalizedDurability(durability->x, durability->y) : "?");
}

void ExpectResultWidget::SetModifiable(const int* count) {
    _textModifiableCount->SetText(count ? Util::LocalizedModifiableCount(*count) : "?");
}

void ExpectResultWidget::SetTimer(float seconds) {
    // Less than a second counts as no timer.
    _timerWidget->SetActive(seconds >= 1);
    _textTimer->SetText(L10N::TimedeltaFormatter::ColonFormatTimedelta(seconds));
}

// Those that nobody knows come first, then the best.
void ExpectResultWidget::SetTagsInfo(const Tags* tags, int unrevealedRareTagCount) {
    _rareResultEffect->SetActive(unrevealedRareTagCount > 0);
    std::vector<std::pair<std::string, int>> shown;
    if (tags)
        shown.assign(tags->begin(), tags->end());
    // The tuple is compared from left to right. False sorts before true, so ids without tag data
    // lead; the negated grade puts higher grades first; and the name settles ties. The name is
    // copied into a string so that both branches have the same type.
    std::ranges::sort(shown, {}, [](const auto& entry) {
        const auto tag = Yaml::TagYaml::Get(entry.first);
        return std::tuple(tag != nullptr, tag ? -static_cast<int>(tag->Grade) : 0,
                          tag ? std::string(tag->Name) : entry.first);
    });
    // Hidden rare tags count as content even if no other tag is listed. When there is nothing, the
    // label tells an estimate without tags from one that is not known yet.
    const bool isEmpty = shown.empty() && unrevealedRareTagCount == 0;
    _emptyTagsLabel->Object().SetActive(isEmpty);
    _emptyTagsLabel->SetText(tags ? T::_("속성 없음") : "?");
    _expectTagsWidget->Object().SetActive(!isEmpty);
    // This pass runs for an empty list too, which is why the early return comes only after
    // EndLoad.
    _tagWidgetList.BeginLoad();
    for (int i = 0; i < unrevealedRareTagCount; ++i)
        _tagWidgetList.GetNext()->SetUnrevealTag(TagGrade::Rare);
    for (const auto& [id, level] : shown)
        _tagWidgetList.GetNext()->Set(id, level);
    _tagWidgetList.EndLoad();
    if (isEmpty)
        return;
    const engine::Vec2 room = UIUtility::PanelInnerSize(*_tagScrollView->Object().Get<engine::ui::Panel>());
    // The width has to be set before the layout, which breaks its lines by it.
    _expectTagsWidget->SetWidth(static_cast<int>(room.x));
    // The first layout is done for the height it returns. Setting that height changes the area
    // whose top the tags are placed from, so they have to be placed again.
    _expectTagsWidget->SetHeight(static_cast<int>(std::ceil(UpdateTagsLayout())));
    UpdateTagsLayout();  // within the height that they turned out to need
    _tagScrollView->Widgets = {engine::Ref<engine::ui::Widget>(_expectTagsWidget.Get())};
    // Empty lists return before this, including the one that Set shows itself, so the flag lasts
    // until there are tags. The first list then repositions with (true, false), later ones for the
    // same craft or building with (false, true).
    const bool isFirst = std::exchange(_isNew, false);
    _tagScrollView->Reposition(isFirst, !isFirst);
}

// Behind each other, in lines.
float ExpectResultWidget::UpdateTagsLayout() {
    constexpr float Margin = 10;
    const engine::Rect area = _expectTagsWidget->LocalRect();
    const auto lineHeight = static_cast<float>(_tagWidgetBase->Height());
    float x = 0, y = 0;
    for (CraftExpectTagItemWidget* tag : _tagWidgetList) {
        const auto width = static_cast<float>(tag->Width());
        // A tag at the start of a line is never moved down, or one wider than the area would leave
        // an empty line above it. In an area 200 wide, tags of 90, 90 and 60 start at 0, 100 and
        // 200: the second ends at 190 and fits, while the third would end at 260 and begins a new
        // line.
        if (x > 0 && x + width > area.Width) {
            x = 0;
            y += lineHeight + Margin;
        }
        UIUtility::SetPosition(*tag, {area.X + x, area.Top() - y, 0}, {0, 1});
        UIUtility::UpdateAnchors(&tag->Object());
        x += width + Margin;
    }
    // y is the top of the last line, so its height is still to be added. Two lines of 30 give 40 +
    // 30 = 70.
    return y + lineHeight;
}
