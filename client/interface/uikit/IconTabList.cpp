/*
 * Fills and lays out a strip of tabs in a scroll view and reports taps by index. A load runs from
 * BeginLoad through AddFor to EndLoad, and _values keeps what each tab stands for, in the order of
 * adding. FitToScreen chooses the direction by the screen's orientation, and FitTab sizes the tabs
 * accordingly. A tap just raises Clicked; the marking changes when Select is called.
 */
#include "uikit/IconTabList.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/KScrollView.h"
#include "uikit/scroll/ListDirection.h"

using engine::SceneObject;
using engine::ui::ScrollMovement;

namespace UI::Control {

REFLECT_COMPONENT(IconTabWidget, SelectableWidget,
                  FIELDS(_iconSprite, _textLabel, _notification, _verticalSeparator, _horizontalSeparator), CALLS())
REFLECT_COMPONENT(IconTabList, engine::ui::Widget, FIELDS(_scrollView), CALLS())

void IconTabWidget::Set(std::string_view icon, const SyncString& text) {
    if (_textLabel) {
        text.ShowIn(*_textLabel);
        // Without a picture the text stands in the middle.
        engine::Vec3 place = _textLabel->Place().LocalPosition();
        // The first call remembers the height given by the scene. Otherwise a tab once shown
        // without an icon would take 0 for its original height: from -30 it goes to 0, and with an
        // icon back to -30.
        _textY = _textY.value_or(place.y);
        place.y = icon.empty() ? 0 : *_textY;
        _textLabel->Place().SetLocalPosition(place);
    }
    if (_iconSprite) {
        _iconSprite->Object().SetActive(!icon.empty());
        _iconSprite->SetSpriteName(icon);
        UIUtility::ResizeToSquare(*_iconSprite);
    }
}

void IconTabWidget::SetNotification(bool isOn, Logic::Notification::Type type) {
    if (!_notification)
        return;
    _notification->Object().SetActive(isOn);
    if (isOn)
        _notification->SetColor(Logic::Notification::GetTypeColor(type));
}

void IconTabWidget::SetSeparators(ScrollMovement movement) {
    // Tabs in a horizontal strip show the horizontal separator object, the others the vertical
    // one.
    const bool isLying = movement == ScrollMovement::Horizontal;
    if (_horizontalSeparator)
        _horizontalSeparator->SetActive(isLying);
    if (_verticalSeparator)
        _verticalSeparator->SetActive(!isLying);
}

KScrollView* IconTabList::ScrollView() const {
    return _scrollView;
}

void IconTabList::Init() {
    // The flag is set only once there is a scroll view, as the first condition ends the test
    // before the exchange.
    if (!_scrollView || std::exchange(_isInit, true))
        return;
    if (const SceneObject* pattern = _scrollView->Nodes().BaseObject())
        if (const auto* widget = pattern->Get<Widget>())
            _baseNodeSize = widget->LocalSize();
}

// Across the strip a tab fills the view, along it the tab keeps the pattern's size. A pattern of
// 120 by 60 in a vertical strip 200 wide gives 200 by 60. A size below 1 in either direction
// leaves the dimensions as they are.
void IconTabList::FitTab(IconTabWidget& tab) {
    const ScrollMovement movement = _scrollView->ScrollView()->Movement;
    engine::Vec2 size = _baseNodeSize.value_or(engine::Vec2(0));
    if (movement == ScrollMovement::Vertical)
        size.x = _scrollView->ViewSize().x;
    else if (movement == ScrollMovement::Horizontal)
        size.y = _scrollView->ViewSize().y;
    if (size.x >= 1 && size.y >= 1)
        tab.Widget()->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    tab.SetSeparators(movement);
}

void IconTabList::BeginLoad() {
    Init();
    _values.clear();
    if (_scrollView)
        _scrollView->Nodes().BeginLoad();
}

int IconTabList::FindValue(int value) const {
    const auto found = std::ranges::find(_values, value);
    return found == _values.end() ? -1 : static_cast<int>(found - _values.begin());
}

void IconTabList::AddFor(int value, std::string_view icon, const SyncString& text) {
    // Stored before the node is looked for, so _values has an entry for each tab added. Tabs added
    // without a value get their own index this way, since Add passes the current size.
    _values.push_back(value);
    SceneObject* node = _scrollView ? _scrollView->Nodes().GetNext() : nullptr;
    auto* tab = node ? node->Get<IconTabWidget>() : nullptr;
    if (!tab)
        return;
    tab->SetClickSound(UISound::ClickType::ButtonMedium);
    // If the node has served an earlier load, its old handler would otherwise stay and a tap would
    // be reported twice.
    tab->Clicked.Remove(*this);
    // The index is looked up at the time of the tap, not fixed at the time of adding.
    tab->Clicked.Add(*this, [this, tab] { Clicked(_scrollView->Nodes().IndexOf(&tab->Object())); });
    tab->SetNotification(false);
    tab->Set(icon, text);
    FitTab(*tab);
}

void IconTabList::EndLoad() {
    if (!_scrollView)
        return;
    _scrollView->Nodes().EndLoad();
    // The flag is used up by the first load after creation or after OnDisable; later loads pass
    // false until the list is disabled again.
    const bool resets = std::exchange(_resetPosition, false);
    _scrollView->Reposition(resets, !resets);
}

void IconTabList::Select(int index) {
    Init();
    // Kept even without a scroll view; SetScrollViewMovement scrolls back to this index after a
    // turn.
    _selected = index;
    if (!_scrollView)
        return;
    // Each node has to carry an IconTabWidget, as the result of Get is used unchecked.
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        Get(i)->SetSelected(i == index);
    if (index >= 0)
        _scrollView->MoveToVisibleArea(index, false);
}

void IconTabList::Reveal(int index) {
    if (_scrollView)
        _scrollView->MoveToVisibleArea(index, false);
}

IconTabWidget* IconTabList::Get(int index) {
    Init();
    // An index out of range gives null, so a notification for a value without a tab, index -1, is
    // ignored.
    return _scrollView && index >= 0 && index < _scrollView->Nodes().Count()
               ? _scrollView->Nodes()[index]->Get<IconTabWidget>()
               : nullptr;
}

void IconTabList::SetNotification(int index, bool isOn, Logic::Notification::Type type) {
    if (IconTabWidget* tab = Get(index))
        tab->SetNotification(isOn, type);
}

void IconTabList::SetScrollViewMovement(ScrollMovement movement) {
    Init();
    if (!_scrollView || !_scrollView->ScrollView())
        return;
    const bool hasTurned = Turn(*_scrollView, movement);
    // The tabs are fitted even when the direction stays, because the size of the view goes into
    // theirs.
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        FitTab(*Get(i));
    UIUtility::UpdateAnchors(&_scrollView->Object());
    if (!hasTurned)
        return;
    _scrollView->Reposition();
    // With nothing selected, -1 becomes 0 and the strip goes to its first tab.
    _scrollView->MoveToEnd(std::max(_selected, 0), true);  // the first tab comes first as long as both can be seen
}

// The areas of the window have their new shape by then.
void IconTabList::FitToScreen() {
    UIUtility::UpdateAnchors(&Object());
    SetScrollViewMovement(UIManager::IsPortrait ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
}

void IconTabList::OnEnable() {
    Widget::OnEnable();
    UIManager::AddOnScreenResized(*this, [this] { FitToScreen(); });
}

void IconTabList::OnFirstFrame() {
    Widget::OnFirstFrame();
    FitToScreen();
}

void IconTabList::OnDisable() {
    Widget::OnDisable();
    UIManager::ScreenResized.Remove(*this);
    _resetPosition = true;
}
}
