/*
 * Draws strokes as a list of segments, each a scene object of its own with a polyline.
 * AddLinePoint feeds the newest segment and opens another when that one is full. OnFrame fades
 * segments by their age and destroys them in the end, while OnDisable destroys at once whatever is
 * left.
 */
#include "world/WorldLineRenderer.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Polyline.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "world/OverlayCamera.h"

REFLECT_COMPONENT(WorldLineRenderer, engine::Component,
                  FIELDS(_fadeTime, _fadeBeginTime, _maxPointCount, _width, _lineMaterial), CALLS())

void WorldLineRenderer::AddLineSegment() {
    // Looked up for the first segment only, unless the field was already set; later segments share
    // the same material.
    if (!_lineMaterial)
        _lineMaterial = engine::Material::Find("materials/world_line");
    engine::SceneObject& object = Object().Owner().Create(engine::Concat("LineSegment", _lineSegmentList.size()));
    object.SetLayer(OverlayCamera::Layer);
    auto& line = object.AddComponent<engine::Polyline>();
    line.SetSharedMaterial(_lineMaterial);
    line.Width = _width;
    _lineSegmentList.push_back({&line, engine::Time::Now});
}

void WorldLineRenderer::AddLinePoint(const engine::Vec3& position) {
    if (_lineSegmentList.empty())
        AddLineSegment();
    // With a maximum of 100, a segment that holds 99 points is full. The next point then opens a
    // segment that starts with a copy of the 99th and goes on with the new one.
    if (static_cast<int>(_lineSegmentList.back().Line->Points->size()) >= _maxPointCount - 1) {
        // The stroke goes on in the next segment, without a gap.
        AddLineSegment();
        _lineSegmentList.back().Line->Points->push_back(_prevAddedLineWorldPos);
    }
    _lineSegmentList.back().Line->Points->push_back(position);
    _prevAddedLineWorldPos = position;
}

void WorldLineRenderer::Remove(const LineSegment& segment) {
    if (segment.Line)
        engine::Destroy(segment.Line->Object());
}

void WorldLineRenderer::OnFrame() {
    std::erase_if(_lineSegmentList, [this](const LineSegment& segment) {
        // Age counts from the start of the segment, not from its last point. With the defaults, a
        // segment 11 seconds old has a fading of 1 and an alpha of 0.5, and past 12 seconds it
        // goes. Below zero the colour stays untouched.
        const float fading = engine::Time::Now - segment.BeginTime - _fadeBeginTime;
        // The reference may be empty when the line was destroyed elsewhere; then only the entry is
        // dropped.
        if (!segment.Line || fading > _fadeTime) {
            Remove(segment);
            return true;
        }
        if (fading > 0)
            segment.Line->Color = {1, 1, 1, 1 - fading / _fadeTime};
        return false;
    });
}

// A player's lines leave with him.
void WorldLineRenderer::OnDisable() {
    // The list is emptied before the first object is destroyed, so IsDrawing is already false
    // during the loop.
    for (const LineSegment& segment : std::exchange(_lineSegmentList, {}))
        Remove(segment);
}
