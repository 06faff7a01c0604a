/*
 * A pixel editor for one or more frames of the size given in the task. Open starts with a blank
 * frame and picks an ink that shows on the paper; the canvas then draws straight into the texture
 * that SetFrame gives it. Frames are added by hand or replaced by pictures, which are scaled to
 * the task's size. The ok button hands the frames to the callback. MakeTexture creates all frames,
 * so they agree in size and AddFrame can copy one into another.
 */
#include "buildings/drawing/DrawPixelGroup.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "buildings/drawing/ColorSelectorWidget.h"
#include "core/DeveloperMode.h"
#include "core/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/AnimatedPictures.h"
#include "engine/ui/Label.h"
#include "text/T.h"
#include "ui/PixelBuffers.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/TextInputPopup.h"

REFLECT_COMPONENT(DrawPixelGroup, UIBase,
                  FIELDS(_colorSelector, _canvasArea, _drawableCanvas, _paper, _okButton, _clearButton, _undoButton,
                         _warningTextLabel, _nextFrameButton, _prevFrameButton, _frameCountLabel, _searchUrlButton),
                  CALLS())

using L10N::T;

namespace {
constexpr engine::Color Eraser{0, 0, 0, 0};
constexpr engine::Color LightPaper{232 / 255.0f, 229 / 255.0f, 223 / 255.0f, 1};
constexpr engine::Color DarkPaper{23 / 255.0f, 21 / 255.0f, 16 / 255.0f, 1};

float BrightnessOf(const engine::Color& color) {
    return (color.R + color.G + color.B) / 3;
}

// The first one that can be seen on that paper.
engine::Color InkFor(const std::vector<engine::Color>& colors, const engine::Color& paper) {
    // The light paper has a brightness of about 0.89 and the dark one about 0.08. So the ink must
    // be darker than about 0.49 on the first and brighter than about 0.48 on the second.
    constexpr float Contrast = 0.4f;
    const auto ink = std::ranges::find_if(colors, [&](const engine::Color& color) {
        return std::abs(BrightnessOf(color) - BrightnessOf(paper)) > Contrast;
    });
    // If no colour stands out, the first one is taken; without any colours it is black.
    return ink != colors.end() ? *ink : colors.empty() ? engine::Color{0, 0, 0, 1} : colors.front();
}
}

void DrawPixelGroup::OnFirstFrame() {
    _okButton->Clicked.Add(*this, [this] {
        if (_onResult)
            _onResult(_frames);
    });
    // Wipes nothing by itself: it makes the eraser the ink. SelectColor doesn't run the selector's
    // callback, so the ink has to be set here as well.
    _clearButton->Clicked.Add(*this, [this] {
        _colorSelector->SelectColor(Eraser);
        _drawableCanvas->Ink = engine::ToPixel(Eraser);
    });
    _undoButton->Clicked.Add(*this, [this] { _drawableCanvas->Undo(); });
    _nextFrameButton->Clicked.Add(*this, [this] { NextFrame(); });
    _prevFrameButton->Clicked.Add(*this, [this] { SetFrame(_frameIndex - 1); });
    _searchUrlButton->Clicked.Add(*this, [this] { AskForPicture(); });
    _searchUrlButton->Object().SetActive(DeveloperMode::IsOn);
    _canvasArea->Changed.Add(*this, [this](auto*) { FitCanvas(); });
    SetChildrenActive(false);
}

void DrawPixelGroup::Open(Task task, OnResult onResult) {
    _task = std::move(task);
    _onResult = std::move(onResult);
    // MakeTexture takes the size from _task, which must therefore be stored first. A new list also
    // leaves frames from an earlier task untouched.
    _frames = {MakeTexture()};
    UIBase::Open();
    // Somebody who taps at once expects to see something.
    const engine::Color paper = _task.IsOnDark ? DarkPaper : LightPaper;
    const engine::Color ink = InkFor(_task.Colors, paper);
    _paper->SetColor(paper);
    _drawableCanvas->LineColor = _task.IsOnDark ? LightPaper : DarkPaper;
    _drawableCanvas->LineColor.A = 0.19f;
    _colorSelector->Set(_task.Colors, ink,
                        [this](const engine::Color& color) { _drawableCanvas->Ink = engine::ToPixel(color); });
    _drawableCanvas->Ink = engine::ToPixel(ink);
    // Unsaved goes by this flag, so a newly opened canvas doesn't count as work to lose.
    _drawableCanvas->IsDrawing = false;
    SetWarningText({});
    SetFrame(0);
    FitCanvas();
}

void DrawPixelGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    FitCanvas();
}

// As large as it can be, in whole units a pixel.
void DrawPixelGroup::FitCanvas() {
    const Point2 size = _task.Size;
    // The area can report a change before a task has given a size, and the division below would
    // fail on zero.
    if (size.x < 1 || size.y < 1)
        return;
    // The tighter direction decides: 32 x 32 pixels in an area of 600 x 500 allow 18 and 15, so
    // each pixel is 15 units wide. A picture larger than the area still gets 1.
    const int scale = std::max(1, std::min(_canvasArea->Width() / size.x, _canvasArea->Height() / size.y));
    _drawableCanvas->Fit(scale);
}

void DrawPixelGroup::SetWarningText(std::string_view text) {
    _warningTextLabel->SetText(text);
}

void DrawPixelGroup::Copy(const engine::Texture& from, const engine::Rect& area, engine::Texture& to) {
    // The area is given in fractions of the source, from 0 to 1, so pictures of different sizes
    // can use the same one. The result has the size of the target and is read row by row.
    const UIUtility::PixelBuffer pixels = UIUtility::ResizeTexturePixels(from, area, to.Width(), to.Height());
    for (int y = 0; y < to.Height(); ++y)
        for (int x = 0; x < to.Width(); ++x)
            to.Set(x, y, pixels[static_cast<std::size_t>(y * to.Width() + x)]);
    to.Changed();
}

// Drops all frames there were and leaves this one.
void DrawPixelGroup::SetTexture(const engine::Texture& texture, const engine::Rect& area) {
    const std::shared_ptr<engine::Texture> frame = MakeTexture();
    Copy(texture, area, *frame);
    _frames = {frame};
    SetFrame(0);
}

void DrawPixelGroup::SetTextures(const Frames& textures, bool removeSpace) {
    // With removeSpace this starts as an inverted area, low at 1 and high at 0, which the first
    // frame's bounds replace. Otherwise it is the whole picture, from 0 to 1.
    engine::Vec2 low(removeSpace), high(!removeSpace);
    if (removeSpace)
        for (const auto& texture : textures) {
            const engine::Rect visible = VisibleArea(*texture);
            // One common area for all frames keeps a moving figure from jumping or changing its
            // size. Frames visible from 0.2 to 0.6 and from 0.3 to 0.8 are both cut to 0.2 to 0.8.
            low = glm::min(low, visible.Min());
            high = glm::max(high, visible.Max());
        }
    _frames.clear();
    for (const auto& texture : textures) {
        _frames.push_back(MakeTexture());
        Copy(*texture, engine::Rect::Between(low, high), *_frames.back());
    }
    SetFrame(0);
}

// --- Pictures from elsewhere, for developers

void DrawPixelGroup::AskForPicture() {
    UIManager::Popup()->Tooltip<TextInputPopup>()->Show(
        [this](const std::string& place) {
            // Text that is no URL is taken as a file path. If the file can't be opened, the bytes
            // stay empty. Local pictures keep their borders, fetched ones are trimmed.
            if (UIUtility::IsUrl(place))
                return FetchPicture(place);
            std::ostringstream bytes;
            if (const auto file = Utils::Files::GetFileStream(place, Utils::Files::Mode::Open))
                bytes << file->rdbuf();
            DrawPicture(bytes.str(), false);
        },
        "Image Url");
}

void DrawPixelGroup::FetchPicture(const std::string& url) {
    const auto request = std::make_shared<engine::HttpRequest>(url);
    UIManager::ShowLoadingIcon(true);
    // The screen may be gone when the answer comes, hence the Ref. The loading icon is hidden
    // before the result is looked at, so a failed request doesn't leave it on.
    request->Done.Add([self = engine::Ref(this)](engine::HttpRequest& done) {
        UIManager::ShowLoadingIcon(false);
        if (const auto* response = done.Response(); self && response && response->IsSuccess())
            self->DrawPicture(response->Body, true);
    });
    engine::Services::Current().Http->Send(request);
}

// Gives the part left after RemoveSpace, in fractions of the picture. It works on a copy, and the
// picture itself isn't changed.
engine::Rect DrawPixelGroup::VisibleArea(const engine::Texture& picture) {
    UIUtility::PixelBuffer pixels;
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x)
            pixels.push_back(picture.At(x, y));
    int width = picture.Width(), height = picture.Height();
    engine::Rect area{0, 0, 1, 1};
    UIUtility::RemoveSpace(pixels, width, height, area);
    return area;
}

// A still one into the present frame; one that moves takes the place of all frames. What is no picture changes nothing.
void DrawPixelGroup::DrawPicture(std::string_view bytes, bool removeSpace) {
    Frames pictures;
    for (const engine::PictureFrame& frame : engine::ReadAnimatedPicture(bytes))
        pictures.push_back(frame.Picture);
    // Cut before the choice below, so with a MaxFrame of 1 an animation counts as a still picture
    // and goes into the present frame. Zero means no limit.
    if (_task.MaxFrame > 0 && std::ssize(pictures) > _task.MaxFrame)
        pictures.resize(static_cast<std::size_t>(_task.MaxFrame));
    if (pictures.size() > 1)
        SetTextures(pictures, removeSpace);
    else if (!pictures.empty() && !_frames.empty())
        Copy(*pictures.front(), removeSpace ? VisibleArea(*pictures.front()) : engine::Rect{0, 0, 1, 1},
             *_frames[static_cast<std::size_t>(_frameIndex)]);
}

// --- Frames

std::shared_ptr<engine::Texture> DrawPixelGroup::MakeTexture() const {
    const auto texture = std::make_shared<engine::Texture>(_task.Size.x, _task.Size.y);
    // Point filtering keeps the pixels sharp when the canvas enlarges them.
    texture->Filter = engine::TextureFilter::Point;
    texture->Fill(engine::ToPixel(Eraser));
    texture->Changed();
    return texture;
}

void DrawPixelGroup::SetFrame(int index) {
    const int count = static_cast<int>(_frames.size());
    // Needs at least one frame, or the upper bound would be -1. An index outside the range goes to
    // the nearest frame.
    _frameIndex = std::clamp(index, 0, count - 1);
    _drawableCanvas->SetCanvas(_frames[static_cast<std::size_t>(_frameIndex)]);
    _prevFrameButton->Object().SetActive(_frameIndex > 0);
    // Stays visible on the last frame while another may still be added. With a MaxFrame of 4 it
    // disappears at index 3.
    _nextFrameButton->Object().SetActive(_task.MaxFrame == 0 || _frameIndex < _task.MaxFrame - 1);
    _frameCountLabel->SetText(count > 1 ? T::Format("{0} / {1}", _frameIndex + 1, count) : std::string());
}

void DrawPixelGroup::AddFrame(bool isCopy) {
    const std::shared_ptr<engine::Texture> frame = MakeTexture();
    if (isCopy) {
        // NextFrame offers a copy only on the last frame, so the back of the list is the picture
        // the player is looking at.
        std::ranges::copy(_frames.back()->Bytes(), frame->Bytes().begin());
        frame->Changed();
    }
    _frames.push_back(frame);
    SetFrame(static_cast<int>(_frames.size()) - 1);
}

void DrawPixelGroup::NextFrame() {
    if (_frameIndex + 1 < std::ssize(_frames))
        return SetFrame(_frameIndex + 1);
    const std::vector<MessageBox::ButtonText> answers{{std::string(T::_("새 프레임")), true},
                                                      {std::string(T::_("마지막 그림 복사")), true},
                                                      {std::string(T::_("취소"))}};
    UIManager::MessageBox()->Show(
        T::_("새 프레임을 추가하시겠습니까?"),
        [this](int answer) {
            // Answers are numbered as listed below: 0 adds a blank frame, 1 a copy of the last,
            // and 2 cancels.
            if (answer < 2)
                AddFrame(answer == 1);
        },
        answers);
}

std::optional<UnsavedWork> DrawPixelGroup::Unsaved() {
    if (!_drawableCanvas->IsDrawing)
        return {};
    // Forget clears the flag and leaves the pixels alone; after that Unsaved returns nothing and
    // the question isn't raised again. It captures the canvas rather than the whole screen.
    return UnsavedWork{.Question = _task.ExitWarning,
                       .GiveUp = std::string(T::_("종료")),
                       .Forget = [canvas = _drawableCanvas] { canvas->IsDrawing = false; }};
}
