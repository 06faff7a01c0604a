/*
 * Turns JSON documents into scene objects. Document::Load fetches and caches the parsed text, and
 * Build runs a Builder over it: first the nodes and their components are made, then fields are
 * filled in, then the changes under "set" are applied. A node with "use" takes in another document
 * through a Builder of its own. References such as "@name" are resolved during filling, when every
 * object of the document exists. Cache, source and registered node keys lie in one Store without a
 * lock.
 */
#include "engine/documents/Document.h"

#include <map>
#include <vector>

#include <rapidjson/document.h>

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/log/Missing.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"

namespace engine {

using rapidjson::Value;

namespace {

// Passes the length along, so a zero byte inside the text does not cut it short. The view lasts
// only as long as the JSON value.
std::string_view TextOf(const Value& json) {
    return {json.GetString(), json.GetStringLength()};
}

std::optional<std::string> ReadAsset(const std::string& path) {
    const auto text = Assets::Load<std::string>(path);
    return text ? std::optional(*text) : std::nullopt;
}

// std::less<> in the maps allows a search by string_view without making a string first.
struct Store {
    Document::Source Source = ReadAsset;
    std::map<std::string, std::shared_ptr<const Document>, std::less<>> Loaded;
    std::map<std::string, Document::NodeKey, std::less<>> NodeKeys;
    int Depth = 0;  // of documents that take in each other
};

Store& TheStore() {
    static Store store;
    return store;
}

// Walks the nodes the way BuildNode does, but makes nothing: each registered node key is shown its
// value. Documents named by "use" are not followed.
void LoadAhead(const Value& json) {
    if (json.IsArray())
        for (const Value& node : json.GetArray())
            LoadAhead(node);
    if (!json.IsObject())
        return;
    for (const auto& [name, value] : json.GetObject())
        if (const auto key = TheStore().NodeKeys.find(TextOf(name)); key != TheStore().NodeKeys.end())
            key->second.LoadAhead(value);
        else if (TextOf(name) == "children")
            LoadAhead(value);
}

const AssetLoader<Document> Loader("template", {".prefab"}, [](AssetFile file) {
    auto document = std::make_shared<Document>(std::move(file.Path), std::move(file.Bytes));
    // Runs as part of decoding, so node keys see their values before anybody builds the template.
    LoadAhead(document->Root());
    return document;
});

const Field* FindField(const Type& type, std::string_view name) {
    // Starts at the most derived type, so its field wins over one of the same name in a base. A
    // field with a Key answers to that alone, not to its Name.
    for (const Type* level = &type; level; level = level->Base)
        for (const Field& field : level->Fields)
            if ((field.Key.empty() ? field.Name : field.Key) == name)
                return &field;
    return nullptr;
}

// One document on its way to objects: first all of them are made, then their fields are filled in, since fields may
// refer to any of them.
class Builder : public ReferenceResolver {
public:
    Builder(const Document& document, World& world) : _document(document), _world(world) {}

    // Takes a single node or an array of them and returns the first object made; an empty array
    // gives null, which callers have to handle.
    SceneObject* BuildNodes(const Value& json, SceneObject* parent) {
        if (!json.IsArray())
            return &BuildNode(json, parent);
        SceneObject* first = nullptr;
        for (const Value& node : json.GetArray()) {
            SceneObject& built = BuildNode(node, parent);
            first = first ? first : &built;
        }
        return first;
    }

    void FillFields() {
        for (const Part& part : _parts) {
            _current = &part.Made->Object();
            for (const auto& member : part.Fields->GetObject())
                SetField(*part.Made, TextOf(member.name), member.value);
        }
        // Comes last, so a change wins over what the taken-in document has set itself; that one's
        // fields were filled before TakeIn returned.
        for (const auto& [object, changes] : _changes)
            for (const auto& member : changes->GetObject())
                Change(*object, TextOf(member.name), member.value);
    }

    void SetRoot(SceneObject& root) { _root = &root; }

private:
    // Points into the parsed JSON, so the document has to outlive the Builder.
    struct Part {
        Component* Made;
        const Value* Fields;
    };

    void Complain(std::string_view where, std::string_view what) const {
        Log::Error(Concat(_document.Name(), ": ", where, ": ", what));
    }

    SceneObject& BuildNode(const Value& json, SceneObject* parent) {
        if (!json.IsObject()) {
            Complain(parent ? parent->Name : "root", "a node is not an object");
            // An empty object takes the place of the broken node, so callers get an object in any
            // case.
            return _world.BeginBuilding("", parent);
        }
        const auto use = json.FindMember("use");
        SceneObject& object = use == json.MemberEnd() ? _world.BeginBuilding("", parent) : TakeIn(use->value, parent);
        // The first object made becomes what "@screen" means in this document.
        _root = _root ? _root : &object;
        // Has to come before the keys are read, so that the node's own "layer" can still replace
        // it.
        if (parent)
            object.SetLayerOfAll(parent->Layer());

        // Keys work in the order they are written: children take over the layer their parent has
        // when "children" is reached, so a "layer" after it does not go through to them.
        for (const auto& [name, value] : json.GetObject()) {
            const std::string_view key = TextOf(name);
            // Caught for each key, so one bad value costs only that key and the rest of the node
            // is still read.
            try {
                ReadKey(object, key, value);
            } catch (const std::exception& error) {
                Complain(Concat(object.Name, ".", key), error.what());
            }
        }
        return object;
    }

    // Builds another document below `parent` and returns its first object. The inner Builder has
    // its own ids and its own root, so "@name" does not reach across the border between documents.
    // Something missing or circular leaves an object called "missing" in its place.
    SceneObject& TakeIn(const Value& path, SceneObject* parent) {
        const auto document = path.IsString() ? Document::Load(TextOf(path)) : nullptr;
        Store& store = TheStore();
        // Depth is 0 for the first document taken in, so 33 may be nested in each other and the
        // next, at depth 33, is refused.
        if (!document || store.Depth > 32) {
            Complain(parent ? parent->Name : "root",
                     document ? "documents take in each other in a circle" : "a document in \"use\" is missing");
            return _world.BeginBuilding("missing", parent);
        }
        ++store.Depth;
        Builder inner(*document, _world);
        SceneObject* built = inner.BuildNodes(document->Root(), parent);
        // Done here and not by the outer Builder, since the inner ids are known only to `inner`,
        // and `document` keeps its JSON alive just until this returns.
        inner.FillFields();
        --store.Depth;
        return built ? *built : _world.BeginBuilding("", parent);
    }

    // Applies one key of a node. Built-in names are tested before the registered ones. "set" and
    // the components' fields are only noted for FillFields, because they may refer to objects that
    // are not made yet.
    void ReadKey(SceneObject& object, std::string_view key, const Value& value) {
        const auto vector = [&] {
            Vec3 read;
            ReadJson(TypeOf<Vec3>(), value, &read);
            return read;
        };
        // A repeated "id" replaces the earlier one, so the last object with it is found. "use"
        // passes silently at the end of the chain, as BuildNode has dealt with it already.
        if (key == "name")
            object.Name = TextOf(value);
        else if (key == "id")
            _names[std::string(TextOf(value))] = &object;
        else if (key == "tag")
            object.Tag = TextOf(value);
        else if (key == "active")
            object.SetActive(value.GetBool());
        else if (key == "layer")
            object.SetLayer(value.GetInt());
        else if (key == "at")
            object.Place().SetLocalPosition(vector());
        else if (key == "rotate")
            object.Place().SetLocalEulerAngles(vector());
        else if (key == "scale")
            object.Place().SetLocalScale(value.IsNumber() ? Vec3(value.GetFloat()) : vector());
        else if (key == "components")
            AddComponents(object, value);
        else if (key == "children")
            for (const Value& child : value.GetArray())
                BuildNode(child, &object);
        else if (key == "set")
            _changes.emplace_back(&object, &value);
        else if (const auto own = TheStore().NodeKeys.find(key); own != TheStore().NodeKeys.end())
            own->second.Apply(object, value);
        else if (key != "use")
            Complain(object.Name, Concat("unknown key \"", key, '"'));
    }

    void AddComponents(SceneObject& object, const Value& components) {
        for (const auto& [name, fields] : components.GetObject()) {
            const ComponentClass* found = FindComponentClass(TextOf(name));
            if (!found) {
                Complain(object.Name, Concat("unknown component \"", TextOf(name), '"'));
                continue;
            }
            // The component exists from now on, so references can find it, while its fields wait
            // for FillFields.
            _parts.push_back({&object.AddComponent(*found), &fields});
        }
    }

    // Sets one field and reports what goes wrong instead of throwing, so the fields after it are
    // still filled.
    void SetField(Component& component, std::string_view name, const Value& value) {
        const Type& type = *component.Class().Type;
        const std::string where = Concat(component.Object().Name, ".", type.Name, ".", name);
        // Not looked up among the listed fields; anything but a JSON true switches the component
        // off.
        if (name == "Enabled")
            return component.SetEnabled(value.IsTrue());
        // "on" merely groups: {"on": {"Clicked": x}} does the same as "Clicked": x.
        if (name == "on" && value.IsObject()) {
            for (const auto& signal : value.GetObject())
                SetField(component, TextOf(signal.name), signal.value);
            return;
        }
        const Field* field = FindField(type, name);
        if (!field || field->Is(FieldOption::Transient))
            return Complain(where, "no such field");
        std::vector<std::string> unknown;
        // With `References` set to this Builder, ReadJson comes back to Resolve for references.
        // Keys that fit no field are gathered in `unknown` and reported below.
        const JsonOptions options{
            .Keys = JsonOptions::KeyStyle::AsNamed, .HasEnumNames = true, .References = this, .Unknown = &unknown};
        try {
            ReadJson(*field->Type, value, field->In(static_cast<void*>(&component)), options);
        } catch (const std::exception& error) {
            Complain(where, error.what());
        }
        for (const std::string& key : unknown)
            Complain(where, Concat("no field takes \"", key, '"'));
    }

    // "Title/Name:Label.Text" changes one field of a document that was taken in.
    void Change(SceneObject& object, std::string_view place, const Value& value) {
        // For "Title/Name:Label.Text" `path` is "Title/Name", `field` is "Label.Text" and
        // `className` is "Label", which leaves "Text" as the field's name. An empty path means the
        // object itself.
        const std::string_view path = place.substr(0, place.find(':'));
        const std::string_view field = path.size() < place.size() ? place.substr(path.size() + 1) : "";
        const std::string_view className = field.substr(0, field.find('.'));
        SceneObject* target = path.empty() ? &object : object.FindPath(path);
        // A bare name that is no direct path is looked for further down; a path with a slash has
        // to fit exactly.
        if (!target && path.find('/') == std::string_view::npos)
            target = object.FindBelow(path);
        if (target)
            for (const auto& component : target->Components())
                if (component->Class().Type->Name == className && className.size() < field.size()) {
                    // "@self" in the new value then means the object being changed, while ids are
                    // still those of this document.
                    _current = target;
                    return SetField(*component, field.substr(className.size() + 1), value);
                }
        Complain(object.Name, Concat("nothing to set at \"", place, '"'));
    }

    // Finds what a reference in the JSON stands for; null clears it. Errors are thrown as
    // JsonError, and SetField reports them with the field's place.
    void Resolve(const Type& type, const Value& json, void* reference) const override {
        if (json.IsNull())
            return type.Reference->Set(reference, nullptr);
        if (!json.IsString() || !TextOf(json).starts_with('@'))
            throw JsonError("expected a reference such as \"@name\"");
        // "@door/Handle" gives `text` "door/Handle" and `name` "door"; the rest from position 5
        // on, "Handle", is looked up below that object.
        const std::string_view text = TextOf(json).substr(1);
        const std::string_view name = text.substr(0, text.find('/'));
        SceneObject* object = nullptr;
        // The fixed words are tested first, so an id of the same name is never reached.
        if (name == "self")
            object = _current;
        else if (name == "parent")
            object = _current->Parent();
        else if (name == "screen")
            object = _root;
        else if (const auto found = _names.find(name); found != _names.end())
            object = found->second;
        if (object && name.size() < text.size())
            object = object->FindPath(text.substr(name.size() + 1));
        if (!object)
            throw JsonError(Concat("nothing is called \"", TextOf(json), '"'));
        // Without a Target the field refers to the object itself; otherwise the first component of
        // that type, or of one derived from it, is taken.
        if (!type.Reference->Target)
            return type.Reference->Set(reference, object);
        for (const auto& component : object->Components())
            if (component->Class().Type->IsA(*type.Reference->Target))
                return type.Reference->Set(reference, component.get());
        throw JsonError(Concat("\"", TextOf(json), "\" has no ", type.Reference->Target->Name));
    }

    const Document& _document;
    World& _world;
    SceneObject* _root = nullptr;
    SceneObject* _current = nullptr;  // whose fields are being filled in
    std::map<std::string, SceneObject*, std::less<>> _names;
    std::vector<Part> _parts;
    std::vector<std::pair<SceneObject*, const Value*>> _changes;
};

// A component can't do without its required references. Whoever takes in a document may fill them in, so this is for
// what is complete.
void TellEmptyFields(const std::string& document, const SceneObject& object) {
    // Goes through the bases' fields, too, and then through all children, so one call covers a
    // whole tree.
    for (const auto& component : object.Components())
        for (const Type* level = component->Class().Type; level; level = level->Base)
            for (const Field& field : level->Fields)
                if (field.Is(FieldOption::Required) && field.Type->Kind == Kind::Reference &&
                    !field.Type->Reference->Get(field.In(static_cast<const void*>(component.get()))))
                    Log::ErrorOnce(Concat(document, ": ", object.Name, ".", level->Name, ".", field.Name, " is empty"));
    for (const SceneObject* child : object.Children())
        TellEmptyFields(document, *child);
}
}

bool Document::Exists(std::string_view path) {
    const Store& store = TheStore();
    // A document that is not loaded yet is fetched but not parsed, so a broken one exists as well.
    return store.Loaded.contains(path) || store.Source(Concat(path, ".json"));
}

std::shared_ptr<const Document> Document::Load(std::string_view path) {
    Store& store = TheStore();
    if (const auto found = store.Loaded.find(path); found != store.Loaded.end())
        return found->second;
    const std::string file = Concat(path, ".json");
    const std::optional<std::string> text = store.Source(file);
    if (!text) {
        Log::Error(Concat("The document ", file, " is missing"));
        return nullptr;
    }
    try {
        // The right side is evaluated first, so a text that fails to parse leaves no entry behind,
        // and the next call tries again.
        return store.Loaded[std::string(path)] = std::make_shared<const Document>(file, *text);
    } catch (const JsonError& error) {
        Log::Error(Concat(file, ": ", std::string_view(error.what())));
        return nullptr;
    }
}

void Document::SetSource(Source source) {
    // An empty source brings back the default. The cache has to go as well, since its documents
    // came from the former source.
    TheStore().Source = source ? std::move(source) : ReadAsset;
    ForgetAll();
}

void Document::ForgetAll() {
    // Whoever still holds a document keeps it; only the next Load reads it again.
    TheStore().Loaded.clear();
}

void Document::Forget(std::string_view path) {
    auto& loaded = TheStore().Loaded;
    if (const auto found = loaded.find(path); found != loaded.end())
        loaded.erase(found);
}

void Document::RegisterNodeKey(std::string name, NodeKey key) {
    // A later key of the same name replaces the earlier one.
    TheStore().NodeKeys[std::move(name)] = std::move(key);
}

Document::Document(std::string name, std::string text) : _name(std::move(name)), _json(std::move(text)) {}

// Makes the objects under `parent`, or as roots of the current world, and returns the first of
// them, though the document may hold several.
SceneObject& Document::Build(SceneObject* parent) const {
    World& world = World::Current();
    // The new objects are told from the old by position: with 2 children before and 3 nodes in the
    // document, they are those at 2, 3 and 4.
    const std::size_t before = parent ? parent->Children().size() : world.Roots().size();
    Builder builder(*this, world);
    SceneObject* root = builder.BuildNodes(Root(), parent);
    builder.FillFields();
    // An empty array makes no object, so one named after the document is made to have something to
    // return.
    if (!root)
        root = &world.BeginBuilding(_name, parent);

    // The list is copied because finishing one object may change the siblings; each Ref is tested
    // again before use.
    std::vector<Ref<SceneObject>> built;
    const auto& siblings = parent ? parent->Children() : world.Roots();
    for (std::size_t i = before; i < siblings.size(); ++i)
        built.emplace_back(siblings[i]);
    // Checked only here and not in TakeIn, because the outer document may still fill a taken-in
    // one's references by "set".
    for (const auto& object : built)
        if (object)
            TellEmptyFields(_name, *object);
    // A pass of its own, so all fields have been checked before the first object is finished.
    for (const auto& object : built)
        if (object)
            world.FinishBuilding(*object);
    return *root;
}
}
