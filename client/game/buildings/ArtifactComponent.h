#pragma once

#include <cstdint>
#include <string>

#include "buildings/Artifact.h"

// What a kind of building does by itself: a gate opens, a field shows its crop. A building has one for each part of its
// blueprint that needs one; they live as long as it does, and hear of everything in the order of the blueprint.
class ArtifactComponent : public engine::Referable {
public:
    using ArtifactDisplay = Messages::ArtifactDisplay;
    using Rotation = Shared::Artifact::Rotation;
    using Vec3 = engine::Vec3;

    virtual ~ArtifactComponent() = default;

    void SetParent(::Artifact& artifact);
    ::Artifact& Artifact() const { return *_artifact; }
    const std::string& EntityId() const { return _artifact->EntityId; }
    const Point2& WorldTile() const { return _artifact->WorldTile; }
    const Point2& Size() const { return _artifact->Size; }
    ModelComponent& Models() const { return _artifact->Models(); }

    // Asked once. Of several, the last path, the strongest interaction and the first icon count.
    virtual std::string ConsiteAssetPath() const { return {}; }  // of the site, for a tile
    virtual std::string ScaffoldingAssetPath() const { return {}; }
    virtual ::Artifact::Interaction InteractionType() const { return ::Artifact::Interaction::Normal; }
    virtual std::string ContextIcon() const { return {}; }

    virtual int Height() const { return 0; }  // in tiles
    virtual Vec3 InteractionPositionOffset() const { return Vec3(0); }
    virtual std::string GetName() const { return {}; }  // empty for the building's own

    virtual void PreInit() {}  // before anything is set up but the place and the size
    virtual void PostInit() {}
    virtual void OnUpdateCollider() {}
    virtual void ArtifactPlaced() {}  // it stands on its tiles; again when more of them are loaded
    virtual void OnRemoved() {}

    // True takes over from the building itself.
    virtual bool OnSelectArtifact(bool /*isSelected*/) { return false; }
    virtual bool OnUpdateDisplay(const ArtifactDisplay&) { return false; }
    virtual bool OnUpdateState(double /*eventTime*/) { return false; }

    virtual void OnUpdateBuildState() {}
    virtual void OnCompleted() {}
    virtual void ResourcesLoadCompleted() {}

    // The local player steps on its tiles, or leaves them.
    virtual void OnPlayerEnter() {}
    virtual void OnPlayerExit() {}
    virtual void OverrideDepth(float& /*floor*/, float& /*d00*/, float& /*d10*/, float& /*d01*/, float& /*d11*/) const {
    }

private:
    ::Artifact* _artifact = nullptr;
};
