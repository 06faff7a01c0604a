/*
 * Binds a component to its building and writes the component's answers into the building's own
 * fields, so the order of the calls decides what remains.
 */
#include "buildings/ArtifactComponent.h"

#include <algorithm>

void ArtifactComponent::SetParent(::Artifact& artifact) {
    _artifact = &artifact;
    if (std::string path = ConsiteAssetPath(); !path.empty())
        artifact.ConsiteAssetPath = std::move(path);
    if (std::string path = ScaffoldingAssetPath(); !path.empty())
        artifact.ScaffoldingAssetPath = std::move(path);
    artifact.SetInteractionType(InteractionType());
    if (artifact.ContextIcon.empty())
        artifact.ContextIcon = ContextIcon();
}
