#pragma once

#include "engine/objects/Component.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SpriteData.h"

// A rating: a row of stars, of which the first few are lit.
class StarHolderWidget : public engine::Component {
public:
    void SetStars(int count);
    bool IsEnabled() const { return _isEnabled; }
    void SetIsEnabled(bool isEnabled);  // else it is dimmed

    void OnCreate() override;

    REFLECTED_COMPONENT(StarHolderWidget)

private:
    void Refresh();

    engine::Ref<engine::ui::Sprite> _baseStar;
    SpriteData _iconStarOn;
    SpriteData _iconStarOff;
    SpriteData _iconStarOnDisabled;
    SpriteData _iconStarOffDisabled;
    int _maxCount = 5;
    int _starCount = 0;
    bool _isEnabled = true;
    ListObjectPool<engine::ui::Sprite> _stars;
};
