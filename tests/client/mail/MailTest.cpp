/*
 * Checks the mailbox as the server fills it: the order of mails, the events they raise, the tabs
 * they appear under and how their text is split. Lists and single mails arrive through the
 * frontend connection and end up in MailSystem, which hands out shared mail objects. The last two
 * tests build a Mail directly and need no messages.
 */
#include "mail/Mail.h"

#include "mail/MailSystem.h"
#include "messages/items/Item.h"
#include "messages/social/Mail.h"
#include "net/Connections.h"
#include "tests/support/TestApp.h"

namespace {

using MailData::CategoryType;
using Shared::Mailing::MailType;

class Mailbox : public testing::Test {
protected:
    ~Mailbox() override { Connections::Reset(); }

    TestApp app;
    MailSystem& system = MailSystem::Instance();

    // Joins the ids in list order, so one string shows both which mails are there and how they are
    // sorted.
    std::string Ids() {
        std::string ids;
        for (const auto& mail : system.Mails())
            ids += mail->Id;
        return ids;
    }
    void Receive(const auto& message) { Connections::Frontend().Handle(message); }
};

TEST_F(Mailbox, FollowsTheServer) {
    // The two lists of the message are merged into one and sorted by SentAt: 3, 2, 1.
    Receive(Messages::Mails{{{.Id = "a", .SentAt = 1}, {.Id = "b", .SentAt = 3}}, {{.Id = "c", .SentAt = 2}}});
    EXPECT_EQ(Ids(), "bca") << "the newest first";
    // This is mail a, held on to while the list changes.
    const auto kept = system.Mails().back();

    std::string heard;
    system.MailListUpdated.Add([&] { heard += '!'; });
    system.MailReceived.Add([&](MailData::Mail& mail) { heard += mail.IsNew ? mail.Id : "old"; });
    // A known id updates the existing mail instead of adding a second one. Both events fire for it
    // as for a new one, the list's before the mail's.
    Receive(Messages::MailPut{{.Id = "a", .SentAt = 1, .Accepted = true}});
    Receive(Messages::MailPut{{.Id = "d", .SentAt = 9}});
    EXPECT_EQ(heard, "!a!d");
    EXPECT_TRUE(kept->Accepted) << "whoever holds a mail sees how it changes";

    // A full list replaces the old one, so mails it doesn't name are gone.
    Receive(Messages::Mails{{{.Id = "d", .SentAt = 9}}, {}});
    EXPECT_EQ(Ids(), "d");
}

TEST_F(Mailbox, ShowsEachKindOfMailWhereItBelongs) {
    const std::tuple<MailType, bool, std::string> cases[] = {{MailType::Normal, true, "User"},
                                                             {MailType::Normal, false, "All"},
                                                             {MailType::Invitation, false, "All"},
                                                             {MailType::InAppPurchased, false, "All Shop"},
                                                             {MailType::CouponGift, false, "All System"}};
    // A user mail appears under User alone, not even under All. The others appear under All, and
    // some kinds under a tab of their own as well.
    for (const auto& [type, isUserMail, expected] : cases) {
        const MailData::Mail mail({.MailType = type}, isUserMail);
        std::string tabs;
        for (const auto& [category, name] : {std::pair{CategoryType::User, "User"},
                                             {CategoryType::All, "All"},
                                             {CategoryType::Shop, "Shop"},
                                             {CategoryType::System, "System"}})
            if (mail.IsCategory(category))
                tabs += (tabs.empty() ? "" : " ") + std::string(name);
        EXPECT_EQ(tabs, expected);
    }
}

TEST_F(Mailbox, PartsTheTitleFromTheText) {
    // Only the first line break parts title from text; later ones stay in the text.
    MailData::Mail mail({.Text = {"one\ntwo\nthree"}}, false);
    std::string title, text;
    mail.GetText(title, text);
    EXPECT_EQ(title + "|" + text, "one|two\nthree");

    // An invitation is not split, so its first line stays in the text.
    mail.Set({.MailType = MailType::Invitation, .Text = {"one\ntwo"}}, false);
    mail.GetText(title, text);
    EXPECT_EQ(text, "one\ntwo");
}
}
