#pragma once

#include <functional>
#include <string>

#include "core/CoroutineBinder.h"
#include "messages/progression/Mission.h"
#include "uikit/SelectableWidget.h"

namespace engine {
class Texture;
}
namespace engine::ui {
class Label;
class TextureWidget;
}

namespace UI::Faction {

class FactionPortrait;
class MissionBonusInfoWidget;

// One faction on the mission board: what it wants done, or why it is silent. Its words reach the player by radio: when
// they change while he looks, there is static.
class MissionFactionNode : public SelectableWidget {
public:
    using FactionType = Shared::Faction::FactionType;

    FactionType Type = FactionType::Invalid;
    bool MissionWidgetOpened = false;  // has shown something since the window was opened

    void SetFactionType(FactionType type);
    void Set(const Messages::Mission& mission);
    void SetCooltime(double availableAt);  // until its next mission
    void SetHasntMission(std::string text);
    void SetUnknown();  // the player has not met it yet
    void UpdateLayout();

    REFLECTED_COMPONENT(MissionFactionNode)

protected:
    void OnInit() override;
    void OnRefresh(State state) override;

private:
    enum class Content { Mission, Cooltime, Silence };
    void Show(Content content);
    void ShowMission();
    void ShowCooltime(double availableAt);
    void TryChangeNoise(std::function<void()> change);
    engine::Routine CoPlayNoiseAction(std::function<void()> change);
    void SetNoiseTexture(int frame);

    engine::Ref<engine::SceneObject> _infoContainer;
    engine::Ref<engine::SceneObject> _unknownContainer;
    engine::Ref<engine::SceneObject> _infoesObject;
    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<engine::ui::Widget> _contentWidget;
    engine::Ref<engine::ui::Widget> _portraitWidget;
    engine::Ref<FactionPortrait> _portrait;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<engine::ui::Label> _unknownLabel;
    engine::Ref<engine::ui::Label> _hasntMissionLabel;
    engine::Ref<engine::SceneObject> _doingLabel;
    engine::Ref<engine::ui::TextureWidget> _noiseTexture;
    std::shared_ptr<engine::Texture> _noiseTexture1;
    std::shared_ptr<engine::Texture> _noiseTexture2;
    engine::Ref<MissionBonusInfoWidget> _bonusWidget;

    Messages::Mission _mission;  // without an id when none is shown
    std::string _commentSubColor;
    CoroutineBinder _noise;
};
}
