// How pictures, materials, meshes and clips come from files.

#include <stdexcept>

#include <rapidjson/document.h>

#include "engine/animation/Clip.h"
#include "engine/assets/Assets.h"
#include "engine/log/Missing.h"
#include "engine/math/VectorTypes.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Model.h"
#include "engine/render/Pictures.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/types/Json.h"

namespace engine {

namespace {
// A decoder reports a bad file by throwing, and the text says only what is wrong with it. The path
// becomes the texture's name.
std::shared_ptr<Texture> DecodeTexture(AssetFile file) {
    auto texture = ReadPicture(file.Bytes);
    if (!texture)
        throw std::runtime_error("it is neither PNG nor JPEG, or damaged");
    texture->Name = std::move(file.Path);
    texture->IsFile = true;
    texture->Filter = TextureFilter::SmoothWithMipmaps;
    texture->Wrap = TextureWrap::Repeat;
    return texture;
}

// The form of the JSON value decides what is set: "texture:textures/white" looks up the picture
// "textures/white", another string is read as a colour, an array as a vector, and everything else
// as a number.
void ReadValue(Material& material, std::string_view name, const rapidjson::Value& json) {
    const std::string_view text = json.IsString() ? std::string_view(json.GetString(), json.GetStringLength()) : "";
    constexpr std::string_view TexturePrefix = "texture:";
    if (text.starts_with(TexturePrefix)) {
        material.Set(name, Texture::Find(std::string(text.substr(TexturePrefix.size()))));
    } else if (json.IsString()) {
        Color color;
        ReadJson(TypeOf<Color>(), json, &color);
        material.Set(name, color);
    } else if (json.IsArray()) {
        Vec4 vector(0);
        // Entries after the fourth are ignored and absent ones stay 0, so [1, 2] becomes (1, 2, 0,
        // 0).
        for (rapidjson::SizeType i = 0; i < std::min(json.Size(), 4u); ++i)
            ReadJson(TypeOf<float>(), json[i], &vector[static_cast<int>(i)]);
        material.Set(name, vector);
    } else {
        float number = 0;
        ReadJson(TypeOf<float>(), json, &number);
        material.Set(name, number);
    }
}

std::shared_ptr<Material> DecodeMaterial(AssetFile file) {
    // The document takes over the bytes, and root refers into it, so it has to live until the last
    // value is read.
    const JsonDocument document(std::move(file.Bytes));
    const rapidjson::Value& root = document.Root();
    // Only the shader is required. Queue, keywords and values are passed over when they are absent
    // or of another kind.
    if (!root.IsObject() || !root.HasMember("shader") || !root["shader"].IsString())
        throw std::runtime_error("it names no shader");
    auto material = std::make_shared<Material>(root["shader"].GetString());
    material->Name = std::move(file.Path);
    if (root.HasMember("queue") && root["queue"].IsInt())
        material->SetRenderQueue(root["queue"].GetInt());
    if (root.HasMember("keywords") && root["keywords"].IsArray())
        for (const rapidjson::Value& keyword : root["keywords"].GetArray())
            if (keyword.IsString())
                material->SetKeyword(keyword.GetString(), true);
    if (root.HasMember("values") && root["values"].IsObject())
        for (const auto& member : root["values"].GetObject())
            ReadValue(*material, member.name.GetString(), member.value);
    return material;
}

// Each loader ties a kind of asset to its file endings and to the decoder above.
const AssetLoader<Texture> TextureLoader("texture", {".png", ".jpg"}, DecodeTexture);
const AssetLoader<Material> MaterialLoader("material", {".mat"}, DecodeMaterial);

// The model that a part's path begins with, and the part's own name.
std::pair<std::shared_ptr<Model>, std::string> FindModelOf(const std::string& path) {
    // Splits at the last slash: "models/Car/Wheel" has it at 10, which gives "models/Car" and
    // "Wheel". Without a slash rfind returns npos, the smaller size is taken, and the whole path
    // names the model while the part's name is empty.
    const std::size_t end = std::min(path.rfind('/'), path.size());
    return {Model::Find(path.substr(0, end)), path.substr(std::min(end + 1, path.size()))};
}
}

std::shared_ptr<Texture> Texture::Find(const std::string& path) {
    if (auto texture = Assets::Load<Texture>(path))
        return texture;
    Log::Missing("picture", path);
    return Missing();
}

std::shared_ptr<Material> Material::Find(const std::string& path) {
    if (auto material = Assets::Load<Material>(path))
        return material;
    Log::Missing("material", path);
    // Each miss gets a material of its own, so that a caller who changes its values does not
    // change those of others. Only the shader is shared.
    return std::make_shared<Material>(Shader::StandIn());
}

bool Material::Exists(const std::string& path) {
    // This loads the material and does not merely look for the file, but a miss writes no line
    // through Log::Missing.
    return Assets::Load<Material>(path) != nullptr;
}

std::shared_ptr<Mesh> Mesh::Find(const std::string& path) {
    const auto [model, name] = FindModelOf(path);
    // A node of that name without a mesh counts as a miss too.
    if (const Model::Node* node = model->NodeNamed(name); node && node->Mesh)
        return node->Mesh;
    // For a model named "missing" no line about the part is added.
    if (model->Name != "missing")
        Log::Missing("mesh", path);
    return nullptr;
}

std::shared_ptr<const Clip> Clip::Find(const std::string& path) {
    const auto [model, name] = FindModelOf(path);
    for (const auto& clip : model->Clips)
        if (clip->Name == name)
            return clip;
    // The same rule as for meshes: the part is reported only if its model has another name than
    // "missing".
    if (model->Name != "missing")
        Log::Missing("clip", path);
    return nullptr;
}
}
