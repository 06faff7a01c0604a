#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}

// The lines of the developers' statistics panel, one component each.

class FrameChecker : public engine::Component {
public:
    static constexpr int MinNormalFrame = 30;

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(FrameChecker)

private:
    engine::Ref<engine::ui::Label> _fpsLabel;
    int _frameCount = 0;
    double _lastCheckTime = 0;
};

class MemoryInfo : public engine::Component {
public:
    struct Device {  // kB
        std::int64_t Total = 0, Free = 0;
    };
    static void ReadDevice(const std::string& table, Device& device);  // as /proc/meminfo has it

    void OnFrame() override;

    REFLECTED_COMPONENT(MemoryInfo)

private:
    engine::Ref<engine::ui::Label> _memoryLabel;
    double _nextUpdateTime = 0;
    Device _device;
};

// What has travelled so far, and how much a second.
class PacketWatcherView : public engine::Component {
public:
    static std::string ToReadable(double size);  // "1.5 KB"

    void OnFrame() override;

    REFLECTED_COMPONENT(PacketWatcherView)

private:
    engine::Ref<engine::ui::Label> _totalLabel, _totalLabelPerSec;
    std::int64_t _prevPacketSize = 0, _prevCheckSize = 0;
    double _prevCheckTime = 0;
};

class LatencyDisplay : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(LatencyDisplay)

private:
    engine::Ref<engine::ui::Label> _latencyLabel;
    int _prevLatency = -1;
};

// In which chunk the player is.
class ChunkIndicator : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(ChunkIndicator)

private:
    engine::Ref<engine::ui::Label> _label;
};

// Who he is, how high he stands, and on what ground.
class PlayerInfoIndicator : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(PlayerInfoIndicator)

private:
    engine::Ref<engine::ui::Label> _label;
};

// For scenes that others make: draws the way of the character that has it into the world.
class IWantSeePath : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(IWantSeePath)
};

// The ways of all who are near, while the panel is shown.
class PathsOverlay : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(PathsOverlay)
};

// Compares a thing's picture with its model: the objects "Sprite" and "Mesh" of the scene, together or in turn.
class MeshSpriteTest : public engine::Component {
public:
    void OnCreate() override;

    void SwitchSprite() { Switch(_sprite); }
    void SwitchMesh() { Switch(_mesh); }
    void Toggle();

    REFLECTED_COMPONENT(MeshSpriteTest)

private:
    static void Switch(engine::SceneObject* object);

    engine::Ref<engine::SceneObject> _sprite, _mesh;
    bool _toggle = false;
};
