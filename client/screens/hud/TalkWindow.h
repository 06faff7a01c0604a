#pragma once

#include "engine/events/Signal.h"
#include "ui/UIBase.h"

namespace Yaml {
struct Talks;
}

// The screen in which somebody talks to the player.
class TalkWindow : public UIBase {
public:
    engine::Signal<> ContextUpdated;  // another line or none, or nobody sees it

    virtual void AddFactionTalks(const Yaml::Talks& talks) = 0;
    virtual bool IsPortraitVisible() const = 0;

    REFLECTED_COMPONENT(TalkWindow)
};
