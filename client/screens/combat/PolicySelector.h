#pragma once

#include <string>
#include <vector>

#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace Messages {
struct PolicyInfo;
}
namespace engine::ui {
class Label;
class Sprite;
}
struct InputCommandMessage;

// One way to fight.
class PolicyButtonWidget : public SelectableWidget {
public:
    void SetPolicy(const Messages::PolicyInfo& policy);
    const std::string& Id() const { return _id; }

    REFLECTED_COMPONENT(PolicyButtonWidget)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _name;
    std::string _id;
};

// How the player fights: bravely, carefully, on the run. A tap unfolds the ways that the server offers in this battle;
// up and down on the d-pad step through them.
class PolicySelector : public engine::Component {
public:
    void Initialize();  // once
    void Show(bool visible);

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PolicySelector)

private:
    void ShowButtons(bool visible);
    void SetCurrentPolicy(const std::string& id);
    void DPadMoved(const InputCommandMessage& message);

    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<PolicyButtonWidget> _buttonBase;
    engine::Ref<Selectable> _openButton;
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _policyName;

    ListObjectPool<PolicyButtonWidget> _buttons;
    float _policyLockTime = 0;
};
