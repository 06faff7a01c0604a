#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "engine/events/Signal.h"

namespace Logic::Notification {
class Notification;
}
class UIBase;

// The entries of the main menu: which of them the player can use, what each opens, and what is new in them.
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
    REFLECTED_MEMBER_ENUM(MenuType)

    engine::Signal<> EnableMenuUpdated;  // at most once a frame

    void EnableMenu(MenuType type, bool enable, bool checkRole);
    bool IsEnabled(MenuType type) const { return !_isDisabled[static_cast<std::size_t>(type)]; }
    bool CanOpen(MenuType type) const;  // it is enabled, and this scene has what it opens

    // Entries that the player got lately and has not looked at yet. His account remembers them.
    bool HasRecentlyUnlocked() const;
    bool IsRecentlyUnlocked(MenuType type) const { return _recentlyUnlocked[static_cast<std::size_t>(type)]; }
    void CheckedRecentlyUnlocked(MenuType type);

    static UIBase* GetScript(MenuType type);  // null for one that opens no screen of this scene
    static Logic::Notification::Notification* GetNotification(MenuType type);  // null where nothing new can be
    static std::string GetKey(MenuType type);
    static std::string GetIcon(MenuType type);

    void OnCreate() override;

private:
    using Flags = std::array<bool, 22>;

    static bool CheckRole(MenuType type);  // players find some of them only after their first islands
    void OnStorageLoaded(const Session::Storage& storage);
    bool LoadRecentlyUnlocked(const std::vector<std::uint8_t>& bytes);
    void SaveRecentlyUnlocked() const;

    Flags _isDisabled{};
    Flags _recentlyUnlocked{};
    DelayedFunction _enableMenuUpdated{[this] { EnableMenuUpdated(); }};
};
