#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/ui/EdgeAnchor.h"

// Base of what makes a screen look otherwise when it stands.
class PortraitMode : public engine::Component {
public:
    void OnCreate() override;

protected:
    virtual void Apply(bool isPortrait) = 0;  // only when it changes; the first time it may be landscape, too

private:
    std::optional<bool> _isPortrait;
};

// For scenes that others make: shows some objects only while the screen lies, others only while it stands.
class PortraitModeActiveController : public PortraitMode {
public:
    REFLECTED_COMPONENT(PortraitModeActiveController)

protected:
    void Apply(bool isPortrait) override;

private:
    std::vector<engine::Ref<engine::SceneObject>> _onlyLandscape;
    std::vector<engine::Ref<engine::SceneObject>> _onlyPortrait;
};

// For scenes that others make: ties its object to another side of the screen in portrait.
class PortraitModeAnchor : public PortraitMode {
public:
    REFLECTED_COMPONENT(PortraitModeAnchor)

protected:
    void Apply(bool isPortrait) override;

private:
    // The settings of the EdgeAnchor beside it for the orientation that does not hold.
    engine::Ref<engine::Camera> _uiCamera;
    engine::Ref<engine::SceneObject> _container;
    engine::ui::Pivot _side = engine::ui::Pivot::Center;
    bool _runOnlyOnce = true;
    engine::Vec2 _relativeOffset{0};
    engine::Vec2 _pixelOffset{0};
    bool _isExchanged = false;
};

// Moves its object in portrait.
class PortraitModePositionChanger : public PortraitMode {
public:
    REFLECTED_COMPONENT(PortraitModePositionChanger)

protected:
    void Apply(bool isPortrait) override;

private:
    engine::Vec2 _offset{0};
    bool _isMoved = false;
};
