#pragma once

#include <memory>
#include <string>

#include "social/timeline/TimelineLogList.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace UI {

class TimelineLog;

// A timeline that goes on as far as the player scrolls.
class TimelineLogContainer : public engine::Component {
public:
    void SetTimeline(const std::string& id, TimelineType type);
    void Clear();
    const std::string& Id() const { return _logList->Id(); }  // whose timeline it shows

    void OnFrame() override;

    REFLECTED_COMPONENT(TimelineLogContainer)

private:
    void Init();
    void RefreshLogs();

    engine::Ref<KInfiniteScrollView> _logView;
    engine::Ref<engine::SceneObject> _noData;
    KInfiniteScrollView::View<TimelineLogList::LogPtr, TimelineLog>* _view = nullptr;
    std::unique_ptr<TimelineLogList> _logList;
};
}
