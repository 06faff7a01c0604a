#include "player/LostWork.h"

#include <utility>

#include "engine/app/Time.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "text/T.h"
#include "ui/UIManager.h"

void LostWork::Tell(const R7Network::Packet& answer) {
    if (answer.Header.TypeCode == Messages::TimedOut::TypeCode)
        TellInterruption();
}

void LostWork::TellInterruption() {
    static float toldAt = -1;  // what is lost with one line is lost in one frame
    if (std::exchange(toldAt, engine::Time::Now) != engine::Time::Now)
        UIManager::SystemMsg(L10N::T::_("연결이 끊겨 하던 일이 중단되었습니다."), 5);
}
