/*
 * Moves dots of light along a closed outline and draws them either as upright sprites or as strips
 * cut from a band that follows the outline. Show sets the times and calls Initialize, which cleans
 * the points, measures the outline and turns the start positions into shares from 0 to 1. OnFrame
 * then moves these shares and sets the common alpha, and OnFill reads both. The band edges _left
 * and _right grow in step, one pair of points for one sample, so an index fits both.
 */
#include "uikit/effects/GlitteringDots.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"

REFLECT(GlitteringDots::Position, Index, Ratio)
REFLECT_MEMBER_ENUM(GlitteringDots, PresetShape, Rect, Hexagon)
REFLECT_COMPONENT(GlitteringDots, CustomFillSprite,
                  FIELDS(_preset, _fixedSpriteSize, _duration, _delay, _speed, _fadeDuration, (Points, "_points"),
                         _initPos),
                  CALLS(Play, Hide))

using engine::Vec2;
using engine::Vec3;

namespace {
constexpr float PresetSize = 100;
constexpr float SampleLength = 6, SampleAngle = 20;  // of the band
// A joint this close to 180 degrees gets no arc; the straight pieces simply follow each other.
constexpr float StraightWithin = 10;                 // degrees

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}
// Positive when `to` lies counterclockwise of `from`, within -180 to 180. The lengths of the
// vectors don't change the result.
float SignedAngle(Vec2 from, Vec2 to) {
    return glm::degrees(std::atan2(Cross(from, to), glm::dot(from, to)));
}
int Rounded(float value) {
    return static_cast<int>(std::nearbyint(value));
}
}

Vec3 GlitteringDots::GetCenter(const std::vector<Vec3>& points) {
    Vec3 sum(0);
    for (const Vec3& point : points)
        sum += point;
    return points.empty() ? sum : sum / static_cast<float>(points.size());
}

void GlitteringDots::Resize(float ratio, std::vector<Vec3>& points) {
    const Vec3 center = GetCenter(points);
    for (Vec3& point : points)
        point = center + (point - center) * ratio;
}

// Of the closed outline up to the start of a segment.
float GlitteringDots::LengthUntil(std::size_t segment) const {
    // Segment i ends at point i + 1, and the last one returns to point 0. For the square preset, 2
    // gives 200 and 4 the whole 400.
    float length = 0;
    for (std::size_t i = 0; i < std::min(segment, Points.size()); ++i)
        length += glm::distance(Points[i], Points[(i + 1) % Points.size()]);
    return length;
}

// Needs _totalLength, so Initialize measures first. On the square, Index 2 with Ratio 0.5 gives
// (200 + 100 * 0.5) / 400 = 0.625. An index off the outline counts as its start.
float GlitteringDots::ToRatio(const Position& position) const {
    const auto segment = static_cast<std::size_t>(position.Index);
    if (position.Index < 0 || segment >= Points.size() || _totalLength <= 0)
        return 0;
    const float begin = LengthUntil(segment);
    return (begin + (LengthUntil(segment + 1) - begin) * position.Ratio) / _totalLength;
}

void GlitteringDots::MakePreset() {
    constexpr float Half = PresetSize / 2;
    Points.clear();
    if (_preset == PresetShape::Rect)
        Points = {{-Half, -Half, 0}, {-Half, Half, 0}, {Half, Half, 0}, {Half, -Half, 0}};
    else
        for (int i = 0; i < 6; ++i)
            Points.push_back(Vec3(std::cos(glm::radians(-60.0f * static_cast<float>(i))),
                                  std::sin(glm::radians(-60.0f * static_cast<float>(i))), 0) *
                             Half);
    // Two dots half way round from each other: points 0 and 2 of the square, 0 and 3 of the
    // hexagon.
    _initPos = {{0, 0}, {static_cast<int>(Points.size()) / 2, 0}};
}

void GlitteringDots::Initialize() {
    // Neighbours that coincide would make a segment of length 0, whose direction BuildBand can't
    // normalize. Indices in _initPos therefore count the points that are left.
    Points.erase(std::unique(Points.begin(), Points.end()), Points.end());
    while (Points.size() > 1 && Points.front() == Points.back())
        Points.pop_back();
    if (_initPos.empty() || Points.size() < 2)
        MakePreset();
    _totalLength = LengthUntil(Points.size());
    _dotPositions.clear();
    for (const Position& position : _initPos)
        _dotPositions.push_back(ToRatio(position));
    _left.clear();
    _right.clear();
    if (!_fixedSpriteSize)
        BuildBand();
}

void GlitteringDots::BuildBand() {
    const std::size_t count = Points.size();
    const float half = static_cast<float>(Height()) / 2;
    const auto at = [&](std::size_t i) { return Vec2(Points[i % count]); };
    const auto cutBy = [half](float angle) {
        // How far a straight piece stops before the corner to leave room for the arc: with a
        // height of 20 and 90 degrees, 10 / tan(45) = 10.
        const float slope = std::tan(glm::radians(std::abs(angle)) / 2);
        return slope > 1e-3f ? half / slope : 0;
    };
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 before = at(i) - at(i + count - 1), along = at(i + 1) - at(i), after = at(i + 2) - at(i + 1);
        // The angle between the two sides at the corner: 180 where the outline goes straight on,
        // 90 at the square's corners, positive where it turns right.
        const float angle = SignedAngle(-along, after);
        const Vec2 way = glm::normalize(along);
        AddStraight(at(i) + way * cutBy(SignedAngle(-before, along)), at(i + 1) - way * cutBy(angle));
        if (std::abs(std::abs(angle) - 180) >= StraightWithin)
            AddCorner(at(i + 1), along, after, angle);
    }
}

void GlitteringDots::AddStraight(Vec2 from, Vec2 to) {
    // The end point is left to the next piece, which starts there. 80 units give 13 samples, and
    // less than 3 units none.
    const int samples = Rounded(glm::distance(from, to) / SampleLength);
    if (samples < 1)
        return;
    const Vec2 way = glm::normalize(to - from);
    const Vec2 side = Vec2(way.y, -way.x) * (static_cast<float>(Height()) / 2);
    for (int i = 0; i < samples; ++i) {
        const Vec2 middle = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(samples));
        _right.push_back(middle + side);
        _left.push_back(middle - side);
    }
}

// Its inner edge is one point, its outer one an arc around it.
void GlitteringDots::AddCorner(Vec2 corner, Vec2 along, Vec2 after, float angle) {
    const auto band = static_cast<float>(Height());
    const Vec2 turn = glm::normalize(after) - glm::normalize(along);
    // With a height of 20, the square's corner at (-50, 50) has its centre at (-40, 40). The arc
    // of radius 20 runs from (-60, 40) to (-40, 60), right where the outer edges of the straight
    // pieces end and begin.
    const Vec2 center = corner + glm::normalize(turn) * (band / 2 / std::sin(glm::radians(std::abs(angle)) / 2));
    float from = glm::degrees(std::atan2(along.y, along.x)), to = glm::degrees(std::atan2(after.y, after.x));
    if (std::abs(to - from) > 180)
        to -= 360;
    const bool turnsRight = angle > 0;
    const float quarter = turnsRight ? 90.0f : -90.0f;
    const int samples = Rounded(std::abs(to - from) / SampleAngle);
    for (int i = 0; i < samples; ++i) {
        const float at =
            glm::radians(quarter + from + (to - from) * static_cast<float>(i) / static_cast<float>(samples));
        (turnsRight ? _left : _right).push_back(center + Vec2(std::cos(at), std::sin(at)) * band);
        (turnsRight ? _right : _left).push_back(center);
    }
}

void GlitteringDots::Show(float duration, float delay) {
    if (_isShow || !Object().IsActive())
        return;
    // Set before SetEnabled, so that OnEnable finds it and doesn't call Play again.
    _isShow = true;
    _enableAt = engine::Time::Now + delay;
    _hideAt = duration > 0 ? _enableAt + duration : 0;
    Initialize();
    _dotAlpha = 0;
    SetEnabled(true);
}

void GlitteringDots::Hide() {
    if (std::exchange(_isShow, false))
        SetEnabled(false);
}

void GlitteringDots::OnEnable() {
    CustomFillSprite::OnEnable();
    if (!_isShow && !Points.empty())
        Play();
}

void GlitteringDots::OnDisable() {
    CustomFillSprite::OnDisable();
    _isShow = false;
}

void GlitteringDots::OnFrame() {
    const float now = engine::Time::Now;
    if (!_isShow || now < _enableAt)
        return;
    // Without an end, `left` stays at the full fade time, so nothing fades out. With a fade of
    // 0.3, 0.15 seconds after the start gives an alpha of 0.5.
    const float shown = now - _enableAt, left = _hideAt > 0 ? _hideAt - now : _fadeDuration;
    _dotAlpha = _fadeDuration > 0 ? std::clamp(std::min(shown, left) / _fadeDuration, 0.0f, 1.0f) : 1;
    if (_totalLength > 0)
        for (float& place : _dotPositions)
            place = std::fmod(place + _speed * engine::Time::Delta / _totalLength, 1.0f);
    MarkChanged();
    if (_hideAt > 0 && now > _hideAt)
        Hide();
}

Vec2 GlitteringDots::PointAt(float ratio) const {
    float rest = ratio * _totalLength;
    for (std::size_t i = 0; i < Points.size(); ++i) {
        const Vec2 from(Points[i]), to(Points[(i + 1) % Points.size()]);
        const float length = glm::distance(from, to);
        // Segments without length are passed over, as they would divide by 0. What rounding leaves
        // over after the last segment ends at the first point.
        if (rest <= length && length > 0)
            return glm::mix(from, to, rest / length);
        rest -= length;
    }
    return Points.empty() ? Vec2(0) : Vec2(Points.front());
}

void GlitteringDots::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    if (!SpriteData() || _dotAlpha <= 0)
        return;
    const engine::Color color{1, 1, 1, _dotAlpha};
    for (const float place : _dotPositions)
        if (_fixedSpriteSize)
            DrawSprite(verts, uvs, colors,
                       {.Sprite = SpriteData(),
                        .Position = PointAt(place),
                        .Size = LocalSize(),
                        .Color = color,
                        .Pivot = Vec2(0.5f)});
        else
            FillStrip(place, color, verts, uvs, colors);
}

void GlitteringDots::FillStrip(float place, const engine::Color& color, engine::ui::Verts& verts, engine::ui::Uvs& uvs,
                               engine::ui::Colors& colors) {
    const int samples = static_cast<int>(_left.size());
    if (samples < 2 || _totalLength <= 0)
        return;
    const float begin = place * static_cast<float>(samples);
    // From here on the unit is one sample. With 68 samples, a width of 40 on a length of 400
    // covers 6.8 of them: from place 0.5, 34 to 40.8, drawn as seven quads.
    const float end = begin + static_cast<float>(Width()) / _totalLength * static_cast<float>(samples);
    for (int i = static_cast<int>(std::floor(begin)); static_cast<float>(i) < end; ++i) {
        const auto from = static_cast<std::size_t>(i % samples), to = static_cast<std::size_t>((i + 1) % samples);
        const float first = std::max(begin - static_cast<float>(i), 0.0f),
                    last = std::min(end - static_cast<float>(i), 1.0f);
        const auto on = [&](const std::vector<Vec2>& edge, float share) {
            return Vec3(glm::mix(edge[from], edge[to], share), 0);
        };
        const auto picture = [&](float sample) { return std::clamp((sample - begin) / (end - begin), 0.0f, 1.0f); };
        const float low = picture(static_cast<float>(i)), high = picture(static_cast<float>(i + 1));
        DrawSprite(verts, uvs, colors, SpriteData(),
                   {on(_left, first), on(_right, first), on(_right, last), on(_left, last)}, color,
                   {low, 0, high - low, 1});
    }
}
