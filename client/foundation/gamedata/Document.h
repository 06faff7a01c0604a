#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace engine {
class Type;
}

namespace Yaml::Util {

// What happens to a document that is the same as at the last load.
enum class WhenUnchanged { Stays, IsGivenAgain };

// One document of the gateway, and what becomes of it.
struct Document {
    std::string_view Path;
    const engine::Type* Type;
    std::function<std::shared_ptr<void>()> Make;
    std::function<void(std::shared_ptr<void>)> Install;
    Util::WhenUnchanged WhenUnchanged;

    // Where the installed one came from.
    std::string Url = {};
    std::size_t Content = 0;
};

template <class T>
Document Of(std::string_view path, std::function<void(std::shared_ptr<T>)> install, WhenUnchanged whenUnchanged) {
    return {path, &T::Reflection, [] { return std::make_shared<T>(); },
            [install = std::move(install)](std::shared_ptr<void> record) {
                install(std::static_pointer_cast<T>(std::move(record)));
            },
            whenUnchanged};
}

// A table that keeps itself.
template <class T>
Document Table(std::string_view path) {
    return Of<T>(
        path, [](std::shared_ptr<T> table) { T::Initialize(std::move(table)); }, WhenUnchanged::Stays);
}

// A document that `receive` takes in.
template <class T>
Document For(void (*receive)(std::shared_ptr<const T>), std::string_view path,
             WhenUnchanged whenUnchanged = WhenUnchanged::IsGivenAgain) {
    return Of<T>(path, receive, whenUnchanged);
}

// The same for an operation of a game system.
template <class System, class T>
Document For(void (System::*receive)(std::shared_ptr<const T>), std::string_view path) {
    return Of<T>(
        path, [receive](std::shared_ptr<T> record) { (System::Instance().*receive)(std::move(record)); },
        WhenUnchanged::IsGivenAgain);
}
}
