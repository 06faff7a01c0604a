#include "clans/ClanMenuPage.h"

#include "clans/ClanGroup.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ClanMenuPage, engine::Component, FIELDS(), CALLS())

ClanGroup* ClanMenuPage::Parent() const {
    return Object().GetInParent<ClanGroup>();
}
