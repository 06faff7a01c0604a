#pragma once

#include <memory>
#include <string>

#include "buildings/Artifact.h"
#include "player/EntityRef.h"
#include "player/PlayerInfo.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
class Widget;
}
class SelectableButton;

// The face of somebody who has helped. A tap tells more about him.
class BuildPostprocessPortrait : public engine::Component, public engine::ui::TouchHandler {
public:
    void Set(const std::string& entityId);
    void OnClick() override;

    REFLECTED_COMPONENT(BuildPostprocessPortrait)

private:
    void OnPlayer(const Player::PlayerInfo& info);

    engine::Ref<engine::ui::TextureWidget> _texture;
    engine::Ref<engine::ui::Sprite> _bgSprite;
    std::string _playerId;
};

// How long a building still takes until it is finished, who has helped, and a button to help.
class BuildPostprocessHelpTooltip : public TooltipBase {
public:
    void Set(::Artifact& artifact);  // then Show

    REFLECTED_COMPONENT(BuildPostprocessHelpTooltip)

protected:
    void OnAwake() override;
    void OnUpdate() override;
    void OnShow() override;
    void OnHide() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    void UpdateTimer(const TimerData::Timer& timer);
    void Help();

    engine::Ref<engine::ui::Widget> _portraitsContainer;
    engine::Ref<BuildPostprocessPortrait> _portraitBase;
    engine::Ref<SelectableButton> _buttonHelp;
    engine::Ref<engine::ui::Sprite> _timerUpperSprite;
    engine::Ref<engine::SceneObject> _timerTickArrow;
    engine::Ref<engine::ui::Label> _timerLabel;
    int _headHeight = 190;
    ListObjectPool<BuildPostprocessPortrait> _portraits;
    EntityRef<::Artifact> _artifact;
    int _remainTick = 0;
};
