#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Label;
}
class AnimationWidget;

namespace UI::Alarm {

// The news ticker: lines of the server scroll through a strip, one at a time, each again after its own period.
class NewsAlarmWidget : public engine::Component {
public:
    // Times are game time. A line with a known id takes the place of the old one from its next pass on.
    void Register(std::string_view id, std::string_view text, float since, float until, float period);
    void Remove(std::string_view id);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(NewsAlarmWidget)

private:
    struct NewsData {
        std::string Id;
        std::string Text;
        float Until = 0;
        float Period = 0;  // from the end of one pass to the next
        float NextShowAt = 0;
    };
    void ShowNextNews();
    void Show(const NewsData& news);
    void Hide();
    int IndexOf(std::string_view id) const;
    AnimationWidget& AnimWidget() const;

    engine::Ref<engine::ui::Label> _newsLabel;
    float _scrollSpeed = 120;  // units a second

    std::vector<NewsData> _newsList;
    std::string _currentNews;  // the id of what was shown last
    bool _isShow = false;
};
}
