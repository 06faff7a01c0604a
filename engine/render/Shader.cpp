#include "engine/render/Shader.h"

#include <charconv>
#include <map>
#include <mutex>
#include <sstream>
#include <stdexcept>

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
// It includes no file, so that it can be read when files are what is wrong. The squares are 8
// pixels wide: at (12, 3) the sum is 1 + 0, which is odd and gives the bright colour.
constexpr std::string_view StandInText = R"(
pass
cull none
vertex
void main() { gl_Position = ToScreen(ToWorld(Position)); }
fragment
void main() {
    bool isOdd = mod(floor(gl_FragCoord.x / 8.0) + floor(gl_FragCoord.y / 8.0), 2.0) > 0.5;
    Result = isOdd ? vec4(1.0, 0.0, 0.86, 1.0) : vec4(0.12, 0.08, 0.12, 1.0);
}
)";

// It is recursive because Exists calls Find while it holds the lock.
std::recursive_mutex mutex;  // materials are also read on other threads

// With std::less<> a string_view can be looked up without making a string of it.
std::map<std::string, std::shared_ptr<const Shader>, std::less<>>& Known() {
    static std::map<std::string, std::shared_ptr<const Shader>, std::less<>> known;
    return known;
}

std::optional<std::string> ReadText(std::string_view file) {
    const auto text = Assets::Load<std::string>(Concat("shaders/", file));
    return text ? std::optional(*text) : std::nullopt;
}

template <class T, std::size_t Count>
T Choose(const std::string& word, const std::pair<std::string_view, T> (&choices)[Count]) {
    // A word that the line lacks arrives here empty, matches nothing and throws like an unknown
    // one.
    for (const auto& [name, choice] : choices)
        if (name == word)
            return choice;
    throw std::runtime_error(Concat("unknown word \"", word, "\""));
}

constexpr std::pair<std::string_view, PassState::Compare> Comparisons[] = {
    {"off", PassState::Compare::Off},
    {"never", PassState::Compare::Never},
    {"less", PassState::Compare::Less},
    {"equal", PassState::Compare::Equal},
    {"less-equal", PassState::Compare::LessEqual},
    {"greater", PassState::Compare::Greater},
    {"not-equal", PassState::Compare::NotEqual},
    {"greater-equal", PassState::Compare::GreaterEqual},
    {"always", PassState::Compare::Always}};

// Reads a text line by line: a head, then passes, each with the text of two programs.
class ShaderReader {
public:
    ShaderReader(Shader& shader) : _shader(shader) {}

    // Fills the shader that was given to the constructor, and throws at the first bad line. Errors
    // in an included file carry the number of the line that includes it. On a throw the shader
    // stays half filled, so the caller has to drop it.
    void Read(std::string_view text) {
        std::istringstream lines{std::string(text)};
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            try {
                ReadLine(line);
            } catch (const std::exception& error) {
                throw std::runtime_error(Concat("line ", number, ": ", error.what()));
            }
        }
        if (_shader.Passes.empty())
            throw std::runtime_error("it has no pass");
        // This can only be tested at the end, as a pass may get its programs in either order.
        for (const ShaderPass& pass : _shader.Passes)
            if (pass.Vertex.empty() || pass.Fragment.empty())
                throw std::runtime_error("a pass lacks one of its two programs");
    }

private:
    // The first word decides what a line is, and the order of the tests matters. "pass", "vertex"
    // and "fragment" count even while a program is being read, so no line written directly in one
    // may begin with these words. All other lines then go to the program, comments and empty ones
    // included. "blend alpha" is thus a state before "vertex" and program text after it.
    void ReadLine(const std::string& line) {
        std::istringstream words(line);
        std::string first;
        words >> first;
        if (first == "pass") {
            _shader.Passes.emplace_back();
            words >> _shader.Passes.back().Name;
            // A new pass may move the older ones in memory, and the pointer leads into one of
            // them. Without one, the lines that follow are read as states of the new pass.
            _program = nullptr;
        } else if (first == "vertex" || first == "fragment") {
            if (_shader.Passes.empty())
                throw std::runtime_error("a program outside of a pass");
            ShaderPass& pass = _shader.Passes.back();
            _program = first == "vertex" ? &pass.Vertex : &pass.Fragment;
        } else if (_program) {
            AddToProgram(line);
        } else if (first.empty() || first.starts_with("//")) {
            return;
        } else if (first == "#include") {
            // Outside a program the included lines are read as if they stood here, so they can
            // hold values, states or whole passes.
            for (const std::string& included : LinesOf(line))
                ReadLine(included);
        } else if (_shader.Passes.empty()) {
            ReadHead(first, words);
        } else {
            ReadState(_shader.Passes.back().State, first, words);
        }
    }

    void AddToProgram(const std::string& line) {
        // The line must begin with the word, without a space before it; any other line is kept as
        // it is. Included lines come back here and not to ReadLine, so "pass" in such a file is
        // plain program text.
        if (!line.starts_with("#include")) {
            *_program += line + "\n";
            return;
        }
        for (const std::string& included : LinesOf(line))
            AddToProgram(included);
    }

    // Of the file that `#include "File.glsl"` takes in.
    static std::vector<std::string> LinesOf(const std::string& include) {
        // For #include "Fog.glsl" the quotes stand at 9 and 18, so begin is 10 and the name is 8
        // characters long.
        const std::size_t begin = include.find('"') + 1;
        const std::string file = include.substr(begin, include.rfind('"') - begin);
        const auto text = ReadText(file);
        if (!text)
            throw std::runtime_error(Concat("there is no file ", file));
        std::vector<std::string> lines;
        std::istringstream stream(*text);
        for (std::string line; std::getline(stream, line);)
            lines.push_back(line);
        return lines;
    }

    void ReadHead(const std::string& first, std::istringstream& words) {
        std::string word;
        if (first == "type") {
            words >> _shader.RenderType;
        } else if (first == "queue") {
            int offset = 0;
            // The number is optional: "queue transparent 10" comes 10 after Queue::Transparent,
            // and without a number the offset stays 0.
            words >> word >> offset;
            _shader.Queue = offset + Choose<int>(word, {{"background", Queue::Background},
                                                        {"geometry", Queue::Geometry},
                                                        {"cutout", Queue::Cutout},
                                                        {"transparent", Queue::Transparent},
                                                        {"overlay", Queue::Overlay}});
        } else if (first == "keywords") {
            while (words >> word)
                _shader.Keywords.emplace_back(word);
        } else if (first == "global") {
            // After "global" comes the type, which in a value's line is the first word itself;
            // from there both are read alike.
            words >> word;
            _shader.Globals.push_back(ReadValue(word, words));
        } else {
            // Every other word of the head is taken for a type, so a misspelt one is turned away
            // by ReadValue.
            _shader.Values.push_back(ReadValue(first, words));
        }
    }

    static ShaderValue ReadValue(const std::string& type, std::istringstream& words) {
        std::string name, word;
        if (!(words >> name))
            throw std::runtime_error("a value without a name");
        if (type == "texture") {
            words >> word;
            // Without a word, or with one not named here, the texture is white.
            return {name, word == "black" ? Texture::Black() : word == "clear" ? Texture::Clear() : Texture::White()};
        }
        if (type == "matrix")
            return {name, glm::mat4(1)};
        if (type != "float" && type != "vector" && type != "color")
            throw std::runtime_error(Concat("unknown word \"", type, "\""));
        // Components that the line leaves out keep these starts: "color _Tint 1 0 0" gives (1, 0,
        // 0, 1), while a vector would end in 0. Reading stops at the first one that is absent.
        Vec4 value = type == "color" ? Vec4(1) : Vec4(0);
        for (int i = 0; i < 4 && words >> value[i]; ++i) {
        }
        return {name, value, type == "float"};
    }

    // Each line sets one state of the latest pass, and a later line for the same state replaces
    // the earlier one.
    static void ReadState(PassState& state, const std::string& first, std::istringstream& words) {
        using enum PassState::Blend;
        std::string word;
        words >> word;
        if (first == "blend") {
            state.Blending = Choose<PassState::Blend>(word, {{"none", None},
                                                             {"alpha", Alpha},
                                                             {"premultiplied", Premultiplied},
                                                             {"add", Add},
                                                             {"multiply", Multiply}});
        } else if (first == "cull") {
            state.Culling = Choose<PassState::Cull>(
                word,
                {{"back", PassState::Cull::Back}, {"front", PassState::Cull::Front}, {"none", PassState::Cull::None}});
        } else if (first == "depth-test") {
            state.DepthTest = Choose(word, Comparisons);
        } else if (first == "depth-write") {
            state.WritesDepth = Choose<bool>(word, {{"on", true}, {"off", false}});
        } else if (first == "color-write") {
            state.WritesColor = Choose<bool>(word, {{"on", true}, {"off", false}});
        } else if (first == "stencil") {  // stencil <comparison> <number> <action>, each of the first two by a value's
                                          // name if need be
            if (word.starts_with('_'))
                state.StencilTestValue = Property(word);
            else
                state.StencilTest = Choose(word, Comparisons);
            // An absent action leaves "keep" in place. An absent number makes std::stoi throw,
            // which Read reports with its line.
            std::string number, action = "keep";
            words >> number >> action;
            // A name that begins with an underscore is stored as a property in place of a fixed
            // number.
            if (number.starts_with('_'))
                state.StencilNumberValue = Property(number);
            else
                state.StencilValue = std::stoi(number);
            using enum PassState::StencilAction;
            state.Stencil = Choose<PassState::StencilAction>(
                action, {{"keep", Keep}, {"zero", Zero}, {"replace", Replace}, {"add", PassState::StencilAction::Add}});
        } else {
            throw std::runtime_error(Concat("unknown word \"", first, "\""));
        }
    }

    Shader& _shader;
    std::string* _program = nullptr;  // the text that lines belong to now
};
}

// Looks only through Values, so a property declared just as a global gives null. The pointer leads
// into this shader and is good only as long as the shader is.
const MaterialValues::Value* Shader::Default(Property property) const {
    for (const ShaderValue& value : Values)
        if (value.Name == property)
            return &value.Start;
    return nullptr;
}

// Throws on a bad text, and neither logs nor remembers anything; Find does both.
std::shared_ptr<Shader> ParseShader(std::string_view name, std::string_view text) {
    auto shader = std::make_shared<Shader>();
    shader->Name = name;
    ShaderReader(*shader).Read(text);
    return shader;
}

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    // The lock is held through loading and parsing, so two threads that ask for the same name
    // don't both read it.
    const std::lock_guard lock(mutex);
    if (const auto known = Known().find(name); known != Known().end())
        return known->second;

    std::shared_ptr<Shader> shader;
    try {
        const auto text = ReadText(Concat(name, ".shader"));
        if (!text)
            throw std::runtime_error("there is no such file");
        shader = ParseShader(name, *text);
    } catch (const std::exception& error) {
        Log::Error(Concat("Shader \"", name, "\" can't be used: ", error.what()));
        // It is parsed afresh for each failing name, as it bears that name and the mark that
        // Exists looks at. It is remembered like any other, so the error is logged once and the
        // file is not tried again.
        shader = ParseShader(name, StandInText);
        shader->IsMissing = true;
    }
    return Known().emplace(name, std::move(shader)).first->second;
}

bool Shader::Exists(std::string_view name) {
    const std::lock_guard lock(mutex);
    // For a name not asked for yet, it is enough that the file can be read; its text is not
    // parsed. Once Find has tried it, the outcome of that counts.
    return Known().contains(name) ? !Find(name)->IsMissing : ReadText(Concat(name, ".shader")).has_value();
}

const std::shared_ptr<const Shader>& Shader::StandIn() {
    // This one stays out of the known shaders and is not marked as missing. A local static is
    // built once even if several threads arrive together, so the mutex isn't needed.
    static const std::shared_ptr<const Shader> standIn = ParseShader("stand-in", StandInText);
    return standIn;
}

std::string Shader::CommonText(std::string_view file) {
    // A file that isn't there gives an empty text and no error.
    return ReadText(file).value_or("");
}
}
