/*
 * Keeps a graph of badges in which a change climbs from a leaf to the containers above it. Setters
 * call ExecuteOnChange, which makes a container drop its cached sum, fires Changed and goes on to
 * the parents; the sum is worked out again when somebody asks. Parents and children point at each
 * other without owning, so each side's destructor takes itself out of the other.
 */
#include "uikit/Notification.h"

#include <algorithm>
#include <set>
#include <string_view>

#include "core/KUtility.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/objects/Component.h"

namespace Logic::Notification {
namespace {

// The keys of the dots that are on, as the device keeps them.
class CheckerKeys {
public:
    static CheckerKeys& Instance() {
        static CheckerKeys keys;
        return keys;
    }

    bool Has(const std::string& key) const { return _keys.contains(key); }

    void Update(const std::string& key, bool on) {
        // True only if the set changed, so repeating a state, as Toggle::Refresh does, saves
        // nothing.
        const bool isNew = on ? _keys.insert(key).second : _keys.erase(key) > 0;
        if (isNew && Session::Keeper())
            _save.Call(*Session::Keeper());
    }

private:
    static constexpr std::string_view StorageKey = "new_object";

    CheckerKeys() {
        const std::string saved = Preferences::GetString(StorageKey);
        for (std::size_t begin = 0; begin < saved.size();) {
            // The last key has no comma after it, so the end of the text closes it; empty pieces
            // are skipped.
            const std::size_t end = std::min(saved.find(',', begin), saved.size());
            if (end > begin)
                _keys.insert(saved.substr(begin, end - begin));
            begin = end + 1;
        }
    }

    void Save() const {
        std::string joined;
        for (const std::string& key : _keys)
            joined += (joined.empty() ? "" : ",") + key;
        Preferences::SetString(StorageKey, joined);
    }

    std::set<std::string> _keys;
    DelayedFunction _save{[this] { Save(); }};
};
}

Notification::~Notification() {
    for (Container* parent : _parents)
        parent->Forget(*this);
}

void Notification::BeginSetting() {
    _prevCount = Count();
    _prevType = GetType();
    _ignoreChangeEvent = true;
}

void Notification::EndSetting() {
    _ignoreChangeEvent = false;
    // If nothing differs, the sums cached in the parents still hold and they need no call.
    if (Count() != _prevCount || GetType() != _prevType)
        OnPostChanged();
}

void Notification::ExecuteOnChange() {
    OnChange();
    if (!_ignoreChangeEvent)
        OnPostChanged();
}

void Notification::OnPostChanged() {
    Changed();
    // A copy, since a handler may add or remove parents during the loop.
    for (Container* parent : std::vector(_parents))
        parent->ExecuteOnChange();
}

void Toggle::SetOn(bool on) {
    if (_on == on)
        return;
    _on = on;
    if (!Key.empty())
        CheckerKeys::Instance().Update(Key, on);
    ExecuteOnChange();
}

void Toggle::Refresh() {
    if (!Key.empty())
        SetOn(CheckerKeys::Instance().Has(Key));
}

void Countable::SetCount(int count) {
    if (_count == count)
        return;
    _count = count;
    ExecuteOnChange();
}

Container::~Container() {
    for (Notification* child : _children)
        std::erase(child->_parents, this);
}

int Container::Count() const {
    if (_count < 0) {
        _count = 0;
        for (const Notification* child : _children)
            _count += child->Count();
    }
    return _count;
}

Type Container::GetType() const {
    // Children that are off have no say, and the container's own type is not used.
    const bool isImportant = std::ranges::any_of(
        _children, [](const Notification* child) { return child->On() && child->GetType() == Type::Important; });
    return isImportant ? Type::Important : Type::Normal;
}

void Container::OnChange() {
    _count = -1;
}

void Container::Refresh() {
    for (Notification* child : std::vector(_children))
        child->Refresh();
}

void Container::AddChild(Notification& child) {
    if (std::ranges::count(_children, &child))
        return;
    _children.push_back(&child);
    child._parents.push_back(this);
    // A child at 0 leaves the sum as it was, so nobody is told.
    if (child.On())
        ExecuteOnChange();
}

void Container::ClearChild() {
    // Asked while the children are still attached; afterwards there is nothing left to ask.
    const bool wasOn = std::ranges::any_of(_children, &Notification::On);
    for (Notification* child : std::exchange(_children, {}))
        std::erase(child->_parents, this);
    if (wasOn)
        ExecuteOnChange();
}

// The child is being destroyed: nothing of it can be asked any more.
void Container::Forget(const Notification& child) {
    // Erased first, because a listener may ask for Count, which would call into the half-destroyed
    // child.
    std::erase(_children, &child);
    ExecuteOnChange();
}
}
