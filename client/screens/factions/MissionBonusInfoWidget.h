#pragma once

#include <optional>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "shared/Faction.h"

namespace engine::ui {
class Label;
}
namespace Messages {
struct MissionBonusReward;
}

namespace UI::Faction {

// What a mission earns on top for a few times a day, and how often it still does.
class MissionBonusInfoWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void Set(const std::optional<Messages::MissionBonusReward>& bonusReward, Shared::Faction::FactionType type);

    void OnClick() override;

    REFLECTED_COMPONENT(MissionBonusInfoWidget)

private:
    void UpdateLayout();

    engine::Ref<engine::ui::Widget> _iconSprite;
    engine::Ref<engine::ui::Widget> _bgSprite;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<engine::ui::Label> _countLabel;
};
}
