/*
 * Declares the page for the tribe's warphole and the two widgets it switches between. The page
 * owns the choice, through Show, and hands over data that fits the widget chosen. The held widget
 * lives on between calls, with its own copy of the data, a planned refresh and a frame check,
 * while the lost widget is filled once for each Show.
 */
#pragma once

#include <string>

#include "engine/ui/Widget.h"
#include "messages/buildings/Estate.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
class AdvancedResearchInfoWidget;
class ClanBattleCycleWidget;
class IntSelector;
class KWidgetScrollView;
class SelectableButton;

// The tribe's warphole: how the fight for it stands, what it earns, and the way there.
class ClanBaseWidget : public engine::ui::Widget {
public:
    // Needs a warphole with both Location and BattleInfo; the refresh methods read them unchecked.
    void Set(const Messages::EstateLicenses& data);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanBaseWidget)

private:
    void RefreshTitle();
    void RefreshWarpButton();
    void RefreshBattleInfo();
    void RefreshTuner();
    void RefreshTax();
    void CalcNextUpdateAt();
    bool IsWarpPaid() const;
    std::int64_t WarpPrice() const;
    void OnClickWarp();
    // Static, so that it does not depend on the page, which may close on the way. A price of 0
    // means a free visit.
    static void Warp(std::int64_t price);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subtitleLabel;
    engine::Ref<engine::ui::Label> _cycleCountLabel;
    engine::Ref<engine::ui::Sprite> _stateSprite;
    engine::Ref<engine::ui::Label> _stateChangeAtLabel;
    engine::Ref<engine::ui::Label> _stateChangeAtTimeLabel;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _tunerHelpTooltip;
    engine::Ref<engine::ui::Label> _tunerStrengthHelpTooltip;
    engine::Ref<engine::ui::Label> _taxHelpTooltip;
    engine::Ref<engine::ui::Label> _taxRatioHelpTooltip;
    engine::Ref<AdvancedResearchInfoWidget> _advancedResearchInfoWidget;
    engine::Ref<ClanBattleCycleWidget> _battleCycleInfoWidget;
    engine::Ref<engine::ui::Sprite> _tunerSpritebase;
    engine::Ref<engine::ui::Label> _tunerStrengthLabel;
    engine::Ref<engine::ui::Label> _taxLabel;
    engine::Ref<engine::ui::Label> _taxRateLabel;
    engine::Ref<IntSelector> _taxRateSelector;  // in place of the label, for the chief
    engine::Ref<SelectableButton> _warpButton;
    engine::Ref<engine::ui::Label> _warpCooltimeLabel;

    // Holds the built tuners first, then the places still free.
    ListObjectPool<engine::ui::Sprite> _tuners;
    // The source for every redraw between two calls of Set; OnDisable writes a changed fee back
    // into it.
    Messages::EstateLicenses _data;
    float _nextRefreshTime = 0;  // game time; 0 for never
    // Width of the battle bar at the last frame; a difference makes OnFrame draw the page again.
    int _barWidth = 0;
};

// The warphole that the tribe had, and who has it now.
class ClanBaseLostWidget : public engine::ui::Widget {
public:
    void Set(const Messages::ClanCargoWarphole& data);

    REFLECTED_COMPONENT(ClanBaseLostWidget)

private:
    engine::Ref<engine::ui::Label> _locationLabel;
    engine::Ref<engine::ui::Label> _defenceCycleLabel;
    engine::Ref<engine::ui::Label> _defenceDurationValueLabel;
    engine::Ref<engine::ui::Label> _unoccupiedAtValueLabel;
    engine::Ref<engine::ui::Label> _unoccupiedByValueLabel;
    // Id that a reply about the new holder must match; empty when nobody is named.
    std::string _unoccupiedBy;
};

// The base in the window of estates.
class ClanBasePage : public engine::Component {
public:
    // Also switches the page itself on, whichever of the three forms is chosen.
    void Show(const Messages::EstateLicenses& estateLicenses);
    void Hide() { Object().SetActive(false); }

    REFLECTED_COMPONENT(ClanBasePage)

private:
    engine::Ref<engine::SceneObject> _emptyPage;
    engine::Ref<ClanBaseWidget> _mainPage;
    engine::Ref<ClanBaseLostWidget> _lostPage;
};
