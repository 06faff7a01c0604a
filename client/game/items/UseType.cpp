#include "items/UseType.h"

#include "engine/types/Reflect.h"
#include "text/T.h"

namespace Logic::Item {

using L10N::T;

REFLECT_ENUM(UseType, None, Repair, Eat, Drink, Taming, Equip, UnEquip, Water, Place, Resurrection_Rewards, Ticket,
             TakeOut, PutIn, Drop, Play)

namespace {
const L10N::EnumNames<UseType> names{
    {UseType::None, T::N_("사용하기")},   {UseType::Repair, T::N_("수리하기")},
    {UseType::Eat, T::N_("먹기")},        {UseType::Drink, T::N_("마시기")},
    {UseType::Taming, T::N_("길들이기")}, {UseType::Equip, T::N_("장착하기")},
    {UseType::UnEquip, T::N_("벗기")},    {UseType::Water, T::N_("물 주기")},
    {UseType::Place, T::N_("배치하기")},  {UseType::Resurrection_Rewards, T::N_("부활 보상 제안")},
    {UseType::Ticket, T::N_("사용하기")}, {UseType::TakeOut, T::N_("가방으로 옮기기")},
    {UseType::PutIn, T::N_("옮기기")},    {UseType::Drop, T::N_("버리기")},
    {UseType::Play, T::N_("연주하기")}};
}
}
