/*
 * Creates one widget per type of screen on demand and moves its four sides inwards by a base value
 * plus the largest padding asked for. Reset writes the base values and Set the paddings, each
 * under its caller's key. Set also lays out the screens of that type anew when an inset has really
 * changed, whereas Reset only writes the sides and leaves the update to a later call.
 */
#include "ui/UIRootAnchor.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "engine/ui/Widget.h"

using engine::ui::Widget;

int UIRootAnchor::Anchor::Inset(int side) const {
    const auto& paddings = _padding[side];
    const auto largest = std::max_element(paddings.begin(), paddings.end(),
                                          [](const auto& a, const auto& b) { return a.second < b.second; });
    // With a base of 10 and paddings of 50 and 80 the inset is 90. When the 80 is given back it
    // falls to 60, and without paddings to 10.
    return _values[side] + (largest == paddings.end() ? 0 : largest->second);
}

void UIRootAnchor::Anchor::Apply(int side) {
    if (!Widget)
        return;
    engine::ui::AnchorSide* sides[] = {&Widget->Anchor.Left, &Widget->Anchor.Bottom, &Widget->Anchor.Right,
                                       &Widget->Anchor.Top};
    // Sides 0 and 1 are left and bottom, where inwards is positive; right and top need the minus.
    sides[side]->Absolute = side < 2 ? Inset(side) : -Inset(side);
}

bool UIRootAnchor::Anchor::SetPadding(int side, std::string_view key, std::optional<int> value) {
    const int before = Inset(side);
    auto& paddings = _padding[side];
    const auto known = paddings.find(key);
    if (value)
        paddings.insert_or_assign(std::string(key), *value);
    else if (known != paddings.end())
        paddings.erase(known);
    // A padding of 30 beside one of 80 is stored but moves nothing, so the caller is spared a new
    // layout.
    if (Inset(side) == before)
        return false;
    Apply(side);
    return true;
}

UIRootAnchor::Anchor& UIRootAnchor::GetAnchor(Type type) {
    Anchor& anchor = _anchors[type];
    if (!anchor.Widget) {
        const std::string_view name = engine::NameOf(UIBase::AnchorTypeReflection, static_cast<int>(type));
        engine::SceneObject& object = Object().Owner().Create(engine::Concat("Anchor.", name), &Object());
        object.SetLayer(Object().Layer());
        anchor.Widget = &object.AddComponent<Widget>();
        anchor.Widget->SetAnchor(&Object());
    }
    return anchor;
}

Widget* UIRootAnchor::GetRootAnchor(Type type) {
    return HasInstance() ? Instance()->GetAnchor(type).Widget : nullptr;
}

void UIRootAnchor::Reset(Type type, int left, int bottom, int right, int top) {
    if (!HasInstance())
        return;
    Anchor& anchor = Instance()->GetAnchor(type);
    anchor._values = {left, bottom, right, top};
    for (int side = 0; side < 4; ++side)
        anchor.Apply(side);
}

void UIRootAnchor::Set(std::string_view key, Type type, std::optional<int> left, std::optional<int> bottom,
                       std::optional<int> right, std::optional<int> top) {
    if (!HasInstance())
        return;
    Anchor& anchor = Instance()->GetAnchor(type);
    const std::optional<int> values[] = {left, bottom, right, top};
    bool hasChanged = false;
    // All four sides are gone through, as |= does not stop early. A side without a value loses the
    // padding that this key had there.
    for (int side = 0; side < 4; ++side)
        hasChanged |= anchor.SetPadding(side, key, values[side]);
    if (hasChanged)
        Instance()->UpdateAnchorType(type);
}

void UIRootAnchor::UpdateAnchorType(Type type) {
    // The area comes first, since the screens below are fitted to it.
    GetAnchor(type).Widget->UpdateAnchors();
    for (engine::SceneObject* child : Object().Children())
        if (const auto* screen = child->Get<UIBase>(); screen && screen->Anchor() == type)
            engine::ui::UpdateAnchorsBelow(*child);
}

void UIRootAnchor::UpdateAndResetRootAnchors() {
    if (!HasInstance())
        return;
    for (const auto& [type, anchor] : Instance()->_anchors)
        if (anchor.Widget)
            anchor.Widget->UpdateAnchors();
}
