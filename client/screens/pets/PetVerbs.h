#pragma once

// What players do with their pets by touching them.
namespace PetVerbs {

void AddInteractionHandlers();
}
