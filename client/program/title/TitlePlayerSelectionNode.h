/*
 * Declares the widget for a single slot, which the selection group fills again and again. Set or
 * SetLocked decides what it stands for, and Clicked acts as if the player had tapped it. What it
 * shows can change later without a new call, when the character's details arrive.
 */
#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Widget.h"
#include "login/Clusters.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
namespace Player {
struct PlayerInfo;
}

class Selectable;

// A character slot on the title: a character, room for a new one, or a slot that the account does not have.
class TitlePlayerSelectionNode : public engine::ui::Widget {
public:
    // `player` is copied where it is needed later, so it has to live only during the call.
    void Set(const Clusters::PlayerInfo* player, std::function<void()> clicked);  // without a player: a new one
    void SetLocked();
    void Clicked();

    REFLECTED_COMPONENT(TitlePlayerSelectionNode)

private:
    std::array<engine::ui::Widget*, 4> Widgets() const;
    // Compares pointers: a target outside Widgets() would hide all four.
    void ActiveWidget(const engine::ui::Widget* target);
    void SetTextContent(int level, std::string_view playerName, std::string_view freq, std::string_view clanName);
    void MarkAsSoftDeleted(bool isDeleted);
    // May run more than once for a character, first without valid info and then with it.
    void ShowPlayer(const Clusters::PlayerInfo& player, const Player::PlayerInfo& info);

    engine::Ref<Selectable> _button;
    engine::Ref<engine::ui::Widget> _lockSlotWidget;
    engine::Ref<engine::ui::Widget> _newCharacterWidget;
    engine::Ref<engine::ui::Widget> _profileWidget;
    engine::Ref<engine::ui::Widget> _loadingRing;
    engine::Ref<engine::ui::Widget> _deletedPlayerSymbol;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _freqLabel;
    engine::Ref<engine::ui::Label> _clanLabel;
    engine::Ref<engine::ui::Label> _currentRegionLabel;
    engine::Ref<engine::ui::Label> _homeRegionLabel;
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;
    engine::Ref<engine::ui::Widget> _clanOutlineSprite;
    // Empty for a new or locked slot.
    std::string _playerId;  // who is shown
};
