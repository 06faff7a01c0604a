// How texts of the servers are read.

#include <limits>

#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using engine::PackError;
using engine::PackItem;
using engine::PackReader;
using L10N::T;
using L10N::TextArgument;

namespace {
// A text that is translated again and again either settles at once or runs in a circle.
constexpr int MostTranslations = 64;

std::string TranslateAgain(std::string text, std::int64_t passes) {
    // Without extra passes the text returns untouched. Otherwise it stops early once a pass
    // changes nothing.
    for (std::int64_t pass = 0; pass < passes; ++pass) {
        std::string translated(T::ParseMsgIdAndGetString(text));
        if (translated == text)
            break;
        // Only a text that still changes on pass 65 gets here; the number of passes comes from the
        // message and may be far larger.
        if (pass == MostTranslations)
            throw PackError("a text is translated without end");
        text = std::move(translated);
    }
    return text;
}

std::string ReadArguments(PackReader& reader, std::string_view msgid, std::size_t count) {
    L10N::NamedArguments arguments;
    std::int64_t extraPasses = 0;
    for (; count > 0; --count) {
        // A nil in place of a name marks the number of extra passes, not an argument. It may stand
        // anywhere among the entries, as it is used only after all are read.
        if (reader.TakeNil()) {
            extraPasses = reader.Integer(0, std::numeric_limits<std::int32_t>::max());
        } else {
            const std::string_view name = reader.Text();
            arguments[name] = LocalizeSystem::UnpackGettextArgumentFromMsgPack(reader);
        }
    }
    // The arguments go into the first translation only; the extra passes work on the finished
    // text.
    return TranslateAgain(T::ParseMsgIdAndGetString(msgid, arguments), extraPasses);
}
}

std::string LocalizeSystem::UnpackGettextFromMsgPack(PackReader& reader) {
    if (reader.Next() == PackItem::Text)
        return std::string(reader.Text());
    if (reader.Next() != PackItem::Map)
        throw PackError(engine::Concat("Gettext type expects Map or String but got ", ToString(reader.Next())));

    const PackReader::Level level(reader);
    const std::size_t entries = reader.Map();
    const std::string_view msgid = reader.Text();
    // The first entry has the message id as its key and the arguments as its value.
    std::size_t entriesRead = 1;
    std::string text;
    if (reader.TakeNil()) {
        text = T::ParseMsgIdAndGetString(msgid);
    } else {
        // The arguments are a map of their own, or their number alone and then entries of this map.
        std::size_t left;
        if (reader.Next() == PackItem::Map)
            left = reader.Map();
        else
            entriesRead += left = static_cast<std::size_t>(reader.Integer(0, std::numeric_limits<std::int32_t>::max()));
        text = ReadArguments(reader, msgid, left);
    }
    if (entries > entriesRead)
        reader.Skip(2 * (entries - entriesRead));
    return text;
}

TextArgument LocalizeSystem::UnpackGettextArgumentFromMsgPack(PackReader& reader) {
    switch (reader.Next()) {
        case PackItem::Map:
            // A nested message is translated here, before the outer one is put together.
            return {UnpackGettextFromMsgPack(reader)};
        case PackItem::Array: {
            const PackReader::Level level(reader);
            std::vector<TextArgument> list;
            // Elements may be messages or lists themselves and keep their order.
            for (std::size_t left = reader.Array(); left > 0; --left)
                list.push_back(UnpackGettextArgumentFromMsgPack(reader));
            return {std::move(list)};
        }
        case PackItem::Text:
            // A plain text is an argument as it stands and is not translated.
            return {std::string(reader.Text())};
        case PackItem::Bool:
            return {reader.Bool()};
        case PackItem::Integer:
            return {reader.Integer(std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max())};
        case PackItem::Float:
            return {reader.Number()};
        default:
            // Anything else, nil included, is still consumed, or the next name would be read from
            // the wrong place; the argument stays empty.
            reader.Skip();
            return {};
    }
}
