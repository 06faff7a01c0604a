/*
 * Prepares the shared popups and runs the loading sign. OnCreate puts objects on their layers,
 * loads the popup templates and ties the Back command to the tooltips; the first frame hides the
 * group until the loading curtain is gone. The sign is driven by one alpha tween, whose end calls
 * LoadingIconFaded, so its delay and direction hold the state of the show.
 */
#include "uikit/PopupGroup.h"

#include <algorithm>

#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"
#include "input/InputSystem.h"
#include "ui/TemplateLinker.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"

REFLECT_COMPONENT(PopupGroup, UIBase, FIELDS(_loadingIcon, _loadingRing, _uiOverList), CALLS())

using engine::ui::TweenAlpha;

namespace {
constexpr float LeastLoadingTime = 0.5f, LongestLoadingTime = 5;  // seconds that the sign is shown
}

void PopupGroup::OnCreate() {
    if (_loadingIcon) {
        _loadingIcon->GetOrAdd<TweenAlpha>().Finished.Add(*this, &PopupGroup::LoadingIconFaded);
        _loadingIcon->SetActive(false);
    }
    if (_loadingRing)
        _loadingRing->Init();
    for (engine::SceneObject* object : _uiOverList)
        if (object)
            object->SetLayerOfAll(Utils::LayerHelper::UIOverLayer);
    // Walks a copy of the child list, so loading may change the real one. Each loaded popup takes
    // over the layer of the child it came from.
    for (const engine::SceneObject* child : std::vector(Object().Children()))
        if (auto* popups = child->Get<TemplateLinker>())
            popups->Load([child](engine::SceneObject& popup) { popup.SetLayerOfAll(child->Layer()); });
    InputSystem::Instance().On(InputCommand::Back, *this, &PopupGroup::HideTooltips);
}

void PopupGroup::OnFirstFrame() {
    SetVisible(false, "Loading", 0);
    // The callback may run after this group is gone, hence the Ref and its check.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref<PopupGroup>(this)] {
        if (self)
            self->SetVisible(true, "Loading", 0);
    });
}

// Modal popups close one by one, by the manager.
void PopupGroup::HideTooltips() {
    // Collected first and hidden afterwards, so that the dictionary is not being walked while Hide
    // runs.
    std::vector<engine::Ref<TooltipBase>> shown;
    for (const auto& [type, popup] : _tooltipDict)
        if (popup && popup->IsVisible() && !popup->IsModal())
            shown.push_back(popup);
    for (TooltipBase* popup : shown)
        if (popup)
            popup->Hide();
}

LoadingRingWidget* PopupGroup::LoadingRing() const {
    return _loadingRing;
}

void PopupGroup::SetLoading(bool isLoading) {
    _isLoading = isLoading;
    if (!_loadingIcon)
        return;
    auto& fade = _loadingIcon->GetOrAdd<TweenAlpha>();
    if (isLoading) {
        _loadingIcon->SetActive(true);
        // Earlier runs leave their delay in the tween, so it is cleared to show the sign at once.
        fade.Delay = 0;
        fade.PlayForward();
        _loadingIconActiveTime = engine::Time::Now;
    } else {
        // Shown at 10.0 and taken back at 10.2, the sign waits another 0.3 seconds; after 10.5 it
        // fades without delay.
        fade.Delay = std::max(0.0f, LeastLoadingTime - (engine::Time::Now - _loadingIconActiveTime));
        fade.Factor = 1;
        fade.PlayReverse();
    }
}

void PopupGroup::LoadingIconFaded() {
    auto& fade = _loadingIcon->GetOrAdd<TweenAlpha>();
    // Reached at the end of both directions. After fading in, the way back is set to begin 5
    // seconds later; after fading out, the object is switched off. _isLoading is not touched, so
    // it can stay true when the sign has gone.
    if (fade.IsReverse())
        return _loadingIcon->SetActive(false);
    fade.Delay = LongestLoadingTime;
    fade.PlayReverse();
}
