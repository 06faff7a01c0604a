/*
 * Reads the text fields of documents: a string is taken as it stands, an object is translated
 * while the document is being read. GettextForm passes an object to ReadText, which gets its
 * arguments from ReadArgument; that calls ReadText again for an argument that is an object, so
 * inner texts are finished before the outer one takes them in. Whatever does not fit ends in a
 * JsonError.
 */
#include "core/GettextType.h"

#include <rapidjson/document.h>

#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "text/T.h"

using L10N::NamedArguments;
using L10N::T;
using L10N::TextArgument;
using rapidjson::Value;

namespace {

// Bounds the mutual recursion of ReadText and ReadArgument. The outermost text has depth 0 and its
// arguments 1; depth 64 still passes, 65 throws.
constexpr int DeepestText = 64;

std::string ReadText(const Value& json, int depth);

// An argument may be a text object itself, or a list.
TextArgument ReadArgument(const Value& json, int depth) {
    if (depth > DeepestText)
        throw engine::JsonError("a text is nested too deeply");
    if (json.IsObject())
        return ReadText(json, depth);
    if (json.IsArray()) {
        TextArgument::List list;
        for (const Value& element : json.GetArray())
            list.push_back(ReadArgument(element, depth + 1));
        return list;
    }
    if (json.IsString())
        return std::string(json.GetString(), json.GetStringLength());
    if (json.IsBool())
        return json.GetBool();
    // Asked before IsNumber, which is also true for whole numbers and would turn them into
    // doubles. Those beyond 64 signed bits do go on to the double.
    if (json.IsInt64())
        return json.GetInt64();
    if (json.IsNumber())
        return json.GetDouble();
    return {};
}

// {"message id": {"name": argument, ...}}
std::string ReadText(const Value& json, int depth) {
    // Refuses the empty object too, so that MemberBegin below has a member to point to.
    if (json.MemberCount() != 1)
        throw engine::JsonError("a text object has one member, its message id");
    const auto& [id, arguments] = *json.MemberBegin();
    const std::string_view msgid(id.GetString(), id.GetStringLength());
    if (arguments.IsArray())
        throw engine::JsonError("the arguments of a text have names");
    // Null, a number or a string in this place counts as no arguments.
    if (!arguments.IsObject())
        return std::string(T::ParseMsgIdAndGetString(msgid));
    NamedArguments named;
    // rapidjson keeps repeated member names, so a duplicate shows up only here, when Add refuses
    // it.
    for (const auto& [name, value] : arguments.GetObject())
        if (!named.Add({name.GetString(), name.GetStringLength()}, ReadArgument(value, depth + 1)))
            throw engine::JsonError("an argument is given twice");
    return T::ParseMsgIdAndGetString(msgid, named);
}

// Names only the kinds that GettextForm refuses: strings and objects do not get here.
const char* KindOf(const Value& json) {
    return json.IsNull()     ? "Null"
           : json.IsBool()   ? "Boolean"
           : json.IsArray()  ? "StartArray"
           : json.IsDouble() ? "Float"
                             : "Integer";
}
}

constinit const engine::CustomForm GettextForm{
    .Print = [](std::string& text, const void* value) { text += *static_cast<const Gettext*>(value); },
    .ReadJson =
        [](const Value& json, void* value, const engine::JsonOptions&) {
            Gettext& text = *static_cast<Gettext*>(value);
            if (json.IsString())
                text.assign(json.GetString(), json.GetStringLength());
            else if (json.IsObject())
                text = ReadText(json, 0);
            else
                throw engine::JsonError(
                    engine::Concat("Gettext type expects Map or String but got ", std::string_view(KindOf(json))));
        },
    .Copy = [](void* to, const void* from) { *static_cast<Gettext*>(to) = *static_cast<const Gettext*>(from); }};
