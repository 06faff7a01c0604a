#pragma once

#include <string>

#include "core/Point2.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
namespace Messages {
struct Mission;
}
class InteractionObject;
class SelectableButton;

namespace UI::Faction {

class FactionsMissionWidget;
class MissionInfoPopup;

// Where the factions of the island give their missions out. The player opens it at one of their radios.
class MissionGroup : public UIBase {
public:
    std::string EntityId;  // the radio
    Point2 Tile;

    void Open() override;  // needs a radio: throws
    void Open(const std::string& entityId, const Point2& tile);
    void Open(const Messages::Mission& mission, bool isAcceptable, bool isCancel);  // that mission alone
    void ShowMissionInfo(const Messages::Mission& mission, bool isAcceptable, bool isCancel);

    std::string_view UriAttribute() const override { return "Mission"; }

    bool InfoPopupVisible() const;
    SelectableButton* StartButton() const;    // of the board; null when there is nothing to start
    SelectableButton* ConfirmButton() const;  // of the mission that is shown

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MissionGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void OpenWithoutRadio(std::string_view what);
    void AcceptMission(const InteractionObject& target);
    void CancelAllMissions(const InteractionObject& target);
    void ShowBoard(bool hasMissions);

    engine::Ref<FactionsMissionWidget> _factionsMission;
    engine::Ref<MissionInfoPopup> _infoPopup;
    engine::Ref<engine::ui::Label> _failedLabel;
};
}
