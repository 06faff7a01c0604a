/*
 * Registers the page component and finds its clan window among the parent objects.
 */
#include "clans/ClanMenuPage.h"

#include "clans/ClanGroup.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ClanMenuPage, engine::Component, FIELDS((Menu, "_menu")), CALLS())

ClanGroup* ClanMenuPage::Parent() const {
    return Object().GetInParent<ClanGroup>();
}
