#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/objects/Ref.h"

namespace engine {

namespace Log {
void CurrentException(std::string_view whileDoing);
}

class SceneObject;

// An operation that a document binds to a signal: it is called by its name, without arguments.
struct BoundCall {
    Ref<SceneObject> Target;
    std::string Operation;

    void operator()() const;
};

// A list of callbacks that may change while it is raised: whoever is removed meanwhile is not called any more, whoever
// joins is called from the next time on, and a callback that removes itself stays alive until it returns.
//
//   player.Died.Add(*this, &DeathScreen::Open);   // ends with this component at the latest
//   player.Died.Remove(*this);
//   const auto id = player.Died.Add([] { ... });
template <class... Arguments>
class Signal {
public:
    using Handler = std::function<void(Arguments...)>;
    using Id = int;

    Signal() = default;
    Signal(const Signal&) {}  // whoever copies a thing does not take over its listeners
    Signal& operator=(const Signal&) { return *this; }

    Id Add(Handler handler) { return Add(nullptr, {}, std::move(handler)); }

    // Tied to an owner, mostly an object or component: once it is gone it is skipped.
    template <class Owner, class Call>
    requires std::is_base_of_v<Referable, Owner> Id Add(Owner& owner, Call call) {
        Handler handler;
        if constexpr (std::is_member_function_pointer_v<Call>)
            handler = [&owner, call](Arguments... arguments) { (owner.*call)(std::forward<Arguments>(arguments)...); };
        else
            handler = std::move(call);
        return Add(&owner, Ref<Referable>(&owner), std::move(handler));
    }

    void Remove(Id id) {
        RemoveIf([&](const Entry& entry) { return entry.Id == id; });
    }
    template <class Owner>
    requires(!std::is_arithmetic_v<Owner>) void Remove(const Owner& owner) {
        RemoveIf([&](const Entry& entry) { return entry.Owner == &owner; });
    }
    void Clear() {
        RemoveIf([](const Entry&) { return true; });
    }
    void Set(Handler handler) {
        Clear();
        Add(std::move(handler));
    }

    // Those that the document names under "on". Copies of an object keep them, pointed to the copies.
    std::vector<BoundCall> Bound;

    void operator()(Arguments... arguments) const {
        Each([&](const auto& handler) { handler(arguments...); }, [](const BoundCall& call) { call(); });
    }

    // The same, but what a handler throws is logged, and the others are called nevertheless.
    void RaiseGuarded(Arguments... arguments) const {
        const auto guarded = [](const auto& call) {
            try {
                call();
            } catch (...) {
                Log::CurrentException("A listener failed");
            }
        };
        Each([&](const auto& handler) { guarded([&] { handler(arguments...); }); }, guarded);
    }

    std::size_t Count() const {
        return _entries ? static_cast<std::size_t>(std::count_if(_entries->begin(), _entries->end(), IsAlive)) : 0;
    }
    bool IsEmpty() const { return Count() == 0; }

private:
    struct Entry {
        Signal::Id Id;
        const void* Owner;
        bool IsTied;
        Ref<Referable> Life;
        Handler Call;
        bool IsRemoved = false;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    template <class Call, class CallBound>
    void Each(Call call, CallBound callBound) const {
        if (!Bound.empty())
            for (const BoundCall& bound : std::vector(Bound))
                callBound(bound);
        const auto entries = _entries;  // holds the list and its handlers; changes go to a new one
        if (!entries)
            return;
        for (const auto& entry : *entries)
            if (!entry->IsRemoved && (!entry->IsTied || entry->Life))
                call(entry->Call);
    }

    static bool IsAlive(const std::shared_ptr<Entry>& entry) { return !entry->IsTied || entry->Life; }

    Id Add(const void* owner, Ref<Referable> life, Handler handler) {
        auto entry =
            std::make_shared<Entry>(Entry{++_lastId, owner, static_cast<bool>(life), life, std::move(handler)});
        Change();
        std::erase_if(*_entries, [](const auto& other) { return !IsAlive(other); });
        _entries->push_back(std::move(entry));
        return _lastId;
    }

    template <class Test>
    void RemoveIf(Test test) {
        if (!_entries)
            return;
        Change();
        std::erase_if(*_entries, [&](const auto& entry) {
            const bool isRemoved = test(*entry);
            entry->IsRemoved |= isRemoved;
            return isRemoved;
        });
    }

    // While the list is being raised, changes are made to a copy.
    void Change() {
        if (!_entries)
            _entries = std::make_shared<Entries>();
        else if (_entries.use_count() > 1)
            _entries = std::make_shared<Entries>(*_entries);
    }

    std::shared_ptr<Entries> _entries;
    Id _lastId = 0;
};
}
