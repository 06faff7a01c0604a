/*
 * Switches on the overlay for a type of cut-scene and lets it run its opening and closing. The
 * rest of the interface is hidden or shown in the callbacks that the overlay receives, not at the
 * call itself, and the caller's callback comes last.
 */
#include "market/cutscenes/CutsceneGroup.h"

#include <stdexcept>

#include "engine/objects/ReflectComponent.h"
#include "ui/VisibleController.h"

REFLECT_COMPONENT(CutsceneUIBase, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(CutsceneGroup, UIBase, FIELDS(_cutsceneUIList), CALLS())

namespace {
constexpr std::string_view HideKey = "Cutscene";
}

void CutsceneGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    for (const auto& part : _cutsceneUIList)
        part->Object().SetActive(false);
}

void CutsceneGroup::Open() {
    throw std::logic_error("a cut-scene opens this screen");
}

void CutsceneGroup::Open(Cutscene::Type cutsceneType, std::function<void()> callback) {
    // The order of the list must follow the enum; at() throws when there is no entry for the type.
    _currentCutsceneUI = _cutsceneUIList.at(static_cast<std::size_t>(cutsceneType));
    SetChildrenActive(true);
    _currentCutsceneUI->Open([this, callback = std::move(callback)] {
        if (VisibleController())
            VisibleController()->HideExceptForMe(true, HideKey, 0);
        UIBase::Open();
        callback();
    });
}

void CutsceneGroup::Close(std::function<void()> callback) {
    if (!_currentCutsceneUI)
        return;
    // Taken out before the closing begins, so a second Close meanwhile returns at once, without
    // calling its callback.
    const engine::Ref<CutsceneUIBase> closed = std::exchange(_currentCutsceneUI, nullptr);
    closed->Close([this, closed, callback = std::move(callback)] {
        if (closed)
            closed->Object().SetActive(false);
        UIBase::Close();
        if (VisibleController())
            VisibleController()->HideExceptForMe(false, HideKey, 0);
        callback();
    });
}
