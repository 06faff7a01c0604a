/*
 * Reads the JSON that says what a commodity holds into typed lists. The constructor chooses a
 * parser by key, the parser walks its array, and a TryParse function checks the form of each entry
 * before reading it. An entry that does not fit yields nothing and is skipped, while its
 * neighbours are kept.
 */
#include "market/shop/CommodityContents.h"

#include <rapidjson/document.h>

using rapidjson::Value;

namespace Logic::Shop {
namespace {

std::string TextOf(const Value& value) {
    return value.IsString() ? std::string(value.GetString(), value.GetStringLength()) : std::string();
}

// Anything but a whole number that fits an int becomes 0, as does text such as "5".
int IntegerOf(const Value& value) {
    return value.IsInt() ? value.GetInt() : 0;
}

std::optional<ItemContent> TryParseToItem(const Value& json) {
    // All three keys must be there, since rapidjson does not allow reading a missing member with
    // []. A value of the wrong type does not reject the entry but becomes empty or 0.
    for (const char* key : {"prototype_id", "level", "count"})
        if (!json.HasMember(key))
            return std::nullopt;
    return ItemContent{TextOf(json["prototype_id"]), IntegerOf(json["level"]), IntegerOf(json["count"])};
}

std::optional<RandomBoxContent> TryParseToRamdomItem(const Value& json) {
    // Size() needs an array, which ParseItem makes sure of before it calls.
    if (json.Size() != 3 || !json[0].IsString() || !json[1].IsInt() || !json[2].IsDouble())
        return std::nullopt;
    return RandomBoxContent{TextOf(json[0]), json[1].GetInt(), static_cast<float>(json[2].GetDouble())};
}

std::optional<::Money> TryParseToMoney(const Value& json) {
    // The amount comes first and may need 64 bits, then the currency as a number: [500, 1] is 500
    // of currency 1.
    if (!json.IsArray() || json.Size() != 2 || !json[0].IsInt64() || !json[1].IsInt())
        return std::nullopt;
    return ::Money(json[0].GetInt64(), static_cast<Shared::Economy::Currency>(json[1].GetInt()));
}

std::optional<StatusEffectContent> TryParseToStatusEffect(const Value& json) {
    if (!json.IsArray() || json.Size() != 2 || !json[0].IsString() || !json[1].IsInt())
        return std::nullopt;
    return StatusEffectContent{TextOf(json[0]), json[1].GetInt()};
}

template <class T>
void Append(std::vector<T>& list, std::optional<T> entry) {
    if (entry)
        list.push_back(*std::move(entry));
}
}

CommodityContents::CommodityContents(const Value& container) {
    // A bare array is read as if it stood under "items".
    if (container.IsArray())
        ParseItem(container);
    if (!container.IsObject())
        return;
    for (const auto& [key, value] : container.GetObject()) {
        // The parsers call GetArray without a check of their own, so other values must stop here.
        if (!value.IsArray())
            continue;
        const std::string name = TextOf(key);
        if (name == "items")
            ParseItem(value);
        else if (name == "money")
            ParseMoney(value);
        else if (name == "status_effects")
            ParseStatusEffect(value);
        else if (name == "motions")
            for (const Value& motion : value.GetArray())
                Motions.push_back(TextOf(motion));
    }
}

void CommodityContents::ParseItem(const Value& list) {
    // The form of an entry decides where it goes: [id, level, weight] is a chance in a random box,
    // an object is a certain item. One list may mix both.
    for (const Value& entry : list.GetArray())
        if (entry.IsArray())
            Append(RandomBoxList, TryParseToRamdomItem(entry));
        else if (entry.IsObject())
            Append(Items, TryParseToItem(entry));
}

void CommodityContents::ParseMoney(const Value& list) {
    for (const Value& entry : list.GetArray())
        Append(Money, TryParseToMoney(entry));
}

void CommodityContents::ParseStatusEffect(const Value& list) {
    for (const Value& entry : list.GetArray())
        Append(StatusEffects, TryParseToStatusEffect(entry));
}
}
