/*
 * Loads an event's material by name from the asset bundles and puts it on a widget once it has
 * arrived.
 */
#include "events/EventPicture.h"

#include "assets/AssetBundleManager.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/text/Concat.h"
#include "engine/ui/TextureWidget.h"

void ShowEventPicture(engine::ui::TextureWidget* texture, std::string_view name) {
    if (!texture || name.empty())
        return;
    AssetBundleManager::RequestAsset<engine::Material>(*texture, engine::Concat("UI/Event/", name, ".mat"),
                                                       [texture](const std::shared_ptr<engine::Material>& picture) {
                                                           // A null picture means that it could not be had; the
                                                           // widget then keeps what it shows.
                                                           if (picture)
                                                               texture->SetMaterial(picture);
                                                       });
}
