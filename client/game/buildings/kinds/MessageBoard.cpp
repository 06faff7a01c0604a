/*
 * Turns the bytes that players left on a board into either words or picture frames and shows them
 * on the model. OnUpdateState decodes the bytes when they change and keeps the result in _text or
 * _image, of which at most one is filled. UpdateBoard draws from these two and can be repeated at
 * will; it also runs when the resources are loaded and when the board is selected. Selecting a
 * board with words also opens a tooltip with them after a short delay.
 */
#include "buildings/kinds/MessageBoard.h"

#include <algorithm>

#include "buildings/ApngTexture.h"
#include "buildings/Blueprint.h"
#include "core/KUtility.h"
#include "engine/objects/World.h"
#include "engine/render/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::SceneObject;
using engine::Vec2;
using Shared::MessageBoard::Drawing;

namespace {
std::string Trim(const std::string& text) {
    constexpr const char* Spaces = " \t\r\n";
    const std::size_t begin = text.find_first_not_of(Spaces);
    // For "  hi \n" begin is 2 and the last other character is at 3, so 2 characters are kept.
    // Text of nothing but spaces becomes empty and counts as no words.
    return begin == std::string::npos ? std::string() : text.substr(begin, text.find_last_not_of(Spaces) - begin + 1);
}
}

bool MessageBoard::OnUpdateState(double) {
    const auto& scribble = Artifact().ArtifactState.Scribble;
    const std::vector<std::uint8_t> data = scribble ? scribble->Data : std::vector<std::uint8_t>();
    // Decoding a picture is left out while the bytes are the same. A board that starts without a
    // scribble also ends here, as _data starts empty.
    if (data == _data)
        return true;
    _data = data;
    _text.clear();
    _image.clear();
    if (scribble && scribble->Type == Drawing::Text)
        _text = Trim({_data.begin(), _data.end()});
    else if (scribble && scribble->Type == Drawing::Canvas)
        _image = engine::ReadAnimatedPicture({reinterpret_cast<const char*>(_data.data()), _data.size()},
                                             engine::MostDrawnPixels);
    UpdateBoard();
    return true;
}

// A model without a place for pictures shows them where the words would stand.
ApngTexture* MessageBoard::PixelBoard(SceneObject* textBoard) {
    // Kept after the first find, so that repeated updates do not create a second "Picture" object.
    if (_pixelBoard)
        return _pixelBoard;
    if (const SceneObject* board = KUtility::FindObjectByName(&Artifact().Object(), "drawing_board", true)) {
        _pixelBoard = board->Get<ApngTexture>();
    } else if (const auto* words = textBoard ? textBoard->GetInChildren<engine::ui::Label>(true) : nullptr) {
        // The new picture is a child of the label, so it is seen only while the text board is
        // active; UpdateBoard takes care of that.
        SceneObject& picture = engine::World::Current().Create("Picture", &words->Object());
        picture.SetLayer(words->Object().Layer());
        picture.AddComponent<engine::ui::TextureWidget>().SetHeight(words->Height());
        _pixelBoard = &picture.AddComponent<ApngTexture>();
    }
    return _pixelBoard;
}

// Words and picture stand on the parts of the model that are made for them.
void MessageBoard::UpdateBoard() {
    SceneObject* textBoard = KUtility::FindObjectByName(&Artifact().Object(), "text_board", true);
    ApngTexture* picture = PixelBoard(textBoard);
    if (textBoard) {
        // When the picture hangs below the text board, that board must stay active even without
        // words, or the picture would vanish with it.
        const bool holdsPicture = !_image.empty() && picture && picture->Object().IsBelow(*textBoard);
        textBoard->SetActive(!_text.empty() || holdsPicture);
        for (engine::ui::Label* label : textBoard->GetAllInChildren<engine::ui::Label>(true)) {
            label->SetText(_text);
            // A label that carries the picture stays at full alpha, since the picture gets the
            // wear through its own colour below.
            label->SetAlpha(holdsPicture ? 1 : GetContentsAlpha());
        }
    }
    if (!picture)
        return;
    picture->Object().SetActive(!_image.empty());
    if (_image.empty())
        return;
    const float share = WidthShare();
    // A widget gets its width from its height: 200 high with a share of 1.5 becomes 300 wide. A
    // plain object gets the same ratio through its x scale.
    if (auto* widget = picture->Object().Get<engine::ui::TextureWidget>()) {
        widget->SetWidth(static_cast<int>(static_cast<float>(widget->Height()) * share));
    } else {
        const engine::Vec3 scale = picture->Place().LocalScale();
        picture->Place().SetLocalScale({scale.y * share, scale.y, scale.z});
    }
    picture->Set(_image);
    picture->SetColor({1, 1, 1, GetContentsAlpha()});
    // Only a picture of several frames is lenticular.
    picture->SetLenticular(_image.size() > 1);
}

// As wide as the picture is beside its height, but for those that no board has room for: they are squeezed.
float MessageBoard::WidthShare() const {
    // Needs a non-empty _image, which UpdateBoard checks before the call. On the default 2:1 board
    // a picture of 300 x 100 gives min(3, 2) = 2 and is squeezed, while one of 100 x 200 keeps its
    // 0.5.
    const auto& kind = Artifact().Blueprint ? Artifact().Blueprint->Scribblable : std::nullopt;
    const Vec2 size = _image.front().Picture->Size();
    const Vec2 board = kind && kind->Canvas() ? kind->CanvasSize.ToVector2() : Vec2(2, 1);
    return std::min(size.x / size.y, board.x / board.y);
}

float MessageBoard::GetContentsAlpha() const {
    constexpr float Worn = 0.6f, Broken = 0.3f;
    switch (Artifact().Condition) {
        case Shared::Artifact::Condition::Worn:
            return Worn;
        case Shared::Artifact::Condition::Broken:
            return Broken;
        default:
            return 1;
    }
}

bool MessageBoard::OnSelectArtifact(bool isSelected) {
    constexpr float Delay = 0.5f;
    // Drawn anew because the alpha depends on Condition, which can change while the bytes, and so
    // OnUpdateState, see no difference.
    if (isSelected)
        UpdateBoard();
    if (isSelected && !_text.empty())
        KUtility::DelayedCall(
            Artifact(), [this] { MessageTooltip(); }, Delay);
    return false;
}

// Reads _text when the delay is over, not when the board was touched, and does nothing if there is
// no tooltip to use.
void MessageBoard::MessageTooltip() {
    constexpr float LongTime = 3600;
    constexpr int Width = 420, BesideMenu = 190;
    auto* tooltip = UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Sign = UIManager::IsPortrait ? -1 : 1;  // where more room is
    tooltip->Set({}, _text, Width);
    tooltip->IsTextByPlayer = true;
    const engine::Vec3 place = MainCamera::WorldToUIPos(Artifact().InteractionPosition());
    // The offset follows Sign: a board at y 500 gets its tooltip at 690 in landscape and at 310 in
    // portrait.
    tooltip->Show({place.x, place.y + static_cast<float>(tooltip->Sign * BesideMenu)}, LongTime);
}
