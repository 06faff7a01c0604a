#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "core/Point2.h"
#include "engine/render/Texture.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Sprite;
}

// A picture on which a finger draws, pixel by pixel.
class DrawableCanvas : public engine::ui::TextureWidget, public engine::ui::TouchHandler {
public:
    static constexpr std::size_t UndoCount = 99;  // pixels

    engine::Pixel Ink{0, 0, 0, 0};  // a transparent one erases
    bool IsDrawing = false;         // something has been drawn
    engine::Color LineColor;        // between the pixels, from the next `Fit` on

    void SetCanvas(std::shared_ptr<engine::Texture> texture);
    void DrawTo(const Point2& pixel);  // from where the stroke is, without gaps
    void EndStroke() { _isStroke = false; }
    void Undo();
    void Fit(int scale);  // units a pixel; lays the grid anew

    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(DrawableCanvas)

protected:
    virtual void SetPixel(const Point2& place);
    engine::Texture& Canvas() const { return *_canvas; }

private:
    struct Change {
        Point2 Place;
        engine::Pixel Before;
    };

    Point2 PixelUnderTouch() const;

    engine::Ref<engine::ui::Sprite> _lineBase;
    ListObjectPool<engine::ui::Sprite> _lines;  // between the pixels
    std::shared_ptr<engine::Texture> _canvas;
    std::deque<Change> _changes;
    Point2 _previous;
    bool _isStroke = false;
};
