#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
struct Type;
}

// Evaluates short expressions on a live object: "CurrentTile.x", "_nodes[2].Name", "GetGauge('life')", "1.5", "'text'".
class WatchDocs : public engine::Component {
public:
    // A value of the type table, or a literal.
    struct Value {
        const engine::Type* Type = nullptr;  // null for a literal and for none
        const void* Data = nullptr;
        std::variant<std::monostate, std::int32_t, float, std::string> Literal;
        std::shared_ptr<const void> Answer;  // of a call, which Data is or lies in

        std::string Text() const;
    };
    struct ResultSet {
        std::string key;
        bool isValid = false;
        WatchDocs::Value value;
        std::string failkey;  // where the expression came to nothing
    };

    static bool TryGetValue(std::string_view expression, const Value& object, Value& value, std::string& failString);
    static Value GetValue(std::string_view key, const Value& object);
    static std::vector<std::string> GetAvilableList(const Value& object, std::string_view filter);

    engine::Component* Suspect() const { return _suspect; }
    void SetSuspect(engine::Component* suspect);
    std::vector<ResultSet>& WatchingParts() { return _watchingParts; }
    void Reset();
    void Calc();  // the list ends with one empty row, for the next expression

    REFLECTED_COMPONENT(WatchDocs)

private:
    engine::Ref<engine::Component> _suspect;
    std::vector<ResultSet> _watchingParts;
};
