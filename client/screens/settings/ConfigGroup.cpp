/*
 * Shows the settings as tabs, one for each entry of ConfigSystem::Settings, with the page of the
 * selected category beside them. Opening rebuilds the tabs; opening, a change of tab, a newly
 * linked account and a resize then go through Reposition, which brings tab, page and screen
 * orientation in line with the current index.
 */
#include "settings/ConfigGroup.h"

#include "accountkit/ZimAPI.h"
#include "accountkit/ZimSNSConnector.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "settings/ConfigMainWidget.h"
#include "settings/ConfigSystem.h"
#include "settings/PushNotificationSystem.h"
#include "text/LocalizeSystem.h"
#include "uikit/IconTabList.h"
#include "uikit/OrientationController.h"

using engine::Concat;

REFLECT_COMPONENT(ConfigGroup, UIBase, FIELDS((_tabWidget, Required), _mainWidget), CALLS())

void ConfigGroup::OnFirstFrame() {
    _tabWidget->Clicked.Add(*this, &ConfigGroup::SelectTab);
    PushNotificationSystem::Instance().PolicyLoaded.Add(*this, [this](bool success) {
        // A result that arrives while the window is closed is ignored, as no page is on display.
        if (IsOpened())
            _mainWidget->SetPushPolicyLoaded(success);
    });
    ZimAPI::SnsConnector().Linked.Add(*this, [this] {
        if (IsOpened())
            Reposition();
    });
    OnOpenSucceed.Add(*this, [this] {
        InitConfigTabs();
        Reposition();
    });
    OnCloseSucceed.Add(*this, [this] {
        // Lifts the restriction that the account tab may have set, so that it does not outlast the
        // settings window.
        OrientationController::SetAvoidPortrait(false);
        _onCheckChangedValue.Call(*this);
    });
}

bool ConfigGroup::TryOpen() {
    CloseAllUI();
    return UIBase::TryOpen();
}

void ConfigGroup::InitConfigTabs() {
    _tabWidget->BeginLoad();
    // Tabs are added in the order of the settings, because CurrentCategory uses the tab's index to
    // find its entry there: tab 2 is the third category.
    for (const auto& [category, tab] : ConfigSystem::Settings)
        _tabWidget->Add(Concat("config_", category), LocalizeSystem::Get(Concat("#config_", category)));
    _tabWidget->EndLoad();
}

const std::string& ConfigGroup::CurrentCategory() const {
    // Needs a filled list and an index inside it. Reposition makes sure of the first and raises a
    // negative index before calling this.
    return (ConfigSystem::Settings.begin() + _currentIndex)->first;
}

void ConfigGroup::SelectTab(int index) {
    // Clicking the tab that is already selected does not rebuild its page.
    if (index == _currentIndex)
        return;
    _currentIndex = index;
    Reposition();
}

void ConfigGroup::Reposition() {
    if (ConfigSystem::Settings.empty())
        return;
    // A negative index stands for no choice yet, so -1 becomes 0 and the first tab is shown.
    // Otherwise the last chosen tab is kept.
    _currentIndex = std::max(_currentIndex, 0);
    _tabWidget->Select(_currentIndex);
    _mainWidget->SetConfigLayout(CurrentCategory());
    // The publisher's pages for accounts are made for screens that lie.
    OrientationController::SetAvoidPortrait(CurrentCategory() == "account");
}

void ConfigGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Reposition();
}

void ConfigGroup::CheckLocale() {
    _mainWidget->CheckLocaleIsChanged();
}
