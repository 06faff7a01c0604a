#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "gamedata/InteractionVerbs.h"
#include "net/ReplyMessageHandlerRegistrar.h"

class Artifact;

// What the handlers of the buildings' verbs share.
namespace ArtifactInteractions {

void Register(InteractionData::Interaction verb, std::function<void(Artifact&)> handler);
void AddFarmHandlers();

// Asks for the price first.
void AskToPay(std::int64_t gems, std::string_view question, std::function<void()> onConfirm);
}
