/*
 * Loads the models a building is put together from and keeps them in a tree of categories. A load
 * finds or makes the category, then the model under its key, and requests the asset; when that
 * arrives, Model::Show gives the new instance the values set so far. Values live in the model and
 * in the categories around it, and the Update methods combine them by walking up the
 * _parentComponent chain. News of loads and unloads goes up the same chain. A rebuild calls
 * BeginLoad, loads what it still wants, and EndLoad removes the rest.
 */
#include "buildings/ModelComponent.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "assets/AssetBundleManager.h"
#include "buildings/ArtifactUtil.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "gamedata/Artifacts.h"

using engine::Color;
using engine::Concat;
using engine::SceneObject;
using engine::Vec3;

namespace {
Color Multiply(const Color& a, const Color& b) {
    return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A};
}

// Picks one file name by the seed, so the same seed gives the same variant each time: seed -7 with
// three names is 7 % 3 = 1, the second one. Null when there is no record or it lists no files,
// which also keeps the modulo from dividing by zero.
const std::string* FileOf(const Yaml::ArtifactModel* record, int seed) {
    if (!record || record->file_names.empty())
        return nullptr;
    return &record->file_names[static_cast<std::size_t>(std::abs(static_cast<long>(seed))) % record->file_names.size()];
}
}

// --- One model

SceneObject* Model::GetObject() const {
    // An instance counts only in the Success state; in other states the setters below merely store
    // their value, and Show applies it later.
    return _state == LoadState::Success ? _object.Get() : nullptr;
}

Model& Model::SetActive(bool isActive) {
    _isActive = isActive;
    UpdateActive();
    return *this;
}
Model& Model::SetPosition(const Vec3& position) {
    _position = position;
    if (SceneObject* object = GetObject())
        object->Place().SetLocalPosition(position);
    return *this;
}
Model& Model::SetScale(const Vec3& scale) {
    _scale = scale;
    if (SceneObject* object = GetObject())
        object->Place().SetLocalScale(scale);
    return *this;
}
Model& Model::SetAngle(const Vec3& degrees) {
    _angle = degrees;
    if (SceneObject* object = GetObject())
        object->Place().SetLocalEulerAngles(degrees);
    return *this;
}
Model& Model::SetColor(const Color& color) {
    _color = color;
    UpdateColor();
    return *this;
}
Model& Model::SetDamaged(float ratio) {
    _damaged = ratio;
    UpdateDamaged();
    return *this;
}
Model& Model::SetPatternTex(const std::string& name) {
    _patternName = name;
    if (name.empty()) {
        _patternTex = nullptr;
        UpdatePatternTex();
    } else if (!IsNull()) {
        AssetBundleManager::RequestAsset<engine::Texture>(
            *this, ModelComponent::GetPatternTexturePath(name),
            [this, name](const std::shared_ptr<engine::Texture>& texture) {
                // A later call may have changed the name while this texture was on its way; the
                // late answer is then dropped.
                if (_patternName != name)
                    return;
                _patternTex = texture;
                UpdatePatternTex();
            });
    }
    return *this;
}

void Model::Show(SceneObject& instance) {
    if (_object)
        engine::Destroy(*_object);
    // Has to come before the updates below: they go through GetObject, which gives null in any
    // other state.
    _state = LoadState::Success;
    _object = &instance;
    _rendererProxy.UpdateRenderers(instance, false, true);
    UpdateActive();
    SetPosition(_position).SetScale(_scale).SetAngle(_angle);
    UpdateColor();
    UpdatePatternTex();
    UpdateDamaged();
    UpdateHalfBuilt();
}

void Model::UpdateActive() {
    SceneObject* object = GetObject();
    if (!object)
        return;
    bool isActive = _isActive;
    for (const ModelComponent* around = _parent; around; around = around->_parentComponent)
        isActive &= around->_active;
    object->SetActive(isActive);
}

// A red of 0.5 in the model, 0.5 in its category and 1 in the root gives 0.5 * 0.5 * 1 = 0.25. The
// stored colours stay untouched, so repeated updates do not pile up.
void Model::UpdateColor() {
    if (!GetObject())
        return;
    Color color = _color;
    for (const ModelComponent* around = _parent; around; around = around->_parentComponent)
        color = Multiply(color, around->_color);
    _rendererProxy.SetColor(color);
}

// Starts at no less than 0, so a negative ratio counts as undamaged; 0.2 in the model and 0.6 in a
// category around it give 0.6.
void Model::UpdateDamaged() {
    if (!GetObject())
        return;
    float damaged = std::max(_damaged, 0.0f);
    for (const ModelComponent* around = _parent; around; around = around->_parentComponent)
        damaged = std::max(damaged, around->_damaged);
    _rendererProxy.SetDamaged(damaged);
}

void Model::UpdateHalfBuilt() {
    if (!GetObject())
        return;
    bool isHalfBuilt = false;
    for (const ModelComponent* around = _parent; around; around = around->_parentComponent)
        isHalfBuilt |= around->_isHalfBuilt;
    _rendererProxy.SetHalfBuilt(isHalfBuilt);
}

// The model's own texture wins, then that of the nearest category that has one; with none, null
// goes to the proxy.
void Model::UpdatePatternTex() {
    if (!GetObject())
        return;
    std::shared_ptr<engine::Texture> texture = _patternTex;
    for (const ModelComponent* around = _parent; around && !texture; around = around->_parentComponent)
        texture = around->_patternTex;
    _rendererProxy.SetPatternTex(std::move(texture));
}

// --- The tree

ModelComponent::ModelComponent(SceneObject& parent, int randomSeed) : _parent(&parent), _randomSeed(randomSeed) {}

// Callers may hold a ModelPtr for longer than this component lives. Cutting the link keeps its
// Update methods from walking through a destroyed parent.
ModelComponent::~ModelComponent() {
    for (const ModelPtr& model : _components)
        model->_parent = nullptr;
}

const ModelPtr& ModelComponent::InvalidModel() {
    static const ModelPtr invalid = std::make_shared<Model>();
    return invalid;
}

// For path "Props", file "lid" and sub "open" this gives "Props/lid_open.prefab", and without a
// sub "Props/lid.prefab".
std::string ModelComponent::GetAssetPath(std::string_view modelKey, std::string_view sub, int randomSeed) {
    const auto record = Yaml::ArtifactModelDict::Get(modelKey);
    const std::string* file = FileOf(record.get(), randomSeed);
    if (!file)
        return {};
    return sub.empty() ? Concat(record->path, '/', *file, ".prefab")
                       : Concat(record->path, '/', *file, '_', sub, ".prefab");
}

std::string ModelComponent::GetPreviewAssetPath(std::string_view modelKey, int randomSeed) {
    const auto record = Yaml::ArtifactModelDict::Get(modelKey);
    const std::string* file = FileOf(record.get(), randomSeed);
    return file ? Concat(record->path, "/preview/preview_", *file, ".prefab") : std::string();
}

std::string ModelComponent::GetPatternTexturePath(std::string_view texture) {
    return Concat("Models/Prop/pattern/", texture, ".psd");
}

// Looks only among the direct children; a name is compared as a whole and not split at slashes.
ModelComponent* ModelComponent::GetCategory(std::string_view category, bool make) {
    if (category.empty())
        return this;
    const auto found = std::ranges::find(_childs, category, &ModelComponent::_category);
    if (found != _childs.end())
        return found->get();
    if (!make || !_parent)
        return nullptr;
    // The seed of 0 matters only when Load is called on the child itself: Load picks the file with
    // the seed of the component it is called on, before PathLoad goes down to the category.
    ModelComponent& child = *_childs.emplace_back(std::make_unique<ModelComponent>(*_parent, 0));
    child._category = category;
    child._parentComponent = this;
    // Prefixes grow with depth: "Wall/" in the root's child, "Wall/South/" below that, and a model
    // "lid" there is named "Wall/South/lid".
    child._namePrefix = Concat(_namePrefix, category, '/');
    return &child;
}

const ModelPtr& ModelComponent::GetModel(std::string_view key) const {
    const auto found =
        std::ranges::find(_components, key, [](const ModelPtr& model) -> std::string_view { return model->_key; });
    return found == _components.end() ? InvalidModel() : *found;
}

const ModelPtr& ModelComponent::GetModel(std::string_view category, std::string_view key) const {
    const ModelComponent* holder = const_cast<ModelComponent*>(this)->GetCategory(category, false);
    return holder ? holder->GetModel(key) : InvalidModel();
}

ModelPtr ModelComponent::Load(const std::string& key, std::string_view modelKey, std::string_view modelPostfix,
                              std::string_view category) {
    return PathLoad(key, GetAssetPath(modelKey, modelPostfix, _randomSeed), category);
}

ModelPtr ModelComponent::PathLoad(const std::string& key, const std::string& modelPath, std::string_view category,
                                  bool isFullPath) {
    ModelComponent* holder = GetCategory(category, true);
    return holder ? holder->LoadModel(key, modelPath, isFullPath) : InvalidModel();
}

void ModelComponent::Unload(std::string_view category, std::string_view key) {
    if (ModelComponent* holder = GetCategory(category, false))
        holder->UnloadModel(key);
}

// Creates the model, keeps it or swaps its asset. With the same path as before, the instance stays
// and is only marked as wanted. With another path the old instance goes but the Model object
// stays, and with it the pointers that callers hold and the values they set.
ModelPtr ModelComponent::LoadModel(const std::string& key, const std::string& modelPath, bool isFullPath) {
    if (modelPath.empty()) {
        UnloadModel(key);
        return InvalidModel();
    }
    ModelPtr model = GetModel(key);
    if (model->IsNull()) {
        model = _components.emplace_back(std::make_shared<Model>(key));
        model->_parent = this;
        model->_modelPath = modelPath;
    } else if (model->_modelPath != modelPath) {
        UnloadResourse(*model);
    }
    // Reached after a change of path: back to None, or LoadResource would not ask for the new
    // asset.
    if (model->_state == Model::LoadState::Unload) {
        model->_state = Model::LoadState::None;
        model->_modelPath = modelPath;
    }
    model->_isValid = true;
    LoadResource(model, isFullPath);
    return model;
}

void ModelComponent::LoadResource(const ModelPtr& model, bool isFullPath) {
    // Loading, loaded or failed already: the asset is not asked for twice. A failed one is tried
    // again only with another path or after the model was removed.
    if (model->_state != Model::LoadState::None)
        return;
    model->_state = Model::LoadState::Loading;
    const std::string path = isFullPath ? model->_modelPath : ArtifactUtil::GetAssetDirectory(model->_modelPath);
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, path, [this, model, wanted = model->_modelPath](const std::shared_ptr<engine::Document>& pattern) {
            // The path can change while the request runs. Going from A to B and back to A leaves
            // two answers for A, and the Success state makes the second one do nothing.
            if (!_parent || model->_modelPath != wanted || model->_state == Model::LoadState::Success)
                return;
            if (model->_state == Model::LoadState::Loading && pattern) {
                SceneObject& instance = pattern->Build(_parent);
                instance.Name = Concat(_namePrefix, model->_key);
                model->Show(instance);
            } else if (model->_state == Model::LoadState::Loading) {
                model->_state = Model::LoadState::Fail;
            }
            OnAssetLoaded(*model);
        });
}

// Tells this component of the model, then each one above it up to the root. The check for
// completion comes last, so the outer components announce theirs first.
void ModelComponent::OnAssetLoaded(Model& model) {
    ModelLoaded(model);
    if (_parentComponent)
        _parentComponent->OnAssetLoaded(model);
    CheckLoadComplete();
}

void ModelComponent::OnAssetUnloaded(Model& model) {
    ModelUnloaded(model);
    if (_parentComponent)
        _parentComponent->OnAssetUnloaded(model);
    Unloaded();
}

void ModelComponent::GetLoadState(bool& isLoading, bool& isSuccess) const {
    for (const ModelPtr& model : _components) {
        if (model->_state == Model::LoadState::None || model->_state == Model::LoadState::Loading) {
            isLoading = true;
            return;
        }
        isSuccess &= model->_state != Model::LoadState::Fail;
    }
}

void ModelComponent::CheckLoadComplete() {
    bool isLoading = false, isSuccess = true;
    GetLoadState(isLoading, isSuccess);
    for (const auto& child : _childs)
        if (!isLoading)
            child->GetLoadState(isLoading, isSuccess);
    if (!isLoading)
        LoadCompleted(isSuccess);
}

void ModelComponent::UnloadResourse(Model& model) {
    // Has to be fetched before the state changes, since GetObject returns null outside Success.
    SceneObject* object = model.GetObject();
    model._state = Model::LoadState::Unload;
    // A model still loading or failed has no instance: it changes state but sends no unload
    // signal.
    if (!object)
        return;
    object->SetActive(false);  // it is there until the end of the frame
    engine::Destroy(*object);
    model._object = nullptr;
    OnAssetUnloaded(model);
}

void ModelComponent::UnloadModel(std::string_view key) {
    // The copy keeps the model alive while listeners hear of the unload and while the vector drops
    // its own pointer.
    const ModelPtr model = GetModel(key);
    if (model->IsNull())
        return;
    UnloadResourse(*model);
    model->_parent = nullptr;
    std::erase(_components, model);
}

void ModelComponent::BeginLoad() {
    for (const ModelPtr& model : _components)
        model->_isValid = false;
    for (const auto& child : _childs)
        child->BeginLoad();
}

void ModelComponent::EndLoad() {
    // A copy, because UnloadModel erases from _components; reversed, so the models added last go
    // first.
    const std::vector<ModelPtr> all(_components.rbegin(), _components.rend());
    for (const ModelPtr& model : all)
        if (!model->_isValid)
            UnloadModel(model->_key);
    for (const auto& child : _childs)
        child->EndLoad();
}

void ModelComponent::Clear() {
    for (const ModelPtr& model : std::exchange(_components, {})) {
        UnloadResourse(*model);
        model->_parent = nullptr;
    }
    for (const auto& child : _childs)
        child->Clear();
}

void ModelComponent::Reset(SceneObject& parent) {
    // Comes before _parentComponent is cleared, so that the components above still hear of the
    // unloads.
    Clear();
    _childs.clear();
    _category.clear();
    _parentComponent = nullptr;
    _parent = &parent;
}

void ModelComponent::DoAllModels(const std::function<void(Model&)>& action) {
    if (!action)
        return;
    // Runs over a copy, so an action that loads or unloads models does not upset the loop.
    for (const ModelPtr& model : std::vector(_components))
        action(*model);
    for (const auto& child : _childs)
        child->DoAllModels(action);
}

void ModelComponent::ShareMaterials() {
    Render::RendererProxy::SharedCopies copies;
    DoAllModels([&](Model& model) { model._rendererProxy.SetMaterialsToBeShared(copies); });
}

void ModelComponent::SetActive(bool isActive) {
    if (std::exchange(_active, isActive) != isActive)
        DoAllModels([](Model& model) { model.UpdateActive(); });
}

void ModelComponent::SetColor(const engine::Color& color) {
    if (_color == color)
        return;
    _color = color;
    MaterialPropertyChanged();
    DoAllModels([](Model& model) { model.UpdateColor(); });
}

void ModelComponent::SetDamaged(float ratio) {
    if (std::abs(_damaged - ratio) < 1e-5f)
        return;
    _damaged = ratio;
    MaterialPropertyChanged();
    DoAllModels([](Model& model) { model.UpdateDamaged(); });
}

void ModelComponent::SetHalfBuilt(bool isHalfBuilt) {
    if (std::exchange(_isHalfBuilt, isHalfBuilt) != isHalfBuilt)
        DoAllModels([](Model& model) { model.UpdateHalfBuilt(); });
}

void ModelComponent::SetPatternTex(const std::string& name) {
    if (name.empty())
        return;
    AssetBundleManager::RequestAsset<engine::Texture>(*this, GetPatternTexturePath(name),
                                                      [this](const std::shared_ptr<engine::Texture>& texture) {
                                                          // A texture that could not be loaded leaves the
                                                          // present one in place.
                                                          if (texture)
                                                              SetPatternTex(texture);
                                                      });
}

void ModelComponent::SetPatternTex(std::shared_ptr<engine::Texture> texture) {
    if (_patternTex == texture)
        return;
    _patternTex = std::move(texture);
    DoAllModels([](Model& model) { model.UpdatePatternTex(); });
}
