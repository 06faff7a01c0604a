#pragma once

#include <optional>
#include <string>
#include <vector>

#include "messages/progression/RewardInfo.h"
#include "shared/Economy.h"

namespace Logic::LearningGuide {
class Advice;
}
namespace Messages {
struct SupportRewards;
}

// What a reward brings, in lines that players can read. What can't be found in the design data is left out.
struct RewardRow {
    std::string Title;  // the kind of reward
    std::string SubTitle;
    std::string Icon;
    std::string Sup;  // beside the icon: the level of an item
    bool IsBonus = false;
    std::optional<Messages::RewardItem> Item;  // shown in its colours, in place of the icon
};

class RewardRows {
public:
    void Add(const Messages::RewardInfo& reward, bool isBonus);  // random items always count as a bonus
    void Add(const Messages::SupportRewards& rewards, bool isBonus);
    void Add(const Logic::LearningGuide::Advice& advice);

    // Those that are a bonus come first.
    std::vector<RewardRow> Take();

private:
    void AddTitle(const std::string& id);
    void AddItem(const Messages::RewardItem& item, bool isRandom = false);
    void AddCurrency(Shared::Economy::Currency currency, std::int64_t amount);
    void AddNumber(std::string_view title, std::int64_t amount, std::string_view icon);  // nothing for 0

    std::vector<RewardRow> _rows;
    bool _isBonus = false;
};
