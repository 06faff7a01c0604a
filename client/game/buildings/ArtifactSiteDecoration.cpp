/*
 * Shows the icon of a building's blueprint and fades it by its alpha. Enabling starts it
 * transparent and fades it in; later calls to Visible start a tween just when the flag they share
 * changes.
 */
#include "buildings/ArtifactSiteDecoration.h"

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"

REFLECT_COMPONENT(ArtifactSiteDecoration, engine::Component, FIELDS(_icon), CALLS())

namespace {
constexpr float FadeTime = 0.2f, Delay = 1;
}

void ArtifactSiteDecoration::Set(const Artifact& artifact) {
    if (_icon && artifact.Blueprint)
        _icon->SetSpriteName(artifact.Blueprint->Icon);
}

void ArtifactSiteDecoration::OnEnable() {
    _isVisible = true;
    if (auto* widget = Object().Get<engine::ui::Widget>())
        widget->SetAlpha(0);
    engine::ui::TweenAlpha::Begin(Object(), FadeTime, 1).Delay = Delay;
}

void ArtifactSiteDecoration::Visible(bool isVisible) {
    // Fading in waits 1 second and then takes 0.2; fading out starts at once.
    if (std::exchange(_isVisible, isVisible) != isVisible)
        engine::ui::TweenAlpha::Begin(Object(), FadeTime, isVisible ? 1.0f : 0.0f).Delay = isVisible ? Delay : 0;
}
