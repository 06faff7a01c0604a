#pragma once

#include <memory>
#include <vector>

#include "engine/events/Signal.h"

// A signal whose listeners can move on to another one, such as those of the own player when he gets a new body. Each
// has an owner, with whom it ends.
template <class... Arguments>
class TransferableSignal {
public:
    template <class Owner, class Call>
    void Add(Owner& owner, Call call) {
        if (_lists.empty())
            _lists.push_back(std::make_shared<engine::Signal<Arguments...>>());
        _lists.back()->Add(owner, std::move(call));
    }
    template <class Owner>
    void Remove(const Owner& owner) {
        for (const auto& list : _lists)
            list->Remove(owner);
    }
    void operator()(Arguments... arguments) const {
        const auto lists = _lists;  // they may change meanwhile
        for (const auto& list : lists)
            (*list)(arguments...);
    }

    // Its own listeners stay, too.
    void TakeOver(TransferableSignal& from) {
        _lists.insert(_lists.end(), from._lists.begin(), from._lists.end());
        from._lists.clear();
    }

private:
    std::vector<std::shared_ptr<engine::Signal<Arguments...>>> _lists;
};
