#pragma once

#include "clans/ClanGroup.h"

// A page of the tribe's window.
class ClanMenuPage : public engine::Component {
public:
    ClanGroup::ClanMenus Menu = ClanGroup::ClanMenus::Invalid;  // whose page it is

    virtual bool Back() { return true; }  // false when the page itself has taken a step back

    REFLECTED_COMPONENT(ClanMenuPage)

protected:
    ClanGroup* Parent() const;
};
