/*
 * Turns one sprite of a collection into a quad with four coloured vertices and hands it to the
 * draw list. Collection and index decide what Definition finds, and Rebuild makes the mesh from
 * that, the scale and the material's texture. Without a valid sprite the mesh stays empty and
 * nothing is drawn.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteCollection.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"

namespace engine {

REFLECT_COMPONENT(SpriteRenderer, Renderer,
                  FIELDS((_collection, "Collection"), (_name, "Sprite"), (_color, "Color"), (_scale, "Scale")), CALLS())

void SpriteRenderer::OnCreate() {
    // Fields read from a document give a name but no index, so it is looked up here; an index set
    // earlier wins.
    if (_collection && _index < 0)
        SetSprite(_collection, _collection->IndexOf(_name));
}

void SpriteRenderer::SetSprite(std::shared_ptr<const SpriteCollection> collection, int index) {
    _collection = std::move(collection);
    _index = index;
    const SpriteDefinition* definition = Definition();
    _name = definition ? definition->Name : "";
    // This comes before Rebuild, which needs the material's texture to work out the coordinates. A
    // material that is already set stays.
    if (_collection && !_collection->Materials.empty() && !SharedMaterial())
        SetSharedMaterial(_collection->Materials[0]);
    Rebuild();
}

void SpriteRenderer::SetSprite(std::string_view name) {
    if (_collection)
        SetSprite(_collection, _collection->IndexOf(name));
}

const SpriteDefinition* SpriteRenderer::Definition() const {
    return _collection && _collection->IsValid(_index) ? &_collection->Sprites[static_cast<std::size_t>(_index)]
                                                       : nullptr;
}

void SpriteRenderer::SetColor(const engine::Color& color) {
    _color = color;
    // Just the colours change, so vertices that code moved through Shape keep their places;
    // SetScale rebuilds and puts them back.
    std::fill(_mesh.Colors.begin(), _mesh.Colors.end(), color);
    _mesh.Changed();
}

void SpriteRenderer::SetScale(Vec2 scale) {
    _scale = scale;
    Rebuild();
}

std::vector<Vec3> SpriteRenderer::BaseVertices() const {
    const SpriteDefinition* definition = Definition();
    if (!definition)
        return {};
    // With 12 units a pixel, scale 1, a sprite of 8 by 8 and the anchor at {4, 0}, the corners run
    // from {-48, 0} to {48, 96}.
    const Vec2 unit = _scale * _collection->UnitsPerPixel;
    const Vec2 low = -definition->Anchor * unit, high = (definition->Pixels.Size() - definition->Anchor) * unit;
    return {{low, 0}, {low.x, high.y, 0}, {high, 0}, {high.x, low.y, 0}};
}

void SpriteRenderer::Rebuild() {
    _mesh.Clear();
    const SpriteDefinition* definition = Definition();
    if (!definition)
        return;
    const auto texture = SharedMaterial() ? SharedMaterial()->Texture("_MainTex") : nullptr;
    const Vec2 size = texture ? texture->Size() : Vec2(1);
    // Pixels become shares of the texture: 8 to 16 in one 32 wide gives 0.25 to 0.5. The corners
    // below must keep the order of BaseVertices.
    const Vec2 low = definition->Pixels.Min() / size, high = definition->Pixels.Max() / size;
    _mesh.Positions = BaseVertices();
    _mesh.Uvs = {low, {low.x, high.y}, high, {high.x, low.y}};
    _mesh.Colors.assign(4, _color);
    _mesh.SetQuads(1);
    _mesh.UpdateBounds();
}

void SpriteRenderer::AddParts(const Camera&, DrawList& list) {
    if (!_mesh.Positions.empty())
        AddMesh(_mesh, {.World = Place().World(), .MayMerge = true}, Place().Position(), list);
}
}
