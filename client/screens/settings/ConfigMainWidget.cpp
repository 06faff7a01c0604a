/*
 * Builds the rows of one settings category from ConfigSystem::Settings, places them and passes
 * their changes back to ConfigSystem. SetConfigLayout starts a page; the push category waits for
 * its policy, and SetPushPolicyLoaded fills it then. Rows come from pools, one for each setting
 * type, while _settingItems keeps those in use in their order on the page. Rows must be cleared
 * before a page is built again, because MakeItem refuses a key that already has one.
 */
#include "settings/ConfigMainWidget.h"

#include <algorithm>

#include "core/ListExtensions.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"
#include "settings/ConfigActions.h"
#include "settings/ConfigSystem.h"
#include "settings/GridWidget.h"
#include "settings/PushNotificationSystem.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using System::Config::SettingType;

REFLECT_COMPONENT(ConfigMainWidget, engine::Component, FIELDS(_widget, _scrollView, _itemBases, _pushLoadFailedLabel),
                  CALLS())

namespace {
constexpr int TopMargin = 10;
constexpr int SideMargin = 20;
constexpr int ButtonGap = 10;
constexpr int GridGap = 20;  // above a grid, unless its heading lies there

bool IsWanted(const System::Config::Setting& setting) {
    if (setting.HideOnPrologue && Session::IsPrologueMode())
        return false;
    // An empty list of locales means every language. Otherwise the current one must be in it,
    // whatever its letter case.
    return setting.Locales.empty() ||
           Utils::Extensions::IndexOfIgnoreCase(setting.Locales, LocalizeSystem::Locale) >= 0;
}
}

void ConfigMainWidget::OnCreate() {
    for (const auto& base : _itemBases) {
        // The pool is keyed by the type that the pattern itself carries. A setting whose type has
        // no pattern gets no row, since MakeItem finds no pool for it.
        ListObjectPool<SettingItem>& pool = _pools[base->Type()];
        pool.SetBase(base);
        pool.Init([this](SettingItem& item) {
            item.Changed.Add(*this, [this](SettingItem& changed, const auto& value) { OnChanged(changed, value); });
            item.Pressed.Add(*this, [](SettingItem& pressed) { ConfigActions::ButtonClick(pressed.Key()); });
        });
    }
}

void ConfigMainWidget::SetConfigLayout(std::string_view category) {
    _currentCategory = category;
    if (_pushLoadFailedLabel)
        _pushLoadFailedLabel->SetActive(false);
    // The ring may still be attached from a push load that has not been answered, so it comes off
    // before anything else is decided.
    auto* popups = UIManager::Popup();
    if (popups && popups->LoadingRing())
        popups->LoadingRing()->DetachFromWidget(Object());
    // An unknown category stops here, and the rows built earlier stay in place.
    if (!ConfigSystem::Settings.Contains(category))
        return;
    ClearAllObjects();
    auto& pushes = PushNotificationSystem::Instance();
    if (category == PushNotificationSystem::SettingKey && !pushes.IsPushPolicyLoaded()) {
        // The ring goes on before the load starts, so SetPushPolicyLoaded can take it off even if
        // the answer comes during the call.
        if (popups && popups->LoadingRing())
            popups->LoadingRing()->AttachToWidget(Object());
        pushes.LoadPushPolicy();
    } else {
        SetCategoryWidgets();
    }
}

void ConfigMainWidget::SetPushPolicyLoaded(bool success) {
    // The answer may come after the player has gone to another tab, whose rows must stay as they
    // are.
    if (_currentCategory != PushNotificationSystem::SettingKey)
        return;
    if (auto* popups = UIManager::Popup(); popups && popups->LoadingRing())
        popups->LoadingRing()->DetachFromWidget(Object());
    if (_pushLoadFailedLabel)
        _pushLoadFailedLabel->SetActive(!success);
    if (success) {
        ClearAllObjects();
        SetCategoryWidgets();
    }
}

// Rows in a grid are children of the grid's object. They go back to the scroll view before the
// pools are cleared, or a reused row would still hang below its old grid.
void ConfigMainWidget::ClearAllObjects() {
    for (const auto& item : _settingItems)
        if (auto* grid = item ? item->Object().Get<GridWidget>() : nullptr)
            grid->DetachAllChilds(_scrollView->Object());
    _settingItems.clear();
    for (auto& [type, pool] : _pools)
        pool.Clear();
}

// Gives null when the type has no pool, when the key already has a row, or when the row refuses
// the setting. The caller adds the result to _settingItems, which is what makes the check for
// duplicates work.
SettingItem* ConfigMainWidget::MakeItem(const std::shared_ptr<Setting>& setting) {
    const auto pool = _pools.find(setting->Type);
    if (pool == _pools.end() || FindItem(setting->Key))
        return nullptr;
    SettingItem* item = pool->second.Add();
    if (item && item->Set(setting))
        return item;
    // The refused row is the one just added, so it is taken back as the last of the pool.
    pool->second.Remove(pool->second.Count() - 1);
    return nullptr;
}

void ConfigMainWidget::SetCategoryWidgets() {
    const ConfigSystem::Tab* tab = ConfigSystem::Settings.Find(_currentCategory);
    GridWidget* grid = nullptr;  // which the next rows may belong to
    // A grid takes the rows after it that carry its number. With a grid of number 2 followed by
    // rows of grid number 2, 2 and 0, the first two join and the 0 closes the grid. A setting that
    // gets no row is passed over and closes nothing.
    for (const auto& setting : *tab) {
        SettingItem* item = IsWanted(*setting) ? MakeItem(setting) : nullptr;
        if (!item)
            continue;
        _settingItems.emplace_back(item);
        // MakeItem has already shown the stored value. This replaces it with the pending choice,
        // so that choice is still seen after a visit to another tab.
        if (item->Type() == SettingType::Locale)
            item->ShowValue(_wantedLocale.empty() ? std::string(LocalizeSystem::Locale) : _wantedLocale);
        if (item->Type() == SettingType::Grid) {
            grid = item->Object().Get<GridWidget>();
            grid->Init(setting->Number);
        } else if (grid && setting->GridNumber == grid->GridNumber) {
            grid->AddSettingItem(*item);
        } else {
            grid = nullptr;
        }
    }
    RefreshNightSwitch();
    Reposition();
}

// Two buttons share a line when both have room there.
void ConfigMainWidget::Reposition() {
    if (!_widget || !_scrollView)
        return;
    // Comes first because the clip region and the width are read right after it.
    UIUtility::UpdateAnchors(&_widget->Object());
    const engine::Vec4& view = _scrollView->Panel()->BaseClipRegion();
    const int width = _widget->Width();
    int y = TopMargin;
    // Turns distances from the left and upper edges into local coordinates, reading the clip
    // region as a centre (x, y) and a size (z, w). For a centre of 0, 0 and a size of 800 by 600,
    // x 20 and y 10 become -380 and 290.
    const auto place = [&](const SettingItem& item, int x, int itemWidth) {
        item.Widget()->SetDimensions(itemWidth, SettingItem::NodeHeight);
        item.Place().SetLocalPosition(
            {view.x - view.z / 2 + static_cast<float>(x), view.y + view.w / 2 - static_cast<float>(y), 0});
    };
    const auto itemAt = [this](std::size_t i) { return i < _settingItems.size() ? _settingItems[i].Get() : nullptr; };
    const auto fitsHalf = [width](const SettingItem* item) {
        return item && item->Type() == SettingType::Button && item->Button() &&
               item->Button()->GetPreferredSize().x < width / 2;
    };
    for (std::size_t i = 0; i < _settingItems.size(); ++i) {
        const SettingItem& item = *_settingItems[i];
        if (item.Setting().GridNumber > 0)
            continue;  // its grid places it
        if (auto* grid = item.Object().Get<GridWidget>()) {
            place(item, 0, width);
            grid->Reposition(width);
        } else if (item.Type() == SettingType::TinyButton && item.Button()) {
            place(item, SideMargin, item.Button()->GetPreferredSize().x + ButtonGap);
        } else if (fitsHalf(&item) && fitsHalf(itemAt(i + 1))) {
            // For a width of 1000, half is 480: the first button runs from 20 to 500, the second
            // from 510 to 980, which leaves the same margin on both sides. The ++i below uses up
            // the second button, so the loop does not place it again.
            const int half = width / 2 - SideMargin;
            place(item, SideMargin, half);
            place(*itemAt(++i), SideMargin + half + ButtonGap, half - ButtonGap);
        } else if (item.Type() == SettingType::Button) {
            place(item, SideMargin, width - 2 * SideMargin);
        } else {
            place(item, 0, width);
        }
        const SettingItem* next = itemAt(i + 1);
        if (next && next->Type() == SettingType::Grid && item.Type() != SettingType::Category)
            y += GridGap;
        // Read only now, because a grid gets its real height from its own Reposition above.
        y += item.Widget()->Height();
    }
    UIUtility::UpdateAnchors(&_scrollView->Object());
    _scrollView->ResetPosition();
}

SettingItem* ConfigMainWidget::FindItem(std::string_view key) const {
    for (const auto& item : _settingItems)
        if (item && item->Key() == key)
            return item;
    return nullptr;
}

void ConfigMainWidget::OnChanged(SettingItem& item, const SettingItem::SettingValue& value) {
    if (item.Type() == SettingType::Locale) {  // waits until the settings close
        // std::get needs the string alternative, which is what a toggle sends.
        _wantedLocale = std::get<std::string>(value);
        return item.ShowValue(value);
    }
    // The row shows what ChangeValue returns, which need not be the value asked for.
    item.ShowValue(ConfigSystem::ChangeValue(item.Key(), value, true));
    RefreshNightSwitch();
}

// Who wants no advertisements gets none at night either.
void ConfigMainWidget::RefreshNightSwitch() {
    const SettingItem* advertisements = FindItem(PushNotificationSystem::AdNotificationKey);
    SettingItem* atNight = FindItem(PushNotificationSystem::NightNotificationKey);
    // The whole variant is compared, so a value that is not a bool counts as off.
    if (advertisements && atNight)
        atNight->SetControlEnabled(advertisements->Value() == SettingItem::SettingValue(true));
}

void ConfigMainWidget::CheckLocaleIsChanged() {
    // The exchange empties the wish before ChangeValue runs, so a second call does nothing.
    if (!_wantedLocale.empty())
        ConfigSystem::ChangeValue("locale", std::exchange(_wantedLocale, {}), true);
}
