#pragma once

#include "clans/ClanMenuPage.h"

namespace UI {
class TimelineLogContainer;
}

// What happened in the player's tribe.
class ClanTimelinePage : public ClanMenuPage {
public:
    void OnEnable() override;

    REFLECTED_COMPONENT(ClanTimelinePage)

private:
    engine::Ref<UI::TimelineLogContainer> _container;
};
