/*
 * Gives REFLECT the field names of the title messages.
 */
#include "messages/progression/Title.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Title, EntityId, TitleId, _Title)
REFLECT_EMPTY(GetTitles)
REFLECT(Titles, TitleIds)
REFLECT(SelectTitle, TitleId)
}
