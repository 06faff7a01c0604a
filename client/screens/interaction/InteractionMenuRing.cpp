// Where the entries of the menu stand, what joins them, and what one of them unfolds.
#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "interaction/InteractionMenu.h"
#include "interaction/InteractionMenuListWidget.h"
#include "interaction/InteractionMenuWidget.h"
#include "interaction/InteractionSubMenuWidget.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/Selectable.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Sprite;
using engine::ui::TweenAlpha;

namespace {
constexpr float FirstDelay = 0.1f, NextDelay = 0.05f;  // seconds before the entries fly out, one by one
constexpr float UnfoldTime = 0.2f;
constexpr float LinesInside = 30;  // how much smaller the ring of lines is than that of the entries
constexpr float EntryRoom = 37;    // that lines leave to an entry

Vec2 Direction(float radian) {
    return {std::cos(radian), std::sin(radian)};
}

// The sprite lies with its middle halfway between the two ends, as wide as they are apart, and is
// turned to the angle of the way. From (0, 0) to (30, 40) it is 50 wide, stands at (15, 20) and is
// turned by about 53 degrees.
void Draw(Sprite& line, Vec2 from, Vec2 to, int thickness, const engine::Color& color) {
    const Vec2 way = to - from;
    line.SetDimensions(static_cast<int>(glm::length(way)), thickness);
    line.SetColor(color);
    line.Place().SetLocalPosition(Vec3((from + to) * 0.5f, 0));
    line.Place().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(way.y, way.x))});
}
}

// --- Entries

bool InteractionMenuListWidget::IsOnPage(const InteractionMenuWidget& menu) const {
    // Whole division gives the page: with six slots, index 7 is on page 1. The test for a negative
    // index has to come first, because -1 / 6 is 0 and an entry without a place would count as
    // being on the first page.
    return menu.Index >= 0 && menu.Index / VisibleCountPerPage() == _visiblePage;
}

// The remainder is the place within the page, which _visibleOrder turns into a slot. With the
// default order index 7 gives 7 % 6 = 1, and so slot 5. The index must not be negative.
int InteractionMenuListWidget::SlotOf(int index) const {
    return _visibleOrder[static_cast<std::size_t>(index % VisibleCountPerPage())];
}

// The slots share the circle evenly. With six of them and a start of 30 degrees, slot 5 is at 30 +
// 60 * 5 = 330 degrees, low on the right.
float InteractionMenuListWidget::RadianOf(int slot) const {
    return glm::radians(_visibleStartDegree +
                        360.0f / static_cast<float>(VisibleCountPerPage()) * static_cast<float>(slot));
}

// What the player sees stays where it is. The rest moves up into places that have become free.
void InteractionMenuListWidget::PackEntries() {
    const auto isOnPage = [this](const InteractionMenuWidget* menu) { return IsOnPage(*menu); };
    // Goes back to the last page that still has an entry. Page 0 is kept even when it is empty.
    while (_visiblePage > 0 && std::none_of(_menus.begin(), _menus.end(), isOnPage))
        --_visiblePage;
    std::vector<InteractionMenuWidget*> others;
    std::remove_copy_if(_menus.begin(), _menus.end(), std::back_inserter(others), isOnPage);
    // Sorted while the old indices still stand, so that the entries keep their order when they
    // move up.
    std::ranges::stable_sort(others, {}, &InteractionMenuWidget::Index);
    // All of them give up their index before the first one looks for a new place; otherwise the
    // places they are about to leave would still count as taken.
    for (InteractionMenuWidget* menu : others)
        menu->Index = -1;
    for (InteractionMenuWidget* menu : others) {
        menu->Index = FindEmptyIndex();
        menu->NeedInitAnimation = true;
    }
}

void InteractionMenuListWidget::RepositionMenuItems() {
    constexpr float ArrowDistance = 1.7f;  // of the radius
    constexpr float ArrowHeight = -50;
    const int screenWidth = UIManager::SafeWidth() - WidthOfToDos();
    int appeared = 0;
    for (InteractionMenuWidget* menu : _menus) {
        menu->Object().SetActive(IsOnPage(*menu));
        if (!IsOnPage(*menu))
            continue;
        // PlaceAt must come before FlyIn, which takes its start and its goal from the place worked
        // out here.
        menu->PlaceAt(RadianOf(SlotOf(menu->Index)), _radius, screenWidth);
        // The flag is used up, so an entry flies in once for each time it is set. Only those that
        // fly are counted for the delay: the first waits 0.1 seconds, the second 0.15.
        if (std::exchange(menu->NeedInitAnimation, false))
            menu->FlyIn(FirstDelay + NextDelay * static_cast<float>(appeared++));
    }
    _prevArrow->Object().SetActive(_visiblePage > 0);
    // Seven entries on six slots: on page 0, 1 * 6 < 7 shows the arrow; on page 1, 2 * 6 < 7 fails
    // and it goes.
    _nextArrow->Object().SetActive((_visiblePage + 1) * VisibleCountPerPage() < _menus.Count());
    _prevArrow->Place().SetLocalPosition({-ArrowDistance * _radius, ArrowHeight, 0});
    _nextArrow->Place().SetLocalPosition({ArrowDistance * _radius, ArrowHeight, 0});
}

// The new page isn't checked against the number of entries, so the caller must only ask for a step
// that leads to a page. Entries on the other pages are marked too and keep the flag until their
// page is shown.
void InteractionMenuListWidget::TurnPage(int pages) {
    _visiblePage += pages;
    for (InteractionMenuWidget* menu : _menus)
        menu->NeedInitAnimation = true;
    ClearSubMenus();
    RepositionMenuItems();
    RepositionLines(true);
}

// --- Lines

void InteractionMenuListWidget::RepositionLines(bool instant) {
    // The count is over all pages: a second page with a single entry still gets the whole ring,
    // not the one line from the middle.
    _linkLines.BeginLoad();
    if (_menus.Count() > 1)
        RepositionMenuMultipleLines();
    else if (_menus.Count() == 1)
        RepositionMenuOneLine(*_menus[0]);
    _linkLines.EndLoad();
    if (instant || _menus.Count() == 0)
        return;
    // The lines fade in after the entries have started: with three entries, 0.1 + 0.05 * 3 = 0.25
    // seconds later.
    _linkLineContainer->Get<engine::ui::Widget>()->SetAlpha(0);
    TweenAlpha::Begin(*_linkLineContainer, UnfoldTime, 1).Delay =
        FirstDelay + NextDelay * static_cast<float>(_menus.Count());
}

// How much room the entry on that slot needs; none where there is none.
float InteractionMenuListWidget::LineGap(int slot) const {
    constexpr float LessForSmallOnes = 0.2f;
    // A full-sized entry gets 37 units. One at scale 0.8 gets 37 * (1 - 0.2 * 0.2) = 35.52, a
    // little less but not in proportion to its size.
    for (const InteractionMenuWidget* menu : _menus)
        if (IsOnPage(*menu) && SlotOf(menu->Index) == slot)
            return EntryRoom * (1 - LessForSmallOnes * (1 - menu->Scale()));
    return 0;
}

// All around, from each slot to the next one.
void InteractionMenuListWidget::RepositionMenuMultipleLines() {
    constexpr engine::Color Shade{0, 0, 0, 0.45f};
    constexpr int Thickness = 4;
    const float radius = _radius - LinesInside;
    for (int slot = 0; slot < VisibleCountPerPage(); ++slot) {
        const int next = (slot + 1) % VisibleCountPerPage();
        // With six slots and a radius of 150 the corners lie 120 from the middle and 120 from each
        // other. Between two full-sized entries 120 - 37 - 37 = 46 units of line are left; at an
        // empty slot the line runs on to the corner and meets the next one.
        const Vec2 from = Direction(RadianOf(slot)) * radius, to = Direction(RadianOf(next)) * radius;
        const Vec2 way = glm::normalize(to - from);
        Draw(*_linkLines.GetNext(), from + way * LineGap(slot), to - way * LineGap(next), Thickness, Shade);
    }
}

// From the middle to the only entry.
void InteractionMenuListWidget::RepositionMenuOneLine(const InteractionMenuWidget& menu) {
    constexpr engine::Color Light{1, 1, 1, 0.45f};
    constexpr float FromMiddle = 30;
    constexpr int Thickness = 2;
    // Needs the angle that PlaceAt stored, so the entry must have been placed before. For a
    // full-sized one with a radius of 150 the line runs from 30 to 150 - 30 - 37 = 83.
    const Vec2 way = Direction(menu.Radian());
    const float end = _radius - LinesInside - EntryRoom * menu.Scale();
    Draw(*_linkLines.GetNext(), way * FromMiddle, way * end, Thickness, Light);
}

// --- What an entry unfolds

void InteractionMenuListWidget::ShowSubmenus(Interaction parent, std::string_view parentId,
                                             const std::vector<Interaction>& verbs) {
    constexpr float Distance = 110;
    const engine::SceneObject* object = FindMenu(parent, parentId);
    auto* menu = object ? object->Get<InteractionMenuWidget>() : nullptr;
    // Has to be found out before ClearSubMenus, which forgets the parent. A second request for the
    // same entry then ends after the folding.
    const bool isOpen = menu && menu == _subMenuParent.Get();
    ClearSubMenus();
    if (!menu || isOpen || verbs.empty())
        return;
    _subMenuParent = menu;
    _subMenuList = verbs;
    menu->SetSelected(true);
    _pageButtonContainer->Get<engine::ui::Widget>()->SetAlpha(0);
    // The first choice stands 30 degrees to one side of the entry's own direction and each further
    // one 60 degrees back, so two choices lie evenly at +30 and -30. The distance is measured from
    // the entry, not from the middle of the ring.
    float radian = menu->Radian() + glm::radians(30.0f);
    for (const Interaction verb : verbs) {
        InteractionSubMenuWidget& choice = *_subMenus.Add();
        choice.Set(IconMap::Get(verb), InteractionMenuData::NameOf(verb), menu->IsLeft());
        choice.Place().SetLocalPosition(menu->Place().LocalPosition() + Vec3(Direction(radian) * Distance, 0));
        choice.Widget()->SetAlpha(0);
        TweenAlpha::Begin(choice.Object(), UnfoldTime, 1);
        radian -= glm::radians(60.0f);
    }
}

void InteractionMenuListWidget::ClearSubMenus() {
    if (_subMenuParent)
        _subMenuParent->SetSelected(false);
    // The parent is deselected first, as its reference is dropped here. The page arrows, hidden
    // while choices are open, come back below; ShowSubmenus therefore hides them only after
    // calling this.
    _subMenuParent = nullptr;
    _subMenuList.clear();
    _subMenus.Clear();
    _pageButtonContainer->Get<engine::ui::Widget>()->SetAlpha(1);
}

void InteractionMenuListWidget::OnClickSubmenu(Interaction verb) {
    if (!_subMenuParent)
        return;
    // A choice is reported through the same signal as an ordinary entry. Its data is made anew
    // from the verb, and only the id is taken over from the parent, so that it concerns the same
    // thing.
    InteractionMenuData entry(verb);
    entry.Id = _subMenuParent->Data().Id;
    OnClickInteractionMenu(entry);
}
