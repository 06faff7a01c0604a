#pragma once

#include <vector>

#include "map/routes/RouteChartSheet.h"

// Lies over the chart of the world and darkens its ends. The right one covers what the player cannot reach yet; clouds
// drift there.
class WorldRoutesViewerShadow : public RouteChartSheet {
public:
    void Set(float leftShadow, float rightShadow);  // how broad they are; 0 for none

    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(WorldRoutesViewerShadow)

    struct Range {
        float Min = 0, Max = 0;
        REFLECTED
    };

protected:
    void DrawSheet() override;
    void DrawBackgroundSprite(const Piece& piece, const Rect& place, int rotation) override;

private:
    struct CloudStruct {
        const Piece* Sprite = nullptr;
        float Scale = 1;
        Vec2 Position{0};  // at first
        Vec2 Vector{0};    // units a second
        float Alpha = 1;
        float CreatedAt = 0;
        float Duration = 0;
        float FadeIn = 0;
        float FadeOut = 0;
    };
    void MakeCloud();
    void DrawCloud(const CloudStruct& cloud);
    engine::Color ColorAt(float x);

    engine::Color _shadowColor;
    engine::Color _cloudColor;
    float _cloudDensity = 0;  // for each unit of area
    float _cloudMakeDelay = 1;
    Range _cloudXSpeed, _cloudYSpeed, _cloudScale, _cloudAlpha, _cloudFade, _cloudDuration;

    float _leftShadow = 0;
    float _rightShadow = 0;
    std::vector<CloudStruct> _clouds;
    bool _isInitClouds = false;
    float _lastCloudCreatedAt = 0;
};
