/*
 * Gives access to the texts and abilities of a title's record, and keeps the favorites in one list
 * that all titles share. Adding and removing change only that list; SaveFavorites has to be called
 * for them to reach the storage. They travel as a JSON array of ids, which LoadFavorites reads
 * back.
 */
#include "progression/Title.h"

#include <algorithm>

#include "core/Json.h"
#include "gamedata/Guide.h"
#include "progression/StatisticsSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"

using L10N::T;

namespace StatisticsData {
namespace {
std::vector<std::string> favoriteTitles;
}

const std::string& Title::Name() const {
    return _title->name;
}
const std::string& Title::Description() const {
    return _title->description;
}
int Title::GetAbility(Shared::Ability::Basic key) const {
    return _title->abilities.Get(key);
}

// Abilities come before modifiers, and zeros get no line. An ability of 5 is shown as +5 and one
// of -3 as -3.
std::vector<std::string> Title::GetAbilityModifiersText() const {
    std::vector<std::string> lines;
    for (const auto& [ability, value] : _title->abilities)
        if (value != 0)
            lines.push_back(T::Format("{0} {1:+#;-#}", T::GetName(ability), value));
    for (const auto& [modifier, value] : _title->modifiers)
        if (value != 0)
            lines.push_back(T::Format("{0} {1}", LocalizeUtil::GetModifierName(modifier),
                                      LocalizeUtil::GetModifierValueString(modifier, value)));
    return lines;
}

void Title::LoadFavorites(const Session::Storage& storage) {
    const auto* saved = storage.Find(StorageKey);
    if (!saved)
        return;
    auto titles = Utils::Json::Read<std::vector<std::string>>(std::string(saved->begin(), saved->end()));
    // A missing entry or an empty result leaves the present list as it is.
    if (!titles.empty())
        favoriteTitles = std::move(titles);
}

// The list is turned into bytes only when SendFavoriteTitles runs, so edits made until then are
// included.
void Title::SaveFavorites() {
    Session::AddOnReady(StatisticsSystem::Instance(), &StatisticsSystem::SendFavoriteTitles);
}

std::vector<std::uint8_t> Title::FavoritesToBytes() {
    const std::string json = Utils::Json::Write(favoriteTitles);
    return {json.begin(), json.end()};
}

bool Title::IsFavorite(std::string_view targetId) {
    return std::ranges::count(favoriteTitles, targetId) > 0;
}

// The check keeps each id in the list once, which GetFavoriteCount relies on.
bool Title::AddFavorite(const std::string& targetTitleId) {
    if (IsFavorite(targetTitleId))
        return false;
    favoriteTitles.push_back(targetTitleId);
    return true;
}

void Title::RemoveFavorite(std::string_view targetTitleId) {
    std::erase(favoriteTitles, targetTitleId);
}

int Title::GetFavoriteCount() {
    return static_cast<int>(favoriteTitles.size());
}
}
