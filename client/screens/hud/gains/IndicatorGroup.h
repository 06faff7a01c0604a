#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
struct ExpGained;
struct SkillCategoryExperienced;
}
namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

class ScreenAreaMask;

namespace UI::Alarm {

// One gain: a picture, a text and, where there is a goal, how near it is.
class IndicatorWidget : public engine::Component {
public:
    struct Gauge {
        int Delta = 0;
        int Current = 0;
        int Max = 0;
    };
    void Set(std::string_view icon, std::string_view text, const engine::Color& iconColor,
             const std::optional<Gauge>& gauge);

    REFLECTED_COMPONENT(IndicatorWidget)

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Widget> _gaugeWidget;
    engine::Ref<engine::ui::Sprite> _gaugeUpperSprite;   // before the gain
    engine::Ref<engine::ui::Sprite> _gaugeSubSprite;     // with it
    engine::Ref<engine::SceneObject> _gaugeLabelWidget;  // the goal is reached
};

// What the player gains while he works: rows that rise and fade, the newest below. They keep clear of buttons and
// panels.
class IndicatorGroup : public UIBase {
public:
    void Show(std::string_view icon, std::string_view text, const engine::Color& iconColor = {},
              const std::optional<IndicatorWidget::Gauge>& gauge = {});

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(IndicatorGroup)

private:
    struct Item {
        IndicatorWidget* Widget;
        float Since;
        float Position;  // in rows; below 0 while it comes in
    };
    void OnExpGained(const Messages::ExpGained& message);
    void OnSkillCategoryExperienced(const Messages::SkillCategoryExperienced& message);
    bool Move(Item& item, float place) const;  // false when it is over
    void Settle();

    engine::Ref<IndicatorWidget> _baseWidget;
    engine::Ref<ScreenAreaMask> _room;  // of all rows
    int _maxIndicatorCount = 4;
    float _itemHeight = 40;
    float _duration = 2.5f;
    float _fadeIn = 0.2f;
    float _fadeOut = 0.5f;
    float _scrollSpeed = 0.15f;  // seconds for a row

    std::vector<Item> _items;  // the oldest first
    std::vector<IndicatorWidget*> _resting;
    engine::Vec3 _bottom{0};
};
}
