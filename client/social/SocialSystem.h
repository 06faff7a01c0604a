#pragma once

#include <string>

#include "core/GameSystem.h"
#include "social/Emotional.h"

// Chat, friends and other players.
class SocialSystem : public GameSystem<SocialSystem> {
public:
    std::string Host;  // of the chat server
    int Port = 0;

    Logic::Social::Emotional Emotional;
};
