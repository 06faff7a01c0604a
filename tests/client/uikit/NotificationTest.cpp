/*
 * Tests how notifications add up through nested containers, and when a container reports a change.
 * Counts and types travel from the leaves through social to menu, and leave again with a child
 * that is cleared or destroyed.
 */
#include "uikit/Notification.h"

namespace {

using namespace Logic::Notification;

TEST(Notification, AddsUpWhatIsNew) {
    Container menu, social;
    Countable mails(Type::Normal, ViewType::Count);
    Toggle friends(Type::Important);
    int changes = 0;
    menu.Changed.Add([&] { ++changes; });
    menu.AddChild(social);
    social.AddChild(friends);
    EXPECT_EQ(changes, 0) << "nothing is on";
    friends.SetOn(true);
    EXPECT_EQ(menu.GetType(), Type::Important);
    mails.SetCount(3);
    menu.AddChild(mails);
    // Three mails and one for the toggle that is on.
    EXPECT_EQ(menu.Count(), 4);
    // One change came from the toggle and one from adding mails, which already held 3.
    EXPECT_EQ(changes, 2);

    menu.BeginSetting();
    mails.SetCount(5);
    mails.SetCount(3);
    menu.EndSetting();
    EXPECT_EQ(changes, 2) << "it ends as it began";

    {
        Countable news;
        menu.AddChild(news);
        news.SetCount(2);
        EXPECT_EQ(menu.Count(), 6);
    }
    EXPECT_EQ(menu.Count(), 4) << "what is gone counts no more";
    social.ClearChild();
    EXPECT_EQ(menu.Count(), 3);
    EXPECT_EQ(menu.GetType(), Type::Normal);
}
}
