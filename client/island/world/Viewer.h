#pragma once

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}

// The one that the island is shown to: chunks load around him, clouds and water follow him, the camera looks at him.
class Viewer {
public:
    static const Viewer* Current() { return _current; }  // null until there is one

    virtual engine::Vec3 CurrentPosition() const = 0;
    virtual engine::Vec3 CameraOrigin() const = 0;  // what the camera looks at when it follows him
    virtual bool IsIndoor() const = 0;
    virtual engine::SceneObject& Figure() const = 0;
    virtual engine::Vec3 GroundNeededAhead() const {
        return engine::Vec3(0);
    }  // from where he is; chunks load around that

protected:
    virtual ~Viewer() {
        if (_current == this)
            _current = nullptr;
    }
    void BecomeCurrent() { _current = this; }

private:
    static inline const Viewer* _current = nullptr;
};
