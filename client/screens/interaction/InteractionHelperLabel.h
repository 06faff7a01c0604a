#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
}

// The name of one thing or somebody, floating over them.
class InteractionHelperLabel : public SelectableWidget {
public:
    struct Sign {
        std::string Icon;  // empty for none
        engine::Color Tint;
    };

    float TweenAlphaDelta = 0;  // how fast it appears, per second: what is near comes first
    bool IsShow = true;         // its target is still around
    bool HasRoom = true;        // on the screen

    void Set(engine::SceneObject& object);
    void UpdateContents();
    engine::SceneObject* Target() const { return _target; }
    engine::Vec2 WishedPlace() const;  // over it

    REFLECTED_COMPONENT(InteractionHelperLabel)

private:
    void ShowName(std::string_view name, const Sign& sign);

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::SceneObject> _permissionIconObject;  // the player may use the building
    engine::Ref<engine::SceneObject> _target;
};
