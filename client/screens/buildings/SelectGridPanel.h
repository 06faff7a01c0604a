#pragma once

#include <memory>
#include <string_view>

#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace Building {
class Blueprint;
}
namespace engine::ui {
class Label;
class Widget;
}
class SelectableWidget;

// The buttons that follow a building while the player looks for its place: build here, turn it, leave it.
class SelectGridPanel : public engine::Component {
public:
    using BlueprintPtr = std::shared_ptr<Building::Blueprint>;

    engine::Signal<const BlueprintPtr&> ConfirmedBlueprint;
    engine::Signal<> Canceled;

    void Show(const BlueprintPtr& blueprint, const Point2& size);
    void Hide();
    void SetComment(std::string_view text);  // none when empty

    void OnCreate() override;
    void OnDisable() override;
    void OnLateFrame() override { PlaceButtons(); }

    REFLECTED_COMPONENT(SelectGridPanel)

private:
    void OnPreviewMoved(const engine::Vec3& position);
    void PlaceButtons();
    void Confirm();

    engine::Ref<engine::ui::Widget> _commentWidget;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<SelectableWidget> _confirmGridSelectionButton;
    engine::Ref<SelectableWidget> _cancelGridSelectionButton;
    engine::Ref<SelectableWidget> _rotatePreviewButton;
    BlueprintPtr _blueprint;
    engine::Vec3 _preview{0};  // the corner of the building
};
