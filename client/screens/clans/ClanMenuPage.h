#pragma once

#include "engine/objects/SceneObject.h"

class ClanGroup;

// A page of the tribe's window.
class ClanMenuPage : public engine::Component {
public:
    virtual bool Back() { return true; }  // false when the page itself has taken a step back

    REFLECTED_COMPONENT(ClanMenuPage)

protected:
    ClanGroup* Parent() const;
};
