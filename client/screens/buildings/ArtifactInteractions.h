#pragma once

// What the player does with buildings: the verbs that they offer.
namespace ArtifactInteractions {

void AddInteractionHandler();
}
