#pragma once

#include <functional>
#include <string>

#include "core/GameSystem.h"
#include "engine/types/Reflected.h"

// Problem reports.
class SendReportSystem : public GameSystem<SendReportSystem> {
public:
    enum class ReportType { Players, Scribbles, Nameables, Clans, ServerStatus };
    REFLECTED_MEMBER_ENUM(ReportType)
    enum class Response { Done, BadRequest, Conflict, Error };

    // The reason is one that the player has chosen, in his language.
    void SendReport(ReportType type, const std::string& entityId, const std::string& reason, const std::string& content,
                    std::function<void(Response)> callback);
    static std::string_view ToText(Response response);  // for the player

    // How the servers are doing. It goes to the operators' chat, where the deployment has given one.
    void SendServerStatus(const std::string& text, std::function<void(bool isSuccess)> callback);
};
