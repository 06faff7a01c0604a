#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/app/Time.h"
#include "engine/log/Guarded.h"

namespace Utils {

// Stands before a function that fetches one value per key and takes its time. It answers from its cache when it can,
// fetches each key once at a time, and gives the answer to all who asked for it meanwhile.
template <class TK, class TV>
class AsyncCachedDictionary {
public:
    using Callback = std::function<void(const TV&)>;
    // Given to the request function: call it with the value, or let go of it when there will be none, as it happens
    // by itself to the handlers of a lost connection.
    using Answer = std::function<void(const TV&)>;
    using RequestFunc = std::function<void(const TK& key, const TV& cachedValue, Answer answer)>;

    explicit AsyncCachedDictionary(RequestFunc func, float cacheDuration = 0)
        : CacheDuration(cacheDuration), _requestFunc(std::move(func)) {}

    float CacheDuration;  // seconds; 0 keeps values for good
    TK InvalidKey{};      // is never asked for
    TV EmptyValue{};      // the answer for it, and for a failed request
    TK CurrentKey{};      // whose answer is being delivered

    std::function<bool(const TK&, TV&)> OnPreRequest;  // may answer before the cache is looked at
    std::function<void(TV&)> OnPostRequest;            // may change what the callbacks get

    // The callback runs once, at once or later.
    void Request(const TK& key, Callback response, bool refresh = false) {
        if (IsInvalidKey(key))
            return Deliver(key, EmptyValue, {std::move(response)});
        if (TV value{}; OnPreRequest && OnPreRequest(key, value))
            return Deliver(key, std::move(value), {std::move(response)});
        const auto cached = _cachedValues.find(key);
        const bool isKnown = cached != _cachedValues.end();
        if (isKnown && !refresh && (cached->second.ValidTime <= 0 || cached->second.ValidTime >= engine::Time::Now))
            return Deliver(key, cached->second.Value, {std::move(response)});

        const auto [waiting, isFirst] = _requestedDict.try_emplace(key);
        waiting->second.Responses.push_back(std::move(response));
        if (isFirst)
            Fetch(key);
    }

    // All at once, in the order of the keys.
    void Request(const std::vector<TK>& keys, std::function<void(const std::vector<TV>&)> response,
                 bool refresh = false) {
        struct Collected {
            std::vector<TV> Values;
            std::ptrdiff_t Missing;
        };
        const auto isValid = [this](const TK& key) { return !IsInvalidKey(key); };
        const auto collected = std::make_shared<Collected>(
            Collected{std::vector<TV>(keys.size(), EmptyValue), std::count_if(keys.begin(), keys.end(), isValid)});
        if (collected->Missing == 0)
            return response(collected->Values);
        for (std::size_t i = 0; i < keys.size(); ++i)
            if (isValid(keys[i]))
                Request(
                    keys[i],
                    [collected, response, i](const TV& value) {
                        collected->Values[i] = value;
                        if (--collected->Missing == 0)
                            response(collected->Values);
                    },
                    refresh);
    }

    // Fetches the keys again, also those that are on their way; whoever waits for them gets the next answer.
    void Refresh(const std::vector<TK>& keys) {
        for (const TK& key : keys)
            if (!IsInvalidKey(key))
                Fetch(key);
    }

    bool TryGetCachedValue(const TK& key, TV& value) const {
        const auto cached = _cachedValues.find(key);
        value = cached == _cachedValues.end() ? EmptyValue : cached->second.Value;
        return cached != _cachedValues.end();
    }
    TV GetCachedValue(const TK& key) const {
        TV value{};
        TryGetCachedValue(key, value);
        return value;
    }
    void SetValue(const TK& key, TV value) {
        const float validTime = CacheDuration > 0 ? engine::Time::Now + CacheDuration : 0;
        _cachedValues.insert_or_assign(key, CachedValue{validTime, std::move(value)});
    }
    bool IsInvalidKey(const TK& key) const { return key == InvalidKey; }

private:
    struct CachedValue {
        float ValidTime;  // game time; 0 for good
        TV Value;
    };
    using Callbacks = std::vector<Callback>;

    // One request on its way. It ends with its answer, or when nobody is left who could give one.
    class Ticket {
    public:
        Ticket(const std::shared_ptr<AsyncCachedDictionary*>& asked, const TK& key) : _asked(asked), _key(key) {}
        Ticket(const Ticket&) = delete;
        ~Ticket() {
            engine::Guarded("After a request without an answer", [this] { End(nullptr); });
        }
        void End(const TV* value) {
            if (const auto asked = std::exchange(_asked, {}).lock())
                (*asked)->Complete(*this, _key, value);
        }

    private:
        std::weak_ptr<AsyncCachedDictionary*> _asked;  // gone with the dictionary
        const TK _key;
    };

    struct Waiting {
        Callbacks Responses;
        const Ticket* Latest = nullptr;  // of the requests for this key
    };

    void Fetch(const TK& key) {
        const auto cached = _cachedValues.find(key);
        const TV known = cached == _cachedValues.end() ? TV{} : cached->second.Value;
        const auto ticket = std::make_shared<Ticket>(_self, key);
        _requestedDict[key].Latest = ticket.get();
        _requestFunc(key, known, [ticket](const TV& value) { ticket->End(&value); });
    }

    void Complete(const Ticket& ticket, const TK& key, const TV* value) {
        const auto waiting = _requestedDict.find(key);
        if (value)
            SetValue(key, *value);
        else if (waiting == _requestedDict.end() || waiting->second.Latest != &ticket)
            return;  // answered already, or asked again since
        Callbacks callbacks;
        if (waiting != _requestedDict.end()) {
            callbacks = std::move(waiting->second.Responses);
            _requestedDict.erase(waiting);
        }
        Deliver(key, value ? *value : EmptyValue, callbacks);
    }

    void Deliver(const TK& key, TV value, const Callbacks& callbacks) {
        struct Restore {
            TK& Place;
            TK Before;
            ~Restore() { Place = std::move(Before); }
        } restore{CurrentKey, std::exchange(CurrentKey, key)};
        if (OnPostRequest)
            OnPostRequest(value);
        engine::CallAll(callbacks, value);
    }

    RequestFunc _requestFunc;
    std::unordered_map<TK, CachedValue> _cachedValues;
    std::unordered_map<TK, Waiting> _requestedDict;  // keys on their way
    std::shared_ptr<AsyncCachedDictionary*> _self = std::make_shared<AsyncCachedDictionary*>(this);
};
}
