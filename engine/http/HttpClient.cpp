/*
 * Keeps each sent request in _open under a fresh id until it ends. The derived class does the
 * transfer and reports through SetRunning and End, which post to the main thread and look the id
 * up there. Whoever takes the entry out of _open, End or AbortAll, decides how the request ends,
 * so a late result finds nothing and is dropped. Posted work holds _self weakly and does nothing
 * once the client is gone.
 */
#include "engine/http/HttpClient.h"

#include "engine/app/Time.h"
#include "engine/threads/MainThread.h"

namespace engine {

namespace {
// Lets go of the listeners, who often hold the request themselves.
void RaiseDone(HttpRequest& request) {
    request.Done.RaiseGuarded(request);
    request.Done.Clear();
}
}

// Requests still open keep their state and their listeners hear nothing. Stop can't be called
// here, as the derived part is already destroyed.
HttpClient::~HttpClient() {
    for (const auto& [id, request] : _open)
        request->Done.Clear();
}

void HttpClient::Send(const std::shared_ptr<HttpRequest>& request) {
    const Id id = ++_last;
    // Entered before any delay, so that AbortAll reaches waiting requests too. Stop must therefore
    // accept ids that were never started.
    _open.emplace(id, request);
    if (request->Delay > 0)
        StartAt(RealTime() + request->Delay, id);
    else
        Start(id, *request, request->_progress);
}

// Looks once per frame whether the time has come.
void HttpClient::StartAt(double time, Id id) {
    MainThread::Post([self = std::weak_ptr(_self), time, id] {
        const auto client = self.lock();
        if (!client)
            return;
        const auto found = (*client)->_open.find(id);
        if (found == (*client)->_open.end())
            return;  // aborted
        if (RealTime() < time)
            return (*client)->StartAt(time, id);
        (*client)->Start(id, *found->second, found->second->_progress);
    });
}

void HttpClient::AbortAll() {
    // The map is emptied first, so a result posted meanwhile no longer finds its request.
    for (const auto& [id, request] : std::exchange(_open, {})) {
        Stop(id);
        request->_state = HttpState::Aborted;
        // The posted call owns the request and needs no client.
        MainThread::Post([request] { RaiseDone(*request); });
    }
}

void HttpClient::SetRunning(Id id) {
    MainThread::Post([self = std::weak_ptr(_self), id] {
        const auto client = self.lock();
        if (!client)
            return;
        const auto found = (*client)->_open.find(id);
        if (found != (*client)->_open.end())
            found->second->_state = HttpState::Running;
    });
}

void HttpClient::End(Id id, Result result) {
    MainThread::Post([self = std::weak_ptr(_self), id, result = std::move(result)]() mutable {
        const auto client = self.lock();
        // Taken out before Done is raised, so a listener may send or abort without meeting this
        // request again. The node keeps it alive until the listeners are through.
        const auto open = client ? (*client)->_open.extract(id) : decltype(_open)::node_type();
        if (!open)
            return;  // aborted
        HttpRequest& request = *open.mapped();
        request._state = result.State;
        request._response = std::move(result.Response);
        request._error = std::move(result.Error);
        RaiseDone(request);
    });
}
}
