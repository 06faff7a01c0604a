/*
 * Runs the side menu of the prologue, with one entry to skip it and one for the settings. The menu
 * button goes through MenuClick to Open or Close, and the overrides TryOpen and TryClose do the
 * work through SetShow. While the menu is out, the other base parts of the screen are hidden under
 * one key. The background of the menu button shows only while neither this menu nor another UI is
 * open.
 */
#include "prologue/guide/PrologueLeftMenuListGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweener.h"
#include "engine/ui/Widget.h"
#include "prologue/PrologueManager.h"
#include "settings/ConfigGroup.h"
#include "text/T.h"
#include "title/TitleLoadingGroup.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(PrologueLeftMenuListGroup, UIBase,
                  FIELDS(_tweener, _menuBtn, _hambergerBG, _backGround, _skipButton, _configButton, _downloads),
                  CALLS())

void PrologueLeftMenuListGroup::OnFirstFrame() {
    UIBase::UIClosed.Add(*this, [this] { _hambergerBG->SetActive(!UIBase::HasOpendUI() && !_isShow); });
    // Closing can switch the button background on again, so it is switched off afterwards.
    UIBase::UIOpened.Add(*this, [this] {
        Close();
        _hambergerBG->SetActive(false);
    });
    AddMenuList(*_skipButton, T::_("프롤로그 건너뛰기"), &PrologueLeftMenuListGroup::OnSkip);
    AddMenuList(*_configButton, T::_("설정"), &PrologueLeftMenuListGroup::OnConfig);
    // Both entries must be added before this, as they raise _labelMaxWidth. Labels of 180 and 240
    // give 290 with the margin; a background that is already wider keeps its width.
    _backGround->SetWidth(std::max(_backGround->Width(), _labelMaxWidth));
    engine::ui::EventListener::Get(*_menuBtn).Clicked.Add(*this, [this](engine::SceneObject*) { MenuClick(); });
    _tweener->Object().SetActive(false);
}

void PrologueLeftMenuListGroup::AddMenuList(SelectableButton& menu, std::string_view text,
                                            void (PrologueLeftMenuListGroup::*handler)()) {
    constexpr int Margin = 50;
    menu.SetText(text);
    menu.Clicked.Add(*this, handler);
    // The text must be set first, because the preferred size depends on it.
    _labelMaxWidth = std::max(_labelMaxWidth, menu.GetPreferredSize().x + Margin);
}

void PrologueLeftMenuListGroup::SetShow(bool show) {
    // Without a real change nothing runs, so closing a closed menu neither touches the panel nor
    // lifts the hiding a second time.
    if (std::exchange(_isShow, show) == show)
        return;
    _tweener->Object().SetActive(show);
    if (show) {
        // Rewinds first, so the panel slides in from the start each time. Closing has no slide;
        // the panel just goes off.
        _tweener->ResetToBeginning();
        _tweener->PlayForward();
    }
    // Picks each controller with the Base bit except the menu's own, which would otherwise hide
    // itself.
    const auto isHud = [this](const ::VisibleController& part) {
        return &part != VisibleController() && (static_cast<int>(part.Flag()) & static_cast<int>(VisibleType::Base));
    };
    ::VisibleController::Hide(isHud, show, "LeftMenu", 0);
}

void PrologueLeftMenuListGroup::MenuClick() {
    // An open UI comes first: one tap closes it, and only the next one opens the menu.
    if (UIBase::HasOpendUI())
        UIBase::CloseAllUI();
    else if (IsOpened())
        Close();
    else
        Open();
}

bool PrologueLeftMenuListGroup::TryOpen() {
    if (_isShow)
        return false;
    SetShow(true);
    _hambergerBG->SetActive(false);
    return true;
}

bool PrologueLeftMenuListGroup::TryClose() {
    // Always agrees to close, even when the menu is not out; SetShow sorts that case out.
    SetShow(false);
    _hambergerBG->SetActive(!UIBase::HasOpendUI());
    return true;
}

void PrologueLeftMenuListGroup::OnSkip() {
    Close();
    UIManager::MessageBox()->Show(T::_("프롤로그를 정말로 건너뛰시겠습니까?"), [](bool isOk) {
        // Tested when the answer comes, since the prologue may have moved on while the box was
        // open. The comparison relies on the order of the State values.
        if (isOk && PrologueManager::Instance()->CurrentState() < PrologueManager::State::PlayMovie)
            PrologueManager::Instance()->SkipPrologue();
    });
}

void PrologueLeftMenuListGroup::OnConfig() {
    Close();
    UIManager::Open<ConfigGroup>();
}
