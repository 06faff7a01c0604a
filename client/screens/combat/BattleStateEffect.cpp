/*
 * Draws a dark and a coloured band at the top and the bottom of the screen, slides their pattern
 * sideways and shortens the coloured one as a countdown. Both sprites of a band hang under one
 * parent, so UpdatePosition moves them together. UpdateTimer has to run before UpdatePosition,
 * because both use _ratio and the latter advances it at its end.
 */
#include "combat/BattleStateEffect.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Sprite.h"
#include "ui/UIManager.h"

using engine::Vec3;

REFLECT_COMPONENT(BattleStateEffect, engine::Component, FIELDS(_baseSprite, _speed), CALLS())

BattleStateEffect::SpriteSet BattleStateEffect::MakeBand(bool isTop) const {
    constexpr engine::Color Dark{0, 0, 0, 0.4f};
    SpriteSet band;
    band.Parent = &Object().Owner().Create(isTop ? "Top" : "Bottom", &Object());
    band.Parent->SetLayer(Object().Layer());
    const auto copy = [&] {
        auto* sprite = engine::Clone(_baseSprite->Object(), band.Parent.Get()).Get<engine::ui::Sprite>();
        sprite->Place().SetLocalPosition(Vec3(0));
        if (isTop)
            sprite->SetFlip(engine::ui::Flip::Vertically);
        return sprite;
    };
    band.Background = copy();
    band.Background->SetColor(Dark);
    band.Base = copy();
    // One step above the background, so the dark copy shows where the coloured one has been cut.
    band.Base->SetDepth(_baseSprite->Depth() + 1);
    return band;
}

void BattleStateEffect::OnCreate() {
    _bands = {MakeBand(true), MakeBand(false)};
    _baseSprite->Object().SetActive(false);
    UIManager::AddOnScreenResized(*this, [this] { UpdateSize(); });
}

void BattleStateEffect::OnEnable() {
    UpdateSize();
    ResetTimer();
}

void BattleStateEffect::UpdateSize() {
    const int width = UIManager::ScreenWidth(), tile = _baseSprite->Width();
    const float y = static_cast<float>(UIManager::ScreenHeight() - _baseSprite->Height()) / 2;
    // On a screen 1000 wide with a tile of 100, the bands start at -600 and are 1100 wide. The
    // spare tile lets them run right by up to 100 without baring the left edge.
    const float x = -static_cast<float>(tile) - static_cast<float>(width) / 2;
    _bands[0].BasePosition = {x, y, 0};
    _bands[1].BasePosition = {x, -y, 0};
    for (const SpriteSet& band : _bands) {
        band.Base->SetWidth(width + tile);
        band.Background->SetWidth(width + tile);
    }
    // The widths were just set to full, so a running countdown has to cut the coloured bands
    // again.
    UpdateTimer();
    UpdatePosition();
}

void BattleStateEffect::OnFrame() {
    UpdateTimer();
    UpdatePosition();
}

void BattleStateEffect::UpdatePosition() {
    const float tile = static_cast<float>(_baseSprite->Width());
    for (const SpriteSet& band : _bands)
        band.Parent->Place().SetLocalPosition(band.BasePosition + Vec3(tile * _ratio, 0, 0));
    // The step back by a whole tile does not show in a repeating pattern. At a speed of 0.5 it
    // comes every 2 seconds.
    _ratio = std::fmod(_ratio + engine::Time::Delta * _speed, 1.0f);
}

void BattleStateEffect::StartTimer(float duration) {
    ResetTimer();
    _timerBegin = engine::Time::Now;
    _timerDuration = duration;
}

void BattleStateEffect::ResetTimer() {
    _timerDuration = 0;
    // A finished countdown leaves the coloured sprites disabled, so they need enabling as well as
    // their full width.
    for (const SpriteSet& band : _bands) {
        band.Base->SetWidth(band.Background->Width());
        band.Base->SetEnabled(true);
    }
}

// The coloured band gets shorter and leaves the dark one.
void BattleStateEffect::UpdateTimer() {
    if (_timerDuration <= 0)
        return;
    const float share = (engine::Time::Now - _timerBegin) / _timerDuration;
    const float tile = static_cast<float>(_baseSprite->Width());
    for (const SpriteSet& band : _bands) {
        const float length = static_cast<float>(band.Background->Width()) - tile;
        band.Base->SetEnabled(share <= 1);
        // The parent has moved right by tile * _ratio, and the last term takes that much off
        // again, so the end of the band moves evenly. Half way, with length 1000, tile 100 and
        // _ratio 0.25, the width is 500 + 75 = 575, which ends 600 from the base position.
        if (share <= 1)
            band.Base->SetWidth(static_cast<int>((1 - share) * length + tile * (1 - _ratio)));
    }
    if (share > 1)
        _timerDuration = 0;
}

void BattleStateEffect::SetColor(const engine::Color& color) {
    // Before OnCreate the bands have no sprites, and a colour set then is dropped.
    for (const SpriteSet& band : _bands)
        if (band.Base)
            band.Base->SetColor(color);
}
