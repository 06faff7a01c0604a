#pragma once

#include "ui/UIBase.h"

// The map around the player, on the HUD. A tap opens the world map.
class MinimapGroup : public UIBase {
public:
    void AttachMapContext();  // the world map gives it back when it closes
    static void OpenWorldMap();
    engine::SceneObject* GetTouchTransform() const { return _minimapTouchBox; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MinimapGroup)

private:
    engine::Ref<engine::SceneObject> _minimapTouchBox;
    engine::Ref<engine::SceneObject> _attachDock;
};
