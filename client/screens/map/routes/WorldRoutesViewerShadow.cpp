/*
 * Draws the shadow at both ends of the world chart and keeps clouds drifting in the right one. Set
 * stores the two widths, OnFrame makes and removes clouds, and DrawSheet paints the sheet's pieces
 * and then the clouds. A cloud keeps only the values it was born with; its place and fade are
 * worked out from its age at each drawing, which is why the sheet is marked changed on every frame
 * that has a right shadow.
 */
#include "map/routes/WorldRoutesViewerShadow.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"

using engine::Vec2;

REFLECT(WorldRoutesViewerShadow::Range, Min, Max)
REFLECT_COMPONENT(WorldRoutesViewerShadow, RouteChartSheet,
                  FIELDS(_shadowColor, _cloudColor, _cloudDensity, _cloudMakeDelay, _cloudXSpeed, _cloudYSpeed,
                         _cloudScale, _cloudAlpha, _cloudFade, _cloudDuration),
                  CALLS())

namespace {
constexpr const char* CloudSprites[] = {"explore_map_cloud_00", "explore_map_cloud_01"};

float Any(const WorldRoutesViewerShadow::Range& range) {
    return engine::Random::Range(range.Min, range.Max);
}
}

void WorldRoutesViewerShadow::Set(float leftShadow, float rightShadow) {
    _leftShadow = leftShadow;
    _rightShadow = rightShadow;
    MarkChanged();
}

void WorldRoutesViewerShadow::OnEnable() {
    RouteChartSheet::OnEnable();
    // Makes the next frame start with a fresh set, since the times of the old clouds ran on while
    // the sheet was off.
    _isInitClouds = false;
}

void WorldRoutesViewerShadow::OnFrame() {
    if (_rightShadow <= 0) {
        // Marks the sheet only on the frame that really drops clouds, so an unshadowed chart is
        // not drawn anew each frame.
        if (!std::exchange(_clouds, {}).empty())
            MarkChanged();
        _isInitClouds = false;
        return;
    }
    const float now = engine::Time::Now;
    // Rounded up, so any density above 0 gives at least one cloud: 2000 by 800 at 0.000001 is 1.6,
    // hence 2.
    const auto count = static_cast<std::size_t>(std::ceil(LocalSize().x * LocalSize().y * _cloudDensity));
    if (!std::exchange(_isInitClouds, true)) {
        _clouds.clear();
        while (_clouds.size() < count)
            MakeCloud();
        // Births are moved back by up to nine tenths of each life, so the first clouds neither
        // fade in nor vanish together.
        for (CloudStruct& cloud : _clouds)  // they have been there before the player looked
            cloud.CreatedAt -= engine::Random::Value() * 0.9f * cloud.Duration;
    } else {
        std::erase_if(_clouds, [now](const CloudStruct& cloud) { return now > cloud.CreatedAt + cloud.Duration; });
        // After the first filling, at most one cloud is made in a frame, and only when the delay
        // since the last one is over.
        if (_clouds.size() < count && now - _lastCloudCreatedAt > _cloudMakeDelay)
            MakeCloud();
    }
    MarkChanged();
}

void WorldRoutesViewerShadow::MakeCloud() {
    const Rect area = LocalRect();
    CloudStruct cloud;
    cloud.Sprite = Find(CloudSprites[engine::Random::Range(0, static_cast<int>(std::size(CloudSprites)))]);
    const float width = cloud.Sprite ? cloud.Sprite->FullSize().x : 0;
    // Births keep a cloud's width away from the shadow's inner end. With the right edge at 1000
    // and a cloud 100 wide, a shadow of 300 gives 800; a shadow of 50 would give 1050, so it is
    // held at 1000 and the range never turns around.
    const float left = std::min(area.Right() - _rightShadow + width, area.Right());
    cloud.Position = {engine::Random::Range(left, area.Right()), engine::Random::Range(area.Y, area.Top())};
    cloud.Vector = {Any(_cloudXSpeed), Any(_cloudYSpeed)};
    cloud.Scale = Any(_cloudScale);
    cloud.Alpha = Any(_cloudAlpha);
    cloud.FadeIn = Any(_cloudFade);
    cloud.FadeOut = Any(_cloudFade);
    cloud.Duration = Any(_cloudDuration);
    cloud.CreatedAt = _lastCloudCreatedAt = engine::Time::Now;
    _clouds.push_back(cloud);
}

void WorldRoutesViewerShadow::DrawSheet() {
    DrawCorner();
    DrawSide();
    DrawCenter();
    for (const CloudStruct& cloud : _clouds)
        DrawCloud(cloud);
}

void WorldRoutesViewerShadow::DrawCloud(const CloudStruct& cloud) {
    const float age = engine::Time::Now - cloud.CreatedAt;
    // The lower of the two ramps counts. With a life of 10, fading in over 2 and out over 4, age 1
    // gives 0.5, age 5 gives 1 and age 8 gives 0.5 again.
    const float fade = std::clamp(std::min(age / cloud.FadeIn, (cloud.Duration - age) / cloud.FadeOut), 0.0f, 1.0f);
    engine::Color color = _cloudColor;
    color.A *= cloud.Alpha * fade;
    if (cloud.Sprite && color.A > 0)
        DrawCentred(*cloud.Sprite, cloud.Position + cloud.Vector * age, cloud.Scale, 0, color);
}

// Darkest at the ends of the chart.
engine::Color WorldRoutesViewerShadow::ColorAt(float x) {
    // A side without shadow counts as 1, which adds no darkness and avoids dividing by 0. With a
    // left shadow of 400, a point 100 inside has 0.25 and so keeps 75% of the shadow's alpha.
    const float left = _leftShadow > 0 ? (x - WidgetRect.X) / _leftShadow : 1;
    const float right = _rightShadow > 0 ? (WidgetRect.Right() - x) / _rightShadow : 1;
    engine::Color color = _shadowColor;
    color.A *= (1 - std::clamp(std::min(left, right), 0.0f, 1.0f)) * FinalAlpha();
    return color;
}

// Pieces are cut where the shadow ends.
void WorldRoutesViewerShadow::DrawBackgroundSprite(const Piece& piece, const Rect& place, int rotation) {
    const auto draw = [&](float from, float to) {
        if (to <= from || place.Height <= 0)
            return;
        // Only the vertices that DrawPart adds from here on are coloured; earlier pieces keep
        // theirs.
        const std::size_t first = Verts().size();
        DrawPart(piece, place, {(from - place.X) / place.Width, 0, (to - from) / place.Width, 1}, rotation, {});
        for (std::size_t i = first; i < Verts().size(); ++i)
            Colors()[i] = ColorAt(Verts()[i].x);
    };
    draw(place.X, std::min(place.Right(), WidgetRect.X + _leftShadow));
    // Starts no earlier than the left shadow ends, so where the two overlap no strip is drawn
    // twice and made too dark.
    draw(std::max({place.X, WidgetRect.Right() - _rightShadow, WidgetRect.X + _leftShadow}), place.Right());
}
