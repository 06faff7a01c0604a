#include "clans/ClanBulletinBoard.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Utf8.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextInput.h"
#include "text/T.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(ClanBulletinBoard, engine::Component,
                  FIELDS(_mainTextLabel, _contentsContainer, _editorContainer, _editorInput, _wordLimitLabel,
                         _editorButton, _sendButton),
                  CALLS())

namespace {
// As the servers count: most characters are one, some two.
int LengthOf(std::string_view text) {
    int length = 0;
    while (!text.empty())
        length += engine::TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}
}

void ClanBulletinBoard::OnCreate() {
    _editorButton->Clicked.Add(*this, [this] { SetEditMode(!_isEditing); });
    _editorInput->Changed.Add(*this, &ClanBulletinBoard::UpdateWordLimitLabel);
    _sendButton->Clicked.Add(*this, &ClanBulletinBoard::Submit);
}

void ClanBulletinBoard::Init(std::string_view defaultText, int wordLimit, bool isLineBreakable) {
    _defaultText = defaultText;
    _wordLimit = wordLimit;
    _isLineBreakable = isLineBreakable;
    _editorInput->SetPlaceholder(defaultText);
    _editorInput->ReturnInsertsLine = isLineBreakable;
    SetEditMode(false);
}

void ClanBulletinBoard::SetText(std::string text) {
    if (!_isLineBreakable)
        std::ranges::replace_if(
            text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    _text = std::move(text);
    _mainTextLabel->SetText(_text.empty() ? _defaultText : _text);
    _mainTextLabel->SetColor(_text.empty() ? PresetColor::UIBrown : PresetColor::UIWhite);
}

// The text begins at its top, also when the room for it has changed.
void ClanBulletinBoard::OnLateFrame() {
    auto* view = _contentsContainer->Get<engine::ui::DragScrollView>();
    const std::pair room(_mainTextLabel->Height(), view->Panel()->BaseClipRegion().w);
    if (_isEditing || room == _room)
        return;
    _room = room;
    view->ResetPosition();
}

void ClanBulletinBoard::SetEditable(bool isEditable) {
    _editorButton->Object().SetActive(isEditable);
    if (!isEditable && _isEditing)
        SetEditMode(false);
}

void ClanBulletinBoard::SetEditMode(bool isEditing) {
    _isEditing = isEditing;
    if (isEditing)
        _editorInput->SetValue(_text);
    _contentsContainer->SetActive(!isEditing);
    _editorContainer->SetActive(isEditing);
    UpdateWordLimitLabel();
}

bool ClanBulletinBoard::Back() {
    if (!_isEditing)
        return true;
    SetEditMode(false);
    return false;
}

void ClanBulletinBoard::UpdateWordLimitLabel() {
    const int length = LengthOf(_editorInput->Value());
    _sendButton->SetSuppressed(length > _wordLimit);
    _wordLimitLabel->SetText(
        T::Format(length > _wordLimit ? "<alert>{0}</alert>/{1}" : "<em>{0}</em>/{1}", length, _wordLimit));
}

void ClanBulletinBoard::Submit() {
    if (!_isEditing || _sendButton->Suppressed())
        return;
    SetText(_editorInput->Value());
    Submitted(_text);
}
