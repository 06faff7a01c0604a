#pragma once

#include <algorithm>

namespace Messages {
struct Move;
}

// How late the movements of another player arrive. He is shown that much in the past, so that his next steps are known.
class PlayerBufferTime {
public:
    static constexpr float MaxBufferTime = 5;  // seconds

    float BufferTime() const { return std::min(_bufferTime, MaxBufferTime); }
    void MoveReceived(const Messages::Move& move);

private:
    void UpdateBufferTime(bool continuousMove, bool preMoveProcessed, float timeDiff);

    double _preMoveLastTime = 0;  // the end of what is known of his way
    float _bufferTime = 0;
};
