#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Ref.h"
#include "messages/social/Timeline.h"
#include "social/timeline/TimelineLogBuilder.h"

// Whose timeline a list reads; the id is that of the player, the building or the tribe.
enum class TimelineType { Entity, Clan, Estate, ClanEstate };

// A page of a timeline.
struct TimelineLogSet {
    std::vector<TimelineLogJson> Logs;
    int CurrentPage = 0;
    int MaxPage = 0;  // how many there are
    REFLECTED
};

// A timeline, read page by page from the gateway, the latest first.
class TimelineLogList : public engine::Referable {
public:
    using LogPtr = std::shared_ptr<TimelineLogBuilder>;
    static constexpr int PageSize = 20;

    engine::Signal<> Updated;

    void Init(const std::string& id, TimelineType type);  // it begins anew
    void Clear() { Init({}, {}); }
    void RequestNextPage();
    bool HasNextPage() const { return _maxPage < 0 || _pageIndex < _maxPage; }
    const std::vector<LogPtr>& Logs() const { return _logs; }
    const std::string& Id() const { return _id; }

    // Whether the player hears of what happens on his land.
    static void GetOption(std::function<void(const Messages::TimelineOption&)> onResult);
    static void SetOption(const Messages::TimelineOption& option, std::function<void(bool isSuccess)> onResult);

private:
    void OnPage(const TimelineLogSet& page);

    static std::optional<Messages::TimelineOption> _option;
    static std::string _optionOf;  // the character whose choice that is

    std::vector<LogPtr> _logs;
    std::string _id;
    TimelineType _type{};
    int _pageIndex = 0;  // the next one
    int _maxPage = -1;   // unknown
    bool _isLoading = false;
    int _version = 0;  // answers for another timeline come too late
};
