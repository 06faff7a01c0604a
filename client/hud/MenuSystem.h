#pragma once

#include <array>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

// The entries of the main menu, and what is new in them.
class MenuSystem : public GameSystem<MenuSystem> {
public:
    enum class MenuType {
        Character,
        Skill,
        Inventory,
        Craft,
        Market,
        Social,
        Mail,
        Screenshot,
        Config,
        Encyclopedia,
        Clan,
        Faction,
        Timeline,
        Pet,
        Estate,
        Shop,
        Event,
        Quest,
        LearningGuide,
        Party,
        Notice,
        PlayerSelection,
    };

    engine::Signal<> EnableMenuUpdated;

    void EnableMenu(MenuType type, bool enable, bool checkRole);
    bool IsEnabled(MenuType type) const { return !_isDisabled[static_cast<std::size_t>(type)]; }

private:
    static bool CheckRole(MenuType type);  // players find some of them only after their first islands

    std::array<bool, 22> _isDisabled{};
};
