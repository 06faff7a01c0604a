#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace Logic::Party {
class Member;
}
namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class Sprite;
}
class SelectableButton;
class UIModelViewer;

namespace UI {

// A place in the party: who has it and how he is, and what its leader can do with him. A leader invites somebody with a
// tap on a free one.
class PartyPlayerInfoWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    enum class ActionMode { None, CancelInvitaion, ElectLeader };
    using MemberPtr = std::shared_ptr<Logic::Party::Member>;

    engine::Signal<const std::string&> Kicked;
    engine::Signal<const std::string&, ActionMode> ButtonClicked;
    engine::Signal<> EmptyClicked;

    void Set(const MemberPtr& member, bool electsLeader);  // null for a free place

    void OnCreate() override;
    void OnFrame() override;
    void OnClick() override;

    REFLECTED_COMPONENT(PartyPlayerInfoWidget)

private:
    void ShowPlayer(const Player::PlayerInfo& info);
    void SetActionMode(ActionMode mode);

    engine::Ref<engine::SceneObject> _contents;
    engine::Ref<engine::SceneObject> _empty;
    engine::Ref<engine::SceneObject> _wait;
    engine::Ref<engine::SceneObject> _offline;
    engine::Ref<UIModelViewer> _preview;
    engine::Ref<engine::ui::Label> _playerName;
    engine::Ref<engine::ui::Label> _levelAndFreq;
    engine::Ref<engine::ui::Label> _clanAndRegion;
    engine::Ref<engine::ui::Widget> _gauge;
    engine::Ref<engine::ui::Sprite> _life;
    engine::Ref<engine::ui::Sprite> _stamina;
    engine::Ref<SelectableButton> _kickButton;
    engine::Ref<SelectableButton> _actionButton;
    MemberPtr _member;
    ActionMode _mode = ActionMode::None;
};
}
