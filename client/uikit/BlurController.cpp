/*
 * Keeps a list of who asks for a blur and how strong, and derives one state from it. BlurOn and
 * BlurOff change the list, then call Apply, which signals changes.
 */
#include "uikit/BlurController.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(BlurController, engine::Component, FIELDS(), CALLS())

void BlurController::BlurOn(std::string_view key, Mask mask) {
    if (mask == Mask::None)
        return BlurOff(key);
    BlurController* blur = Instance();
    if (!blur)
        return;
    // One entry for each key: asking again replaces the mask, so a single BlurOff is enough to
    // take it back.
    const auto known =
        std::find_if(blur->_keys.begin(), blur->_keys.end(), [key](const auto& entry) { return entry.first == key; });
    if (known == blur->_keys.end())
        blur->_keys.emplace_back(key, mask);
    else
        known->second = mask;
    blur->Apply();
}

void BlurController::BlurOff(std::string_view key) {
    if (!HasInstance())
        return;
    std::erase_if(Instance()->_keys, [key](const auto& entry) { return entry.first == key; });
    Instance()->Apply();
}

void BlurController::Apply() {
    Mask mask = Mask::None;
    // The strongest request wins by enumerator order. With Game and UI both asked for, dropping
    // Game leaves UI and signals nothing.
    for (const auto& [key, asked] : _keys)
        mask = std::max(mask, asked);
    if (std::exchange(_state, mask) != mask)
        BlurStateChanged(mask);
}
