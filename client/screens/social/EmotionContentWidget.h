#pragma once

#include <functional>
#include <string_view>

#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
class KScrollView;
class SelectableButton;

namespace UI {

// One group in the window of favourite emotions: a heading, its cells in rows, a hint while there are none, and a
// button.
class EmotionContentWidget : public engine::ui::Widget {
public:
    // Fills one cell for each emotion; the rows are laid out by UpdateLayoutItems.
    template <class Emotions, class Initialize>
    void SetGrids(std::string_view categoryTitle, const Emotions& emotions, Initialize initialize) {
        Begin(categoryTitle);
        for (const auto& emotion : emotions)
            initialize(*_subjectItems.GetNext(), *emotion);
        _subjectItems.EndLoad();
    }
    engine::Vec2 UpdateLayoutItems();  // answers the room that one cell takes

    void SetBlank(std::string_view blankText, float targetContentHeight);
    void ActivateButton(std::string_view text, std::function<void()> clicked);

    REFLECTED_COMPONENT(EmotionContentWidget)

private:
    void Begin(std::string_view categoryTitle);
    void SetHeightOf(float contents);

    engine::Ref<KScrollView> _parentScrollView;
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Widget> _contentWidget;  // the cells hang from its upper left corner
    engine::Vec2 _padding{0};                        // beside and between the cells of a row; above and between rows
    engine::Ref<engine::SceneObject> _cell;
    engine::Ref<engine::ui::Label> _blankText;
    engine::Ref<SelectableButton> _button;

    ListObjectPool<engine::SceneObject> _subjectItems;
};
}
