#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "render/materials/RendererProxy.h"

class ModelComponent;

// One model of a building. It can be placed and coloured before it is loaded; the values stay with it.
class Model : public engine::Referable {
public:
    enum class LoadState { None, Loading, Success, Fail, Unload };

    explicit Model(std::string key = {}) : _key(std::move(key)) {}

    const std::string& Key() const { return _key; }
    const std::string& ModelPath() const { return _modelPath; }
    LoadState State() const { return _state; }
    bool IsNull() const { return _key.empty(); }  // stands for a model that does not exist: what is set has no effect
    engine::SceneObject* GetObject() const;       // null until it is loaded

    Model& SetActive(bool isActive);
    bool GetActive() const { return _isActive; }
    Model& SetPosition(const engine::Vec3& position);  // beside the building's own
    const engine::Vec3& GetPosition() const { return _position; }
    Model& SetScale(const engine::Vec3& scale);
    const engine::Vec3& GetScale() const { return _scale; }
    Model& SetAngle(const engine::Vec3& degrees);
    const engine::Vec3& GetAngle() const { return _angle; }
    Model& SetColor(const engine::Color& color);
    const engine::Color& GetColor() const { return _color; }
    Model& SetPatternTex(const std::string& name);  // of this model alone; empty for none
    Model& SetDamaged(float ratio);

private:
    friend class ModelComponent;

    void Show(engine::SceneObject& instance);
    void UpdateActive();
    void UpdateColor();
    void UpdatePatternTex();
    void UpdateDamaged();
    void UpdateHalfBuilt();

    std::string _key;
    std::string _modelPath;
    ModelComponent* _parent = nullptr;  // null once nobody shows it any more
    LoadState _state = LoadState::None;
    bool _isValid = false;  // asked for again since the last BeginLoad
    bool _isActive = true;
    engine::Vec3 _position{0};
    engine::Vec3 _scale{1};
    engine::Vec3 _angle{0};
    engine::Color _color;
    std::string _patternName;
    std::shared_ptr<engine::Texture> _patternTex;
    float _damaged = 0;
    engine::Ref<engine::SceneObject> _object;
    Render::RendererProxy _rendererProxy;
};
using ModelPtr = std::shared_ptr<Model>;

// The models that a building is put together from, by names in a tree of categories: "Wall", and in it "South". They
// come when they are loaded. What is set for a category holds for all in it: colours are multiplied, of damages the
// worst counts, and something is hidden when any category around it is.
//
//   models.BeginLoad();
//   models.Load("lid", "chest_lid")->SetPosition(middle);
//   models.EndLoad();  // what was not asked for again goes
class ModelComponent : public engine::Referable {
public:
    ModelComponent(engine::SceneObject& parent, int randomSeed);
    ~ModelComponent();
    ModelComponent(const ModelComponent&) = delete;
    ModelComponent& operator=(const ModelComponent&) = delete;

    engine::Signal<bool> LoadCompleted;  // nothing is on its way any more; false when something is missing
    engine::Signal<> Unloaded;
    engine::Signal<Model&> ModelLoaded;  // or could not be
    engine::Signal<Model&> ModelUnloaded;
    engine::Signal<> MaterialPropertyChanged;  // the colour or the damage

    static const ModelPtr& InvalidModel();

    // What the design data calls `modelKey`; a postfix names a variant. An empty key removes the model.
    ModelPtr Load(const std::string& key, std::string_view modelKey, std::string_view modelPostfix = {},
                  std::string_view category = {});
    // By the path of its template, below "Models/" or as it stands.
    ModelPtr PathLoad(const std::string& key, const std::string& modelPath, std::string_view category = {},
                      bool isFullPath = false);
    void Unload(std::string_view key) { UnloadModel(key); }
    void Unload(std::string_view category, std::string_view key);
    void BeginLoad();
    void EndLoad();
    void Clear();
    void Reset(engine::SceneObject& parent);  // clears, and shows its models on another object from now on

    const ModelPtr& GetModel(std::string_view key) const;
    const ModelPtr& GetModel(std::string_view category, std::string_view key) const;
    ModelComponent* GetCategory(std::string_view category, bool make);  // null when there is none and none is made
    ModelComponent* GetCategory(int index) const { return _childs[static_cast<std::size_t>(index)].get(); }
    int ChildCount() const { return static_cast<int>(_childs.size()); }
    int Count() const { return static_cast<int>(_components.size()); }
    const std::string& Category() const { return _category; }  // empty for the root
    engine::SceneObject* Parent() const { return _parent; }

    void SetActive(bool isActive);
    void SetColor(const engine::Color& color);
    const engine::Color& Color() const { return _color; }
    void SetDamaged(float ratio);
    void SetHalfBuilt(bool isHalfBuilt);
    void SetPatternTex(const std::string& name);  // an empty name keeps what there is
    void SetPatternTex(std::shared_ptr<engine::Texture> texture);
    void DoAllModels(const std::function<void(Model&)>& action);
    void ShareMaterials();  // of all that is loaded now: from here on it has to be coloured alike

    // Paths of templates; empty for a model that the design data lacks. The seed picks one of several variants.
    static std::string GetAssetPath(std::string_view modelKey, std::string_view sub, int randomSeed);
    static std::string GetPreviewAssetPath(std::string_view modelKey, int randomSeed);
    static std::string GetPatternTexturePath(std::string_view texture);

private:
    friend class Model;

    ModelPtr LoadModel(const std::string& key, const std::string& modelPath, bool isFullPath);
    void UnloadModel(std::string_view key);
    void UnloadResourse(Model& model);
    void LoadResource(const ModelPtr& model, bool isFullPath);
    void OnAssetLoaded(Model& model);
    void OnAssetUnloaded(Model& model);
    void GetLoadState(bool& isLoading, bool& isSuccess) const;
    void CheckLoadComplete();

    engine::Ref<engine::SceneObject> _parent;
    int _randomSeed = 0;
    std::string _category;
    ModelComponent* _parentComponent = nullptr;
    std::string _namePrefix;
    std::vector<ModelPtr> _components;
    std::vector<std::unique_ptr<ModelComponent>> _childs;
    bool _active = true;
    engine::Color _color;
    float _damaged = 0;
    bool _isHalfBuilt = false;
    std::shared_ptr<engine::Texture> _patternTex;
};
