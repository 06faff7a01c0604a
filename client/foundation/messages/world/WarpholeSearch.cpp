/*
 * Tells reflection which fields the warphole search messages have, two having none.
 */
#include "messages/world/WarpholeSearch.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(SearchWarpholes)
REFLECT(SearchResult, Tile)
REFLECT(SearchedWarpholes, Results, SearchedAt)
REFLECT_EMPTY(GetLastSearchedTime)
REFLECT(LastSearchedTime, SearchedAt)
}
