/*
 * Parses a date with an optional time and zone into whole seconds since 1970 in UTC. A small
 * reader takes pieces from the front of the text, and the parser asks it for date, time and zone
 * in that order. Ranges are checked once everything is read, and text left over makes the whole
 * result empty.
 */
#include "core/DateTimeOffset.h"

#include <charconv>
#include <chrono>

namespace {

// Takes what a pattern of such texts is made of from the front of the rest.
class Reader {
public:
    explicit Reader(std::string_view text) : _rest(text) {}

    bool IsAtEnd() const { return _rest.empty(); }
    char Next() const { return _rest.empty() ? '\0' : _rest.front(); }
    bool Sign(std::string_view any) {
        if (_rest.empty() || any.find(_rest.front()) == std::string_view::npos)
            return false;
        _rest.remove_prefix(1);
        return true;
    }
    // Takes exactly `digits` characters or none. std::from_chars accepts a minus sign, so a piece
    // like "-5" parses and has to be turned down as negative.
    bool Number(std::size_t digits, int& number) {
        if (_rest.size() < digits)
            return false;
        const char* end = _rest.data() + digits;
        const auto [stop, error] = std::from_chars(_rest.data(), end, number);
        if (stop != end || error != std::errc() || number < 0)
            return false;
        _rest.remove_prefix(digits);
        return true;
    }
    void SkipDigits() {
        while (Next() >= '0' && Next() <= '9')
            _rest.remove_prefix(1);
    }

private:
    std::string_view _rest;
};

// No zone, or Z, leaves `minutes` as the caller set it. "+09:00", "+0900" and "+09" all give 540.
bool ReadZone(Reader& text, int& minutes) {
    if (text.IsAtEnd() || text.Sign("Zz"))
        return true;
    // Looked up before Sign() takes the character away.
    const int sign = text.Next() == '-' ? -1 : 1;
    int hour = 0, minute = 0;
    if (!text.Sign("+-") || !text.Number(2, hour))
        return false;
    text.Sign(":");
    if (!text.IsAtEnd() && !text.Number(2, minute))
        return false;
    minutes = sign * (hour * 60 + minute);
    return true;
}
}

std::optional<double> ParseDateTimeOffset(std::string_view text) {
    using namespace std::chrono;
    Reader reader(text);
    int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0, zone = 0;
    if (!reader.Number(4, y) || !reader.Sign("-/") || !reader.Number(2, m) || !reader.Sign("-/") ||
        !reader.Number(2, d))
        return std::nullopt;
    if (reader.Sign("Tt ")) {
        if (!reader.Number(2, hour) || !reader.Sign(":") || !reader.Number(2, minute))
            return std::nullopt;
        if (reader.Sign(":")) {
            if (!reader.Number(2, second))
                return std::nullopt;
            if (reader.Sign("."))
                reader.SkipDigits();
        }
        reader.Sign(" ");
    }
    const year_month_day date{year(y), month(static_cast<unsigned>(m)), day(static_cast<unsigned>(d))};
    // The date must be known to exist before it becomes a day count: February 30 ends here.
    if (!ReadZone(reader, zone) || !reader.IsAtEnd() || !date.ok() || hour > 23 || minute > 59 || second > 60)
        return std::nullopt;
    // The zone is subtracted to get UTC: 04:00 at +09:00 becomes 19:00 of the day before. A second
    // of 60 runs over into the next minute.
    const auto moment = sys_days(date) + hours(hour) + minutes(minute - zone) + seconds(second);
    return static_cast<double>(moment.time_since_epoch().count());
}
