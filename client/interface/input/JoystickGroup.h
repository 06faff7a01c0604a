#pragma once

#include <vector>

#include "engine/math/Rect.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Widget;
}

// The stick on the screen. It appears where the finger drags, follows one that goes far, and fades away afterwards.
// While the other hand draws, it stays in a place of its own.
class JoystickGroup : public UIBase {
public:
    // The finger that holds it, in pixels.
    void Press(engine::Vec2 screenPos);
    void Drag(engine::Vec2 screenPos);
    void Release();

    engine::Vec2 Position() const { return _position; }  // of the knob, from the middle
    bool Pressed() const { return _pressed; }
    bool IsVisible() const { return _isVisible; }  // it has been moved far enough to steer

    engine::Rect GetFixedModeContainerRect() const;  // where it stays while the player draws, in pixels

    void MakeRoom(bool isFighting);  // for the buttons of a fight

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(JoystickGroup)

private:
    engine::Vec3 ToInterface(engine::Vec2 screenPos) const;
    void MoveTo(const engine::Vec3& place);
    void FollowFinger(const engine::Vec3& delta, float reach);
    void ResetJoystick(bool fadeOut);
    engine::Routine FadeOut();
    void SetFixedMode(bool drawMode);

    engine::Ref<engine::SceneObject> _target;  // the knob
    float _radius = 40;                        // how far the knob goes, in units of the interface, like all below
    float _followBeginRadius = 80;             // from there on the stick follows the finger, until it is as near as:
    float _followEndRadius = 80;
    float _followSpeed = 0.5f;    // of half a screen's height, per second
    float _visibleMagnitude = 1;  // it appears when the knob is moved so far
    float _deadZone = 2;          // less than this is no move
    float _fadeOutAlpha = 0.2f;
    float _fadeOutDelay = 1;
    std::vector<engine::Ref<engine::ui::Widget>> _widgetsToFade;
    std::vector<engine::Ref<engine::SceneObject>> _widgetsToCenter;  // they go where the finger lands
    engine::Ref<engine::ui::Widget> _fixedModeContainer;

    bool _followBegin = false;
    engine::Vec3 _userInitTouchPos{0};  // the stick's place
    bool _fixedMode = false;
    engine::Vec2 _position{0};
    bool _isVisible = false;
    bool _pressed = false;
};
