/*
 * Reads the descriptions of player motions from four documents and answers questions about them.
 * Reload turns the texts into numbers, drops entries that can't be used and indexes the free
 * clips; the lookups call Load first, directly or through one another, so the first question
 * triggers the reading. There are two sorts of clips: those in a state, whose Parent names it, and
 * free ones with an empty Parent. The pointers handed out lead into the manager's own lists, and a
 * Reload makes them invalid.
 */
#include "player/animation/PlayerAnimationClipManager.h"

#include <algorithm>

#include <rapidjson/document.h>

#include "core/Enums.h"
#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/log/Missing.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "player/PlayerBehavior.h"

using namespace Player::Animation;

REFLECT_COMPONENT(PlayerAnimationClipManager, engine::Component,
                  FIELDS(StateJson, ClipJson, TagLevelJson, BlendTreeJson), CALLS())

namespace {

// Empty for a document that is missing or broken.
template <class T>
T ReadDocument(const std::string& path) {
    const auto text = engine::Assets::Load<std::string>(path);
    T value{};
    try {
        if (text)
            engine::ReadJson(engine::TypeOf<T>(), engine::JsonDocument(*text).Root(), &value,
                             {.Keys = engine::JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true});
        return value;
    } catch (const std::exception& error) {
        engine::Log::Error(engine::Concat(path, ": ", std::string_view(error.what())));
        // What was read before the error is thrown away, so a broken document never leaves half a
        // list behind.
        return {};
    }
}

// Both kinds of condition share one type, and their numbers overlap, so those of transitions and
// those of the clip itself each need their own Init. A transition without a target or without a
// condition is dropped.
void Prepare(PlayerAnimationClipInfo& clip) {
    for (PlayerAnimationClipTrasitionInfo& transition : clip.Transitions)
        for (PlayerAnimationCondition& condition : transition.Conditions)
            condition.InitForTransition();
    std::erase_if(clip.Transitions, [](const PlayerAnimationClipTrasitionInfo& transition) {
        return (transition.Clip.empty() && transition.State.empty()) || transition.Conditions.empty();
    });
    for (PlayerAnimationCondition& condition : clip.Conditions)
        condition.InitForStateClip();
}

template <class List, class Member>
auto* FindBy(List& list, Member member, std::string_view name) {
    const auto found = std::ranges::find(list, name, member);
    return found == list.end() ? nullptr : &*found;
}

// How far `value` has come from `min` to `max`; 0 outside of them.
float NormalizeRatio(float value, float min, float max) {
    // A falling range is mirrored at `min` to make it a rising one. For 30 between 45 and 0 the
    // value becomes 60 and the end 90, which gives 15 / 45, a third.
    if (min > max) {
        value = 2 * min - value;
        max = 2 * min - max;
    }
    // The test for equal ends also keeps the division from meeting a zero.
    return value < min || value > max || max == min ? 0 : (value - min) / (max - min);
}
}

void PlayerAnimationClipManager::Load() {
    if (!_isLoaded)
        Reload();
}

void PlayerAnimationClipManager::Reload() {
    const auto hasNoClip = [](const auto& clip) { return clip.Clip.empty(); };

    // Set even if a document turns out to be missing, so that a failed one isn't read again at
    // every question but only by another Reload.
    _isLoaded = true;
    _animStates = ReadDocument<std::vector<StateInfo>>(StateJson);
    for (StateInfo& state : _animStates) {
        std::erase_if(state.Clips, hasNoClip);
        for (ClipInfo& clip : state.Clips) {
            Prepare(clip);
            clip.Parent = state.State;
        }
    }
    // Comes after the clips are sorted out, because a state may have lost its last one there.
    std::erase_if(_animStates, [](const StateInfo& state) { return state.State.empty() || state.Clips.empty(); });

    _animClips = ReadDocument<std::vector<ClipInfo>>(ClipJson);
    // Has to be done before the dictionary takes addresses: erasing moves the remaining clips. For
    // the same reason nothing may be added to or removed from _animClips later without building
    // the dictionary anew.
    std::erase_if(_animClips, hasNoClip);
    _animClipsDict.clear();
    for (ClipInfo& clip : _animClips) {
        Prepare(clip);
        // Whatever the document says, an empty Parent marks a free clip, and CheckClip relies on
        // it.
        clip.Parent.clear();
        _animClipsDict.emplace(clip.Clip, &clip);  // of several, the first
    }

    _tagLevel.clear();
    for (const auto& [name, level] : ReadDocument<engine::OrderedMap<std::string, int>>(TagLevelJson))
        for (const auto tag : Utils::Enums<PlayerAnimationClipTag>::All())
            if (Utils::Enums<PlayerAnimationClipTag>::NameOf(tag) == name)
                _tagLevel.emplace(tag, level);

    _blendTrees = ReadDocument<std::vector<BlendTree>>(BlendTreeJson);
    for (BlendTree& tree : _blendTrees) {
        std::erase_if(tree.Clips, hasNoClip);
        // Only after the nameless clips are gone, since each clip's range is taken from its
        // neighbours.
        tree.CalcParameter();
    }
    std::erase_if(_blendTrees, [](const BlendTree& tree) {
        return tree.Name.empty() || tree.Clips.empty() || tree.Parameter.empty();
    });
}

const PlayerAnimationStateInfo* PlayerAnimationClipManager::GetPlayerAnimationStateInfo(std::string_view state) {
    Load();
    return state.empty() ? nullptr : FindBy(_animStates, &StateInfo::State, state);
}

const PlayerAnimationClipInfo* PlayerAnimationClipManager::GetPlayerAnimationClipInfo(std::string_view key,
                                                                                      std::string_view state) {
    // This call also loads the documents, even for an empty state, so the dictionary below is
    // filled by then. A known state answers alone: if it lacks the clip, the free clips aren't
    // searched. An unknown or empty state leads to them.
    if (const StateInfo* found = GetPlayerAnimationStateInfo(state))
        return FindBy(found->Clips, &ClipInfo::Clip, key);
    const auto clip = _animClipsDict.find(key);
    return clip == _animClipsDict.end() ? nullptr : clip->second;
}

const PlayerAnimationClipInfo* PlayerAnimationClipManager::GetPlayerAnimationClipInfo(std::string_view motionName) {
    if (const ClipInfo* clip = GetPlayerAnimationClipInfo(motionName, ""))
        return clip;
    std::vector<std::string_view> pieces;
    for (std::size_t begin = 0; begin < motionName.size();) {
        // Without another underscore the piece reaches to the end. Empty pieces, as between two
        // underscores in a row, are skipped.
        const std::size_t end = std::min(motionName.find('_', begin), motionName.size());
        if (end > begin)
            pieces.push_back(motionName.substr(begin, end - begin));
        begin = end + 1;
    }
    // Only the first two pieces count, so "A_B_C" asks for clip A in state B, and for the free
    // clip A if there is no such state.
    const ClipInfo* clip = pieces.size() < 2 ? nullptr : GetPlayerAnimationClipInfo(pieces[0], pieces[1]);
    if (!clip && !motionName.empty())
        engine::Log::Missing("motion", motionName);
    return clip;
}

const PlayerAnimationBlendTree* PlayerAnimationClipManager::GetBlendTree(std::string_view key) {
    Load();
    return FindBy(_blendTrees, &BlendTree::Name, key);
}

const PlayerAnimationClipTrasitionInfo* PlayerAnimationClipManager::GetTransitionCondition(
    std::span<const Transition> transitions, TransitionCondition type) {
    for (const Transition& transition : transitions)
        if (!transition.Conditions.empty() &&
            transition.Conditions.front().GetConditionType() == static_cast<int>(type))
            return &transition;
    return nullptr;
}

bool PlayerAnimationClipManager::CheckClip(const ClipInfo* clip, std::string_view value) {
    if (!clip || value.empty())
        return false;
    const std::size_t blank = value.find(' ');
    // "Stand Barehand" needs the parent "Stand" and the clip "Barehand"; anything after a second
    // blank is ignored.
    if (blank != std::string_view::npos) {
        const std::string_view name = value.substr(blank + 1);
        return !clip->Parent.empty() && clip->Parent == value.substr(0, blank) &&
               clip->Clip == name.substr(0, name.find(' '));
    }
    // For a clip in a state, a word that names some state is taken as the state, even if the clip
    // is called the same.
    if (!clip->Parent.empty() && GetPlayerAnimationStateInfo(value))
        return clip->Parent == value;
    return clip->Clip == value;
}

int PlayerAnimationClipManager::GetTagLevel(const ClipInfo* clip) {
    Load();
    // Also the answer for no clip or one without a listed tag, so levels below 0 have no effect.
    int greatest = 0;
    if (clip)
        for (const auto& [tag, level] : _tagLevel)
            if (clip->HasAnimTag(tag))
                greatest = std::max(greatest, level);
    return greatest;
}

std::optional<float> PlayerAnimationClipManager::GetParameterValue(const PlayerBehavior& player,
                                                                   std::string_view parameter) {
    return parameter == "DirAngle" ? std::optional(player.DirAngle) : std::nullopt;
}

void PlayerAnimationClipManager::CalcBlendTreeClipWeight(const BlendTree& tree, const PlayerBehavior& player,
                                                         std::span<BlendState> states) {
    const auto value = GetParameterValue(player, tree.Parameter);
    // An unknown parameter leaves the weights as they were.
    if (!value)
        return;
    const float range = tree.ParamMax - tree.ParamMin;
    // Weights go by position, so `states` must follow the order of tree.Clips, which CalcParameter
    // has sorted by Param.
    for (std::size_t i = 0; i < std::min(tree.Clips.size(), states.size()); ++i) {
        const PlayerAnimationBlendTreeNode& node = tree.Clips[i];
        // Brings the value round to the side where the clip's range leaves the tree's. With clips
        // at -90, 0, 90 and 180 in a range from -180 to 180, the last has a Max of 270. A value of
        // -135 becomes 225 for it and gives a weight of 0.5; the clip at -90 gets the other half.
        const float above = node.Max > tree.ParamMax && *value < node.Param ? *value + range : *value;
        const float below = node.Min<tree.ParamMin&& * value> node.Param ? *value - range : *value;
        states[i].Weight =
            std::max(NormalizeRatio(above, node.Max, node.Param), NormalizeRatio(below, node.Min, node.Param));
    }
}
