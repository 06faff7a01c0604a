/*
 * Draws a strip of vertical lines a little wider than its parent widget and fakes endless
 * scrolling by shifting that strip. Init sets the spacing and must come first; a new parent width
 * lays the lines out again, and SetOffset then moves and clips the panel.
 */
#include "songs/MusicSheetBackground.h"

#include <cmath>

#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

REFLECT_COMPONENT(MusicSheetBackground, engine::Component,
                  FIELDS(_startLine, _baseLines, _termLine, _termGroupLine, _parentWidget, _parentPanel), CALLS())

namespace {
void MoveTo(engine::ui::Widget& line, float x) {
    line.Place().SetLocalPosition(Utils::Extensions::WithX(line.Place().LocalPosition(), x));
}
}

void MusicSheetBackground::Init(float startMargin, float termWidth, int termCountPerGroup) {
    _startMargin = startMargin;
    _termWidth = termWidth;
    _termCountPerGroup = termCountPerGroup;
    _termLines.SetBase(_termLine.Get());
    _termLines.Init();
    _termGroupLines.SetBase(_termGroupLine.Get());
    _termGroupLines.Init();
    _parentWidget->Changed.Add(*this, [this](engine::ui::Widget*) { OnSizeChanged(); });
    OnSizeChanged();
}

void MusicSheetBackground::OnSizeChanged() {
    const int width = _parentWidget->Width();
    // The same width again changes nothing, so the pools are not refilled for it.
    if (std::exchange(_width, width) == width)
        return;
    const float groupWidth = _termWidth * static_cast<float>(_termCountPerGroup);
    // One group more than fills the width, to cover the shift. With terms of 44, 8 to a group, and
    // a width of 1280, that is (4 + 1) * 8 = 40 lines.
    const int lines = (static_cast<int>(std::ceil(static_cast<float>(width) / groupWidth)) + 1) * _termCountPerGroup;
    MoveTo(*_startLine, _startMargin);
    MoveTo(*_baseLines, _startMargin);
    _baseLines->SetWidth(static_cast<int>(_termWidth) * lines);
    _termLines.BeginLoad();
    _termGroupLines.BeginLoad();
    for (int i = 1; i <= lines; ++i)
        MoveTo(*(i % _termCountPerGroup == 0 ? _termGroupLines : _termLines).GetNext(),
               _startMargin + _termWidth * static_cast<float>(i));
    _termLines.EndLoad();
    _termGroupLines.EndLoad();
    SetOffset(0);
}

void MusicSheetBackground::SetOffset(float offset) {
    const float groupWidth = _termWidth * static_cast<float>(_termCountPerGroup);
    // Beyond one group the shift wraps round. With a margin of 30 and groups of 352, an offset of
    // 500 becomes 30 + 118 = 148, where the lines look the same.
    if (offset > _startMargin + groupWidth)
        offset = _startMargin + std::fmod(offset - _startMargin, groupWidth);
    _parentPanel->Place().SetLocalPosition({-offset, 0, 0});
    _parentPanel->SetClipOffset({offset, 0});
}
