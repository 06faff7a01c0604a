// Lessons are for who hasn't found out by himself. What they ask for counts from the start, long before they come.
#include <algorithm>

#include "engine/app/Time.h"
#include "engine/routines/Routine.h"
#include "guide/FlowStack.h"
#include "guide/GuideEvent.h"
#include "guide/PlayGuideSystem.h"
#include "player/PlayerBehavior.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"

namespace {
void Watch(const Logic::PlayGuide::GuideEvent& lesson, bool isOn) {
    if (!lesson.ToDoCollection)
        return;
    for (const auto& todo : std::vector(lesson.ToDoCollection->ToDoList))
        if (!todo->IsCompleted) {
            todo->OnRemoveItem();
            if (isOn)
                todo->OnAddItem();
        }
}
}

std::vector<PlayGuideSystem::EventPtr> PlayGuideSystem::LessonsOf(const FlowStack& flow) const {
    std::vector<EventPtr> lessons;
    const auto* container = _flowDict.Find(flow.Name);
    if (container && (*container)->IsLesson)
        for (const std::string& name : (*container)->List)
            if (const auto* event = _eventDictionary.Find(name))
                lessons.push_back(*event);
    return lessons;
}

void PlayGuideSystem::WatchLessons() {
    for (const FlowStackPtr& flow : std::vector(_flowStacks))
        if (!flow->Started)
            for (const EventPtr& lesson : LessonsOf(*flow))
                Watch(*lesson, true);
}

void PlayGuideSystem::WatchLesson(const GuideEvent& guideEvent, bool isOn) const {
    if (guideEvent.FlowStack && !LessonsOf(*guideEvent.FlowStack).empty())
        Watch(guideEvent, isOn);
}

// True for one that nobody has listened to yet: it isn't needed any more.
bool PlayGuideSystem::LeaveOut(const GuideEvent& guideEvent) {
    const auto isMeant = [&](const EventPtr& lesson) { return lesson.get() == &guideEvent; };
    for (const FlowStackPtr& flow : std::vector(_flowStacks)) {
        const auto lessons = LessonsOf(*flow);
        if (std::ranges::none_of(lessons, isMeant))
            continue;
        const bool isNext = flow->GetCurrent() == guideEvent.Name;
        if (flow->Started && !flow->Notify)
            return !isNext;  // its turn would have come later
        if (std::ranges::none_of(lessons, &GuideEvent::HasOpenToDo)) {
            EndLessons(*flow);
        } else if (isNext) {
            ToDoListSystem::Instance().Remove(*std::exchange(flow->Notify, nullptr), false);
            Pass(guideEvent.Name);
            MoveToNextEvent(flow);
        }
        return true;
    }
    return false;
}

void PlayGuideSystem::EndLessons(FlowStack& flow) {
    if (const auto notice = std::exchange(flow.Notify, nullptr)) {
        ToDoListSystem::Instance().Remove(*notice, false);
        Pass(flow.GetCurrent());
    }
    for (std::string name = flow.MoveNext(true, true); name != GuideEvent::Blank; name = flow.MoveNext(true, true))
        Pass(name);
    flow.Started = true;
    BeginFlow(flow.Name, false);  // nothing has to be awaited any more
    SaveGuideProgress();
}

// What belongs to a lesson is his all the same.
void PlayGuideSystem::Pass(const std::string& lesson) {
    _completedEvents.push_back(lesson);
    if (const auto* event = _eventDictionary.Find(lesson))
        GiveWhatItBrings(**event);
}

// The next event of a flow; in lessons, the next one that tells him something new.
std::string PlayGuideSystem::NextEventOf(FlowStack& flow) {
    const bool isLesson = !LessonsOf(flow).empty();
    bool isKnown = false;
    for (;;) {
        std::string name = flow.MoveNext(true, true);
        const auto* event = isLesson ? _eventDictionary.Find(name) : nullptr;
        if (!event || (*event)->IsBlank())
            return name;
        if ((*event)->ToDoCollection)
            isKnown = !(*event)->HasOpenToDo();
        if (!isKnown)  // what is only said belongs to what was done before
            return name;
        Pass(name);
    }
}

// Who fights isn't told that somebody wants to talk to him, nor does anybody talk of what has passed.
engine::Routine PlayGuideSystem::Announce(EventPtr guideEvent) {
    constexpr float Period = 1, Patience = 5;
    const FlowStackPtr flow = guideEvent->FlowStack;
    const auto notice = flow->Notify;
    auto& list = ToDoListSystem::Instance();
    for (float timelyAt = 0; flow->Notify == notice; co_await engine::Seconds(Period)) {
        const bool isListed = list.FindCollection(notice->Key()) != nullptr;
        const bool isFighting = PlayerBehavior::LocalPlayer && PlayerBehavior::LocalPlayer->IsCombatMode();
        if (IsTimely(*guideEvent)) {
            timelyAt = engine::Time::Now;
            if (!isListed && !isFighting)
                list.Add(notice, false);
        } else if (isListed && engine::Time::Now - timelyAt > Patience) {
            list.Remove(*notice, false);
        }
    }
}
