/*
 * Somebody who lies on a tile until he is removed, with a HumanBehavior on the same object as his
 * body. OnSetEntity finds out by the entity type whether he is dead or only exhausted, then
 * dresses him and lays him down by a key made from the tile. When he is removed, a dead one goes
 * at once, while an exhausted one gets up, says thanks, walks away and is removed only then.
 */
#include "creatures/people/RescueTarget.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/KUtility.h"
#include "core/Maths.h"
#include "creatures/people/HumanBehavior.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "messages/social/Radio.h"
#include "social/ChatData.h"
#include "social/ChatableBase.h"
#include "social/SocialSystem.h"
#include "text/T.h"

using engine::Time;
using engine::Vec3;

REFLECT_MEMBER_ENUM(RescueTarget, ActType, Exausted, Dead)
REFLECT(RescueTarget::ActPair, EntityType, ActType)
REFLECT_COMPONENT(RescueTarget, NaturalPrefabObject, FIELDS(_actTypes, _fallDownMotions), CALLS())

HumanBehavior& RescueTarget::Body() const {
    return *Object().Get<HumanBehavior>();
}

// The key comes from the place alone, so WorldTile has to be set before OnSetEntity. It chooses
// both the clothes and the way he lies.
std::int32_t RescueTarget::Key() const {
    return KUtility::GetRandomHash(WorldTile.x, WorldTile.y);
}

void RescueTarget::OnSetEntity() {
    const auto pair = std::ranges::find(_actTypes, static_cast<int>(EntityType), &ActPair::EntityType);
    // A type that is not listed counts as dead, and so goes without getting up.
    _actType = pair == _actTypes.end() ? ActType::Dead : pair->ActType;
    Body().EntityTypeId = EntityType;
    Body().LoadCostume(EntityType, Key());
    FallDown(Key());
}

void RescueTarget::OnUpdateEntityId() {
    Body().EntityId = EntityId;
}

void RescueTarget::FallDown(std::int32_t randomKey) {
    // The key may be negative, and a plain % would keep the sign: -7 % 3 is -1, which is no index.
    // With an empty list he keeps his pose, and nothing is divided by zero.
    if (!_fallDownMotions.empty())
        Body().PlayToLast(_fallDownMotions[static_cast<std::size_t>(
            Utils::Maths::Mod(randomKey, static_cast<int>(_fallDownMotions.size())))]);
}

void RescueTarget::OnRemoved(bool fastRemove) {
    if (fastRemove || _actType == ActType::Dead)
        NaturalPrefabObject::OnRemoved(fastRemove);
    else
        StartRoutine(CoRescued());
}

engine::Routine RescueTarget::CoRescued() {
    constexpr const char* Walk = "Barehand_Walk_Tired";
    constexpr float WalkTime = 10, Speed = 180;
    HumanBehavior& body = Body();
    const float length = body.CrossFade("Barehand_Stand_Tired", -1, false, 0, 1);
    // The wait is shorter by the fade, so that walking blends in while he finishes getting up: 3
    // seconds with a fade of 0.3 make 2.7.
    co_await engine::Seconds(length - body.GetFadeTime(Walk));
    ShowMessage();
    body.CrossFade(Walk, -1, true, 0, 1);
    const Vec3 direction = Utils::Maths::CalcDirectionFromYaw(engine::Random::Range(0.0f, 360.0f));
    body.TurnToYaw(Utils::Maths::CalcYaw(direction), false);
    for (float elapsed = 0; elapsed < WalkTime; elapsed += Time::Delta) {
        // Scaled by the time of the frame, the way does not depend on the frame rate: 3 units a
        // frame at 60 frames a second, about 1800 in the ten seconds.
        body.SetCurrentPosition(body.CurrentPosition() + direction * (Time::Delta * Speed));
        co_await engine::NextFrame();
    }
    NaturalPrefabObject::OnRemoved(false);
}

void RescueTarget::ShowMessage() {
    ChatData::ChatStruct line;
    // Id and speaker are those of the body, while the name below is that of this object.
    line.EntityId = Body().EntityId;
    line.Chatter = ChatableBase::Of(Body());
    line.Duration = 3;
    line.Type = ChatData::ChannelType::System;
    line.IsVolatile = true;
    line.Name = GetName();
    line.Emotion = ChatData::PortraitEmotion::Smile;
    line.Body = Messages::RadioNotice{{std::string(L10N::T::_("고맙습니다. 살 것 같아요."))}};
    SocialSystem::Instance().AddChat(std::move(line));
}
