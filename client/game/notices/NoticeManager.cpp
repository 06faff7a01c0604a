/*
 * Asks the gateway for the newest notice when the scene starts and compares its address with the
 * one this device last read. The result is a state that drives the notification mark and
 * StateUpdated. Opening the notice marks it read and stores the address.
 */
#include "notices/NoticeManager.h"

#include "accountkit/QPAccount.h"
#include "core/Preferences.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "text/T.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(NoticeManager, engine::Component, FIELDS(), CALLS())

namespace {
constexpr std::string_view LastReadNoticeKey = "last_read_notice";

// What the gateway answers.
struct Notice {
    std::string Url;
    REFLECTED
};
REFLECT(Notice, Url)
}

void NoticeManager::OnFirstFrame() {
    using Shared::Region::Role;
    const Role role = Session::Region.Role();
    // Here nothing is asked, and the state stays None.
    if (role == Role::Invalid || role == Role::Tutorial)
        return;
    Utils::Question::Ask<Notice>(
        engine::Concat(Session::GatewayUrl, "/notice"),
        [this](const Utils::Question&, Notice& notice) { UpdateNotice(std::move(notice.Url)); },
        {.Request = {.DisableCache = true, .Owner = this}, .NeverEnds = true});
}

void NoticeManager::UpdateNotice(std::string url) {
    _url = std::move(url);
    // The address is the notice's identity: the same page under a new address counts as new again.
    SetState(_url.empty()                                        ? NoticeState::None
             : Preferences::GetString(LastReadNoticeKey) == _url ? NoticeState::Read
                                                                 : NoticeState::New);
}

void NoticeManager::SetState(NoticeState state) {
    // A second unread notice replaces the address but signals nothing, since the state stays New.
    if (std::exchange(_state, state) == state)
        return;
    _notification.SetOn(state == NoticeState::New);
    StateUpdated();
}

void NoticeManager::SetRead() {
    if (_state != NoticeState::New)
        return;
    SetState(NoticeState::Read);
    Preferences::SetString(LastReadNoticeKey, _url);
}

void NoticeManager::ShowLastest() {
    if (_state == NoticeState::None)
        return;
    UIUtility::OpenUrl(L10N::T::_("공지"), _url);
    SetRead();
}

void NoticeManager::Show() {
    QPAccount::Instance().ShowNotice();
}
