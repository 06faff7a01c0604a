#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/objects/Component.h"

namespace engine {

// One clip of a player, under a name, and how it plays. Code may change everything at any time.
class ClipState {
public:
    std::string Name;
    std::shared_ptr<const engine::Clip> Clip;
    bool Enabled = false;  // a clip that plays once is disabled at its end
    float Time = 0;        // seconds; goes on growing past the length
    float Speed = 1;
    float Weight = 0;                   // beside the other enabled states
    WrapMode Wrap = WrapMode::Default;  // Default takes the clip's own
    bool IsAdditive = false;            // on top of the others: what has changed since its first frame

    float Length() const { return Clip->Length; }
    float NormalizedTime() const { return Length() > 0 ? Time / Length() : 0; }
    void SetNormalizedTime(float time) { Time = time * Length(); }

private:
    friend class ClipPlayer;
    void End();

    float _fadeTarget = 1;
    float _fadeSpeed = 0;  // of the weight in a second; 0 when it does not fade
    bool _isOver = false;
    std::vector<int> _bones;  // for each track its place among the player's bones; -1 where the object is missing
};

// Plays clips on the objects below its own. Enabled states are mixed by weight, then the bones are posed; afterwards,
// in the late step, code may move them on.
//
//   player.Play("M_Barehand_Stand");
//   player.CrossFade("M_Barehand_Walk", 0.1f);
//   player.Find("M_Barehand_Walk")->Speed = 1.5f;
class ClipPlayer : public Component {
public:
    std::string DefaultClip;            // the name of the one that Play() plays
    bool PlaysAtStart = false;          // it, from the start
    WrapMode Wrap = WrapMode::Default;  // for clips that do not say themselves

    // Under a name of its own, or the clip's; one that is there already under the name goes.
    ClipState& AddClip(std::shared_ptr<const Clip> clip, std::string_view name = {});
    void RemoveClip(std::string_view name);

    ClipState* Find(std::string_view name);
    const std::vector<std::unique_ptr<ClipState>>& States() const { return _states; }

    // Both start the clip, or let it go on when it plays already, and end the others: at once, or over some seconds.
    // False when there is no such clip.
    bool Play(std::string_view name);
    bool Play();
    bool CrossFade(std::string_view name, float seconds = 0.3f);

    // Ends one state, or all, and puts it back to the start.
    void Stop(std::string_view name);
    void Stop();
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    // Poses the bones now, as the states stand.
    void Sample();

    static void AdvanceAll();  // called in every frame: poses, then events

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClipPlayer)

private:
    struct NamedClip {
        std::string Name;
        std::shared_ptr<const engine::Clip> Clip;
        REFLECTED
    };
    struct Pose {
        Vec3 Position{0};
        Quat Rotation{1, 0, 0, 0};
        Vec3 Scale{1};
    };
    struct Bone {
        Ref<SceneObject> Object;
        std::string Path;
        Pose Rest;  // before any clip: where one that says nothing of the bone brings it back to
        Pose Mixed;
        float PositionWeight = 0, RotationWeight = 0, ScaleWeight = 0;
        bool IsMoved = false, IsTurned = false, IsScaled = false;  // by the clips of the last frame
        std::optional<Pose> BelowAdditive;  // what additive clips of the last frame came on top of
    };
    struct DueEvent {
        Ref<SceneObject> Object;
        std::shared_ptr<const engine::Clip> Owner;  // keeps the event
        const ClipEvent* Event;
    };

    void Advance(std::vector<DueEvent>& events);
    void AdvanceTime(ClipState& state, float delta, std::vector<DueEvent>& events);
    WrapMode WrapOf(const ClipState& state) const;
    float TimeInClip(const ClipState& state) const;
    void FindBones(ClipState& state);
    void Mix(const ClipState& state);
    static void FillWithRest(Bone& bone, float playing);
    static void Apply(const Bone& bone);
    void AddOnTop(const ClipState& state);

    std::vector<NamedClip> _clips;  // what copies of the player start with
    std::vector<std::unique_ptr<ClipState>> _states;
    std::vector<Bone> _bones;
};
}
