/*
 * Declares the card of one faction and the page that holds the cards. A card reports clicks with
 * itself as the argument, and the page turns that into the type of the faction, so its listeners
 * need not know the cards.
 */
#pragma once

#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "shared/Faction.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic::Faction {
class Faction;
}
class KScrollView;
class Selectable;
class SelectableButton;

namespace UI::Faction {

class FactionPortrait;

// The card of a faction.
class Summary : public engine::ui::Widget {
public:
    engine::Signal<Summary&> TalksClicked, SupportRequestClicked;

    // Keeps a pointer to the faction, which has to outlive its use here. May be called again with
    // another one.
    void Set(const Logic::Faction::Faction& faction);
    // Lays the portrait beside the texts if width is greater than height, otherwise above them.
    void UpdateLayout(int width, int height);
    const Logic::Faction::Faction* Faction() const { return _faction; }
    SelectableButton* SupportButton() const;

    REFLECTED_COMPONENT(Summary)

private:
    void Init();
    void FillFactionInfo();
    void FillTalksInfo();
    void FillSupportRequestInfo();
    void CheckNotification();

    engine::Ref<engine::ui::Widget> _portraitArea;  // above the texts, or beside them where the card lies
    engine::Ref<engine::ui::Widget> _textArea;
    engine::Ref<engine::SceneObject> _mainContainer;
    engine::Ref<FactionPortrait> _portrait;
    engine::Ref<engine::ui::Sprite> _seasonEmblemSprite;
    engine::Ref<engine::ui::Label> _factionNameLabel;
    engine::Ref<engine::ui::Label> _factionGradeLabel;
    engine::Ref<engine::ui::Sprite> _gaugeUpperSprite;
    engine::Ref<engine::ui::Label> _gaugeValueLabel;
    engine::Ref<Selectable> _talksButton;
    engine::Ref<engine::ui::Label> _talkLabel;
    engine::Ref<engine::SceneObject> _talkNotification;
    engine::Ref<engine::ui::Label> _supportTimerLabel;
    engine::Ref<SelectableButton> _supportButton;
    engine::Ref<engine::ui::Sprite> _supportNotification;
    engine::Ref<engine::SceneObject> _unknownContainer;
    engine::Ref<engine::ui::Label> _unknownLabel;

    // Null until the first Set, so whoever asks for it has to check.
    const Logic::Faction::Faction* _faction = nullptr;
    // Keeps the button handlers from being added twice.
    bool _isInit = false;
};

// All factions, those that the player has met first.
class SummaryPage : public engine::Component {
public:
    engine::Signal<Shared::Faction::FactionType> TalksClicked, SupportRequestClicked;

    // Builds the cards from the present state of the factions; call it again when that or the
    // orientation changes.
    void Refresh();
    engine::SceneObject* GetSupportAvailableButton() const;  // the first one that may be pressed

    REFLECTED_COMPONENT(SummaryPage)

private:
    engine::Ref<KScrollView> _scrollView;
};
}
