#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "shared/Faction.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Widget;
}
namespace Logic::Faction {
class Faction;
}
namespace Messages {
struct Mission;
}
class SelectableButton;

namespace UI::Faction {

// What the player can do with the mission of the faction that is picked above. The board does it.
class MissionActionBar : public engine::Component {
public:
    using FactionType = Shared::Faction::FactionType;

    engine::Signal<const Messages::Mission&> MissionStartClicked;
    engine::Signal<const Messages::Mission&> MissionRefreshClicked;  // another one, please
    engine::Signal<const Messages::Mission&> MissionCancelClicked;
    engine::Signal<const Messages::Mission&> MissionDetailClicked;
    engine::Signal<FactionType> MissionResetCooltimeClicked;  // the next one, now

    void SetFaction(FactionType type);
    SelectableButton* GetStartButton() const;  // null when there is no mission to start

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(MissionActionBar)

private:
    using MissionEvent = engine::Signal<const Messages::Mission&>;

    void Init();
    void UpdateDailyMissionAvailableState();
    void UpdateRefreshButtonState();
    SelectableButton& AddButton(std::string_view text, bool isSolid, std::function<void()> onClick);
    void AddButton(std::string_view text, bool isSolid, const MissionEvent& event);
    void RaiseWithMission(const MissionEvent& event) const;

    engine::Ref<SelectableButton> _baseButton;
    engine::Ref<engine::ui::Widget> _timerWidget;  // when the next change of the mission comes back
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<engine::ui::Label> _infoLabel;  // the day's first mission

    ListObjectPool<SelectableButton> _buttons;
    Logic::Faction::Faction* _faction = nullptr;
    engine::Ref<SelectableButton> _refreshMissionButton;
    float _nextUpdateAt = 0;
    bool _isInit = false;
};
}
