/*
 * Changes the look of a group of renderers without writing to their original materials. The
 * setters store a value and, if it differs, call UpdateMaterials. That puts the originals back
 * when all values are neutral, and otherwise writes the values into working copies, made when
 * first needed. SetMaterialsToBeShared replaces these copies with ones from a common map, so that
 * several proxies can write to the same materials.
 */
#include "render/materials/RendererProxy.h"

#include <algorithm>

#include "core/LayerHelper.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "render/materials/ShaderLibrary.h"
#include "world/TerrainA6.h"

using engine::Color;
using engine::Material;
using Utils::LayerHelper;

namespace Render {
namespace {
constexpr Color White{1, 1, 1, 1};
constexpr Color Black{0, 0, 0, 1};

bool IsSame(const Color& a, const Color& b) {
    const engine::Vec4 difference(a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A);
    // The squared distance is compared, so colours less than about 0.00001 apart count as equal
    // and cause no new write.
    return glm::dot(difference, difference) < 9.99999944e-11f;
}
template <class T>
bool IsSame(const T& a, const T& b) {
    // Other types must match exactly; textures are compared by pointer, not by content.
    return a == b;
}

// The top of the shape in its own space: damage climbs up from the ground.
float HeightOf(const engine::Renderer& renderer) {
    constexpr float WithoutShape = 200;
    const engine::Bounds box = renderer.LocalBounds();
    // The top is measured from the object's origin, not from the bottom of the box: a box from -10
    // to 50 gives 50.
    return box.Max.y > box.Min.y ? box.Max.y : WithoutShape;
}
}

RendererProxy::~RendererProxy() = default;

void RendererProxy::Clear() {
    // Only the list is dropped. The renderers keep the materials they show, and the stored values
    // remain for renderers added later.
    _rendererSets.clear();
}

void RendererProxy::UpdateRenderers(engine::SceneObject& target, bool isAnimal, bool isProp) {
    Clear();
    Add(target.GetAllInChildren<engine::Renderer>(), isAnimal, isProp || target.Layer() == LayerHelper::PropLayer);
}

bool RendererProxy::IsColorable(const engine::Renderer* renderer, bool skipDefaultLayer) {
    if (!renderer || (skipDefaultLayer && renderer->Object().Layer() == LayerHelper::DefaultLayer))
        return false;
    const auto material = renderer->SharedMaterial();
    return material && material->Has("_Color");
}

void RendererProxy::Add(const std::vector<engine::Renderer*>& renderers, bool isAnimal, bool skipDefaultLayer) {
    for (engine::Renderer* renderer : renderers)
        if (IsColorable(renderer, skipDefaultLayer))
            _rendererSets.push_back({renderer, renderer->SharedMaterials(), {}, HeightOf(*renderer), isAnimal});
    // Newcomers take on the values that are already set.
    if (isAnimal || !IsNeutral())
        UpdateMaterials();
}

void RendererProxy::Remove(const std::vector<engine::Renderer*>& renderers) {
    std::erase_if(_rendererSets,
                  [&](const RendererSet& set) { return std::ranges::count(renderers, set.Renderer.Get()); });
}

template <class T>
void RendererProxy::Change(T& value, const T& newValue) {
    // The comparison is with the value stored last, so a slow fade in tiny steps still gets
    // through once the steps add up.
    if (IsSame(value, newValue))
        return;
    value = newValue;
    UpdateMaterials();
}

void RendererProxy::SetColor(const Color& color) {
    Change(_color, color);
}
void RendererProxy::SetSubColor(const Color& color) {
    // The flag must be set before Change, which writes the materials at once and needs it. It is
    // never taken back, so a later return to gray is written too.
    _subColorModified |= !IsSame(_subColor, color);
    Change(_subColor, color);
}
void RendererProxy::SetThreeColor(const ThreeColor& threeColor) {
    _threeColorModified |= _threeColor != threeColor;
    Change(_threeColor, threeColor);
}
void RendererProxy::SetTransition(std::shared_ptr<engine::Texture> texture, float transition) {
    // Both values are checked and stored together, so that the materials are written once and not
    // twice.
    if (_transitionTex == texture && _transition == transition)
        return;
    _transitionTex = std::move(texture);
    _transition = transition;
    UpdateMaterials();
}
void RendererProxy::SetPatternTex(std::shared_ptr<engine::Texture> texture) {
    Change(_patternTex, texture);
}
void RendererProxy::SetDamaged(float ratio) {
    Change(_damagedRatio, ratio);
}
void RendererProxy::SetRimLight(const Color& color) {
    Change(_rimLight, color);
}

void RendererProxy::SetHalfBuilt(bool isHalfBuilt) {
    Change(_isHalfBuilt, isHalfBuilt);
}

void RendererProxy::SetMaterialsToBeShared(SharedCopies& copies) {
    for (RendererSet& set : _rendererSets) {
        // This must be asked before the copies are replaced, or a renderer showing them would look
        // as if somebody else had changed its material.
        const bool isWorking = set.Renderer && set.Renderer->SharedMaterials() == set.Working;
        set.Working.clear();
        for (const auto& original : set.Originals) {
            // The first proxy with this original leaves an empty entry here and fills it; later
            // ones find the copy. Since the last writer wins, proxies that share copies should
            // hold the same values.
            auto& copy = copies[original];
            if (!copy)
                copy = std::make_shared<Material>(*original);
            set.Working.push_back(copy);
        }
        if (isWorking)
            set.Renderer->SetSharedMaterials(set.Working);
    }
    UpdateMaterials();
}

bool RendererProxy::IsNeutral() const {
    // Every value that Write depends on has to be asked here. With one left out, a change to it
    // alone would bring back the originals and not be seen.
    return IsSame(_color, White) && IsSame(_subColor, ThreeColor::Gray) && _threeColor == ThreeColor() &&
           _transition <= 0 && !_patternTex && _damagedRatio <= 0 && IsSame(_rimLight, Black) && !_isHalfBuilt;
}

void RendererProxy::UpdateMaterials() {
    for (RendererSet& set : _rendererSets) {
        if (!set.Renderer)
            continue;
        // Somebody else gave it another material: changes go on top of that one.
        const auto& shown = set.Renderer->SharedMaterials();
        if (shown != set.Originals && shown != set.Working) {
            set.Originals = shown;
            // Empty copies make Write start again from the new originals.
            set.Working.clear();
        }
        // The working copies are kept meanwhile, so the next change can use them again.
        if (IsNeutral())
            set.Renderer->SetSharedMaterials(set.Originals);
        else
            Write(set);
    }
}

void RendererProxy::Write(RendererSet& set) const {
    // Copies and originals must have the same order and length, because the loop below pairs them
    // by index.
    if (set.Working.empty())
        for (const auto& original : set.Originals)
            set.Working.push_back(std::make_shared<Material>(*original));
    for (std::size_t i = 0; i < set.Working.size(); ++i)
        Write(*set.Originals[i], *set.Working[i], set);
    set.Renderer->SetSharedMaterials(set.Working);
}

void RendererProxy::Write(const Material& original, Material& material, const RendererSet& set) const {
    // Alpha decides first: 0 is invisible, 0.5 is transparent even when half built, and only an
    // opaque object becomes two-sided. The choice starts from the original's shader, so repeated
    // writes don't stack one variant on another.
    const auto& shader = _color.A <= 0  ? ShaderLibrary::GetInvisible()
                         : _color.A < 1 ? ShaderLibrary::GetTransparent(original.SharedShader())
                         : _isHalfBuilt ? ShaderLibrary::GetTwoSided(original.SharedShader())
                                        : original.SharedShader();
    if (material.SharedShader() != shader)
        material.SetShader(shader);
    material.Set("_Color", _color);
    // Until somebody sets another colour, the copy keeps the one that came with the original.
    if (_subColorModified)
        material.Set("_SubColor", _subColor);
    if (_threeColorModified) {
        material.Set("_ThreeColor_1", _threeColor[0]);
        material.Set("_ThreeColor_2", _threeColor[1]);
        material.Set("_ThreeColor_3", _threeColor[2]);
    }
    // The copy lives on between writes, so keywords are also switched off and not only on.
    material.SetKeyword("TRANSITION_ON", _transition > 0);
    if (_transition > 0) {
        material.Set("_TransTex", _transitionTex);
        material.Set("_Transition", _transition);
    }
    // The copy may still hold a pattern from before. Without one set here it gets the original's
    // back, or loses it if the original has none.
    if (_patternTex)
        material.Set("_PatternTex", _patternTex);
    else if (const auto own = original.Texture("_PatternTex"))
        material.Set("_PatternTex", own);
    else
        material.Remove("_PatternTex");

    // Animals and things use different keywords for the same ratio; the texture and height below
    // are for things only.
    material.SetKeyword(set.IsAnimal ? "_ANIMALAGING_ON" : "_DAMAGED_ON", _damagedRatio > 0);
    material.Set("_DamageRatio", _damagedRatio);
    if (_damagedRatio > 0 && !set.IsAnimal) {
        constexpr float PixelsPerPicture = 128;
        const auto picture = material.Texture("_MainTex");
        material.Set("_DamageTex", TerrainA6::GetDamagedPropTexture());
        material.Set("_MaxHeight", set.MaxHeight);
        // A picture 256 pixels wide gives a scale of 2, one of 64 gives 0.5.
        material.Set("_DamageTexScale", picture ? static_cast<float>(picture->Width()) / PixelsPerPicture : 1.0f);
    }
    material.SetKeyword("HALF_BUILT_ON", _isHalfBuilt);
    if (_isHalfBuilt) {
        constexpr float Share = 0.55f, Least = 30, Boards = 150;  // nobody builds higher than he stands
        // A height of 100 gives 55; 40 would give 22 and is raised to 30, and 400 would give 220
        // and is held at 150.
        material.Set("_BuiltHeight", std::clamp(set.MaxHeight * Share, Least, Boards));
    }
    // Black stands for no rim light and switches it off.
    material.SetKeyword("_RIMLIGHT_ON", !IsSame(_rimLight, Black));
    material.Set("_RimLightColor", _rimLight);
}
}
