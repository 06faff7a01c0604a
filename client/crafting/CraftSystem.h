/*
 * Declares the signal for successful crafting; its message type stays incomplete here to spare an
 * include.
 */
#pragma once

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace Messages {
struct Crafted;
}

// Crafts, dyes and bleaches.
class CraftSystem : public GameSystem<CraftSystem> {
public:
    engine::Signal<const Messages::Crafted&> CraftSucceed;
};
