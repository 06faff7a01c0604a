/*
 * Registers the memo records for reflection and translates between the client's and the server's
 * memo types. Only Collect and Faction exist on both sides here; anything else becomes Invalid, so
 * a new shared type needs a case in both functions.
 */
#include "gamedata/Memos.h"

#include "gamedata/RecordTypes.h"

using ServerType = Shared::Memo::MemoType;

namespace Yaml {

REFLECT(MemoInfo, name, content)
REFLECT_MAP(MemoGroupDictionary)
REFLECT(MemosYaml, memos)

MemoType MemosYaml::ToClientMemoType(ServerType type) {
    switch (type) {
        case ServerType::Collect:
            return MemoType::Collect;
        case ServerType::Faction:
            return MemoType::Faction;
        default:
            return MemoType::Invalid;
    }
}

ServerType MemosYaml::ToServerMemoType(MemoType type) {
    switch (type) {
        case MemoType::Collect:
            return ServerType::Collect;
        case MemoType::Faction:
            return ServerType::Faction;
        default:
            return ServerType::Invalid;
    }
}
}
