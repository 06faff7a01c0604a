#include "login/ErrorReporter.h"

#include <cmath>
#include <regex>

#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/CrashReports.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/app/Time.h"
#include "engine/assets/Assets.h"
#include "engine/files/Gzip.h"
#include "engine/http/HttpClient.h"
#include "engine/math/Random.h"
#include "engine/render/GraphicsFacts.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "engine/types/Reflect.h"
#include "text/Culture.h"

using engine::Concat;

std::set<std::string> ErrorReporter::_logSet;
std::string ErrorReporter::ServiceAddress;
std::function<std::string(std::string)> ErrorReporter::LogScrubber;

namespace {
struct Event {
    std::string EventId;
    std::string Level = "error";
    std::string Logger = "root";
    std::string Platform = "native";
    std::string Message;
    engine::OrderedMap<std::string, std::string> Tags;
    engine::OrderedMap<std::string, std::string> Extra;
    REFLECTED
};
REFLECT(Event, EventId, Level, Logger, Platform, Message, Tags, Extra)

// Who the player is changes in the course of a run, so it is asked each time.
ErrorReporter::Details GetTags(engine::LogLevel type) {
    const engine::Platform& device = engine::Platform::Current();
    const engine::GraphicsFacts& graphics = engine::GraphicsFacts::Current();
    return {{"Version", CurrentBundleVersion::GetClientVersion()},
            {"ProcessorType", device.Processor},
            {"ProcessorCount", Concat(device.ProcessorCount)},
            {"Device-Uid", device.UniqueId},
            {"Device-Model", device.Model},
            {"Device-Name", device.Name},
            {"OS", device.OperatingSystem},
            {"MemorySize", Concat(device.MemoryMegabytes)},
            {"PlayerId", Session::PlayerId},
            {"GPU-Memory", Concat(graphics.MemoryMegabytes)},
            {"GPU-Name", graphics.Name},
            {"GPU-Vendor", graphics.Vendor},
            {"GPU-VendorID", Concat(graphics.VendorId)},
            {"GPU-id", Concat(graphics.DeviceId)},
            {"GPU-Version", graphics.Version},
            {"GPU-ShaderLevel", Concat(graphics.ShaderLevel)},
            {"GPU-MaxTextureSize", Concat(graphics.MaxTextureSize)},
            {"GPU-2DArrayTextures", graphics.HasArrayTextures ? "True" : "False"},
            {"type", type == engine::LogLevel::Exception ? "Exception" : "Error"},
            {"playTime", Concat(engine::RealTime())},
            {"time", L10N::Culture::Invariant.Format(Times::UnixTimeToClientTime(Times::UnixTime()),
                                                     "yyyy-MM-dd HH:mm:ss:fff")}};
}

// What does not arrive is dropped: an error must not make others.
void Send(ErrorReporter::Level level, std::string_view message, ErrorReporter::Details tags,
          ErrorReporter::Details extra) {
    static const bool isAddressRead = [] {
        const auto address = engine::Assets::Load<std::string>("error_service");
        if (address && ErrorReporter::ServiceAddress.empty())
            ErrorReporter::ServiceAddress = address->substr(0, address->find_first_of(" \r\n"));
        return true;
    }();
    static const std::regex form("(https?)://([0-9a-f]+):([0-9a-f]+)@([^/]+)/([0-9]+)");
    std::smatch parts;
    if (!isAddressRead || !std::regex_match(ErrorReporter::ServiceAddress, parts, form))
        return;
    constexpr std::string_view client = "islands/1.0";
    constexpr std::string_view Levels[] = {"fatal", "error", "warning", "info", "debug"};
    std::string text =
        Utils::Json::Write(Event{.EventId = engine::Hash128{engine::Random::Next(), engine::Random::Next()}.Text(),
                                 .Level = std::string(Levels[static_cast<std::size_t>(level)]),
                                 .Message = std::string(message),
                                 .Tags = std::move(tags),
                                 .Extra = std::move(extra)});
    if (ErrorReporter::LogScrubber)
        text = ErrorReporter::LogScrubber(std::move(text));
    const auto request = std::make_shared<engine::HttpRequest>(
        Concat(parts[1].str(), "://", parts[4].str(), "/api/", parts[5].str(), "/store/"), engine::HttpMethod::Post);
    request->Headers = {{"Accept", "application/json"},
                        {"Content-Type", "application/octet-stream"},
                        {"Content-Encoding", "gzip"},
                        {"X-Sentry-Auth", Concat("Sentry sentry_version=7, sentry_client=", client,
                                                 ", sentry_timestamp=", std::llround(Times::UnixTime()),
                                                 ", sentry_key=", parts[2].str(), ", sentry_secret=", parts[3].str())},
                        {"UserAgent", std::string(client)}};
    request->Body = engine::Gzip(text);
    request->BypassesCache = true;
    engine::Services::Current().Http->Send(request);
}
}

bool ErrorReporter::HandleLog(const engine::Log::Entry& entry) {
    const std::string stack = entry.Stack.IsEmpty() ? entry.Text : entry.Stack.Text();
    const bool isNew = _logSet.insert(stack).second;
    if (isNew)
        Send(Level::Error, entry.Text, GetTags(entry.Level), {{"stack", stack}});
    return isNew;
}

void ErrorReporter::CheckCrashReports() {
    engine::CrashReports* kept = engine::CrashReports::Current();
    if (!kept)
        return;
    for (const std::string& report : kept->Take())
        if (!report.empty() && _logSet.insert(report).second)
            Send(Level::Error, "Crash Report", GetTags(engine::LogLevel::Exception), {{"stack", report}});
}

void ErrorReporter::CaptureMessage(std::string_view message, Level level, Details tags, Details extra) {
    Send(level, message, std::move(tags), std::move(extra));
}

void ErrorReporter::CaptureException(const std::exception& error, Details tags, Details extra) {
    Send(Level::Error, error.what(), std::move(tags), std::move(extra));
}
