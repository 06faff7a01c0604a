#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Sprite;
}
class Artifact;

// Over the site that the player has claimed: what it is to become.
class ArtifactSiteDecoration : public engine::Component {
public:
    void Set(const Artifact& artifact);
    void Visible(bool isVisible);

    void OnEnable() override;

    REFLECTED_COMPONENT(ArtifactSiteDecoration)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    bool _isVisible = true;
};
