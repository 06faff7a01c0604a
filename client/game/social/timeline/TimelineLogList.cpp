/*
 * Fetches a timeline from the gateway page by page and appends a builder for each entry to one
 * list; Updated fires after each answer that still counts. Init has to come first, as it sets the
 * id and puts the page counters back, and RequestNextPage may then be repeated for as long as
 * HasNextPage holds. The notification option takes another path: it goes over the Frontend
 * connection and is kept in statics that all lists share.
 */
#include "social/timeline/TimelineLogList.h"

#include "core/Question.h"
#include "core/Session.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/types/Reflect.h"
#include "net/Connections.h"
#include "net/Packet.h"

REFLECT(TimelineLogSet, (Logs, Required), CurrentPage, (MaxPage, Required))

std::optional<Messages::TimelineOption> TimelineLogList::_option;
std::string TimelineLogList::_optionOf;

void TimelineLogList::Init(const std::string& id, TimelineType type) {
    // An answer still under way for the former timeline carries the old number and is dropped when
    // it comes.
    ++_version;
    _id = id;
    _type = type;
    _logs.clear();
    _pageIndex = 0;
    // Without an id there is nothing to ask for, so HasNextPage is false at once. Otherwise -1
    // lets the first request through.
    _maxPage = id.empty() ? 0 : -1;
    _isLoading = false;
}

void TimelineLogList::RequestNextPage() {
    if (_isLoading || !HasNextPage())
        return;
    _isLoading = true;
    const bool isClan = _type == TimelineType::Clan || _type == TimelineType::ClanEstate;
    const std::string_view kind = _type == TimelineType::Estate       ? "/estate_timeline"
                                  : _type == TimelineType::ClanEstate ? "/territory_timeline"
                                                                      : "/timeline";
    Utils::Question::Ask<TimelineLogSet>(
        engine::Concat(Session::GatewayUrl, isClan ? "/clans/" : "/entities/", engine::EscapeUrlPart(_id), kind,
                       "?page=", _pageIndex, "&page_size=", PageSize),
        [this, version = _version](const Utils::Question&, const TimelineLogSet& page) {
            // This comes before _isLoading is cleared: a late answer must not unlock the list
            // while a request for the new timeline is running.
            if (version != _version)
                return;
            _isLoading = false;
            OnPage(page);
        },
        {.Request = {.Owner = this}, .NeverEnds = true, .IsAwaited = true});
}

// With a page that was not asked for, the timeline ends.
void TimelineLogList::OnPage(const TimelineLogSet& page) {
    if (page.CurrentPage != _pageIndex) {
        // Equal numbers make HasNextPage false: if page 3 was wanted and page 2 came, both are 3
        // and no further request goes out.
        _maxPage = _pageIndex;
        return Updated();
    }
    ++_pageIndex;
    _maxPage = page.MaxPage;
    for (const TimelineLogJson& log : page.Logs)
        _logs.push_back(std::make_shared<TimelineLogBuilder>(log));
    Updated();
}

void TimelineLogList::GetOption(std::function<void(const Messages::TimelineOption&)> onResult) {
    if (_option && _optionOf == Session::PlayerId)
        return onResult(*_option);
    Connections::Frontend()
        .Ask(Messages::GetTimelineOption{})
        .On<Messages::TimelineOption>([onResult = std::move(onResult)](const Messages::TimelineOption& option) {
            _option = option;
            _optionOf = Session::PlayerId;
            onResult(option);
        });
}

void TimelineLogList::SetOption(const Messages::TimelineOption& option, std::function<void(bool)> onResult) {
    // The new choice holds before the server has answered. On failure the former one returns; if
    // that was none, GetOption asks the server again.
    const auto before = std::exchange(_option, option);
    Connections::Frontend()
        .Send(Messages::SetTimelineOption{option.EstateNotification})
        .All([before, onResult = std::move(onResult)](const R7Network::Packet& packet) {
            const bool isSuccess = R7Network::Packet::IsSuccess(packet);
            if (!isSuccess)
                _option = before;
            if (onResult)
                onResult(isSuccess);
        });
}
