/*
 * Picks a round distance for the current zoom and sizes the ruler's bar to match it.
 */
#include "map/WorldMapScaleInfo.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"

REFLECT_COMPONENT(WorldMapScaleInfo, engine::Component, FIELDS(_textDistance, _widgetSelf, _widgetRuler), CALLS())

void WorldMapScaleInfo::Refresh(float zoomScale, float meterPerPixel) {
    constexpr int Distances[] = {1, 2, 5, 10, 20, 50, 100, 200, 500};
    const auto width = static_cast<float>(_widgetSelf->Width());
    // Metres covered by the whole frame; a zoom or width of 0 gives 0 and hides the ruler.
    const float whole = zoomScale > 0 ? width * meterPerPixel / zoomScale : 0;
    const bool isKnown = whole > 0;
    _textDistance->Object().SetActive(isKnown);
    _widgetRuler->Object().SetActive(isKnown);
    if (!isKnown)
        return;
    // The first one that is not shorter than the frame.
    const int* found =
        std::ranges::find_if(Distances, [whole](int distance) { return static_cast<float>(distance) >= whole; });
    // Past the last entry 500 stays: for 800 m in a frame 100 wide the bar is 62 wide.
    const int distance = found == std::end(Distances) ? found[-1] : *found;
    _textDistance->SetText(engine::Concat(distance, 'm'));
    _widgetRuler->SetWidth(static_cast<int>(width * static_cast<float>(distance) / whole));
}
