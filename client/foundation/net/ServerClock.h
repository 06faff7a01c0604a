#pragma once

#include <vector>

namespace R7Network {

class Connection;

// A moment of the server's clock, and how far it has run since.
class SyncedTime {
public:
    double Time() const;  // the device's clock until it is set
    void SetTime(double time);

    bool Synced() const { return _synced && !_syncDirty; }
    bool NeverSyncedYet() const { return !_synced; }
    double LastGameTimeAtSynced() const { return _lastGameTimeAtSynced; }
    void SetSyncDirty() { _syncDirty = true; }  // goes on, but has to be set again
    void Reset() { *this = {}; }

private:
    double _syncedTime = 0;
    double _lastGameTimeAtSynced = 0;
    bool _synced = false;
    bool _syncDirty = false;
};

// What a connection knows of its server's clock. The game server's is measured with five questions, of which the
// fastest answer counts, and then checked every five seconds. The chat server's is only what its first packet said.
class ServerClock {
public:
    explicit ServerClock(Connection& connection) : _connection(connection) {}

    // Every frame, on a connection whose clock is to be kept: asks what is due.
    void Update();
    // With the first packet, for as long as nothing better is known.
    void StartFallback(double time);
    void Reset();

    double GetPredictedServerTime() const;
    // A little behind, so that what the server relays arrives before its time.
    double GetBufferedServerTime() const;
    bool IsTimeSynchronized() const { return _predictedServerTime.Synced(); }
    void ForceSyncClock() { _predictedServerTime.SetSyncDirty(); }

    float Ping = 0;  // the last round trip, in seconds

private:
    struct SyncedClock {
        double Latency;
        SyncedTime PredictedServerTime;
    };

    bool NeedTimeSynchronization() const;
    void SendGetClock();
    void AddSample(double serverTime, double latency);
    void SendGetClockForCheckPing();
    void UpdateBufferTime(float ping);

    Connection& _connection;
    SyncedTime _predictedServerTime;
    SyncedTime _latestReceivedTime;
    std::vector<SyncedClock> _syncClockPackets;
    bool _waitClockResponse = false;
    double _nextClockRequestAt = 0;
    double _latestClockSendAt = 0;
    float _bufferTime = 0;
    float _bufferPing = 0;
};
}
