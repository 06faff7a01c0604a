/*
 * Keeps two flags for each menu entry, disabled and recently unlocked, and finds the screen,
 * notification, text key and icon that belong to an entry. Loading the main scene disables the
 * entries the region doesn't allow yet; loading the player's storage fills in the marks for new
 * ones. Whatever changes a flag raises the delayed update signal, so the menu need not poll. A
 * mark that is looked at is cleared and the marks are sent back to the server.
 */
#include "menus/MenuSystem.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Json.h"
#include "core/StringExtensions.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "notices/NoticeManager.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/Notification.h"

using MenuType = MenuSystem::MenuType;

// These names are also data: the saved marks and the text keys are built from them. After a
// rename, marks saved under the old name no longer load.
REFLECT_MEMBER_ENUM(MenuSystem, MenuType, Character, Skill, Inventory, Craft, Market, Social, Mail, Screenshot, Config,
                    Encyclopedia, Clan, Faction, Timeline, Pet, Estate, Shop, Event, Quest, LearningGuide, Party,
                    Notice, PlayerSelection)

namespace {
// Read and written under the same key. Under another key nothing is found, and the entries of the
// list below count as new again.
constexpr std::string_view StorageKey = "RecentlyUnlockedMenuList";
// This list decides three things: which entries wait for the safe house, which can be marked as
// new, and which are saved.
constexpr MenuType MenuAfterSafeHouse[] = {MenuType::Market, MenuType::Clan,          MenuType::Estate, MenuType::Shop,
                                           MenuType::Event,  MenuType::LearningGuide, MenuType::Party};

// The screens by MenuType; none for the notices.
constexpr std::string_view Screens[] = {"CharacterInfoGroup",  "SkillGroup",         "InventoryGroup",
                                        "RecipeSelectorGroup", "MarketGroup",        "SocialGroup",
                                        "MailGroup",           "ScreenCaptureGroup", "ConfigGroup",
                                        "EncyclopediaGroup",   "ClanGroup",          "FactionGroup",
                                        "TimelineLogGroup",    "PetGroup",           "EstateGroup",
                                        "ShopGroup",           "EventGroup",         "QuestGroup",
                                        "LearningGuideGroup",  "PartyGroup",         "",
                                        "PlayerSelectionGroup"};

}

void MenuSystem::OnCreate() {
    Session::MainSceneLoaded.Add(*this, [this] {
        // Entries that pass the check are not touched here and keep the flag they have.
        for (const MenuType type : Utils::Enums<MenuType>::All())
            if (!CheckRole(type))
                EnableMenu(type, false, true);
    });
    Session::StorageLoaded.Add(*this, &MenuSystem::OnStorageLoaded);
}

// With checkRole the region has the last word: enabling Market before the safe house leaves it
// disabled. Without it, enable alone decides.
void MenuSystem::EnableMenu(MenuType type, bool enable, bool checkRole) {
    const bool isDisabled = !enable || (checkRole && !CheckRole(type));
    if (std::exchange(_isDisabled[static_cast<std::size_t>(type)], isDisabled) != isDisabled)
        _enableMenuUpdated.Call(*this);
}

bool MenuSystem::CanOpen(MenuType type) const {
    // Notices have no screen name, so GetScript would give null for them; they need only be
    // enabled.
    return IsEnabled(type) && (type == MenuType::Notice || GetScript(type));
}

bool MenuSystem::CheckRole(MenuType type) {
    switch (type) {
        case MenuType::Mail:
        case MenuType::Faction:
        case MenuType::Pet:
        case MenuType::Notice:
            return Session::Region.IsAfterTutorial();
        default:
            // Entries outside the list pass at once: Character is open from the start, Clan waits
            // for the safe house.
            return std::ranges::count(MenuAfterSafeHouse, type) == 0 || Session::Region.IsAfterSafeHouse();
    }
}

bool MenuSystem::HasRecentlyUnlocked() const {
    // A mark on an entry that can't be opened now doesn't count, but it stays set and shows once
    // the entry opens.
    return std::ranges::any_of(MenuAfterSafeHouse,
                               [this](MenuType type) { return IsRecentlyUnlocked(type) && CanOpen(type); });
}

void MenuSystem::CheckedRecentlyUnlocked(MenuType type) {
    // A second look finds the mark already cleared, so nothing is sent or signalled again.
    if (!std::exchange(_recentlyUnlocked[static_cast<std::size_t>(type)], false))
        return;
    SaveRecentlyUnlocked();
    _enableMenuUpdated.Call(*this);
}

void MenuSystem::OnStorageLoaded(const Session::Storage& storage) {
    const auto* saved = storage.Find(StorageKey);
    // With nothing stored, or something unreadable, the whole list counts as new. This also
    // overwrites marks of the list that a failed load had set before it stopped.
    if (!saved || !LoadRecentlyUnlocked(*saved))
        for (const MenuType type : MenuAfterSafeHouse)
            _recentlyUnlocked[static_cast<std::size_t>(type)] = true;
    _enableMenuUpdated.Call(*this);
}

bool MenuSystem::LoadRecentlyUnlocked(const std::vector<std::uint8_t>& bytes) {
    engine::OrderedMap<std::string, bool> marks;
    const std::string_view json(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!Utils::Json::Read(engine::TypeOf<decltype(marks)>(), json, &marks, false))
        return false;
    for (const auto& [name, isOn] : marks) {
        const auto type = Utils::Extensions::TryEnum<MenuType>(name);
        // One unknown name rejects the whole store, and the caller falls back to marking the list
        // as new.
        if (!type)
            return false;
        _recentlyUnlocked[static_cast<std::size_t>(*type)] = isOn;
    }
    return true;
}

void MenuSystem::SaveRecentlyUnlocked() const {
    engine::OrderedMap<std::string, bool> marks;
    // The whole list is written each time, not just the entry that changed.
    for (const MenuType type : MenuAfterSafeHouse)
        marks[Utils::Enums<MenuType>::NameOf(type)] = IsRecentlyUnlocked(type);
    const std::string json = Utils::Json::Write(marks);
    Connections::Frontend().Send(Messages::SetStorageItem{std::string(StorageKey), {json.begin(), json.end()}});
}

UIBase* MenuSystem::GetScript(MenuType type) {
    // Screens is indexed by the enum's value, so both must keep the same order and length.
    const std::string_view name = Screens[static_cast<std::size_t>(type)];
    if (name.empty() || !UIManager::HasInstance())
        return nullptr;
    const engine::SceneObject* screen = UIManager::Instance()->FindTransform(name);
    return screen ? screen->Get<UIBase>() : nullptr;
}

Logic::Notification::Notification* MenuSystem::GetNotification(MenuType type) {
    if (type == MenuType::Notice)
        return NoticeManager::HasInstance() ? &NoticeManager::Instance()->GetNotification() : nullptr;
    // A null screen passes through the cast as null and needs no check of its own.
    auto* owner = dynamic_cast<Logic::Notification::INotificationable*>(GetScript(type));
    return owner ? &owner->GetNotification() : nullptr;
}

std::string MenuSystem::GetKey(MenuType type) {
    // LearningGuide becomes "#mainhud_learningguide": words run together, with no underscore
    // between them.
    std::string key = engine::Concat("#mainhud_", Utils::Enums<MenuType>::NameOf(type));
    std::ranges::transform(key, key.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    return key;
}

std::string MenuSystem::GetIcon(MenuType type) {
    return IconMap::Get(GetKey(type));
}
