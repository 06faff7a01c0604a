#pragma once

#include <string_view>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

class SpriteCollection;
struct SpriteDefinition;

// Shows one sprite of a collection as a flat picture in the world. Sprites that share a material are drawn together.
class SpriteRenderer : public Renderer {
public:
    void SetSprite(std::shared_ptr<const SpriteCollection> collection, int index);
    void SetSprite(std::string_view name);  // of the same collection
    const std::shared_ptr<const SpriteCollection>& Collection() const { return _collection; }
    int Index() const { return _index; }
    const SpriteDefinition* Definition() const;  // null without a sprite

    engine::Color Color() const { return _color; }
    void SetColor(const engine::Color& color);
    Vec2 Scale() const { return _scale; }  // beside that of the object
    void SetScale(Vec2 scale);

    Bounds LocalBounds() const override { return _mesh.Box; }

    // Code may move the vertices, set texture coordinates of the other channels and widen the box; then it calls
    // Changed. They lie lower left, upper left, upper right, lower right.
    Mesh& Shape() { return _mesh; }
    std::vector<Vec3> BaseVertices() const;  // where they are for the sprite as such

    void OnCreate() override;

    REFLECTED_COMPONENT(SpriteRenderer)

protected:
    void AddParts(const Camera& camera, DrawList& list) override;

private:
    void Rebuild();

    std::shared_ptr<const SpriteCollection> _collection;
    std::string _name;  // as documents give it
    int _index = -1;
    engine::Color _color;
    Vec2 _scale{1};
    Mesh _mesh;
};
}
