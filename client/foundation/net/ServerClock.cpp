/*
 * Estimates the server's clock from the answers to GetClock. While a synchronization is due,
 * Update asks one question at a time until AddSample has five answers and keeps the one with the
 * least latency. A separate check, about every five seconds, measures the ping and has the clock
 * synchronized again if it has drifted. Until the first five answers are in, the fallback time is
 * used, or the device's clock if there is none.
 */
#include "net/ServerClock.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "net/Connection.h"
#include "net/ProtocolMessages.h"

namespace R7Network {

namespace {
constexpr float ServerDelayTime = 0.1f;
constexpr std::size_t MaxSyncPackets = 5;
constexpr double ResyncAfter = 600;
constexpr double PingPeriod = 5;
constexpr double RetryAfter = 5;
constexpr double LargestDrift = 0.3f;

// Rounds up to a multiple: 0.12 with steps of 0.05 gives 0.15.
float MCeil(float number, float multiple) {
    return std::ceil(number / multiple) * multiple;
}
}

double SyncedTime::Time() const {
    // Adds the running time since the last setting, so later changes of the device's clock don't
    // move a synced time.
    return _synced ? _syncedTime + (engine::RealTime() - _lastGameTimeAtSynced) : engine::UtcNow();
}

void SyncedTime::SetTime(double time) {
    _syncedTime = time;
    _lastGameTimeAtSynced = engine::RealTime();
    _synced = true;
    _syncDirty = false;
}

void ServerClock::Update() {
    if (NeedTimeSynchronization())
        SendGetClock();
    if (IsTimeSynchronized() && engine::RealTime() - _latestClockSendAt > PingPeriod)
        SendGetClockForCheckPing();
}

void ServerClock::StartFallback(double time) {
    if (_latestReceivedTime.NeverSyncedYet())
        _latestReceivedTime.SetTime(time);
}

void ServerClock::Reset() {
    _predictedServerTime.Reset();
    _latestReceivedTime.Reset();
    _syncClockPackets.clear();
    _waitClockResponse = false;
    _nextClockRequestAt = 0;
    _latestClockSendAt = 0;
}

double ServerClock::GetPredictedServerTime() const {
    // A clock that is merely marked dirty still counts here, so the prediction runs on while new
    // samples are gathered.
    return _predictedServerTime.NeverSyncedYet() ? _latestReceivedTime.Time() : _predictedServerTime.Time();
}

double ServerClock::GetBufferedServerTime() const {
    return GetPredictedServerTime() - ServerDelayTime - _bufferTime;
}

bool ServerClock::NeedTimeSynchronization() const {
    return !IsTimeSynchronized() || engine::RealTime() - _predictedServerTime.LastGameTimeAtSynced() >= ResyncAfter;
}

void ServerClock::SendGetClock() {
    const double sentAt = engine::RealTime();
    // One question is open at a time, and after a failure the next waits five seconds. Without
    // this, Update would ask anew every frame.
    if (_waitClockResponse || sentAt < _nextClockRequestAt)
        return;
    const auto tryAgainLater = [this] {
        _waitClockResponse = false;
        _nextClockRequestAt = engine::RealTime() + RetryAfter;
    };
    _waitClockResponse = true;
    const auto request = _connection.Send(Messages::GetClock{engine::UtcNow()});
    if (!request)
        return tryAgainLater();
    request
        .On<Messages::Clock>([this, sentAt](const Messages::Clock& pass) {
            _waitClockResponse = false;
            // Half the round trip is taken as the way back: an answer of 1000 after 0.2 seconds
            // means that the server is now at 1000.1.
            AddSample(pass.ServerTime, (engine::RealTime() - sentAt) / 2);
        })
        .Rest([this, tryAgainLater](const Packet&) {
            if (_connection.Connected())  // else Reset has forgotten it
                tryAgainLater();
        });
}

void ServerClock::AddSample(double serverTime, double latency) {
    _syncClockPackets.push_back({latency, {}});
    _syncClockPackets.back().PredictedServerTime.SetTime(serverTime + latency);
    if (_syncClockPackets.size() < MaxSyncPackets)
        return;
    // Every sample has run on since its own arrival, so an early one can be chosen without
    // correction. Clearing the list lets the next synchronization start from nothing.
    _predictedServerTime = std::ranges::min_element(_syncClockPackets, {}, &SyncedClock::Latency)->PredictedServerTime;
    _syncClockPackets.clear();
}

void ServerClock::SendGetClockForCheckPing() {
    const double sentAt = engine::RealTime();
    _latestClockSendAt = sentAt;
    _connection.Send(Messages::GetClock{engine::UtcNow()})
        .On<Messages::Clock>([this, sentAt](const Messages::Clock& pass) {
            Ping = static_cast<float>(engine::RealTime() - sentAt);
            UpdateBufferTime(Ping);
            // With an answer of 1000 and a ping of 0.2, a prediction of 1000.5 is off by 0.4 and
            // is marked for renewal.
            if (std::abs(pass.ServerTime + Ping * 0.5 - _predictedServerTime.Time()) > LargestDrift)
                ForceSyncClock();
        });
}

void ServerClock::UpdateBufferTime(float ping) {
    constexpr float Step = 0.05f;
    // Small changes of the ping leave the buffer alone, so that the buffered time doesn't jump
    // with each check. From 0, a ping of 0.12 sets it to 0.15, which then stays until the ping
    // differs from 0.12 by about 0.05.
    if (std::abs(_bufferPing - ping) < Step)
        return;
    _bufferTime = std::max(0.0f, MCeil(ping, Step));
    _bufferPing = ping;
}
}
