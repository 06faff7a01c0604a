#pragma once

#include <array>
#include <memory>

#include "clans/ClanMenuPage.h"
#include "core/Point2.h"
#include "engine/ui/Widget.h"
#include "messages/social/ClanAllies.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Clan {
class Clan;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class KWidgetScrollView;
class SelectableButton;

// How a place for an ally stands.
enum class AllyState { Ally, Suggested, BeenSuggested, BreakSuggested, BeenBreakSuggested, Lock, Empty, Sealed };

// One place for an ally: who has it or may get it, since when or until when, and what the chief can do there.
class ClanAllyWidget : public engine::ui::Widget {
public:
    engine::Signal<const Messages::AllySlot&> ButtonClicked;

    void Set(AllyState state, const Messages::AllySlot& slot, bool hasPermission);
    void SetSealed(int level);  // opens when the tribe reaches that level
    AllyState State() const { return _state; }

    void OnCreate() override;

    REFLECTED_COMPONENT(ClanAllyWidget)

private:
    void Clear(AllyState state);
    void ShowClan(const std::string& clanId);
    void ShowTime();

    engine::Ref<engine::ui::TextureWidget> _emblemTexture;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<engine::ui::Label> _stateLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<SelectableButton> _actionButton;
    AllyState _state = AllyState::Empty;
    Messages::AllySlot _slot;
};

// The allies of the player's tribe.
class ClanAllyPage : public ClanMenuPage {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanAllyPage)

private:
    void Refresh();
    void Set(const Logic::Clan::Clan& clan, const std::vector<Messages::AllySlot>& slots);
    void OnClick(const ClanAllyWidget& widget, const Messages::AllySlot& slot);

    engine::Ref<engine::ui::Label> _allyCountLabel;
    engine::Ref<KWidgetScrollView> _allySlotList;
    engine::Ref<ClanAllyWidget> _slotBase;
    ListObjectPool<ClanAllyWidget> _slots;
};
