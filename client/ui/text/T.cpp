/*
 * Resolves message ids to texts and fills their placeholders with arguments.
 * ParseMsgIdAndGetString splits off a context, if there is one, and goes on to _ or
 * GetParticularString. The overload with arguments then passes the result to Format, which writes
 * each value through Append.
 */
#include "ui/text/T.h"

#include <stdexcept>

#include "engine/text/Concat.h"
#include "ui/text/Culture.h"

namespace L10N {

namespace {
constexpr char ContextSeparator = '\x04';

// Writes a list with commas between its elements and calls itself for nested lists, so a list of 1
// and a list of 2 and 3 reads 1, 2, 3. An argument without a value adds nothing.
void Append(std::string& text, const TextArgument& argument) {
    std::visit(
        [&text]<class Value>(const Value& value) {
            if constexpr (std::is_same_v<Value, std::vector<TextArgument>>) {
                for (const TextArgument& element : value) {
                    if (&element != value.data())
                        text += ", ";
                    Append(text, element);
                }
            } else if constexpr (!std::is_same_v<Value, std::monostate>) {
                engine::AppendTo(text, value);
            }
        },
        argument.Value);
}
}

std::string T::_(std::string_view text) {
    return std::string(text);
}

std::string T::GetParticularString(std::string_view, std::string_view text) {
    return std::string(text);
}

std::string T::ParseMsgIdAndGetString(std::string_view msgid) {
    const std::size_t separator = msgid.find(ContextSeparator);
    if (separator == std::string_view::npos)
        return _(msgid);
    return GetParticularString(msgid.substr(0, separator), msgid.substr(separator + 1));
}

std::string T::ParseMsgIdAndGetString(std::string_view msgid, const NamedArguments& arguments) {
    // The text is looked up before it is filled, since the id with its placeholders is the key.
    return Format(ParseMsgIdAndGetString(msgid), arguments);
}

const L10N::Culture& T::Culture() {
    return L10N::Culture::Invariant;
}

std::string T::Format(std::string_view text, const NamedArguments& arguments) {
    std::string result;
    while (!text.empty()) {
        const std::size_t open = text.find('{');
        result += text.substr(0, open);
        const std::size_t close = open == std::string_view::npos ? open : text.find('}', open);
        if (close == std::string_view::npos)
            break;
        const std::string_view placeholder = text.substr(open + 1, close - open - 1);
        // The name ends at a colon, so {count:n0} looks for count. A placeholder whose name is not
        // among the arguments leaves nothing behind.
        if (const TextArgument* argument = arguments.Find(placeholder.substr(0, placeholder.find(':'))))
            Append(result, *argument);
        // Scanning goes on behind the placeholder, so braces inside an argument stay plain text.
        text.remove_prefix(close + 1);
        if (result.size() > LongestText)
            throw std::length_error("a formatted text is too long");
    }
    return result;
}
}
