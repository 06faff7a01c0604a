#pragma once

#include <functional>
#include <string>
#include <vector>

#include "uikit/popups/StringSelector.h"

// A title over a list of choices. A tap chooses.
//
//   auto* menu = UIManager::Popup()->Tooltip<MenuTooltip>();
//   menu->Set(T::_("배"), {T::_("타기"), T::_("고치기")}, [](int index) { ... });
//   menu->Show(&button.Object());
class MenuTooltip : public TooltipBase {
public:
    void Set(std::string title, std::vector<std::string> menus, std::function<void(int)> callback);

    REFLECTED_COMPONENT(MenuTooltip)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnHide() override;

private:
    void Choose(const StringSelectItemWidget& item);

    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<StringSelectItemWidget> _item;
    int _minWidth = 200;
    ListObjectPool<StringSelectItemWidget> _menuItems;
    std::string _title;
    std::vector<std::string> _menus;
    std::function<void(int)> _callback;
};
