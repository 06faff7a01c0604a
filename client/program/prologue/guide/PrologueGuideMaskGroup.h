#pragma once

#include <functional>
#include <vector>

#include "ui/UIBase.h"

namespace engine::ui {
class Sprite;
}

// Darkens the screen but for a lit place around one point, where a hand or a stick shows what to do.
class PrologueGuideMaskGroup : public UIBase {
public:
    void SetTouchPos(const engine::Vec3& position);    // from the upper left corner
    void Follow(std::function<engine::Vec3()> point);  // one that moves: buttons slide in, too
    void EnableTouchHand(bool show);
    void EnableVirtualStick(bool show);
    void HelperOnly(bool helperOnly);  // without the darkness

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PrologueGuideMaskGroup)

private:
    void UpdateBgPos(engine::Vec2 point);

    std::vector<engine::Ref<engine::ui::Sprite>> _circleSprites;
    engine::Ref<engine::ui::Sprite> _bgSpritesLT, _bgSpritesRT, _bgSpritesRB, _bgSpritesLB;
    engine::Ref<engine::SceneObject> _touchHand, _virtualStickDemo;
    std::function<engine::Vec3()> _followed;
    float _circleSize = 80;  // half the side of the lit square
};
