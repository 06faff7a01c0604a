/*
 * Steps through the events of a flow and keeps the record of those begun. FlowStack::MoveNext
 * advances the iterator, turns the end into "blank" and passes the name to the recoder. A stored
 * record goes the other way: Load, then MoveNext entry by entry, and RemoveRemains at the first
 * that doesn't fit.
 */
#include "guide/FlowStack.h"

#include "guide/GuideEvent.h"

namespace Logic::PlayGuide {

std::string FlowIterator::GetCurrent() const {
    return _index < 0 || IsOver() ? std::string() : _flows->List[static_cast<std::size_t>(_index)];
}

void GuideRecoder::Load(const std::vector<std::string>& list) {
    _flowIndex = -1;
    IsRecordingEnabled = false;
    _flows.clear();
    for (const std::string& name : list)
        if (!name.empty())
            _flows.push_back(name);
}

std::string GuideRecoder::MoveNext() {
    const auto next = static_cast<std::size_t>(++_flowIndex);
    return next < _flows.size() ? _flows[next] : std::string();
}

void GuideRecoder::RemoveRemains() {
    // Cuts the entry MoveNext returned last too: at index 1 of three, one stays.
    if (_flowIndex >= 0 && _flowIndex < static_cast<int>(_flows.size()))
        _flows.resize(static_cast<std::size_t>(_flowIndex));
}

void GuideRecoder::Record(const std::string& name) {
    if (IsRecordingEnabled && !name.empty())
        _flows.push_back(name);
}

bool GuideRecoder::IsFinished() const {
    return !_flows.empty() && _flows.back() == GuideEvent::Blank;
}

FlowStack::FlowStack(std::string name, std::shared_ptr<const FlowContainer> container, std::function<void()> finished)
    : Name(std::move(name)),
      _iterator(std::make_unique<FlowIterator>(std::move(container))),
      _finished(std::move(finished)) {}

std::string FlowStack::MoveNext(bool canRecord, bool canRaiseEvent) {
    if (_iterator) {
        _iterator->MoveNext();
        if (_iterator->IsOver()) {
            // Dropped before the callback, so Completed() is already true inside it.
            _iterator = nullptr;
            if (canRaiseEvent && _finished)
                _finished();
        }
    }
    std::string next = GetCurrent();
    if (next.empty())
        next = GuideEvent::Blank;
    if (canRecord) {
        Recoder.Record(next);
        // Set after Record, so "very_beginning" itself stays out.
        Recoder.IsRecordingEnabled |= next == VeryBeginning;
    }
    return next;
}
}
