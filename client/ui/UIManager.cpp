/*
 * Writes system messages to the log and leaves out empty ones.
 */
#include "ui/UIManager.h"

#include "engine/log/Log.h"

void UIManager::SystemMsg(std::string_view comment, float) {
    if (!comment.empty())
        engine::Log::Info(comment);
}
