/*
 * Teaches the reflection to print, read and copy formulas, so that a record can list one among its
 * fields like a number or a name.
 */
#include "gamedata/RecordTypes.h"

#include "engine/types/Json.h"

constinit const engine::CustomForm ExpressionForm{
    .Print = [](std::string& text, const void* value) { text += static_cast<const Yaml::Expression*>(value)->Text(); },
    .ReadJson =
        [](const rapidjson::Value& json, void* value, const engine::JsonOptions& options) {
            std::string text;  // a formula may be a mere number
            // The string reader takes the value first, and the formula is then built from its
            // text.
            engine::ReadJson(engine::TypeOf<std::string>(), json, &text, options);
            *static_cast<Yaml::Expression*>(value) = Yaml::Expression(std::move(text));
        },
    .Copy =
        [](void* to, const void* from) {
            *static_cast<Yaml::Expression*>(to) = *static_cast<const Yaml::Expression*>(from);
        }};
