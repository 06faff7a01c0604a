/*
 * Gives a whole object tree one layer, from the top down.
 */
#include "core/LayerHelper.h"

#include "engine/objects/SceneObject.h"

namespace Utils {

void LayerHelper::SetLayer(engine::SceneObject& object, int layer,
                           const std::function<bool(const engine::SceneObject&)>& filter) {
    object.SetLayer(layer);
    // The filter is asked about children only; the object first passed in gets the layer
    // regardless.
    for (engine::SceneObject* child : object.Children())
        if (!filter || !filter(*child))
            SetLayer(*child, layer, filter);
}
}
