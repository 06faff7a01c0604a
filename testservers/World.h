#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/types/Reflect.h"

// The world that players find on the test servers: text documents in testservers/world, as the gateway serves them.
namespace TestServers::World {

// The file behind an address such as "/assets/tags" or "/entity_types?category=animal"; empty when there is none.
std::filesystem::path FileOf(std::string_view address);

// Writes the moment itself where a document says "in 12 days", so that no festival is ever over, or years away. Answers
// whether there was any.
bool FillDates(std::string& document);

// A document, read as the client reads it. Throws what is wrong with it.
void Read(std::string_view address, const engine::Type& type, void* value);
template <class T>
T Read(std::string_view address) {
    T value{};
    Read(address, engine::TypeOf<T>(), &value);
    return value;
}

// For what is sent as a finished text in place of an id, with `what` in place of its "{0}". What has no translation
// stays as it is.
std::string Translate(std::string_view text, const std::string& locale, std::string_view what = {});
}
