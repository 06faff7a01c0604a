#pragma once

#include <functional>
#include <vector>

#include "ui/UIBase.h"

namespace engine::ui {
class Panel;
}

// Blurs the whole interface but a few chosen objects, which it lifts above the blur without moving them in the
// hierarchy.
//
//   auto* blur = UIManager::FindScript<BlurMaskingGroup>();
//   blur->ClearObject();
//   blur->AddObject(&slotName);
//   blur->Open([] { ... });
class BlurMaskingGroup : public UIBase {
public:
    // What the player has to touch, and let go, to close it.
    enum class CloseTouchObject {
        All,      // anything
        Masking,  // one of the sharp objects
        None,     // only code closes it
    };

    // For one opening; then they are as before.
    CloseTouchObject CloseMethod = CloseTouchObject::All;
    float CloseLockTimer = 0;                       // seconds during which it cannot be closed
    bool TouchBoxDisable = false;                   // the blurred interface can still be touched
    std::function<bool(bool pressed)> OnPressBlur;  // hears of each touch first; true keeps it from closing the group

    using UIBase::Open;
    void Open(std::function<void()> onFinish);  // called once, when it has closed
    void Close() override;

    void AddObject(engine::SceneObject* obj);  // with all below it; also while the group is open
    void ClearObject();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(BlurMaskingGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    struct WidgetObject {
        engine::Ref<engine::ui::Widget> Widget;
        engine::Ref<engine::ui::Panel> DrawPanel;  // as it was before
    };
    struct BlurMask {
        engine::Ref<engine::SceneObject> Object;
        std::vector<WidgetObject> Widgets;
        engine::Ref<engine::ui::Panel> Panel;
        engine::Ref<engine::ui::Panel> SharpPanel;  // which draws them meanwhile
    };

    bool WaitsForCurtain();
    void ResetOptions();
    void OnPressed(bool isPressed);
    bool IsTouchOverlay() const;

    void AddPanels(engine::SceneObject& root);
    void Lift(BlurMask& mask);
    engine::ui::Panel* MakeClippingPanel(const engine::ui::Panel& original);
    static void Release(const BlurMask& mask);
    static void MovePanel(engine::ui::Panel& panel, bool isLifted);

    engine::Ref<engine::ui::Panel> _overPanel;
    float _closableAt = 0;  // game time
    std::vector<BlurMask> _maskingList;
    std::vector<engine::Ref<engine::ui::Panel>> _maskingPanels;
    std::vector<engine::Ref<engine::ui::Panel>> _childPanels;
    std::function<void()> _onFinish;
    bool _isWaiting = false;  // for the loading curtain to go
};
