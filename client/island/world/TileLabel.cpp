/*
 * Shows short texts over tiles and fades them in and out. Show renews the label a tile has or
 * creates one under the panel, and the list keeps each with its end time. OnFrame takes an expired
 * entry off the list as its fade begins, so a Show during that fade makes a new label, while
 * DestoryLabel destroys the old object once it is clear.
 */
#include "world/TileLabel.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(TileLabel, engine::Component, FIELDS(_panel), CALLS())

namespace {
// Time for each fade: a label with duration 3 is full from 0.5 to 3 and gone at about 3.5.
constexpr float FadeTime = 0.5f;
}

void TileLabel::Show(const Point2& tilePos, std::string_view text, float duration, float angle) {
    const float until = engine::Time::Now + duration;
    const auto found = std::find_if(_labels.begin(), _labels.end(),
                                    [&](const TileLabelStruct& label) { return label.Tile == tilePos && label.Label; });
    if (found != _labels.end()) {
        found->Label->SetText(text);
        found->Until = until;
        return;
    }
    constexpr int FontSize = 20;
    engine::SceneObject& object = Object().Owner().Create("Tile Label", _panel);
    auto& label = object.AddComponent<engine::ui::Label>();
    label.SetFontSize(FontSize);
    label.SetOverflow(engine::ui::Overflow::ResizeFreely);
    label.SetText(text);
    object.Place().SetPosition(TerrainA6::TilePositionToClientPosition(tilePos, true) + engine::Vec3(0, 20, 0));
    object.Place().SetEulerAngles({angle, 45, 0});
    label.SetAlpha(0);
    engine::ui::TweenAlpha::Begin(object, FadeTime, 1);
    _labels.push_back({tilePos, &label, until});
}

void TileLabel::OnFrame() {
    // At most one entry goes per frame; others that have expired wait for the next frames.
    const auto old = std::find_if(_labels.begin(), _labels.end(),
                                  [](const TileLabelStruct& label) { return label.Until < engine::Time::Now; });
    if (old == _labels.end())
        return;
    if (old->Label)
        DestoryLabel(*old->Label);
    _labels.erase(old);
}

void TileLabel::DestoryLabel(engine::ui::Label& label) {
    engine::SceneObject& object = label.Object();
    engine::ui::TweenAlpha::Begin(object, FadeTime, 0).Finished.Add(object, [&object] { engine::Destroy(object); });
}
