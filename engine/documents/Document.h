#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/types/Json.h"

namespace engine {

class SceneObject;

// A scene, an object template or a screen: a tree of nodes as text. Each node becomes an object.
//
//   { "name": "Camp", "at": [0, 0, 5],
//     "components": { "Campfire": { "_light": "@light", "Heat": 3 } },
//     "children": [ { "name": "Light", "id": "light", "components": { "Glow": {} } },
//                   { "use": "common/Tent", "set": { "Roof:Cloth.Worn": true } } ] }
//
// | key | meaning |
// |---|---|
// | `name`, `id` | the object's name; a name for references, valid in this document |
// | `active`, `layer`, `tag` | its state; the layer is that of the object above unless given |
// | `at`, `rotate`, `scale` | its place beside the parent, in degrees for `rotate` |
// | `components` | component class to the values of its listed fields; "Enabled" may be given for all |
// | | in them, `on` binds signals to operations: { "Finished": "@player.OnFinishTweener" } |
// | `children` | nodes, in the order of the objects |
// | `use`, `set` | takes in another document; changes single fields of it by "path:Class.field" |
//
// A reference is "@id", "@id/path", "@self", "@parent" or "@screen" (the document's root); the field's type picks the
// component on that object. What is wrong is logged with the file and the place in it; the rest is built.
class Document {
public:
    // The document at a path without ending, such as "scenes/Title"; read once, then kept. Null when it is missing or
    // broken.
    static std::shared_ptr<const Document> Load(std::string_view path);
    static bool Exists(std::string_view path);

    // Where the texts come from: a path with ending to its content.
    using Source = std::function<std::optional<std::string>(const std::string& path)>;
    static void SetSource(Source source);
    static void ForgetAll();  // documents are read anew from now on
    static void Forget(std::string_view path);

    Document(std::string name, std::string text);  // throws JsonError

    const std::string& Name() const { return _name; }
    const rapidjson::Value& Root() const { return _json.Root(); }

    // Builds the objects, then lets them run. A document that is one list has several roots; the first is returned.
    SceneObject& Build(SceneObject* parent = nullptr) const;

    // Other keys of a node ("model"). One says what it does to the object before its fields are filled in, and it may
    // load what it needs for that ahead: documents that are assets do so on the thread that reads them.
    struct NodeKey {
        std::function<void(SceneObject& object, const rapidjson::Value& value)> Apply;
        std::function<void(const rapidjson::Value& value)> LoadAhead;
    };
    static void RegisterNodeKey(std::string name, NodeKey key);

private:
    std::string _name;
    JsonDocument _json;
};
}
