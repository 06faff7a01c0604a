#pragma once

#include <functional>
#include <optional>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Panel;
class TweenAlpha;
class Widget;
}

// The ring that turns while the player waits for a server. There is one for all (see PopupGroup): it stands on a
// widget, on what the player does something with, or on a place in the world, and goes when that goes.
//
// Whoever takes it away looks first whether it is still his: DetachFromWidget, or AttachMode and Hide.
class LoadingRingWidget : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    using FindTarget = std::function<std::optional<Vec3>()>;  // its place in the scene; none when it has gone

    enum class Mode { Hide, UIWidget, InteractionTarget, ClientPosition };

    void Init();
    Mode AttachMode() const { return _mode; }

    // Offsets are units of the interface.
    void AttachToWidget(engine::SceneObject& parentWidget, const Vec3& offset = Vec3(0));
    void AttachToWidget(engine::SceneObject& targetWidget, engine::SceneObject& parentWidget,
                        const Vec3& offset = Vec3(0));  // over the one, as long as the other is there
    void AttachToInteractionTarget(FindTarget where, const Vec3& offset = Vec3(0));
    void AttachToClientPosition(const Vec3& position, const Vec3& offset = Vec3(0));
    void DetachFromWidget(const engine::SceneObject& parentWidget);
    void Hide();
    void ShowInstantly();  // without fading in

    void OnLateFrame() override;

    REFLECTED_COMPONENT(LoadingRingWidget)

private:
    static int GetPanelDepth(const engine::SceneObject& widget);
    void Show(Mode mode, int layer, int depth, const Vec3& offset);
    std::optional<Vec3> FindPlace() const;  // in the panel; none when the ring has lost its hold

    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<engine::ui::TweenAlpha> _tweenAlpha;
    engine::Ref<engine::ui::Panel> _panel;
    Mode _mode = Mode::Hide;
    engine::Ref<engine::SceneObject> _parentWidget;
    FindTarget _findTarget;
    Vec3 _position{0};  // in the scene
    Vec3 _offset{0};
};
