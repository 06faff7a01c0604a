#pragma once

#include "core/Point2.h"
#include "items/ItemData.h"
#include "player/EntityRef.h"
#include "render/DistantView.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class Artifact;
class ArtifactAddonController;
class ArtifactAddonSelector;
class ModularArtifact;
class Selectable;

// Where the owner of a house arranges its doors and windows: he looks at it from afar, without its roof. What he has
// changed is sent when he closes the screen or walks away.
class ArtifactGodModeGroup : public UIBase {
public:
    void Open(Artifact& artifact);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ArtifactGodModeGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;
    void Open() override {}  // it needs to know which house

private:
    static constexpr float HouseZoom = 0.7f;

    ModularArtifact* House() const;  // with walls; else null
    void OnChangeArtifactDisplay(const Artifact& artifact);
    void OnPlayerTileChange(const Point2& tile) const;
    void SetSelectedAddonName(const Logic::Item::ItemPtr& item);

    engine::Ref<Selectable> _closeButton;
    engine::Ref<ArtifactAddonController> _artifactAddonController;
    engine::Ref<ArtifactAddonSelector> _artifactAddonSelector;
    engine::Ref<engine::ui::Label> _selectedAddonNameLabel;

    EntityRef<Artifact> _artifact;
    DistantView _view{HouseZoom};
};
