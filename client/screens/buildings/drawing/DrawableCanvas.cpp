/*
 * Turns touches into pixels of a texture that it shares with whoever called `SetCanvas`. A press
 * or drag is mapped to a pixel, `DrawTo` joins it to the last one of the stroke, and `SetPixel`
 * writes it and keeps what was there. `Undo` therefore takes back single pixels, not strokes.
 * `SetCanvas` has to come before `Fit`, which takes its size from the texture.
 */
#include "buildings/drawing/DrawableCanvas.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchRouter.h"

using engine::Vec2;
using engine::ui::TouchRouter;

REFLECT_COMPONENT(DrawableCanvas, engine::ui::TextureWidget, FIELDS(_lineBase), CALLS())

void DrawableCanvas::SetCanvas(std::shared_ptr<engine::Texture> texture) {
    _canvas = texture;
    _changes.clear();
    _isStroke = false;
    SetMainTexture(std::move(texture));
}

void DrawableCanvas::Fit(int scale) {
    const Point2 pixels = _canvas ? Point2(_canvas->Width(), _canvas->Height()) : Point2();
    const Point2 size = pixels * scale;
    SetDimensions(size.x, size.y);
    if (!_lineBase)
        return;
    constexpr int Thickness = 2;  // thinner ones fall between the pixels of small screens
    _lines.SetBase(_lineBase.Get());
    _lines.Init();
    _lines.BeginLoad();
    const auto add = [this](int width, int height, Vec2 place) {
        engine::ui::Sprite* line = _lines.GetNext();
        line->SetDimensions(width, height);
        line->SetColor(LineColor);
        line->Place().SetLocalPosition(engine::Vec3(place, 0));
    };
    // One line more than there are pixels, to close the far edge: 16 pixels at a scale of 20 give
    // 17 lines, from -160 to 160.
    for (int x = 0; x <= pixels.x; ++x)
        add(Thickness, size.y, {x * scale - size.x / 2, 0});
    for (int y = 0; y <= pixels.y; ++y)
        add(size.x, Thickness, {0, y * scale - size.y / 2});
    _lines.EndLoad();
}

void DrawableCanvas::OnPress(bool isDown) {
    if (!isDown)
        EndStroke();
    else if (_canvas)
        DrawTo(PixelUnderTouch());
}

void DrawableCanvas::OnDrag(Vec2) {
    if (_canvas)
        DrawTo(PixelUnderTouch());
}

Point2 DrawableCanvas::PixelUnderTouch() const {
    const engine::Rect area = LocalRect();
    // At least 1, so that an area without size does not divide by zero.
    const Vec2 share =
        (TouchRouter::ScreenToLocal(TouchRouter::LastPosition, Place()) - area.Min()) / glm::max(area.Size(), Vec2(1));
    const Vec2 pixel = share * _canvas->Size();
    // A finger that has left the widget goes on drawing along its edge.
    return {std::clamp(static_cast<int>(pixel.x), 0, _canvas->Width() - 1),
            std::clamp(static_cast<int>(pixel.y), 0, _canvas->Height() - 1)};
}

void DrawableCanvas::DrawTo(const Point2& pixel) {
    if (!_canvas || (_isStroke && pixel == _previous))
        return;
    if (_isStroke) {
        const Vec2 way = (pixel - _previous).ToVector2();
        const float length = glm::length(way);
        Vec2 place = _previous.ToVector2();
        // Steps one unit long: from (0, 0) to (3, 4) there are five of (0.6, 0.8). The length is
        // not zero, since an unchanged pixel has returned above.
        for (float step = 0; step < length; ++step) {
            place += way / length;
            SetPixel(Point2(place));
        }
    }
    // The steps may miss the end by rounding, so it is set by itself.
    SetPixel(pixel);
    _previous = pixel;
    _isStroke = true;
}

void DrawableCanvas::SetPixel(const Point2& place) {
    const engine::Pixel before = _canvas->At(place.x, place.y);
    if (before == Ink)
        return;
    _canvas->Set(place.x, place.y, Ink);
    _canvas->Changed(place.x, place.y, 1, 1);
    _changes.push_back({place, before});
    if (_changes.size() > UndoCount)
        _changes.pop_front();
    IsDrawing = true;
}

void DrawableCanvas::Undo() {
    if (_changes.empty())
        return;
    const Change change = _changes.back();
    _changes.pop_back();
    _canvas->Set(change.Place.x, change.Place.y, change.Before);
    _canvas->Changed(change.Place.x, change.Place.y, 1, 1);
}
