#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/DictionaryIgnoreCase.h"
#include "engine/objects/SceneObject.h"

namespace engine {
class Document;
}
class IUriInvokable;

// Sits on the root of the interface and makes its screens from their layouts. A screen that the scene brings along
// under the layout's name is taken instead of a new one.
class TemplateLinker : public engine::Component {
public:
    using Initializer = std::function<void(engine::SceneObject&)>;

    void SetTemplates(std::vector<std::string> layouts);  // before Load

    // Makes all screens whose layout `condition` accepts; `initializer` is called for each, also for those made later.
    void Load(Initializer initializer, const std::function<bool(std::string_view name)>& condition = {});

    // The screen of that class. One that does not exist yet is made if a layout has it; else null.
    template <class T>
    T* FindScript() {
        const engine::Type* listed = engine::IsListed<T>() ? &T::Reflection : nullptr;
        return static_cast<T*>(Find(typeid(T), listed, [](const engine::SceneObject& object) -> engine::Component* {
            return object.Get<T>();
        }));
    }
    IUriInvokable* FindUriInvoker(std::string_view key) const;

    static engine::SceneObject& AddChild(const engine::Document& pattern, engine::SceneObject& parent);

    REFLECTED_COMPONENT(TemplateLinker)

private:
    struct Template {
        std::string Path;                          // of its layout
        std::string Name;                          // of the object that it makes
        std::vector<const engine::Type*> Classes;  // of the components on it
    };
    const std::vector<Template>& Templates();
    engine::Component* Find(std::type_index type, const engine::Type* listed,
                            engine::Component* (*find)(const engine::SceneObject&));
    engine::SceneObject& Make(const Template& pattern);
    void InitializeObject(engine::SceneObject& object);

    std::vector<std::string> _templates;  // names of layouts
    std::vector<Template> _loadedTemplates;
    std::unordered_map<std::type_index, engine::Ref<engine::Component>> _scripts;
    DictionaryIgnoreCase<engine::Ref<engine::Component>> _uriInvokers;
    Initializer _initializer;
};
