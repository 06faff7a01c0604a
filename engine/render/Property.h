#pragma once

#include <string>
#include <string_view>

namespace engine {

// The name of a value that shaders read, as a number: "_Color", "_MainTex". Code that sets a value in every frame keeps
// the property; elsewhere a name does.
class Property {
public:
    Property(std::string_view name);
    Property(const char* name) : Property(std::string_view(name)) {}
    Property(const std::string& name) : Property(std::string_view(name)) {}

    int Id() const { return _id; }
    const std::string& Name() const;

    friend bool operator==(const Property&, const Property&) = default;

private:
    int _id;
};
}
