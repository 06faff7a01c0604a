#pragma once

#include <optional>

#include "clans/ClanGroup.h"
#include "ui/UnsavedWork.h"

// A page of the tribe's window.
class ClanMenuPage : public engine::Component {
public:
    ClanGroup::ClanMenus Menu = ClanGroup::ClanMenus::Invalid;  // whose page it is

    virtual bool Back() { return true; }  // false when the page itself has taken a step back
    virtual std::optional<UnsavedWork> Unsaved() { return {}; }

    REFLECTED_COMPONENT(ClanMenuPage)

protected:
    ClanGroup* Parent() const;
};
