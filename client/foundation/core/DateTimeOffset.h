#pragma once

#include <optional>
#include <string_view>

// Reads a moment as documents write it, "2026-05-03T04:00:00+09:00", into Unix time. Seconds and zone may be missing;
// without a zone it is UTC. None for anything else.
std::optional<double> ParseDateTimeOffset(std::string_view text);
