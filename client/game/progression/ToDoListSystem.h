#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

class ToDoBase;
class ToDoCollection;

// What the player has to do next, as the main screen lists it. Entries come and go one after the other, each with time
// to be read.
class ToDoListSystem : public GameSystem<ToDoListSystem> {
public:
    using Collection = std::shared_ptr<ToDoCollection>;

    engine::Signal<ToDoCollection&, bool> Added;    // the second tells whether it came at once
    engine::Signal<ToDoCollection&, bool> Removed;  // it begins to leave
    engine::Signal<int> ListUpdated;                // the entry to select, or -1
    engine::Signal<ToDoCollection&, ToDoBase*, bool>
        ContextUpdated;  // null for the whole entry; whether only a text changed

    void Add(Collection collection, bool immediately);
    void Remove(const ToDoCollection& collection, bool immediately);
    void RemoveAll();

    Collection FindCollection(std::string_view id) const;  // also one that is still to come
    ToDoBase* FindToDo(std::string_view key) const;
    int CollectionCount() const { return static_cast<int>(_collections.size()); }
    ToDoCollection& GetCollection(int index) const { return *_collections[static_cast<std::size_t>(index)]; }
    bool IsAllEmpty() const { return _collections.empty() && _queuedItems.empty(); }

    void SetUpdated(ToDoCollection& collection, bool textOnly) { ContextUpdated(collection, nullptr, textOnly); }
    void SetUpdated(ToDoBase& todo, bool textOnly);
    void Touch(std::string_view key);  // draws the player's eye to it
    void CallComplete(std::string_view key);

    void OnFrame() override;

private:
    struct QueuedItem {
        ToDoListSystem::Collection Collection;
        bool ForAdd;
    };

    bool ProcessCollections();  // whether nothing is coming or going
    void ProcessQueuedItems();
    void AddInternal(const Collection& collection, bool immediately);
    void RemoveInternal(ToDoCollection& collection, bool immediately);
    void OnListUpdated(bool added);
    void InsertionSort();

    std::vector<Collection> _collections;  // as they are shown
    std::vector<QueuedItem> _queuedItems;  // oldest first
    std::weak_ptr<ToDoCollection> _lastTouchedCollection;
    float _lastRemovedTime = 0;
};
