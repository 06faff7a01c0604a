#pragma once

#include "engine/objects/Component.h"

// Covers the world while the client finds its way back to the game server.
class ReconnectLoadingCurtain : public engine::Component {
public:
    void Connected();  // goes away
};
