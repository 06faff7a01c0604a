/*
 * Points the timeline at the player's clan whenever the page is enabled, and empties it when he
 * has none.
 */
#include "clans/ClanTimelinePage.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "social/TimelineLogContainer.h"

REFLECT_COMPONENT(ClanTimelinePage, ClanMenuPage, FIELDS(_container), CALLS())

void ClanTimelinePage::OnEnable() {
    if (const auto& clan = ClanSystem::Instance().PlayerClan())
        _container->SetTimeline(clan->Id, TimelineType::Clan);
    else
        _container->Clear();
}
