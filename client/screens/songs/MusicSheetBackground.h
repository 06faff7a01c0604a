#pragma once

#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Panel;
class Widget;
}

// The lines behind the notes. They look the same after each beat, so a screen and a beat of them is enough for any
// song.
class MusicSheetBackground : public engine::Component {
public:
    void Init(float startMargin, float termWidth, int termCountPerGroup);
    void SetOffset(float offset);  // how far the sheet is scrolled

    REFLECTED_COMPONENT(MusicSheetBackground)

private:
    void OnSizeChanged();

    engine::Ref<engine::ui::Widget> _startLine;
    engine::Ref<engine::ui::Widget> _baseLines;  // the staff
    engine::Ref<engine::ui::Widget> _termLine;
    engine::Ref<engine::ui::Widget> _termGroupLine;
    engine::Ref<engine::ui::Widget> _parentWidget;
    engine::Ref<engine::ui::Panel> _parentPanel;

    ListObjectPool<engine::ui::Widget> _termLines;
    ListObjectPool<engine::ui::Widget> _termGroupLines;
    float _startMargin = 0;
    float _termWidth = 1;
    int _termCountPerGroup = 1;
    int _width = 0;
};
