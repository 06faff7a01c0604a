#pragma once

#include <array>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "shared/System.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
struct SearchResult;
}
namespace engine::ui {
class Sprite;
class Tweener;
class Widget;
}

// Turns around the player and finds one warphole after another.
class DetectWarpHoleRadar : public engine::Component {
public:
    int CurrentSpinCount() const { return _currentSpinCount; }  // since it began
    float CurrentAngle() const;                                 // from 0 to 360

    void BeginSpinning();
    void FinishSpinning();

    void OnCreate() override;

    REFLECTED_COMPONENT(DetectWarpHoleRadar)

private:
    engine::Ref<engine::ui::Tweener> _tweenRotationForSpinner;  // one turn
    int _currentSpinCount = 0;
};

// Points to a warphole. The nearer that is, the larger the arrow and the quicker it beats.
class DetectWarpHoleArrow : public engine::Component {
public:
    struct ArrowSetting {
        int Distance = 0;  // metres, from which on it holds
        float Scale = 1;
        float Alpha = 1;
        float PulseDuration = 1;
        float PositionRatio = 1;  // how far out the arrow stands
        REFLECTED
    };

    void SetTarget(const engine::Vec3& position);
    void UpdatePosition(const engine::Vec3& playerPosition);
    int GetSettingIndexByDistance(int distance) const;  // -1 for none
    float CurrentAngle() const;

    REFLECTED_COMPONENT(DetectWarpHoleArrow)

private:
    void UpdateArrowSetting();

    engine::Ref<engine::ui::Widget> _widgetSelf;
    engine::Ref<engine::ui::Widget> _arrowPositioner;
    engine::Ref<engine::ui::Tweener> _tweenPosition;
    std::vector<ArrowSetting> _arrowSettings;  // the farthest first

    engine::Vec3 _targetPosition{0};
    int _currentSettingIndex = -1;
};

// Shows what a search for warpholes has found: an arrow for each, the nearest first, one in each turn of the radar.
class DetectWarpHoleScanner : public engine::Component {
public:
    engine::Signal<> Finished;

    bool IsShow() const { return _isShow; }
    void Show(const std::vector<Messages::SearchResult>& results, const engine::Vec3& position);
    void Hide();
    void UpdatePosition(const engine::Vec3& position);

    void OnCreate() override;

    REFLECTED_COMPONENT(DetectWarpHoleScanner)

private:
    void SetSearchResults(const std::vector<Messages::SearchResult>& results, const engine::Vec3& position);
    void ShowArrows(int index);
    void BeginFadeOut();

    engine::Ref<DetectWarpHoleRadar> _detectWarpHoleRadar;
    engine::Ref<engine::ui::Tweener> _tweenAlphaFadeOut;
    engine::Ref<DetectWarpHoleArrow> _arrowBase;
    int _preSpinCount = 1;  // turns before the first arrow
    int _postSpinCount = 2;

    ListObjectPool<DetectWarpHoleArrow> _detectWarpHoleArrows;
    int _additionalSpinCount = 0;  // for skilled players
    bool _isShow = false;
};

// Points to the nearest place that the player has not explored yet.
class DetectWarpHoleNearbyMarker : public engine::Component {
public:
    using PointOfInterest = Shared::System::PointOfInterest;

    struct MarkerSetting {
        engine::Color Color;
        float Scale = 1;
        float PulseDuration = 1;
        REFLECTED
    };

    bool Show(PointOfInterest type, const engine::Vec3& target);  // false for places that it does not point to
    void Hide();
    void UpdatePosition(const engine::Vec3& playerPosition);

    REFLECTED_COMPONENT(DetectWarpHoleNearbyMarker)

private:
    engine::Ref<engine::ui::Sprite> _texture;
    engine::Ref<engine::ui::Tweener> _tweenPosition;
    engine::Ref<engine::SceneObject> _markerPositioner;
    int _minDistance = 0;  // metres; nearer than that, the player sees the place himself
    MarkerSetting _portSetting, _warpHoleSetting, _craterSetting, _crackSetting;

    engine::Vec3 _targetPosition{0};
};

// Stands around the player on the screen.
class DetectWarpHoleUI : public KSingleton<DetectWarpHoleUI> {
public:
    enum class EnabledType { Scanner, NearbyMarker };

    void ShowScanner(const std::vector<Messages::SearchResult>& results);
    void Active(EnabledType type, bool active);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(DetectWarpHoleUI)

private:
    engine::Ref<engine::SceneObject> _projectionObject;
    engine::Ref<DetectWarpHoleScanner> _scanner;
    engine::Ref<DetectWarpHoleNearbyMarker> _nearbyMarker;
    std::array<bool, 2> _enabledType{};
};
