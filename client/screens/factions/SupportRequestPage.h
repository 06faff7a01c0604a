#pragma once

#include "factions/FactionTabPage.h"

namespace UI::Faction {

class SupportRequestList;

// What the player can ask of the factions that he has met.
class SupportRequestPage : public FactionTabPage {
public:
    void Refresh();
    void Show(FactionType type);
    engine::SceneObject* GetRequestAvailableButton() const;

    REFLECTED_COMPONENT(SupportRequestPage)

protected:
    void OnTabSelected(FactionType type) override { Show(type); }

private:
    engine::Ref<SupportRequestList> _requestList;
};
}
