#pragma once

#include <memory>
#include <utility>

#include "progression/todos/ToDoBase.h"

namespace Logic::PlayGuide {
class GuideEvent;
}

// Stands for an event of the guide that waits for the player. Touching it is all there is to do.
class NotifyGuideToDo : public ToDoBase {
public:
    explicit NotifyGuideToDo(std::shared_ptr<Logic::PlayGuide::GuideEvent> guideEvent)
        : GuideEvent(std::move(guideEvent)) {}

    const std::shared_ptr<Logic::PlayGuide::GuideEvent> GuideEvent;

    bool OnClicked() override {
        CallComplete();
        return true;
    }
};
