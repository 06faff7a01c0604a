#pragma once

#include <memory>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Party {
class Member;
}
namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
class SelectableButton;

// Somebody of the player's party on the HUD: how he is.
class PartyHudPlayerWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void Set(const std::shared_ptr<Logic::Party::Member>& member, int number);

    void OnFrame() override;
    void OnClick() override;  // opens the party's window

    REFLECTED_COMPONENT(PartyHudPlayerWidget)

private:
    void ShowPlayer(const Player::PlayerInfo& info);

    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _number;
    engine::Ref<engine::ui::Label> _name;
    engine::Ref<engine::SceneObject> _crown;
    engine::Ref<engine::ui::Widget> _gauge;
    engine::Ref<engine::ui::Sprite> _life;
    engine::Ref<engine::ui::Sprite> _stamina;
    engine::Ref<engine::ui::Label> _statusLabel;
    std::shared_ptr<Logic::Party::Member> _member;
};

// The player's party at the edge of the HUD, or the question whether he wants to join one.
class PartyHudGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PartyHudGroup)

private:
    void Refresh();
    void PlaceInvitation();

    engine::Ref<PartyHudPlayerWidget> _memberBase;
    ListObjectPool<PartyHudPlayerWidget> _memberPools;
    engine::Ref<engine::ui::Widget> _invitation;
    engine::Ref<engine::ui::Label> _message;
    engine::Ref<SelectableButton> _accept;
    engine::Ref<SelectableButton> _reject;
};
