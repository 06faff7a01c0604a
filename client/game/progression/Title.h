#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Session.h"
#include "shared/Ability.h"

namespace Yaml {
struct Title;
}

namespace StatisticsData {

// A distinction that the player can earn, and wear beside his name.
class Title {
public:
    Title(std::string key, std::shared_ptr<const Yaml::Title> title) : Id(std::move(key)), _title(std::move(title)) {}

    std::string Id;
    bool Enabled = false;  // the player has it
    bool IsNew = false;    // that changed while he was playing

    const std::string& Name() const;
    const std::string& Description() const;
    int GetAbility(Shared::Ability::Basic key) const;
    std::vector<std::string> GetAbilityModifiersText() const;  // a line for each of its gifts

    // The titles that the player likes best, kept in his account.
    static constexpr std::string_view StorageKey = "CharacterTitle";
    static std::vector<std::uint8_t> FavoritesToBytes();
    static void LoadFavorites(const Session::Storage& storage);
    static void SaveFavorites();
    static bool IsFavorite(std::string_view targetId);
    static bool AddFavorite(const std::string& targetTitleId);  // false when it was one already
    static void RemoveFavorite(std::string_view targetTitleId);
    static int GetFavoriteCount();

private:
    std::shared_ptr<const Yaml::Title> _title;
};
}
