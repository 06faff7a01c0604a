#pragma once

#include <functional>
#include <string>

#include "core/KSingleton.h"
#include "prologue/CreateCharacterData.h"

namespace engine {
class HttpRequest;
}

// Receives a new player: he makes his first character, which the gateway registers, and goes on to the island.
class PrologueManager : public KSingleton<PrologueManager> {
public:
    static inline bool ToBeSkipped = false;  // he has seen the way before and goes straight to his new character

    CreateCharacterData LastCostumeInfo;  // kept when the gateway refuses, so that he need not begin anew

    // `failed` hears why, in the player's language.
    void FinishCreateCharacter(std::function<void(const std::string& reason)> failed);
    void ReturnToTitle();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PrologueManager)

private:
    engine::Routine Register(std::function<void(const std::string&)> failed);
    static std::string ReasonOf(const engine::HttpRequest& request);
};
