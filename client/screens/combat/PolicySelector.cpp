/*
 * Lets the player choose among the policies that CombatSystem offers, by a list that unfolds or by
 * the d-pad. Initialize connects the input and gives the button pool its template, so it has to
 * run before Show, which fills the list and folds it. A tap and the d-pad both go through
 * ChangePolicy, and PolicyChanged brings the choice back to the icon, the name and the highlighted
 * button. The list closes after a choice or a touch outside it.
 */
#include "combat/PolicySelector.h"

#include <algorithm>
#include <cmath>

#include "combat/CombatSystem.h"
#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Actions.h"
#include "input/InputSystem.h"
#include "text/T.h"

using L10N::T;

REFLECT_COMPONENT(PolicyButtonWidget, SelectableWidget, FIELDS(_icon, _name), CALLS())
REFLECT_COMPONENT(PolicySelector, engine::Component,
                  FIELDS(_buttonContainer, _buttonBase, _openButton, _icon, _policyName), CALLS())

namespace {
constexpr const char* UnknownIcon = "icon_question";

std::shared_ptr<const Yaml::ActionPolicy> RowOf(std::string_view id) {
    return Yaml::ActionPolicyList::Get(id);
}
}

// A policy without a row in the game data is still usable: it gets the question icon and its bare
// id as name, without the level.
void PolicyButtonWidget::SetPolicy(const Messages::PolicyInfo& policy) {
    const auto row = RowOf(policy.Id);
    _id = policy.Id;
    _icon->SetSpriteName(row ? row->icon : UnknownIcon);
    _name->SetText(row ? T::Format("{0} [size=18]{1:lv:}", std::string(row->name), policy.Level) : policy.Id);
}

void PolicySelector::Initialize() {
    CombatSystem& combat = CombatSystem::Instance();
    _buttons.SetBase(_buttonBase);
    _buttons.Init([this](PolicyButtonWidget& button) {
        button.Clicked.Add(*this, [this, &button] {
            // A copy, because Id() returns a reference to the button's own string, which SetPolicy
            // overwrites.
            const std::string id = button.Id();
            CombatSystem::Instance().ChangePolicy(id);
            SetCurrentPolicy(id);
            ShowButtons(false);
        });
    });
    _openButton->Clicked.Add(*this, [this] { ShowButtons(true); });
    combat.PolicyChanged.Add(*this, &PolicySelector::SetCurrentPolicy);
    InputSystem::Instance().On(InputCommand::MoveDPad, *this, &PolicySelector::DPadMoved);
}

// A touch elsewhere folds the list.
void PolicySelector::OnEnable() {
    // A touch that hits no object counts as elsewhere too. Touches on this object's children are
    // left to the buttons, or the list would fold before a tap on it could count.
    engine::ui::TouchRouter::Pressed.Add(*this, [this](engine::SceneObject* touched, bool isDown) {
        if (isDown && !(touched && touched->IsBelow(Object())))
            ShowButtons(false);
    });
}

// Undoes OnEnable, so that enabling again does not leave a second handler behind.
void PolicySelector::OnDisable() {
    engine::ui::TouchRouter::Pressed.Remove(*this);
}

void PolicySelector::Show(bool visible) {
    constexpr int Margin = 20;
    Object().SetActive(visible);
    if (!visible)
        return;
    const CombatSystem& combat = CombatSystem::Instance();
    const auto& policies = combat.AvailablePolicies;
    _buttons.Set(static_cast<int>(policies.size()));
    for (int i = 0; i < _buttons.Count(); ++i)
        _buttons[i]->SetPolicy(policies[static_cast<std::size_t>(i)]);
    _buttons.Reposition({0, 1, 0}, Margin);
    // Comes after the buttons have their ids, since the highlight is found by comparing them.
    SetCurrentPolicy(combat.GetCurrentPolicyId());
    ShowButtons(false);
}

void PolicySelector::ShowButtons(bool visible) {
    constexpr float FadeTime = 0.2f;
    _openButton->Object().SetActive(!visible);
    _buttonContainer->SetActive(visible);
    if (!visible)
        return;
    // The fade starts from zero each time; otherwise a list opened again would begin at the alpha
    // it last had.
    _buttonContainer->Get<engine::ui::RectBase>()->SetAlpha(0);
    engine::ui::TweenAlpha::Begin(*_buttonContainer, FadeTime, 1);
}

void PolicySelector::SetCurrentPolicy(const std::string& id) {
    // An empty id leaves the last choice on display.
    if (id.empty())
        return;
    for (PolicyButtonWidget* button : _buttons)
        button->SetSelected(button->Id() == id);
    const auto row = RowOf(id);
    _icon->SetSpriteName(row ? row->icon : UnknownIcon);
    _policyName->SetText(row ? std::string(row->name) : id);
}

void PolicySelector::DPadMoved(const InputCommandMessage& message) {
    constexpr float DeadZone = 0.1f, LockTime = 0.5f;
    CombatSystem& combat = CombatSystem::Instance();
    const auto& policies = combat.AvailablePolicies;
    const float direction = message.MoveDirection.z;
    // The pad must be pushed more than a tenth up or down, in combat mode only. The check for an
    // empty list also protects the modulo below, which would otherwise be by zero.
    if (!combat.CombatMode() || std::abs(direction) <= DeadZone || engine::Time::Now < _policyLockTime ||
        policies.empty())
        return;
    const auto current = std::ranges::find(policies, combat.GetCurrentPolicyId(), &Messages::PolicyInfo::Id);
    // A current policy that is not in the list counts as the first. With three policies, up from 2
    // gives 3, which wraps to 0, and down from 0 gives -1, which must wrap to 2 to be a valid
    // index.
    const int index = current == policies.end() ? 0 : static_cast<int>(current - policies.begin());
    const int next = Utils::Maths::Mod(index + (direction > 0 ? 1 : -1), static_cast<int>(policies.size()));
    combat.ChangePolicy(policies[static_cast<std::size_t>(next)].Id);
    // A pad held down steps at most once in half a second. Unlike a tap, this path leaves the
    // display to PolicyChanged.
    _policyLockTime = engine::Time::Now + LockTime;
}
