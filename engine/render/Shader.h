#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/DeviceObject.h"
#include "engine/render/MaterialValues.h"

namespace engine {

// Places in the order of drawing. From Transparent on, far things are drawn first, before that near ones.
namespace Queue {
constexpr int Background = 1000, Geometry = 2000, Cutout = 2450, Transparent = 3000, Overlay = 4000;
}

// How the picture takes up what a pass draws.
struct PassState {
    enum class Blend { None, Alpha, Premultiplied, Add, Multiply };
    enum class Cull { Back, Front, None };
    enum class Compare { Off, Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always };
    enum class StencilAction { Keep, Zero, Replace, Add };

    Blend Blending = Blend::None;
    Cull Culling = Cull::Back;
    Compare DepthTest = Compare::LessEqual;
    bool WritesDepth = true;
    bool WritesColor = true;
    Compare StencilTest = Compare::Off;
    StencilAction Stencil = StencilAction::Keep;
    int StencilValue = 0;
    // Values that hold the number of the Compare to use instead, and the number to compare with and to write.
    std::optional<Property> StencilTestValue;
    std::optional<Property> StencilNumberValue;
};

// One pass over the triangles: its state and the text of its two programs.
struct ShaderPass {
    std::string Name;
    PassState State;
    std::string Vertex;
    std::string Fragment;

    mutable DeviceSlot OnDevice;
};

// A value that a shader reads, and what it starts as.
struct ShaderValue {
    Property Name;
    MaterialValues::Value Start;
    bool IsNumber = false;  // one float, not four
};

// What a surface does with light and values. Shaders are text files, found by name: "LitSphere/Diffuse" is
// assets/shaders/LitSphere/Diffuse.shader; the README there describes their form.
class Shader {
public:
    std::string Name;
    std::string RenderType = "Opaque";  // replacement shaders pick what they draw by it
    int Queue = Queue::Geometry;
    std::vector<ShaderValue> Values;   // all that a material may set
    std::vector<ShaderValue> Globals;  // what it reads of GlobalValues
    std::vector<Property> Keywords;    // all that its text asks for
    std::vector<ShaderPass> Passes;
    bool IsMissing = false;  // stands in for one that could not be read

    const MaterialValues::Value* Default(Property property) const;  // null for values that it doesn't know

    // The shader of that name, read once; a loud stand-in and one line in the log when there is none.
    static std::shared_ptr<const Shader> Find(std::string_view name);
    static bool Exists(std::string_view name);
    static const std::shared_ptr<const Shader>& StandIn();

    // A text that all shaders share, such as "Built-in.glsl"; empty when it is missing.
    static std::string CommonText(std::string_view file);
};

// Reads a shader's text. Throws std::runtime_error that names the wrong line.
std::shared_ptr<Shader> ParseShader(std::string_view name, std::string_view text);
}
