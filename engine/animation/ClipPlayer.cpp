/*
 * Plays clips by moving the time and weight of named states and mixing what they say into the
 * bones below the object. In a frame, AdvanceAll lets each enabled player advance its states and
 * pose its bones, and sends the clip events after that. Sample does the posing: weighted sums per
 * bone, rest values for what is left out, then additive states on top. States refer to bones by
 * index, which holds because bones are appended and not removed.
 */
#include "engine/animation/ClipPlayer.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/app/Time.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/types/AssetType.h"

namespace engine {

REFLECT(ClipPlayer::NamedClip, Name, Clip)
REFLECT_COMPONENT(ClipPlayer, Component, FIELDS(DefaultClip, PlaysAtStart, Wrap, (_clips, "Clips")), CALLS())

namespace {
// Filled by OnEnable and cleared by OnDisable, so that AdvanceAll need not search the scene.
std::vector<ClipPlayer*> active;

void Add(Quat& sum, const Quat& rotation, float weight) {
    // Flips a rotation that lies on the opposite side of the sum, since it would otherwise cancel
    // out instead of adding up. The sum is not of unit length; Apply normalizes it.
    sum = sum + rotation * (glm::dot(sum, rotation) < 0 ? -weight : weight);
}
}

void ClipPlayer::OnCreate() {
    // Loops over a copy, because AddClip erases from and appends to _clips.
    for (const NamedClip& named : std::vector(_clips))
        if (named.Clip && !Find(named.Name))
            AddClip(named.Clip, named.Name);
    if (PlaysAtStart)
        Play();
}

void ClipPlayer::OnEnable() {
    active.push_back(this);
}
void ClipPlayer::OnDisable() {
    std::erase(active, this);
}

ClipState& ClipPlayer::AddClip(std::shared_ptr<const engine::Clip> clip, std::string_view name) {
    // An own copy, as the view may point into the state that RemoveClip is about to destroy.
    const std::string stateName(name.empty() ? clip->Name : name);
    RemoveClip(stateName);
    _clips.push_back({stateName, clip});
    // States are held by pointer, so this reference survives later growth of the list, until the
    // state is removed.
    ClipState& state = *_states.emplace_back(std::make_unique<ClipState>());
    state.Name = stateName;
    state.Clip = std::move(clip);
    return state;
}

void ClipPlayer::RemoveClip(std::string_view name) {
    std::erase_if(_states, [&](const auto& state) { return state->Name == name; });
    std::erase_if(_clips, [&](const NamedClip& named) { return named.Name == name; });
}

ClipState* ClipPlayer::Find(std::string_view name) {
    for (const auto& state : _states)
        if (state->Name == name)
            return state.get();
    return nullptr;
}

bool ClipPlayer::Play() {
    // Without a default the first state plays; without any states the empty name is not found and
    // the result is false.
    return Play(DefaultClip.empty() && !_states.empty() ? _states[0]->Name : DefaultClip);
}

bool ClipPlayer::Play(std::string_view name) {
    return CrossFade(name, 0);
}

bool ClipPlayer::CrossFade(std::string_view name, float seconds) {
    ClipState* wanted = Find(name);
    if (!wanted)
        return false;
    for (const auto& state : _states) {
        // Disabled states have nothing to fade out, but the wanted one must go on even if it is
        // disabled.
        if (state.get() != wanted && !state->Enabled)
            continue;
        state->_fadeTarget = state.get() == wanted ? 1 : 0;
        // The speed is for a full change of weight: over 0.5 seconds it is 2 a second, so a state
        // already at weight 0.5 arrives after 0.25 seconds.
        state->_fadeSpeed = seconds > 0 ? 1 / seconds : 0;
        if (seconds <= 0 && state.get() != wanted)
            state->End();
    }
    // Time is left alone, so a clip that is playing goes on; one that has ended starts from 0,
    // where End put it.
    wanted->Enabled = true;
    if (seconds <= 0)
        wanted->Weight = 1;
    return true;
}

void ClipState::End() {
    Enabled = false;
    Time = 0;
    Weight = 0;
    _fadeSpeed = 0;
}

void ClipPlayer::Stop(std::string_view name) {
    if (ClipState* state = Find(name))
        state->End();
}

void ClipPlayer::Stop() {
    for (const auto& state : _states)
        state->End();
}

bool ClipPlayer::IsPlaying() const {
    return std::any_of(_states.begin(), _states.end(), [](const auto& state) { return state->Enabled; });
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    return std::any_of(_states.begin(), _states.end(),
                       [&](const auto& state) { return state->Enabled && state->Name == name; });
}

// The state's own mode comes first, then the clip's, then the player's. The result can still be
// Default, which plays once.
WrapMode ClipPlayer::WrapOf(const ClipState& state) const {
    if (state.Wrap != WrapMode::Default)
        return state.Wrap;
    return state.Clip->Wrap != WrapMode::Default ? state.Clip->Wrap : Wrap;
}

float ClipPlayer::TimeInClip(const ClipState& state) const {
    const float length = state.Length();
    if (length <= 0)
        return 0;
    switch (WrapOf(state)) {
        case WrapMode::Loop:
            // Floor also brings negative times into the clip: at length 2, time 5 becomes 1 and
            // time -0.5 becomes 1.5.
            return state.Time - std::floor(state.Time / length) * length;
        case WrapMode::PingPong: {
            // A round goes there and back, so it is twice the length: at length 2, time 3 is on
            // the way back at 1.
            const float time = std::fmod(std::fabs(state.Time), 2 * length);
            return time <= length ? time : 2 * length - time;
        }
        default:
            return std::clamp(state.Time, 0.0f, length);
    }
}

void ClipPlayer::AdvanceTime(ClipState& state, float delta, std::vector<DueEvent>& events) {
    const WrapMode wrap = WrapOf(state);
    const float from = state.Time;
    const float to = state.Time += delta * state.Speed;
    const float length = state.Length();
    // The time after which events come round again; 0 stands for no repetition and keeps the
    // division below from being reached.
    const float round = wrap == WrapMode::Loop ? length : wrap == WrapMode::PingPong ? 2 * length : 0;
    for (const ClipEvent& event : state.Clip->Events) {
        // The first time after `from` at which the event comes round.
        const float next =
            event.Time + (round > 0 ? std::max(0.0f, std::ceil((from - event.Time) / round)) * round : 0);
        // The start of the span counts and its end does not, so an event on the border of two
        // frames is due once. In a loop of 2 seconds, an event at 0.5 seen from 2.4 is next at
        // 2.5.
        if (state.Weight > 0 && from <= next && next < to)
            events.push_back({&Object(), state.Clip, &event});
    }
    const bool isOver = state.Speed >= 0 ? to > length : to < 0;
    // Marked and not ended yet, because Sample skips disabled states and the final pose would be
    // missing.
    if (isOver && (wrap == WrapMode::Default || wrap == WrapMode::Once))
        state._isOver = true;
}

void ClipPlayer::Advance(std::vector<DueEvent>& events) {
    const float delta = Time::Delta;
    for (const auto& state : _states) {
        if (!state->Enabled)
            continue;
        AdvanceTime(*state, delta, events);
        // Without a fade the weight stays as code has set it.
        if (state->_fadeSpeed <= 0)
            continue;
        const float step = state->_fadeSpeed * delta;
        const float way = state->_fadeTarget - state->Weight;
        // Moves by at most one step and does not overshoot: from 0.9 towards 1 with a step of
        // 0.25, it lands on 1 and the fade is over.
        state->Weight += std::clamp(way, -step, step);
        if (std::fabs(way) > step)
            continue;
        state->_fadeSpeed = 0;
        if (state->_fadeTarget <= 0)
            state->End();
    }
    Sample();
    // The last pose of a finished clip stays.
    for (const auto& state : _states)
        if (std::exchange(state->_isOver, false))
            state->End();
}

void ClipPlayer::AdvanceAll() {
    std::vector<DueEvent> events;
    for (ClipPlayer* player : active)
        player->Advance(events);
    // Sent after the loop over the players, since an operation may enable or disable one and so
    // change `active`. Owner keeps the event's clip alive even if an earlier operation removes it
    // from its player.
    for (const DueEvent& due : events)
        if (due.Object)
            Send(*due.Object, due.Event->Operation, {std::string_view(due.Event->Text)});
}

void ClipPlayer::FindBones(ClipState& state) {
    for (const engine::Clip::Track& track : state.Clip->Tracks) {
        auto bone =
            std::find_if(_bones.begin(), _bones.end(), [&](const Bone& known) { return known.Path == track.Path; });
        if (bone == _bones.end()) {
            SceneObject* object = Object().FindPath(track.Path);
            if (!object) {
                // A missing object still takes a place, so that the indices match the tracks and
                // Sample sees the lookup as done.
                state._bones.push_back(-1);
                continue;
            }
            const Transform& place = object->Place();
            // The rest pose is read when a path is first needed, before this player has posed the
            // object; later clips with that path share the entry.
            _bones.push_back({.Object = object,
                              .Path = track.Path,
                              .Rest = {place.LocalPosition(), place.LocalRotation(), place.LocalScale()}});
            // Appending may have moved the vector's storage, so the old iterator cannot be used.
            bone = _bones.end() - 1;
        }
        state._bones.push_back(static_cast<int>(bone - _bones.begin()));
    }
}

void ClipPlayer::Mix(const ClipState& state) {
    const float time = TimeInClip(state);
    for (std::size_t i = 0; i < state.Clip->Tracks.size(); ++i) {
        if (state._bones[i] < 0)
            continue;
        const engine::Clip::Track& track = state.Clip->Tracks[i];
        Bone& bone = _bones[static_cast<std::size_t>(state._bones[i])];
        if (!track.Position.Times.empty()) {
            bone.Mixed.Position += ValueAt(track.Position, time) * state.Weight;
            // Position, rotation and scale are weighed separately, as a track may have keys for
            // just some of them.
            bone.PositionWeight += state.Weight;
        }
        if (!track.Rotation.Times.empty()) {
            Add(bone.Mixed.Rotation, ValueAt(track.Rotation, time), state.Weight);
            bone.RotationWeight += state.Weight;
        }
        if (!track.Scale.Times.empty()) {
            bone.Mixed.Scale += ValueAt(track.Scale, time) * state.Weight;
            bone.ScaleWeight += state.Weight;
        }
    }
}

void ClipPlayer::AddOnTop(const ClipState& state) {
    const float time = TimeInClip(state);
    const Quat none(1, 0, 0, 0);
    for (std::size_t i = 0; i < state.Clip->Tracks.size(); ++i) {
        Bone* bone = state._bones[i] < 0 ? nullptr : &_bones[static_cast<std::size_t>(state._bones[i])];
        if (!bone || !bone->Object)
            continue;
        const engine::Clip::Track& track = state.Clip->Tracks[i];
        Transform& place = bone->Object->Place();
        // Kept from before the first additive state of the frame. Apply goes back to it where no
        // clip sets the value; otherwise the offset would be added anew in each frame.
        if (!bone->BelowAdditive)
            bone->BelowAdditive = {place.LocalPosition(), place.LocalRotation(), place.LocalScale()};
        if (!track.Position.Times.empty())
            place.SetLocalPosition(place.LocalPosition() +
                                   (ValueAt(track.Position, time) - track.Position.Values[0]) * state.Weight);
        if (!track.Rotation.Times.empty()) {
            // The turn since the first key, in the bone's own frame, scaled by blending from no
            // turn at all. For positions, a first key at 1, a value of 3 and weight 0.5 add 1.
            const Quat change = glm::inverse(track.Rotation.Values[0]) * ValueAt(track.Rotation, time);
            place.SetLocalRotation(place.LocalRotation() * glm::slerp(none, change, state.Weight));
        }
    }
}

// Clips say only what they change. What one leaves out is at rest in it, if another has moved it.
void ClipPlayer::FillWithRest(Bone& bone, float playing) {
    const auto missing = [&](bool& wasPosed, float& weight) {
        // With 1 playing and 0.25 on this bone, rest gets 0.75. A bone that clips did not set the
        // last time gets none and follows the clip fully.
        const float share = wasPosed ? std::max(playing - weight, 0.0f) : 0;
        // Judged before the share is added, so a bone that was just brought back to rest is let go
        // afterwards and other code can move it.
        wasPosed = weight > 0;
        weight += share;
        return share;
    };
    if (const float share = missing(bone.IsMoved, bone.PositionWeight); share > 0)
        bone.Mixed.Position += bone.Rest.Position * share;
    if (const float share = missing(bone.IsTurned, bone.RotationWeight); share > 0)
        Add(bone.Mixed.Rotation, bone.Rest.Rotation, share);
    if (const float share = missing(bone.IsScaled, bone.ScaleWeight); share > 0)
        bone.Mixed.Scale += bone.Rest.Scale * share;
}

void ClipPlayer::Apply(const Bone& bone) {
    Transform& place = bone.Object->Place();
    // Dividing by the weight makes it an average: 2 at weight 1 and 6 at weight 3 give 20 / 4 = 5.
    // A weight of 0 leaves the object where it is, apart from undoing additive changes.
    if (bone.PositionWeight > 0)
        place.SetLocalPosition(bone.Mixed.Position / bone.PositionWeight);
    else if (bone.BelowAdditive)
        place.SetLocalPosition(bone.BelowAdditive->Position);
    // Normalizing takes the place of the division, as the length of the sum does not matter for a
    // rotation.
    if (bone.RotationWeight > 0)
        place.SetLocalRotation(glm::normalize(bone.Mixed.Rotation));
    else if (bone.BelowAdditive)
        place.SetLocalRotation(bone.BelowAdditive->Rotation);
    if (bone.ScaleWeight > 0)
        place.SetLocalScale(bone.Mixed.Scale / bone.ScaleWeight);
}

void ClipPlayer::Sample() {
    for (Bone& bone : _bones) {
        // The rotation starts from all zeros and not from the identity, which would count as one
        // more rotation in the sum.
        bone.Mixed = {Vec3(0), Quat(0, 0, 0, 0), Vec3(0)};
        bone.PositionWeight = bone.RotationWeight = bone.ScaleWeight = 0;
    }
    float playing = 0;
    for (const auto& state : _states) {
        if (!state->Enabled || state->Weight <= 0)
            continue;
        // A new state has no indices yet, so the sizes differ until its first lookup.
        if (state->_bones.size() != state->Clip->Tracks.size())
            FindBones(*state);
        if (state->IsAdditive)
            continue;
        Mix(*state);
        playing += state->Weight;
    }
    for (Bone& bone : _bones)
        if (bone.Object) {
            // With nothing playing, bones keep their last pose. The cap at 1 means that weights
            // adding up to more do not call for extra rest.
            if (playing > 0)
                FillWithRest(bone, std::min(playing, 1.0f));
            Apply(bone);
            bone.BelowAdditive.reset();
        }
    // Comes last, because additive states build on the transforms that Apply has just written.
    for (const auto& state : _states)
        if (state->Enabled && state->IsAdditive && state->Weight > 0)
            AddOnTop(*state);
}
}
