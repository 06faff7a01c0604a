#pragma once

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/Reflected.h"
#include "items/ItemData.h"

namespace Messages {
struct ActionInfo;
struct Item;
}

namespace Logic::Item {

// What many screens do with items: order, count and describe them.
class Util {
public:
    enum class SortOption { Default, Level, Weight, Durability, Color };
    REFLECTED_MEMBER_ENUM(SortOption)

    static constexpr std::string_view UnknownIcon = "icon_question";

    // Negative when `a` comes first.
    using Comparison = int (*)(const ItemData& a, const ItemData& b);
    static Comparison GetItemComparison(SortOption option);  // null for an unknown option
    static void SortItems(ItemDataList& items, SortOption option, bool descending);
    static int ItemDefaultComparison(const ItemData& a, const ItemData& b);
    static int ComparePrototype(const ItemData& a, const ItemData& b);

    template <class Test>
    static ItemDataList Filtering(const ItemDataList& items, Test test) {
        ItemDataList found;
        std::ranges::copy_if(items, std::back_inserter(found), [&](const ItemPtr& item) { return test(*item); });
        return found;
    }
    template <class Test>
    static int Counting(const ItemDataList& items, Test test) {
        return static_cast<int>(std::ranges::count_if(items, [&](const ItemPtr& item) { return test(*item); }));
    }
    template <class Test>
    static bool Exist(const ItemDataList& items, Test test) {
        return std::ranges::any_of(items, [&](const ItemPtr& item) { return test(*item); });
    }
    static int IndexOf(const ItemDataList& items, std::string_view id);  // -1 for none
    static std::vector<std::string> ItemsToIds(const ItemDataList& items);
    static std::set<std::string> SelectManyTags(const ItemDataList& items);

    // Texts.
    static std::string LocalizedTagRequiredMsg(const OrTagFilter& filter, bool showLevel);
    static std::string LocalizedDurability(float current, float max);
    static std::string LocalizedModifiableCount(int modifiableCount);
    static std::string ActionInfoDetailString(const Messages::ActionInfo& info);
    static std::string ItemQualityString(const Messages::Item& item);  // what its making changed

    // What somebody who holds or wears it is shown with: empty for bare hands, none for what nobody sees.
    static std::optional<std::string> GetItemModel(const ItemData& item, bool isMale);
};
}
