/*
 * Turns the JSON form of a guide event into the GuideEvent that the guide plays. Create resolves
 * the faction, portrait and speaker, builds the to-dos and then moves the remaining fields over.
 * Each to-do reports back when it is completed, and the last one to do so has PlayGuideSystem
 * complete the whole event.
 */
#include "guide/GuideEvent.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/types/Reflect.h"
#include "guide/PlayGuideSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "text/T.h"

using L10N::T;
using Utils::Extensions::ToEnum;

namespace Logic::PlayGuide {

REFLECT_ENUM(ShowPortrait, None, K, K_Indoor, Pia, Optimistic, Faction)
REFLECT(HelperTarget, type, id, duration, text, click_targets, is_needed)
REFLECT(SpotlightTarget, id, title, comment, comment_width, direction, x_offset, y_offset)
REFLECT(GuideEventJson, messages, chapter, npc_type, todo_title, todos, spawn_flow, is_system, autorun, duration,
        is_blur, remote, portrait, faction, name_tag, highlight, making_new, helper, spotlight, survival_memo,
        touch_todo, activate_faction, custom_cmd)

namespace {
using FactionType = GuideEvent::FactionType;

FactionType ParseFaction(std::string_view name) {
    // Invalid stands for no faction; GiveWhatItBrings sends nothing for it.
    return name.empty() ? FactionType::Invalid : ToEnum(name, FactionType::ChlorophylForum);
}

NPCType SpeakerOf(const GuideEvent& event, std::string_view npcType, NPCType prevNPCType) {
    if (!npcType.empty())
        return ToEnum(npcType, prevNPCType);
    // Without a named speaker the portrait decides. Pia and None fall to the default, so after an
    // event spoken by Optimistic the speaker stays Optimistic.
    switch (event.ShowPortrait) {
        case ShowPortrait::K:
        case ShowPortrait::K_Indoor:
            return NPCType::TheFirm;
        case ShowPortrait::Optimistic:
            return NPCType::Optimistic;
        case ShowPortrait::Faction:
            return FactionTypeToNPCType(event.Faction);
        default:
            return prevNPCType;
    }
}
}

bool HelperTarget::IsArrow() const {
    // A type added here also needs its branch in FindTargetPosition, or it is looked up as a point
    // of interest.
    constexpr std::string_view Arrows[] = {"biome", "natural", "immovable", "tile", "nearest_poi"};
    return std::ranges::count(Arrows, type) > 0;
}

std::shared_ptr<GuideEvent> GuideEvent::Create(std::string eventName, GuideEventJson json, ::NPCType prevNPCType) {
    constexpr float SystemDuration = 5;
    auto event = std::make_shared<GuideEvent>();
    event->Faction = ParseFaction(json.faction);
    event->ShowPortrait = json.portrait.empty() ? ShowPortrait::None : ToEnum(json.portrait, ShowPortrait::K);
    // SpeakerOf reads Faction and ShowPortrait, so both have to be set by now.
    event->NPCType = SpeakerOf(*event, json.npc_type, prevNPCType);
    event->NameTag = T::_(json.name_tag);
    event->IsSystem = json.is_system;
    event->Autorun = json.autorun;
    event->Duration = json.is_system && json.duration == 0 ? SystemDuration : json.duration;
    event->IsBlur = json.is_blur;
    event->Remote = json.remote;
    event->SurvivalMemo = json.survival_memo;
    event->ActivateFaction = ParseFaction(json.activate_faction);
    if (!json.todos.empty()) {
        event->ToDoCollection = std::make_shared<::ToDoCollection>();
        event->ToDoCollection->Title = T::_(json.todo_title);
        event->ToDoCollection->NPCType = event->NPCType;
        for (const ToDoJson& record : json.todos)
            if (auto todo = ToDoFactory::CreateToDo(eventName, record)) {
                // A plain pointer, because the event owns the collection that holds this to-do; a
                // shared one would close a circle and keep them all alive.
                todo->Completed.Add([event = event.get()] {
                    if (!event->HasOpenToDo())
                        PlayGuideSystem::Instance().CompleteEvent(*event);
                });
                event->ToDoCollection->ToDoList.push_back(std::move(todo));
            }
    }
    // Moved only now, since the to-dos above are created with the name.
    event->Name = std::move(eventName);
    event->Messages = std::move(json.messages);
    event->Chapter = std::move(json.chapter);
    event->SpawnFlow = std::move(json.spawn_flow);
    event->HighLightTargets = std::move(json.highlight);
    event->MakingNew = std::move(json.making_new);
    event->HelperTargets = std::move(json.helper);
    event->SpotlightTarget = std::move(json.spotlight);
    event->TouchToDo = std::move(json.touch_todo);
    event->CustomCommand = std::move(json.custom_cmd);
    return event;
}

const QuizData* GuideEvent::GetQuiz(int index) const {
    // A negative index becomes a huge number, so the one comparison below covers both ends.
    const auto at = static_cast<std::size_t>(index);
    return at < QuizArray.size() && QuizArray[at] ? &*QuizArray[at] : nullptr;
}

bool GuideEvent::HasOpenToDo() const {
    // False without a collection and for an empty list: nothing to do counts as done.
    return ToDoCollection &&
           std::ranges::any_of(ToDoCollection->ToDoList, [](const auto& todo) { return !todo->IsCompleted; });
}
}
