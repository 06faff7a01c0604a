#pragma once

#include <vector>

#include "shared/Faction.h"
#include "uikit/AnimationWidget.h"

class KGridScrollView;
class SelectableButton;

namespace UI::Faction {

class MissionActionBar;
class MissionFactionNode;
class MissionGroup;

// The mission board: all factions of the island, one of them picked, and what can be done with its mission.
class FactionsMissionWidget : public AnimationWidget {
public:
    using FactionType = Shared::Faction::FactionType;

    void UpdateMissionInfos();
    void SelectFaction(FactionType type);
    void CloseFactionNode();  // the next changes come without static
    SelectableButton* StartButton() const;

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(FactionsMissionWidget)

private:
    void Init();
    void ListenToActionBar();
    void UpdateFactions();
    bool FillNode(MissionFactionNode& node) const;  // whether it can be picked
    void UpdateGridLayout();
    MissionFactionNode& NodeAt(int index) const;

    engine::Ref<MissionActionBar> _actionBar;
    engine::Ref<KGridScrollView> _factionScrollView;

    engine::Ref<MissionGroup> _parent;
    FactionType _selectedType = FactionType::Invalid;
    std::vector<FactionType> _factionTypes;
    bool _isInit = false;
};
}
