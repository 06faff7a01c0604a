#pragma once

#include <memory>

#include "engine/ui/Widget.h"
#include "messages/progression/ClanResearch.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace Yaml {
struct Research;
}
namespace engine::ui {
class Sprite;
}

// A research as a sign that fills while it runs, and again until it can begin anew.
class ClanResearchIconWidget : public SelectableWidget {
public:
    enum class State { None, Ready, Active, Cooltime };

    void Set(const Messages::ClanResearch& research);
    State GetState() const;

    void OnFrame() override { ShowState(); }

    REFLECTED_COMPONENT(ClanResearchIconWidget)

protected:
    void OnInit() override;

private:
    void ShowState();
    void ShowInfo();

    engine::Ref<engine::SceneObject> _borderSprite;
    engine::Ref<engine::ui::Sprite> _fillRatioSprite;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    std::shared_ptr<const Yaml::Research> _researchYaml;
    Messages::ClanResearch _research;
    State _state = State::None;
};

// The advanced researches of the player's tribe, side by side.
class AdvancedResearchInfoWidget : public engine::ui::Widget {
public:
    void RefreshList();

    REFLECTED_COMPONENT(AdvancedResearchInfoWidget)

private:
    void OnClanResearchList(const Messages::ClanResearchList& list);

    engine::Ref<ClanResearchIconWidget> _baseIcon;
    ListObjectPool<ClanResearchIconWidget> _iconList;
};
