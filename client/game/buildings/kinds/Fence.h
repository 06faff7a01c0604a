#pragma once

#include "buildings/ArtifactComponent.h"
#include "buildings/kinds/WallJointGridManager.h"
#include "engine/objects/Ref.h"

namespace engine {
class ClipPlayer;
}

// A post. Walls join it to the posts beside it.
class Fence : public ArtifactComponent {
public:
    void OnUpdateCollider() override { Artifact().CreateCollider(); }
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void ArtifactPlaced() override { UpdateWallJoint(); }
    void OnRemoved() override;

protected:
    virtual void UpdateWallJoint();

    WallJointMaterial _jointMaterial;
};

// A way through a fence, which opens and closes. Fences join both of its ends.
class Gate : public Fence {
public:
    bool OnUpdateState(double eventTime) override;
    void ResourcesLoadCompleted() override;

protected:
    void UpdateWallJoint() override;

private:
    void UpdateOpenState();

    bool _openStateInitialized = false;  // it has been seen open or closed: from then on only changes move it
    bool _opened = false;
};
