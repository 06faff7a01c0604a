#include "login/PlatformAchievementSystem.h"

#include "accountkit/QPAccount.h"
#include "core/Enums.h"
#include "core/Json.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/CraftSystem.h"
#include "engine/app/Platform.h"
#include "engine/objects/ReflectComponent.h"
#include "estates/EstateSystem.h"
#include "factions/FactionSystem.h"
#include "messages/buildings/Estate.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "progression/StatisticsSystem.h"
#include "ui/UIManager.h"

REFLECT_MEMBER_ENUM(PlatformAchievementSystem, Type, FirstAxeCraft, FirstIslandEscape, FirstBattle, FirstPrivateEstate,
                    FirstMission, Level10, Level20, Level30, Level40, Level50, Level60)

namespace {
using Type = PlatformAchievementSystem::Type;
constexpr std::size_t TypeCount = 11;

// As the games service knows it; empty for none.
std::string ToId(Type type) {
    using Ids = engine::OrderedMap<std::string, std::string>;
    static const auto ids = Utils::Json::ReadFromFile<Ids>("platform_achievements");
    return ids.Get(Utils::Enums<Type>::NameOf(type));
}
}

void PlatformAchievementSystem::OnFirstFrame() {
    Session::StorageLoaded.Add(*this, &PlatformAchievementSystem::InitStorage);
    Session::MainSceneLoaded.Add(*this, &PlatformAchievementSystem::OnMainSceneLoaded);
    StatisticsSystem::Instance().LevelChanged.Add(*this, &PlatformAchievementSystem::OnChangeLevel);
    CraftSystem::Instance().CraftSucceed.Add(*this, [this](const Messages::Crafted&) {
        const auto& recipe = CraftSystem::Instance().SlotContainer().Recipe;
        if (recipe && recipe->Id == "assembled_axe_one_01")
            UnlockPlatformAchievement(Type::FirstAxeCraft);
    });
    EstateSystem::Instance().EstateDeclared.Add(*this, [this](const Messages::EstateLicense& license) {
        if (license.Type == Shared::Estate::OwnerType::Player)
            UnlockPlatformAchievement(Type::FirstPrivateEstate);
    });
    FactionSystem::Instance().MissionCompleted.Add(*this, [this] { UnlockPlatformAchievement(Type::FirstMission); });
}

void PlatformAchievementSystem::OnMainSceneLoaded() {
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->KilledAnimal.Add(*this, [this](AnimalBehavior&) { UnlockPlatformAchievement(Type::FirstBattle); });
    UIManager::OnLoadingCurtainHidden([self = engine::Ref(this)] {
        using Shared::Region::Role;
        const Role role = Session::Region.Role();
        if (self && role != Role::Invalid && role != Role::Sandbox && role != Role::Tutorial)
            self->UnlockPlatformAchievement(Type::FirstIslandEscape);
    });
}

void PlatformAchievementSystem::OnChangeLevel(int prev, int level) {
    constexpr int Step = 10;
    for (int i = 0; prev >= 1 && i <= static_cast<int>(Type::Level60) - static_cast<int>(Type::Level10); ++i)
        if (const int threshold = (i + 1) * Step; prev < threshold && threshold <= level)
            UnlockPlatformAchievement(static_cast<Type>(static_cast<int>(Type::Level10) + i));
}

bool PlatformAchievementSystem::HasAchievement(Type type) const {
    const auto index = static_cast<std::size_t>(type);
    return index < _achievementList.size() && _achievementList[index] != 0;
}

void PlatformAchievementSystem::UnlockPlatformAchievement(Type type) {
    if (engine::Platform::Current().Is == engine::Platform::Kind::Desktop || HasAchievement(type))
        return;
    const std::string id = ToId(type);
    if (id.empty())
        return;
    if (_achievementList.size() <= static_cast<std::size_t>(type))
        _achievementList.resize(TypeCount);
    _achievementList[static_cast<std::size_t>(type)] = 1;
    QPAccount::Instance().unlockAchievement(id);
    Session::AddOnReady(*this, &PlatformAchievementSystem::SaveStorage);
}

void PlatformAchievementSystem::InitStorage(const Session::Storage& storage) {
    _achievementList = storage.Get(StorageKey);
}

void PlatformAchievementSystem::SaveStorage() {
    Connections::Frontend().Send(Messages::SetStorageItem{std::string(StorageKey), _achievementList});
}
