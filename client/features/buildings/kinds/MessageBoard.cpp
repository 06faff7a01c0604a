/*
 * Shows what was left on a message board: a text as a tooltip when the board is selected, a
 * drawing as a texture on its model. OnUpdateState decodes the scribble into either _text or
 * _image and keeps the raw bytes in _data to notice a change. UpdateBoard then brings the model in
 * line, with a sheet from MakeDrawingBoard if the model has no part for a drawing.
 */
#include "buildings/kinds/MessageBoard.h"

#include "core/KUtility.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Vec2;
using Shared::MessageBoard::Drawing;

namespace {
std::string Trim(const std::string& text) {
    constexpr const char* Spaces = " \t\r\n";
    // Text of nothing but spaces needs its own case, as substr throws on npos. For "  hi " begin
    // is 2 and the last letter is at 3, so 3 - 2 + 1 = 2 characters are kept.
    const std::size_t begin = text.find_first_not_of(Spaces);
    return begin == std::string::npos ? std::string() : text.substr(begin, text.find_last_not_of(Spaces) - begin + 1);
}
}

bool MessageBoard::OnUpdateState(double) {
    const auto& scribble = Artifact().ArtifactState.Scribble;
    if (!scribble) {
        _data.clear();
        _text.clear();
        _image = nullptr;
    } else if (scribble->Data != _data) {
        _data = scribble->Data;
        // Both are emptied first, so a board that changes from text to drawing, or to a type not
        // handled here, keeps nothing of the old one.
        _text.clear();
        _image = nullptr;
        if (scribble->Type == Drawing::Text)
            _text = Trim({_data.begin(), _data.end()});
        else if (scribble->Type == Drawing::Canvas)
            _image = engine::ReadPicture({reinterpret_cast<const char*>(_data.data()), _data.size()},
                                         engine::MostDrawnPixels);
    } else {
        return true;
    }
    UpdateBoard();
    return true;
}

// For models without one: a sheet that can be seen from both sides.
engine::SceneObject& MessageBoard::MakeDrawingBoard() {
    constexpr float Height = 104, Middle = 134, Away = 9;
    // _image must be set here. The sheet follows the picture's proportions: for one twice as wide
    // as high, side is 52 * 2 = 104, which makes it 208 by 104.
    const float half = Height / 2, side = half * _image->Size().x / _image->Size().y;
    const auto mesh = std::make_shared<engine::Mesh>();
    for (const float z : {-1.0f, 1.0f})
        for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
            // The factor -z mirrors x between the two sheets, so the picture runs the same way
            // from either side instead of backwards from one.
            mesh->Positions.emplace_back((corner.x * 2 - 1) * side * -z, Middle + (corner.y * 2 - 1) * half, z * Away);
            mesh->Uvs.push_back(corner);
        }
    mesh->SetQuads(2);
    mesh->UpdateBounds();
    engine::SceneObject& parent = Artifact().Object();
    engine::SceneObject& board = engine::World::Current().Create(
        "drawing_board", parent.Children().empty() ? &parent : parent.Children().front());
    auto& renderer = board.AddComponent<engine::MeshRenderer>();
    renderer.Shape = mesh;
    renderer.SetSharedMaterial(engine::Material::Find("materials/building_site"));
    return board;
}

// The picture hangs on the part of the model that is made for it.
void MessageBoard::UpdateBoard() {
    engine::SceneObject* board = KUtility::FindObjectByName(&Artifact().Object(), "drawing_board", true);
    if (!board && _image)
        board = &MakeDrawingBoard();
    auto* renderer = board ? board->Get<engine::MeshRenderer>() : nullptr;
    // The renderer's own material, as picture and alpha are for this board only.
    const auto material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!material)
        return;
    board->SetActive(_image != nullptr);
    material->Set("_MainTex", _image);
    material->Set("_Color", engine::Color{1, 1, 1, GetContentsAlpha()});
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
    if (isSelected && !_text.empty())
        KUtility::DelayedCall(
            Artifact(), [this] { MessageTooltip(); }, Delay);
    return false;
}

void MessageBoard::MessageTooltip() {
    constexpr float LongTime = 3600;
    constexpr int Width = 300, Beside = -50;
    auto* tooltip = UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Sign = -1;
    tooltip->Set({}, _text, Width);
    const engine::Vec3 place = MainCamera::WorldToUIPos(Artifact().InteractionPosition());
    tooltip->Show({place.x + Beside, place.y}, LongTime);
}
