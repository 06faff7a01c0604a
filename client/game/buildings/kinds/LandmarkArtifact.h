#pragma once

#include "buildings/kinds/EnterableArtifact.h"

// A wreck or a ruin that players can enter. Its covers fade away before them; a light burns in it at night.
class LandmarkArtifact : public EnterableArtifact {
public:
    int Height() const override { return 3; }
    void PostInit() override;
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void OnRemoved() override;
    bool HasWall() const override { return true; }

protected:
    void SetVisibleState(VisibleStateEnum state) override;

private:
    void ShowCovers(float front, float back);
    void RefreshNightLight();
};
