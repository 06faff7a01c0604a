#pragma once

#include "engine/objects/Component.h"

// Something that is seen only while nobody has a reason to hide it.
class VisibleObject : public engine::Component {
public:
    enum Mask : int { Default = 1, Enabled = 2, Render = 4, Inside = 8, InWater = 16 };  // the reasons

    void SetVisible(bool visible, int mask) {
        const bool was = IsVisible();
        _visibleMask = visible ? _visibleMask & ~mask : _visibleMask | mask;
        if (IsVisible() != was)
            OnVisibleChanged(!was);
    }
    bool IsVisible() const { return _visibleMask == 0; }

protected:
    virtual void OnVisibleChanged(bool /*visible*/) {}

private:
    int _visibleMask = 0;
};
