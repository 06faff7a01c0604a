/*
 * Declares one character slot and the list that owns the slots and their button. The list fills
 * its slots from the account's characters and counts, and tells its owner through two signals: one
 * when a slot is selected, one when the button is pressed for it. Character info handed out by
 * pointer belongs to the slot and lasts only until that slot is set again.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "login/Clusters.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
class Widget;
}
namespace Player {
struct PlayerInfo;
}

class KScrollView;
class SelectableButton;

namespace UI {

// A character slot of the account.
class PlayerSlotNode : public SelectableWidget {
public:
    enum class SlotType { HasPlayer, Empty, Locked };
    REFLECTED_MEMBER_ENUM(SlotType)

    void Set(SlotType slotType, const Clusters::PlayerInfo* player);
    SlotType Type() const { return _type; }
    // Null unless the slot holds a character.
    const Clusters::PlayerInfo* PlayerInfo() const { return _player ? &*_player : nullptr; }
    // Empty when there is no character, so check Type before comparing ids.
    std::string PlayerEntityId() const { return _player ? _player->PlayerEntityId : std::string(); }

    REFLECTED_COMPONENT(PlayerSlotNode)

private:
    // Adds what had to be asked for, once it has come.
    void ShowInfo(const Player::PlayerInfo& info);

    SlotType _type = SlotType::Locked;
    // Set only for HasPlayer, as a copy of what the caller gave.
    std::optional<Clusters::PlayerInfo> _player;
    engine::Ref<engine::ui::Widget> _iconObject;
    engine::Ref<engine::ui::Sprite> _plusSprite;
    engine::Ref<engine::ui::Sprite> _lockSprite;
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;
    engine::Ref<engine::ui::Label> _clanLabel;
    engine::Ref<engine::ui::Sprite> _redCircle;  // he is about to be deleted
    engine::Ref<engine::ui::Label> _playerNameLabel;
    engine::Ref<engine::ui::Label> _levelAndKhzLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
};

// All slots, and the button that does what the selected one is for.
class PlayerSlotList : public engine::Component {
public:
    using SlotType = PlayerSlotNode::SlotType;
    // Copy the info to keep it: the next Set of the slot replaces what the pointer leads to. Null
    // for empty and locked slots.
    engine::Signal<SlotType, const Clusters::PlayerInfo*> SlotSelected;
    engine::Signal<SlotType, const std::string&> ButtonClicked;  // with the character's id, if there is one

    // The slots follow from players, emptyCount and lockedCount; playerSlotCount is only the limit
    // written after the number of characters.
    void Set(const std::vector<Clusters::PlayerInfo>& players, int emptyCount, int playerSlotCount, int lockedCount,
             bool exceeded);
    PlayerSlotNode* GetSelectedNode() const;
    void Select(std::string_view entityId);
    void ShowLoading(bool isLoading);

    void OnCreate() override;

    REFLECTED_COMPONENT(PlayerSlotList)

private:
    PlayerSlotNode* Node(int index) const;
    void OnSlotNodeSelected(PlayerSlotNode& node);

    engine::Ref<KScrollView> _scrollView;
    // Hidden until a slot is selected for the first time.
    engine::Ref<SelectableButton> _button;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::ui::Sprite> _countIcon;
    engine::Ref<engine::ui::Sprite> _exceededIcon;
    engine::Ref<engine::ui::Widget> _loading;
};
}
