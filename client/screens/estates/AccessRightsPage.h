#pragma once

#include <string_view>

#include "engine/objects/Component.h"
#include "estates/AccessRights.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Widget;
}
class BinaryToggleSlider;
class KScrollView;

// A right that can be given or taken.
class AccessRightNode : public SelectableWidget {
public:
    Logic::Estate::AccessRights Right{};
    void SetOwner(Logic::Estate::OwnerType owner);

    REFLECTED_COMPONENT(AccessRightNode)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
};

// What one group of people may do: nothing, as long as the switch is off, or what is picked in the list.
class AccessRightsPage : public engine::Component {
public:
    using AccessRights = Logic::Estate::AccessRights;
    using OwnerType = Logic::Estate::OwnerType;

    void Set(std::string_view name, OwnerType owner, AccessRights rights, bool isWritable);
    AccessRights Rights() const { return _rights; }

    REFLECTED_COMPONENT(AccessRightsPage)

private:
    void Init();
    void RefreshRightsNodes();
    void OnClickRightNode();
    void OnToggleButtonChange(bool isOn);
    void OnToggleButtonRatioChange(float ratio);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<BinaryToggleSlider> _toggleButton;
    engine::Ref<KScrollView> _scrollView;
    engine::Ref<engine::ui::Widget> _emptyWidget;

    OwnerType _owner = OwnerType::Invalid;
    AccessRights _rights = AccessRights::None;
    bool _isWritable = true;
    bool _isInit = false;
};
