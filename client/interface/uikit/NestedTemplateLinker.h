#pragma once

#include <string>

#include "engine/objects/SceneObject.h"

// Places a copy of a shared layout below its object, as large as that, and drawn above it.
class NestedTemplateLinkerBase : public engine::Component {
public:
    void OnCreate() override { Link(); }

    REFLECTED_COMPONENT(NestedTemplateLinkerBase)

protected:
    engine::SceneObject* Link();  // makes it on first use; null without a layout

private:
    std::string _template;  // "common/TitleBar"
    engine::Ref<engine::SceneObject> _linked;
};

template <class T>
class NestedTemplateLinker : public NestedTemplateLinkerBase {
public:
    T* Linked() {
        const engine::SceneObject* linked = Link();
        return linked ? linked->Get<T>() : nullptr;
    }
};
