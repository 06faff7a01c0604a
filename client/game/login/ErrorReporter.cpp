#include "login/ErrorReporter.h"

#include <cmath>
#include <regex>

#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "core/Times.h"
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
engine::OrderedMap<std::string, std::string> GetTags(const engine::Log::Entry& entry) {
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
            {"type", entry.Level == engine::LogLevel::Exception ? "Exception" : "Error"},
            {"playTime", Concat(engine::RealTime())},
            {"time", L10N::Culture::Invariant.Format(Times::UnixTimeToClientTime(Times::UnixTime()),
                                                     "yyyy-MM-dd HH:mm:ss:fff")}};
}
}

bool ErrorReporter::HandleLog(const engine::Log::Entry& entry) {
    const std::string stack = entry.Stack.IsEmpty() ? entry.Text : entry.Stack.Text();
    if (!_logSet.insert(stack).second)
        return false;
    static const bool isAddressRead = [] {
        if (const auto address = engine::Assets::Load<std::string>("error_service"); address && ServiceAddress.empty())
            ServiceAddress = address->substr(0, address->find_first_of(" \r\n"));
        return true;
    }();
    if (isAddressRead && !ServiceAddress.empty())
        Send(entry, stack);
    return true;
}

// What does not arrive is dropped: an error must not make others.
void ErrorReporter::Send(const engine::Log::Entry& entry, const std::string& stack) {
    static const std::regex form("(https?)://([0-9a-f]+):([0-9a-f]+)@([^/]+)/([0-9]+)");
    std::smatch parts;
    if (!std::regex_match(ServiceAddress, parts, form))
        return;
    constexpr std::string_view client = "islands/1.0";
    const Event event{.EventId = engine::Hash128{engine::Random::Next(), engine::Random::Next()}.Text(),
                      .Message = entry.Text,
                      .Tags = GetTags(entry),
                      .Extra = {{"stack", stack}}};
    const auto request = std::make_shared<engine::HttpRequest>(
        Concat(parts[1].str(), "://", parts[4].str(), "/api/", parts[5].str(), "/store/"), engine::HttpMethod::Post);
    request->Headers = {{"Accept", "application/json"},
                        {"Content-Type", "application/octet-stream"},
                        {"Content-Encoding", "gzip"},
                        {"X-Sentry-Auth", Concat("Sentry sentry_version=7, sentry_client=", client,
                                                 ", sentry_timestamp=", std::llround(Times::UnixTime()),
                                                 ", sentry_key=", parts[2].str(), ", sentry_secret=", parts[3].str())},
                        {"UserAgent", std::string(client)}};
    request->Body = engine::Gzip(Utils::Json::Write(event));
    request->BypassesCache = true;
    engine::Services::Current().Http->Send(request);
}
