/*
 * Orders and searches lists of items and builds the texts and model names that describe them.
 * SortItems picks a comparison by option and runs it through a stable sort. The comparisons return
 * a negative number when the first item goes ahead and zero for a tie, and FirstOf chains such
 * partial results into one. The text methods take their values from items, messages, design data
 * and the player's systems, and change none of them.
 */
#include "items/ItemUtil.h"

#include <cmath>
#include <limits>

#include "core/StringExtensions.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Tags.h"
#include "messages/items/Craft.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/PixelBuffers.h"

namespace Logic::Item {

REFLECT_MEMBER_ENUM(Util, SortOption, Default, Level, Weight, Durability, Color)

using L10N::T;

namespace {
template <class Value>
int Compare(const Value& a, const Value& b) {
    return a < b ? -1 : b < a ? 1 : 0;
}

int CompareIds(const ItemData& a, const ItemData& b) {
    return a.Id.compare(b.Id);
}

// The first difference decides.
template <class... Rest>
int FirstOf(int first, Rest... rest) {
    // The arguments are all computed before the call, so a later comparison must be valid even
    // when an earlier one decides. FirstOf(0, -1, 1) gives -1.
    int result = first;
    ((result = result ? result : rest), ...);
    return result;
}

// What does not wear out counts as the most durable.
float DurabilityOf(const ItemData& item) {
    return item.Durability ? item.Durability->Get() : 1e6f;
}

int CompareDurability(const ItemData& a, const ItemData& b) {
    // Cutting to whole hundredths makes 50.001 and 50.004 both 5000, so the ids decide between
    // them rather than a difference too small to matter.
    const auto hundredths = [](const ItemData& item) { return static_cast<int>(DurabilityOf(item) * 100); };
    return FirstOf(Compare(hundredths(a), hundredths(b)), CompareIds(a, b));
}

int CompareColor(const ItemData& a, const ItemData& b) {
    // Coloured items go ahead of uncoloured ones; only the sign of the 3 counts. No id breaks a
    // tie in this comparison, so equal colours rely on the stable sort to keep their order.
    if (a.Colors.HasValue() != b.Colors.HasValue())
        return a.Colors.HasValue() ? -3 : 3;
    return UIUtility::ColorComparison(a.Colors[0], b.Colors[0]);
}

int RankOf(std::string_view category) {
    static constexpr std::pair<std::string_view, int> ranks[]{{"weapon/tool", 1}, {"clothing", 2}, {"accessory", 3}};
    for (const auto& [name, rank] : ranks)
        if (name == category)
            return rank;
    // An unlisted category gets the highest rank, which ComparePrototype turns into the first
    // place.
    return std::numeric_limits<int>::max();
}
}

Util::Comparison Util::GetItemComparison(SortOption option) {
    switch (option) {
        case SortOption::Default:
            return ItemDefaultComparison;
        case SortOption::Level:
            return [](const ItemData& a, const ItemData& b) {
                return FirstOf(Compare(a.Level, b.Level), CompareIds(a, b));
            };
        case SortOption::Weight:
            return
                [](const ItemData& a, const ItemData& b) { return FirstOf(Compare(a.Size, b.Size), CompareIds(a, b)); };
        case SortOption::Durability:
            return CompareDurability;
        case SortOption::Color:
            return CompareColor;
    }
    return nullptr;
}

void Util::SortItems(ItemDataList& items, SortOption option, bool descending) {
    const Comparison comparison = GetItemComparison(option);
    if (!comparison)
        return;
    // Entries are dereferenced unchecked, so the list must hold no null.
    std::ranges::stable_sort(items, [=](const ItemPtr& a, const ItemPtr& b) { return comparison(*a, *b) < 0; });
    // Reversing the finished list also flips ties: items that compare equal end up opposite to the
    // order they came in.
    if (descending)
        std::ranges::reverse(items);
}

int Util::ItemDefaultComparison(const ItemData& a, const ItemData& b) {
    // Worn, protected, locked and destroyed items move towards the end, in that order of weight.
    // The last pair is swapped, so an unstable item comes before a stable one.
    if (const int marks = FirstOf(Compare(a.IsEquipments, b.IsEquipments), Compare(a.SafeLevel, b.SafeLevel),
                                  Compare(a.IsDestroyed(), b.IsDestroyed()), Compare(b.Unstable, a.Unstable)))
        return marks;
    if (const int kind = ComparePrototype(a, b))
        return kind;
    // Swapped arguments sort downwards: more modifications first, then the lower level, then the
    // higher durability. The id at the end keeps distinct items from comparing equal.
    return FirstOf(Compare(b.ModifiedCount, a.ModifiedCount), Compare(a.Level, b.Level),
                   Compare(DurabilityOf(b), DurabilityOf(a)), a.Name.compare(b.Name), CompareIds(a, b));
}

int Util::ComparePrototype(const ItemData& a, const ItemData& b) {
    // Items that share one record, or both lack one, are equal in kind. If just one lacks it, that
    // one goes first, and the references below are never bound to null.
    if (a.Prototype == b.Prototype)
        return 0;
    if (!a.Prototype || !b.Prototype)
        return a.Prototype ? 1 : -1;
    const Yaml::Prototype &left = *a.Prototype, &right = *b.Prototype;
    // Ranks are compared right against left, so the higher rank leads: unlisted categories,
    // accessory, clothing, then weapon/tool. For a tool and a piece of clothing this is Compare(2,
    // 1) = 1, which puts the tool later. Among equal categories, fewer subcategories come first.
    return FirstOf(Compare(RankOf(right.Category), RankOf(left.Category)), left.Category.compare(right.Category),
                   Compare(left.SubCategories.size(), right.SubCategories.size()),
                   Compare(left.SubCategories, right.SubCategories), a.PrototypeName.compare(b.PrototypeName));
}

int Util::IndexOf(const ItemDataList& items, std::string_view id) {
    const auto found = std::ranges::find_if(items, [id](const ItemPtr& item) { return item && item->Id == id; });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

std::vector<std::string> Util::ItemsToIds(const ItemDataList& items) {
    std::vector<std::string> ids;
    // Null entries are left out, so positions in the result need not match those in the list.
    for (const ItemPtr& item : items)
        if (item)
            ids.push_back(item->Id);
    return ids;
}

std::set<std::string> Util::SelectManyTags(const ItemDataList& items) {
    std::set<std::string> ids;
    for (const ItemPtr& item : items)
        for (const TagData& tag : item->Tags)
            ids.insert(tag.Id);
    return ids;
}

std::string Util::LocalizedTagRequiredMsg(const OrTagFilter& filter, bool showLevel) {
    std::vector<std::string> names;
    // A level is written only from 2 up; a requirement of level 1 shows the bare name.
    for (const auto& [id, level] : filter.Tags)
        names.push_back(showLevel && level >= 2 ? TagData::GetTagNameWithLevel(id, level) : TagData::GetTagName(id));
    return names.empty() ? std::string() : T::_("{0:l:{}|, }", names);
}

std::string Util::LocalizedDurability(float current, float max) {
    // At zero or below, the current value gets a colour mark. One decimal at most is shown, so
    // 12.34 of 50 reads "12.3/50".
    return T::Format(current > 0 ? "{0:0.#}/{1:0.#}" : "[A13A2B]{0:0.#}[-]/{1:0.#}", current, max);
}

std::string Util::LocalizedModifiableCount(int modifiableCount) {
    return T::_("x{0}", modifiableCount);
}

std::string Util::ActionInfoDetailString(const Messages::ActionInfo& info) {
    std::string text = T::Format("{0:P0}", info.SuccessRatio);
    // The enum's own type selects the reflection data for its name, so one lambda serves both
    // skills and abilities.
    const auto add = [&](const auto& what, int value) {
        using Kind = std::decay_t<decltype(what)>;
        text +=
            engine::Concat(' ', LocalizeUtil::Get(ReflectionOf(Kind{}), static_cast<std::int64_t>(what)), ": ", value);
    };
    if (info.RelatedCategory != Shared::Skill::Category::Invalid)
        add(info.RelatedCategory, SkillSystem::Instance().GetCategoryLevel(info.RelatedCategory));
    if (info.RelatedAbility != Shared::Ability::Derived::Invalid)
        add(info.RelatedAbility, StatisticsSystem::Instance().GetDerivedAbility(info.RelatedAbility, 0));
    return text;
}

std::string Util::ItemQualityString(const Messages::Item& item) {
    std::string text;
    for (const Messages::Tag& change : item.TagModifications) {
        const auto record = Yaml::TagYaml::Get(change.Id);
        if (!record || !record->Visible)
            continue;
        const auto own = std::ranges::find(item.Tags, change.Id, &Messages::Tag::Id);
        // The change is a difference and this is the level after it; a tag that the item no longer
        // has counts as 0.
        const int level = own == item.Tags.end() ? 0 : own->Level;
        if (!text.empty())
            text += ", ";
        // Level 3 after a change of 2 shows 1 → 3, and a lost tag with a change of -2 shows 2 → 0.
        // When change and level are equal, the tag started from 0 and only the new level is shown.
        if (!record->VisibleLevel)
            text += record->Name;
        else if (change.Level == level)
            text += T::_("{0} {1:lv:}", record->Name, level);
        else
            text += T::_("{0} {1:lv:} → {2:lv:}", record->Name, level - change.Level, level);
    }
    return text;
}

std::optional<std::string> Util::GetItemModel(const ItemData& item, bool isMale) {
    using Utils::Extensions::EqualsIgnoreCase;
    if (EqualsIgnoreCase(item.GetStringAttribute("weapon_framework"), "barehand"))
        return "";
    // The model for the sex wins, and the common one is tried only if that is empty. A "None"
    // there therefore ends the search without a model.
    std::string model = item.GetStringAttribute(isMale ? "male_model" : "female_model");
    if (model.empty())
        model = item.GetStringAttribute("model");
    if (model.empty() || EqualsIgnoreCase(model, "None"))
        return std::nullopt;
    return model;
}
}
