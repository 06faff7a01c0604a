/*
 * Names for reflection the fields of the whole storage and of its single items.
 */
#include "messages/world/Storage.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Storage, Data)
REFLECT(SetStorageItem, Key, Value)
REFLECT(GetStorageItem, Key)
REFLECT(StorageItem, Key, Value)
}
