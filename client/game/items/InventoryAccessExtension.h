/*
 * Reads how many items have been taken from a building and sets how many friends, clan members and
 * others may take. The setters work on a copy, so the caller's rights change only if he stores the
 * answer.
 */
#pragma once

#include <string_view>

#include "messages/buildings/Access.h"

// How many items others may take out of a building. The setters answer the changed rights.
namespace InventoryAccessExtension {

using Messages::InventoryAccess;

inline int GetTakenCount(const InventoryAccess& access, std::string_view id, double at) {
    // Counts that run until 100 still hold at 100, but at 101 they give 0. So do counts without an
    // end.
    const bool isValid = access.TakenCountsValidUntil && *access.TakenCountsValidUntil >= at && access.TakenCounts;
    return isValid ? access.TakenCounts->Get(id) : 0;
}

inline InventoryAccess SetFriendAccessCount(InventoryAccess access, Shared::Player::FriendType type, int value) {
    if (!access.Friends)
        access.Friends.emplace();
    (*access.Friends)[type] = value;
    return access;
}

inline InventoryAccess SetClanRoleAccessCount(InventoryAccess access, int roleId, int value) {
    if (!access.ClanMembers)
        access.ClanMembers.emplace();
    (*access.ClanMembers)[roleId] = value;
    return access;
}

inline InventoryAccess SetOtherAccessCount(InventoryAccess access, int value) {
    access.Others = value;
    return access;
}
}
