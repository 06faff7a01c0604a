/*
 * Keeps the local player's clan id current by listening to the player manager once the main scene
 * has loaded, and fires ClanChanged only when the id differs.
 */
#include "clans/ClanSystem.h"

#include "core/GameManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"

void ClanSystem::OnCreate() {
    GameManager::MainSceneLoaded.Add(*this, [this] {
        if (!PlayerManager::Exist())
            return;
        PlayerManager::Instance()->PlayerClanChanged.Add(*this, &ClanSystem::OnChangePlayerClan);
        PlayerManager::Instance()->PlayerAppeared.Add(*this, &ClanSystem::OnChangePlayerClan);
    });
}

void ClanSystem::OnChangePlayerClan(const PlayerBehavior& player) {
    if (!player.IsLocalPlayer())
        return;
    const std::string clanId = player.HasClan() ? player.Clan.ClanId : std::string();
    // The new id is stored before the signal fires, so listeners already see it through HasClan
    // and IsMyClan.
    if (std::exchange(_clanId, clanId) != clanId)
        ClanChanged();
}
