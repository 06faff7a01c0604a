#pragma once

#include "uikit/AnimationWidget.h"

// A chart that fades in while the one before it fades out.
class ChartPage : public AnimationWidget {
public:
    void Show(float duration, float delay);
    void Hide(float duration);

    REFLECTED_COMPONENT(ChartPage)
};
