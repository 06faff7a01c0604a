#include "player/LostWork.h"

#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "text/T.h"
#include "ui/UIManager.h"

void LostWork::Tell(const R7Network::Packet& answer) {
    if (answer.Header.TypeCode == Messages::TimedOut::TypeCode)
        UIManager::SystemMsg("LostWork", L10N::T::_("연결이 끊겨 하던 일이 중단되었습니다."), 5);
}
