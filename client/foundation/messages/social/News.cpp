/*
 * Names the fields of the news messages for reflection; a cancellation carries nothing but the
 * notice's `Id`.
 */
#include "messages/social/News.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(NotificationAdded, Id, Since, Until, Period, Text)
REFLECT(NotificationCanceled, Id)
}
