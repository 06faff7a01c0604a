// To-dos about how far the player has come.
#include <algorithm>

#include "clans/ClanSystem.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "events/EventSystem.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "guide/todos/ListeningToDo.h"
#include "guide/todos/ToDoFactory.h"
#include "menus/MenuListGroup.h"
#include "messages/progression/Quest.h"
#include "player/PlayerBehavior.h"
#include "progression/QuestSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/skills/SkillGroup.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;
using Shared::Skill::Category;
using Utils::Extensions::EqualsIgnoreCase;
using Utils::Extensions::ToEnum;

namespace {
// Done once the player's level reaches the target. The level is compared on adding, and
// LevelChanged covers what comes after.
class LevelUpToDo : public ListeningToDo {
public:
    explicit LevelUpToDo(int level) : _targetLevel(level) { LocalText = T::_("레벨 <em>{0}</em> 되기", level); }
    void OnAddItem() override {
        auto& statistics = StatisticsSystem::Instance();
        if (statistics.Level() >= _targetLevel)
            return CallComplete();
        // A change out of NotInitialized is passed over, as there was no earlier level to rise
        // from. With a target of 10, a change from 9 to 10 or from 8 to 11 completes the to-do,
        // while one from NotInitialized to 12 does not.
        Events.Hear(statistics.LevelChanged, [this](int prev, int current) {
            if (prev != StatisticsSystem::NotInitialized && current >= _targetLevel)
                CallComplete();
        });
    }

private:
    int _targetLevel;
};

class CategoryLevelToDo : public ListeningToDo {
public:
    // An empty name becomes Invalid, which lets a category of any type pass, while a name that
    // ToEnum can't read falls back to Survival. The two cases differ: the first waits for
    // whichever category gets to the level, the second for Survival alone.
    CategoryLevelToDo(std::string_view category, int level)
        : _targetCategory(category.empty() ? Category::Invalid : ToEnum(category, Category::Survival)),
          _targetLevel(level) {}
    void OnAddItem() override {
        auto& skills = Logic::SkillSystem::Instance();
        Events.Hear(skills.CategoryLevelChanged, [this](Logic::Skill::Category& category) { Check(category); });
        // The signal tells only of changes from now on, so a level reached earlier is picked up
        // here by hand. If the pointer is null, only the signal can complete the to-do.
        if (const auto* category = skills.GetSkillCategory(_targetCategory))
            Check(*category);
    }

private:
    void Check(const Logic::Skill::Category& category) {
        if ((_targetCategory == Category::Invalid || _targetCategory == category.Type) &&
            category.Level >= _targetLevel)
            CallComplete();
    }
    Category _targetCategory;  // Invalid for any
    int _targetLevel;
};

// "axe:handle": a skill and its sub-skill. A tap shows it in the skill window.
class LearnSkillToDo : public ListeningToDo {
public:
    // An id of "axe:handle" gives _id "axe" and _sub "handle", and a bare "axe" takes BaseKey as
    // its sub-skill. Both have to be set before Node() is called, since it looks them up. When no
    // node is found, the line shows the raw id in place of a name.
    LearnSkillToDo(std::string_view id, int level) : _lv(level) {
        const auto parts = Utils::Extensions::SplitAndTrim(id, ':');
        _id = parts.empty() ? std::string() : std::string(parts[0]);
        _sub = parts.size() > 1 ? parts[1] : Logic::Skill::Bundle::BaseKey;
        const auto* node = Node();
        LocalText = T::_("<link>{0}</link> 스킬 배우기", node ? node->Name() : _id);
    }
    void OnAddItem() override {
        auto& skills = Logic::SkillSystem::Instance();
        const auto* known = skills.FindSkill(_id, _sub);
        if (!known || known->Level >= _lv)
            return CallComplete();
        // Ids are matched without regard to case. With _lv at 3 the change to level 3 completes
        // the to-do, and a change to 2 or 4 does not.
        Events.Hear(skills.SkillLevelChanged, [this](Logic::Skill::Skill& skill) {
            if (skill.Level > 0 && EqualsIgnoreCase(skill.Id(), _id) && EqualsIgnoreCase(skill.SubId, _sub) &&
                (_lv < 1 || skill.Level == _lv))
                CallComplete();
        });
    }
    bool OnClicked() override {
        const auto* node = Node();
        auto* window = UIManager::FindScript<UI::Skill::SkillGroup>();
        if (node && window)
            window->Open(node);
        // The result hangs on the node alone: it is true even if the skill window was not found
        // and nothing was opened.
        return node != nullptr;
    }

private:
    const Logic::Skill::Node* Node() const {
        // The lookup starts at level 1, so a level of 0, the default of a record, still asks for
        // the node of level 1.
        return Logic::SkillSystem::Instance().FindSkill(_id, _sub, std::max(_lv, 1));
    }
    std::string _id;
    std::string _sub;
    int _lv;  // below 1 for any
};

class ViewSkillListPage : public ListeningToDo {
public:
    explicit ViewSkillListPage(std::string_view category) : _category(ToEnum(category, Category::Invalid)) {}
    void OnAddItem() override {
        // Without a readable category, the one with the highest level is chosen when the to-do is
        // added, not when it is made. The choice is written back to _category, so the handler
        // below and a later adding both keep to it.
        if (_category == Category::Invalid)
            _category = Logic::SkillSystem::Instance().GetMaxLevelCategory();
        if (auto* window = UIManager::FindScript<UI::Skill::SkillGroup>())
            Events.Hear(window->SkillListPageShowed, [this](Category category) {
                if (category == _category)
                    CallComplete();
            });
    }

private:
    Category _category;
};

// A part of the interface, by its path.
class ClickButtonToDo : public ListeningToDo {
public:
    explicit ClickButtonToDo(std::string id) : _id(std::move(id)) {}
    void OnAddItem() override {
        // The path is looked up once, on adding. If there is no interface yet or the path leads
        // nowhere, nothing is heard, so the part has to exist by the time the to-do is added.
        engine::SceneObject* object = UIManager::HasInstance() ? UIManager::Instance()->FindTransform(_id) : nullptr;
        if (object)
            Events.Hear(engine::ui::EventListener::Get(*object).Clicked,
                        [this](engine::SceneObject*) { CallComplete(); });
    }

private:
    std::string _id;
};

class MenuButtonToDo : public ListeningToDo {
public:
    using MenuType = MenuSystem::MenuType;
    // A name that ToEnum can't read stands for Character.
    explicit MenuButtonToDo(std::string_view menu) : _menu(ToEnum(menu, MenuType::Character)) {}
    void OnAddItem() override {
        auto* menus = UIManager::FindScript<MenuListGroup>();
        // Without the menu there is no click to hear, so the to-do completes at once and does not
        // stay on the list for good.
        if (!menus)
            return CallComplete();
        Events.Hear(menus->MenuClicked, [this](MenuType menu) {
            if (menu == _menu)
                CallComplete();
        });
    }

private:
    MenuType _menu;
};

class JoinClanToDo : public ListeningToDo {
    void OnAddItem() override {
        // The signal brings no details, so Check asks the player himself each time, and a change
        // that leaves him without a clan completes nothing. The direct call after it serves a
        // player who already has a clan. While there is no LocalPlayer, Check does nothing.
        Events.Hear(ClanSystem::Instance().ClanChanged, [this] { Check(); });
        Check();
    }
    void Check() {
        if (PlayerBehavior::LocalPlayer && PlayerBehavior::LocalPlayer->HasClan())
            CallComplete();
    }
};

// Done when the mission is under way or has been cleared before. A started mission is looked for
// on adding and again at each update of the factions, while a cleared one is asked for through a
// callback. The weak_from_this() used there works only while a shared_ptr owns the object, which
// the factory's make_shared sees to.
class MissionStartToDo : public ListeningToDo, public std::enable_shared_from_this<MissionStartToDo> {
public:
    explicit MissionStartToDo(std::string id) : _id(std::move(id)) {}
    void OnAddItem() override {
        if (IsStarted())
            return CallComplete();
        auto& factions = FactionSystem::Instance();
        Events.Hear(factions.FactionsUpdated, [this] {
            if (IsStarted())
                CallComplete();
        });
        // With no id there is no single mission to ask about, so from here on only the updates
        // count.
        if (_id.empty())
            return;
        // The answer may come after the to-do is gone. The callback therefore holds a weak pointer
        // and does nothing once lock() gives null, where a captured this would point to a dead
        // object.
        factions.CheckSequenceMissionCleared(_id, [self = weak_from_this()](bool isCleared) {
            if (const auto todo = self.lock(); todo && isCleared)
                todo->CallComplete();
        });
    }

private:
    bool IsStarted() const {
        // A faction may have no mission, and one that it has may not have started; neither counts.
        return std::ranges::any_of(FactionSystem::Instance().GetFactions(), [this](const auto& faction) {
            const auto& mission = faction->Mission;
            return mission && mission->StartedAt && (_id.empty() || mission->Id == _id);
        });
    }
    std::string _id;  // empty for any
};

class FactionSupportRequestToDo : public ListeningToDo {
    void OnAddItem() override {
        auto& factions = FactionSystem::Instance();
        // Two things must hold to complete on adding: at least one faction has a request, and all
        // requests are started. Otherwise the next request that succeeds, whichever it is,
        // completes the to-do.
        const auto isAsked = [](const auto& faction) { return !faction->SupportRequests.empty(); };
        if (std::ranges::any_of(factions.GetFactions(), isAsked) && factions.IsAllSupportRequestStarted())
            return CallComplete();
        Events.Hear(factions.SupportRequestSucceed, [this](const std::string&) { CallComplete(); });
    }
};

class PlayEmoticonToDo : public ListeningToDo {
public:
    explicit PlayEmoticonToDo(std::string id) : _id(std::move(id)) {}
    void OnAddItem() override {
        // Only emoticons played after adding count. The key is matched without regard to case.
        Events.Hear(SocialSystem::Instance().EmoticonPlayed, [this](const std::string& key) {
            if (_id.empty() || EqualsIgnoreCase(_id, key))
                CallComplete();
        });
    }

private:
    std::string _id;  // empty for any
};

// The gift of a day has been taken, or there is none to take.
class EventRewardToDo : public ListeningToDo {
public:
    using CategoryType = Shared::Attendance::CategoryType;
    EventRewardToDo(std::string_view category, int index)
        : _category(ToEnum(category, CategoryType::Invalid)), _index(index) {}
    void OnAddItem() override {
        Events.Hear(Logic::EventSystem::Instance().CalendarUpdated, [this] { Check(); });
        Check();
    }

private:
    void Check() {
        using Logic::Event::RewardState;
        // The state None counts as done too, so the calendars must be there first. While the list
        // is empty the to-do waits, and CalendarUpdated runs this check again.
        const auto& events = Logic::EventSystem::Instance();
        const auto state = events.GetRewardState(_category, _index);
        if (!events.Calendars().empty() && (state == RewardState::None || state == RewardState::Completed))
            CallComplete();
    }
    CategoryType _category;
    int _index;
};

class QuestRewardToDo : public ListeningToDo, public std::enable_shared_from_this<QuestRewardToDo> {
public:
    explicit QuestRewardToDo(std::string questId) : _questId(std::move(questId)) {}
    void OnAddItem() override {
        using Shared::Quest::QuestState;
        auto& quests = Logic::QuestSystem::Instance();
        // Listening starts before the state is asked for, so a reward taken while the answer is on
        // its way still counts.
        Events.Hear(quests.Rewarded, [this](const Messages::QuestRewardResults& results) {
            if (results.QuestId == _questId)
                CallComplete();
        });
        // A finished quest, or one that is not activated, has no reward left to wait for. The weak
        // pointer covers an answer that comes after the to-do is gone.
        quests.GetQuestState(_questId, [self = weak_from_this()](QuestState state) {
            if (const auto todo = self.lock();
                todo && (state == QuestState::Finished || state == QuestState::NotActivated))
                todo->CallComplete();
        });
    }

private:
    std::string _questId;
};

using ToDoPtr = ToDoFactory::ToDoPtr;

// For types whose constructor takes the id and then the level.
template <class T>
ToDoPtr MakeWithLevel(const ToDoJson& record) {
    return std::make_shared<T>(record.id, record.level);
}

// Ties a record's type to its maker. Make is a plain function pointer, so the lambdas here can't
// capture anything and take all they need from the record.
constexpr ToDoFactory::Kind OfProgress[] = {
    {"manual", ToDoFactory::Make<ManualToDo>},
    {"click_button", ToDoFactory::MakeWithId<ClickButtonToDo>},
    {"menu_button", ToDoFactory::MakeWithId<MenuButtonToDo>},
    {"learn_skill", MakeWithLevel<LearnSkillToDo>},
    {"view_skill_list", ToDoFactory::MakeWithId<ViewSkillListPage>},
    {"level_up", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<LevelUpToDo>(r.level); }},
    {"category_level_up", MakeWithLevel<CategoryLevelToDo>},
    {"join_clan", ToDoFactory::Make<JoinClanToDo>},
    {"mission_start", ToDoFactory::MakeWithId<MissionStartToDo>},
    {"play_emoticon", ToDoFactory::MakeWithId<PlayEmoticonToDo>},
    {"faction_support_request", ToDoFactory::Make<FactionSupportRequestToDo>},
    {"event_reward", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<EventRewardToDo>(r.id, r.index); }},
    {"quest_reward", ToDoFactory::MakeWithId<QuestRewardToDo>},
};
}

// The span points into a table with static storage, so it stays valid for as long as the program
// runs.
std::span<const ToDoFactory::Kind> ToDoFactory::ProgressKinds() {
    return OfProgress;
}
