#pragma once

#include <functional>
#include <memory>
#include <string>

#include "buildings/drawing/DrawableCanvas.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
class SelectableButton;
class SelectableWidget;
class UITitleWidget;

// Where the player draws a small picture, such as one for a message board.
class DrawPixelGroup : public UIBase {
public:
    using OnResult = std::function<void(const std::shared_ptr<engine::Texture>&)>;

    // The warning is asked before a drawing is given up. The caller closes the screen once he has the result.
    void Open(const Point2& size, std::string exitWarning, OnResult onResult);

    // For after Open: a line below the canvas, and what is drawn already. `part` is of the picture, as fractions.
    void SetWarningText(std::string_view text);
    void SetTexture(const engine::Texture& picture, const engine::Rect& part);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(DrawPixelGroup)

protected:
    void Open() override {}  // it needs to know what for

private:
    void Leave(std::function<void()> close);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<DrawableCanvas> _drawableCanvas;
    engine::Ref<engine::ui::Label> _warningTextLabel;
    engine::Ref<SelectableWidget> _colorBase;
    engine::Ref<SelectableButton> _okButton;
    engine::Ref<SelectableButton> _clearButton;
    engine::Ref<SelectableButton> _undoButton;
    ListObjectPool<SelectableWidget> _colors;
    std::shared_ptr<engine::Texture> _texture;
    std::string _exitWarning;
    OnResult _onResult;
};
