/*
 * Collects rewards from several kinds of messages as uniform rows for display. Each Add stores its
 * bonus flag in _isBonus and then calls the small Add... helpers, which stamp that flag on the
 * rows they append to _rows. Several Add calls may follow one another, as when a mission and its
 * bonus are joined. Take ends the collection by sorting the rows and handing them over.
 */
#include "progression/rewards/RewardRows.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Factions.h"
#include "gamedata/Guide.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Vouchers.h"
#include "items/Inventory.h"
#include "messages/progression/RewardInfo.h"
#include "messages/progression/SupportRequest.h"
#include "progression/Advice.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/Title.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "uikit/IconMap.h"

using L10N::T;
using Shared::Economy::Currency;

void RewardRows::Add(const Messages::RewardInfo& reward, bool isBonus) {
    _isBonus = isBonus;
    // The lists are optional: one that is absent adds no rows, just like an empty one.
    const auto each = [](const auto& list, auto add) {
        if (list)
            for (const auto& entry : *list)
                add(entry);
    };
    const auto addItem = [this](const Messages::RewardItem& item, bool isRandom) { AddItem(item, isRandom); };
    each(reward.Titles, [this](const std::string& id) { AddTitle(id); });
    each(reward.UnlockedSkills, [this](const Messages::Skill& skill) {
        if (const auto* node = Logic::SkillSystem::Instance().FindSkill(skill))
            _rows.push_back({std::string(T::_("스킬")), node->Name(), node->Icon(), {}, _isBonus});
    });
    // Random items are marked as a bonus even if the reward itself isn't one, because AddItem
    // combines both flags.
    each(reward.RandomItems, [&](const Messages::RewardItem& item) { addItem(item, true); });
    each(reward.Items, [&](const Messages::RewardItem& item) { addItem(item, false); });
    each(reward.Currency, [this](const auto& entry) { AddCurrency(entry.first, entry.second); });
    // An absent number becomes 0, which AddNumber drops, so neither case leaves an empty line.
    AddNumber(T::_("스킬포인트"), reward.SkillPoints.value_or(0), "icon_sp");
    AddNumber(T::_("경험치"), reward.Exp.value_or(0), "icon_exp");
    each(reward.FriendshipPoint, [this](const auto& entry) {
        // A faction without design data isn't left out: its points are shown under the localized
        // name of its key.
        const auto faction = Yaml::Factions::Get(entry.first);
        const std::string name = faction ? std::string(faction->Name) : T::GetName(entry.first);
        AddNumber(engine::Concat(name, " ", T::_("우호도")), entry.second, IconMap::Get(entry.first));
    });
    each(reward.Vouchers, [this](const Messages::VoucherInfo& info) {
        // An unknown voucher still gets a row, with its id as the name and no icon, so the player
        // sees that something came.
        const auto voucher = Yaml::Vouchers::Get(info.VoucherId);
        using Shared::Voucher::GuideType;
        const GuideType guide = voucher ? voucher->GuideType : GuideType{};
        const std::string_view where = guide == GuideType::Cashshop ? T::_("상점에서 이용가능")
                                       : guide == GuideType::WarpToPort ? T::_("마을섬/도시섬 항구에서 이용 가능")
                                                                        : std::string_view();
        std::string title(T::_("이용권"));
        if (!where.empty())
            title += engine::Concat(" [size=16]<em>", where, "</em>[/size]");
        _rows.push_back({title,
                         engine::Concat(voucher ? std::string(voucher->Name) : info.VoucherId, " x", info.Count),
                         voucher ? voucher->Icon : std::string(),
                         {},
                         _isBonus});
    });
    // The abilities share one row. With +3 for one, 0 for a second and -1 for a third, the text
    // lists the first and third with their signs and skips the second.
    std::string abilities;
    each(reward.Abilities, [&](const auto& entry) {
        if (entry.second != 0)
            abilities += T::Format("{0} {1:+0;-0} ", T::GetName(entry.first), entry.second);
    });
    if (!abilities.empty()) {
        // Each entry ends with a space, so the last one is cut off. The test for empty text above
        // is what makes pop_back valid.
        abilities.pop_back();
        _rows.push_back({std::string(T::_("능력치")), abilities, "craft_icon_star_enable", {}, _isBonus});
    }
}

void RewardRows::Add(const Messages::SupportRewards& rewards, bool isBonus) {
    _isBonus = isBonus;
    // Name and icon come with the item itself, so no prototype is looked up. The count is in the
    // text alone; the RewardItem built here is for drawing the icon in its colours and carries no
    // count.
    for (const auto& [item, count] : rewards.Items)
        _rows.push_back({std::string(T::_("아이템")), engine::Concat(item.Name, " x", count), item.Icon,
                         LocalizeUtil::FormatLevel(item.Level), isBonus,
                         Messages::RewardItem{.PrototypeId = item.Prototype,
                                              .Level = item.Level,
                                              .ColorR = item.ColorR,
                                              .ColorG = item.ColorG,
                                              .ColorB = item.ColorB}});
    for (const Money& money : rewards.Moneys)
        AddCurrency(money.Currency, money.Amount);
}

void RewardRows::Add(const Logic::LearningGuide::Advice& advice) {
    _isBonus = false;
    AddTitle(advice.RewardTitleId());
    for (const Yaml::RewardItem& item : advice.RewardItems())
        AddItem({.PrototypeId = item.prototype_id, .Level = item.level, .Count = item.count});
}

void RewardRows::AddTitle(const std::string& id) {
    // An id that matches no title adds nothing, so callers needn't check it first.
    if (const auto* title = StatisticsSystem::Instance().GetTitle(id))
        _rows.push_back({std::string(T::_("타이틀")), title->Name(), "icon_autoguidegroup_title", {}, _isBonus});
}

void RewardRows::AddItem(const Messages::RewardItem& item, bool isRandom) {
    const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(item.PrototypeId, item.Level);
    if (!prototype)
        return;
    // A name sent with the item wins over the prototype's name. The prototype is still needed for
    // the icon, so an item without one is dropped above.
    const std::string name = item.NameGettext;
    _rows.push_back({std::string(T::_("아이템")),
                     engine::Concat(name.empty() ? std::string(prototype->Name) : name, " x", item.Count),
                     prototype->Icon, LocalizeUtil::FormatLevel(item.Level), _isBonus || isRandom, item});
}

void RewardRows::AddCurrency(Currency currency, std::int64_t amount) {
    if (currency != Currency::Invalid)
        AddNumber(T::GetName(currency), amount, Logic::Item::Inventory::GetIcon(currency));
}

void RewardRows::AddNumber(std::string_view title, std::int64_t amount, std::string_view icon) {
    // A negative amount does get a row; it is just 0 that is skipped.
    if (amount != 0)
        _rows.push_back({std::string(title), std::to_string(amount), std::string(icon), {}, _isBonus});
}

std::vector<RewardRow> RewardRows::Take() {
    // The partition is stable, so both groups keep the order in which they were added: ordinary a,
    // bonus b, ordinary c, bonus d becomes b, d, a, c.
    std::ranges::stable_partition(_rows, &RewardRow::IsBonus);
    // The member is moved out, not copied, which leaves _rows empty after the call.
    return std::move(_rows);
}
