#pragma once

#include <memory>
#include <string_view>
#include <variant>
#include <vector>

#include <glm/mat4x4.hpp>

#include "engine/math/Vectors.h"
#include "engine/render/Property.h"

namespace engine {

class Texture;

// Values and keywords that shaders read. Materials have their own; GlobalValues hold for all of them.
class MaterialValues {
public:
    // Numbers, vectors and colours are four floats each; the rest is 0.
    using Value = std::variant<Vec4, glm::mat4, std::shared_ptr<Texture>>;

    void Set(Property property, float value) { Assign(property, Vec4(value, 0, 0, 0)); }
    void Set(Property property, int value) { Assign(property, Vec4(static_cast<float>(value), 0, 0, 0)); }
    void Set(Property property, const Vec2& value) { Assign(property, Vec4(value, 0, 0)); }
    void Set(Property property, const Vec3& value) { Assign(property, Vec4(value, 0)); }
    void Set(Property property, const Vec4& value) { Assign(property, value); }
    void Set(Property property, const Color& value) { Assign(property, Vec4(value.R, value.G, value.B, value.A)); }
    void Set(Property property, const glm::mat4& value) { Assign(property, value); }
    void Set(Property property, std::shared_ptr<Texture> value) { Assign(property, std::move(value)); }

    // How a texture lies on the surface: coordinates x scale + offset.
    void SetTiling(Property texture, Vec2 scale, Vec2 offset);

    const Value* ValueOf(Property property) const;
    void Remove(Property property);

    void SetKeyword(std::string_view keyword, bool isOn);
    bool HasKeyword(std::string_view keyword) const;
    const std::vector<Property>& Keywords() const { return _keywords; }  // sorted by id

    struct Entry {
        Property Name;
        Value Content;
    };
    const std::vector<Entry>& All() const { return _entries; }

    // Grows with every change.
    std::uint32_t Changes() const { return _changes; }

private:
    void Assign(Property property, Value value);

    std::vector<Entry> _entries;
    std::vector<Property> _keywords;
    std::uint32_t _changes = 0;
};

// Seen by every material that has no value of its own under the name.
MaterialValues& GlobalValues();

// The name of the vector that SetTiling sets: scale in x and y, offset in z and w.
Property TilingOf(Property texture);
}
