#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "buildings/drawing/DrawableCanvas.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class ColorSelectorWidget;
class Selectable;
class SelectableButton;

// Where the player draws a small picture, or several that play: for a message board, or as the emblem of his tribe.
class DrawPixelGroup : public UIBase {
public:
    using Frames = std::vector<std::shared_ptr<engine::Texture>>;
    using OnResult = std::function<void(const Frames&)>;

    struct Task {
        Point2 Size;                        // in pixels
        int MaxFrame = 1;                   // 0 for any number
        std::vector<engine::Color> Colors;  // to draw with
        std::string ExitWarning;            // asked before a drawing is given up
        bool IsOnDark = false;              // so is the place where others will see it
    };

    // The caller closes the screen once he has the result.
    void Open(Task task, OnResult onResult);
    // Once it is open: a line below the canvas, and a picture to begin with, or an area of it in shares.
    void SetWarningText(std::string_view text);
    void SetTexture(const engine::Texture& texture, const engine::Rect& area = {0, 0, 1, 1});
    // Several, a frame each; on demand without the empty edges that they have in common.
    void SetTextures(const Frames& textures, bool removeSpace);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(DrawPixelGroup)

protected:
    void Open() override {}  // it needs to know what for
    std::optional<UnsavedWork> Unsaved() override;
    void OnScreenResized() override;

private:
    std::shared_ptr<engine::Texture> MakeTexture() const;  // an empty one
    void SetFrame(int index);
    void AddFrame(bool isCopy);
    void NextFrame();
    void FitCanvas();
    static void Copy(const engine::Texture& from, const engine::Rect& area, engine::Texture& to);
    void AskForPicture();
    void FetchPicture(const std::string& url);
    void DrawPicture(std::string_view bytes, bool removeSpace);
    static engine::Rect VisibleArea(const engine::Texture& picture);

    engine::Ref<ColorSelectorWidget> _colorSelector;
    engine::Ref<engine::ui::Widget> _canvasArea;  // that it may fill
    engine::Ref<DrawableCanvas> _drawableCanvas;
    engine::Ref<engine::ui::Widget> _paper;
    engine::Ref<SelectableButton> _okButton;
    engine::Ref<SelectableButton> _clearButton;
    engine::Ref<SelectableButton> _undoButton;
    engine::Ref<engine::ui::Label> _warningTextLabel;
    engine::Ref<Selectable> _nextFrameButton;
    engine::Ref<Selectable> _prevFrameButton;
    engine::Ref<engine::ui::Label> _frameCountLabel;
    engine::Ref<SelectableButton> _searchUrlButton;

    Task _task;
    OnResult _onResult;
    Frames _frames;
    int _frameIndex = 0;
};
