#pragma once

#include "core/KSingleton.h"
#include "ui/UIModelRender.h"
#include "uikit/ListObjectPool.h"

// Lends cameras that draw models for the interface. They stand far below the world, and so far apart that none sees the
// model of another.
class UIModelRenderBuilder : public KSingleton<UIModelRenderBuilder> {
public:
    static UIModelRender* Make();  // null in scenes without a builder
    static void Release(UIModelRender* renderer);

    REFLECTED_COMPONENT(UIModelRenderBuilder)

protected:
    void OnAwake() override;

private:
    UIModelRender* TakeIdle();

    engine::Ref<UIModelRender> _baseComponent;
    ListObjectPool<UIModelRender> _list;
};
