#pragma once

// The type-table entry of assets that components share, for source files. Documents name them: "atlas:ui". The class
// says `static constexpr std::string_view AssetKind` and `static std::shared_ptr<T> Find(std::string_view name)`, and
// has a `Name`.

#include <memory>

#include "engine/types/Reflect.h"

namespace engine {

// The part behind "atlas:"; throws JsonError for anything else.
std::string ReadAssetName(const rapidjson::Value& json, std::string_view kind);

template <class T>
requires requires { T::AssetKind; }
struct TypeMaker<std::shared_ptr<T>> {
    using Asset = std::shared_ptr<T>;
    static constexpr CustomForm Form{
        .Print =
            [](std::string& text, const void* value) {
                if (const auto& asset = *static_cast<const Asset*>(value))
                    text.append(T::AssetKind).append(":").append(asset->Name);
            },
        .ReadJson =
            [](const rapidjson::Value& json, void* value, const JsonOptions&) {
                const std::string name = ReadAssetName(json, T::AssetKind);
                *static_cast<Asset*>(value) = name.empty() ? nullptr : T::Find(name);
            },
        .Copy = [](void* to, const void* from) { *static_cast<Asset*>(to) = *static_cast<const Asset*>(from); }};
    static constexpr Type Make() { return MakeCustom<Asset>(T::AssetKind, Form); }
};
}
