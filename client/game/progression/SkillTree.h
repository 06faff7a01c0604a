#pragma once

#include <algorithm>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Gauge.h"
#include "engine/types/OrderedMap.h"
#include "shared/Skill.h"
#include "uikit/Notification.h"

namespace Messages {
struct SkillCategory;
}
namespace Yaml {
struct Reward;
struct RewardYaml;
struct Skill;
}

// The player's skills. A category holds bundles; a bundle is a base skill and its sub-skills; each level of a skill is
// a node, which costs points, takes a level of the category and brings rewards.
namespace Logic::Skill {

enum class State {
    None,  // not computed yet
    Learned,
    Learnable,
    NotEnoughSp,
    NoHaveParent,  // another level or the base skill comes first
    NotEnoughLv,   // of the category
};

class Bundle;
class Skill;

constexpr int NoLevel = 1'000'000;  // there is no further level to learn
constexpr int LastPriority = std::numeric_limits<int>::max();

// What a node brings.
struct Reward {
    std::string Id;
    std::shared_ptr<const Yaml::Reward> Record;

    // Adds its lines to a text for labels, with recipes as links if wanted.
    void ToReadableText(std::string& result, bool hasLink = false) const;
};

// One level of one skill.
class Node : public Notification::INotificationable {
public:
    Node(std::shared_ptr<const Yaml::Skill> record, Skill& parent, int level);

    Skill& Parent;
    const int Level;  // from 1
    Logic::Skill::State State = State::None;
    bool IsNew = false;  // it can be learned since the player looked last
    std::vector<Reward> Rewards;

    int CategoryLevel() const;
    const std::string& Name() const;
    const std::string& Icon() const;
    const std::string& Description() const;
    int SkillPoints() const;
    bool UntrainDisabled() const;
    int RenderPriority() const;
    const std::string& Group() const;  // bundles with the same label are listed together
    const std::string& Id() const;     // of the bundle
    const std::string& Sub() const;    // of the skill
    Shared::Skill::Category Category() const;

    void InitRewards(const std::shared_ptr<const Yaml::RewardYaml>& rewards);
    const Reward* TryGetReward(std::string_view id) const;
    int RewardIndexOf(std::string_view id) const;
    void UpdateState();
    Notification::Notification& GetNotification() override { return _notification; }

private:
    std::shared_ptr<const Yaml::Skill> _record;
    Notification::Toggle _notification;
};

class Skill {
public:
    Skill(std::string subId, const std::shared_ptr<const std::vector<Yaml::Skill>>& levels, Bundle& parent);

    const std::string SubId;
    Bundle& Parent;
    int Level = 0;  // learned

    const std::string& Id() const;
    Shared::Skill::Category Category() const;
    int MaxLevel() const { return static_cast<int>(_list.size()); }
    Node* Get(int level) const;  // null when there is no such level
    Node* Get() const { return Get(std::max(1, Level)); }
    Node* Next() const { return Get(Level + 1); }
    const std::vector<std::unique_ptr<Node>>& Nodes() const { return _list; }
    int UsedSp() const;
    bool HasNew() const;
    bool HasLearnableNode() const;

private:
    std::vector<std::unique_ptr<Node>> _list;
};

class Bundle {
public:
    static constexpr std::string_view BaseKey = "__base__";
    using Record = engine::OrderedMap<std::string, std::vector<Yaml::Skill>>;

    Bundle(std::string id, const std::shared_ptr<const Record>& record, Shared::Skill::Category category);

    const std::string Id;
    const Shared::Skill::Category Category;
    std::unique_ptr<Skill> Base;  // null in broken design data
    std::vector<std::unique_ptr<Skill>> Sub;

    std::vector<Skill*> Skills() const;  // the base first
    const std::string& Group() const;
    int RenderPriority() const;
    Skill* Get(std::string_view key) const;

    void InitRewards(const std::shared_ptr<const Yaml::RewardYaml>& rewards);
    void UpdateState();
    int UsedSp() const;
    int GetLearnableCount() const;
    int HighestLevel() const;
    int NearestNextAvailableCategoryLevel() const;
    bool HasNew() const;
    void SetRead();
};

// How far the player is in a category, and its research.
class Category {
public:
    explicit Category(Shared::Skill::Category type) : Type(type) {}

    const Shared::Skill::Category Type;
    int Level = 0;
    int Exp = 0;
    double ResearchBegin = 0;  // server times; 0 when nothing is researched
    double ResearchEnd = 0;
    double ResearchReducedTime = 0;
    float ResearchReduceRate = 0;
    GaugePtr ResearchSkipCost;  // null when nothing is researched

    void Set(const Messages::SkillCategory& message);
    bool IsResearching() const { return ResearchBegin != 0 && ResearchEnd != 0; }
    bool IsReadyToResearch() const;
    int ResearchTime() const;  // seconds for the next level; 0 when it needs none
};

// One row of the skill list: a bundle, or several under one label.
class Group {
public:
    std::string Name;  // empty for a bundle of its own
    std::vector<Bundle*> Skills;

    int RenderPrioirty() const;
    bool Contains(std::string_view bundleId) const;
    int GetLearnableCount() const;
    int HighestLevel() const;
    int NearestNextAvailableCategoryLevel() const;
    bool HasNew() const;
    void SetRead();
    void Sort();
};

namespace Util {
std::string CategoryLocalizeName(Shared::Skill::Category category);
std::string CategoryLocalizeDescription(Shared::Skill::Category category);
std::string CategoryIcon(Shared::Skill::Category category);
}
}
