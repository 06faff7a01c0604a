/*
 * Shows one item as a summary with a scrolling list of details below it. Show fills the summary,
 * takes off the room that it does not use, and then lays out the details through LayOut, which a
 * change of the screen size calls as well. While the player scrolls, OnLateFrame turns the
 * movement of the list into folding of the summary, until the title height is left, and back. A
 * container that holds something is described by the first thing in it. Which sections are open is
 * remembered outside the panels, so it outlasts both a change of item and the panel.
 */
#include "items/info/ItemInfo.h"

#include <algorithm>
#include <array>

#include "buildings/Blueprint.h"
#include "core/KUtility.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchHandler.h"
#include "items/ItemUtil.h"
#include "items/info/ItemContext.h"
#include "items/info/ItemTagInfo.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(ItemInfoView, engine::Component,
                  FIELDS(_clipPanel, _itemName, _prototypeWidget, _iconSprite, _prototypeNameLabel,
                         _prototypeLevelLabel, _levelModifierLabel, _durabilityWidget, _durabilityLabel,
                         _modifiableWidget, _modifiableLabel, _warningWidget, _warningLabel),
                  CALLS())
REFLECT_COMPONENT(ItemDetailView, engine::Component,
                  FIELDS(_scrollView, _tagsInfo, _performanceInfo, _repairInfo, _recipeInfo), CALLS())
REFLECT_COMPONENT(ItemInfoContainer, engine::Component,
                  FIELDS(_infoWidget, _noSelectWidget, _infoView, _detailView, _enableCraftLink, _titleHeight), CALLS())

using engine::Concat;
using engine::ui::EventListener;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemPtr;
using Logic::Item::Util;

namespace {

// Durability changes by an amount per second, but is told to the player per day.
constexpr double SecondsPerDay = 86'400;

// Which sections of the details are open, in all panels.
std::array areOpen{true, true, true, true};

// In the ink of the plates.
std::string WithSign(std::string_view icon, std::string_view text) {
    // The colour is closed again right after the icon, so the text keeps that of its label.
    return Concat("[1E1C16][icon=", icon, "][-] ", text);
}

// Zero for a container with nothing in it, whatever its attribute says, so it is treated as a
// plain item. A result of 1 or more therefore promises that Contents has a first element, on which
// Set and LayOut rely.
int CapacityOf(const ItemData& item) {
    return item.Contents.empty() ? 0 : static_cast<int>(item.GetFloatAttribute("capacity"));
}
}

// --- At a glance

void ItemInfoView::OnCreate() {
    // The handlers are added once and read the fields at the time of the tap, so they fit
    // whichever item is shown then. A part that is not set is passed over.
    const auto onClick = [this](const engine::Ref<engine::ui::Widget>& part, auto call) {
        if (part)
            EventListener::Get(part->Object()).Clicked.Add(*this, [call](engine::SceneObject*) { call(); });
    };
    onClick(_prototypeWidget, [this] {
        if (_isLevelDown)
            Explain(*_prototypeWidget, {},
                    std::string(T::_("캐릭터 레벨이 장비 레벨보다 낮으면 장비의 능력치가 낮게 발현됩니다.")));
    });
    // The text reads Durability without a test. ShowDurability hides this widget for an item that
    // has none, so it cannot be tapped then.
    onClick(_durabilityWidget, [this] { Explain(*_durabilityWidget, T::_("내구도"), DurabilityText()); });
    onClick(_modifiableWidget, [this] {
        Explain(*_modifiableWidget, T::_("가공 가능 횟수"),
                std::string(T::_("가공이 가능한 회수가 몇 번 남았는지를 뜻합니다.\n0이 되면 이 아이템을 더 이상 가공할 "
                                 "수 없습니다.")));
    });
    onClick(_warningWidget, [this] { OnWarningClicked(); });
}

// Without a popup group the tap has no effect.
void ItemInfoView::Explain(engine::ui::Widget& part, std::string_view title, std::string text) const {
    if (!UIManager::Popup())
        return;
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    tooltip->Set(std::string(title), std::move(text));
    tooltip->Show(part, {}, 5);
}

// The order of the cases counts: what is used up says so, even if time does not wear it. The
// velocity is negative while durability falls, hence the minus: -0.00001 per second is 0.864 a
// day, shown as 0.9.
std::string ItemInfoView::DurabilityText() const {
    if (_targetItem->IsDestroyed())
        return std::string(T::_("내구도가 다 되었습니다."));
    if (_targetItem->IsImmuneToTime())
        return std::string(T::_("<em>사용할 때</em> 내구도가 감소합니다."));
    return T::_("<em>하루에 {0:0.#}씩</em> 내구도가 감소합니다.", -_targetItem->Durability->Velocity() * SecondsPerDay);
}

// Of a container that holds something, this is shown.
void ItemInfoView::Set(const ItemPtr& item, std::string_view warningText) {
    // The contents give the name, the prototype and the level; the container is named in brackets,
    // and the place of the level shows how full it is, such as 3/10.
    if (const int capacity = CapacityOf(*item); capacity >= 1) {
        _targetItem = item->Contents.front();
        UIUtility::SetLabelText(_itemName, Concat(_targetItem->Name, " (", item->Name, ")"));
        UIUtility::SetLabelText(_prototypeNameLabel,
                                T::_("{0} {1:lv:}", _targetItem->PrototypeName, _targetItem->Level));
        UIUtility::SetLabelText(_prototypeLevelLabel, Concat(item->ContentCount(), '/', capacity));
    } else {
        _targetItem = item;
        UIUtility::SetLabelText(_itemName, item->IsDestroyed() ? T::_("부서진 {0}", item->Name) : item->Name);
        // Left empty when it would only repeat the name above it.
        UIUtility::SetLabelText(_prototypeNameLabel, item->PrototypeName == item->Name ? "" : item->PrototypeName);
        UIUtility::SetLabelText(_prototypeLevelLabel, LocalizeUtil::FormatLevel(item->Level));
    }
    // Icon, durability and remaining modifications are those of _targetItem. The lowered level and
    // the warnings below are those of the item passed in, which may be the container.
    _iconSprite->SetIcon(*_targetItem);
    ShowDurability(*_targetItem);
    UIUtility::SetLabelText(_modifiableLabel,
                            WithSign(_targetItem->ModifiableCount < 1 ? "item_lock" : "verb_OpenWorkbench",
                                     Util::LocalizedModifiableCount(_targetItem->ModifiableCount)));

    // Kept for the tap on the prototype, which explains the loss. An item of level 30 that counts
    // as 25 shows an arrow and 5.
    _isLevelDown = item->Level < item->OriginalLevel;
    _levelModifierLabel->Object().SetActive(_isLevelDown);
    if (_isLevelDown)
        UIUtility::SetLabelText(_levelModifierLabel,
                                T::Format("[icon=img_pet_arrow_down] {0:lv:}", item->OriginalLevel - item->Level));

    // A text from the caller goes before the notes on trading and dropping. In the last branch at
    // least one of the two is forbidden, so being tradable means that it cannot be dropped, and
    // the reverse.
    if (!warningText.empty())
        SetWarningText(warningText);
    else if (item->Tradable() && item->Dumpable())
        SetWarningText({});
    else
        SetWarningText(item->Tradable()   ? T::_("[icon=icon_make_alert] 버리기 불가")
                       : item->Dumpable() ? T::_("[icon=icon_make_alert] 거래 불가")
                                          : T::_("[icon=icon_make_alert] 거래 불가, 버리기 불가"));
}

// What can be changed of it stands behind it, or in its place.
void ItemInfoView::ShowDurability(const ItemData& item) {
    // With the durability at 0 and 90 wide, the next widget begins at 100; without durability it
    // begins at 0. This sets the anchor, and the container updates the anchors later, in
    // SetDetailExpandRatio.
    constexpr int Gap = 10;
    _durabilityWidget->Object().SetActive(item.Durability != nullptr);
    _modifiableWidget->Anchor.Left.Absolute =
        _durabilityWidget->Anchor.Left.Absolute + (item.Durability ? _durabilityWidget->Width() + Gap : 0);
    if (item.Durability)
        UIUtility::SetLabelText(_durabilityLabel,
                                WithSign(item.IsImmuneToTime() ? "bg_itemview_work_white" : "icon_clock_small",
                                         Util::LocalizedDurability(item.Durability->Get(), item.Durability->Max())));
}

// The height of the warning strip while it is hidden. Ask after Set, which decides whether it
// shows.
int ItemInfoView::UnusedHeight() const {
    return _warningWidget->Object().OwnActive() ? 0 : _warningWidget->Height();
}

// 1 for the whole summary, 0 for the folded one; the reverse of the ratio that the container
// keeps. It changes the opacity, while the container sets the height.
void ItemInfoView::SetExpandRatio(float ratio) {
    _clipPanel->SetAlpha(ratio);
}

void ItemInfoView::SetWarningText(std::string_view text) {
    _warningWidget->Object().SetActive(!text.empty());
    UIUtility::SetLabelText(_warningLabel, text);
}

// --- In full

std::vector<ItemContextBase*> ItemDetailView::Sections() const {
    // The order is that of areOpen: both loops below count along it, so a change here needs the
    // same change there. The last entry exists from OnCreate on.
    return {_performanceInfo, _repairInfo, _recipeInfo, _blueprintInfo};
}

KWidgetScrollView& ItemDetailView::List() const {
    return *_scrollView;
}

void ItemDetailView::OnCreate() {
    // Buildings use a copy of the recipe section beside it. It is made before Init runs on either,
    // so that both set up their own pools and handlers.
    _blueprintInfo =
        KUtility::Instantiate<ItemContextCraftInfo>(&_recipeInfo->Object(), _recipeInfo->Object().Parent());
    _scrollView->Widgets = {_tagsInfo.Get()};
    std::size_t at = 0;
    for (ItemContextBase* section : Sections()) {
        _scrollView->Widgets.emplace_back(section);
        section->Init();
        // The capture refers to the entry in areOpen itself, and the index moves on once per
        // section, here and not at the tap. A change thus holds for later items and other panels.
        section->OnExpandChanged.Add(*this, [this, &isOpen = areOpen[at++]](ItemContextBase& changed) {
            isOpen = !changed.IsExpanded();
            changed.SetExpand(isOpen, false);
            // After SetExpand, because the sections below have to move by the new height.
            _scrollView->Reposition(false, true);
        });
    }
}

// Fills the sections first and opens or folds them afterwards, as SetExpand needs the new height
// of the body.
void ItemDetailView::Set(const ItemPtr& item, bool enableRecipeLink) {
    _tagsInfo->Set(item->Tags);
    _performanceInfo->Set(*item);
    _repairInfo->Set(*item);
    ItemContextCraftInfo::Items recipes, blueprints;
    // For what can be worn both lists stay empty, which hides the two sections.
    if (!item->HasAttribute("slot")) {
        const auto& system = RecipeSystem::Instance();
        std::ranges::copy(system.GetAvailableRecipesByItemData(*item), std::back_inserter(recipes));
        std::ranges::copy(system.GetAvailableBlueprintsByItemData(*item), std::back_inserter(blueprints));
    }
    _recipeInfo->Set(T::_("제작 가능한 아이템"), recipes, enableRecipeLink);
    _blueprintInfo->Set(T::_("건설 가능한 건축물"), blueprints, enableRecipeLink);
    std::size_t at = 0;
    for (ItemContextBase* section : Sections())
        if (const bool isOpen = areOpen[at++]; section->Object().OwnActive())
            section->SetExpand(isOpen, true);
    _scrollView->ResetPosition();
}

// --- The panel

void ItemInfoContainer::OnCreate() {
    // Read before the first folding, which changes this very height. It includes the warning
    // strip.
    _summaryHeight = _wholeSummaryHeight = _infoView->Object().Get<engine::ui::Widget>()->Height();
    // Goes through the field, so Show can exchange the action without adding another handler.
    _infoView->OnWarningClicked.Add(*this, [this] {
        if (_onClickWarning)
            _onClickWarning();
    });
}

// Null is allowed: it shows the widget for no selection, if there is one, and the empty _item
// keeps LayOut and OnLateFrame from doing anything.
void ItemInfoContainer::Show(const ItemPtr& item, std::string_view warningText, std::function<void()> onClickWarning) {
    _item = item;
    _onClickWarning = std::move(onClickWarning);
    _infoWidget->SetActive(item != nullptr);
    if (_noSelectWidget)
        _noSelectWidget->SetActive(!item);
    if (!item)
        return;
    // The note on unstable items gives way to a warning from the caller. If it is shown, it also
    // replaces the caller's action with its own explanation.
    if (warningText.empty() && item->Unstable) {
        warningText = T::_("사용하려면 <alert>안정화 [icon=icon_question_big]</alert> 필요");
        _onClickWarning = &ItemInfoContainer::ExplainUnstable;
    }
    _infoView->Set(item, warningText);
    // With a whole height of 200 and a hidden strip of 30, the summary is 170 high.
    _summaryHeight = _wholeSummaryHeight - _infoView->UnusedHeight();
    LayOut();
}

// The details are laid out for the room that they have now.
void ItemInfoContainer::LayOut() {
    if (!_item)
        return;
    // First of all, since the sections measure their texts at the present width. Afterwards the
    // summary is unfolded again.
    UIUtility::UpdateAnchors(&Object());
    _detailView->Set(CapacityOf(*_item) >= 1 ? _item->Contents.front() : _item, _enableCraftLink);
    SetDetailExpandRatio(0);
}

// Listens while enabled, and a resize may come before an item has been shown, which LayOut allows
// for.
void ItemInfoContainer::OnEnable() {
    UIManager::ScreenResized.Add(*this, &ItemInfoContainer::LayOut);
}

void ItemInfoContainer::OnDisable() {
    UIManager::ScreenResized.Remove(*this);
}

// Divides the panel between summary and details. With a summary of 200, a title of 60 and a ratio
// of 0.5, 70 are folded away, the summary is 130 high, and the details begin 138 below the top. At
// 1 the title height is left.
void ItemInfoContainer::SetDetailExpandRatio(float ratio) {
    constexpr int Gap = 8;
    _detailExpandRatio = std::clamp(ratio, 0.0f, 1.0f);
    const int folded = static_cast<int>(_detailExpandRatio * static_cast<float>(_summaryHeight - _titleHeight));
    auto& summary = *_infoView->Object().Get<engine::ui::Widget>();
    summary.SetHeight(_summaryHeight - folded);
    _infoView->SetExpandRatio(1 - _detailExpandRatio);
    engine::ui::Panel& details = *_detailView->List().Panel();
    details.Anchor.Top.Absolute = -(summary.Height() + Gap);
    UIUtility::UpdateAnchors(_infoWidget);
}

void ItemInfoContainer::OnLateFrame() {
    KWidgetScrollView& list = _detailView->List();
    const float offset = list.CurrentOffset();
    // An offset that has not changed since the last frame means no scrolling, so there is nothing
    // to convert.
    if (!_item || offset == _detailViewOffset)
        return;
    const auto room = static_cast<float>(_summaryHeight - _titleHeight);
    // Takes no more than can still be folded or unfolded. With room for 140 and a ratio of 0.5, an
    // offset of 100 gives 70 and the ratio becomes 1; an offset of -20 gives -20 and about 0.36.
    const float step =
        offset > 0 ? std::min(offset, (1 - _detailExpandRatio) * room) : std::max(offset, -_detailExpandRatio * room);
    _detailViewOffset = offset;
    // The summary is at its limit in this direction, so the list keeps its offset and scrolls as
    // usual. This also covers a room of zero, by which the code below would divide.
    if (step == 0)
        return;
    // Put back after the list has returned to its start, so that a flick goes on while the summary
    // folds.
    const engine::Vec3 momentum = list.ScrollView()->Momentum;
    SetDetailExpandRatio(_detailExpandRatio + step / room);
    list.MoveTo(0, true);
    list.ScrollView()->Momentum = momentum;
    // Matches the MoveTo above, so the return to the start is not taken for scrolling in the next
    // frame.
    _detailViewOffset = 0;
}

// Needs no panel, so it can be stored as the action for the warning; the tooltip is not tied to a
// widget.
void ItemInfoContainer::ExplainUnstable() {
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    tooltip->Set(std::string(T::_("불안정한 아이템 안정화")),
                 std::string(T::_("불안정한 아이템들은 섬 간 이동시 사라져버리며, 사용이 제한됩니다. 안정화하려면 화물 "
                                  "워프홀을 통해 전송해야 합니다.")),
                 400);
    tooltip->Show();
}
