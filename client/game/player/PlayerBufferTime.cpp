#include "player/PlayerBufferTime.h"

#include "messages/entities/Movement.h"
#include "net/Connections.h"
#include "shared/NetworkEnums.h"

void PlayerBufferTime::MoveReceived(const Messages::Move& move) {
    if (move.Movements.empty() || move.Movements.front().Path.empty() ||
        !(move.Movements.front().MotionOption & NetworkEnums::PC_CLIENTSIDE_MOTION))
        return;
    const double begin = move.Movements.front().Path.front().Time;
    const double now = Connections::Frontend().GetBufferedServerTime();
    UpdateBufferTime(begin <= _preMoveLastTime, now - BufferTime() >= _preMoveLastTime,
                     static_cast<float>(now - begin));
    if (!move.Movements.back().Path.empty())
        _preMoveLastTime = std::max(move.Movements.back().Path.back().Time, _preMoveLastTime);
}

// After a pause it may shrink; while he goes on, it only grows, and never in the middle of what is being shown.
void PlayerBufferTime::UpdateBufferTime(bool continuousMove, bool preMoveProcessed, float timeDiff) {
    if (preMoveProcessed && (!continuousMove || timeDiff >= _bufferTime))
        _bufferTime = std::max(0.0f, timeDiff);
}
