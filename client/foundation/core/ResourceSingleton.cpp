/*
 * Writes the error line for a settings record that did not load; the template calls it, so its
 * header needs no log includes.
 */
#include "core/ResourceSingleton.h"

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

void ResourceSingletonHelper::LogWrongPath(const engine::Type& type, std::string_view path) {
    engine::Log::Error(engine::Concat(type.Name, ": Wrong Resource Path - ", path));
}
