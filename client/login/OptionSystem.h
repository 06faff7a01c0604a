#pragma once

#include "core/GameSystem.h"
#include "messages/world/Options.h"

// Features and settings that the server switches.
class OptionSystem : public GameSystem<OptionSystem> {
public:
    void OnCreate() override;

    double GetTimezomeOffset() const;  // hours by which the server's zone is ahead of UTC

private:
    Messages::Options _options;
};
