/*
 * Turns the bytes of a glTF file, binary or text, into a Model. ReadModel makes a Reader for one
 * call: its constructor parses everything into _file, and Read converts that piece by piece into
 * _model. Numbers leave the buffers through Numbers and Vectors, which check the range and turn
 * every component type into float; what has a direction then passes through Flip. The file's node
 * indices differ from the model's, so _places translates them for meshes, bones and clips. Damage
 * that is found is thrown as std::runtime_error, and no model is returned.
 */
#include <cmath>
#include <cstring>
#include <stdexcept>

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <glm/matrix.hpp>

#define TINYGLTF_IMPLEMENTATION
#define TINYGLTF_USE_RAPIDJSON
#define TINYGLTF_USE_RAPIDJSON_CRTALLOCATOR  // several threads read models
#define TINYGLTF_NO_INCLUDE_RAPIDJSON
#define TINYGLTF_NO_STB_IMAGE
#define TINYGLTF_NO_STB_IMAGE_WRITE
#define TINYGLTF_NO_EXTERNAL_IMAGE
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wall"
#pragma GCC diagnostic ignored "-Wextra"
#include <tiny_gltf.h>
#pragma GCC diagnostic pop

#include "engine/animation/Clip.h"
#include "engine/log/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Model.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
// From glTF's right-handed space to ours: x changes its sign.
Vec3 Flip(const Vec3& place) {
    return {-place.x, place.y, place.z};
}
// Mirroring x keeps turns about x and reverses those about y and z. A quarter turn about y,
// (0.707, 0, 0.707, 0) with w first, becomes (0.707, 0, -0.707, 0).
Quat Flip(const Quat& turn) {
    return {turn.w, turn.x, -turn.y, -turn.z};
}
// This is S * M * S with S = diag(-1, 1, 1, 1). The rest of the first row and first column changes
// its sign once; [0][0] would change twice, so the loop starts at 1.
glm::mat4 Flip(const glm::mat4& matrix) {
    glm::mat4 flipped = matrix;
    for (int i = 1; i < 4; ++i) {
        flipped[i][0] = -flipped[i][0];
        flipped[0][i] = -flipped[0][i];
    }
    return flipped;
}

class Reader {
public:
    Reader(std::string name, std::string_view bytes) : _model(std::make_shared<Model>()) {
        _model->Name = std::move(name);
        tinygltf::TinyGLTF loader;
        loader.SetImageLoader([](tinygltf::Image*, int, std::string*, std::string*, int, int, const unsigned char*, int,
                                 void*) { return true; },  // pictures are read below, from their raw bytes
                              nullptr);
        std::string error, warning;
        const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
        const auto size = static_cast<unsigned>(bytes.size());
        // These four letters open a binary glTF file; everything else is tried as JSON text.
        const bool isFine = bytes.starts_with("glTF")
                                ? loader.LoadBinaryFromMemory(&_file, &error, &warning, data, size)
                                : loader.LoadASCIIFromString(&_file, &error, &warning, bytes.data(), size, "");
        if (!isFine)
            throw std::runtime_error(error.empty() ? "it is no model" : error);
    }

    // The order counts: ReadMesh picks from _materials and needs the places of all nodes, since a
    // skin may name joints that come after the mesh's node. Nodes no longer grows by then, so the
    // reference given to ReadMesh stays valid. Nodes that the scene doesn't reach keep -1 and
    // bring no mesh.
    std::shared_ptr<Model> Read() {
        ReadMaterials();
        _places.assign(_file.nodes.size(), -1);
        // A file without a default scene has -1 here and gets its first one.
        if (!_file.scenes.empty())
            for (const int node : _file.scenes[static_cast<std::size_t>(std::max(0, _file.defaultScene))].nodes)
                ReadNode(node, -1, 0);
        for (std::size_t i = 0; i < _file.nodes.size(); ++i)
            if (_places[i] >= 0 && _file.nodes[i].mesh >= 0)
                ReadMesh(_file.nodes[i], _model->Nodes[static_cast<std::size_t>(_places[i])]);
        for (const tinygltf::Animation& animation : _file.animations)
            ReadClip(animation);
        return _model;
    }

private:
    // Checked access: a damaged file must not lead outside of its own data.
    template <class T>
    static const T& At(const std::vector<T>& list, int index) {
        // tinygltf marks an absent reference with -1, so a required part that the file leaves out
        // throws here too.
        if (index < 0 || static_cast<std::size_t>(index) >= list.size())
            throw std::runtime_error("it refers to a part that it doesn't have");
        return list[static_cast<std::size_t>(index)];
    }

    // All numbers of an accessor, `width` for each element.
    std::vector<float> Numbers(int index, int width) const {
        const tinygltf::Accessor& accessor = At(_file.accessors, index);
        const tinygltf::BufferView& view = At(_file.bufferViews, accessor.bufferView);
        const std::vector<unsigned char>& bytes = At(_file.buffers, view.buffer).data;
        const auto size = static_cast<std::size_t>(
            tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(accessor.componentType)));
        const auto given =
            static_cast<std::size_t>(tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type)));
        // A byteStride of 0 means that elements follow each other directly: 12 bytes apart for
        // three floats.
        const std::size_t stride = view.byteStride ? view.byteStride : size * given;
        const std::size_t start = view.byteOffset + accessor.byteOffset;
        // The last element needs only its own bytes: three elements of 12 bytes at stride 16 take
        // 2 * 16 + 12 = 44. start is compared first so that the subtraction can't wrap, and the
        // division stops a huge count before the product in the last test could overflow.
        if (accessor.count && (start > bytes.size() || (accessor.count - 1) > (bytes.size() - start) / stride ||
                               start + (accessor.count - 1) * stride + size * given > bytes.size()))
            throw std::runtime_error("it ends too early");

        std::vector<float> numbers(accessor.count * static_cast<std::size_t>(width), 0.0f);
        // Comes before the copying, which overwrites it where the file gives a fourth number. It
        // holds for everything of width 4: texture coordinates (0.25, 0.5) become (0.25, 0.5, 0,
        // 1).
        for (std::size_t i = 3; width == 4 && i < numbers.size(); i += 4)
            numbers[i] = 1;  // colours without alpha
        for (std::size_t i = 0; i < accessor.count; ++i)
            for (std::size_t part = 0; part < std::min(given, static_cast<std::size_t>(width)); ++part)
                numbers[i * static_cast<std::size_t>(width) + part] =
                    Number(&bytes[start + i * stride + part * size], accessor.componentType, accessor.normalized);
        return numbers;
    }

    // Copies instead of casting the pointer, since the bytes may not be aligned for T.
    template <class T>
    static T Raw(const unsigned char* bytes) {
        T value;
        std::memcpy(&value, bytes, sizeof value);
        return value;
    }

    // An unsigned byte of 51 gives 0.2 if normalized, else 51. The flag has no effect on unsigned
    // ints and floats.
    static float Number(const unsigned char* bytes, int type, bool isNormalized) {
        switch (type) {
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                return static_cast<float>(*bytes) / (isNormalized ? 255.0f : 1.0f);
            case TINYGLTF_COMPONENT_TYPE_BYTE:
                return static_cast<float>(Raw<std::int8_t>(bytes)) / (isNormalized ? 127.0f : 1.0f);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                return static_cast<float>(Raw<std::uint16_t>(bytes)) / (isNormalized ? 65535.0f : 1.0f);
            case TINYGLTF_COMPONENT_TYPE_SHORT:
                return static_cast<float>(Raw<std::int16_t>(bytes)) / (isNormalized ? 32767.0f : 1.0f);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
                return static_cast<float>(Raw<std::uint32_t>(bytes));
            default:
                return Raw<float>(bytes);
        }
    }

    // T must consist of floats alone: its size decides how many numbers an element takes, and
    // memcpy fills it. A glm::mat4 takes 16, column after column as in glTF.
    template <class T>
    std::vector<T> Vectors(int accessor) const {
        constexpr int Width = sizeof(T) / sizeof(float);
        const std::vector<float> numbers = Numbers(accessor, Width);
        std::vector<T> vectors(numbers.size() / Width);
        std::memcpy(static_cast<void*>(vectors.data()), numbers.data(), numbers.size() * sizeof(float));
        return vectors;
    }

    // Keeps the file's order, so that a primitive's material index fits _materials. A name is
    // tried as the path of a material asset first, then taken as the name of a shader.
    void ReadMaterials() {
        for (const tinygltf::Material& material : _file.materials) {
            auto read = Material::Exists(material.name) ? Material::Find(material.name)
                                                        : std::make_shared<Material>(material.name);
            const int texture = material.pbrMetallicRoughness.baseColorTexture.index;
            if (texture >= 0)
                if (auto picture = ReadImage(At(_file.images, At(_file.textures, texture).source))) {
                    // Find may hand out a material that others use too, so the picture goes into a
                    // copy.
                    read = std::make_shared<Material>(*read);
                    read->Set("_MainTex", std::move(picture));
                }
            _materials.push_back(std::move(read));
        }
        // Primitives without a material take entry 0, so there has to be one.
        if (_materials.empty())
            _materials.push_back(std::make_shared<Material>("LitSphere/Diffuse"));
    }

    // A picture lies in a buffer or is named by its uri, which is looked up as a texture asset.
    // With neither the result is null, and the material keeps what it had.
    std::shared_ptr<Texture> ReadImage(const tinygltf::Image& image) const {
        if (image.bufferView < 0)
            return image.uri.empty() ? nullptr : Texture::Find(image.uri);
        const tinygltf::BufferView& view = At(_file.bufferViews, image.bufferView);
        const std::vector<unsigned char>& bytes = At(_file.buffers, view.buffer).data;
        if (view.byteOffset + view.byteLength > bytes.size())
            throw std::runtime_error("a picture in it ends too early");
        return ReadPicture({reinterpret_cast<const char*>(&bytes[view.byteOffset]), view.byteLength});
    }

    // Adds a node before its children, so a parent has the lower place. Children get that place
    // and no reference, because Nodes may move as it grows.
    void ReadNode(int index, int parent, int depth) {
        const tinygltf::Node& node = At(_file.nodes, index);
        // A node that already has a place is reached again, through a cycle or a second parent.
        // _places is set before the children are read, so even a node that is its own child is
        // caught. The depth limit bounds the recursion.
        if (depth > 256 || _places[static_cast<std::size_t>(index)] >= 0)
            throw std::runtime_error("its nodes lie in each other");
        Model::Node read{.Name = node.name, .Parent = parent};
        if (node.translation.size() == 3)
            read.Position = Flip(Vec3(node.translation[0], node.translation[1], node.translation[2]));
        // glTF stores w last, while Quat takes it first.
        if (node.rotation.size() == 4)
            read.Rotation = Flip(Quat(static_cast<float>(node.rotation[3]), static_cast<float>(node.rotation[0]),
                                      static_cast<float>(node.rotation[1]), static_cast<float>(node.rotation[2])));
        if (node.scale.size() == 3)
            read.Scale = {node.scale[0], node.scale[1], node.scale[2]};
        const int place = static_cast<int>(_model->Nodes.size());
        _places[static_cast<std::size_t>(index)] = place;
        _model->Nodes.push_back(std::move(read));
        for (const int child : node.children)
            ReadNode(child, place, depth + 1);
    }

    void ReadMesh(const tinygltf::Node& from, Model::Node& node) {
        const tinygltf::Mesh& source = At(_file.meshes, from.mesh);
        auto mesh = std::make_shared<Mesh>();
        mesh->Name = Concat(_model->Name, "/", node.Name);
        // A new Mesh starts with one empty part. It has to go, so that part i belongs to
        // node.Materials[i].
        mesh->Parts.clear();
        for (const tinygltf::Primitive& primitive : source.primitives) {
            AddPrimitive(primitive, *mesh);
            node.Materials.push_back(At(_materials, std::max(0, primitive.material)));
        }
        if (from.skin >= 0) {
            const tinygltf::Skin& skin = At(_file.skins, from.skin);
            // Weights name bones by their place in skin.joints, so Bones keeps that order.
            for (const int joint : skin.joints)
                node.Bones.push_back(At(_places, joint));
            if (skin.inverseBindMatrices >= 0)
                for (const glm::mat4& pose : Vectors<glm::mat4>(skin.inverseBindMatrices))
                    mesh->BindPoses.push_back(Flip(pose));
            // One pose for each bone: missing ones become the identity, surplus ones are dropped.
            mesh->BindPoses.resize(node.Bones.size(), glm::mat4(1));
            // Only the check in At matters here. It rejects a bone beyond the skin's list, even
            // where its weight is 0.
            for (const BoneWeights& weights : mesh->Weights)
                for (const std::uint8_t bone : weights.Bones)
                    At(skin.joints, bone);
        }
        mesh->UpdateBounds();
        node.Mesh = std::move(mesh);
    }

    void AddPrimitive(const tinygltf::Primitive& primitive, Mesh& mesh) {
        const auto attribute = [&](const char* name) {
            const auto found = primitive.attributes.find(name);
            return found == primitive.attributes.end() ? -1 : found->second;
        };
        const std::size_t first = mesh.Positions.size();
        // Without POSITION the accessor is -1, and the lookup throws.
        for (const Vec3& position : Vectors<Vec3>(attribute("POSITION")))
            mesh.Positions.push_back(Flip(position));
        const std::size_t count = mesh.Positions.size();

        // Keeps a list empty or as long as Positions when only some primitives have the attribute.
        // After 4 vertices without normals and 3 with them, first is 4 and count 7: four defaults
        // fill the gap, then three are read. The last resize evens out an accessor of another
        // length.
        const auto append = [&]<class T>(std::vector<T>& list, int accessor, T missing) {
            if (accessor < 0 && list.empty())
                return;
            list.resize(first, missing);
            if (accessor >= 0)
                for (const T& value : Vectors<T>(accessor))
                    list.push_back(value);
            list.resize(count, missing);
        };
        append(mesh.Normals, attribute("NORMAL"), Vec3(0, 1, 0));
        for (std::size_t i = first; i < mesh.Normals.size(); ++i)
            mesh.Normals[i] = Flip(mesh.Normals[i]);
        append(mesh.Colors, attribute("COLOR_0"), Color{});
        append(mesh.Uvs, attribute("TEXCOORD_0"), Vec2(0));
        for (std::size_t i = first; i < mesh.Uvs.size(); ++i)
            mesh.Uvs[i].y = 1 - mesh.Uvs[i].y;  // glTF measures from above
        append(mesh.Uvs1, attribute("TEXCOORD_1"), Vec4(0));

        if (attribute("JOINTS_0") >= 0 && attribute("WEIGHTS_0") >= 0) {
            const auto joints = Vectors<Vec4>(attribute("JOINTS_0"));
            const auto weights = Vectors<Vec4>(attribute("WEIGHTS_0"));
            // Vertices that get no weights below keep the start values of BoneWeights: bone 0 at
            // full weight.
            mesh.Weights.resize(count);
            for (std::size_t i = 0; i < std::min({joints.size(), weights.size(), count - first}); ++i)
                for (int bone = 0; bone < 4; ++bone) {
                    mesh.Weights[first + i].Bones[bone] = static_cast<std::uint8_t>(joints[i][bone]);
                    mesh.Weights[first + i].Weights[bone] = weights[i][bone];
                }
        }

        std::vector<std::uint32_t>& triangles = mesh.Parts.emplace_back();
        // Indices count from the primitive's own first vertex, so they are shifted: index 2 with
        // first = 4 is vertex 6.
        if (primitive.indices >= 0)
            for (const float index : Numbers(primitive.indices, 1))
                triangles.push_back(static_cast<std::uint32_t>(first) + static_cast<std::uint32_t>(index));
        else
            for (std::size_t i = first; i < count; ++i)
                triangles.push_back(static_cast<std::uint32_t>(i));
        // Drops an incomplete triangle, so 8 indices leave 6; the swap below needs all three
        // corners.
        triangles.resize(triangles.size() / 3 * 3);
        // glTF's front faces run counter-clockwise and Mesh's clockwise, so corners 0, 1, 2 become
        // 0, 2, 1.
        for (std::size_t i = 0; i < triangles.size(); i += 3)
            std::swap(triangles[i + 1], triangles[i + 2]);
        if (std::any_of(triangles.begin(), triangles.end(), [&](std::uint32_t index) { return index >= count; }))
            throw std::runtime_error("a triangle in it lacks a corner");
    }

    // Joins the names from the root down, as in "Hut/Roof/Flag". It ends because each parent has a
    // lower place than its child.
    std::string PathOf(int place) const {
        const Model::Node& node = At(_model->Nodes, place);
        return node.Parent < 0 ? node.Name : Concat(PathOf(node.Parent), "/", node.Name);
    }

    void ReadClip(const tinygltf::Animation& animation) {
        auto clip = std::make_shared<Clip>();
        clip->Name = animation.name;
        std::map<int, Clip::Track> tracks;
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            const int place = At(_places, channel.target_node);
            if (place < 0)
                continue;
            // Channels of the same node share one track.
            Clip::Track& track = tracks[place];
            const tinygltf::AnimationSampler& sampler = At(animation.samplers, channel.sampler);
            const std::vector<float> times = Numbers(sampler.input, 1);
            if (times.empty())
                continue;
            // Key times ascend in glTF, so the last is the greatest. Channels with other targets,
            // such as morph weights, count here too but add no keys.
            clip->Length = std::max(clip->Length, times.back());
            if (channel.target_path == "rotation") {
                track.Rotation.Times = times;
                for (const Vec4& turn : Vectors<Vec4>(sampler.output))
                    track.Rotation.Values.push_back(Flip(Quat(turn.w, turn.x, turn.y, turn.z)));
                // Leaves one value for each time; missing ones mean no turn.
                track.Rotation.Values.resize(times.size(), Quat(1, 0, 0, 0));
            } else if (channel.target_path == "translation" || channel.target_path == "scale") {
                const bool isPlace = channel.target_path == "translation";
                Keys<Vec3>& keys = isPlace ? track.Position : track.Scale;
                keys.Times = times;
                for (const Vec3& value : Vectors<Vec3>(sampler.output))
                    keys.Values.push_back(isPlace ? Flip(value) : value);
                keys.Values.resize(times.size(), Vec3(isPlace ? 0 : 1));
            }
        }
        for (auto& [place, track] : tracks) {
            track.Path = PathOf(place);
            clip->Tracks.push_back(std::move(track));
        }
        ReadExtras(animation.extras, *clip);
        _model->Clips.push_back(std::move(clip));
    }

    // "loop": true, and "events": [{"time", "operation", "text"}].
    static void ReadExtras(const tinygltf::Value& extras, Clip& clip) {
        // Has is false for extras that are no object, so a clip without them stays unchanged. Only
        // a real true loops, not a number or a text.
        if (extras.Has("loop") && extras.Get("loop").IsBool() && extras.Get("loop").Get<bool>())
            clip.Wrap = WrapMode::Loop;
        if (!extras.Has("events") || !extras.Get("events").IsArray())
            return;
        const auto text = [](const tinygltf::Value& event, const char* key) {
            return event.Has(key) && event.Get(key).IsString() ? event.Get(key).Get<std::string>() : std::string();
        };
        const tinygltf::Value& events = extras.Get("events");
        for (std::size_t i = 0; i < events.ArrayLen(); ++i) {
            const tinygltf::Value& event = events.Get(static_cast<int>(i));
            // An event with missing entries is kept: its time is 0 and its texts are empty.
            clip.Events.push_back({event.Has("time") ? static_cast<float>(event.Get("time").GetNumberAsDouble()) : 0,
                                   text(event, "operation"), text(event, "text")});
        }
    }

    tinygltf::Model _file;
    std::shared_ptr<Model> _model;
    std::vector<int> _places;  // of the file's nodes among the model's
    std::vector<std::shared_ptr<Material>> _materials;
};
}

std::shared_ptr<Model> ReadModel(std::string name, std::string_view bytes) {
    return Reader(std::move(name), bytes).Read();
}
}
