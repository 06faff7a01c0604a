#pragma once

#include <optional>

#include "engine/objects/SceneObject.h"
#include "ui/UnsavedWork.h"

class ClanGroup;

// A page of the tribe's window.
class ClanMenuPage : public engine::Component {
public:
    virtual bool Back() { return true; }  // false when the page itself has taken a step back
    virtual std::optional<UnsavedWork> Unsaved() { return {}; }

    REFLECTED_COMPONENT(ClanMenuPage)

protected:
    ClanGroup* Parent() const;
};
