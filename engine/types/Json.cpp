/*
 * Reads and writes values through bare pointers, guided by a Type that tells the kind, the fields
 * and the functions for containers. JsonDocument turns a text into a tree; ReadJson walks tree and
 * Type together and hands records, maps and lists to helpers that call it again for their parts. A
 * value that doesn't fit throws JsonError, to which At adds the place on the way out. WriteJson
 * goes the other way through JsonWriting. Both directions share the snake-case keys, which are
 * built once and kept with the Type.
 */
#include "engine/types/Json.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cmath>
#include <limits>
#include <unordered_map>

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"
#include "engine/types/Type.h"

namespace engine {

using rapidjson::Value;

// The keys under which documents give the fields of a type.
struct FieldKeys {
    // Places holds views into Names, so Names must be full before the first view is made and must
    // not change later: a string that moved could leave its view dangling.
    explicit FieldKeys(std::span<const Field> fields) {
        for (const Field& field : fields)
            Names.push_back(field.Key.empty() ? ToSnakeCase(field.Name) : std::string(field.Key));
        for (std::size_t i = 0; i < Names.size(); ++i)
            Places.emplace(Names[i], i);
    }

    // Documents mostly give their members in one order, so the next field is the first guess.
    std::size_t Find(std::string_view key, std::size_t guess) const {
        // A guess past the end, such as the one that wraps around after field 0, falls through to
        // the map.
        if (guess < Names.size() && Names[guess] == key)
            return guess;
        const auto found = Places.find(key);
        return found == Places.end() ? Names.size() : found->second;
    }

    std::vector<std::string> Names;
    std::unordered_map<std::string_view, std::size_t> Places;
};

namespace {

// Several threads may read the same Type at once, so the cached keys are an atomic pointer. If two
// threads build them together, the exchange lets one win, and the other deletes its own and takes
// the winner's.
const FieldKeys& KeysOf(const Type& type) {
    std::atomic_ref<const FieldKeys*> keys(type.Keys);
    if (const FieldKeys* known = keys.load(std::memory_order_acquire))
        return *known;
    const FieldKeys* made = new FieldKeys(type.Fields);  // kept for the life of the program
    const FieldKeys* known = nullptr;
    if (keys.compare_exchange_strong(known, made, std::memory_order_acq_rel))
        return *made;
    delete made;
    return *known;
}

std::string_view TextOf(const Value& json) { return {json.GetString(), json.GetStringLength()}; }

// Compares without regard to underscores and to the case of ASCII letters: "max_count" equals
// "MaxCount".
bool EqualsLoosely(std::string_view a, std::string_view b) {
    std::size_t i = 0, j = 0;
    for (;;) {
        while (i < a.size() && a[i] == '_')
            ++i;
        while (j < b.size() && b[j] == '_')
            ++j;
        if (i == a.size() || j == b.size())
            return i == a.size() && j == b.size();
        const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
        if (lower(a[i++]) != lower(b[j++]))
            return false;
    }
}

template <class T>
T ParseNumber(std::string_view text, const char* expected) {
    while (!text.empty() && text.front() <= ' ')
        text.remove_prefix(1);
    while (!text.empty() && text.back() <= ' ')
        text.remove_suffix(1);
    if (text.starts_with('+'))
        text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12a" stops at the a, and an empty text gives an error code,
    // so both throw.
    if (error != std::errc() || end != text.data() + text.size())
        throw JsonError(expected);
    return number;
}

// Makes a whole number of the forms that documents give: fractions are rounded, true is 1, null is
// 0 and texts are parsed. The result is then held against the range of the target type.
std::int64_t ReadInteger(const Value& json, std::int64_t lowest, std::int64_t highest) {
    std::int64_t number;
    if (json.IsInt64()) {
        number = json.GetInt64();
    } else if (json.IsDouble()) {
        const double rounded = std::nearbyint(json.GetDouble());  // halves to the even neighbour
        // The upper bound is left out because 2^63 itself doesn't fit an int64, and the largest
        // int64 has no exact double. Written with `!`, the test refuses NaN as well.
        if (!(rounded >= -0x1p63 && rounded < 0x1p63))
            throw JsonError("a number is out of range");
        number = static_cast<std::int64_t>(rounded);
    } else if (json.IsBool()) {
        number = json.GetBool();
    } else if (json.IsString()) {
        number = ParseNumber<std::int64_t>(TextOf(json), "expected a whole number");
    } else if (json.IsNull()) {
        number = 0;
    } else {
        // Whole numbers up to the largest int64 were taken above, so one that is still a Uint64
        // here is too big, not of the wrong kind.
        throw JsonError(json.IsUint64() ? "a number is out of range" : "expected a whole number");
    }
    if (number < lowest || number > highest)
        throw JsonError("a number is out of range");
    return number;
}

template <class T>
void ReadInteger(const Value& json, void* value) {
    using Limits = std::numeric_limits<T>;
    // The largest uint64 doesn't fit the int64 used for the check, so eight-byte types stop at the
    // largest int64; ReadJson takes greater unsigned numbers before it comes here. Narrower types
    // keep their own limits: for uint8, 255 passes and 256 throws.
    constexpr std::int64_t highest =
        sizeof(T) == 8 ? std::numeric_limits<std::int64_t>::max() : static_cast<std::int64_t>(Limits::max());
    *static_cast<T*>(value) = static_cast<T>(ReadInteger(json, static_cast<std::int64_t>(Limits::min()), highest));
}

double ReadNumber(const Value& json) {
    if (json.IsNumber())
        return json.GetDouble();
    if (json.IsBool())
        return json.GetBool();
    if (json.IsString())
        return ParseNumber<double>(TextOf(json), "expected a number");
    if (json.IsNull())
        return 0;
    throw JsonError("expected a number");
}

bool ReadTruth(const Value& json) {
    if (json.IsBool())
        return json.GetBool();
    if (json.IsNumber())
        return json.GetDouble() != 0;
    if (json.IsNull())
        return false;
    if (json.IsString()) {
        std::string_view text = TextOf(json);
        while (!text.empty() && text.front() <= ' ')
            text.remove_prefix(1);
        while (!text.empty() && text.back() <= ' ')
            text.remove_suffix(1);
        if (EqualsLoosely(text, "true") || EqualsLoosely(text, "false"))
            return text.size() == 4;
    }
    throw JsonError("expected true or false");
}

// Numbers and truths become text, null empties the string, and lists and objects throw.
void ReadText(const Value& json, std::string& text) {
    if (json.IsString())
        text.assign(json.GetString(), json.GetStringLength());
    else if (json.IsNull())
        text.clear();
    else if (json.IsBool())
        text = Concat(json.GetBool());
    else if (json.IsInt64())
        text = Concat(json.GetInt64());
    else if (json.IsNumber())
        text = Concat(json.GetDouble());
    else
        throw JsonError("expected a text");
}

// Gives the value for a name or a number. A number need not belong to a known enumerator; it only
// has to fit an int32.
std::int64_t ReadEnumerator(const Type& type, const Value& json, const JsonOptions& options) {
    if (options.HasEnumNames && json.IsString()) {
        // Flags may be joined: "Color|Scale".
        std::int64_t value = 0;
        for (std::string_view rest = TextOf(json);;) {
            // Only a type with a Mask is split at the bar. When no bar is left, find gives npos
            // and the whole rest is the name.
            const std::string_view name = rest.substr(0, type.Mask ? rest.find('|') : rest.size());
            const auto found = std::find_if(type.Enumerators.begin(), type.Enumerators.end(),
                                            [&](const Enumerator& known) { return EqualsLoosely(known.Name, name); });
            if (found == type.Enumerators.end())
                throw JsonError(Concat('"', name, "\" is none of ", type.Name));
            value |= found->Value;
            // A name that fills the rest was the last one; otherwise it is cut off together with
            // its bar. If Color is 1 and Scale is 4, "Color|Scale" gives 5.
            if (name.size() == rest.size())
                return value;
            rest.remove_prefix(name.size() + 1);
        }
    }
    return ReadInteger(json, std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max());
}

// Runs `read` and adds the place to what it throws.
template <class Place, class Read>
void At(const Place& place, Read read) {
    // Nested calls build the path from the inside out: "expected a number" becomes "count:
    // expected a number", and one level up "3.count: expected a number".
    try {
        read();
    } catch (const JsonError& error) {
        const std::string_view message = error.what();
        // "axe.count: expected": steps are joined by points, the message follows a colon and a blank.
        const bool isStep = message.find(": ") < message.find(' ');
        throw JsonError(Concat(place, isStep ? "." : ": ", message));
    }
}

// Gives the index of the field for a key, or the number of fields if there is none. Snake-case
// keys use the cached table; the other styles try the fields in turn.
std::size_t FindField(const Type& type, std::string_view key, std::size_t guess, const JsonOptions& options) {
    if (options.Keys == JsonOptions::KeyStyle::SnakeCase)
        return KeysOf(type).Find(key, guess);
    const bool isLoose = options.Keys == JsonOptions::KeyStyle::AnyCase;
    std::size_t i = 0;
    for (; i < type.Fields.size(); ++i) {
        const Field& field = type.Fields[i];
        const std::string_view name = field.Key.empty() ? field.Name : field.Key;
        if (isLoose ? EqualsLoosely(name, key) : name == key)
            break;
    }
    return i;
}

// Fields without a member in the document keep the value they had, unless they are Required.
// Unknown keys and those of Transient fields are skipped, and reported if `options.Unknown` is
// set.
void ReadRecord(const Type& type, const Value& json, void* value, const JsonOptions& options) {
    if (!json.IsObject())
        throw JsonError(Concat("expected an object for ", type.Name));
    // From the back, since the last one of a repeated member counts.
    std::vector<bool> given(type.Fields.size());
    // The walk starts at the back, so the last field is the first guess. For a type without fields
    // this wraps to a huge number, which Find checks against its size.
    std::size_t guess = type.Fields.size() - 1;
    for (auto member = json.MemberEnd(); member != json.MemberBegin();) {
        --member;
        const std::string_view key = TextOf(member->name);
        const std::size_t place = FindField(type, key, guess, options);
        if (place == type.Fields.size() || type.Fields[place].Is(FieldOption::Transient)) {
            if (options.Unknown)
                options.Unknown->emplace_back(key);
            continue;
        }
        guess = place - 1;
        // An earlier duplicate is passed over unread: {"a": 1, "a": 2} leaves 2.
        if (given[place])
            continue;
        given[place] = true;
        const Field& field = type.Fields[place];
        // An Optional can hold null, so null will do for it even when it is Required. For other
        // kinds it is an error, unless `NullIsGiven` leaves it to ReadJson to say what null means.
        if (member->value.IsNull() && field.Is(FieldOption::Required) && field.Type->Kind != Kind::Optional &&
            !options.NullIsGiven)
            throw JsonError(Concat("Required property '", KeysOf(type).Names[place], "' is null."));
        At(key, [&] { ReadJson(*field.Type, member->value, field.In(value), options); });
    }
    for (std::size_t i = 0; i < type.Fields.size(); ++i)
        if (type.Fields[i].Is(FieldOption::Required) && !given[i])
            throw JsonError(Concat("Required property '", KeysOf(type).Names[i], "' not found in JSON."));
}

void ReadMap(const Type& type, const Value& json, void* value, const JsonOptions& options) {
    if (json.IsNull())
        return type.Map->Clear(value, 0);
    if (!json.IsObject())
        throw JsonError("expected an object");
    type.Map->Clear(value, json.MemberCount());
    for (const auto& member : json.GetObject())
        At(TextOf(member.name), [&] {
            // The key is a string in the tree, so integer keys come through ParseNumber. It is
            // read into the place that AddKey gives before AddValue is asked for the place of its
            // value.
            ReadJson(*type.Key, member.name, type.Map->AddKey(value), options);
            void* place = type.Map->AddValue(value);
            // Different members can read as the same key, as "1" and " 1" do for integers. Unlike
            // in a record, a repeated key is an error here.
            if (!place)
                throw JsonError("the key is there already");
            ReadJson(*type.Element, member.value, place, options);
        });
}

void ReadArray(const Type& type, const Value& json, void* value, const JsonOptions& options) {
    if (json.IsNull()) {
        type.Array->Reset(value, 0);
        return;
    }
    if (!json.IsArray())
        throw JsonError("expected a list");
    // Reset is told the count first, since the elements are read straight into the storage it
    // gives. They lie Size bytes apart: with a Size of 12, element 2 starts at byte 24.
    char* data = static_cast<char*>(type.Array->Reset(value, json.Size()));
    for (rapidjson::SizeType i = 0; i < json.Size(); ++i)
        At(i, [&] { ReadJson(*type.Element, json[i], data + i * type.Element->Size, options); });
}

// A fixed number of values in a list: vectors and pairs.
void ExpectList(const Value& json, std::size_t count) {
    // The count must fit exactly, so the loops in ReadJson can index the list without a check of
    // their own.
    if (!json.IsArray() || json.Size() != count)
        throw JsonError(Concat("expected a list of ", count));
}
}

// `value` must point to a living object of the described type, since it is cast by Kind alone.
// After a throw, the parts read earlier keep their new values. Kinds that break out of the switch
// can't be read and end in the throw below it.
void ReadJson(const Type& type, const Value& json, void* value, const JsonOptions& options) {
    switch (type.Kind) {
        case Kind::Bool: *static_cast<bool*>(value) = ReadTruth(json); return;
        case Kind::Int8: return ReadInteger<std::int8_t>(json, value);
        case Kind::UInt8: return ReadInteger<std::uint8_t>(json, value);
        case Kind::Int16: return ReadInteger<std::int16_t>(json, value);
        case Kind::UInt16: return ReadInteger<std::uint16_t>(json, value);
        case Kind::Int32: return ReadInteger<std::int32_t>(json, value);
        case Kind::UInt32: return ReadInteger<std::uint32_t>(json, value);
        case Kind::Int64: return ReadInteger<std::int64_t>(json, value);
        case Kind::UInt64:
            // Taken directly, because numbers above the largest int64 wouldn't pass ReadInteger;
            // negative ones, fractions and texts go there.
            if (json.IsUint64())
                *static_cast<std::uint64_t*>(value) = json.GetUint64();
            else
                ReadInteger<std::uint64_t>(json, value);
            return;
        case Kind::Float: *static_cast<float*>(value) = static_cast<float>(ReadNumber(json)); return;
        case Kind::Double: *static_cast<double*>(value) = ReadNumber(json); return;
        case Kind::Enum: return WriteEnum(type, value, ReadEnumerator(type, json, options));
        case Kind::String: return ReadText(json, *static_cast<std::string*>(value));
        case Kind::Record:
            if (type.Custom && type.Custom->ReadJson)
                return type.Custom->ReadJson(json, value, options);
            return ReadRecord(type, json, value, options);
        case Kind::Map: return ReadMap(type, json, value, options);
        case Kind::Array: return ReadArray(type, json, value, options);
        case Kind::Tuple:
            ExpectList(json, type.Count);
            for (rapidjson::SizeType i = 0; i < type.Count; ++i)
                At(i, [&] {
                    ReadJson(*type.Element, json[i], static_cast<char*>(value) + i * type.Element->Size, options);
                });
            return;
        case Kind::Pair:
            ExpectList(json, 2);
            for (rapidjson::SizeType i = 0; i < 2; ++i)
                At(i, [&] { ReadJson(*type.Fields[i].Type, json[i], type.Fields[i].In(value), options); });
            return;
        case Kind::Optional:
            // Caught before the element is read, where null would turn into a 0 or an empty text
            // instead of an empty Optional.
            if (json.IsNull())
                return type.Optional->Clear(value);
            return ReadJson(*type.Element, json, type.Optional->Fill(value), options);
        case Kind::Reference:
            // Only the resolver knows how to turn the document's value into a reference; without
            // one, the type can't be read.
            if (options.References)
                return options.References->Resolve(type, json, value);
            break;
        case Kind::Custom:
            if (type.Custom->ReadJson)
                return type.Custom->ReadJson(json, value, options);
            break;
        case Kind::Union: break;
    }
    throw JsonError(Concat(type.Name, " has no form in documents"));
}

namespace {

// The mirror of ReadJson: Write calls itself for the parts of a value. PrettyWriter hides Writer's
// methods without virtual calls, so this is a template over the two. It keeps references to both
// arguments and must not outlive them.
template <class Writer>
class JsonWriting {
public:
    JsonWriting(Writer& writer, const JsonOptions& options) : _writer(writer), _options(options) {}

    void Write(const Type& type, const void* value) {
        switch (type.Kind) {
            case Kind::Bool: _writer.Bool(*static_cast<const bool*>(value)); return;
            case Kind::Int8: _writer.Int(*static_cast<const std::int8_t*>(value)); return;
            case Kind::UInt8: _writer.Uint(*static_cast<const std::uint8_t*>(value)); return;
            case Kind::Int16: _writer.Int(*static_cast<const std::int16_t*>(value)); return;
            case Kind::UInt16: _writer.Uint(*static_cast<const std::uint16_t*>(value)); return;
            case Kind::Int32: _writer.Int(*static_cast<const std::int32_t*>(value)); return;
            case Kind::UInt32: _writer.Uint(*static_cast<const std::uint32_t*>(value)); return;
            case Kind::Int64: _writer.Int64(*static_cast<const std::int64_t*>(value)); return;
            case Kind::UInt64: _writer.Uint64(*static_cast<const std::uint64_t*>(value)); return;
            case Kind::Float: return Number(*static_cast<const float*>(value));
            case Kind::Double: return Number(*static_cast<const double*>(value));
            case Kind::Enum: return Enumerator(type, value);
            case Kind::String: return Text(*static_cast<const std::string*>(value));
            case Kind::Record: return Record(type, value);
            case Kind::Map: return Map(type, value);
            case Kind::Array: return List(*type.Element, type.Array->Data(value), type.Array->Size(value));
            case Kind::Tuple: return List(*type.Element, value, type.Count);
            case Kind::Pair:
                _writer.StartArray();
                for (const Field& field : type.Fields)
                    Write(*field.Type, field.In(value));
                _writer.EndArray();
                return;
            case Kind::Optional:
                if (const void* held = type.Optional->Get(value))
                    return Write(*type.Element, held);
                // ReadJson turns this null back into an empty Optional.
                _writer.Null();
                return;
            case Kind::Custom:
                // What reads as a text is written as one.
                if (type.Custom->Print && type.Custom->ReadJson) {
                    std::string printed;
                    type.Custom->Print(printed, value);
                    return Text(printed);
                }
                break;
            case Kind::Union:
            case Kind::Reference: break;
        }
        throw JsonError(Concat(type.Name, " has no form in documents"));
    }

private:
    void Text(std::string_view text) { _writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size())); }

    // By the shortest digits of its own type: 0.1f is written as 0.1.
    template <class T>
    void Number(T number) {
        // JSON has no sign for infinity or NaN, and RawValue puts out what it is given unchecked.
        if (!std::isfinite(number))
            throw JsonError("a number is not finite");
        // The number isn't widened first: as a double, 0.1f would give 0.10000000149011612.
        const std::string digits = Concat(number);
        _writer.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
    }

    void Enumerator(const Type& type, const void* value) {
        const std::int64_t enumerator = ReadEnum(type, value);
        const std::string_view name = _options.HasEnumNames ? NameOf(type, enumerator) : std::string_view();
        // A value without a name is written as a number, which ReadEnumerator takes as well.
        if (name.empty())
            _writer.Int64(enumerator);
        else
            Text(name);
    }

    void Record(const Type& type, const void* value) {
        const bool isSnake = _options.Keys == JsonOptions::KeyStyle::SnakeCase;
        _writer.StartObject();
        for (std::size_t i = 0; i < type.Fields.size(); ++i) {
            const Field& field = type.Fields[i];
            // KeysOf keeps its names in the order of the fields, so one index serves both.
            Text(isSnake ? KeysOf(type).Names[i] : field.Key.empty() ? field.Name : field.Key);
            Write(*field.Type, field.In(value));
        }
        _writer.EndObject();
    }

    void Map(const Type& type, const void* value) {
        _writer.StartObject();
        for (std::size_t i = 0; i < type.Map->Size(value); ++i) {
            const auto [key, held] = type.Map->At(value, i);
            Key(*type.Key, key);
            Write(*type.Element, held);
        }
        _writer.EndObject();
    }

    // JSON keys must be strings, so an Int32 of 7 becomes "7", which ParseNumber reads back.
    // RapidJSON's writer knows a key by its position in the object, so Text serves for keys too.
    void Key(const Type& type, const void* key) {
        switch (type.Kind) {
            case Kind::String: return Text(*static_cast<const std::string*>(key));
            case Kind::Int32: return Text(Concat(*static_cast<const std::int32_t*>(key)));
            case Kind::Int64: return Text(Concat(*static_cast<const std::int64_t*>(key)));
            case Kind::Enum: return Text(Concat(ReadEnum(type, key)));
            default: throw JsonError(Concat(type.Name, " can't be a key in a document"));
        }
    }

    void List(const Type& element, const void* first, std::size_t count) {
        _writer.StartArray();
        for (std::size_t i = 0; i < count; ++i)
            Write(element, static_cast<const char*>(first) + i * element.Size);
        _writer.EndArray();
    }

    Writer& _writer;
    const JsonOptions& _options;
};
}

// The text grows in a local buffer, so a throw from Write hands nothing half-written to the
// caller.
std::string WriteJson(const Type& type, const void* value, const JsonOptions& options, bool isIndented) {
    rapidjson::StringBuffer buffer;
    if (isIndented) {
        rapidjson::PrettyWriter writer(buffer);
        JsonWriting(writer, options).Write(type, value);
    } else {
        rapidjson::Writer writer(buffer);
        JsonWriting(writer, options).Write(type, value);
    }
    return {buffer.GetString(), buffer.GetSize()};
}

// Puts an underscore before a capital unless it comes first or follows another capital or an
// underscore, so runs stay together: "MaxCount" becomes "max_count", "ItemID" becomes "item_id"
// and "HTTPServer" becomes "httpserver".
std::string ToSnakeCase(std::string_view name) {
    const auto isUpper = [](char c) { return c >= 'A' && c <= 'Z'; };
    std::string snake;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (isUpper(name[i]) && i > 0 && name[i - 1] != '_' && !isUpper(name[i - 1]))
            snake += '_';
        snake += isUpper(name[i]) ? static_cast<char>(name[i] + 32) : name[i];
    }
    return snake;
}

namespace {
// Keeps deeply nested texts from exhausting the stack.
struct ShallowTree : rapidjson::Document {
    using Document = rapidjson::Document;
    static constexpr int MaxDepth = 1000;

    // Returning false stops the reader with an error, so a list or object at level 1001 is
    // refused. These methods hide those of Document without being virtual; they are called because
    // the reader is given a ShallowTree.
    bool StartObject() { return ++Depth <= MaxDepth && Document::StartObject(); }
    bool EndObject(rapidjson::SizeType count) { return --Depth, Document::EndObject(count); }
    bool StartArray() { return ++Depth <= MaxDepth && Document::StartArray(); }
    bool EndArray(rapidjson::SizeType count) { return --Depth, Document::EndArray(count); }

    int Depth = 0;
};
}

JsonDocument::JsonDocument(std::string_view text) {
    // A byte order mark is not part of the JSON, and the places in errors count from behind it.
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);
    if (!IsUtf8(text))
        throw JsonError("the text is not UTF-8");

    // Not parsed in place: that is slower, though it copies less.
    ShallowTree tree;
    rapidjson::Reader reader;
    // Uses `tree` and not the parameter: that is a plain Document, through which the depth would
    // go uncounted. A MemoryStream knows its length, so the text needs no zero at its end.
    const auto parse = [&](rapidjson::Document&) {
        rapidjson::MemoryStream bytes(text.data(), text.size());
        rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
        return !reader.Parse<rapidjson::kParseFullPrecisionFlag>(stream, tree).IsError();
    };
    tree.Populate(parse);
    if (reader.HasParseError()) {
        const std::string_view before = text.substr(0, reader.GetErrorOffset());
        const auto line = 1 + std::count(before.begin(), before.end(), '\n');
        // Counted in bytes, from 1. On the first line rfind gives npos, and npos + 1 wraps to 0.
        // With "{\n  " before the error, 4 bytes and a newline at 1 give 4 - 2 + 1, column 3.
        const std::size_t column = before.size() - (before.rfind('\n') + 1) + 1;
        throw JsonError(Concat("line ", line, ", column ", column, ": ",
                               std::string_view(rapidjson::GetParseError_En(reader.GetParseErrorCode()))));
    }
    _tree = std::make_unique<rapidjson::Document>(std::move(tree));
}

JsonDocument::JsonDocument(const Value& part) : _tree(std::make_unique<rapidjson::Document>()) {
    // Copied with the new document's own allocator, since the nodes of the original go when its
    // allocator does.
    _tree->CopyFrom(part, _tree->GetAllocator());
}

JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() = default;

// The tree stays in its place on the heap when a JsonDocument is moved, so references into it
// remain valid. The one moved from has no tree and must not be asked for its root.
const Value& JsonDocument::Root() const { return *_tree; }
}
