/*
 * Runs the timeline page and the announcements of new entries. Each way of opening it sets a
 * title, decides about the push button and hands an id with its type to the container, which loads
 * the entries. _option holds the push setting last confirmed by the server and is emptied at each
 * opening. Announce works apart from the page: it builds the sentence of an arriving log and
 * passes it to the alarm and the chat.
 */
#include "social/TimelineLogGroup.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "hud/alarms/AlarmGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/buildings/Estate.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/SocialSystem.h"
#include "social/TimelineLogContainer.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "uikit/SelectableButton.h"
#include "world/ImmovableBase.h"

using L10N::T;
using Shared::Estate::OwnerType;

REFLECT_COMPONENT(TimelineLogGroup, UIBase, FIELDS(_titleWidget, _timelinePushButton, _container), CALLS())

void TimelineLogGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::GetTimeline, [self = engine::Ref(this)](const InteractionObject& target) {
            // The permission comes from the chosen menu entry, so a disabled one gives a message
            // for 3 seconds and leaves the page as it was.
            if (InteractionSystem::Instance().CurrentMenu().Disabled)
                return UIManager::SystemMsg(T::_("이력을 볼 수 있는 권한이 없습니다."), 3);
            if (self && target.ImmovableTarget())
                self->OpenForArtifact(*target.ImmovableTarget(), InteractionSystem::Instance().MenuList().Name);
        });
    _timelinePushButton->Clicked.Add(*this, &TimelineLogGroup::TogglePush);
    Connections::Frontend().On<Messages::TimelineLog>(*this, &TimelineLogGroup::Announce);
}

// What has just happened is told at once, and stands in the chat.
void TimelineLogGroup::Announce(const Messages::TimelineLog& log) {
    constexpr float ShownFor = 4;
    std::make_shared<TimelineLogBuilder>(log)->Build([](const TimelineLogBuilder& built) {
        // A log that yields no sentence is passed over, in the alarm and in the chat alike.
        if (built.Text.value_or("").empty())
            return;
        UI::Alarm::AlarmGroup::ShowAlarm(*built.Text, "alarm_memo", ShownFor);
        SocialSystem::Instance().AddSystemChat(*built.Text, {}, true);
    });
}

void TimelineLogGroup::Open() {
    OpenForPlayer(Session::PlayerId);
}

void TimelineLogGroup::OpenForPlayer(const std::string& entityId) {
    if (entityId.empty())
        return;
    UIBase::Open();
    ShowPushButton(false);
    // The plain title stands until the name arrives, and stays if the player's info is invalid.
    _titleWidget->SetTitle(T::_("타임라인"));
    _container->SetTimeline(entityId, TimelineType::Entity);
    PlayerInfoManager::AwaitPlayerInfo(entityId, [self = engine::Ref(this)](const Player::PlayerInfo& info) {
        if (self && info.Valid && self->_container->Id() == info.EntityId)  // else it tells of something else by now
            self->_titleWidget->SetTitle(T::_("{0}의 타임라인", info.Name));
    });
}

void TimelineLogGroup::OpenForArtifact(const ImmovableBase& building, const std::string& name) {
    UIBase::Open();
    ShowPushButton(false);
    _titleWidget->SetTitle(T::_("{0}의 타임라인", name));
    _container->SetTimeline(building.EntityId, TimelineType::Entity);
}

void TimelineLogGroup::OpenForEstate(const Messages::EstateLicense& license) {
    const bool isPrivate = license.Type == OwnerType::Player;
    // Other owners are turned away before Open, so a page already showing keeps its contents.
    if (!isPrivate && license.Type != OwnerType::ClanEstate)
        return;
    UIBase::Open();
    ShowPushButton(isPrivate);
    _titleWidget->SetTitle(isPrivate ? T::_("사유지의 타임라인") : T::_("부족 영토의 타임라인"));
    _container->SetTimeline(license.OwnerId, isPrivate ? TimelineType::Estate : TimelineType::ClanEstate);
}

void TimelineLogGroup::ShowPushButton(bool isShown) {
    // While this is empty, TogglePush does nothing and a late answer to an earlier toggle is
    // ignored.
    _option.reset();
    _timelinePushButton->Object().SetActive(false);  // until it is known how it stands
    if (isShown)
        TimelineLogList::GetOption([self = engine::Ref(this)](const Messages::TimelineOption& option) {
            if (self)
                self->SetOption(option);
        });
}

void TimelineLogGroup::SetOption(const Messages::TimelineOption& option) {
    _option = option;
    _timelinePushButton->Object().SetActive(true);
    // Ends the wait that TogglePush began, whether the change was accepted or not.
    _timelinePushButton->SetSuppressed(false);
    _timelinePushButton->SetText(option.EstateNotification ? T::_("알림 켜짐") : T::_("알림 꺼짐"));
}

void TimelineLogGroup::TogglePush() {
    // The button is suppressed until the server answers, so a second press cannot send another
    // change meanwhile.
    if (!_option || _timelinePushButton->Suppressed())
        return;
    _timelinePushButton->SetSuppressed(true);
    const Messages::TimelineOption wanted{!_option->EstateNotification};
    TimelineLogList::SetOption(wanted, [self = engine::Ref(this), wanted](bool isSuccess) {
        // The label changes only with the answer. From on, a press asks for off: success shows
        // off, failure sets the old value again and so shows on, and both free the button.
        if (self && self->_option)
            self->SetOption(isSuccess ? wanted : *self->_option);
    });
}
