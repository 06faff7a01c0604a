#pragma once

#include <string>

#include "engine/objects/SceneObject.h"

// A component of a shared layout that places the copy itself.
class INestedPrefab {
public:
    virtual ~INestedPrefab() = default;
    virtual void OnLink(engine::SceneObject& owner) = 0;
};

// Places a copy of a shared layout below its object, as large as that, and drawn above it.
class NestedTemplateLinkerBase : public engine::Component {
public:
    void OnCreate() override { Link(); }
    void Unlink();  // the copy goes; the next one who asks gets a new one

    REFLECTED_COMPONENT(NestedTemplateLinkerBase)

protected:
    engine::SceneObject* Link();  // makes it on first use; null without a layout
    virtual void OnLinked() {}

private:
    std::string _template;      // "common/TitleBar"
    int _panelDepthOffset = 0;  // of the copy's panels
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
