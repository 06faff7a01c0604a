#pragma once

#include "engine/math/Rect.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Sprite;
struct Touch;
}
class UIPanelClone;

// Lets players use a screen that is made for landscape while they hold the phone upright. Above, a part of the screen
// is seen in full size; below, this group shows all of it in small, with a marker around that part. Touches on the
// small one move the part and go on to the screen itself.
class CloneGroup : public UIBase {
public:
    int BetweenMargin() const;  // the height of the handle between the two

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(CloneGroup)

protected:
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void OpenUIClosedOpenedChanged();
    void Set(UIBase& ui);
    void MoveOriginBack();
    void RefreshViewRect(float offset);
    void UpdateClonePosition();
    void FollowTouch(engine::ui::Touch& touch);

    engine::Ref<UIPanelClone> _cloneViewer;
    engine::Ref<engine::ui::Sprite> _viewRect;
    engine::Ref<engine::ui::Widget> _originArea;
    engine::Ref<engine::ui::Widget> _touchBox;  // its left edge is its origin
    engine::Ref<engine::ui::Widget> _dragBox;

    engine::Vec3 _cloneViewerPos{0};
    float _cloneViewerRatio = 1;
    engine::Ref<UIBase> _origin;
    float _currentRatio = 0;         // where the part begins that is seen in full size
    engine::Rect _originScreenRect;  // both as fractions of the display
    engine::Rect _cloneScreenRect;
    int _touchedFrame = 0;
    engine::ui::Touch* _touch = nullptr;  // the one that is followed
};
