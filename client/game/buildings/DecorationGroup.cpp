/*
 * Keeps copies of interface patterns over objects in the world. Register clones a pattern and ties
 * it to a parent; each late frame drops the entries whose parent or copy is gone, then places the
 * others where the parent appears on the screen.
 */
#include "buildings/DecorationGroup.h"

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "render/MainCamera.h"
#include "ui/ScreenAreaManager.h"

REFLECT_COMPONENT(DecorationGroup, UIBase, FIELDS(_siteIcon), CALLS())

using engine::SceneObject;

SceneObject* DecorationGroup::Register(SceneObject& parent, const SceneObject* pattern, const Option& option) {
    if (!pattern)
        return nullptr;
    SceneObject& decoration = engine::Clone(*pattern, &Object());
    decoration.SetActive(true);
    _items.push_back({&parent, &decoration, option});
    return &decoration;
}

void DecorationGroup::Stop(const SceneObject* decoration) {
    std::erase_if(_items, [decoration](const Item& item) {
        // A null argument must match nothing: an entry whose copy is already gone would compare
        // equal to it and then be dereferenced.
        if (!decoration || item.Decoration.Get() != decoration)
            return false;
        engine::Destroy(*item.Decoration);
        return true;
    });
}

void DecorationGroup::OnLateFrame() {
    // Comes before the placing, which uses Parent and Decoration without a check.
    std::erase_if(_items, [](const Item& item) {
        const bool isGone = !item.Parent || !item.Parent->IsActive();
        if (isGone && item.Decoration)
            engine::Destroy(*item.Decoration);
        return isGone || !item.Decoration;
    });
    // Beside whoever stands on the spot; farther away it would seem to belong to something else.
    constexpr float Reach = 90;
    for (const Item& item : _items) {
        const engine::Vec3 place = item.Parent->Place().Position() + item.Option.WorldOffset;
        const engine::Vec2 wished(MainCamera::WorldToUIPos(place) + item.Option.UIOffset);
        item.Decoration->SetActive(item.Decoration->Get<ScreenAreaMask>()->Settle(wished, Reach));
    }
}
