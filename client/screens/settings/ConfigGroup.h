/*
 * Ties a list of tabs to one page widget through the index of the current tab.
 */
#pragma once

#include <string>

#include "core/KUtility.h"
#include "ui/UIBase.h"

namespace UI::Control {
class IconTabList;
}
class ConfigMainWidget;

// The settings.
class ConfigGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Config"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ConfigGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;

private:
    void InitConfigTabs();
    void SelectTab(int index);
    void Reposition();
    const std::string& CurrentCategory() const;
    void CheckLocale();

    engine::Ref<UI::Control::IconTabList> _tabWidget;
    engine::Ref<ConfigMainWidget> _mainWidget;
    // Starts at -1, an index that no tab can have.
    int _currentIndex = -1;
    // The lambda keeps a bare this, so it must not outlive the screen.
    DelayedFunction _onCheckChangedValue{[this] { CheckLocale(); }};  // one frame after it has closed
};
