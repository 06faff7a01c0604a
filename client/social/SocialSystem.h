#pragma once

#include <string>

#include "core/GameSystem.h"

// Chat, friends and other players.
class SocialSystem : public GameSystem<SocialSystem> {
public:
    std::string Host;  // of the chat server
    int Port = 0;
};
