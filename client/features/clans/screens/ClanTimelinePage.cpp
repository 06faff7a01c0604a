/*
 * Fills its timeline container each time the page is enabled: with the player's clan, or with
 * nothing when he has none.
 */
#include "clans/screens/ClanTimelinePage.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "social/screens/TimelineLogContainer.h"

REFLECT_COMPONENT(ClanTimelinePage, ClanMenuPage, FIELDS(_container), CALLS())

void ClanTimelinePage::OnEnable() {
    if (const auto& clan = ClanSystem::Instance().PlayerClan())
        _container->SetTimeline(clan->Id, TimelineType::Clan);
    else
        _container->Clear();
}
