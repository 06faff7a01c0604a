#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/SceneObject.h"
#include "settings/SettingItem.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class DragScrollView;
class Widget;
}
class GridWidget;

// The page of the settings: a row for each setting of the chosen tab. What the player changes is applied and kept at
// once, only a new language waits until he leaves.
class ConfigMainWidget : public engine::Component {
public:
    void SetConfigLayout(std::string_view category);
    void SetPushPolicyLoaded(bool success);
    void Reposition();
    void CheckLocaleIsChanged();
    SettingItem* FindItem(std::string_view key) const;

    void OnCreate() override;

    REFLECTED_COMPONENT(ConfigMainWidget)

private:
    using Setting = System::Config::Setting;

    void SetCategoryWidgets();
    void ClearAllObjects();
    SettingItem* MakeItem(const std::shared_ptr<Setting>& setting);
    void OnChanged(SettingItem& item, const SettingItem::SettingValue& value);
    void RefreshNightSwitch();

    engine::Ref<engine::ui::Widget> _widget;  // the area that is seen
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    std::vector<engine::Ref<SettingItem>> _itemBases;  // one of each kind
    engine::Ref<engine::SceneObject> _pushLoadFailedLabel;

    std::map<SettingItem::SettingType, ListObjectPool<SettingItem>> _pools;
    std::vector<engine::Ref<SettingItem>> _settingItems;  // from top to bottom
    std::string _currentCategory;
    std::string _wantedLocale;  // empty until the player chooses one
};
