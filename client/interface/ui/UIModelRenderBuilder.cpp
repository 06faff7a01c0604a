/*
 * Keeps a pool of renderers in which an inactive object counts as free, so Make switches one on
 * and Release only has to switch it off.
 */
#include "ui/UIModelRenderBuilder.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(UIModelRenderBuilder, engine::Component, FIELDS(_baseComponent), CALLS())

void UIModelRenderBuilder::OnAwake() {
    _list.SetBase(_baseComponent);
    _list.Init();
    Place().SetPosition({0, -1000, 0});
}

UIModelRender* UIModelRenderBuilder::Make() {
    return HasInstance() ? Instance()->TakeIdle() : nullptr;
}

void UIModelRenderBuilder::Release(UIModelRender* renderer) {
    if (renderer)
        renderer->Object().SetActive(false);
}

UIModelRender* UIModelRenderBuilder::TakeIdle() {
    constexpr float Apart = 1000;
    int lastIndex = -1;
    UIModelRender* idle = nullptr;
    for (UIModelRender* renderer : _list) {
        if (renderer->Object().IsActive())
            lastIndex = std::max(lastIndex, renderer->Index);
        else if (!idle)
            idle = renderer;
    }
    if (!idle)
        idle = _list.Add();
    if (!idle)
        return nullptr;
    // One past the highest index in use, not the first gap: with 0 and 2 lent out, the next gets 3
    // and stands at x = 3000. With none in use it starts at 0 again.
    idle->Index = lastIndex + 1;
    idle->Place().SetLocalPosition({Apart * static_cast<float>(idle->Index), 0, 0});
    idle->Object().SetActive(true);
    return idle;
}
