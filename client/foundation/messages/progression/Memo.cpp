#include "messages/progression/Memo.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetMemos)
REFLECT(Memos, CollectedMemos)
REFLECT(MemoCollected, MemoType, Number)
}
