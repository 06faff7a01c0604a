#pragma once

#include <memory>

#include "render/materials/RendererProxy.h"
#include "world/ImmovableBase.h"

class KSprite;
class NaturalComponent;

// A tree, a rock or another thing of the wild.
class NaturalObject : public ImmovableBase {
public:
    std::string GetName() const override;

    // It leaves its tile: at once when the whole chunk is cleared, else as players expect to see it.
    virtual void OnRemoved(bool fastRemove) = 0;

    // A thing that was marked when it went must not pass the mark on to the next one that is shown in its place.
    void OnDisable() override;

    REFLECTED_COMPONENT(NaturalObject)
};

// One that is a flat picture.
class NaturalSpriteObject : public NaturalObject {
public:
    ::KSprite* KSprite = nullptr;  // shows it, and exists as long as this
    engine::Vec3 InteractionOffset{0};

    NaturalSpriteObject();
    ~NaturalSpriteObject() override;

    ::NaturalComponent* NaturalComponent() const { return _naturalComponent.get(); }  // what it does, or null
    void SetNaturalComponent(std::unique_ptr<::NaturalComponent> component);

    engine::Vec3 InteractionPosition() override;
    float InteractionDistance() const override;
    engine::Color GetDefaultColor() const override;
    void SetColor(const engine::Color& color) override;
    void OnRemoved(bool fastRemove) override;
    void OnDisable() override;

    REFLECTED_COMPONENT(NaturalSpriteObject)

private:
    std::unique_ptr<::NaturalComponent> _naturalComponent;
};

// One with a model of its own, which goes back to the StaticObjectPool.
class NaturalPrefabObject : public NaturalObject {
public:
    std::string PoolName;

    float InteractionDistance() const override { return DistanceFromCollider(Object()); }
    void SetColor(const engine::Color& color) override;
    void SetThreeColor(const ThreeColor& threeColor);
    void OnRemoved(bool fastRemove) override;

    REFLECTED_COMPONENT(NaturalPrefabObject)

private:
    Render::RendererProxy& RendererProxy();

    Render::RendererProxy _rendererProxy;
};
