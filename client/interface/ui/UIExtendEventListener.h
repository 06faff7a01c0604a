#pragma once

#include "engine/ui/TouchHandler.h"

namespace engine {
class MaterialValues;
}

// Tells listeners elsewhere also when its object comes and goes, and when it is drawn.
class UIExtendEventListener : public engine::ui::EventListener {
public:
    static UIExtendEventListener& Get(engine::SceneObject& object) { return object.GetOrAdd<UIExtendEventListener>(); }

    engine::Signal<engine::SceneObject*> onCreated, onStarted, onActivated, onDeactivated, onRemoved, onBeforeRender;

    void OnCreate() override { onCreated(&Object()); }
    void OnFirstFrame() override { onStarted(&Object()); }
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { onRemoved(&Object()); }
};
