#pragma once

#include <string>

// A text that the server sends as it is or as a message id with arguments. Reading translates it, so that holders
// see no more than the finished text. A missing one is written as an empty text.
struct ServerText : std::string {
    using std::string::string;
    ServerText(std::string text) : std::string(std::move(text)) {}

    // One that whoever reads it translates.
    static ServerText MessageId(std::string id) {
        ServerText text(std::move(id));
        text.IsMessageId = true;
        return text;
    }

    bool IsMessageId = false;
};

// The same where a missing text is written as nil.
struct OptionalServerText : ServerText {
    using ServerText::ServerText;
    OptionalServerText(ServerText text) : ServerText(std::move(text)) {}
};
