/*
 * Connects the player with the running box scene: drags go to it as swipes, and the skip button
 * unloads it. Opening and closing draw a curtain and pass the callback on to it. The scene itself
 * starts and stops the guide, whose number of showings is kept in the preferences.
 */
#include "market/cutscenes/RandomBoxCutsceneUI.h"

#include "core/Preferences.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "market/cutscenes/RandomBoxScene.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/SelectableWidget.h"
#include "uikit/curtains/TransitionCurtain.h"

REFLECT(RandomBoxCutsceneUI::FadeInfo, CurtainColor, Duration)
REFLECT_COMPONENT(RandomBoxCutsceneUI, CutsceneUIBase,
                  FIELDS(_openingFade, _closingFade, _skipButton, _guide, _skipLabel, _maxGuideCount), CALLS())

namespace {
constexpr std::string_view GuideCount = "cutscene_shop_guide_count";
}

void RandomBoxCutsceneUI::OnCreate() {
    _skipButton->Clicked.Add(*this, [] { Cutscene::Loader::UnloadCutscene(); });
    _skipLabel->SetText(L10N::T::_("건너뛰기"));
}

void RandomBoxCutsceneUI::Open(OnDone callback) {
    Object().SetActive(true);
    Cover(_openingFade, std::move(callback));
}

void RandomBoxCutsceneUI::Close(OnDone callback) {
    Cover(_closingFade, std::move(callback));
}

void RandomBoxCutsceneUI::Cover(const FadeInfo& fade, OnDone callback) {
    // Without a curtain the callback runs at once, or whoever waits for it would never go on.
    if (auto* curtain = UIManager::ShowLoadingCurtain<TransitionCurtain>())
        curtain->ShowRoutine(fade.Duration, fade.CurtainColor, std::move(callback));
    else
        callback();
}

void RandomBoxCutsceneUI::OnDrag(engine::Vec2 delta) {
    // Unbox measures against the tape in pixels, so the UI scale is divided out: at a scale of
    // 0.5, a drag of 100 counts as 200. Other scenes ignore drags.
    if (auto* scene = dynamic_cast<Cutscene::RandomBoxScene*>(Cutscene::Loader::CurrentScene()))
        scene->Unbox(delta / MainCamera::UIScale());
}

void RandomBoxCutsceneUI::StartGuide() {
    const int count = Preferences::GetInt(GuideCount);
    if (count >= _maxGuideCount)
        return;
    // Counted when it starts, so a guide that is cut short counts too. With a limit of 3, the
    // stored values 0, 1 and 2 show it.
    Preferences::SetInt(GuideCount, count + 1);
    _guide->SetActive(true);
    for (auto* tween : _guide->GetAllInChildren<engine::ui::Tweener>(true))
        tween->PlayForward();
}

void RandomBoxCutsceneUI::StopGuide() {
    if (!_guide)
        return;
    for (auto* tween : _guide->GetAllInChildren<engine::ui::Tweener>(true)) {
        // Rewound as well as stopped, so the next showing does not begin halfway.
        tween->ResetToBeginning();
        tween->SetEnabled(false);
    }
    _guide->SetActive(false);
}
