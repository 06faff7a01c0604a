#pragma once

#include <array>
#include <map>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "player/InputCommand.h"

// Turns what the player does with the device into commands.
class InputSystem : public GameSystem<InputSystem> {
public:
    enum class Priority { Highest, Higher, Default, Lower, Lowest };

    // Higher priorities hear first. A callback ends with its owner.
    template <class Owner, class Call>
    void On(InputCommand command, Owner& owner, Call callback, Priority priority = Priority::Default) {
        _handlers[command][static_cast<std::size_t>(priority)].Add(owner, std::move(callback));
    }

    void OnFrame() override;

private:
    void Dispatch(InputCommand command);

    std::map<InputCommand, std::array<engine::Signal<>, 5>> _handlers;
};
