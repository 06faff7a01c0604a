#pragma once

#include <string_view>

#include "engine/objects/Component.h"

// Takes the player from the title into the game without asking: to the first cluster, with his first character. What
// goes wrong is tried again.
class TitleLogin : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TitleLogin)

private:
    engine::Routine Run();
    engine::Routine Prepare();
    engine::Routine Enter();
    engine::Routine Connect();
    void Fail(std::string_view reason);
};
