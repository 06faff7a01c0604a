#pragma once

#include <cstdint>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Memo.h"

namespace Messages {

struct GetMemos {
    REFLECTED_MESSAGE(2439)
};

// The memos that the player has collected: the first bit stands for memo number 1.
struct Memos {
    engine::OrderedMap<Shared::Memo::MemoType, std::vector<bool>> CollectedMemos;
    REFLECTED_MESSAGE(2440)
};

struct MemoCollected {
    Shared::Memo::MemoType MemoType = Shared::Memo::MemoType::Invalid;
    std::int32_t Number = 0;  // counted from 1
    REFLECTED_MESSAGE(2441)
};
}
