#pragma once

#include <vector>

#include "buildings/ArtifactComponent.h"
#include "engine/objects/Ref.h"

namespace engine {
class BoxCollider;
class Routine;
}

// A building that players walk into. It keeps what stands inside, and becomes transparent where it hides the player:
// his own house in front, and every other one between him and the camera.
class EnterableArtifact : public ArtifactComponent {
public:
    enum class VisibleStateEnum { Normal, PlayerEnter, Obstructions };

    std::string ConsiteAssetPath() const override { return "Models/Prop/module/site/site.prefab"; }
    std::string ScaffoldingAssetPath() const override {
        return "Models/Prop/system/scaffolding/scaffolding_01_1x1_module.prefab";
    }
    ::Artifact::Interaction InteractionType() const override { return ::Artifact::Interaction::TouchAndContext; }
    Vec3 InteractionPositionOffset() const override { return {0, 100, 0}; }
    void PostInit() override;
    void OnUpdateCollider() override;
    void OnRemoved() override;
    void ArtifactPlaced() override { OnIndoorChanged(); }
    void ResourcesLoadCompleted() override { SetVisibleState(VisibleState); }
    void OnUpdateBuildState() override;
    void OnPlayerEnter() override;
    void OnPlayerExit() override;

    // What stands inside. Tiles are counted within the building.
    void SetInterior(const Point2& tile, ::Artifact* artifact);
    ::Artifact* GetInterior(const Point2& tile) const;  // null for none
    bool HasInterior() const;
    std::vector<engine::Ref<::Artifact>> TakeInteriors();  // they go with it
    bool IsOccupiablePos(const Point2& tile) const;        // something may be put there

    virtual bool HasWall() const { return false; }
    void OnIndoorChanged();

protected:
    virtual void SetVisibleState(VisibleStateEnum state) { VisibleState = state; }
    // Fades a part to that share of the building's own alpha; `speed` is how many seconds the whole way takes.
    void AlphaTweenArtifactComponent(ModelComponent& part, float alpha, float speed);

    VisibleStateEnum VisibleState = VisibleStateEnum::Normal;

private:
    struct AlphaTweenStruct {
        ModelComponent* Component;
        float Alpha;
        float Speed;
    };

    void AddViewObstructions(::Artifact* artifact);
    void SetTilesIndoor(bool isIndoor) const;
    engine::Routine PlayAlphaTweens();
    void StepAlphaTweens();

    std::vector<engine::Ref<::Artifact>> _viewObstructions;  // that have become transparent for this one
    std::vector<AlphaTweenStruct> _alphaTweenList;
    bool _isPlayAlphaTweenRoutine = false;
    std::vector<engine::Ref<::Artifact>> _interiors;  // by tile
    engine::Ref<engine::BoxCollider> _builtCollider;  // nobody walks in before it is finished
};
