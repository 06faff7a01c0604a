/*
 * Keeps a list of keyed requests for blur and switches two camera effects to match the strongest
 * of them. BlurOn and BlurOff edit the list through the singleton and then have the state worked
 * out again; only a changed result reaches the effects and the signal. OnFirstFrame looks up the
 * cameras and applies the state reached by then, so a request that came before it still takes
 * effect.
 */
#include "uikit/BlurController.h"

#include <algorithm>

#include "core/LayerHelper.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/ScreenBlur.h"
#include "engine/ui/UiCamera.h"
#include "world/OverlayCamera.h"

REFLECT_COMPONENT(BlurController, engine::Component, FIELDS(), CALLS())

void BlurController::OnFirstFrame() {
    if (const auto* camera = engine::ui::UiCamera::ForLayer(Utils::LayerHelper::UILayer))
        _uiBlur = camera->Object().Get<engine::ScreenBlur>();
    if (const auto* camera = Object().Owner().Find<OverlayCamera>())
        _gameBlur = camera->Object().Get<engine::ScreenBlur>();
    if (!_gameBlur && Session::IsPrologueMode())
        if (const engine::SceneObject* camera = Object().Owner().Find("PrologueCamera"))
            _gameBlur = camera->Get<engine::ScreenBlur>();
    ShowState();
}

void BlurController::BlurOn(std::string_view key, Mask mask) {
    if (mask == Mask::None)
        return BlurOff(key);
    BlurController* blur = Instance();
    if (!blur)
        return;
    const auto known =
        std::find_if(blur->_keys.begin(), blur->_keys.end(), [key](const auto& entry) { return entry.first == key; });
    if (known == blur->_keys.end())
        blur->_keys.emplace_back(key, mask);
    else
        known->second = mask;
    blur->UpdateState();
}

void BlurController::BlurOff(std::string_view key) {
    if (!HasInstance())
        return;
    std::erase_if(Instance()->_keys, [key](const auto& entry) { return entry.first == key; });
    Instance()->UpdateState();
}

void BlurController::UpdateState() {
    Mask mask = Mask::None;
    // The order of the enumerators is their priority: with one key at Game and another at UI the
    // result is UI, and it falls back to Game when the second key is removed.
    for (const auto& [key, wanted] : _keys)
        mask = std::max(mask, wanted);
    if (std::exchange(_state, mask) == mask)
        return;
    ShowState();
    BlurStateChanged(mask);
}

void BlurController::ShowState() {
    if (_uiBlur)
        _uiBlur->SetEnabled(_state == Mask::UI);
    if (_gameBlur)
        _gameBlur->SetEnabled(_state == Mask::Game);
}
