#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/DictionaryIgnoreCase.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/appearance/PortraitBuilder.h"
#include "player/appearance/PrologueCostumeTable.h"
#include "shared/Player.h"

// The character that a new player is making. Each gender keeps its own hair, beard, face and voice, so that going back
// and forth loses nothing.
class CreateCharacterData {
public:
    using ClothState = PrologueCostumeTable::ClothState;
    static constexpr int VoiceTypeCount = 6;
    static constexpr float SmallestBody = 0.85f, LargestBody = 1.1f;

    std::string UserName;
    Shared::Player::Job Job = Shared::Player::Job::Engineer;
    ClothState BodyModelType = ClothState::Normal;  // only while he is being made

    static CreateCharacterData CreateRandom(bool isMale);
    void CreateRandomCostume(bool isMale);

    bool IsMale() const { return _isMale; }
    void SetGender(bool isMale);  // colours and size go along

    Messages::PlayerDisplay& Costume() { return _costumes[_isMale ? 0 : 1]; }
    const Messages::PlayerDisplay& Costume() const { return _costumes[_isMale ? 0 : 1]; }
    Messages::PlayerDisplay DressedCostume() const;  // in the clothes of the job
    PortraitBuilder::Argument CreatePortraitArgument() const;

    // Takes over how an actor of the prologue looks.
    void OverwriteData(bool isMale, const DictionaryIgnoreCase<std::string>& costumes);

    // What a name may not hold is taken out, and one in letters such as Korean ones is cut after ten signs.
    static std::string CleanName(std::string_view typed);

private:
    static bool IsNotAlphabet(char32_t sign);

    bool _isMale = true;
    std::array<Messages::PlayerDisplay, 2> _costumes;  // of a man, of a woman
};
