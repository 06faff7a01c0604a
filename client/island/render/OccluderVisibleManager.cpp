/*
 * Fades rocks that stand between the camera and the places pushed since the last late frame, and
 * brings them back afterwards. CheckOccluded casts a ray for each place and collects the rocks in
 * _becomeInvisibles; ProcessTransparency then moves their alpha a step and hands them to
 * _becomeVisibles. A rock that is hit again in the next frame is taken back from there, and one
 * that isn't grows opaque.
 */
#include "render/OccluderVisibleManager.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "render/MainCamera.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"

REFLECT_COMPONENT(OccluderVisibleManager, engine::Component, FIELDS(), CALLS())

void OccluderVisibleManager::OnLateFrame() {
    for (const engine::Vec3& position : _rayCastPositions)
        CheckOccluded(position);
    _rayCastPositions.clear();
    // Fading back goes on in frames in which no place was pushed.
    if (!_becomeInvisibles.empty() || !_becomeVisibles.empty())
        ProcessTransparency();
}

void OccluderVisibleManager::CheckOccluded(const engine::Vec3& position) {
    _isOccluded = false;
    const engine::Ray ray = MainCamera::WorldToScreenRay(position);
    // The ray ends at the place itself, so that things behind it don't count.
    const float distance = glm::distance(ray.Origin, position);
    for (const engine::Hit& hit : Utils::Collisions::RayCast(ray, distance, Utils::LayerHelper::PropMask)) {
        engine::SceneObject& object = hit.Collider->Object();
        if (auto* natural = object.Get<NaturalSpriteObject>()) {
            if (natural->KSprite && natural->KSprite->SpriteObjectType == SpriteObjectType::Rock) {
                _becomeInvisibles.emplace_back(natural);
                // In both lists, a rock would be faded both ways in the same frame.
                std::erase(_becomeVisibles, natural);
            }
        } else if (object.Tag == "Blockable") {
            _isOccluded = true;
        }
    }
}

void OccluderVisibleManager::ProcessTransparency() {
    const float step = 2 * engine::Time::Delta;
    const auto isGone = [](const Sprite& sprite) { return !sprite || !sprite->KSprite; };
    // The objects may have been destroyed since they were listed, and the loops below use them
    // without a check.
    std::erase_if(_becomeInvisibles, isGone);
    std::erase_if(_becomeVisibles, isGone);

    // Alpha grows by 2 a second, so a rock at 0.5 is opaque after a quarter of a second and leaves
    // the list.
    std::erase_if(_becomeVisibles, [step](const Sprite& sprite) {
        const float alpha = std::min(sprite->KSprite->GetColor().A + step, 1.0f);
        sprite->KSprite->SetAlpha(alpha);
        return alpha >= 1;
    });
    // Several rocks in a row have to be clearer, each.
    const float target = std::max(0.3f, 0.55f - 0.05f * static_cast<float>(_becomeInvisibles.size()));
    // One entry gives a target of 0.5, five or more give 0.3. The target can rise as well as fall
    // between frames, hence the two directions, each stopping at it.
    for (const Sprite& sprite : _becomeInvisibles) {
        const float alpha = sprite->KSprite->GetColor().A;
        sprite->KSprite->SetAlpha(alpha > target ? std::max(alpha - step, target) : std::min(alpha + step, target));
    }
    // This comes after the fading back above, so that a rock just dimmed isn't brightened in the
    // same frame. The search avoids double entries, which would brighten twice as fast.
    for (const Sprite& sprite : std::exchange(_becomeInvisibles, {}))
        if (std::ranges::find(_becomeVisibles, sprite.Get(), &Sprite::Get) == _becomeVisibles.end())
            _becomeVisibles.push_back(sprite);
}
