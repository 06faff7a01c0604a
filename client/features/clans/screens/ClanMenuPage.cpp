/*
 * Lets a page find the ClanGroup above it by searching its object's parents.
 */
#include "clans/screens/ClanMenuPage.h"

#include "clans/screens/ClanGroup.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ClanMenuPage, engine::Component, FIELDS(), CALLS())

ClanGroup* ClanMenuPage::Parent() const {
    return Object().GetInParent<ClanGroup>();
}
