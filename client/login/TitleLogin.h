#pragma once

#include <string_view>

#include "engine/objects/Component.h"

// Takes the player from the title into the game: to the first cluster, with his first character. He may touch the
// screen to go, but need not, also when something went wrong.
class TitleLogin : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TitleLogin)

private:
    engine::Routine Run();
    engine::Routine RunAgain();
    engine::Routine WaitForTouch();
    engine::Routine Prepare();
    engine::Routine Enter();
    engine::Routine Connect();
    void Fail(std::string_view reason, std::string_view explanation);  // the player reads the second, if there is one
    void Explain(std::string_view text);
};
