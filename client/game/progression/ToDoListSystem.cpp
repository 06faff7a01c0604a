/*
 * Keeps two lists: the entries on show, and a queue of those still to come or go. OnFrame drives
 * both: ProcessCollections updates the shown entries and drops those that have faded out, and once
 * nothing is fading, ProcessQueuedItems starts one queued change. Calls with immediately set go
 * past the queue. A change of the shown list ends in OnListUpdated, which picks the entry to
 * select, while changes within an entry go out through ContextUpdated. Handlers and steps may call
 * back into the system, so loops and removals work on copies of the shared pointers.
 */
#include "progression/ToDoListSystem.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "progression/todos/ToDoCollection.h"

using engine::Time;

namespace {
constexpr float PauseAfterRemoval = 0.4f;  // seconds until the next entry comes
}

// An entry without a key, or with one that is already listed or queued, is dropped without a
// signal, so keys stay unique among those added here. A message without steps therefore needs
// SetKey first.
void ToDoListSystem::Add(Collection collection, bool immediately) {
    if (collection->Key().empty() || FindCollection(collection->Key()))
        return;
    if (immediately)
        AddInternal(collection, true);
    else
        _queuedItems.push_back({std::move(collection), true});
}

// Entries are matched by address, not by key. One that is neither listed nor queued is ignored.
void ToDoListSystem::Remove(const ToDoCollection& collection, bool immediately) {
    const auto isMeant = [&](const QueuedItem& item) { return item.Collection.get() == &collection; };
    const auto queued = std::find_if(_queuedItems.rbegin(), _queuedItems.rend(), isMeant);
    if (queued != _queuedItems.rend()) {
        // An entry that has not come yet is just taken out of the queue, with no signal. If its
        // removal is already queued, nothing happens, so it can't be queued twice. The base of a
        // reverse iterator lies one behind its element, hence the step with std::next before the
        // erase.
        if (queued->ForAdd)
            _queuedItems.erase(std::next(queued).base());
        return;
    }
    const auto listed = std::ranges::find(_collections, &collection, &Collection::get);
    if (listed == _collections.end())
        return;
    // This copy keeps the entry alive, as the list may hold its last owner. It also serves to find
    // the entry again below, because the handlers in RemoveInternal may change the list and leave
    // the iterator invalid.
    const Collection kept = *listed;
    // An entry with steps waits its turn and then fades. A message without steps leaves the list
    // at once, even when immediately is false.
    if (!collection.IsMessageOnly() && !immediately) {
        _queuedItems.push_back({kept, false});
        return;
    }
    RemoveInternal(*kept, immediately);
    std::erase(_collections, kept);
    OnListUpdated(false);
}

void ToDoListSystem::RemoveAll() {
    // The steps may change the list while they are told, so a copy is walked. Queued additions get
    // no OnRemoveItem, as they never had OnAddItem, and Removed is not raised.
    for (const Collection& collection : std::vector(_collections))
        collection->OnRemoveItem();
    _collections.clear();
    _queuedItems.clear();
    OnListUpdated(false);
}

ToDoListSystem::Collection ToDoListSystem::FindCollection(std::string_view id) const {
    for (const Collection& collection : _collections)
        if (collection->Key() == id)
            return collection;
    for (const QueuedItem& item : _queuedItems)
        if (item.Collection->Key() == id)
            return item.Collection;
    return nullptr;
}

ToDoBase* ToDoListSystem::FindToDo(std::string_view key) const {
    for (const Collection& collection : _collections)
        if (ToDoBase* todo = collection->FindToDo(key))
            return todo;
    for (const QueuedItem& item : _queuedItems)
        if (ToDoBase* todo = item.Collection->FindToDo(key))
            return todo;
    return nullptr;
}

// A step whose entry is still queued raises no signal, as nothing of it is on show. The temporary
// Collection holds the entry until the handlers are through.
void ToDoListSystem::SetUpdated(ToDoBase& todo, bool textOnly) {
    const auto found = std::ranges::find_if(_collections, [&](const auto& own) { return own->Has(todo); });
    if (found != _collections.end())
        ContextUpdated(*Collection(*found), &todo, textOnly);
}

void ToDoListSystem::Touch(std::string_view key) {
    ToDoBase* todo = FindToDo(key);
    if (!todo)
        return;
    SetUpdated(*todo, false);
    // Held weakly, so it doesn't keep a removed entry alive. The next OnListUpdated selects this
    // entry and then forgets it.
    _lastTouchedCollection = FindCollection(key);
}

void ToDoListSystem::CallComplete(std::string_view key) {
    if (ToDoBase* todo = FindToDo(key))
        todo->CallComplete();
}

void ToDoListSystem::OnFrame() {
    if (ProcessCollections())
        ProcessQueuedItems();
}

bool ToDoListSystem::ProcessCollections() {
    bool isSettled = true, hasGone = false;
    // What they do may change the list.
    const std::vector collections = _collections;
    for (auto at = collections.rbegin(); at != collections.rend(); ++at) {
        ToDoCollection& collection = **at;
        collection.Update();
        const float ratio = collection.TweenRatio();
        // WillBeRemoved is needed besides the ratio, because an entry that leaves stays at 1 for
        // its first second and would otherwise pass as settled.
        if (ratio < 1 || collection.WillBeRemoved())
            isSettled = false;
        // The erase may find nothing when a handler has already taken the entry out; then it
        // doesn't count as gone here.
        if (ratio < 0 && std::erase(_collections, *at) > 0) {
            hasGone = true;
            _lastRemovedTime = Time::Now;
        }
    }
    if (hasGone)
        OnListUpdated(false);
    return isSettled;
}

void ToDoListSystem::ProcessQueuedItems() {
    // Additions wait after a removal, removals don't: with an entry gone at 10.0, the next one
    // comes at 10.4 or later. Just the front is looked at, so a waiting addition also holds back
    // what stands behind it.
    if (_queuedItems.empty() || (_queuedItems.front().ForAdd && Time::Now < _lastRemovedTime + PauseAfterRemoval))
        return;
    // Copied and erased before it runs, because handlers may add to the queue and move its
    // storage.
    const QueuedItem item = _queuedItems.front();
    _queuedItems.erase(_queuedItems.begin());
    if (item.ForAdd)
        AddInternal(item.Collection, false);
    else
        RemoveInternal(*item.Collection, false);
}

void ToDoListSystem::AddInternal(const Collection& collection, bool immediately) {
    // Listed before OnAddItem, so that a step which completes or counts in that call is found by
    // SetUpdated.
    _collections.push_back(collection);
    collection->OnAddItem();
    OnListUpdated(true);
    Added(*collection, immediately);
}

// Starts the leaving and no more. A fading entry stays in the list until ProcessCollections sees
// its ratio below 0; Remove erases it itself when it must go at once.
void ToDoListSystem::RemoveInternal(ToDoCollection& collection, bool immediately) {
    collection.OnRemoveItem();
    Removed(collection, immediately);
}

void ToDoListSystem::OnListUpdated(bool added) {
    if (added)
        InsertionSort();
    const auto touched = std::ranges::find(_collections, _lastTouchedCollection.lock());
    int index = touched == _collections.end() ? -1 : static_cast<int>(touched - _collections.begin());
    // With nothing touched and nothing queued, the last entry is chosen: of three, index 2. An
    // empty list gives -1, which the next test lets through untouched.
    if (index < 0 && _queuedItems.empty())
        index = CollectionCount() - 1;
    if (index >= 0 && GetCollection(index).IsMessageOnly())
        index = -1;
    ListUpdated(index);
    _lastTouchedCollection.reset();
}

// What can be done here stands above what can't, and missions stand below the rest.
void ToDoListSystem::InsertionSort() {
    const auto comesBefore = [](const ToDoCollection& one, const ToDoCollection& other) {
        return (other.IsDisabled && !one.IsDisabled) || other.GetOrder() < one.GetOrder();
    };
    // A new entry starts at the back and climbs past the neighbours it comes before. With none
    // disabled, orders 1, 1, 2 become 2, 1, 1. Ties don't swap, so equal entries stay in order of
    // arrival.
    for (std::size_t i = 1; i < _collections.size(); ++i)
        for (std::size_t at = i; at > 0 && comesBefore(*_collections[at], *_collections[at - 1]); --at)
            std::swap(_collections[at], _collections[at - 1]);
}
