/*
 * Shows a text, or a default in its place, and lets it be edited where it stands; _isEditing
 * decides which of two containers is active. Init has to come first, since it sets the limit, the
 * default and the line rule that the rest relies on. Sending only raises Submitted: the shown text
 * stays and the editor remains open until the owner calls Keep.
 */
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
    // A code point above 0xFFFF takes two units in UTF-16 and counts as two, so a letter and an
    // emoji make 1 + 2 = 3. The loop relies on TakeCharacter to shorten the view.
    int length = 0;
    while (!text.empty())
        length += engine::TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}
}

void ClanBulletinBoard::OnCreate() {
    _editorButton->Clicked.Add(*this, [this] {
        // With a changed draft the switch is left to the question, and its callback leaves the
        // editor instead of toggling.
        if (const auto work = Unsaved())
            work->Ask([this] { SetEditMode(false); });
        else
            SetEditMode(!_isEditing);
    });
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

std::string ClanBulletinBoard::OnLines(std::string text) const {
    // Each break becomes one space, so the length stays the same: "a\r\nb" ends up with two spaces
    // between the letters.
    if (!_isLineBreakable)
        std::ranges::replace_if(
            text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return text;
}

void ClanBulletinBoard::SetText(std::string text) {
    // An empty text stays empty in _text and only the label shows the default, so the default does
    // not get into the editor as content.
    _text = OnLines(std::move(text));
    _mainTextLabel->SetText(_text.empty() ? _defaultText : _text);
    _mainTextLabel->SetColor(_text.empty() ? PresetColor::UIBrown : PresetColor::UIWhite);
}

// The text begins at its top, also when the room for it has changed.
void ClanBulletinBoard::OnLateFrame() {
    auto* view = _contentsContainer->Get<engine::ui::DragScrollView>();
    // A change of either height scrolls back once; after that the pair matches and the player can
    // scroll freely. Nothing is recorded while editing, so a change made meanwhile is caught on
    // the first late frame afterwards.
    const std::pair room(_mainTextLabel->Height(), view->Panel()->BaseClipRegion().w);
    if (_isEditing || room == _room)
        return;
    _room = room;
    view->ResetPosition();
}

void ClanBulletinBoard::SetEditable(bool isEditable) {
    _editorButton->Object().SetActive(isEditable);
    // Losing the right to edit drops the draft without a question.
    if (!isEditable && _isEditing)
        SetEditMode(false);
}

void ClanBulletinBoard::SetEditMode(bool isEditing) {
    _isEditing = isEditing;
    // Each editing starts from the kept text, which overwrites a draft left from before.
    if (isEditing)
        _editorInput->SetValue(_text);
    _contentsContainer->SetActive(!isEditing);
    _editorContainer->SetActive(isEditing);
    UpdateWordLimitLabel();
}

void ClanBulletinBoard::Keep(std::string text) {
    SetText(std::move(text));
    SetEditMode(false);
}

bool ClanBulletinBoard::Back() {
    if (!_isEditing)
        return true;
    SetEditMode(false);
    return false;
}

std::optional<UnsavedWork> ClanBulletinBoard::Unsaved() {
    if (!_isEditing || _editorInput->Value() == _text)
        return {};
    // Once the old text is back, the draft equals _text and no longer counts as unsaved.
    return UnsavedWork::Changes([self = engine::Ref(this)] {
        if (self)
            self->_editorInput->SetValue(self->_text);
    });
}

void ClanBulletinBoard::UpdateWordLimitLabel() {
    const int length = LengthOf(_editorInput->Value());
    // A text of exactly the limit may be sent: with a limit of 10, 10 passes and 11 does not.
    _sendButton->SetSuppressed(length > _wordLimit);
    _wordLimitLabel->SetText(
        T::Format(length > _wordLimit ? "<alert>{0}</alert>/{1}" : "<em>{0}</em>/{1}", length, _wordLimit));
}

void ClanBulletinBoard::Submit() {
    // The limit is enforced through the state of the button, which UpdateWordLimitLabel keeps up
    // to date.
    if (!_isEditing || _sendButton->Suppressed())
        return;
    Submitted(OnLines(_editorInput->Value()));
}
