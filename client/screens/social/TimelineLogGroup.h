#pragma once

#include <optional>
#include <string>

#include "messages/social/Timeline.h"
#include "ui/UIBase.h"

namespace Messages {
struct EstateLicense;
}
namespace UI {
class TimelineLogContainer;
}
class ImmovableBase;
class SelectableButton;
class UITitleWidget;

// What happened to a player, a building or an estate.
class TimelineLogGroup : public UIBase {
public:
    void Open() override;  // the player's own
    void OpenForPlayer(const std::string& entityId);
    void OpenForArtifact(const ImmovableBase& building, const std::string& name);
    void OpenForEstate(const Messages::EstateLicense& license);

    std::string_view UriAttribute() const override { return "Timeline"; }
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TimelineLogGroup)

private:
    static void Announce(const Messages::TimelineLog& log);
    void ShowPushButton(bool isShown);
    void SetOption(const Messages::TimelineOption& option);
    void TogglePush();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<SelectableButton> _timelinePushButton;  // whether the player hears of it at once
    engine::Ref<UI::TimelineLogContainer> _container;
    std::optional<Messages::TimelineOption> _option;  // unknown until the server tells
};
