/*
 * Turns what players do into growth: deeds bring category experience and memos, payments bring
 * levels and titles, and levels bring points to spend on skills. A player's state is made on first
 * use and changed by message handlers, deeds, items, cheats and the poll, against tables read at
 * construction. Skill points are not stored but worked out from level and learned skills whenever
 * needed. After a change the new state goes to the session, and level and title also to the shared
 * records. Research starts on request and ends through the poll or a payment in gems.
 */
#include "testservers/rules/ProgressionRules.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "core/Enums.h"
#include "gamedata/Animals.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "gamedata/Guide.h"
#include "gamedata/Memos.h"
#include "gamedata/Players.h"
#include "gamedata/Skills.h"
#include "messages/items/ItemUse.h"
#include "messages/progression/Advisor.h"
#include "messages/progression/Memo.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Season.h"
#include "messages/progression/Skill.h"
#include "messages/progression/SkillResearch.h"
#include "messages/progression/Skills.h"
#include "messages/progression/Title.h"
#include "messages/world/Statistics.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/World.h"
#include "testservers/rules/SurvivalRules.h"

using R7Network::PacketHeader;
using Category = Shared::Skill::Category;
using Shared::Economy::Currency;
using Shared::Memo::MemoType;

namespace TestServers {
namespace {
// Also added on top of the threshold when a player's level is already known, so he starts some way
// into that level.
constexpr int StartExp = 600;  // of players who were not made here
constexpr int StartPoints = 8;
// With StartPoints this makes 8 + 2 * level points in all: 10 at level 1, 14 at level 3.
constexpr int PointsPerLevel = 2;

// What work teaches.
struct Lesson {
    // Must match the deed's name exactly; a deed without a row here teaches nothing.
    std::string_view Deed;
    Category Type;
    int Exp;
};
constexpr Lesson Lessons[] = {{"gather", Category::Gathering, 12},  {"hunt", Category::MeleeCombat, 40},
                              {"craft", Category::Process, 15},     {"build", Category::Constructing, 40},
                              {"help", Category::Constructing, 10}, {"plant", Category::Farming, 15},
                              {"tame", Category::Survival, 40},     {"explore", Category::Survival, 30}};

// The fraction is cut off, so a gauge at 14.9 costs 14 gems. Without a gauge skipping is free.
int PriceOf(const Messages::SkillCategoryResearching& research, double now) {
    return research.SkipCost ? static_cast<int>(research.SkipCost->Get(now)) : 0;
}

// Finishing at once gets cheaper until there is nothing left to wait for.
GaugePtr Discount(double now, double end) {
    // Two nodes make the price: 30 gems at the start, 0 at the end. A research from 1000 to 1060
    // gets {1000, 30} and {1060, 0}. The max keeps the second node at least a second after the
    // first, even when the end has come already.
    constexpr float Gems = 30;
    return std::make_shared<const Gauge>(Gems, 0.0f, Gauge::Nodes{{now, Gems}, {std::max(end, now + 1), 0}});
}
}

// The game's tables, read once when the rules are built and held as const, so references into them
// stay good as long as the rules live.
struct ProgressionRules::Data {
    Yaml::SkillYaml Skills = World::Read<Yaml::SkillYaml>("/assets/skill/skills");
    Yaml::RewardYaml Rewards = World::Read<Yaml::RewardYaml>("/assets/skill/rewards");
    Yaml::SkillCategoryYaml Categories = World::Read<Yaml::SkillCategoryYaml>("/assets/skill/categories");
    Yaml::AdviceYaml Advices = World::Read<Yaml::AdviceYaml>("/assets/advices");
    Yaml::TitleYaml Titles = World::Read<Yaml::TitleYaml>("/assets/titles");
    Yaml::AnimalYaml Animals = World::Read<Yaml::AnimalYaml>("/entity_types?category=animal");
    Yaml::MemosYaml Memos = World::Read<Yaml::MemosYaml>("/assets/memos");
    Yaml::SkillUntrain Untraining = World::Read<Yaml::Constants>("/assets/constants").SkillUntrain;
    int UntrainPrice = World::Read<Yaml::CostsYaml>("/assets/costs").SkillUntrain;
    std::vector<int> Levels = World::Read<Yaml::PlayerStatistics>("/assets/statistics/player").level_thresholds;

    // Counts the thresholds reached, so Levels must be in rising order. With {100, 300}, 99 is
    // level 1, 100 is level 2 and 300 is level 3; Levels[n - 2] is thus where level n begins.
    int LevelAt(int exp) const { return 1 + static_cast<int>(std::ranges::upper_bound(Levels, exp) - Levels.begin()); }
    // Looks through the categories until one has the bundle, and can tell which it was. For an
    // unknown id it returns null and leaves *category as the caller set it.
    const engine::OrderedMap<std::string, std::vector<Yaml::Skill>>* Bundle(const std::string& id,
                                                                            Category* category = nullptr) const {
        for (const auto& [type, bundles] : Skills)
            if (const auto* bundle = bundles.Find(id)) {
                if (category)
                    *category = type;
                return bundle;
            }
        return nullptr;
    }
};

// What is known of one player. Of() makes it, and the rest of the class reaches it from there.
struct ProgressionRules::Player {
    int Exp = StartExp;
    // A level of n means that the first n entries of the skill's table row are learned. Entries
    // with no levels or with zeros are normal: looking a skill up can create them, and forgetting
    // leaves zeros.
    std::map<std::string, engine::OrderedMap<std::string, std::int32_t>> Skills;  // learned levels, by bundle
    std::map<Category, Messages::SkillCategory> Categories;
    std::set<std::string> Titles{"castaway"};
    // Its EntityId stays empty until he first chooses or takes off a title; OnEnter goes by that.
    Messages::Title Title;  // that he wears
    std::string Target;     // of the learning guide
    // Ids of the finished advices whose reward he has had, so that none is paid twice.
    std::set<std::string> Rewarded;
    int Untrained = 0;  // on that day
    // Number of the day, not a time: the clock divided by Day and rounded down.
    double UntrainedOn = 0;
    // Both kinds are there from the start, so the answer to GetMemos has flags for both even when
    // nothing is collected.
    std::map<MemoType, std::set<int>> Memos{{MemoType::Collect, {}}, {MemoType::Faction, {}}};  // numbers from 1
    // Work for a faction is kept under what was served, other deeds under their own name.
    std::set<std::string> Deeds;  // that he has done at least once
};

// Registers the handlers and the modifier hook. They capture this, so the rules must outlive any
// call the server makes to them.
ProgressionRules::ProgressionRules(GameServer& server) : _server(server), _data(new Data) {
    // Lets other rules ask for a player's modifiers through the server, without knowing this
    // class.
    server.ModifierOf = [this](const std::string& player, const std::string& modifier, const std::string& action) {
        return ModifierOf(player, modifier, action);
    };
    server.On<Messages::GetStatistics>(
        [this](Session& session, const Messages::GetStatistics&, const PacketHeader&) { SendStatistics(session); });
    server.On<Messages::GetReturnerInfo>([](Session& session, const Messages::GetReturnerInfo&, const PacketHeader&) {
        session.Send(Messages::ReturnerInfo{});
    });
    server.On<Messages::GetTitles>([this](Session& session, const Messages::GetTitles&, const PacketHeader& header) {
        const auto& titles = Of(session).Titles;
        session.Send(Messages::Titles{{titles.begin(), titles.end()}}, header.Seq);
    });
    server.On<Messages::SelectTitle>(
        [this](Session& session, const Messages::SelectTitle& request, const PacketHeader& header) {
            const Yaml::Title* title = _data->Titles.Find(request.TitleId);
            // An empty id passes and takes the title off. Any other must be both in the table and
            // among his own.
            if (!request.TitleId.empty() && !(title && Of(session).Titles.contains(request.TitleId)))
                return session.Refuse("아직 얻지 못한 칭호입니다.", header.Seq);
            // Starts from a blank title with only the owner set, so taking one off leaves nothing
            // of the old one, and the others still learn whose title is gone.
            Of(session).Title = {.EntityId = session.PlayerId};
            if (title) {
                Of(session).Title.TitleId = request.TitleId;
                Of(session).Title._Title = ServerText::MessageId(std::string(title->name));
            }
            TellTitle(session);
            // Titles raise abilities and may change the most life he can have, so the numbers are
            // sent anew.
            SendStatistics(session);
        });
    server.On<Messages::GetSeasons>([this](Session& session, const Messages::GetSeasons&, const PacketHeader& header) {
        // 30 days in seconds. The season is reckoned from the moment of asking, a month back and a
        // month ahead, so it is half over whenever someone asks.
        constexpr double Month = 30 * 86'400;
        const Messages::Season season{.Id = "rainy",
                                      .Name = ServerText::MessageId("비의 계절"),
                                      .Since = _server.Now() - Month,
                                      .Until = _server.Now() + Month,
                                      .IconSmall = "icon_se_waterlow",
                                      .IconLarge = "island_grove",
                                      .BannerImg = "island_grove",
                                      .BannerText = ServerText::MessageId("젖은 장작도 이웃과 나누면 탑니다.")};
        session.Send(Messages::Seasons{{season}}, header.Seq);
    });
    server.On<Messages::GetMemos>([this](Session& session, const Messages::GetMemos&, const PacketHeader& header) {
        Messages::Memos memos;
        for (const auto& [type, numbers] : Of(session).Memos) {
            std::vector<bool>& collected = memos.CollectedMemos[type];
            // Rounds up to a multiple of eight with at least one flag to spare: 5 memos give 8
            // flags, 8 give 16, 9 give 16. Memo 1 is flag 0.
            collected.resize((_data->Memos.memos.At(type).size() / 8 + 1) * 8);  // flags travel in whole bytes
            for (const int number : numbers)
                collected[static_cast<std::size_t>(number - 1)] = true;
        }
        session.Send(memos, header.Seq);
    });
    AnswerSkills();
    AnswerGuide();
}

// Defined here because Data and Player are complete only in this file, and the unique_ptrs need
// that to delete them.
ProgressionRules::~ProgressionRules() = default;

// Whoever does something for the first time comes across a memo; whoever works for a faction gets one of its own.
void ProgressionRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    // Attack and defense come from what he wears and holds, so other clothes change the numbers
    // and nothing else.
    if (deed == "dress")
        return SendStatistics(session);
    if (deed == "event" || deed == "train")  // the guide says so, not he; and skills teach nothing
        return;
    Teach(session, deed, what);
    // For a hunt, what is the animal's number as text; text without a number becomes 0.
    if (deed == "hunt")
        RewardHunt(session, std::atoi(what.c_str()));
    const bool isWork = deed == "serve";
    const MemoType type = isWork ? MemoType::Faction : MemoType::Collect;
    Player& player = Of(session);
    // Only the first time goes on. "serve" is remembered by what, so a second faction still brings
    // a memo, while a second "gather" does not.
    if (!player.Deeds.insert(isWork ? what : deed).second)
        return;
    // Takes the first memo in the table's order that he hasn't got, and stops there. Someone
    // holding 1, 2, 3, 4 and 9 gets 5 next if the table runs in order. When he has them all,
    // nothing is sent.
    for (const auto& [number, _] : _data->Memos.memos.At(type))
        if (player.Memos[type].insert(number).second)
            return session.Send(Messages::MemoCollected{type, number});
}

// The same 25 experience for any animal. Pay goes first, so news of a new level reaches him before
// news of the hunt. An animal missing from the table is reported with an empty name.
void ProgressionRules::RewardHunt(Session& session, int animal) {
    const Messages::RewardInfo reward{.Exp = 25};
    Pay(session, reward);
    const Yaml::Animal* kind = _data->Animals.Find(animal);
    session.Send(Messages::Rewarded{
        .Effect =
            Messages::HuntRewardEffect{Shared::System::RewardEffect::Hunted,
                                       ServerText::MessageId(kind ? std::string(kind->Name) : std::string()), animal},
        .Reward = reward});
}

// Who does something gets better at it. Once he can't without research, he learns that faster instead.
void ProgressionRules::Teach(Session& session, const std::string& deed, const std::string& what) {
    constexpr double SavedAtOnce = 5;  // seconds
    // The deed only picks the row; CategoryOf may still move the lesson to another category.
    const auto lesson = std::ranges::find(Lessons, deed, &Lesson::Deed);
    if (lesson == std::end(Lessons))
        return;
    const Category type = CategoryOf(session, lesson->Type, what);
    Messages::SkillCategory& category = Of(session).Categories[type];
    Messages::SkillCategoryExperienced news{.Category = type};
    const int needed = _data->Categories.At(type).exp_needed.Get(category.Level);
    // Experience stops at what the level needs and the rest is lost: with 95 of 100, a hunt worth
    // 40 gives 5. Going further takes research, which starts only from a full category.
    if (category.Exp < needed) {
        news.Exp = std::min(lesson->Exp, needed - category.Exp);
        category.Exp += news.Exp;
    } else if (auto& research = category.Researching) {
        const double now = _server.Now();
        // Takes off five seconds at most, and no more than are left: with 3 seconds to go it saves
        // 3. The end is therefore not moved into the past, and OnPoll finishes the research as
        // usual.
        news.ResearchReducedTime = std::min(SavedAtOnce, std::max(*research->EndsAt - now, 0.0));
        *research->EndsAt -= news.ResearchReducedTime;
        *research->SavedTime += static_cast<float>(news.ResearchReducedTime);
    }
    SendSkills(session);
    session.Send(news);
}

// What he hunts with, and what he makes, tell more than the deed.
Category ProgressionRules::CategoryOf(const Session& session, Category usual, const std::string& what) const {
    const Belongings& things = _server.Things();
    // What he holds at the moment of the lesson decides: a bow or sling trains ranged combat,
    // anything else melee.
    if (usual == Category::MeleeCombat) {
        const std::string attack = _server.Things().AttackTypeOf(session.PlayerId);
        return attack == "bow" || attack == "sling" ? Category::RangedCombat : usual;
    }
    if (usual != Category::Process)
        return usual;
    // Checked in this order, and the first tag that fits wins: something both eatable and armor
    // counts as cooking. Without any of these tags it stays Process.
    const std::pair<const char*, Category> kinds[] = {{"eatable", Category::Cooking},
                                                      {"armor", Category::Armorcrafting},
                                                      {"melee_weapon", Category::Weaponcrafting},
                                                      {"ranged_weapon", Category::Weaponcrafting}};
    for (const auto& [tag, type] : kinds)
        if (things.HasTag(what, tag, 1))
            return type;
    return usual;
}

// Makes the player's state the first time anyone asks for it. Entries are not erased and lie
// behind pointers, so the reference stays good while other players are added.
ProgressionRules::Player& ProgressionRules::Of(const Session& session) {
    auto& player = _players[session.PlayerId];
    if (!player) {
        player = std::make_unique<Player>();
        // Those who aren't newcomers have some memos already, with a gap between 4 and 9 that
        // OnDeed can fill.
        if (!Character::IsNewcomer(session.PlayerId))
            player->Memos[MemoType::Collect] = {1, 2, 3, 4, 9};
        if (Character::IsNewcomer(session.PlayerId))
            player->Exp = 0;
        else if (const Inhabitant* known = _server.Society->Find(session.PlayerId); known && known->Player.Level > 1)
            player->Exp = _data->Levels.at(static_cast<std::size_t>(known->Player.Level - 2)) + StartExp;
        // Each has come to another place on the way to the next level; some are there.
        int share = 100;
        // Shares run 100, 20, 40, 60, 80 and then 100 again, in the table's order. If level 2
        // needs 50, the first category has 50 and can be researched at once, the second has 10,
        // the third 20.
        for (const auto& [category, row] : _data->Categories) {
            player->Categories[category] = {.Level = 2, .Exp = row.exp_needed.Get(2) * share / 100};
            share = share % 100 + 20;
        }
    }
    return *player;
}

// Someone who has never chosen a title has none to show, and the island isn't told.
void ProgressionRules::OnEnter(Session& session) {
    if (!Of(session).Title.EntityId.empty())
        TellTitle(session);
}

// Keeps the title in his shared looks as well as telling those around him now. He must have an
// entry in Looks already, since at() throws without one.
void ProgressionRules::TellTitle(Session& session) {
    const Messages::Title& title = Of(session).Title;
    _server.Looks.at(session.PlayerId)->Title = title;
    _server.TellIsland(session, title);
}

// Works out the whole set anew from level, title, things and skills, so it can be called after any
// change to one of them.
void ProgressionRules::SendStatistics(Session& session) {
    const Player& player = Of(session);
    const int level = _data->LevelAt(player.Exp);
    Messages::Statistics statistics{.Level = level, .Exp = player.Exp};
    // Level 3 gives 8, 9, 10, 8, 9, 10, 8, 9. The gifts of the title he wears are added
    // afterwards.
    for (int ability = 0; ability < 8; ++ability)
        statistics.BasicAbilities[static_cast<Shared::Ability::Basic>(ability)] = 5 + level + ability % 3;
    if (const Yaml::Title* title = _data->Titles.Find(player.Title.TitleId.value_or("")))
        for (const auto& [ability, gift] : title->abilities)
            statistics.BasicAbilities[ability] += gift;
    using Shared::Ability::Derived;
    // Must come before the lines below: it gives each ability a basic value, to which attack and
    // defense are added and which the fixed ones replace. Run later, it would wipe them out.
    for (const Derived derived : Utils::Enums<Derived>::All())
        if (derived != Derived::Invalid && derived != Derived::Swimming)  // nobody wades deeper by his level
            statistics.DerivedsAbilities[derived] = 3 * level + static_cast<int>(derived) % 4;
    statistics.DerivedsAbilities[Derived::Attack] += _server.Things().AttackOf(session.PlayerId);
    statistics.DerivedsAbilities[Derived::Defense] += _server.Things().DefenseOf(session.PlayerId);
    // The empty action asks for modifiers that hold at all times, from his title and his learned
    // skills.
    statistics.DerivedsAbilities[Derived::MaxHealth] =
        static_cast<std::int32_t>(SurvivalRules::FullLife + ModifierOf(session.PlayerId, "max_life", {}));
    statistics.DerivedsAbilities[Derived::MaxEnergy] = 100;
    statistics.DerivedsAbilities[Derived::FatigueCaution] = 60;
    statistics.DerivedsAbilities[Derived::FatigueDanger] = 90;
    statistics.DerivedsAbilities[Derived::FatigueMax] = 100;
    statistics.DerivedsAbilities[Derived::MaxTamingPet] = 8;
    statistics.DerivedsAbilities[Derived::MaxModularSize] = 4;
    session.Send(statistics);
}

// Hands over the goods first, then titles and experience. The level is compared before and after,
// so a payment that passes several levels at once is still told as one rise.
void ProgressionRules::Pay(Session& session, const Messages::RewardInfo& reward) {
    _server.Things().Receive(session, reward);
    Player& player = Of(session);
    // Titles he had already fall away in the set, and the full list is sent, not just the new
    // ones.
    if (reward.Titles) {
        player.Titles.insert(reward.Titles->begin(), reward.Titles->end());
        session.Send(Messages::Titles{{player.Titles.begin(), player.Titles.end()}});
    }
    const int before = _data->LevelAt(player.Exp);
    player.Exp += reward.Exp.value_or(0);
    SendStatistics(session);
    if (reward.Exp.value_or(0) > 0)
        session.Send(Messages::ExpGained{.Exp = *reward.Exp});
    // The rest is only for a changed level; plain experience ends here.
    const int level = _data->LevelAt(player.Exp);
    if (level == before)
        return;
    // The level is also kept in his looks and in Society, and both must follow or others would go
    // on seeing the old one.
    _server.Looks.at(session.PlayerId)->Level = level;  // as others see him from now on
    _server.Society->Players.at(session.PlayerId).Player.Level = level;
    SendSkills(session);
    // The points in this message are news only: from level 3 to 5 it says 4. What he can spend
    // follows from his level, as SendSkills has just told him.
    session.Send(Messages::Rewarded{.Effect = Messages::LevelUpEffect{Shared::System::RewardEffect::LevelUp, level},
                                    .Reward = {.SkillPoints = PointsPerLevel * (level - before)}});
}

// False means that the words are not for these rules, and nothing has been changed.
bool ProgressionRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() == 2 && words[0] == "exp") {
        Pay(session, {.Exp = std::atoi(words[1].c_str())});
        session.Send(Messages::Info{.Text = {words[1]}}, request);
        return true;
    }
    const bool isList = words.size() == 1 && words[0] == "sc";
    if (!isList && (words.size() != 2 || words[0] != "scl"))
        return false;
    std::string answer = "skills";
    for (const auto& [category, bundles] : _data->Skills)
        for (const auto& [id, subs] : bundles) {
            // Listing takes every bundle, "scl all" too, and "scl" with an id just that one. For
            // an unknown id the answer is the bare heading.
            if (!isList && words[1] != "all" && words[1] != id)
                continue;
            answer += "\n- " + id;
            // Sets each skill of the bundle to its last level directly, without the checks on
            // points and category level that Learn makes.
            if (!isList)
                for (const auto& [sub, levels] : subs)
                    Of(session).Skills[id][sub] = static_cast<std::int32_t>(levels.size());
        }
    if (!isList)
        TellTraining(session);
    session.Send(Messages::Info{.Text = {answer}}, request);
    return true;
}

// --- Skills

// The scroll of forgetting: he may choose again what to learn.
bool ProgressionRules::OnUse(Session& session, const Messages::Item& item) {
    // Items without this tag are left alone, and false says so.
    if (!std::ranges::count(item.Tags, "skill_reset", &Messages::Tag::Id))
        return false;
    Player& player = Of(session);
    // This alone gives the points back, because Learn adds up what is spent from the learned
    // levels each time.
    for (auto& [id, levels] : player.Skills)
        for (auto& [sub, level] : levels)
            level = 0;
    // The day's count starts over too, so the free untrainings can be used again.
    player.Untrained = 0;
    session.Send(
        Messages::ItemUsed{.Msg = ServerText::MessageId("배운 것을 모두 잊었습니다. 다시 골라 배울 수 있습니다.")});
    SendSkills(session);
    return true;
}

// His body changes with what he can.
void ProgressionRules::TellTraining(Session& session) {
    SendSkills(session);
    SendStatistics(session);
    _server.Did(session, "train");
}

// SkillPoint is the total he has been given, with what he has spent not taken off: 14 at level 3.
void ProgressionRules::SendSkills(Session& session) {
    const Player& player = Of(session);
    Messages::Skills skills{.SkillPoint = StartPoints + PointsPerLevel * _data->LevelAt(player.Exp),
                            .UntrainedCount = player.Untrained};
    for (const auto& [id, levels] : player.Skills) {
        // Keeps its default for an id that the tables don't have, as Bundle then writes nothing.
        Category category{};
        _data->Bundle(id, &category);
        skills.SkillList.push_back({category, id, levels});
    }
    for (const auto& [category, state] : player.Categories)
        skills.Categories[category] = state;
    session.Send(skills);
    // The guide's progress is measured by learned skills, so it goes out along with them.
    session.Send(GoalsOf(session));
}

// Adds up one modifier. With no action, the title and the general modifiers of learned rewards
// count; with an action, only rewards made for this modifier and tagged with the action do, and
// the title is left out. A player without state gets 0 and none is made for him.
float ProgressionRules::ModifierOf(const std::string& playerId, const std::string& modifier,
                                   const std::string& action) const {
    const auto known = _players.find(playerId);
    if (known == _players.end() || !known->second)
        return 0;
    const Player& player = *known->second;
    const Yaml::Title* title = action.empty() ? _data->Titles.Find(player.Title.TitleId.value_or("")) : nullptr;
    float sum = title ? title->modifiers.Get(modifier) : 0;
    // Every learned level counts, not just the highest: level 3 takes in the rewards of rows 0, 1
    // and 2. The lookups aren't checked, because levels above 0 are set only for skills found in
    // the tables; entries at 0 don't reach them.
    for (const auto& [id, subs] : player.Skills)
        for (const auto& [sub, count] : subs)
            for (int i = 0; i < count; ++i)
                for (const std::string& reward : (*_data->Bundle(id)->Find(sub))[static_cast<std::size_t>(i)].rewards) {
                    const Yaml::Reward& row = _data->Rewards.At(reward);
                    if (action.empty())
                        sum += row.modifiers.Get(modifier);
                    else if (row.modifier == modifier && std::ranges::count(row.tags, action) > 0)
                        sum += row.value;
                }
    return sum;
}

// Checks everything before raising the level, so a refusal leaves his levels as they were. The
// player comes in by reference, which is why a const method can change him.
bool ProgressionRules::Learn(Player& player, const std::string& skill, const std::string& sub, int level) const {
    Category category{};
    const auto* bundle = _data->Bundle(skill, &category);
    const auto* levels = bundle ? bundle->Find(sub) : nullptr;
    auto& learned = player.Skills[skill];
    // Levels go up one at a time, and "__base__" must be learned before the others of its bundle.
    // The order counts: the table row is checked first, and as level is the learned one plus 1,
    // the index level - 1 is in range at the end.
    if (!levels || level != learned.Get(sub) + 1 || level > std::ssize(*levels) ||
        (sub != "__base__" && learned.Get("__base__") < 1) ||
        player.Categories[category].Level < (*levels)[static_cast<std::size_t>(level - 1)].category_level)
        return false;
    // Begins with the price of the new level and adds that of every level learned so far. At level
    // 3 there are 14 points: with 12 spent, a skill for 2 still fits and one for 3 does not.
    int spent = (*levels)[static_cast<std::size_t>(level - 1)].skill_point;
    for (const auto& [id, subs] : player.Skills)
        for (const auto& [subId, count] : subs)
            for (int i = 0; i < count; ++i)
                spent += (*_data->Bundle(id)->Find(subId))[static_cast<std::size_t>(i)].skill_point;
    if (spent > StartPoints + PointsPerLevel * _data->LevelAt(player.Exp))
        return false;
    learned[sub] = level;
    return true;
}

// The level of a bundle is that of its "__base__" skill; the others don't count.
int ProgressionRules::LevelOf(const Session& session, const std::string& skill) {
    return Of(session).Skills[skill].Get("__base__");
}

void ProgressionRules::AnswerSkills() {
    _server.On<Messages::GetSkills>(
        [this](Session& session, const Messages::GetSkills&, const PacketHeader&) { SendSkills(session); });
    _server.On<Messages::LearnSkill>([this](Session& session, const Messages::LearnSkill& request,
                                            const PacketHeader& header) {
        // Learn has made the change by the time OK is sent; the new skills, statistics and the
        // news follow.
        if (!Learn(Of(session), request.SkillId, request.SubId, request.Level))
            return session.Refuse("아직 배울 수 없는 스킬입니다.", header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        TellTraining(session);
        session.Send(
            Messages::Rewarded{.Effect = Messages::SkillRewardEffect{Shared::System::RewardEffect::SkillLearned,
                                                                     {request.SkillId, request.Level, request.SubId}}});
    });
    _server.On<Messages::UntrainSkill>(
        [this](Session& session, const Messages::UntrainSkill& request, const PacketHeader& header) {
            Player& player = Of(session);
            const double today = std::floor(_server.Now() / Day);
            // Stores today and compares with the day before it in one go. The first request on
            // another day finds a different number and starts the count from 0.
            if (std::exchange(player.UntrainedOn, today) != today)
                player.Untrained = 0;
            auto& learned = player.Skills[request.SkillId];
            // Only the topmost level can be taken back: with 3 learned, he must ask for 3 and is
            // left with 2. Without the check for less than 1, level 0 of something he never
            // learned would match.
            if (request.Level < 1 || learned.Get(request.SubId) != request.Level)
                return session.Refuse("배우지 않은 스킬입니다.", header.Seq);
            if (player.Untrained >= _data->Untraining.MaxCount)
                return session.Refuse("오늘은 더 취소할 수 없습니다.", header.Seq);
            // The first FreeCount of a day cost nothing, and the later ones up to MaxCount the set
            // price. Payment is the last check, so a request refused for another reason costs no
            // gems.
            const int price = player.Untrained < _data->Untraining.FreeCount ? 0 : _data->UntrainPrice;
            if (!_server.Things().Pay(session, Currency::Gem, price))
                return session.Refuse("젬이 부족합니다.", header.Seq);
            learned[request.SubId] = request.Level - 1;
            ++player.Untrained;
            session.Send(Messages::OK{}, header.Seq);
            TellTraining(session);
        });
    _server.On<Messages::ResearchSkillCategory>(
        [this](Session& session, const Messages::ResearchSkillCategory& request, const PacketHeader& header) {
            Messages::SkillCategory& category = Of(session).Categories[request.Category];
            const auto* row = _data->Categories.Find(request.Category);
            // Needs a category that is full and not being researched already. The row is tested
            // before its needs are read.
            if (category.Researching || !row || category.Exp < row->exp_needed.Get(category.Level))
                return session.Refuse("아직 연구할 수 없습니다.", header.Seq);
            // The request may also name a research to be finished with gems first. If he can't
            // pay, SkipResearch has told him so and the new one doesn't start.
            if (request.SkipCategory && !SkipResearch(session, *request.SkipCategory, header.Seq))
                return;
            const double now = _server.Now();
            const double end = now + row->research_times.Get(category.Level, 60);
            // All four are set here because Teach and OnPoll read the end and the saved time
            // without checking that they are there.
            category.Researching = {.StartedAt = now, .EndsAt = end, .SavedTime = 0.0f, .SkipCost = Discount(now, end)};
            SendSkills(session);
        });
    _server.On<Messages::SkipSkillCategoryResearch>(
        [this](Session& session, const Messages::SkipSkillCategoryResearch& request, const PacketHeader& header) {
            SkipResearch(session, request.SkillCategory, header.Seq);
        });
    _server.On<Messages::CancelSkillCategoryResearch>(
        [this](Session& session, const Messages::CancelSkillCategoryResearch& request, const PacketHeader&) {
            // His experience stays full and nothing was paid to start, so he can begin the same
            // research again from the beginning.
            Of(session).Categories[request.SkillCategory].Researching.reset();
            SendSkills(session);
        });
}

// True means that nothing stands in the way any more: it was paid for, or there was none to skip.
// The price is taken as of now, so waiting makes it cheaper.
bool ProgressionRules::SkipResearch(Session& session, Category type, std::uint32_t request) {
    const auto& research = Of(session).Categories[type].Researching;
    if (!research)
        return true;  // it has ended by itself just now
    if (!_server.Things().Pay(session, Currency::Gem, PriceOf(*research, _server.Now()))) {
        session.Refuse("젬이 부족합니다.", request);
        return false;
    }
    FinishResearch(session, type);
    return true;
}

// Doesn't check that a research was running, so callers must; otherwise the level would rise for
// nothing.
void ProgressionRules::FinishResearch(Session& session, Category type) {
    Messages::SkillCategory& category = Of(session).Categories[type];
    // Replaces the whole state: the level goes up by one, experience returns to 0 and the research
    // is gone. The old level is read before it is overwritten.
    category = {.Level = category.Level + 1};
    SendSkills(session);
    session.Send(Messages::Rewarded{.Effect = Messages::CategoryLevelUpRewardEffect{
                                        Shared::System::RewardEffect::CategoryLevelUp, {{type, category.Level}}}});
}

// Looks only at players with a session; a research that ends while its owner is away is finished
// at a poll after he returns.
void ProgressionRules::OnPoll() {
    for (const auto& session : _server.Sessions) {
        const auto player = _players.find(session->PlayerId);
        if (player == _players.end())
            continue;
        // FinishResearch changes the entry in place and adds or removes no category, so the loop
        // can go on after it.
        for (auto& [category, state] : player->second->Categories)
            if (state.Researching && *state.Researching->EndsAt < _server.Now())
                FinishResearch(*session, category);
    }
}

// --- The learning guide

Messages::AdvisorTargets ProgressionRules::GoalsOf(const Session& session) {
    Player& player = Of(session);
    Messages::AdvisorTargets targets;
    for (const auto& [id, advice] : _data->Advices) {
        float learned = 0;
        for (const Yaml::SkillAdvice& skill : advice.skills)
            learned += player.Skills[skill.skill_id].Get(skill.sub_id) >= skill.level ? 1.0f : 0.0f;
        // The max avoids dividing by zero; an advice without skills stays at 0 and so never earns
        // its reward.
        targets.Titles[id] = learned / static_cast<float>(std::max<std::size_t>(advice.skills.size(), 1));
        if (targets.Titles[id] >= 1 && !player.Rewarded.contains(id))
            targets.RemainingRewards.push_back(id);
    }
    return targets;
}

void ProgressionRules::AnswerGuide() {
    _server.On<Messages::GetAdvisorTargets>(
        [this](Session& session, const Messages::GetAdvisorTargets&, const PacketHeader& header) {
            session.Send(GoalsOf(session), header.Seq);
        });
    _server.On<Messages::GetTargetTitle>(
        [this](Session& session, const Messages::GetTargetTitle&, const PacketHeader& header) {
            session.Send(Messages::TargetTitle{Of(session).Target}, header.Seq);
        });
    _server.On<Messages::SelectTargetTitle>(
        [this](Session& session, const Messages::SelectTargetTitle& request, const PacketHeader&) {
            Of(session).Target = request.TitleId;
            session.Send(Messages::TargetTitle{request.TitleId});
        });
    _server.On<Messages::CancelTargetTitle>(
        [this](Session& session, const Messages::CancelTargetTitle&, const PacketHeader& header) {
            Of(session).Target.clear();
            session.Send(Messages::OK{}, header.Seq);
        });
    _server.On<Messages::ReceiveAdvisorReward>([this](Session& session, const Messages::ReceiveAdvisorReward& request,
                                                      const PacketHeader& header) {
        const Yaml::Advice* goal = _data->Advices.Find(request.TitleId);
        // Works out the goals again at the moment of asking, so the reward goes only to someone
        // who has the skills now and hasn't been rewarded before.
        if (!goal || std::ranges::count(GoalsOf(session).RemainingRewards, request.TitleId) == 0)
            return session.Refuse("받을 보상이 없습니다.", header.Seq);
        Player& player = Of(session);
        // From here on GoalsOf no longer lists this advice, and a second request is refused.
        player.Rewarded.insert(request.TitleId);
        player.Titles.insert(goal->reward_title_id);
        player.Target.clear();
        Messages::RewardInfo reward;
        // The list is made with the first item, so a goal that gives only a title leaves Items
        // unset.
        for (const auto& item : goal->reward_items)
            (reward.Items ? *reward.Items : reward.Items.emplace())
                .push_back({.PrototypeId = item.prototype_id, .Level = item.level, .Count = item.count});
        // Goes straight to his things and not through Pay: the title was added above, and there is
        // no experience to count.
        _server.Things().Receive(session, reward);
        session.Send(Messages::OK{}, header.Seq);
        session.Send(Messages::Titles{{player.Titles.begin(), player.Titles.end()}});
        session.Send(Messages::Rewarded{
            .Effect =
                Messages::AdviceCompletedEffect{Shared::System::RewardEffect::AdviceCompleted, goal->reward_title_id},
            .Reward = reward});
    });
}
}
