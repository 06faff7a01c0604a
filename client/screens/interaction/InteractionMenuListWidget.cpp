/*
 * Lays the entries of InteractionSystem's menu list around the target on the screen. A change of
 * the list or of the gathering queue only raises _updateFlag; the next OnLateFrame while shown
 * turns it into one Layout, which matches the widgets to the entries and places them. The menu's
 * own place is worked out every frame, as target and camera move, and gives way to the building's
 * panel, the to-dos and the places of a workbench. Hide starts the fading; entries and target are
 * let go in OnFadeOut.
 */
#include "interaction/InteractionMenuListWidget.h"

#include <algorithm>
#include <limits>

#include "buildings/info/ArtifactInfoGroup.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "input/UITouches.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionCraftSlots.h"
#include "interaction/InteractionMenuWidget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSubMenuWidget.h"
#include "interaction/InteractionSystem.h"
#include "progression/todos/ToDoListGroup.h"
#include "render/MainCamera.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(InteractionMenuListWidget, AnimationWidget,
                  FIELDS(_radius, _visibleStartDegree, _visibleOrder, _targetNameLabel, _pageButtonContainer,
                         _nextArrow, _prevArrow, _linkLineContainer, _linkLineBase, _interactionMenuWidget,
                         _baseSubMenu, _craftSlots),
                  CALLS())

void InteractionMenuListWidget::OnCreate() {
    _menus.SetBase(_interactionMenuWidget);
    _menus.Init([this](InteractionMenuWidget& menu) {
        menu.Clicked.Add(*this, [this, &menu] { OnClickMenu(menu); });
        menu.OnGatheringQueueClick.Add(*this, [this, &menu] { OnGatheringQueueClick(std::string(menu.Data().Id)); });
    });
    _menus.Clear();
    _subMenus.SetBase(_baseSubMenu);
    _subMenus.Init([this](InteractionSubMenuWidget& choice) {
        choice.Clicked.Add(*this, [this, &choice] {
            // The position in the pool is used as the index into _subMenuList, so the two must be
            // kept in the same order.
            OnClickSubmenu(_subMenuList[static_cast<std::size_t>(_subMenus.IndexOf(&choice))]);
        });
    });
    _subMenus.Clear();
    _linkLines.SetBase(_linkLineBase);
    _linkLines.Init();
    _linkLines.Clear();
    UITouches::LetThrough(_targetNameLabel->Object());
    _nextArrow->Clicked.Add(*this, [this] { TurnPage(1); });
    _prevArrow->Clicked.Add(*this, [this] { TurnPage(-1); });
    InteractionMenuList& list = InteractionSystem::Instance().MenuList();
    list.Updated.Add(*this, &InteractionMenuListWidget::UpdateMenuList);
    list.Cleared.Add(*this, &InteractionMenuListWidget::ClearSubMenus);
    GatheringSystem::Instance().GatheringQueueUpdated.Add(*this, &InteractionMenuListWidget::UpdateMenuList);
    DeactiveWhenFadeout = true;
    Widget()->SetAlpha(0);
}

void InteractionMenuListWidget::Show() {
    // Fading out switches the object off, so it has to be active again before anything else.
    Object().SetActive(true);
    _isShow = true;
    SetAlpha(1);
    UpdateMenuList();
}

void InteractionMenuListWidget::Hide() {
    // From here on no Layout runs, but _menuTarget and the entries stay until OnFadeOut, so the
    // menu keeps following its target while it fades.
    _isShow = false;
    ClearSubMenus();
    _craftSlots->Hide();
    SetAlpha(0);
}

void InteractionMenuListWidget::OnFadeOut() {
    _menus.Clear();
    _menuTarget = nullptr;
}

engine::SceneObject* InteractionMenuListWidget::FindMenu(Interaction verb, std::string_view id) const {
    engine::SceneObject* found = nullptr;
    for (InteractionMenuWidget* menu : _menus) {
        if (menu->Data().IsEqualKey(verb, id))
            return &menu->Object();
        // An exact match ends the search at once. Without an id the first entry with the same verb
        // will do: asked for Collect alone, entries Collect "a" and Collect "b" give "a".
        if (!found && id.empty() && menu->Data().Action == verb)
            found = &menu->Object();
    }
    return found;
}

// Once a frame, however much has changed.
void InteractionMenuListWidget::UpdateMenuList() {
    _updateFlag = true;
}

void InteractionMenuListWidget::OnLateFrame() {
    // While hidden the flag is not even read, so a change made then waits for the next Show.
    if (_isShow && std::exchange(_updateFlag, false))
        Layout();
    if (!_menuTarget || !_menuTarget->Target() || !MainCamera::HasInstance())
        return;
    engine::Vec3 place = MainCamera::WorldToUIPos(_menuTarget->Position(), Object().Parent());
    // The panel pushes to the right, the to-dos to the left. They never pull against each other:
    // the first gives 0 when upright, the second gives 0 when not.
    place.x += RoomForPanel(place.x) - RoomForToDos(place.x);
    // Only ever lifts the menu; a target that stands higher keeps its place.
    place.y = std::max(place.y, LowestMiddle());
    Place().SetLocalPosition(place);
}

// How far it moves aside, so that its texts don't run into what is told of a building. Upright, that lies above it.
float InteractionMenuListWidget::RoomForPanel(float middle) const {
    constexpr float Gap = 12;
    const auto* panel = UIManager::FindScript<ArtifactInfoGroup>();
    if (!panel || !panel->IsOpened() || UIManager::IsPortrait)
        return 0;
    float left = 0;
    for (const InteractionMenuWidget* menu : _menus)
        if (IsOnPage(*menu) && menu->IsLeft())
            left = std::min(left, menu->TextEnd());
    // `left` is 0 or less, counted from the middle of the menu. With the panel's edge at 300, the
    // middle at 350 and texts reaching to -120, it must move 300 + 12 - 230 = 82. Where there is
    // room enough the result is negative and becomes 0.
    return std::max(0.0f, panel->RightEdge() + Gap - (middle + left));
}

// Upright, a long column of to-dos comes down to where the menu stands.
int InteractionMenuListWidget::WidthOfToDos() const {
    const auto* todos = UIManager::IsPortrait ? UIManager::FindScript<ToDoListGroup>() : nullptr;
    return todos ? todos->WidthAt(_radius) : 0;
}

float InteractionMenuListWidget::RoomForToDos(float middle) const {
    constexpr float Gap = 12;
    const int taken = WidthOfToDos();
    if (taken == 0)
        return 0;
    float right = 0;
    for (const InteractionMenuWidget* menu : _menus)
        if (IsOnPage(*menu) && !menu->IsLeft())
            right = std::max(right, menu->TextEnd());
    // x counts from the middle of the screen. With a safe width of 1000 and 200 taken, the edge is
    // 500 - 200 - 12 = 288; a menu at 100 whose texts reach 250 to the right is 62 too far.
    const float edge = static_cast<float>(UIManager::SafeWidth()) / 2 - static_cast<float>(taken) - Gap;
    return std::max(0.0f, middle + right - edge);
}

// Where its lower entries stay clear of the places of a workbench.
float InteractionMenuListWidget::LowestMiddle() const {
    constexpr float HalfEntry = 42, Gap = 10, Lowest = 0.866f;  // how far down entries stand, of the radius
    const auto slots = _craftSlots->TopEdge(*Object().Parent());
    // For slots that end at 100 and a radius of 100 the middle must not be below 100 + 10 + 42 +
    // 86.6 = 238.6. Without slots the lowest float lets the caller's max keep the place as it is.
    return slots ? *slots + Gap + HalfEntry + Lowest * _radius : std::numeric_limits<float>::lowest();
}

void InteractionMenuListWidget::Layout() {
    InteractionSystem& interactions = InteractionSystem::Instance();
    const InteractionMenuList& list = interactions.MenuList();
    _menuTarget = interactions.LastInteractionTarget;
    _targetNameLabel->SetText(list.Name);
    _targetNameLabel->Object().SetActive(!list.Name.empty());
    // A changed ResetFrame means another menu, not a change in the same one: all widgets go and
    // the first page is shown. Otherwise those that remain are kept.
    const bool isNew = std::exchange(_shownResetFrame, list.ResetFrame) != list.ResetFrame;
    if (isNew) {
        _menus.Clear();
        _visiblePage = 0;
    }
    // Must come before the steps below, which place the widgets and hang the queue's icons on
    // them.
    Set(list);
    PackEntries();
    RepositionMenuItems();
    RepositionLines(!isNew);
    SetGatheringQueueList();
    SetCraftSlots(isNew);
}

// --- Entries

// Those that stay keep their places; new ones take the free places.
void InteractionMenuListWidget::Set(const InteractionMenuList& list) {
    // All count as outdated until their entry is met again in the list; whatever is still not
    // Valid after that is removed.
    for (InteractionMenuWidget* menu : _menus)
        menu->Valid = false;
    // Points into the list itself, so the list must not change before the new widgets are filled.
    std::vector<const InteractionMenuData*> added;
    for (const InteractionMenuData& entry : list.Entries()) {
        const auto same = std::find_if(_menus.begin(), _menus.end(), [&](const InteractionMenuWidget* menu) {
            return menu->Data().IsEqualKey(entry.Action, entry.Id);
        });
        if (same == _menus.end())
            added.push_back(&entry);
        else
            (*same)->Set(entry);
    }
    // Before the new ones are added, so that their places are free: if the entry at 1 of 0, 1, 2
    // goes, the first new one gets 1.
    for (int i = _menus.Count() - 1; i >= 0; --i)
        if (!_menus[i]->Valid)
            _menus.Remove(i);
    for (const InteractionMenuData* entry : added) {
        // Looked for before Add, since the new widget is then in _menus as well and its own Index
        // would count as taken.
        const int index = FindEmptyIndex();
        InteractionMenuWidget& menu = *_menus.Add();
        menu.Set(*entry);
        menu.Index = index;
        menu.NeedInitAnimation = true;
    }
    if (!added.empty())
        SoundManager::PlayEvent("ui_hexagon_popup");
}

int InteractionMenuListWidget::FindEmptyIndex() const {
    int index = 0;
    // Finds the smallest free number: 2 when 0, 1 and 3 are taken. It ends at the latest at the
    // number of widgets, as they can't take more places than that.
    while (std::any_of(_menus.begin(), _menus.end(), [&](const auto* menu) { return menu->Index == index; }))
        ++index;
    return index;
}

void InteractionMenuListWidget::OnClickMenu(const InteractionMenuWidget& menu) {
    // A click on the entry whose choices are open leaves them to OnClickInteractionMenu; one on
    // any other entry closes them first.
    if (&menu != _subMenuParent.Get())
        ClearSubMenus();
    // Passes a copy, because the click may change the list and with it the data that this widget
    // holds.
    OnClickInteractionMenu(InteractionMenuData(menu.Data()));
}

void InteractionMenuListWidget::SetGatheringQueueList() {
    for (InteractionMenuWidget* menu : _menus) {
        std::vector<std::string> icons;
        for (const auto& waiting : GatheringSystem::Instance().GatheringQueue())
            if (menu->Data().IsEqualKey(Interaction::Collect, waiting->Id))
                icons.push_back(waiting->Icon);
        // Handed over even when empty, so an entry that has left the queue is updated too. One
        // that waits there several times gets as many icons.
        menu->SetGatheringQueueItems(icons);
    }
}

void InteractionMenuListWidget::SetCraftSlots(bool isNew) {
    const Messages::Touched& touched = InteractionSystem::Instance().LastTouched;
    // The last touched thing need not be the one this menu belongs to, so the ids must agree
    // before its workbench is shown.
    if (touched.Workbench && _menuTarget && _menuTarget->EntityId == touched.EntityId)
        _craftSlots->Show(*touched.Workbench, isNew);
    else
        _craftSlots->Hide();
}
