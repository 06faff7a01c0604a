#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Panel;
class Sprite;
}

// A sign that floats over something in the world. It fades in.
class TargetFloatingNode : public engine::Component {
public:
    std::string Key;

    void Set(engine::SceneObject& target, std::string_view icon, const engine::Color& borderColor);
    bool IsValid() const { return _target; }  // false when what it stands over has gone
    void UpdateTick();
    void SetDepth(int depth);

    REFLECTED_COMPONENT(TargetFloatingNode)

private:
    engine::Ref<engine::ui::Panel> _panel;
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Sprite> _border;
    engine::Ref<engine::ui::Sprite> _arrow;
    engine::Vec3 _offset{0, 100, 0};  // from the target, in the scene
    engine::Ref<engine::SceneObject> _target;
    float _enableAt = 0;  // game time
};

// The signs over things in the world, one for each key.
class TargetFloatingController : public engine::Component {
public:
    TargetFloatingNode* MakeOrAdd(const std::string& key);
    void Release(std::string_view key);

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(TargetFloatingController)

private:
    int IndexOf(std::string_view key) const;

    engine::Ref<TargetFloatingNode> _baseNode;
    int _baseDepth = 0;
    ListObjectPool<TargetFloatingNode> _nodes;
};
