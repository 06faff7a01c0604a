/*
 * Shows the rights of one group as a list of toggles under a main switch, and keeps the edited
 * value for its owner to read through Rights. Set loads a group and creates the list on first use.
 * Clicking a row flips one right, while the switch replaces the whole set; both change _rights,
 * from which the rows are redrawn.
 */
#include "estates/AccessRightsPage.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/BinaryToggleSlider.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Estate::Util::GetDescription;
using Logic::Estate::Util::GetName;

REFLECT_COMPONENT(AccessRightNode, SelectableWidget, FIELDS(_titleLabel, _descriptionLabel), CALLS())
REFLECT_COMPONENT(AccessRightsPage, engine::Component, FIELDS(_titleLabel, _toggleButton, _scrollView, _emptyWidget),
                  CALLS())

void AccessRightNode::SetOwner(Logic::Estate::OwnerType owner) {
    // The texts depend on Right as well as on the owner, so Right has to be assigned first, as
    // Init does.
    _titleLabel->SetText(GetName(owner, Right));
    _descriptionLabel->SetText(GetDescription(owner, Right));
}

void AccessRightsPage::Init() {
    // The page is loaded again for each tab shown, but handlers and rows may be added just once.
    if (std::exchange(_isInit, true))
        return;
    _toggleButton->ValueRatioChanged.Add(*this, &AccessRightsPage::OnToggleButtonRatioChange);
    _toggleButton->ValueChanged.Add(*this, &AccessRightsPage::OnToggleButtonChange);
    auto& nodes = _scrollView->Nodes();
    for (const AccessRights right : Logic::Estate::RightsList) {
        auto* node = nodes.Add()->Get<AccessRightNode>();
        node->Right = right;
        node->Clicked.Add(*this, &AccessRightsPage::OnClickRightNode);
    }
}

void AccessRightsPage::Set(std::string_view name, OwnerType owner, AccessRights rights, bool isWritable) {
    Init();
    _owner = owner;
    _rights = rights;
    _isWritable = isWritable;
    RefreshRightsNodes();
    _titleLabel->SetText(T::_("{0} 권한 설정", name));
    // A single right is enough for the switch to stand on.
    const float ratio = rights == AccessRights::None ? 0.0f : 1.0f;
    _toggleButton->Set(ratio, false, false);
    _toggleButton->SetSuppressed(!isWritable);
    // Called directly so that the list and the empty widget match the new group; it reads
    // _isWritable, which must be set by now.
    OnToggleButtonRatioChange(ratio);
    _scrollView->ResetPosition();
}

void AccessRightsPage::RefreshRightsNodes() {
    for (engine::SceneObject* object : _scrollView->Nodes()) {
        auto* node = object->Get<AccessRightNode>();
        node->SetOwner(_owner);
        node->SetSelected(Logic::Estate::Has(_rights, node->Right));
    }
}

void AccessRightsPage::OnClickRightNode() {
    if (!_isWritable)
        return UIManager::SystemMsg(T::_("최고 관리자 등급은 권한을 수정할 수 없습니다."), 3);
    // The handler gets no argument, so the clicked row is taken from Selectable::Current.
    auto* node = dynamic_cast<AccessRightNode*>(Selectable::Current);
    _rights = Logic::Estate::Toggle(_rights, node->Right);
    node->SetSelected(Logic::Estate::Has(_rights, node->Right));
    // Taking away the last right also turns the switch off, as Set does for a group without
    // rights.
    if (_rights == AccessRights::None)
        _toggleButton->Set(0, false, true);
}

void AccessRightsPage::OnToggleButtonChange(bool isOn) {
    // Switching on gives the preset, not the rights picked before it was switched off.
    _rights = isOn ? Logic::Estate::RightsOnPreset : AccessRights::None;
    RefreshRightsNodes();
    _scrollView->ResetPosition();
}

// The list fades in while the switch slides.
void AccessRightsPage::OnToggleButtonRatioChange(float ratio) {
    // At 0.25 the empty widget has alpha 0.75 and the list 0.25, or 0.125 when read-only. Between
    // the ends both are active; at 0 or 1 just one is.
    const float shown = std::clamp(ratio, 0.0f, 1.0f);
    _emptyWidget->Object().SetActive(shown < 1);
    _emptyWidget->SetAlpha(1 - shown);
    _scrollView->Panel()->Object().SetActive(shown > 0);
    _scrollView->Panel()->SetAlpha(shown * (_isWritable ? 1 : 0.5f));
}
