#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class ToDoCollection;

namespace Logic::PlayGuide {

class FlowCondition;

// The events of a flow, in the order in which they are played.
struct FlowContainer {
    bool Common = false;    // it goes on from island to island
    bool IsLesson = false;  // only for who hasn't found out by himself
    std::vector<std::string> List;
};

class FlowIterator {
public:
    explicit FlowIterator(std::shared_ptr<const FlowContainer> flows) : _flows(std::move(flows)) {}
    void MoveNext() { ++_index; }
    bool IsOver() const { return _index >= static_cast<int>(_flows->List.size()); }
    std::string GetCurrent() const;  // empty before the first event and after the last one

private:
    std::shared_ptr<const FlowContainer> _flows;
    int _index = -1;
};

// What the player's account remembers of a flow: the events that have begun, and "blank" once it is over.
class GuideRecoder {
public:
    bool IsRecordingEnabled = false;

    // Replaces the record. MoveNext goes through it; what does not fit the flow any more is cut off where it stands.
    void Load(const std::vector<std::string>& list);
    std::string MoveNext();  // empty past the end
    void RemoveRemains();

    void Record(const std::string& name);
    const std::vector<std::string>& GetFlows() const { return _flows; }
    bool IsFinished() const;

private:
    int _flowIndex = -1;
    std::vector<std::string> _flows;
};

// Where the player is in a flow.
class FlowStack {
public:
    static constexpr std::string_view VeryBeginning = "very_beginning";  // nothing is recorded up to this event

    FlowStack(std::string name, std::shared_ptr<const FlowContainer> container, std::function<void()> finished);

    const std::string Name;
    bool Started = false;                     // on this island
    std::shared_ptr<ToDoCollection> Notify;   // announces the next event until the player opens it
    std::shared_ptr<FlowCondition> Occasion;  // what its first event is about; null for the normal flow
    GuideRecoder Recoder;

    bool Completed() const { return !_iterator; }
    bool IsAwaited() const { return static_cast<bool>(_finished); }  // somebody hears when it is over
    std::string GetCurrent() const { return _iterator ? _iterator->GetCurrent() : std::string(); }
    std::string MoveNext(bool canRecord, bool canRaiseEvent);  // "blank" once it is over

private:
    std::unique_ptr<FlowIterator> _iterator;
    std::function<void()> _finished;
};
}
