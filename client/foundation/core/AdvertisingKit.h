#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

// What the advertising kits of a phone can do. A name is a place in the game at which something may be shown, or
// something that the player has reached.
class IAdvertisingKit {
public:
    virtual ~IAdvertisingKit() = default;
    virtual void SetUserId(std::string_view accountId) = 0;
    virtual void SetUserCohortVariable(int number, std::string_view value) = 0;
    virtual void CreatePlacement(std::string_view name) = 0;  // shows it as soon as there is something to show
    virtual void TrackEvent(std::string_view category, std::string_view name, std::string_view accountId,
                            std::int64_t value) = 0;
    virtual void TrackingEvent(std::string_view name) = 0;  // for the publisher
};

// Tells the kits where the player is and what he has reached. Desktops have none, and nothing happens. A kit that fails
// never disturbs the game.
class AdvertisingKit {
public:
    enum class CohortType { AccountProvider = 1, CharacterJob = 2 };

    static void UseKit(std::unique_ptr<IAdvertisingKit> kit);  // null for none

    static void SetUserId(std::string_view accountId);
    static void SetUserCohortVariable(CohortType type, std::string_view value);
    static void CreatePlacement(std::string_view name);

    // Both once for each account.
    static void TrackEvent(std::string_view category, std::string_view name, std::int64_t value = 0);
    static void TrackingEvent(std::string_view name);

    static bool RaiseEventWithGuide(std::string_view guideEvent);  // whether the publisher wants to know of it
};
