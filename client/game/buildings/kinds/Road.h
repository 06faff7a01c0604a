#pragma once

#include "buildings/ArtifactComponent.h"

// A piece of road. The ground draws it, together with those beside it.
class Road : public ArtifactComponent {
public:
    ::Artifact::Interaction InteractionType() const override { return ::Artifact::Interaction::Context; }
    std::string ContextIcon() const override { return "act_remove_road"; }
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void ArtifactPlaced() override;
    void OnCompleted() override;
    void OnRemoved() override;

private:
    void OnUpdateTargetSprite();

    std::string _targetSprite;  // the kind of road; empty for none
};
