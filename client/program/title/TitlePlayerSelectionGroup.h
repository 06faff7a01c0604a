/*
 * Declares the panel for choosing a character slot. Show is the way in and fills it; the answer
 * comes back later through one of two callbacks, with an entity id for an existing character or
 * just a slot number for a new one. The chosen action lives in the confirm button, not in a field
 * of this class.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/Component.h"
#include "login/Clusters.h"

namespace engine::ui {
class Label;
class Sprite;
class TweenAlpha;
class Widget;
}

class KGridScrollView;
class SelectableButton;
class TitlePlayerSelectionNode;

// Where the player picks one of his characters on a cluster, or a free slot for a new one.
class TitlePlayerSelectionGroup : public engine::Component {
public:
    using OnExisting = std::function<void(std::string entityId, int slot)>;
    using OnNew = std::function<void(int slot)>;

    // `maxSlotCount` sets how many nodes are made; those past both the characters and
    // `avaliableSlotCount` are locked.
    void Show(Clusters::Account& account, std::string_view serverName, int avaliableSlotCount, int maxSlotCount,
              OnExisting startWithExistingId, OnNew startPrlogue);

    void OnCreate() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TitlePlayerSelectionGroup)

private:
    void OnScreenResized();
    void ShowCount(int playerCount, int slotCount);
    void AddExisting(const Clusters::PlayerInfo& player, int slot, const OnExisting& start, bool isPicked);
    void AddNew(int slot, const OnNew& start, bool isPicked);
    // Replaces the choice made before; `confirm` runs only when the button is clicked.
    void Pick(TitlePlayerSelectionNode& node, std::string_view confirmText, std::function<void()> confirm);
    // Takes the next node of the grid, so it belongs between BeginLoad and EndLoad.
    TitlePlayerSelectionNode& NextNode();

    engine::Ref<engine::ui::Label> _serverLabel;
    engine::Ref<engine::ui::Label> _playerCountLabel;
    engine::Ref<engine::ui::Widget> _userCountHolder;
    engine::Ref<engine::ui::TweenAlpha> _slotExceededAlram;
    engine::Ref<engine::ui::Sprite> _playerCountExceededIcon;
    engine::Ref<engine::ui::Widget> _mainContentWidget;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<engine::ui::Widget> _selectedWidgetMarker;
    engine::Ref<KGridScrollView> _scroll;
    // Anchor targets of the confirm button, this one for upright screens and the next for wide
    // ones.
    engine::Ref<engine::SceneObject> _confirmButtonVrtModeLocation;
    engine::Ref<engine::SceneObject> _confirmButtonHozModeLocation;
};
