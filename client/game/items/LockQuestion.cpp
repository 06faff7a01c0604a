/*
 * Puts a confirmation between a wish to use items up and the callback that does it. Both
 * ShowLockConfirm overloads call back at once when no item is marked; otherwise they pass one
 * marked item's name and level to ShowLockItemConfirm, which calls back only on a yes.
 */
#include "items/LockQuestion.h"

#include "items/ItemData.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;

void LockQuestion::ShowLockConfirm(const ItemData& item, OnOk onOk) {
    if (item.SafeLevel == SafeLevel::None)
        return onOk();
    ShowLockItemConfirm(std::move(onOk), item.Name, 1, item.SafeLevel);
}

void LockQuestion::ShowLockConfirm(std::span<const ItemPtr> items, std::function<void(std::vector<std::string>)> onOk) {
    std::vector<std::string> ids;
    const ItemData* locked = nullptr;
    for (const ItemPtr& item : items) {
        if (!item)
            continue;
        ids.push_back(item->Id);
        // The first marked item lends its name and level to the question, even if a later one is
        // marked differently.
        if (!locked && item->SafeLevel != SafeLevel::None)
            locked = item.get();
    }
    if (!locked)
        return onOk(std::move(ids));
    // The callback owns a copy of the ids, so it does not depend on the caller's span.
    ShowLockItemConfirm([ids, onOk = std::move(onOk)] { onOk(ids); }, locked->Name, static_cast<int>(items.size()),
                        locked->SafeLevel);
}

void LockQuestion::ShowLockItemConfirm(OnOk onOk, std::string_view lockedItemName, int count, SafeLevel safeLevel) {
    std::string_view text;
    if (safeLevel == SafeLevel::Protected)
        text = count > 1 ? T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em> 외 {1}개 물품을 사용하시겠습니까?")
                         : T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em>{0:-을} 사용하시겠습니까?");
    else if (safeLevel == SafeLevel::Locked)
        text = count > 1 ? T::N_("<em>잠금</em> 설정된 <em>{0}</em> 외 {1}개 물품을 사용하시겠습니까?")
                         : T::N_("<em>잠금</em> 설정된 <em>{0}</em>{0:-을} 사용하시겠습니까?");
    const auto answer = [onOk = std::move(onOk)](bool isSure) {
        if (isSure)
            onOk();
    };
    // The name stands for one item, so a count of 3 reads as that item and 2 others. Without a
    // box, onOk is not called.
    if (auto* box = UIManager::MessageBox())
        box->Show(text.empty() ? std::string() : T::_(text, lockedItemName, count - 1), answer);
}
