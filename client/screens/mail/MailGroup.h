#pragma once

#include <memory>
#include <vector>

#include "mail/Mail.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace UI::Control {
class IconTabList;
}

namespace UI {

class MailContentsView;
class MailListView;

// The mailbox: a list for each kind of mail, and one mail in full.
class MailGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    std::string_view UriAttribute() const override { return "Mail"; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }  // mails not read

    void SelectMailCategory(MailData::CategoryType category);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MailGroup)

protected:
    bool TryClose() override;  // from a mail back to the list

private:
    using MailPtr = std::shared_ptr<MailData::Mail>;

    void ShowContents(const MailPtr& mail);  // null for the list
    void OnMailListUpdated();
    void CountUnread();
    void UpdateTabs();
    void UpdateList(bool reset);
    void ShowMailAlarm(MailData::Mail& mail);
    void ShowMailAlarms();
    void ShowAlarm(const std::string& text, bool isUserMail);

    engine::Ref<UI::Control::IconTabList> _mailTabs;
    engine::Ref<MailListView> _mailListView;
    engine::Ref<MailContentsView> _mailContentsView;
    MailData::CategoryType _category = MailData::CategoryType::All;
    Logic::Notification::Countable _notification{Logic::Notification::Type::Important,
                                                 Logic::Notification::ViewType::Count};
};
}
