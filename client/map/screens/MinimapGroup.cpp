/*
 * Docks the shared map view on the HUD and opens the world map, with a click sound, when the touch
 * box is tapped.
 */
#include "map/screens/MinimapGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TouchHandler.h"
#include "map/MapContext.h"
#include "map/screens/WorldMapGroup.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(MinimapGroup, UIBase, FIELDS(_minimapTouchBox, _attachDock), CALLS())

void MinimapGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    engine::ui::EventListener::Get(*_minimapTouchBox).Clicked.Add(*this, [](engine::SceneObject*) {
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
        OpenWorldMap();
    });
    AttachMapContext();
}

void MinimapGroup::AttachMapContext() {
    // Without a map context the dock is left as it is, so this can be called at a time when no map
    // exists.
    if (MapContext::HasInstance())
        MapContext::Instance()->Attach(false, *_attachDock);
}

void MinimapGroup::OpenWorldMap() {
    UIManager::Open<WorldMapGroup>();
}
