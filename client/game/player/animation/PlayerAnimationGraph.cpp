/*
 * Turns the texts of the animation documents into numbers that can be compared quickly, and lays
 * out blend trees. After reading, each condition needs the Init that suits its place, in a
 * transition or in a clip of a state, because that decides which enumeration its Type is looked up
 * in. CalcParameter then gives each clip of a tree the range in which it shows. Both may be
 * repeated, as they replace their former results.
 */
#include "player/animation/PlayerAnimationGraph.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/ListExtensions.h"
#include "core/StringExtensions.h"
#include "engine/types/Reflect.h"
#include "player/PlayerBehavior.h"

REFLECT_FLAGS(PlayerAnimationClipTag, Default, Irrevocable, Run, LookAtTarget, Dead, RootMotion, Once, WaterFlowResist,
              Riding, Jump, BushResist)

namespace Player::Animation {

REFLECT_ENUM(TransitionCondition, OnFinished)
REFLECT_ENUM(StateClipCondition, Framework, StandState, PrevState, IsMoving, RunState, IsInWater, IsSwimming,
             TargetSize, Random, IsWaterCarried, IsBushWhack, IsTired, IsRoadRunning, IsSleep, IsNovice)
REFLECT(PlayerAnimationCondition, Type, Value, _conditionType, _values)
REFLECT(PlayerAnimationClipTrasitionInfo, State, Clip, Conditions)
REFLECT(PlayerAnimationClipInfo, Clip, IsLoop, Length, Tag, FadeOutTime, FadeInTime, EquipAnimation, Transitions,
        Conditions, Parent)
REFLECT(PlayerAnimationStateInfo, State, Clips)
REFLECT(PlayerAnimationBlendTreeNode, Clip, Param, Min, Max)
REFLECT(PlayerAnimationBlendTree, Name, Clips, Parameter, ParamMin, ParamMax)

using Utils::Extensions::IndexOfIgnoreCase;

namespace {

template <class T>
int KindNamed(std::string_view name) {
    // The name must match exactly, case included. An unknown one gives 0, which is also the number
    // of the first kind.
    for (const T kind : Utils::Enums<T>::All())
        if (Utils::Enums<T>::NameOf(kind) == name)
            return static_cast<int>(kind);
    return 0;
}

// "Onehand|Bow"; a name that nobody knows counts as -1.
template <class Find>
std::vector<int> Listed(std::string_view names, Find find) {
    std::vector<int> values;
    // With "Onehand|Bow" `begin` goes 0, 8, 12 and stops past the length of 11. Because of the <=,
    // an empty text still gives one value, and so does the nothing after a last bar.
    for (std::size_t begin = 0; begin <= names.size();) {
        const std::size_t end = std::min(names.find('|', begin), names.size());
        values.push_back(find(names.substr(begin, end - begin)));
        begin = end + 1;
    }
    return values;
}

template <class T>
int NumberOf(std::string_view name) {
    const auto value = Utils::Extensions::TryEnum<T>(name);
    return value ? static_cast<int>(*value) : -1;
}

// How the own player stands and runs, in the order of LocalMotionUpdater's enumerations.
constexpr std::string_view StandStates[] = {"None", "Stand", "BattleStand", "Hiding", "HoldMode", "Cold", "Hot"};
// The position is the number that gets stored, 4 for "BattleRun", so names have to be added or
// moved together with the enumeration.
constexpr std::string_view RunStates[] = {"None", "Run", "Sprint", "Aim", "BattleRun", "AimLoaded"};
}

void PlayerAnimationCondition::InitForTransition() {
    // Only the kind is worked out; Value stays a text.
    _conditionType = KindNamed<TransitionCondition>(Type);
}

void PlayerAnimationCondition::InitForStateClip() {
    _conditionType = KindNamed<StateClipCondition>(Type);
    switch (static_cast<StateClipCondition>(_conditionType)) {
        case StateClipCondition::Framework:
            _values = Listed(Value, NumberOf<PlayerBehavior::WeaponFramework>);
            break;
        case StateClipCondition::StandState:
            _values = Listed(Value, [](auto name) { return IndexOfIgnoreCase(StandStates, name); });
            break;
        case StateClipCondition::RunState:
            _values = Listed(Value, [](auto name) { return IndexOfIgnoreCase(RunStates, name); });
            break;
        case StateClipCondition::TargetSize:
            _values = Listed(Value, NumberOf<CharacterBehavior::SizeLevel>);
            break;
        case StateClipCondition::Random:
            _values = {Utils::Extensions::ToInt(Value)};
            break;
        case StateClipCondition::PrevState:
            // The previous state has no number, so the condition keeps just its text in Value.
            _values.clear();
            break;
        default:
            // The remaining kinds are yes-or-no questions: " True " gives 1, and anything else, an
            // empty text included, gives 0.
            _values = {Utils::Extensions::EqualsIgnoreCase(Utils::Extensions::Trim(Value), "true") ? 1 : 0};
    }
}

void PlayerAnimationBlendTree::CalcParameter() {
    // Neighbours in the list must be neighbours in the parameter, or the ranges below would be
    // wrong.
    std::ranges::stable_sort(Clips, {}, &PlayerAnimationBlendTreeNode::Param);
    const float range = ParamMax - ParamMin;
    const std::size_t count = Clips.size();
    for (std::size_t i = 0; i < count; ++i) {
        PlayerAnimationBlendTreeNode& node = Clips[i];
        // Adding `count` first keeps the unsigned index from dropping below zero at the first
        // clip, whose predecessor is the last.
        const float previous = Clips[(i + count - 1) % count].Param;
        const float next = Clips[(i + 1) % count].Param;
        // A neighbour on the far side of the seam is moved by one whole range. From -180 to 180,
        // with clips at -120, 0 and 120, the first gets a Min of 120 - 360 = -240 and the last a
        // Max of -120 + 360 = 240.
        node.Min = node.Param < previous ? previous - range : previous;
        node.Max = node.Param > next ? next + range : next;
    }
}
}
