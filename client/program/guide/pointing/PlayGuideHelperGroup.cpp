#include "guide/pointing/PlayGuideHelperGroup.h"

#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "guide/pointing/Locator.h"
#include "guide/scenes/DialogueGroup.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"

using engine::Vec3;

REFLECT_COMPONENT(PlayGuideHelperGroup, UIBase, FIELDS(_clickTargetPanel, _clickTarget, _clickTargetHand), CALLS())

PlayGuideHelperGroup::PlayGuideHelperGroup() = default;
PlayGuideHelperGroup::~PlayGuideHelperGroup() = default;

void PlayGuideHelperGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _clickTarget->SetActive(_clickTarget->OwnActive() && _clickTargetLocator);
}

void PlayGuideHelperGroup::EnableClickTarget(std::unique_ptr<Locator> locator) {
    _clickTargetLocator = std::move(locator);
    _clickTargetPrevScale = _clickTargetHand->Place().LocalScale().x;
}

void PlayGuideHelperGroup::DisableClickTarget() {
    _clickTargetLocator = nullptr;
    _clickTarget->SetActive(false);
}

void PlayGuideHelperGroup::OnLateFrame() {
    if (!_clickTargetLocator)
        return;
    Locator& locator = *_clickTargetLocator;
    locator.Process();
    _clickTarget->Place().SetLocalPosition(locator.GetUIPosition() + Vec3(locator.GetOffset(), 0));
    _clickTarget->Place().SetLocalEulerAngles({0, 0, locator.Rotate()});

    // First he reads what it is about, which waits while a window covers the world.
    const auto* dialogue = UIManager::FindScript<DialogueGroup>();
    const bool isShown = locator.IsVisible() && !TimerSystem::Instance().HasTimerExceptPostProcess() &&
                         !(dialogue && dialogue->HasMoreToSay());
    if (isShown && !_clickTarget->OwnActive()) {
        _clickTarget->SetActive(true);
        for (engine::ui::Tweener* tween : _clickTargetHand->Object().GetAllInChildren<engine::ui::Tweener>(true)) {
            tween->ResetToBeginning();
            tween->PlayForward();
        }
    }
    _clickTarget->SetActive(isShown);

    if (_clickTargetPanel->Object().Layer() != locator.PanelLayer()) {
        _clickTargetPanel->Object().SetLayerOfAll(locator.PanelLayer());
        engine::Broadcast(_clickTargetPanel->Object(), "CheckLayer");
    }
    _clickTargetPanel->Depth = locator.PanelDepth();

    // While it gets smaller it presses.
    const float scale = _clickTargetHand->Place().LocalScale().x;
    _clickTargetHand->SetSpriteName(scale < _clickTargetPrevScale ? "guide_hand_touched" : "guide_hand_normal");
    _clickTargetPrevScale = scale;
}
