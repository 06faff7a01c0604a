#pragma once

#include <string>
#include <vector>

#include "login/Clusters.h"
#include "login/PlayerSlotList.h"
#include "ui/UIBase.h"

namespace UI {

class PlayerPreviewPage;

// The window in which players leave their character for another, make a new one, or delete one.
class PlayerSelectionGroup : public UIBase {
public:
    void Open() override;
    std::string_view UriAttribute() const override { return "PlayerSelection"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerSelectionGroup)

protected:
    void OnScreenResized() override;

private:
    void OnAccountsUpdated(const std::vector<Clusters::PlayerInfo>& players);
    void OnButton(PlayerSlotNode::SlotType type, const std::string& playerEntityId);

    engine::Ref<PlayerSlotList> _playerList;
    engine::Ref<PlayerPreviewPage> _playerPreviewPage;
};
}
