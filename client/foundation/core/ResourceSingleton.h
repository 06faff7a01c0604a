#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/Assets.h"

struct ResourceSingletonHelper {
    static void LogWrongPath(const engine::Type& type, std::string_view path);
};

// Base of settings that come with the client: one record, read on first use from the resource that its class names.
//
//   class PrologueCostumeTable : public ResourceSingleton<PrologueCostumeTable> {
//   public:
//       static constexpr std::string_view ResourcePath = "portrait_map";
template <class T>
class ResourceSingleton {
public:
    // One that cannot be loaded is empty; the log says so once.
    static const T& Instance() {
        static const std::shared_ptr<const T> instance = [] {
            auto loaded = engine::Assets::Load<T>(T::ResourcePath);
            if (!loaded)
                ResourceSingletonHelper::LogWrongPath(T::Reflection, T::ResourcePath);
            return loaded ? loaded : std::make_shared<T>();
        }();
        return *instance;
    }
};
