#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Session.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "gamedata/MemoType.h"

namespace Messages {
struct MemoCollected;
struct Memos;
}

// Memos whose titles differ in a number only, in the order of that number.
struct Submemo {
    std::string Title;
    std::vector<int> Indexes;
    std::vector<float> Numbers;
};

// The memos that the player has found. Some lie with the client, which keeps in his account what he has read; others
// are the server's. Within its type a memo is known by its index, from 0.
class EncyclopediaSystem : public GameSystem<EncyclopediaSystem> {
public:
    using MemoType = EncyclopediaData::MemoType;
    using Flags = std::vector<bool>;

    engine::Signal<MemoType, int> MemoCollected;

    const Flags& GetActiveMemoFlags(MemoType type);  // which of them the player has
    const std::vector<Submemo>& GetSubMemos(MemoType type) const;
    int SubMemoIndexOf(MemoType type, int memoId) const;  // the group that has it, or -1
    int FindLastMemoIndex(MemoType type) const;

    // These also work before there is a system; they do nothing then, and -1 is no memo.
    static void SetMemoAvailable(MemoType type, int index);
    static int GetRandomMemo(MemoType type, bool save);

    static std::string GetMemoTitle(MemoType type, int zeroIndex);
    static std::string GetMemoText(MemoType type, int zeroIndex);  // empty when there is none
    static std::string GetMemoFullText(MemoType type, int index);
    static bool IsServerMemo(MemoType type) { return type == MemoType::Collect || type == MemoType::Faction; }
    static int IndexToKey(MemoType type, int index) { return IsServerMemo(type) ? index + 1 : index; }

    void OnCreate() override;

private:
    void RequestMemos();
    void OnMemos(const Messages::Memos& message);
    void OnMemoCollect(const Messages::MemoCollected& message);
    Flags& FlagsOf(MemoType type);
    void UpdateMemoList(MemoType type, int index);
    void OnSaveStorage();
    void InitStorage(const Session::Storage& storage);
    void InitSubMemos();

    engine::OrderedMap<MemoType, Flags> _activeMemoFlags;
    engine::OrderedMap<MemoType, std::vector<Submemo>> _subMemoGroup;
};
