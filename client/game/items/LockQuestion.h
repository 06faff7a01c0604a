#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Logic::Item {
enum class SafeLevel;
struct ItemData;
}

// Before items are used up, the player is asked about those that he has locked, or needs for a mission. Without any, it
// goes on at once.
struct LockQuestion {
    using ItemData = Logic::Item::ItemData;
    using ItemPtr = std::shared_ptr<ItemData>;
    using SafeLevel = Logic::Item::SafeLevel;
    using OnOk = std::function<void()>;

    static void ShowLockConfirm(const ItemData& item, OnOk onOk);
    static void ShowLockConfirm(std::span<const ItemPtr> items, std::function<void(std::vector<std::string> ids)> onOk);
    static void ShowLockItemConfirm(OnOk onOk, std::string_view lockedItemName, int count, SafeLevel safeLevel);
};
