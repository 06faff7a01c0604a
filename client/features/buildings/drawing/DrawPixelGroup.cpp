/*
 * Runs a screen for drawing a small pixel picture. OnFirstFrame connects the buttons and builds
 * the palette; Open then makes a fresh transparent texture and hands it to the canvas, whose Ink
 * the palette buttons set. SetTexture fills that texture from another picture, so it needs an
 * earlier Open. The confirm button passes the texture to the callback, while back and close both
 * go through Leave, which asks first if the canvas reports drawing.
 */
#include "buildings/drawing/DrawPixelGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "prologue/appearance/ColorTable.h"
#include "text/T.h"
#include "ui/PixelBuffers.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"
#include "uikit/SelectableWidget.h"

REFLECT_COMPONENT(DrawPixelGroup, UIBase,
                  FIELDS(_titleWidget, _drawableCanvas, _warningTextLabel, _colorBase, _okButton, _clearButton,
                         _undoButton),
                  CALLS())

using L10N::T;

void DrawPixelGroup::OnFirstFrame() {
    constexpr int PerRow = 8, Rows = 3, Distance = 76;
    _titleWidget->OnBack.Add(*this, [this] { Leave([this] { Close(); }); });
    _titleWidget->OnClose.Add(*this, [this] { Leave([] { CloseAllUI(); }); });
    // The screen does not close itself here; the callback only receives the texture.
    _okButton->Clicked.Add(*this, [this] {
        if (_texture && _onResult)
            _onResult(_texture);
    });
    // Chooses fully transparent ink, so the button acts as an eraser and does not wipe the
    // picture.
    _clearButton->Clicked.Add(*this, [this] { _drawableCanvas->Ink = {0, 0, 0, 0}; });
    _undoButton->Clicked.Add(*this, [this] { _drawableCanvas->Undo(); });

    const auto& palette = ColorTableLoader::GetAll(ColorTableLoader::ClothFile);
    const std::size_t count = std::min<std::size_t>(PerRow * Rows, palette.size());
    _colors.SetBaseObject(&_colorBase->Object());
    _colors.Init();
    const engine::Vec3 first = _colorBase->Place().LocalPosition();
    _colors.Set(static_cast<int>(count));
    for (std::size_t i = 0; i < count; ++i) {
        SelectableWidget& button = *_colors[static_cast<int>(i)];
        // Spreads the choice evenly over the palette: with 48 colours for 24 buttons, button 5
        // takes colour 10. With 24 or fewer, each colour is taken once.
        const engine::Color color = palette[i * palette.size() / count];
        button.Widget()->SetColor(color);
        // Eight buttons per row, 76 apart: button 10 is in column 2 of row 1, offset by 152 and
        // -76.
        button.Place().SetLocalPosition(first + engine::Vec3(static_cast<int>(i) % PerRow * Distance,
                                                             -(static_cast<int>(i) / PerRow * Distance), 0));
        button.Clicked.Add(*this, [this, color] { _drawableCanvas->Ink = engine::ToPixel(color); });
    }
    SetChildrenActive(false);
}

void DrawPixelGroup::Open(const Point2& size, std::string exitWarning, OnResult onResult) {
    _exitWarning = std::move(exitWarning);
    _onResult = std::move(onResult);
    _texture = std::make_shared<engine::Texture>(size.x, size.y);
    _texture->Filter = engine::TextureFilter::Point;
    _texture->Fill({0, 0, 0, 0});
    _texture->Changed();
    UIBase::Open();
    constexpr Point2 Room{608, 368};  // on the paper
    // The largest whole scale that fits both sides, but at least 1: a 32 by 32 picture gets the
    // smaller of 19 and 11, thus a canvas of 352 by 352. Neither side may be zero, as both are
    // divisors.
    const int pixel = std::max(1, std::min(Room.x / size.x, Room.y / size.y));
    _drawableCanvas->SetDimensions(pixel * size.x, pixel * size.y);
    SetWarningText({});
    _drawableCanvas->SetCanvas(_texture);
    _drawableCanvas->Ink = {0, 0, 0, 255};
    // Starts clear, so that leaving an untouched picture asks nothing.
    _drawableCanvas->IsDrawing = false;
}

void DrawPixelGroup::SetWarningText(std::string_view text) {
    _warningTextLabel->SetText(text);
}

void DrawPixelGroup::SetTexture(const engine::Texture& picture, const engine::Rect& part) {
    const int width = _texture->Width(), height = _texture->Height();
    // The result has the texture's own width and height, which the row by row index below relies
    // on.
    const UIUtility::PixelBuffer pixels = UIUtility::ResizeTexturePixels(picture, part, width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            _texture->Set(x, y, pixels[static_cast<std::size_t>(y * width + x)]);
    _texture->Changed();
    _drawableCanvas->SetCanvas(_texture);
}

void DrawPixelGroup::Leave(std::function<void()> close) {
    if (!_drawableCanvas->IsDrawing)
        return close();
    UIManager::MessageBox()->Show(
        _exitWarning,
        [close](bool isOk) {
            if (isOk)
                close();
        },
        T::_("종료"), T::_("취소"));
}
