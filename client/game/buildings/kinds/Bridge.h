#pragma once

#include <array>
#include <vector>

#include "buildings/ArtifactComponent.h"
#include "engine/objects/Ref.h"

namespace engine {
class BoxCollider;
class Routine;
}

// On the model of a bridge.
class BridgeModelInfo : public engine::Component {
public:
    float Height() const { return _height; }  // of the deck
    engine::SceneObject* Fence() const { return _fence; }

    REFLECTED_COMPONENT(BridgeModelInfo)

private:
    float _height = 0;
    engine::Ref<engine::SceneObject> _fence;  // four boxes, one for each of Bridge::Dirs
};

// A piece of a bridge. What it looks like depends on the pieces beside it: a deck, a ramp where the bridge begins, or
// scaffolding while it stands alone. Whoever comes up a ramp walks on the decks, everybody else passes below.
class Bridge : public ArtifactComponent {
public:
    static constexpr std::array<Point2, 4> Dirs{Point2(-1, 0), Point2(0, -1), Point2(1, 0), Point2(0, 1)};

    ::Artifact::Interaction InteractionType() const override { return ::Artifact::Interaction::Context; }
    std::string ContextIcon() const override { return "act_remove_road"; }
    void OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const override;
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void OnCompleted() override;
    void ArtifactPlaced() override;
    void OnRemoved() override { UpdateNearBridges(); }
    void ResourcesLoadCompleted() override;

    void UpdateBridge();  // in the next frame, however often it is asked for

private:
    Bridge* FinishedAt(const Point2& tile) const;  // another one; null for none
    void UpdateNearBridges() const;
    void CheckNeighborhood();
    engine::Routine LateUpdateBridge();
    void Rebuild();
    void UpdateFence() const;

    bool _isBegin = false;                // a ramp
    std::array<bool, 4> _neighborhood{};  // where the bridge goes on
    int _neighborhoodCount = 0;
    std::string _modelKey;
    std::array<float, 4> _depth{};  // how high the corners are, as shares of the deck: 00, 10, 01, 11
    float _height = 0;
    std::vector<engine::Ref<engine::BoxCollider>> _fences;
    bool _isDirty = false;
};
