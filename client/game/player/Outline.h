#pragma once

#include <memory>

#include "core/MeshCloner.h"
#include "engine/math/Vectors.h"
#include "player/CharacterBehavior.h"
#include "world/VisibleObject.h"

// The coloured line around a character that is marked, or hidden behind something. It fades in and out.
class Outline : public VisibleObject {
public:
    using Renderers = CharacterBehavior::Renderers;

    void Add(const Renderers& renderers) { _meshCloner.Add(Object(), renderers, _material); }
    void Remove(const Renderers& renderers) { _meshCloner.Remove(renderers); }
    void RefreshModel(bool updateMaterial) { _meshCloner.RefreshModel(updateMaterial); }  // the body has changed

    void SetColor(const engine::Color& color);  // however clear it is
    void SetWidth(float width);
    void SkipFade() { SetCurrentAlpha(_targetAlpha); }

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Outline)

protected:
    void OnVisibleChanged(bool visible) override;

private:
    void SetCurrentAlpha(float alpha);

    std::shared_ptr<engine::Material> _material;  // templates share it; each outline has a copy of its own
    engine::Color _color;
    float _currentAlpha = 0;
    float _targetAlpha = 0;
    MeshCloner _meshCloner;
};
