/*
 * Turns the notes of a board into pooled lines and lays them out in a scroll view. Refresh only
 * fills the lines and sets _updatePosition; the layout waits for OnLateFrame, where the width of
 * the view is known. Clear and a change of the keyboard's height ask for a new layout through the
 * same flag.
 */
#include "social/PinboardLineList.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "input/KeyboardHeightChecker.h"
#include "social/PinboardLine.h"
#include "social/PlayerInfoPopup.h"
#include "uikit/scroll/KScrollView.h"

namespace UI {

REFLECT(PinboardLineList::PinboardRadioId, Freq, Name)
REFLECT(PinboardLineList::PinboardContent, Content, RadioId, Id, At)
REFLECT(PinboardLineList::ReadPinboard, (Contents, Required))
REFLECT_COMPONENT(PinboardLineList, engine::Component,
                  FIELDS(_scrollViewContainer, _scrollView, _pinboardLine, _lineColors), CALLS())

void PinboardLineList::OnCreate() {
    _pinboardLines.SetBase(_pinboardLine);
    _pinboardLines.Init([this](PinboardLine& line) {
        line.NameLabelClicked.Add(*this, [](const std::string& id) { PlayerInfoPopup::RequestShow(id); });
    });
}

// The subscription lasts only while the list is enabled; OnDisable has to take back what is added
// here.
void PinboardLineList::OnEnable() {
    KeyboardHeightChecker::KeyboardHeightUpdated.Add(*this, &PinboardLineList::OnKeyboardHeightUpdated);
}

void PinboardLineList::OnDisable() {
    KeyboardHeightChecker::KeyboardHeightUpdated.Remove(*this);
}

void PinboardLineList::Clear() {
    _lineColorIndex = 0;
    _pinboardLines.Clear();
    _updatePosition = true;
}

void PinboardLineList::Refresh(const ReadPinboard& readPinboard) {
    PinboardLine* current = nullptr;
    _pinboardLines.BeginLoad();
    for (const PinboardContent& content : readPinboard.Contents) {
        if (content.Content.empty())
            continue;
        // Notes by A, A, B, A give three lines, since only neighbours are joined. Empty notes are
        // skipped before this test, so they neither open a line nor break up a run.
        if (!current || current->EntityId != content.Id)
            current = &AddNewLine();
        current->AddContent(content);
    }
    _pinboardLines.EndLoad();
    _updatePosition = true;
}

PinboardLine& PinboardLineList::AddNewLine() {
    PinboardLine& line = *_pinboardLines.GetNext();
    // _lineColors needs at least one entry, for the index here and for the remainder below. With
    // two colours the lines alternate 0, 1, 0.
    line.Clear(_lineColors[_lineColorIndex]);
    _lineColorIndex = (_lineColorIndex + 1) % _lineColors.size();
    return line;
}

// The view gets its width only when the screen has been laid out.
void PinboardLineList::OnLateFrame() {
    const int width = static_cast<int>(_scrollView->ViewBreadth());
    // The exchange stands first so that the flag is read and reset on every call. Either a set
    // flag or a new width is enough for a layout; without both the frame costs next to nothing.
    if (!std::exchange(_updatePosition, false) && width == _width)
        return;
    _width = width;
    // The view's list is rebuilt from the pool, as Refresh may have changed which lines are in
    // use. Every line is fitted before Reposition, which then finds the final sizes.
    _scrollView->Widgets.clear();
    for (PinboardLine* line : _pinboardLines) {
        line->Fit(width);
        _scrollView->Widgets.emplace_back(line);
    }
    _scrollView->Reposition();
}

// The notes and what is typed stay above the keyboard.
void PinboardLineList::OnKeyboardHeightUpdated(int height) {
    // With a margin of 20, a keyboard of 300 lifts the bottom by 280, while a closed one gives 0
    // and not -20.
    _scrollViewContainer->Anchor.Bottom.Absolute = std::max(0, height - KeyboardHeightChecker::Margin);
    _scrollViewContainer->UpdateAnchors();
    _updatePosition = true;
}
}
