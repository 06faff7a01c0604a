/*
 * Covers the loading of the world with something to read, and stays until the player taps. Each
 * time it is enabled, OnEnable starts the routine Show, which picks a text, waits for the chunks,
 * offers to continue and fades away after a tap. Meanwhile OnFrame keeps asking for the region,
 * which may become known later than the curtain opens. The touch handler and the routine share
 * only the flag _isTap.
 */
#include "login/DefaultLoadingCurtain.h"

#include "core/Session.h"
#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "progression/EncyclopediaSystem.h"
#include "text/T.h"
#include "uikit/PresetColor.h"
#include "uikit/curtains/LoadingCurtainGroup.h"

using EncyclopediaData::MemoType;
using engine::ui::TouchRouter;
using engine::ui::TweenAlpha;
using L10N::T;

REFLECT(DefaultLoadingCurtain::RegionInfo, Parent, Icon, Lv, Region, Biome)
REFLECT(DefaultLoadingCurtain::FictionInfo, Parent, Contents)
REFLECT(DefaultLoadingCurtain::TooltipInfo, Parent, Label, Contents)
REFLECT_COMPONENT(DefaultLoadingCurtain, LoadingCurtainBase,
                  FIELDS(_regionInfo, _fictionInfo, _tooltipInfo, _bg, _continueLabel, _loadingIcon), CALLS())

namespace {
void SetText(engine::ui::Label* label, std::string_view text) {
    if (label)
        label->SetText(text);
}

void AppearAfter(engine::ui::Widget* block, float delay) {
    constexpr float AppearTime = 0.5f;
    if (!block)
        return;
    // The block is made invisible at once, so it can't be seen during the delay before it fades
    // in.
    block->SetAlpha(0);
    TweenAlpha::Begin(block->Object(), AppearTime, 1).Delay = delay;
}
}

void DefaultLoadingCurtain::OnEnable() {
    TouchRouter::Pressed.Add(*this, [this](engine::SceneObject*, bool) { _isTap = true; });
    SetState(LoadingState::Open);
    StartRoutine(Show());
}

void DefaultLoadingCurtain::OnDisable() {
    // Matches the Add in OnEnable; without it the handler would still be there when the next
    // enabling adds another.
    TouchRouter::Pressed.Remove(*this);
}

void DefaultLoadingCurtain::OnFrame() {
    if (!_isRegionLoaded)
        _isRegionLoaded = TryUpdateRegionInfo();
}

engine::Routine DefaultLoadingCurtain::Show() {
    constexpr float BrightenTime = 1;  // seconds
    // Makes OnFrame fill in the region again, since the curtain may open for another one than last
    // time.
    _isRegionLoaded = false;
    if (Widget())
        Widget()->SetAlpha(1);
    ShowReady(false);
    if (_bg)
        _bg->SetColor(PresetColor::UIBlack);
    UpdateMemoText();
    co_await engine::NextFrame();

    if (_bg)
        engine::ui::TweenColor::Begin(_bg->Object(), BrightenTime, PresetColor::LoadingColor);
    // UpdateMemoText has left just one of the two blocks active, so this tells which one has to
    // fade in.
    const bool isTooltip = _tooltipInfo.Parent && _tooltipInfo.Parent->Object().IsActive();
    AppearAfter(isTooltip ? _tooltipInfo.Parent : _fictionInfo.Parent, 1);
    co_await WaitForChunkLoading();
    // After a failure the routine ends here: the loading icon stays, and neither the invitation to
    // continue nor the fading follows.
    if (IsChunkLoadFailed)
        co_return;

    ShowReady(true);
    // Taps made while loading also set the flag. They are forgotten here, so that only a tap after
    // the invitation closes the curtain.
    _isTap = false;
    while (!_isTap)
        co_await engine::NextFrame();
    co_await FadeAway();
}

void DefaultLoadingCurtain::ShowReady(bool isReady) {
    if (_loadingIcon)
        _loadingIcon->SetActive(!isReady);
    if (_continueLabel)
        _continueLabel->Object().SetActive(isReady);
}

bool DefaultLoadingCurtain::TryUpdateRegionInfo() {
    const ExploreData::Region& region = Session::Region;
    // The block stays hidden while the region has no template. Once it has one, the block fades in
    // after two seconds and OnFrame stops asking.
    if (_regionInfo.Parent)
        _regionInfo.Parent->Object().SetActive(region.Template != nullptr);
    if (!region.Template)
        return false;
    AppearAfter(_regionInfo.Parent, 2);
    if (_regionInfo.Icon)
        ExploreData::Region::InstantiateIcon(*_regionInfo.Icon, region.GetEmblem());
    SetText(_regionInfo.Lv, T::_("{0:lv:} {1}", region.Level(), T::GetName(region.Role())));
    SetText(_regionInfo.Region, region.Name);
    SetText(_regionInfo.Biome, T::GetName(region.MajorBiome()));
    return true;
}

void DefaultLoadingCurtain::UpdateMemoText() {
    // The first loading shows a piece of fiction, later ones a tooltip. Both blocks start at alpha
    // 0 and wait for AppearAfter in Show.
    const bool isFirst = LoadingCurtainGroup::LoadingCount == 0;
    if (_tooltipInfo.Parent) {
        _tooltipInfo.Parent->SetAlpha(0);
        _tooltipInfo.Parent->Object().SetActive(!isFirst);
    }
    if (_fictionInfo.Parent) {
        _fictionInfo.Parent->SetAlpha(0);
        _fictionInfo.Parent->Object().SetActive(isFirst);
    }
    const MemoType type = isFirst ? MemoType::Fiction : MemoType::Tooltip;
    // A negative number means that no memo was found; the texts are then emptied, so that none is
    // left from an earlier showing.
    const int memo = EncyclopediaSystem::GetRandomMemo(type, true);
    if (isFirst)
        SetText(_fictionInfo.Contents, memo < 0 ? "" : EncyclopediaSystem::GetMemoFullText(type, memo));
    else if (memo < 0)
        _tooltipInfo.Set("", "");
    else
        _tooltipInfo.Set(EncyclopediaSystem::GetMemoTitle(type, memo), EncyclopediaSystem::GetMemoText(type, memo));
}

// The title stands on the text, which grows around its own middle.
void DefaultLoadingCurtain::TooltipInfo::Set(std::string_view title, std::string_view text) {
    SetText(Label, title);
    SetText(Contents, text);
    if (!Label || !Contents)
        return;
    // Half of the printed height is the upper edge of a text centred on 0: a text 120 high puts
    // the title at 60. The text must be set before it is measured.
    Label->Place().SetLocalPosition(
        Utils::Extensions::WithY(Label->Place().LocalPosition(), Contents->PrintedSize().y / 2));
}
