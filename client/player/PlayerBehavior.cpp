/*
 * Gives an avatar its motions, shadows and scale, working on the scene object it sits on and on
 * that object's children.
 */
#include "player/PlayerBehavior.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Renderer.h"
#include "engine/text/Concat.h"

REFLECT_COMPONENT(PlayerBehavior, engine::Component, FIELDS(IsMale), CALLS())

engine::Vec3 PlayerBehavior::CurrentPosition() const {
    return Place().LocalPosition();
}

engine::Vec3 PlayerBehavior::CameraOrigin() const {
    const engine::Vec3 position = CurrentPosition();
    // The height is fixed, so the camera does not rise and fall with the avatar.
    return {position.x, 100, position.z};
}

engine::ClipPlayer* PlayerBehavior::Anim() const {
    return Object().GetInChildren<engine::ClipPlayer>(true);
}

void PlayerBehavior::PlayMotionForcely(std::string_view clipName, float playbackRate) {
    engine::ClipPlayer* anim = Anim();
    // The clips are kept apart by sex: "Barehand_Stand" becomes "M_Barehand_Stand" when IsMale is
    // true, so IsMale must be right before a motion is played.
    const std::string name = engine::Concat(IsMale ? "M_" : "F_", clipName);
    // Find is used unchecked because Play has just accepted the same name.
    if (anim && anim->Play(name))
        anim->Find(name)->Speed = playbackRate;
}

void PlayerBehavior::SetPlaneShadowEnabled(bool isEnabled) {
    for (auto* renderer : Object().GetAllInChildren<engine::Renderer>(true))
        renderer->Shadows = isEnabled ? engine::ShadowCasting::On : engine::ShadowCasting::Off;
}

void PlayerBehavior::ChangeEquipment(std::string_view path) {
    // This only records the path in Display.
    Display.Equip = std::string(path);
}

void PlayerBehavior::UpdateBodyScale() {
    // A size of zero or less leaves the scale alone, as it would collapse or mirror the body.
    if (Display.BodySize > 0)
        Place().SetLocalScale(engine::Vec3(Display.BodySize));
}
