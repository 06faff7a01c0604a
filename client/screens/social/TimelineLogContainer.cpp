/*
 * Shows a timeline page by page in a recycled list. SetTimeline empties the view and asks for the
 * first page; the list's Updated then leads to RefreshLogs, and OnFrame asks for more as the
 * player scrolls. The log list is made on the first SetTimeline or Clear, so Id must not be called
 * before one of them.
 */
#include "social/TimelineLogContainer.h"

#include "engine/objects/ReflectComponent.h"
#include "social/TimelineLog.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"

namespace UI {

REFLECT_COMPONENT(TimelineLogContainer, engine::Component, FIELDS(_logView, _noData), CALLS())

void TimelineLogContainer::Init() {
    // Runs once, as a second pass would subscribe to Updated again.
    if (_view)
        return;
    _logList = std::make_unique<TimelineLogList>();
    _view = &_logView->Initialize<TimelineLogList::LogPtr, TimelineLog>(
        [](TimelineLog& node, const TimelineLogList::LogPtr& log) { node.SetLog(log); });
    _logList->Updated.Add(*this, &TimelineLogContainer::RefreshLogs);
}

void TimelineLogContainer::SetTimeline(const std::string& id, TimelineType type) {
    Init();
    _noData->SetActive(false);
    _logList->Init(id, type);
    _view->SetList({});
    _logView->ResetPosition();
    if (auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr)
        ring->AttachToWidget(Object());
    _logList->RequestNextPage();
}

void TimelineLogContainer::Clear() {
    Init();
    _logList->Clear();
    RefreshLogs();
}

void TimelineLogContainer::RefreshLogs() {
    if (auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr)
        ring->DetachFromWidget(Object());
    _view->SetList(_logList->Logs());
    _logView->Reposition();
    _noData->SetActive(_logList->Logs().empty());
}

// The next page comes before the player has reached the end of this one.
void TimelineLogContainer::OnFrame() {
    // With a view of 600 and contents of 2000, asking starts beyond offset 800. An empty list asks
    // for nothing here, since SetTimeline requests the first page.
    if (_view && !_logList->Logs().empty() &&
        _logView->CurrentOffset() + 2 * _logView->ViewLength() > _logView->ContentsLength())
        _logList->RequestNextPage();
}
}
