#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "gamedata/InteractionVerbs.h"

class Artifact;

// What the player does with buildings: the verbs that they offer.
namespace ArtifactInteractions {

void Register(InteractionData::Interaction verb, std::function<void(Artifact&)> handler);
void AskToPay(std::int64_t gems, std::string_view question, std::function<void()> onConfirm);
}
