/*
 * Lays a copy of a widget's geometry over it and draws that with a glitter material. On reuses or
 * adds the component, and Attach subscribes to the target: PostFill renews the copied geometry,
 * Changed renews the area given to the material. OnFrame sets the play ratio as a global value, so
 * all glitters sweep in step. Detach undoes the subscriptions and empties the overlay, and has to
 * come before a new target or the end.
 */
#include "uikit/effects/Glitter.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiRoot.h"
#include "ui/UIUtility.h"

using engine::ui::Sprite;
using engine::ui::TextureWidget;
using engine::ui::Widget;

namespace WidgetEffect {

REFLECT_COMPONENT(Glitter, engine::Component, FIELDS(), CALLS())

namespace {
constexpr float Period = 2, SweepBegins = 1.5f;
const engine::Property PlayRatio("_GlitterPlayRatio"), Area("_Rect"), MainTexture("_MainTex"),
    UnitsPerWorld("_UnitsPerWorld");
}

void Glitter::On(Widget& widget) {
    Glitter* glitter = nullptr;
    // One that is marked as gone has been handed to Destroy but may still be listed, so it must
    // not be attached again.
    for (const auto& component : widget.Object().Components())
        if (auto* found = dynamic_cast<Glitter*>(component.get()); found && !found->_isGone)
            glitter = found;
    (glitter ? *glitter : widget.Object().AddComponent<Glitter>()).Attach(widget);
}

void Glitter::Off(Widget& widget) {
    for (const auto& component : widget.Object().Components())
        if (auto* glitter = dynamic_cast<Glitter*>(component.get());
            glitter && !std::exchange(glitter->_isGone, true)) {
            glitter->Detach();
            engine::Destroy(*glitter);
        }
}

TextureWidget& Glitter::Overlay() {
    if (!_texture) {
        engine::SceneObject& object = Object().Owner().Create("Glitter", &Object());
        object.SetLayer(Object().Layer());
        _texture = &object.AddComponent<TextureWidget>();
        // CopyGeometry supplies the geometry in place of the widget's own filling.
        _texture->FillGeometry = false;
        _texture->SetDimensions(2, 2);
    }
    return *_texture;
}

void Glitter::Attach(Widget& target) {
    // Also needed when On is called twice for the same widget, which would otherwise be subscribed
    // to twice.
    Detach();
    std::shared_ptr<engine::Texture> picture;
    if (const auto* sprite = dynamic_cast<Sprite*>(&target); sprite && sprite->Atlas())
        picture = sprite->Atlas()->Picture;
    else if (const auto* texture = dynamic_cast<TextureWidget*>(&target))
        picture = texture->MainTexture();
    // _target stays null here, by which OnFirstFrame knows a component that has nothing to do and
    // destroys it.
    if (!picture)
        return;
    _target = &target;
    target.PostFill.Add(*this, [this](auto&&...) { CopyGeometry(); });
    target.Changed.Add(*this, [this](Widget*) { UpdateRect(); });
    if (!_material)
        _material = std::make_shared<engine::Material>("Unlit/GlitterEffect");
    _material->Set(MainTexture, std::move(picture));
    Overlay().SetMaterial(_material);
    Overlay().SetDepth(target.Depth() + 10);
    CopyGeometry();
    UpdateRect();
}

void Glitter::Detach() {
    if (_target) {
        _target->PostFill.Remove(*this);
        _target->Changed.Remove(*this);
    }
    _target = nullptr;
    if (_texture)
        _texture->Geo.Clear();
}

void Glitter::CopyGeometry() {
    if (!_target)
        return;
    Overlay().Geo = _target->Geo;
    // The tint is dropped but the alpha kept, so the overlay is as transparent as the widget
    // beneath.
    for (engine::Color& color : Overlay().Geo.Colors)
        color = {1, 1, 1, color.A};
    Overlay().MarkChanged();
}

void Glitter::UpdateRect() {
    if (!_target)
        return;
    const engine::Rect own = _target->LocalRect();
    const engine::Vec3 low = UIUtility::ToRootPosition(_target->Object(), {own.Min(), 0});
    const engine::Vec3 high = UIUtility::ToRootPosition(_target->Object(), {own.Max(), 0});
    if (const auto* root = engine::ui::UiRoot::Of(Object()))
        _material->Set(UnitsPerWorld, 1 / root->Place().LocalScale().x);
    // Corner and size in the root's space: corners at (10, 20) and (110, 60) give (10, 20, 100,
    // 40).
    _material->Set(Area, engine::Vec4(low.x, low.y, high.x - low.x, high.y - low.y));
}

void Glitter::OnFirstFrame() {
    if (!_target && !std::exchange(_isGone, true))
        engine::Destroy(*this);
}

void Glitter::OnFrame() {
    const float time = std::fmod(engine::Time::Now, Period);
    // Rests at 0 for 1.5 seconds of every 2, then climbs towards 1: at 1.75 it is 0.25 / 0.5 =
    // 0.5.
    engine::GlobalValues().Set(PlayRatio, std::max(0.0f, time - SweepBegins) / (Period - SweepBegins));
}

void Glitter::OnDestroy() {
    Detach();
    // The overlay is an object of its own under the widget's, so it would outlast this component.
    if (_texture)
        engine::Destroy(_texture->Object());
}
}
