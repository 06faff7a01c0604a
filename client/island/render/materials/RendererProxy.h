#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/objects/Ref.h"
#include "render/materials/ThreeColor.h"

namespace engine {
class Material;
class Renderer;
class SceneObject;
class Texture;
}

namespace Render {

// Colours an object of the world: an animal, a building, a plant. It knows the object's renderers and tells their
// materials whenever one of its values changes. An object without any change is drawn with its original materials,
// which it shares with all others of its kind.
//
//   _proxy.UpdateRenderers(Object(), true, false);
//   _proxy.SetColor({1, 1, 1, 0.5f});   // half transparent
class RendererProxy {
public:
    ~RendererProxy();

    bool IsEmpty() const { return _rendererSets.empty(); }
    void Clear();

    // The object's own renderers in place of those before. In a prop, what lies on the default layer stays as it is.
    void UpdateRenderers(engine::SceneObject& target, bool isAnimal, bool isProp);
    void Add(const std::vector<engine::Renderer*>& renderers, bool isAnimal, bool skipDefaultLayer);
    void Remove(const std::vector<engine::Renderer*>& renderers);
    static bool IsColorable(const engine::Renderer* renderer, bool skipDefaultLayer);

    void SetColor(const engine::Color& color);  // its alpha makes the object transparent
    void SetSubColor(const engine::Color& color);
    void SetThreeColor(const ThreeColor& threeColor);
    void SetTransition(std::shared_ptr<engine::Texture> texture, float transition);  // into another look
    void SetPatternTex(std::shared_ptr<engine::Texture> texture);
    void SetDamaged(float ratio);  // of an animal, how old it is
    void SetRimLight(const engine::Color& color);
    void SetHalfBuilt(bool isHalfBuilt);  // its upper part is missing

    // Several objects that are always coloured alike may use the same copies of their materials.
    using SharedCopies = std::map<std::shared_ptr<engine::Material>, std::shared_ptr<engine::Material>>;  // by original
    void SetMaterialsToBeShared(SharedCopies& copies);

private:
    // What a renderer showed before, and what it shows while anything is changed.
    struct RendererSet {
        engine::Ref<engine::Renderer> Renderer;
        std::vector<std::shared_ptr<engine::Material>> Originals;
        std::vector<std::shared_ptr<engine::Material>> Working;  // empty until the first change
        float MaxHeight = -1;
        bool IsAnimal = false;
    };

    template <class T>
    void Change(T& value, const T& newValue);
    bool IsNeutral() const;
    void UpdateMaterials();
    void Write(RendererSet& set) const;
    void Write(const engine::Material& original, engine::Material& material, const RendererSet& set) const;

    engine::Color _color{1, 1, 1, 1};
    engine::Color _subColor = ThreeColor::Gray;
    ThreeColor _threeColor;
    std::shared_ptr<engine::Texture> _transitionTex;
    std::shared_ptr<engine::Texture> _patternTex;
    float _transition = 0;
    float _damagedRatio = 0;
    engine::Color _rimLight{0, 0, 0, 1};
    bool _isHalfBuilt = false;
    bool _subColorModified = false;  // until then the material's own counts
    bool _threeColorModified = false;
    std::vector<RendererSet> _rendererSets;
};
}
