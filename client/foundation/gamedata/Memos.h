#pragma once

#include "core/Gettext.h"
#include "gamedata/MemoType.h"
#include "gamedata/Tables.h"
#include "shared/Memo.h"

namespace Yaml {

using EncyclopediaData::MemoType;

// A short text that players collect in the encyclopedia.
struct MemoInfo {
    Gettext name;
    Gettext content;
    REFLECTED
};

// By type, then by number, which starts at 1.
struct MemoGroupDictionary : engine::OrderedMap<Shared::Memo::MemoType, engine::OrderedMap<int, MemoInfo>> {
    REFLECTED
};

struct MemosYaml : Singleton<MemosYaml> {
    MemoGroupDictionary memos;

    static constexpr MemoType MemoTypes[] = {MemoType::Collect, MemoType::Faction};
    static MemoType ToClientMemoType(Shared::Memo::MemoType type);
    static Shared::Memo::MemoType ToServerMemoType(MemoType type);

    // Null when there are none of that type.
    const engine::OrderedMap<int, MemoInfo>* GetSubMemoFromType(Shared::Memo::MemoType type) const {
        return memos.Find(type);
    }
    const engine::OrderedMap<int, MemoInfo>* GetSubMemoFromType(MemoType type) const {
        return memos.Find(ToServerMemoType(type));
    }
    REFLECTED
};
}
