/*
 * Runs the minimap on the HUD and the glow that warns of fatigue. MinimapGroup opens the world map
 * on a tap, docks the shared MapContext and shifts its container along with the to-do list. The
 * warning widget compares the fatigue state on each frame and retunes its pulse only when that has
 * changed.
 */
#include "map/MinimapGroup.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "map/MapContext.h"
#include "map/WorldMapGroup.h"
#include "progression/todos/ToDoListGroup.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(MinimapGroup, UIBase, FIELDS(_minimapTouchBox, _attachDock, _container), CALLS())
REFLECT_COMPONENT(MinimapFatigueWarningWidget, engine::Component,
                  FIELDS(_warningSprite, _warningSpriteScales, _warningAnimationRatio), CALLS())

void MinimapGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    engine::ui::EventListener::Get(*_minimapTouchBox).Clicked.Add(*this, [](engine::SceneObject*) {
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
        OpenWorldMap();
    });
    AttachMapContext();
    if (auto* todos = UIManager::FindScript<ToDoListGroup>())
        todos->AddWidthOnChanged(*this, [this](float hidden) {
            // At 1 the container stands at x = 0; at 0 it is moved by the full Width towards
            // negative x, and at 0.5 by half of it.
            _container->Place().SetLocalPosition({(hidden - 1) * static_cast<float>(ToDoListGroup::Width), 0, 0});
        });
}

void MinimapGroup::AttachMapContext() {
    if (MapContext::HasInstance())
        MapContext::Instance()->Attach(false, *_attachDock);
}

void MinimapGroup::OpenWorldMap() {
    UIManager::Open<WorldMapGroup>();
}

void MinimapFatigueWarningWidget::OnCreate() {
    _defaultPeriod = Object().Get<engine::ui::TweenScale>()->Duration;
    _warningSprite->SetVisible(false);
}

void MinimapFatigueWarningWidget::OnFrame() {
    const auto state = Logic::FatigueSystem::Instance().Fatigue().GetState();
    // _state is empty at first, so the first frame counts as a change and sets the pulse up.
    if (_state != state)
        SetState(state);
}

void MinimapFatigueWarningWidget::SetState(Logic::Fatigue::State state) {
    using enum Logic::Fatigue::State;
    _state = state;
    _warningSprite->SetVisible(state == Warning || state == Danger);
    auto& pulse = *Object().Get<engine::ui::TweenScale>();
    // The duration is worked out from the saved period, not the current one, so repeated changes
    // don't add up: a period of 1 with a ratio of 0.5 gives 0.5 in danger and 1 again afterwards.
    pulse.Duration = _defaultPeriod * (state == Danger ? _warningAnimationRatio : 1);
    // A state without an entry in the list keeps the previous target scale.
    if (const auto index = static_cast<std::size_t>(state); index < _warningSpriteScales.size())
        pulse.To = _warningSpriteScales[index];
}
