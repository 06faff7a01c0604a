#pragma once

// What players do with balloons and catapults.
namespace VehicleVerbs {

void AddInteractionHandlers();
}
