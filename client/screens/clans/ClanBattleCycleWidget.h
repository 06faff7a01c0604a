#pragma once

#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
struct ClanBattle;
}
namespace engine::ui {
class Label;
class Sprite;
}

// Where a base stands between peace and war: a bar of equal parts, of which those that have passed are lit.
class ClanBattleCycleWidget : public engine::ui::Widget {
public:
    void Set(const Messages::ClanBattle& battle);

    REFLECTED_COMPONENT(ClanBattleCycleWidget)

private:
    struct Bar {
        static constexpr float TermGap = 3;  // between its parts

        float Left, Right, Y;  // the room beside the edges of the widget, and the middle of the bar
        int Terms = 0;
        float Begin = 0, TermWidth = 0;

        float StartOf(int term) const { return Begin + static_cast<float>(term) * (TermWidth + TermGap); }
    };

    Bar PlaceBar();
    void ShowTerms(const Bar& bar, int peaceful, float progress);  // both in terms
    void ShowTime(const Messages::ClanBattle& battle, double now);
    void PlaceCursor(const Bar& bar, float progress);

    engine::Ref<engine::ui::Label> _currentCycleLabel;
    engine::Ref<engine::ui::Label> _nextCycleLabel;
    engine::Ref<engine::ui::Sprite> _cycleTermSprite;
    engine::Ref<engine::ui::Sprite> _currentCursor;
    engine::Ref<engine::ui::Label> _timerLabel;
    ListObjectPool<engine::ui::Sprite> _cycleTerms;  // the parts, then what is lit of them
};
