/*
 * Runs the mail window: tabs by category, the list of mails, and the contents of one mail in place
 * of the list. The mails stay in MailSystem, and its signals lead here to new counts, a new list
 * or an alarm. SelectMailCategory and ShowContents are the two ways to change what is seen, and
 * both leave the unread count up to date.
 */
#include "mail/MailGroup.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/Shorten.h"
#include "hud/alarms/AlarmGroup.h"
#include "mail/MailContentsView.h"
#include "mail/MailListView.h"
#include "mail/MailSystem.h"
#include "text/T.h"
#include "uikit/IconTabList.h"

using L10N::T;
using MailData::CategoryType;

namespace UI {

REFLECT_COMPONENT(MailGroup, UIBase, FIELDS((_mailTabs, Required), (_mailListView, Required), _mailContentsView),
                  CALLS())

void MailGroup::OnFirstFrame() {
    _mailTabs->OnChosen(*this, &MailGroup::SelectMailCategory);
    _mailListView->MailClicked.Add(*this, &MailGroup::ShowContents);
    auto& system = MailSystem::Instance();
    system.MailListUpdated.Add(*this, &MailGroup::OnMailListUpdated);
    system.MailReceived.Add(*this, &MailGroup::ShowMailAlarm);
    // An opened window starts with the list of the category last chosen.
    OnOpenSucceed.Add(*this, [this] { SelectMailCategory(_category); });
    // Counts the mails that came before the signals were connected.
    OnMailListUpdated();
    ShowMailAlarms();
}

// Closes in two steps: with a mail in view, the first call only goes back to the list and reports
// that the window stays.
bool MailGroup::TryClose() {
    if (_mailContentsView->Object().OwnActive()) {
        ShowContents(nullptr);
        return false;
    }
    return UIBase::TryClose();
}

void MailGroup::SelectMailCategory(CategoryType category) {
    // Goes first, because the tabs and the list below are built from it.
    _category = category;
    ShowContents(nullptr);
    UpdateTabs();
    UpdateList(true);
}

void MailGroup::UpdateTabs() {
    _mailTabs->BeginLoad();
    for (const CategoryType category : Utils::Enums<CategoryType>::All()) {
        // Counts read mails too, and a mail counts under each category that it belongs to.
        const auto count = std::ranges::count_if(
            MailSystem::Instance().Mails(), [category](const MailPtr& mail) { return mail->IsCategory(category); });
        std::string icon = engine::Concat("mail_", Utils::Enums<CategoryType>::NameOf(category));
        _mailTabs->Add(category, icon, engine::Concat(T::GetName(category), ' ', count));
    }
    _mailTabs->EndLoad();
    _mailTabs->Select(_category);
}

void MailGroup::UpdateList(bool reset) {
    // A copy, so that sifting it leaves the system's own list whole.
    std::vector<MailPtr> mails = MailSystem::Instance().Mails();
    std::erase_if(mails, [this](const MailPtr& mail) { return !mail->IsCategory(_category); });
    _mailListView->SetMails(std::move(mails), reset);
}

void MailGroup::CountUnread() {
    const auto& mails = MailSystem::Instance().Mails();
    _notification.SetCount(
        static_cast<int>(std::ranges::count_if(mails, [](const MailPtr& mail) { return !mail->IsRead; })));
}

void MailGroup::OnMailListUpdated() {
    CountUnread();
    // A closed window only needs its unread count; opening it builds the rest.
    if (!IsOpened())
        return;
    UpdateTabs();
    UpdateList(false);
    // Held as a copy, since ShowContents replaces the pointer in the view. A mail that is no
    // longer in the system's list gives way to the list.
    if (const MailPtr shown = _mailContentsView->Mail())
        ShowContents(std::ranges::count(MailSystem::Instance().Mails(), shown) > 0 ? shown : nullptr);
}

void MailGroup::ShowContents(const MailPtr& mail) {
    _mailListView->Object().SetActive(!mail);
    _mailContentsView->Object().SetActive(mail != nullptr);
    _mailContentsView->Set(mail);  // which reads it
    // After Set, which may have turned an unread mail into a read one. For the same reason the
    // list is drawn again on the way back.
    CountUnread();
    if (!mail)
        _mailListView->Redraw();
}

void MailGroup::ShowAlarm(const std::string& text, bool isUserMail) {
    constexpr float Duration = 5;
    UI::Alarm::AlarmGroup::ShowAlarm(text, "alarm_mail", Duration, [this, isUserMail] {
        Open();
        // After Open, which on success selects the category last chosen.
        SelectMailCategory(isUserMail ? CategoryType::User : CategoryType::All);
    });
}

void MailGroup::ShowMailAlarm(MailData::Mail& mail) {
    // Marked as told, so that ShowMailAlarms does not tell of it again.
    mail.IsNew = false;
    std::string title;
    std::string text;
    mail.GetText(title, text);
    constexpr int LongestTitle = 60;
    ShowAlarm(engine::Shorten(title, LongestTitle), mail.IsUserMail);
}

// What came before the scene was there is told at once.
void MailGroup::ShowMailAlarms() {
    std::vector<MailPtr> mails = MailSystem::Instance().Mails();
    std::erase_if(mails, [](const MailPtr& mail) { return !mail->IsNew; });
    // One new mail is announced by its title, several by their number alone; the last of them then
    // decides which category a tap opens.
    if (mails.size() == 1)
        ShowMailAlarm(*mails.front());
    else if (!mails.empty())
        ShowAlarm(T::_("메일이 {0}개 왔습니다", mails.size()), mails.back()->IsUserMail);
    // Needed for several mails, as only the way for a single one clears the mark itself.
    for (const MailPtr& mail : mails)
        mail->IsNew = false;
}
}
