/*
 * Draws a line along the way of chosen characters, from where they were a moment ago to where
 * their path still leads. DrawPath adds an entry with a line object of its own, OnLateFrame fills
 * its points anew each time, and StopDraw removes both.
 */
#include "entities/PathDrawer.h"

#include <algorithm>

#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Polyline.h"
#include "net/Connections.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "world/OverlayCamera.h"

using engine::Vec3;

REFLECT_COMPONENT(PathDrawer, engine::Component, FIELDS(), CALLS())

namespace {
constexpr double VisiblePastPathTime = 3;  // seconds
constexpr Vec3 AboveGround{0, 6, 0};

// Null for who does not walk along paths, as people of a scene.
const PathMovable* PathOf(CharacterBehavior& character) {
    if (auto* player = dynamic_cast<PlayerBehavior*>(&character))
        return &player->PathMovable();
    auto* animal = dynamic_cast<AnimalBehavior*>(&character);
    return animal ? &animal->PathMovable() : nullptr;
}
}

void PathDrawer::DrawPath(CharacterBehavior& character) {
    const auto isSame = [&](const PathStruct& path) { return path.Character == &character; };
    const PathMovable* way = PathOf(character);
    // A second call for the same character changes nothing, so he has one line at most.
    if (!way || std::ranges::any_of(_drawingPath, isSame))
        return;
    engine::SceneObject& object = Object().Owner().Create("Path");
    object.SetLayer(OverlayCamera::Layer);
    auto& line = object.AddComponent<engine::Polyline>();
    line.SetSharedMaterial(engine::Material::Find("materials/world_line"));
    _drawingPath.push_back({.Character = &character, .Path = way, .Line = &line});
}

void PathDrawer::StopDraw(CharacterBehavior& character) {
    std::erase_if(_drawingPath, [&](const PathStruct& path) {
        // Entries whose character is gone are cleared away too, whoever the call was for.
        const bool isOver = !path.Character || path.Character == &character;
        if (isOver && path.Line)
            engine::Destroy(path.Line->Object());
        return isOver;
    });
}

// The way that he has come shrinks behind him.
void PathDrawer::OnLateFrame() {
    for (PathStruct& path : _drawingPath) {
        std::vector<Vec3>& points = *path.Line->Points;
        // Cleared before the character is tested, so the line of one who is gone becomes empty at
        // once.
        points.clear();
        if (!path.Character)
            continue;
        const double now = path.Character->GetMoveServerTime();
        const Vec3 place = Utils::Maths::Make2D(path.Path->GetPositionAt(now));
        // Who stands still adds no points while his last one is kept.
        if (path.Past.empty() || path.Past.back().Position != place)
            path.Past.push_back({place, now});
        // At time 100 a point from 96.9 goes and one from 97 stays.
        std::erase_if(path.Past, [&](const PathPoint& point) { return point.Time < now - VisiblePastPathTime; });
        for (const PathPoint& point : path.Past)
            points.push_back(point.Position + AboveGround);
        for (const auto& point : path.Path->PathBuffer())
            if (point.Time > now)
                points.push_back(point.ClientPosition + AboveGround);
    }
}
