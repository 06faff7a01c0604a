/*
 * Declares a popup for a single mission, which keeps its own copy of what it shows and tells its
 * owner through Closed when it leaves.
 */
#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "messages/progression/Mission.h"

namespace engine::ui {
class Label;
class Widget;
}
class SelectableButton;

namespace UI::Faction {

class MissionGroup;

// All that is known of one mission, with a button that starts or stops it.
class MissionInfoPopup : public engine::Component {
public:
    engine::Signal<> Closed;  // it begins to fade

    // isCancel matters only together with isAcceptable: it makes the button stop the mission
    // instead of starting it. Without isAcceptable there is no button.
    void Show(const Messages::Mission& mission, bool isAcceptable, bool isCancel);
    void Hide();
    // False as soon as Hide begins, though the object is still active while it fades.
    bool Visible() const { return _visible; }
    SelectableButton* ConfirmButton() const;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MissionInfoPopup)

private:
    // Reveals the popup with whatever it holds; the public overload fills it first.
    void Show();
    void SetAlpha(float alpha, bool isLeaving);
    void OnConfirm();
    void OnCancel();
    void UpdateTimer();
    void UpdateLayout();

    engine::Ref<engine::SceneObject> _container;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _missionLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<engine::ui::Label> _rewardLabel;
    // Empty entries are skipped, and the list itself may be empty.
    std::vector<engine::Ref<engine::ui::Widget>> _separators;  // above and below the description
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<engine::ui::Widget> _cancelButton;

    engine::Ref<MissionGroup> _parent;
    Messages::Mission _mission;
    bool _visible = false;
};
}
